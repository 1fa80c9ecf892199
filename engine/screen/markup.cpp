/*
 * Turns a text with tags into parallel lists of quads, widths and parts, one entry for each
 * character and one more at the end. findTags() first keeps the tags that form pairs or stand for
 * a picture; readMarkup() then walks the text and these tags side by side, changing the current
 * look at each tag. Characters of a tag stay in the lists as hidden ones, so an index in the lists
 * is also that of the character.
 */
#include "engine/screen/markup.h"

#include <stdexcept>

#include "engine/base/text.h"
#include "engine/screen/glyphs.h"
#include "engine/screen/text_pictures.h"

// Texts of other players are laid out with markup too: these keep what they can ask for within reason.
constexpr int kLongestTag = 64;
constexpr int kDeepestNesting = 32;
constexpr float kLargestLetter = 120;
constexpr float kWidestPicture = 10;  // of its height

namespace {
struct Tag {
    enum Kind { Tint, Size, Bold, Italic, Quad } kind;
    int start = 0, end = 0;  // from '<' to behind '>'
    bool closing = false;
    bool paired = false;  // otherwise it is plain text
    Colour colour;
    float size = 0, width = 1;
};
}

static std::string unquoted(std::string_view text) { return trim(text, " \"'"); }
// Leaves the number as it was if the text can't be read. Infinity and NaN are refused, since a
// later clamp() is no dependable guard against NaN.
static bool readNumber(std::string_view text, float& number) {
    auto read = readFloat(unquoted(text));
    if (read && std::isfinite(*read)) number = *read;
    return read && std::isfinite(*read);
}
static bool readColour(std::string_view text, Colour& colour) try {
    parseValue(unquoted(text), colour);
    return true;
} catch (const std::invalid_argument&) { return false; }

// "size=20 width=1.5", also with commas; what it doesn't know is passed over.
static bool readQuad(std::string_view text, Tag& tag, float letterSize) {
    // Without a size of its own, a quad gets the size of the text's style, not that of a size tag
    // around it.
    tag.size = letterSize;
    while (!text.empty()) {
        size_t end = std::min(text.find_first_of(" ,"), text.size());
        std::string_view word = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        size_t equals = word.find('=');
        if (equals == word.npos) continue;
        std::string_view name = word.substr(0, equals), value = word.substr(equals + 1);
        if (name == "size" && !readNumber(value, tag.size)) return false;
        if (name == "width" && !readNumber(value, tag.width)) return false;
    }
    tag.width = clamp(tag.width, 0, kWidestPicture);
    return true;
}

static bool readTag(const std::u32string& text, int at, float letterSize, Tag& tag) {
    std::string inside;  // in lower case
    int end = at + 1;
    for (;; end++) {
        // Only ASCII gets through, so the cast to char below loses nothing. Another '<' ends the
        // attempt, because findTags() tries again from there.
        if (end >= int(text.size()) || end - at > kLongestTag || text[end] >= 128 || text[end] == '<') return false;
        if (text[end] == '>') break;
        inside += char(text[end] >= 'A' && text[end] <= 'Z' ? text[end] + 32 : text[end]);
    }
    tag = {};
    tag.start = at;
    tag.end = end + 1;
    std::string_view words = inside;
    if (words == "b" || words == "/b") tag.kind = Tag::Bold;
    else if (words == "i" || words == "/i") tag.kind = Tag::Italic;
    else if (words == "/size" || words.starts_with("size=")) tag.kind = Tag::Size;
    else if (words == "/color" || words.starts_with("color=")) tag.kind = Tag::Tint;
    else if (words == "quad" || words.starts_with("quad ")) tag.kind = Tag::Quad;
    else return false;
    tag.closing = words.starts_with('/');
    if (tag.kind == Tag::Quad) {
        if (!readQuad(words.substr(4), tag, letterSize)) return false;
        tag.paired = true;
    } else if (tag.kind == Tag::Size && !tag.closing) {
        if (!readNumber(words.substr(5), tag.size)) return false;
    } else if (tag.kind == Tag::Tint && !tag.closing) {
        if (!readColour(words.substr(6), tag.colour)) return false;
    }
    tag.size = clamp(tag.size, 1, kLargestLetter);
    return true;
}

static std::vector<Tag> findTags(const std::u32string& text, float letterSize) {
    std::vector<Tag> tags;
    // Places in the list rather than pointers, as the list still grows. What is left in the end is
    // in text order and properly nested, and readMarkup() relies on both.
    std::vector<size_t> open;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        Tag tag;
        if (!readTag(text, int(at), letterSize, tag)) continue;
        if (tag.closing) {
            size_t from = open.size();
            while (from > 0 && tags[open[from - 1]].kind != tag.kind) from--;
            if (from == 0) continue;
            tags[open[from - 1]].paired = tag.paired = true;
            open.resize(from - 1);  // those inside that are still open stay plain text
        } else if (tag.kind != Tag::Quad) {
            // With 32 tags open, one more is plain text; its closing tag then closes the innermost
            // open one of the same kind, if there is one.
            if (open.size() >= kDeepestNesting) continue;
            open.push_back(tags.size());
        }
        tags.push_back(tag);
        at = tag.end - 1;
    }
    std::erase_if(tags, [](const Tag& tag) { return !tag.paired; });
    return tags;
}

