#pragma once
// Reads the tags of an InlineText, such as "[#heart]", and writes what is laid out instead of them.
#include "engine/core/global.h"
#include "engine/core/shared.h"
#include "engine/screen/text_layout.h"

class InlineText;

struct InlineTag {  // "[2#heart]"; without a number it means atlas 0, "[-#heart]" is -1
    int atlas = 0;
    std::string name;
};

// A picture and the room that it takes: some characters that aren't drawn.
struct SpriteTagInfo {
    std::string Tag;
    float Size = 0;            // of the picture, which is a square
    int first = 0, count = 0;  // characters
    bool ignore = false;       // they were cut off
};

struct InlineContent {
    std::string text;
    std::vector<SpriteTagInfo> pictures;
};

class IParser {
public:
    virtual ~IParser() = default;
    int Hot = 0;  // the tags of this text that it took
    virtual bool ParsetContent(const InlineText& text, InlineContent& output, const InlineTag& tag) = 0;
};

class EmojiParser : public IParser {
public:
    bool ParsetContent(const InlineText& text, InlineContent& output, const InlineTag& tag) override;
};

// Each tag is shown to all parsers. One that nobody takes is left out.
class ParserTransmit {
public:
    static ParserTransmit& mIns();
    InlineContent DoParse(const InlineText& text, const std::string& content);
    void AddParser(std::shared_ptr<IParser> parser) { parsers.push_back(std::move(parser)); }
    bool RemoveParser(const std::shared_ptr<IParser>& parser) { return std::erase(parsers, parser) > 0; }

private:
    std::vector<std::shared_ptr<IParser>> parsers{std::make_shared<EmojiParser>()};
};
