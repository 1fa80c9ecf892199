#pragma once
// The first step of laying out a text: its characters, each with the looks that the markup gives it.
#include <string_view>
#include <vector>

#include "engine/screen/text_layout.h"

enum class TextPart : uint8_t { Letter, Blank, Picture, Break, Hidden };

struct MarkedText {
    std::vector<TextQuad> quads;  // still without places
    std::vector<float> widths;    // at the quad's size
    std::vector<TextPart> parts;
};
MarkedText readMarkup(std::string_view text, const TextStyle& style);  // ends with the quad after the last character
