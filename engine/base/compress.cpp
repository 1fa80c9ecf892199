/*
 * Packs bytes into a 13-byte header followed by a raw LZMA stream, and unpacks that layout again.
 * Both directions set up a stream of their own and hand it to the same loop, which feeds it the
 * whole input, collects the output and ends the stream.
 */
#include "engine/base/compress.h"

#include <lzma.h>

#include <algorithm>
#include <stdexcept>

namespace {
constexpr size_t kProperties = 5, kHeader = 13;
constexpr uint64_t kMostMemory = 256 << 20;  // a file asks for its memory itself

// Runs all the bytes through the stream; nothing if that fails or gives more than `limit`.
std::optional<std::string> run(lzma_stream& stream, std::string_view bytes, size_t limit) {
    std::string out;
    stream.next_in = reinterpret_cast<const uint8_t*>(bytes.data());
    stream.avail_in = bytes.size();
    lzma_ret state = LZMA_OK;
    while (state == LZMA_OK && stream.total_out <= limit) {
        // The buffer starts at 64 KB and doubles, but stops at one byte over the limit: that byte
        // is enough to tell too much from just fitting.
        out.resize(std::min<size_t>(std::max<size_t>(out.size() * 2, 1 << 16), limit + 1));
        stream.next_out = reinterpret_cast<uint8_t*>(out.data()) + stream.total_out;
        stream.avail_out = out.size() - stream.total_out;
        state = lzma_code(&stream, LZMA_FINISH);
    }
    out.resize(stream.total_out);
    lzma_end(&stream);
    return state == LZMA_STREAM_END && out.size() <= limit ? std::optional(std::move(out)) : std::nullopt;
}
}

std::string compressLzma(std::string_view bytes) {
    lzma_options_lzma options;
    lzma_lzma_preset(&options, LZMA_PRESET_DEFAULT);
    options.ext_flags = 0;
    // With no flags set the stream gets no end mark, so the size in the header has to tell a
    // reader where it stops.
    lzma_set_ext_size(options, bytes.size());
    lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};

    std::string file(kHeader, 0);
    lzma_stream stream = LZMA_STREAM_INIT;
    bool isReady = lzma_properties_encode(filters, reinterpret_cast<uint8_t*>(file.data())) == LZMA_OK &&
                   lzma_raw_encoder(&stream, filters) == LZMA_OK;
    // The lowest byte goes first: 300 bytes give 0x2C, 0x01 and six zeros.
    for (size_t i = kProperties; i < kHeader; i++) file[i] = char(uint64_t(bytes.size()) >> 8 * (i - kProperties));
    auto body = isReady ? run(stream, bytes, SIZE_MAX - 1) : std::nullopt;
    if (!body) throw std::runtime_error("LZMA can't compress");
    return file + *body;
}

std::optional<std::string> decompressLzma(std::string_view bytes, size_t limit) {
    lzma_stream stream = LZMA_STREAM_INIT;
    if (lzma_alone_decoder(&stream, kMostMemory) != LZMA_OK) return {};
    return run(stream, bytes, limit);
}
