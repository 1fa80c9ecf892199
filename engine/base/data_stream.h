#pragma once
// Writes and reads numbers and texts as bytes in memory, in either byte order.
//     DataStream out(true);
//     out.WriteInt32(7);
//     out.WriteString16("晚风");  // its length in UTF-8 goes before it
//     send(out.ToByteArray());
// Reading past the end and writing what doesn't fit throw a std::runtime_error; so does a text that is longer than its
// length field can say, before anything of it is written.
#include <cstdint>
#include <string>
#include <string_view>

class DataStream {
public:
    enum class Origin { Begin, Current, End };

    explicit DataStream(bool isBigEndian);                 // empty, and grows
    DataStream(std::string_view array, bool isBigEndian);  // over these bytes; it can't grow
    DataStream(std::string_view array, size_t start, size_t count, bool isBigEndian);

    int64_t Position() const { return int64_t(at); }
    void Position(int64_t position) { Seek(position, Origin::Begin); }
    int64_t Length() const { return int64_t(bytes.size()); }
    const std::string& ToByteArray() const { return bytes; }  // all of it, wherever the position is
    void Seek(int64_t offset, Origin origin);
    void Close();  // from then on everything throws
    void SetBigEndian(bool isBigEndian) { mBEMode = isBigEndian; }
    bool IsBigEndian() const { return mBEMode; }

    void WriteByte(uint8_t value) { WriteInteger(value); }
    void WriteUByte(uint8_t value) { WriteInteger(value); }
    void WriteSByte(int8_t value) { WriteInteger(uint8_t(value)); }
    void WriteInt16(int16_t value) { WriteInteger(uint16_t(value)); }
    void WriteSInt16(int16_t value) { WriteInteger(uint16_t(value)); }
    void WriteUInt16(uint16_t value) { WriteInteger(value); }
    void WriteInt32(int32_t value) { WriteInteger(uint32_t(value)); }
    void WriteSInt32(int32_t value) { WriteInteger(uint32_t(value)); }
    void WriteUInt32(uint32_t value) { WriteInteger(value); }
    void WriteInt64(int64_t value) { WriteInteger(uint64_t(value)); }
    void WriteSInt64(int64_t value) { WriteInteger(uint64_t(value)); }
    void WriteUInt64(uint64_t value) { WriteInteger(value); }
    void WriteFloat(float value);
    void WriteString8(std::string_view text);
    void WriteString16(std::string_view text);
    void WriteString16ASCIIEncoding(std::string_view text);  // other characters become question marks
    void WriteRaw(std::string_view data);
    void WriteRaw(std::string_view data, size_t offset, size_t count) { WriteRaw(data.substr(offset, count)); }

    uint8_t ReadByte() { return ReadInteger<uint8_t>(); }
    uint8_t ReadUByte() { return ReadInteger<uint8_t>(); }
    int8_t ReadSByte() { return int8_t(ReadInteger<uint8_t>()); }
    int16_t ReadInt16() { return int16_t(ReadInteger<uint16_t>()); }
    int16_t ReadSInt16() { return ReadInt16(); }
    uint16_t ReadUInt16() { return ReadInteger<uint16_t>(); }
    int32_t ReadInt32() { return int32_t(ReadInteger<uint32_t>()); }
    int32_t ReadSInt32() { return ReadInt32(); }
    uint32_t ReadUInt32() { return ReadInteger<uint32_t>(); }
    int64_t ReadInt64() { return int64_t(ReadInteger<uint64_t>()); }
    int64_t ReadSInt64() { return ReadInt64(); }
    uint64_t ReadUInt64() { return ReadInteger<uint64_t>(); }
    float ReadFloat();
    std::string ReadString8() { return ReadRaw(ReadByte()); }
    std::string ReadString16() { return ReadRaw(ReadUInt16()); }
    std::string ReadRaw(size_t count);

private:
    template <class T>
    void WriteInteger(T value) {
        char parts[sizeof(T)];
        for (size_t i = 0; i < sizeof(T); i++)
            parts[mBEMode ? sizeof(T) - 1 - i : i] = char(uint64_t(value) >> (8 * i));
        WriteRaw({parts, sizeof(T)});
    }
    template <class T>
    T ReadInteger() {
        const std::string parts = ReadRaw(sizeof(T));
        uint64_t value = 0;
        for (size_t i = 0; i < sizeof(T); i++)
            value |= uint64_t(uint8_t(parts[mBEMode ? sizeof(T) - 1 - i : i])) << (8 * i);
        return T(value);
    }

    std::string bytes;
    size_t at = 0;
    bool mBEMode;
    bool canGrow = false, isClosed = false;
};
