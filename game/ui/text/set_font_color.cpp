#include "game/ui/text/set_font_color.h"

#include "engine/base/text.h"

DESCRIBE_TYPE(SetFontColor, fields(isGradient, topColor, bottomColor, isOutLine, outLineColor, outLineDistance,
                                   isShadow, shadowColor, shadowDistance))

void SetFontColor::onEnabled() {
    auto label = get<Label>();
    label->arrange = [this](TextLayout& layout) { ModifyMesh(layout); };
    label->arrangeAnew();
}
void SetFontColor::onDisabled() {
    auto label = get<Label>();
    if (!label) return;
    label->arrange = nullptr;
    label->arrangeAnew();
}

void SetFontColor::ModifyMesh(TextLayout& layout) {
    if (isGradient) {
        GetThisInfo();
        Gradient(layout.quads);
    }
    if (isOutLine) OutLine(layout.quads);
    if (isShadow) Shadow(layout.quads);
}

void SetFontColor::GetThisInfo() {
    auto label = get<Label>();
    if (label->overflow == Overflow::Clip) label->overflow = Overflow::Over;
    lineCount = {0};
    const std::u32string text = toCharacters(label->shownText());
    for (size_t i = 0; i < text.size(); i++)
        if (text[i] == '\n') lineCount.push_back(int(i) + 1);
}

void SetFontColor::Gradient(Quads& quads) const {
    for (size_t k = 0; k < lineCount.size(); k++) {
        const auto begin = quads.begin() + lineCount[k];
        const auto end = k + 1 < lineCount.size() ? quads.begin() + lineCount[k + 1] : quads.end();
        float lowest = 1e9f, highest = -1e9f;
        for (auto quad = begin; quad != end; ++quad) {
            if (quad->empty()) continue;
            lowest = std::min(lowest, quad->box.low.y);
            highest = std::max(highest, quad->box.high.y);
        }
        if (lowest >= highest) continue;  // nothing stands there
        auto colourAt = [&](float y) { return mix(bottomColor, topColor, clamp01((y - lowest) / (highest - lowest))); };
        for (auto quad = begin; quad != end; ++quad) {
            quad->top = colourAt(quad->box.high.y);
            quad->bottom = colourAt(quad->box.low.y);
        }
    }
}

// Copies come before the letters, which are drawn over them.
static void layBehind(std::vector<TextQuad>& quads, std::initializer_list<Vec2> offsets, Colour colour) {
    std::vector<TextQuad> all;
    all.reserve(quads.size() * (offsets.size() + 1));
    for (Vec2 offset : offsets)
        for (TextQuad quad : quads) {
            quad.box = {quad.box.low + offset, quad.box.high + offset};
            quad.top = quad.bottom = colour;
            quad.picture = {};
            all.push_back(quad);
        }
    all.insert(all.end(), quads.begin(), quads.end());
    quads = std::move(all);
}

void SetFontColor::OutLine(Quads& quads) const {
    const Vec2 d = outLineDistance;
    layBehind(quads, {{0, d.y}, {0, -d.y}, {d.x, 0}, {-d.x, 0}}, outLineColor);
}
void SetFontColor::Shadow(Quads& quads) const { layBehind(quads, {shadowDistance}, shadowColor); }
