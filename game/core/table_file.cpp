#include "game/core/table_file.h"

#include <fstream>
#include <future>
#include <iterator>
#include <stdexcept>

#include "engine/base/cipher.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "game/core/keys.h"

namespace {
const Option tablesOption("tables", "FOLDER", "read the packed tables from this folder");

// The key doubles as the start vector.
const std::string& tableKey() {
    static const std::string key = toUtf16Bytes(keyNamed("table"));
    return key;
}

// The envelope has a header, the text with its length in groups of seven bits, and an end mark.
const std::string kHead("\0\1\0\0\0\xff\xff\xff\xff\1\0\0\0\0\0\0\0\6\1\0\0\0", 22);
const char kEnd = '\x0b';
}

std::string encipherText(std::string_view text) {
    return toBase64(desEncrypt(toUtf16Bytes(text), tableKey(), tableKey()));
}

std::string decipherText(std::string_view base64) {
    auto bytes = fromBase64(base64);
    if (!bytes) throw std::runtime_error("the enciphered text is no Base64");
    auto plain = desDecrypt(*bytes, tableKey(), tableKey());
    if (!plain) throw std::runtime_error("the text can't be deciphered with the table key");
    return fromUtf16Bytes(*plain);
}

std::string envelop(std::string_view text) {
    std::string bytes = kHead;
    size_t length = text.size();
    for (; length > 127; length >>= 7) bytes += char((length & 127) | 128);
    return bytes + char(length) + std::string(text) + kEnd;
}

std::string_view openEnvelope(std::string_view bytes) {
    if (!bytes.starts_with(kHead)) throw std::runtime_error("the envelope holds no text");
    size_t at = kHead.size(), length = 0;
    for (int shift = 0; shift < 35; shift += 7) {
        if (at == bytes.size()) throw std::runtime_error("the envelope is cut off");
        unsigned char group = bytes[at++];
        length |= size_t(group & 127) << shift;
        if (group < 128) break;
    }
    if (length >= bytes.size() - at || bytes[at + length] != kEnd) throw std::runtime_error("the envelope is cut off");
    return bytes.substr(at, length);
}

std::string packTable(std::string_view text) { return envelop(encipherText(text)); }
std::string unpackTable(std::string_view bytes) { return decipherText(openEnvelope(bytes)); }

std::string tablePath(std::string_view name) {
    return tablesOption.text(TABLES_FOLDER) + "/" + std::string(name) + ".bin";
}

// Unpacking costs most of a start: what was unpacked stays known while the file says the same, also when the game
// starts again.
namespace {
struct Known {
    size_t packed = 0;  // a sum over the file
    std::string text;
};
std::map<std::string, Known> known;
std::map<std::string, std::future<Known>> comesSoon;

std::string bytesOf(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("can't read " + path);
    return {std::istreambuf_iterator<char>(file), {}};
}
size_t sumOf(const std::string& bytes) { return std::hash<std::string>()(bytes); }
}

void readTableAhead(std::string_view name) {
    const std::string path = tablePath(name);
    if (known.contains(path) || comesSoon.contains(path)) return;
    comesSoon[path] = std::async(std::launch::async, [path]() -> Known {
        try {
            const std::string bytes = bytesOf(path);
            return {sumOf(bytes), unpackTable(bytes)};
        } catch (const std::runtime_error&) { return {}; }  // who reads it is told
    });
}

std::string readTable(std::string_view name) {
    const std::string path = tablePath(name);
    if (auto ahead = comesSoon.extract(path)) known[path] = ahead.mapped().get();
    const std::string bytes = bytesOf(path);
    const size_t packed = sumOf(bytes);
    Known& table = known[path];
    if (table.packed == packed) return table.text;
    try {
        table = {packed, unpackTable(bytes)};
    } catch (const std::runtime_error& e) {
        known.erase(path);
        throw std::runtime_error(path + ": " + e.what());
    }
    return table.text;
}
