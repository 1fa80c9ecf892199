#pragma once
// All clips that are authored, read from files like this one:
//
//     <sounds>
//       <instrument name="bell"> <tone wave="sine" decay="1.2"/> <tone ratio="3" volume=".3" decay=".4"/> </instrument>
//       <sound name="coin" room=".1"> <notes instrument="bell" step=".07">b5 e6</notes> </sound>
//       <sound name="laser"> <tone wave="saw" note="c6>c4" for=".2" lowpass="5000>900"/> </sound>
//       <music name="town" tempo="96" form="A A B">
//         <chords in="A">C | G/B | Am | F</chords> ...
//         <part instrument="bell" in="A">e5 - g c6 | b5 - - - | ...</part>
//         <part instrument="harp" from="c4">1 2 3 4 5 4 3 2</part>
//       </music>
//     </sounds>
//
// A part is repeated over every section it plays in. notation.h tells what stands in it.
#include <map>

#include "engine/base/xml.h"
#include "engine/sound/synth.h"

struct ClipData {
    std::string name;
    Score score;
    bool music = false;
};

class SoundLibrary {
public:
    // A clip or instrument with a mistake is left out and told in `errors`, with its place.
    explicit SoundLibrary(const std::vector<XmlDocument>& files);
    static SoundLibrary& get();  // what lies in content/sounds

    // Whatever the letter case; none if there is no such clip. "voice:NAME" always gives one, and each name its own.
    std::shared_ptr<const ClipData> find(std::string_view name);
    std::vector<std::shared_ptr<const ClipData>> clips() const;
    std::vector<std::string> errors;

private:
    template <class F>
    void guarded(XmlNode node, F&& read);
    void add(XmlNode node, Score score, bool music);
    std::shared_ptr<const Instrument> instrument(XmlNode user) const;
    Score readSound(XmlNode node) const;
    Score readMusic(XmlNode node) const;
    Score makeVoice(std::string_view name) const;

    std::map<std::string, std::shared_ptr<const Instrument>, std::less<>> instruments;
    std::map<std::string, std::shared_ptr<const ClipData>> byName;  // in lower case
};
