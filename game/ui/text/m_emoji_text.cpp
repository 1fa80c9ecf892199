/*
 * Finds known names in brackets and, once the text is laid out, turns the quad of the opening
 * bracket into a square picture. The text keeps all its characters, so the places given by found()
 * serve as indices into the quads, and the gap left by the rest of the name has to be closed by
 * moving quads. The table of names is read on first use and shared by all these texts.
 */
#include "game/ui/text/m_emoji_text.h"

#include "engine/base/files.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"

Global<std::optional<std::map<std::string, EmojiInfo>>> MEmojiText::EmojiIndex;
DESCRIBE_TYPE(MEmojiText)

// ---- Which there are ----------------------------------------------------------------------------------------------

// A line: number, name, what it says, picture. The first one tells that.
static std::map<std::string, EmojiInfo> readEmoji() {
    std::map<std::string, EmojiInfo> all;
    auto lines = splitNonEmpty(readFile(contentPath("texts/emoji.txt")), "\n");
    for (size_t i = 1; i < lines.size(); i++) {
        const auto fields = split(lines[i], "\t");
        // A line needs four fields, a picture that exists and a name not seen before: of two equal
        // names the first stays. `len` is left at 0 here, as found() sets it for each place.
        if (fields.size() != 4 || !hasSprite(fields[3]) || !all.try_emplace(fields[1], findSprite(fields[3])).second) {
            logError("texts/emoji.txt: \"" + lines[i] + "\" makes no sense");
            continue;
        }
        MDebug::Log(fields[1]);
    }
    return all;
}

// Leaves an empty table, not a missing one, so that found() doesn't read the file again.
void MEmojiText::ClearData() { EmojiIndex->emplace(); }

std::map<int, EmojiInfo> MEmojiText::found() const {
    if (!EmojiIndex->has_value()) EmojiIndex = readEmoji();
    std::map<int, EmojiInfo> places;
    // Places count characters, not bytes, to match the quads.
    const std::u32string characters = toCharacters(text);
    size_t open = characters.npos;
    for (size_t i = 0; markup && i < characters.size(); i++) {
        const char32_t c = characters[i];
        // A later bracket replaces an open one: in "[a[love]" the name looked up is "[love]", at
        // place 2 and with length 6.
        if (c == '[') open = i;
        else if (c == ']' && open != characters.npos) {
            const int length = int(i + 1 - open);
            auto known = EmojiIndex.get()->find(toUtf8(characters.substr(open, length)));
            if (known != EmojiIndex.get()->end()) places[int(open)] = {known->second.picture, length};
            open = characters.npos;
        }
    }
    return places;
}

// ---- Closing up ---------------------------------------------------------------------------------------------------

static Box2 movedLeft(Box2 box, float by) { return {box.low - Vec2{by, 0}, box.high - Vec2{by, 0}}; }

void MEmojiText::onLaidOut(TextLayout& layout) const {
    const std::map<int, EmojiInfo> emoji = found();
    if (emoji.empty()) return;
    std::vector<TextQuad>& quads = layout.quads;
    const int count = int(quads.size()) - 1;
    float lineBottom = quads[0].box.low.y;
    float left = 0, leftOfNext = 0;  // how far this line's characters move, and the next line's
    auto isBelow = [](const TextQuad& quad, float bottom) { return quad.box.high.y < bottom; };
    for (int i = 0; i < count; i++) {
        // Heights grow upwards, so a quad whose top is under the line's bottom begins a new line.
        // It takes the shift prepared for it, and the line after that starts at 0 again.
        if (isBelow(quads[i], lineBottom)) {
            left = std::exchange(leftOfNext, 0);
            lineBottom = quads[i].box.low.y;
        }
        auto here = emoji.find(i);
        if (here == emoji.end() || quads[i].empty()) {
            quads[i].box = movedLeft(quads[i].box, left);
            continue;
        }
        // The name may run on into the next line: what follows it there begins where that part began.
        const int end = i + here->second.len;
        int wrapped = i + 1;
        while (wrapped < end && !isBelow(quads[wrapped], lineBottom)) wrapped++;
        Box2 square = quads[i].box;
        square.high.x = square.low.x + square.size().y;
        // From the picture's right edge to the end of the name on this line. A name 60 wide and 20
        // high leaves 40 to close; one narrower than it is high gives a negative number, which
        // makes room instead.
        const float closer = quads[wrapped - 1].box.high.x - square.high.x;
        // If more text follows the wrapped part on its line, it has to move left by that part's
        // width.
        if (wrapped < end && end < count && !isBelow(quads[end], quads[wrapped].box.low.y))
            leftOfNext = quads[end].box.low.x - quads[wrapped].box.low.x;
        quads[i].picture = here->second.picture;
        quads[i].box = movedLeft(square, left);
        for (int rest = i + 1; rest < end; rest++) {
            // The other letters shrink to no width at the picture's right edge.
            quads[rest].character = 0;
            quads[rest].box = {{quads[i].box.high.x, square.low.y}, quads[i].box.high};
        }
        // Added only after the picture is placed: the picture moves by what earlier names freed,
        // and what follows it by this one's gap too.
        left += closer;
        i = end - 1;
    }
}
