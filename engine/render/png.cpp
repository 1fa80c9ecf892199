#include "engine/render/png.h"

#include <stb/stb_image_write.h>

#include <stdexcept>

void writePng(const std::string& file, const Pixels& pixels) {
    stbi_write_png_compression_level = 4;  // hardly larger than with the usual 8, and sooner there
    if (!stbi_write_png(file.c_str(), pixels.width, pixels.height, 4, pixels.rgba.data(), pixels.width * 4))
        throw std::runtime_error("can't write the picture " + file);
}
