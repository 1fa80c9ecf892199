#include "engine/base/cipher.h"

#include <nettle/base64.h>
#include <nettle/cbc.h>
#include <nettle/chacha-poly1305.h>
#include <nettle/des.h>
#include <nettle/hmac.h>
#include <nettle/md5.h>
#include <nettle/memops.h>
#include <nettle/sha2.h>
#include <sys/random.h>

#include <array>
#include <cstring>
#include <stdexcept>
#include <system_error>

namespace {
const uint8_t* raw(std::string_view bytes) { return reinterpret_cast<const uint8_t*>(bytes.data()); }
uint8_t* raw(std::string& bytes) { return reinterpret_cast<uint8_t*>(bytes.data()); }

std::string hexadecimal(const auto& sum) {
    std::string text;
    for (uint8_t byte : sum) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

struct Des CBC_CTX(des_ctx, DES_BLOCK_SIZE);
Des des(std::string_view key, std::string_view start) {
    if (key.size() != DES_KEY_SIZE || start.size() != DES_BLOCK_SIZE)
        throw std::invalid_argument("a DES key and its start vector have 8 bytes");
    Des made;
    des_set_key(&made.ctx, raw(key));
    CBC_SET_IV(&made, raw(start));
    return made;
}
}

std::string toBase64(std::string_view bytes) {
    std::string text(BASE64_ENCODE_RAW_LENGTH(bytes.size()), '=');
    base64_encode_raw(text.data(), bytes.size(), raw(bytes));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    std::string compact;
    compact.reserve(text.size());
    for (char c : text)
        if (c != ' ' && c != '\t' && c != '\r' && c != '\n') compact += c;
    std::string bytes = fromBase64Lenient(compact);
    return toBase64(bytes) == compact ? std::optional(bytes) : std::nullopt;
}

// The value of each digit, -1 for what is none.
static std::array<signed char, 256> base64Digits() {
    std::array<signed char, 256> values;
    values.fill(-1);
    signed char value = 0;
    for (char c = 'A'; c <= 'Z'; c++) values[uint8_t(c)] = value++;
    for (char c = 'a'; c <= 'z'; c++) values[uint8_t(c)] = value++;
    for (char c = '0'; c <= '9'; c++) values[uint8_t(c)] = value++;
    values['+'] = values['-'] = 62;
    values['/'] = values['_'] = 63;
    return values;
}

std::string fromBase64Lenient(std::string_view text) {
    static const auto digits = base64Digits();
    std::string bytes;
    bytes.reserve(text.size() * 3 / 4);
    unsigned word = 0;
    int bits = 0;
    for (char c : text) {
        int digit = digits[uint8_t(c)];
        if (digit < 0) continue;
        word = word << 6 | unsigned(digit);
        bits += 6;
        if (bits >= 8) bytes += char(word >> (bits -= 8));
    }
    return bytes;
}

std::string md5(std::string_view bytes) {
    md5_ctx context;
    std::array<uint8_t, MD5_DIGEST_SIZE> sum;
    md5_init(&context);
    md5_update(&context, bytes.size(), raw(bytes));
    md5_digest(&context, sum.size(), sum.data());
    return hexadecimal(sum);
}
std::string hmacSha256(std::string_view bytes, std::string_view key) {
    hmac_sha256_ctx context;
    std::array<uint8_t, SHA256_DIGEST_SIZE> sum;
    hmac_sha256_set_key(&context, key.size(), raw(key));
    hmac_sha256_update(&context, bytes.size(), raw(bytes));
    hmac_sha256_digest(&context, sum.size(), sum.data());
    return hexadecimal(sum);
}

std::string randomBytes(size_t count) {
    std::string bytes(count, 0);
    for (size_t filled = 0; filled < count;) {
        const ssize_t more = getrandom(bytes.data() + filled, count - filled, 0);
        if (more > 0) filled += size_t(more);
        else if (errno != EINTR) throw std::system_error(errno, std::generic_category(), "no random bytes");
    }
    return bytes;
}

// In front stands a number that is used only once, behind the sum that tells whether anything was changed.
static chacha_poly1305_ctx sealing(std::string_view key, std::string_view nonce) {
    if (key.size() != SEAL_KEY_SIZE) throw std::invalid_argument("a key for sealing has 32 bytes");
    chacha_poly1305_ctx context;
    chacha_poly1305_set_key(&context, raw(key));
    chacha_poly1305_set_nonce(&context, raw(nonce));
    return context;
}
std::string seal(std::string_view bytes, std::string_view key) {
    std::string sealed = randomBytes(CHACHA_POLY1305_NONCE_SIZE);
    chacha_poly1305_ctx context = sealing(key, sealed);
    sealed.resize(sealed.size() + bytes.size() + CHACHA_POLY1305_DIGEST_SIZE);
    uint8_t* hidden = raw(sealed) + CHACHA_POLY1305_NONCE_SIZE;
    chacha_poly1305_encrypt(&context, bytes.size(), hidden, raw(bytes));
    chacha_poly1305_digest(&context, CHACHA_POLY1305_DIGEST_SIZE, hidden + bytes.size());
    return sealed;
}
std::optional<std::string> openSealed(std::string_view sealed, std::string_view key) {
    constexpr size_t kAround = CHACHA_POLY1305_NONCE_SIZE + CHACHA_POLY1305_DIGEST_SIZE;
    if (sealed.size() < kAround) return {};
    chacha_poly1305_ctx context = sealing(key, sealed);
    std::string bytes(sealed.size() - kAround, 0);
    std::array<uint8_t, CHACHA_POLY1305_DIGEST_SIZE> sum;
    chacha_poly1305_decrypt(&context, bytes.size(), raw(bytes), raw(sealed) + CHACHA_POLY1305_NONCE_SIZE);
    chacha_poly1305_digest(&context, sum.size(), sum.data());
    const bool isWhole = memeql_sec(sum.data(), raw(sealed) + sealed.size() - sum.size(), sum.size());
    return isWhole ? std::optional(bytes) : std::nullopt;
}

std::string desEncrypt(std::string_view bytes, std::string_view key, std::string_view start) {
    Des context = des(key, start);
    size_t padding = DES_BLOCK_SIZE - bytes.size() % DES_BLOCK_SIZE;
    std::string hidden(bytes);
    hidden.append(padding, char(padding));
    CBC_ENCRYPT(&context, des_encrypt, hidden.size(), raw(hidden), raw(hidden));
    return hidden;
}

std::optional<std::string> desDecrypt(std::string_view bytes, std::string_view key, std::string_view start) {
    Des context = des(key, start);
    if (bytes.empty() || bytes.size() % DES_BLOCK_SIZE) return {};
    std::string plain(bytes.size(), 0);
    CBC_DECRYPT(&context, des_decrypt, bytes.size(), raw(plain), raw(bytes));
    size_t padding = uint8_t(plain.back());
    if (padding < 1 || padding > DES_BLOCK_SIZE) return {};
    if (!plain.ends_with(std::string(padding, char(padding)))) return {};
    plain.erase(plain.size() - padding);
    return plain;
}