// Line feed and tab are asked for first, or they would be hidden with the control characters below
// 32. Combining marks, zero-width characters, variation selectors and skin tones get no room of
// their own.
static TextPart partOf(char32_t c) {
    if (c == '\n') return TextPart::Break;
    if (c == ' ' || c == '\t') return TextPart::Blank;
    bool joins = (c >= 0x300 && c < 0x370) || (c >= 0x200B && c < 0x2010) || c == 0x2060 || c == 0xFEFF ||
                 (c >= 0xFE00 && c < 0xFE10) || (c >= 0x1F3FB && c < 0x1F400);
    return c < 32 || c == 127 || joins ? TextPart::Hidden : TextPart::Letter;
}

static std::map<char32_t, Sprite>& pictures() {
    static std::map<char32_t, Sprite> all;
    return all;
}
void drawAsPicture(char32_t character, Sprite picture) { pictures()[character] = picture; }

MarkedText readMarkup(std::string_view source, const TextStyle& style) {
    constexpr char32_t kStrike = 0x336, kPicture = 0xFE0F;
    const std::u32string text = toCharacters(source);
    const std::vector<Tag> tags = style.markup ? findTags(text, style.size) : std::vector<Tag>();
    MarkedText result;
    result.quads.reserve(text.size() + 1);
    result.widths.reserve(text.size() + 1);
    result.parts.reserve(text.size() + 1);

    TextQuad look;
    look.top = look.bottom = style.colour;
    look.size = style.size;
    look.bold = style.bold;
    look.italic = style.italic;
    // The look before each open tag. Closing the tag brings back the whole look, not just what the
    // tag changed.
    std::vector<TextQuad> outer;
    auto add = [&](char32_t c, TextPart part, float width) {
        result.quads.push_back(look);
        result.quads.back().character = c;
        result.widths.push_back(width);
        result.parts.push_back(part);
    };

    auto tag = tags.begin();
    int lastLetter = -1;
    for (int i = 0; i < int(text.size());) {
        if (tag == tags.end() || tag->start != i) {
            char32_t c = text[i++];
            TextPart part = partOf(c);
            // The stroke follows its letter in the text. It goes to the last letter or blank even
            // if a tag lies between; with none before it, nothing is struck.
            if (c == kStrike && lastLetter >= 0) result.quads[lastLetter].struck = true;
            if (part == TextPart::Letter || part == TextPart::Blank) {
                lastLetter = int(result.quads.size());
                auto picture = c < FIRST_PICTURE ? pictures().end() : pictures().find(c);
                const bool isPicture = picture != pictures().end();
                // A picture or a tab is as wide as its quad is large: at letter size 20, the quad
                // of a picture becomes 27, and so does its width.
                add(c, part, isPicture || c == '\t' ? 1 : glyphAdvance(c));
                if (isPicture) result.quads.back().picture = picture->second, result.quads.back().size *= 1.35f;
                continue;
            }
            add(0, part, 0);
            // The selector's own quad has just been added, so the one before it is at size - 2.
            // Only a letter directly before the selector becomes an emoji, and its width is then
            // read anew.
            if (c == kPicture && lastLetter == int(result.quads.size()) - 2) {
                char32_t& before = result.quads[lastLetter].character;
                before = asEmoji(before);
                result.widths[lastLetter] = glyphAdvance(before);
            }
            continue;
        }
        if (tag->kind == Tag::Quad) {
            // The picture takes the place of the '<', and the loop below hides the rest of the
            // tag. The size changes for this one quad only.
            float size = look.size;
            look.size = tag->size;
            add(0, TextPart::Picture, tag->width);
            look.size = size;
            i++;
        } else if (tag->closing) {
            // Never empty here, since findTags() leaves a closing tag only together with its
            // opening one.
            look = outer.back();
            outer.pop_back();
        } else {
            outer.push_back(look);
            if (tag->kind == Tag::Tint) look.top = look.bottom = tag->colour;
            if (tag->kind == Tag::Size) look.size = tag->size;
            if (tag->kind == Tag::Bold) look.bold = true;
            if (tag->kind == Tag::Italic) look.italic = true;
        }
        for (; i < tag->end; i++) add(0, TextPart::Hidden, 0);
        ++tag;
    }
    add(0, TextPart::Hidden, 0);
    return result;
}
