#include "engine/base/cipher.h"

#include <gtest/gtest.h>

TEST(Cipher, Base64) {
    struct Case {
        std::string bytes, text;
    } cases[] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\0\xff\xfe", 3), "AP/+"}};
    for (auto& [bytes, text] : cases) {
        EXPECT_EQ(toBase64(bytes), text);
        EXPECT_EQ(fromBase64(text), bytes);
        EXPECT_EQ(fromBase64Lenient(text), bytes);
    }
    EXPECT_EQ(fromBase64(" Z\r\nm9v\t"), "foo");
    for (std::string wrong : {"Zg", "Zg=", "Z", "Zg==Zg==", "Zm9v*", "AP_-", "Zh==", "Zm9v=", "Zm 9v\x01"})
        EXPECT_EQ(fromBase64(wrong), std::nullopt) << wrong;
    EXPECT_EQ(fromBase64Lenient("*Zm9v\nZg"), "foof");
    EXPECT_EQ(fromBase64Lenient("AP_-"), std::string("\0\xff\xfe", 3));
}

TEST(Cipher, Digests) {
    EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(hmacSha256("what do ya want for nothing?", "Jefe"),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
}

TEST(Cipher, WhatIsSealedOpensOnlyUnchangedAndWithItsKey) {
    const std::string key = randomBytes(SEAL_KEY_SIZE), sealed = seal("secret", key);
    EXPECT_EQ(openSealed(sealed, key), "secret");
    EXPECT_EQ(openSealed(seal("", key), key), "");
    EXPECT_NE(seal("secret", key), sealed);
    EXPECT_EQ(openSealed(sealed, randomBytes(SEAL_KEY_SIZE)), std::nullopt);
    for (size_t at = 0; at < sealed.size(); at++) {
        std::string changed = sealed;
        changed[at] ^= 1;
        EXPECT_EQ(openSealed(changed, key), std::nullopt) << at;
    }
    EXPECT_EQ(openSealed("short", key), std::nullopt);
    EXPECT_THROW(seal("secret", "short"), std::invalid_argument);
}

TEST(Cipher, Des) {
    std::string key("1\0002\0003\0004\0", 8), plain = "Config\xff table";
    std::string hidden = desEncrypt(plain, key, key);
    EXPECT_EQ(toBase64(hidden), "3ESsKOpHP16/OqtgF6DbeA==");
    EXPECT_EQ(desDecrypt(hidden, key, key), plain);
    EXPECT_EQ(desDecrypt(desEncrypt("12345678", key, key), key, key), "12345678");

    EXPECT_EQ(desDecrypt(hidden, "wrongkey", key), std::nullopt);
    EXPECT_EQ(desDecrypt(hidden.substr(1), key, key), std::nullopt);
    EXPECT_EQ(desDecrypt("", key, key), std::nullopt);
    EXPECT_THROW(desEncrypt(plain, "short", key), std::invalid_argument);
}
