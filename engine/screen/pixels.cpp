/*
 * Mixes small pictures in memory, with premultiplied pixels throughout, so that clear neighbours
 * add nothing to a sum and don't tint edges. stamp() first shrinks a picture by halved(), then
 * either takes the short way through stampUpright() or samples it turned and scaled; both end in
 * blend(). lay() and coverOfBox() serve shapes that are drawn pixel by pixel: one gives the share
 * of a pixel, the other lays a colour with it. blurred() makes a soft shadow from the alpha of a
 * picture.
 */
#include "engine/screen/pixels.h"

#include <algorithm>

// Alpha is scaled first and the colours by it: red .5 at alpha .5 gives 64 and alpha 128. As all
// are rounded alike, no part exceeds alpha, which lay() builds on.
uint32_t packed(Colour c) {
    float a = clamp01(c.a) * 255;
    auto part = [a](float v) { return uint32_t(clamp01(v) * a + .5f); };
    return part(c.r) | part(c.g) << 8 | part(c.b) << 16 | uint32_t(a + .5f) << 24;
}

void lay(uint32_t& pixel, Colour colour, float cover) {
    const uint32_t top = packed(colour.withAlpha(colour.a * cover)), rest = 255 - (top >> 24);
    uint32_t mixed = 0;
    for (int part = 0; part < 32; part += 8) {
        // Adding 127 rounds the division to the nearest. Alpha 128 over a solid pixel gives 128 +
        // 127 = 255, so solid ground stays solid.
        const uint32_t value = (top >> part & 255) + ((pixel >> part & 255) * rest + 127) / 255;
        mixed |= std::min(value, 255u) << part;
    }
    pixel = mixed;
}

// Half a pixel less the distance to the outline, which is negative inside: .5 on the edge, 1 from
// half a pixel inside, 0 from half a pixel outside.
float coverOfBox(Vec2 point, Box2 box, float radius) {
    Vec2 fromMiddle = point - box.middle(), half = box.size() * .5f;
    // A larger radius would turn the corners inside out; cut to half the shorter side, it makes a
    // pill or circle.
    radius = clamp(radius, 0, std::min(half.x, half.y));
    Vec2 beyond{std::abs(fromMiddle.x) - half.x + radius, std::abs(fromMiddle.y) - half.y + radius};
    float outside = Vec2{std::max(beyond.x, 0.f), std::max(beyond.y, 0.f)}.length();
    return clamp01(.5f + radius - outside - std::min(std::max(beyond.x, beyond.y), 0.f));
}

static std::vector<uint32_t> halved(PixelView from) {
    // Odd sizes round up, 5 to 3, and the missing neighbours count as clear.
    const int width = (from.width + 1) / 2, height = (from.height + 1) / 2;
    std::vector<uint32_t> result;
    result.reserve(size_t(width) * height);
    auto pixel = [&](int x, int y) {
        return x < from.width && y < from.height ? from.pixels[size_t(y) * from.width + x] : 0;
    };
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            // Each part has 16 bits of room: four times 255 plus 2 is 1022, and a quarter of that
            // is 255 again. The mask drops the bits that slide over from the upper part.
            uint32_t even = 0x00020002, odd = 0x00020002;  // two parts at a time, rounded
            for (int i = 0; i < 4; i++) {
                const uint32_t p = pixel(x * 2 + (i & 1), y * 2 + (i >> 1));
                even += p & 0x00FF00FF;
                odd += p >> 8 & 0x00FF00FF;
            }
            result.push_back((even >> 2 & 0x00FF00FF) | (odd >> 2 & 0x00FF00FF) << 8);
        }
    return result;
}

using Parts = float __attribute__((vector_size(16)));  // red, green, blue and alpha, reckoned at once
static Parts partsOf(uint32_t pixel) {
    return Parts{float(pixel & 255), float(pixel >> 8 & 255), float(pixel >> 16 & 255), float(pixel >> 24)};
}

