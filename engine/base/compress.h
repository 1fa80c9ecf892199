#pragma once
// LZMA in its old layout: 5 bytes of properties, the plain size in 8 bytes (little-endian), then the stream.
#include <optional>
#include <string>
#include <string_view>

std::string compressLzma(std::string_view bytes);

// Nothing if the bytes are damaged, or say or turn out to be larger than `limit`.
std::optional<std::string> decompressLzma(std::string_view bytes, size_t limit = 64 << 20);
