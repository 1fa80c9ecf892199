#pragma once
// Base64, digests as lower-case hexadecimal text, sealed bytes, and the old DES files. Bytes travel in std::string.
#include <optional>
#include <string>
#include <string_view>

std::string toBase64(std::string_view bytes);
// The strict form allows white space between the characters and nothing else. The lenient one also does without the
// padding, reads '-' and '_' as '+' and '/', and skips what it doesn't know.
std::optional<std::string> fromBase64(std::string_view text);
std::string fromBase64Lenient(std::string_view text);

std::string md5(std::string_view bytes);
std::string hmacSha256(std::string_view bytes, std::string_view key);  // only who knows the key can sign them so

std::string randomBytes(size_t count);  // that nobody can guess

// Only who has the key, 32 bytes, can read what is sealed. Opening gives nothing if it was changed, or sealed with
// another key.
constexpr size_t SEAL_KEY_SIZE = 32;
std::string seal(std::string_view bytes, std::string_view key);
std::optional<std::string> openSealed(std::string_view sealed, std::string_view key);

// DES in CBC mode with PKCS#7 padding. Key and start vector have 8 bytes each, else std::invalid_argument is thrown.
// This hides texts from a curious look and nothing more.
std::string desEncrypt(std::string_view bytes, std::string_view key, std::string_view start);
std::optional<std::string> desDecrypt(std::string_view bytes, std::string_view key, std::string_view start);
