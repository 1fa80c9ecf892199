#include "game/chat/heard.h"

#include "engine/base/text.h"
#include "engine/screen/sprites.h"
#include "game/chat/filter_sensitive_words.h"
#include "game/core/player_data.h"

// Nothing that this begins is a tag, and it isn't seen.
constexpr char32_t kNoTag = 0x2060;

// How many characters the picture here has, 0 if it is none
static size_t pictureAt(const std::u32string& text, size_t at) {
    constexpr std::u32string_view kStart = U"<t=1,";
    constexpr size_t kMostDigits = 4;
    if (text.compare(at, kStart.size(), kStart) != 0) return 0;
    std::string id;
    size_t end = at + kStart.size();
    while (end < text.size() && text[end] >= '0' && text[end] <= '9' && id.size() < kMostDigits)
        id += char(text[end++]);
    if (id.empty() || end == text.size() || text[end] != '>') return 0;
    return findSprite("Emoji/Currency/" + id) ? end + 1 - at : 0;
}

static std::string heardText(const std::string& source, size_t longest, bool hasPictures) {
    const std::u32string text = toCharacters(FilterSensitiveWords::CheckSensitiveWords(source));
    std::u32string heard;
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
    const bool isHead = isName && hasSprite(icon) && findSprite(icon).isPortrait();
    return isHead ? icon : PlayerData().icon;
}
