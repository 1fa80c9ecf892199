/*
 * Brings text and icon names into a form the chat can show. Lines and names share heardText, which
 * masks words first and then copies characters up to a limit; lines may keep picture tags, names
 * may not. Icons are checked separately and give way to the player's own.
 */
#include "game/chat/heard.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/sprites.h"
#include "game/chat/filter_sensitive_words.h"
#include "game/core/player_data.h"
#include "game/ui/text/new_emoji_text.h"

// Nothing that this begins is a tag, and it isn't seen.
constexpr char32_t kNoTag = 0x2060;

// How many characters the picture here has, 0 if it is none
static size_t pictureAt(const std::u32string& text, size_t at) {
    // Built once, at the first call. A tag cut short by the text's end doesn't match.
    static const auto tags =
        mapped(NewEmojiText::icons(), [](int i) { return toCharacters(NewEmojiText::iconTag(i)); });
    for (const std::u32string& tag : tags)
        if (!text.compare(at, tag.size(), tag)) return tag.size();
    return 0;
}

static std::string heardText(const std::string& source, size_t longest, bool hasPictures) {
    const std::u32string text = toCharacters(FilterSensitiveWords::CheckSensitiveWords(source));
    std::u32string heard;
    // count rises once per picture or character, so no kept picture is cut in half. kNoTag isn't
    // counted: "<b" counts as 2 but gives three characters.
    for (size_t at = 0, count = 0; at < text.size() && count < longest; count++) {
        if (size_t picture = hasPictures ? pictureAt(text, at) : 0) {
            heard += text.substr(at, picture);
            at += picture;
            continue;
        }
        const char32_t character = text[at++];
        heard += character < ' ' || character == 127 ? U' ' : character;  // a line break, too
        if (character == '<') heard += kNoTag;
    }
    return toUtf8(heard);
}

std::string heardLine(const std::string& text) { return heardText(text, LONGEST_LINE, true); }
std::string heardName(const std::string& text) { return heardText(text, LONGEST_NAME, false); }
std::string heardIcon(const std::string& icon) {
    const bool isName = icon.size() <= 64 && icon.find('/') == icon.npos;  // pictures of others stand in folders
    // findSprite is asked only about a name that hasSprite knows.
    const bool isHead = isName && hasSprite(icon) && findSprite(icon).isPortrait();
    return isHead ? icon : PlayerData().icon;
}