// `over` is premultiplied and runs from 0 to 255. The limit keeps a part from spilling into its
// neighbour's bits, since tints above 1 aren't cut before.
static void blend(uint32_t& under, Parts over) {
    if (over[3] <= 0) return;
    const Parts value = over + partsOf(under) * (1 - over[3] / 255) + .5f;
    under = 0;
    for (int part = 0; part < 4; part++) under |= uint32_t(std::min(255.f, value[part])) << part * 8;
}

// What the four samples of stamp() come to for a picture that is neither turned nor scaled and lies on whole pixels.
// Large signs are most of what a new screen has to draw.
static void stampUpright(uint32_t* target, int width, int height, PixelView picture, int left, int top, Parts tints) {
    // Samples at a quarter and three quarters of a pixel each take .75 from it and .25 from the
    // neighbour on their side. Their mean is .75 for the pixel and .125 for either neighbour.
    constexpr float kOwn = .75f, kNext = .125f;
    const int stride = picture.width + 4;  // two clear pixels on each side
    std::vector<Parts> rows(size_t(stride) * 3);
    // Three rows used in turn, so row(y + 2) is the place of row y - 1. The + 3 keeps y = -1 from
    // a negative index.
    auto row = [&](int y) { return &rows[size_t((y + 3) % 3) * stride]; };
    auto read = [&](int y) {
        Parts* to = row(y) + 2;
        for (int x = 0; x < picture.width; x++)
            to[x] = y < picture.height ? partsOf(picture.pixels[size_t(y) * picture.width + x]) * tints : Parts{};
    };
    const int fromX = std::max(-1, -left), toX = std::min(picture.width + 1, width - left);
    for (int y = -1; y <= picture.height; y++) {
        // Must come before the rows outside the target are skipped, or the first visible one would
        // mix with stale rows.
        read(y + 1);
        if (top + y < 0 || top + y >= height) continue;
        const Parts *above = row(y + 2) + 2, *own = row(y) + 2, *below = row(y + 1) + 2;
        uint32_t* to = target + size_t(top + y) * width + left;
        auto column = [&](int x) { return own[x] * kOwn + (above[x] + below[x]) * kNext; };
        for (int x = fromX; x < toX; x++) blend(to[x], column(x) * kOwn + (column(x - 1) + column(x + 1)) * kNext);
    }
}

