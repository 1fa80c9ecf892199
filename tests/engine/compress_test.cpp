#include "engine/base/compress.h"

#include <gtest/gtest.h>

#include "engine/base/cipher.h"

TEST(Compress, GoesThereAndBack) {
    std::string repeated, noise;
    unsigned state = 1;
    for (int i = 0; i < 300000; i++) {
        repeated += char('a' + i % 7);
        noise += char((state = state * 1664525 + 1013904223) >> 24);
    }
    for (const std::string& plain : {std::string(), std::string("a"), repeated, noise}) {
        std::string file = compressLzma(plain);
        uint64_t size = 0;
        for (int i = 12; i >= 5; i--) size = size << 8 | static_cast<unsigned char>(file[i]);
        EXPECT_EQ(size, plain.size());
        EXPECT_EQ(decompressLzma(file, plain.size()), plain);
    }
    EXPECT_LT(compressLzma(repeated).size(), 300u);
}

TEST(Compress, ReadsFilesOfOtherWriters) {
    EXPECT_EQ(decompressLzma(*fromBase64("XQAAgAD//////////wAwm4AF8fKmXZvHEi3w+LHVcM540ApP///qCwAA")),
              "an old archive, an old archive");
    EXPECT_EQ(decompressLzma(*fromBase64("XQAAgAAeAAAAAAAAAAAwm4AF8fKmXZvHEi3w+LHVcM540ApP///qCwAA")),
              "an old archive, an old archive");
}

TEST(Compress, RefusesDamageAndGreed) {
    std::string file = compressLzma(std::string(100000, 'x'));
    EXPECT_EQ(decompressLzma(file, 99999), std::nullopt);
    EXPECT_EQ(decompressLzma(file.substr(0, file.size() - 10)), std::nullopt);
    EXPECT_EQ(decompressLzma(file.substr(0, 12)), std::nullopt);
    EXPECT_EQ(decompressLzma(""), std::nullopt);
    EXPECT_EQ(decompressLzma("<?xml version=\"1.0\"?><map/>"), std::nullopt);
    file[4] = '\x7f';  // a dictionary of 2 GB
    EXPECT_EQ(decompressLzma(file), std::nullopt);
}
