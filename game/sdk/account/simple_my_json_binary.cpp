#include "game/sdk/account/simple_my_json_binary.h"

#include <bit>

#include "engine/base/lists.h"
#include "engine/base/text.h"

// A value begins with a byte that tells its kind in the two highest bits, and more of it in the others.
namespace {
enum Tag : uint8_t {
    kArray = 0,
    kObject = 0x40,
    kShortCount = 0x20,  // which is in the lower five bits; else these tell how many bytes it has, less one
    kNumber = 0x80,
    kIsFloat = 0x20,
    kIsBool = 0x10,
    kIsNull = 0x08,  // of a truth value: it is true
    kIsNegative = 0x04,
    kText = 0xC0,
    kInTable = 0x20,  // the lower four bits tell how many bytes its place has; else how many the text has
    kInPublicTable = 0x10,
};
constexpr int kDeepest = 200;

int bytesOf(uint32_t value) { return std::max(1, (int(std::bit_width(value)) + 7) / 8); }
void writeLittle(DataStream& out, uint32_t value, int bytes) {
    for (int i = 0; i < bytes; i++) out.WriteByte(uint8_t(value >> (8 * i)));
}
uint32_t readLittle(DataStream& in, int bytes) {
    uint32_t value = 0;
    for (int i = 0; i < bytes; i++) {
        const uint32_t byte = in.ReadByte();
        if (i < 4) value |= byte << (8 * i);
    }
    return value;
}

// ---- The table in front: numbers of one to three bytes

void WriteUIntSingle(DataStream& out, size_t value) {
    if (value < 0x80) return out.WriteByte(uint8_t(value));
    if (value >= 0xF0000) throw std::length_error("too long a text, or too many, for binary JSON");
    if (value >= 0x1F00) out.WriteByte(uint8_t(0xC0 | value >> 16));
    out.WriteByte(uint8_t((value < 0x1F00 ? 0x80 : 0) | (value >> 8 & 0xFF)));
    out.WriteByte(uint8_t(value));
}
size_t ReadIntSingle(DataStream& in) {
    const size_t first = in.ReadByte();
    if (first < 0x80) return first;
    if (first >= 0xE0) throw std::runtime_error("no binary JSON has such a number");
    const size_t second = in.ReadByte();
    if (first < 0xC0) return (first & 0x3F) << 8 | second;
    return (first & 0x1F) << 16 | second << 8 | in.ReadByte();
}

// ---- Writing

struct Packer {
    SimpleMyJsonBinary::Texts* pubdict;
    bool riseDictByKey, riseDictByString;
    SimpleMyJsonBinary::Texts localdict = {};
    DataStream out{false};

    void PackJson(const IJsonNode& node) {
        if (auto number = dynamic_cast<const JsonNodeValueNumber*>(&node)) PackJsonNumber(*number);
        else if (auto text = dynamic_cast<const JsonNodeValueString*>(&node))
            PackJsonString(text->value, riseDictByString);
        else if (auto array = dynamic_cast<const JsonNodeArray*>(&node)) PackJsonArray(*array);
        else PackJsonObject(dynamic_cast<const JsonNodeObject&>(node));
    }

    void PackJsonString(const std::string& text, bool risesDict) {
        if (toUtf16(text).size() < 2) {
            out.WriteByte(uint8_t(kText | text.size()));
            return out.WriteRaw(text);
        }
        const bool isPublic = pubdict && (risesDict || contains(*pubdict, text));
        SimpleMyJsonBinary::Texts& table = isPublic ? *pubdict : localdict;
        if (!contains(table, text)) table.push_back(text);
        const uint32_t place = uint32_t(indexOf(table, text));
        out.WriteByte(uint8_t(kText | kInTable | (isPublic ? kInPublicTable : 0) | bytesOf(place)));
        writeLittle(out, place, bytesOf(place));
    }

    void PackJsonNumber(const JsonNodeValueNumber& number) {
        if (number.isBool) return out.WriteByte(kNumber | kIsBool | (bool(number) ? kIsNull : 0));
        if (number.isNull) return out.WriteByte(kNumber | kIsNull);
        if (number.ToString().find_first_of(".E") != std::string::npos) {
            if (std::isinf(float(number.value)))
                throw std::range_error(number.ToString() + " is too large for binary JSON");
            out.WriteByte(kNumber | kIsFloat | 3);
            return out.WriteFloat(float(number.value));
        }
        if (!(std::abs(number.value) < 2147483648.))
            throw std::range_error(number.ToString() + " is too large for binary JSON");
        const int value = readInt(number.ToString(), 0);
        const uint32_t size = uint32_t(std::abs(value));
        out.WriteByte(uint8_t(kNumber | (value < 0 ? kIsNegative : 0) | (bytesOf(size) - 1)));
        writeLittle(out, size, bytesOf(size));
    }