// Halves the picture until it is less than twice too large, then takes four samples a pixel.
void stamp(uint32_t* target, int width, int height, PixelView picture, Vec2 middle, float scale, float degrees,
           bool mirrored, Colour tint) {
    // The steps below divide by the scale.
    if (scale <= 0) return;
    Vec2 centre{picture.width * .5f, picture.height * .5f};
    std::vector<uint32_t> small;
    // Scale .2 becomes .4, then .8 after two halvings.
    for (; scale <= .5f && picture.width > 1 && picture.height > 1; scale *= 2) {
        // The picture may lie in `small` itself: halved() builds its result before the old pixels
        // go, and the view is then set anew.
        small = halved(picture);
        picture = {small.data(), (picture.width + 1) / 2, (picture.height + 1) / 2};
        // Halved rather than taken from the new size: 5 wide has its centre at 2.5, then 1.25, not
        // at half of 3.
        centre = centre / 2;
    }
    if (const Vec2 corner = middle - centre; scale == 1 && degrees == 0 && !mirrored &&
                                             corner.x == std::round(corner.x) && corner.y == std::round(corner.y)) {
        const Parts tints{tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, tint.a};
        return stampUpright(target, width, height, picture, int(corner.x), int(corner.y), tints);
    }
    const int stride = picture.width + 2;  // with a clear border, so that every sample has four neighbours
    std::vector<Parts> source(size_t(stride) * (picture.height + 2));
    // A quarter each, because the four samples are summed.
    const Parts tints{tint.r * tint.a / 4, tint.g * tint.a / 4, tint.b * tint.a / 4, tint.a / 4};
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++)
            source[size_t(y + 1) * stride + x + 1] = partsOf(picture.pixels[size_t(y) * picture.width + x]) * tints;

    // Leads from the target back into the picture, hence divided by the scale. With y downward,
    // positive degrees turn clockwise.
    const float sine = std::sin(degrees * kDegrees) / scale, cosine = std::cos(degrees * kDegrees) / scale;
    const float reach = std::hypot(float(picture.width), float(picture.height)) * .5f * scale + 2;
    const int fromX = int(std::max(0.f, middle.x - reach)), toX = int(std::min(float(width), middle.x + reach + 1));
    const int fromY = int(std::max(0.f, middle.y - reach)), toY = int(std::min(float(height), middle.y + reach + 1));
    // The middle of the picture's first pixel, at .5, thus comes to 1, exactly its column behind
    // the border.
    centre += {.5f, .5f};  // the border, less half a pixel
    for (int y = fromY; y < toY; y++)
        for (int x = fromX; x < toX; x++) {
            Parts sum{};
            for (int s = 0; s < 4; s++) {
                const Vec2 p = Vec2{x + .25f + .5f * (s & 1), y + .25f + .5f * (s >> 1)} - middle;
                const float across = p.x * cosine + p.y * sine;
                // Mirrored after turning back, which means that the picture is flipped first and
                // then turned.
                const Vec2 q = Vec2{mirrored ? -across : across, p.y * cosine - p.x * sine} + centre;
                // Keeps left + 1 and top + 1 within the border.
                if (q.x < 0 || q.y < 0 || q.x >= picture.width + 1 || q.y >= picture.height + 1) continue;
                const int left = int(q.x), top = int(q.y);
                const float right = q.x - left, low = q.y - top;
                const Parts* at = &source[size_t(top) * stride + left];
                sum += (at[0] * (1 - right) + at[1] * right) * (1 - low) +
                       (at[stride] * (1 - right) + at[stride + 1] * right) * low;
            }
            blend(target[size_t(y) * width + x], sum);
        }
}

int blurMargin(float blur) { return std::max(1, int(std::ceil(blur * 1.25f))); }

// Needs a blur above 0, as the weights divide by its square. With blur 4 the margin is 5 and the
// outermost weight about .04 of the middle one.
std::vector<uint32_t> blurred(const std::vector<uint32_t>& pixels, int width, int height, float blur) {
    int margin = blurMargin(blur);
    std::vector<float> weights(margin + 1);
    float sum = 0;
    // Each weight but the middle one serves two sides, so it counts twice; divided by the sum,
    // they keep a solid area solid.
    for (int i = 0; i <= margin; i++) sum += (i ? 2 : 1) * (weights[i] = std::exp(-2 * i * i / (blur * blur)));
    for (float& weight : weights) weight /= sum;

    // Across, then down, each pass larger by the margins. Only the alpha counts: shadows have one colour.
    int wide = width + 2 * margin, high = height + 2 * margin;
    std::vector<float> across(size_t(wide) * height);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++)
            if (float alpha = float(pixels[size_t(y) * width + x] >> 24))
                for (int i = -margin; i <= margin; i++)
                    across[size_t(y) * wide + x + margin + i] += alpha * weights[std::abs(i)];
    std::vector<float> both(size_t(wide) * high);
    for (int y = 0; y < height; y++)
        for (int i = -margin; i <= margin; i++)
            for (int x = 0; x < wide; x++)
                both[size_t(y + margin + i) * wide + x] += across[size_t(y) * wide + x] * weights[std::abs(i)];
    std::vector<uint32_t> result(both.size());
    // The same value in all four bytes is white at that alpha, premultiplied: 128 gives
    // 0x80808080.
    for (size_t i = 0; i < both.size(); i++) result[i] = uint32_t(std::min(255.f, both[i] + .5f)) * 0x01010101u;
    return result;
}
