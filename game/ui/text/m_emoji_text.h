#pragma once
// A text in which a short name in brackets, such as "[love]", shows as a picture as high as the letters. What follows
// on the line closes up. The names stand in content/texts/emoji.txt.
#include "engine/core/global.h"
#include "engine/screen/widget.h"

struct EmojiInfo {
    Sprite picture;
    int len = 0;  // of the name where it stands in a text, in characters
};

class MEmojiText : public Label {
public:
    static Global<std::optional<std::map<std::string, EmojiInfo>>> EmojiIndex;  // read for the first text
    static void ClearData();                                                    // from now on there are none
    DESCRIBED

protected:
    void onLaidOut(TextLayout& layout) const override;

private:
    std::map<int, EmojiInfo> found() const;  // by the place of the opening bracket
};
