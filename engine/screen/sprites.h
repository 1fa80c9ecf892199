#pragma once
// Named pictures. Most are authored in content/sprites: a sign, a thing from content/figures or a letter, often on a
// tile. Names ignore letter case; "roundBlue:fire" is a sign on a tile. Emoji are only for what players write to each
// other.
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

struct SpriteData;

class Sprite {
public:
    Sprite() = default;
    explicit Sprite(const SpriteData* d) : data(d) {}
    explicit operator bool() const { return data != nullptr; }
    bool operator==(const Sprite&) const = default;
    const std::string& name() const;  // "" for none
    Vec2 size() const;                // its native size in reference points
    bool isPortrait() const;          // fills its place: a head or a scene

private:
    friend class Paint;
    const SpriteData* data = nullptr;
};

Sprite findSprite(std::string_view name);                // a missing one reads as none and is logged once
bool hasSprite(std::string_view name);                   // asks without a word
void parseValue(std::string_view text, Sprite& sprite);  // for authored fields: "" is none, a missing one throws
std::string printValue(const Sprite& sprite);

// Rows from the top, four bytes a pixel: red, green, blue, alpha (not premultiplied).
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;
};
// A picture made at run time; one of the same name is replaced, also where it is shown already.
Sprite addSprite(std::string_view name, const Pixels& pixels, float pixelsPerPoint = 1);

// One that is drawn when it is first seen: portraits, of which most are never looked at.
Sprite addSprite(std::string_view name, Vec2 size, std::function<Pixels()> draw);

// Reads authored sprites, as all files of content/sprites are read before the first search. Faulty ones are logged with
// their place and left out.
void loadSprites(const std::string& file);