    void writeCount(Tag kind, size_t count) {
        if (count < 32) return out.WriteByte(uint8_t(kind | kShortCount | count));
        out.WriteByte(uint8_t(kind | (bytesOf(uint32_t(count)) - 1)));
        writeLittle(out, uint32_t(count), bytesOf(uint32_t(count)));
    }
    void PackJsonArray(const JsonNodeArray& array) {
        writeCount(kArray, array.size());
        for (auto& item : array) PackJson(*item);
    }
    void PackJsonObject(const JsonNodeObject& object) {
        writeCount(kObject, object.size());
        for (auto& [key, value] : object) PackJsonString(key, riseDictByKey);
        for (auto& [key, value] : object) PackJson(*value);
    }
};

// ---- Reading

struct Unpacker {
    DataStream& in;
    const SimpleMyJsonBinary::Texts* pubdict;
    SimpleMyJsonBinary::Texts localdict = {};
    int depth = 0;

    std::unique_ptr<IJsonNode> UnPackJson() {
        const uint8_t tag = in.ReadByte();
        if ((tag & kText) == kText) return std::make_unique<JsonNodeValueString>(ReadString(tag));
        if (tag & kNumber) return UnPackJsonNumber(tag);
        if (++depth > kDeepest) throw std::runtime_error("binary JSON with too many nodes in nodes");
        std::unique_ptr<IJsonNode> node;
        if (tag & kObject) node = UnPackJsonObject(tag);
        else node = UnPackJsonArray(tag);
        depth--;
        return node;
    }

    std::string ReadString(uint8_t tag) {
        const int length = tag & 0x0F;
        if ((tag & kText) != kText) throw std::runtime_error("a key of binary JSON is no text");
        if (!(tag & kInTable)) return in.ReadRaw(size_t(length));
        const auto* table = tag & kInPublicTable ? pubdict : &localdict;
        if (!table || length > 4) throw std::runtime_error("a text of binary JSON is in no table");
        return table->at(readLittle(in, length));
    }

    std::unique_ptr<IJsonNode> UnPackJsonNumber(uint8_t tag) {
        auto number = std::make_unique<JsonNodeValueNumber>();
        if (tag & kIsBool) {
            number->SetBool(tag & kIsNull);
        } else if (tag & kIsNull) {
            number->SetNull();
        } else {
            const uint32_t bits = readLittle(in, (tag & 3) + 1);
            number->value = tag & kIsFloat ? double(std::bit_cast<float>(bits)) : double(bits);
            if (tag & kIsNegative && !(tag & kIsFloat)) number->value = -number->value;
        }
        return number;
    }

    uint32_t ReadCountHead(uint8_t tag) {
        const int low = tag & 0x1F;
        if (tag & kShortCount) return uint32_t(low);
        if (low >= 8) throw std::runtime_error("no binary JSON has such a count");
        return readLittle(in, low + 1);
    }
    std::unique_ptr<IJsonNode> UnPackJsonArray(uint8_t tag) {
        auto array = std::make_unique<JsonNodeArray>();
        for (uint32_t left = ReadCountHead(tag); left > 0; left--) array->push_back(UnPackJson());
        return array;
    }
    std::unique_ptr<IJsonNode> UnPackJsonObject(uint8_t tag) {
        std::vector<std::string> keys;
        for (uint32_t left = ReadCountHead(tag); left > 0; left--) keys.push_back(ReadString(in.ReadByte()));
        auto object = std::make_unique<JsonNodeObject>();
        for (const std::string& key : keys) object->Add(key, UnPackJson());
        return object;
    }
};
}

void SimpleMyJsonBinary::Write(DataStream& stream, const IJsonNode& node, Texts* pubdict, bool riseDictByKey,
                               bool riseDictByString) {
    if (!pubdict && (riseDictByKey || riseDictByString)) throw std::invalid_argument("there is no dictionary to rise");
    Packer packer{pubdict, riseDictByKey, riseDictByString};
    packer.PackJson(node);
    WriteUIntSingle(stream, packer.localdict.size());
    for (const std::string& text : packer.localdict) {
        WriteUIntSingle(stream, text.size());
        stream.WriteRaw(text);
    }
    stream.WriteRaw(packer.out.ToByteArray());
}

std::unique_ptr<IJsonNode> SimpleMyJsonBinary::Read(DataStream& stream, const Texts* pubdict) {
    Unpacker unpacker{stream, pubdict};
    for (size_t left = ReadIntSingle(stream); left > 0; left--)
        unpacker.localdict.push_back(stream.ReadRaw(ReadIntSingle(stream)));
    return unpacker.UnPackJson();
}
