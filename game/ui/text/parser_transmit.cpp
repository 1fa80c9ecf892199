#include "game/ui/text/parser_transmit.h"

#include "engine/base/text.h"
#include "game/ui/text/inline_text.h"

static Global<Shared<ParserTransmit>> sharedParsers;

ParserTransmit& ParserTransmit::mIns() {
    if (!sharedParsers.get()) sharedParsers = Shared<ParserTransmit>::blank();
    return **sharedParsers;
}

// The tag that begins at a place of the text: an opening bracket, an optional minus sign, digits, "#", at least one
// character, the next closing bracket.
static bool readTag(const std::string& text, size_t at, InlineTag& tag, size_t& end) {
    size_t hash = at + 1;
    if (hash < text.size() && text[hash] == '-') hash++;
    while (hash < text.size() && text[hash] >= '0' && text[hash] <= '9') hash++;
    if (hash >= text.size() || text[hash] != '#') return false;
    end = text.find(']', hash + 2);
    if (end == text.npos) return false;
    const std::string number = text.substr(at + 1, hash - at - 1);
    tag.atlas = number.empty() ? 0 : readInt(number, -1);
    tag.name = text.substr(hash + 1, end - hash - 1);
    end++;
    return true;
}

InlineContent ParserTransmit::DoParse(const InlineText& text, const std::string& content) {
    constexpr int kHot = 100;
    InlineContent output;
    InlineTag tag;
    size_t done = 0, end = 0;
    bool isHot = false;
    const size_t last = content.rfind(']');
    for (size_t at = content.find('['); at < last && last != content.npos;
         at = content.find('[', std::max(at + 1, done))) {
        if (!readTag(content, at, tag, end)) continue;
        output.text += content.substr(done, at - done);
        for (auto& parser : parsers)
            if (parser->ParsetContent(text, output, tag)) isHot |= ++parser->Hot > kHot;
        done = end;
    }
    output.text += content.substr(done);
    if (isHot) std::ranges::stable_sort(parsers, std::greater(), &IParser::Hot);
    for (auto& parser : parsers) parser->Hot = 0;
    return output;
}

// A tag of this form is always taken: one without a picture vanishes.
bool EmojiParser::ParsetContent(const InlineText& text, InlineContent& output, const InlineTag& tag) {
    auto manager = text.Manager();
    if (!manager || !manager->CanRendering(tag.atlas)) return true;
    const SpriteInfoGroup* group = manager->FindSpriteGroup(tag.name);
    if (!group || group->spritegroups.empty()) return true;
    const char placeholder = '1';
    const float width = preferredSize(std::string(1, placeholder), {.size = text.letters, .bold = text.bold}).x;
    const float size = std::min(group->size, std::max(width, text.letters));
    const int count = roundToEven(size / std::min(width, text.letters));
    if (count < 1) return true;
    output.pictures.push_back({tag.name, size, int(characterCount(output.text)), count});
    output.text.append(count, placeholder);
    return true;
}
