#include "engine/screen/pixels.h"

#include <algorithm>

uint32_t packed(Colour c) {
    float a = clamp01(c.a) * 255;
    auto part = [a](float v) { return uint32_t(clamp01(v) * a + .5f); };
    return part(c.r) | part(c.g) << 8 | part(c.b) << 16 | uint32_t(a + .5f) << 24;
}

float coverOfBox(Vec2 point, Box2 box, float radius) {
    Vec2 fromMiddle = point - box.middle(), half = box.size() * .5f;
    radius = clamp(radius, 0, std::min(half.x, half.y));
    Vec2 beyond{std::abs(fromMiddle.x) - half.x + radius, std::abs(fromMiddle.y) - half.y + radius};
    float outside = Vec2{std::max(beyond.x, 0.f), std::max(beyond.y, 0.f)}.length();
    return clamp01(.5f + radius - outside - std::min(std::max(beyond.x, beyond.y), 0.f));
}

// Averages as many samples for each pixel as source pixels fall into it.
void stamp(uint32_t* target, int width, int height, PixelView picture, Vec2 middle, float scale, float degrees,
           bool mirrored, Colour tint) {
    if (scale <= 0) return;
    float sine = std::sin(degrees * kDegrees), cosine = std::cos(degrees * kDegrees);
    int samples = clamp(std::ceil(1.5f / scale), 2, 8);
    float reach = std::hypot(float(picture.width), float(picture.height)) * .5f * scale + 1;
    int fromX = int(std::max(0.f, middle.x - reach)), toX = int(std::min(float(width), middle.x + reach + 1));
    int fromY = int(std::max(0.f, middle.y - reach)), toY = int(std::min(float(height), middle.y + reach + 1));
    const float tints[4] = {tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, tint.a};

    for (int y = fromY; y < toY; y++)
        for (int x = fromX; x < toX; x++) {
            float sum[4] = {};
            for (int s = 0; s < samples * samples; s++) {
                Vec2 p = Vec2{x + (s % samples + .5f) / samples, y + (s / samples + .5f) / samples} - middle;
                Vec2 q = Vec2{p.x * cosine + p.y * sine, p.y * cosine - p.x * sine} / scale;
                if (mirrored) q.x = -q.x;
                q += Vec2{picture.width * .5f - .5f, picture.height * .5f - .5f};
                int left = int(std::floor(q.x)), top = int(std::floor(q.y));
                float right = q.x - left, low = q.y - top;
                for (int corner = 0; corner < 4; corner++) {
                    int u = left + (corner & 1), v = top + (corner >> 1);
                    if (u < 0 || v < 0 || u >= picture.width || v >= picture.height) continue;
                    float weight = (corner & 1 ? right : 1 - right) * (corner >> 1 ? low : 1 - low);
                    uint32_t pixel = picture.pixels[size_t(v) * picture.width + u];
                    for (int part = 0; part < 4; part++) sum[part] += weight * float(pixel >> part * 8 & 255);
                }
            }
            float cover = sum[3] / (samples * samples) * tints[3] / 255;
            if (cover <= 0) continue;
            uint32_t& under = target[size_t(y) * width + x];
            uint32_t mixed = 0;
            for (int part = 0; part < 4; part++) {
                float over = sum[part] / (samples * samples) * tints[part];
                float value = over + float(under >> part * 8 & 255) * (1 - cover);
                mixed |= uint32_t(std::min(255.f, value + .5f)) << part * 8;
            }
            under = mixed;
        }
}

int blurMargin(float blur) { return std::max(1, int(std::ceil(blur * 1.25f))); }

std::vector<uint32_t> blurred(const std::vector<uint32_t>& pixels, int width, int height, float blur) {
    int margin = blurMargin(blur);
    std::vector<float> weights(margin + 1);
    float sum = 0;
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
    for (size_t i = 0; i < both.size(); i++) result[i] = uint32_t(std::min(255.f, both[i] + .5f)) * 0x01010101u;
    return result;
}
