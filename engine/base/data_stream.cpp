/*
 * Moves one position through a string of bytes, for reading and writing alike. The numbers and
 * texts all come down to ReadRaw and WriteRaw, which check the room before anything moves, so a
 * failed call leaves the position where it was.
 */
#include "engine/base/data_stream.h"

#include <bit>
#include <stdexcept>

#include "engine/base/text.h"

DataStream::DataStream(bool isBigEndian) : mBEMode(isBigEndian), canGrow(true) {}
DataStream::DataStream(std::string_view array, bool isBigEndian) : bytes(array), mBEMode(isBigEndian) {}
DataStream::DataStream(std::string_view array, size_t start, size_t count, bool isBigEndian)
    : DataStream(array.substr(start, count), isBigEndian) {}

void DataStream::Seek(int64_t offset, Origin origin) {
    const int64_t from = origin == Origin::Begin ? 0 : origin == Origin::Current ? Position() : Length();
    // Compared before adding, so that a huge offset can't overflow. With 10 bytes and the position
    // at 4, a step from Current may be -4 to 6.
    if (offset < -from || offset > Length() - from) throw std::runtime_error("there is nothing at that place");
    at = size_t(from + offset);
}
void DataStream::Close() {
    bytes.clear();
    at = 0;
    canGrow = false;
    isClosed = true;
}

void DataStream::WriteRaw(std::string_view data) {
    if (isClosed || (!canGrow && data.size() > bytes.size() - at)) throw std::runtime_error("there is no room for it");
    // Overwrites what is there and appends the rest: 4 bytes written at 8 of 10 make it 12 long.
    bytes.replace(at, data.size(), data);
    at += data.size();
}
std::string DataStream::ReadRaw(size_t count) {
    if (count > bytes.size() - at) throw std::runtime_error("the data end too early");
    at += count;
    return bytes.substr(at - count, count);
}

void DataStream::WriteFloat(float value) { WriteInteger(std::bit_cast<uint32_t>(value)); }
float DataStream::ReadFloat() { return std::bit_cast<float>(ReadInteger<uint32_t>()); }

static void limit(size_t length, size_t most) {
    if (length > most)
        throw std::runtime_error("a text of " + std::to_string(length) + " bytes is too long to be sent");
}
void DataStream::WriteString8(std::string_view text) {
    limit(text.size(), 0xFF);
    WriteByte(uint8_t(text.size()));
    WriteRaw(text);
}
void DataStream::WriteString16(std::string_view text) {
    limit(text.size(), 0xFFFF);
    WriteUInt16(uint16_t(text.size()));
    WriteRaw(text);
}
void DataStream::WriteString16ASCIIEncoding(std::string_view text) {
    std::string plain;
    // The length is taken after this, since a character of several bytes shrinks to a single
    // question mark.
    for (char32_t c : toCharacters(text)) plain += c < 0x80 ? char(c) : '?';
    WriteString16(plain);
}
