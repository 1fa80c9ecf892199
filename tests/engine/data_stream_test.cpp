#include "engine/base/data_stream.h"

#include <gtest/gtest.h>

#include <limits>

static std::string written(void (*write)(DataStream&), bool isBigEndian = true) {
    DataStream out(isBigEndian);
    write(out);
    return out.ToByteArray();
}

TEST(DataStream, WritesEachKindToTheByte) {
    using namespace std::string_literals;
    struct Case {
        void (*write)(DataStream&);
        std::string bytes;
    } cases[] = {{[](DataStream& out) { out.WriteSByte(-2); }, "\xFE"},
                 {[](DataStream& out) { out.WriteInt16(-2); }, "\xFF\xFE"},
                 {[](DataStream& out) { out.WriteInt32(0x01020304); }, "\x01\x02\x03\x04"},
                 {[](DataStream& out) { out.WriteUInt64(0x0102030405060708); }, "\x01\x02\x03\x04\x05\x06\x07\x08"},
                 {[](DataStream& out) { out.WriteFloat(1); }, "\x3F\x80\0\0"s},
                 {[](DataStream& out) { out.WriteString8("abc"); },
                  "\x03"
                  "abc"},
                 {[](DataStream& out) { out.WriteString16("晚风"); }, "\0\x06晚风"s},
                 {[](DataStream& out) { out.WriteString16ASCIIEncoding("a晚"); },
                  "\0\x02"
                  "a?"s}};
    for (auto& one : cases) EXPECT_EQ(written(one.write), one.bytes) << testing::PrintToString(one.bytes);
    EXPECT_EQ(written([](DataStream& out) { out.WriteInt32(0x01020304); }, false), "\x04\x03\x02\x01");
}

TEST(DataStream, ReadsWhatWasWritten) {
    for (bool isBigEndian : {true, false}) {
        DataStream all(isBigEndian);
        all.WriteInt16(std::numeric_limits<int16_t>::min());
        all.WriteInt64(-3);
        all.WriteFloat(-.1f);
        all.WriteString16("晚风");
        all.Position(0);
        EXPECT_EQ(all.ReadInt16(), std::numeric_limits<int16_t>::min());
        EXPECT_EQ(all.ReadInt64(), -3);
        EXPECT_EQ(all.ReadFloat(), -.1f);
        EXPECT_EQ(all.ReadString16(), "晚风");
        EXPECT_EQ(all.Position(), all.Length());
    }
}

TEST(DataStream, NeverReachesOverItsEnds) {
    DataStream part("0123456789", 2, 4, true);
    EXPECT_EQ(part.ReadRaw(4), "2345");
    EXPECT_ANY_THROW(part.ReadByte());
    EXPECT_ANY_THROW(part.WriteByte(1));
    EXPECT_ANY_THROW(part.Seek(-5, DataStream::Origin::End));
    part.Position(1);
    part.WriteInt16(0x6162);
    EXPECT_EQ(part.ToByteArray(), "2ab5");
    EXPECT_ANY_THROW(DataStream(std::string("\0\x05"
                                            "abcd",
                                            6),
                                true)
                         .ReadString16());

    DataStream out(true);
    EXPECT_ANY_THROW(out.WriteString8(std::string(256, 'a')));
    EXPECT_EQ(out.Length(), 0);
    out.Close();
    EXPECT_ANY_THROW(out.WriteByte(1));
}
