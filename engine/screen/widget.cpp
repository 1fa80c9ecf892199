/*
 * Turns the fields of widgets into the styles that the painter takes, and animates those fields.
 * Groups and masks draw nothing themselves: their changeLook alters the Look that is handed to the
 * draw methods. A label lays out its text first, and keeps the last layout and two measured sizes
 * until text, style or space is another. Tweens write the public fields directly, so a later draw
 * or layout picks the change up.
 */
#include "engine/screen/widget.h"

#include <algorithm>

DESCRIBE_TYPE(Canvas, fields(order, panel))
DESCRIBE_TYPE(Group, fields(alpha, grey, clickThrough))
DESCRIBE_TYPE(Mask, fields(radius))
DESCRIBE_TYPE(Box, fields(fill, across, radius, border, borderColour, dashed, edge, edgeColour, shadow, shadowColour,
                          alpha, amount, grows, clickThrough, cover))
DESCRIBE_TYPE(Image,
              fields(sprite, tint, grey, amount, radius, margin, grows, mirrored, keepShape, clickThrough, cover),
              calls(setNativeSize))
DESCRIBE_TYPE(RawImage, fields(tint, radius))
DESCRIBE_TYPE(Label, fields(text, letters, colour, bold, markup, wrap, align, overflow, lineSpacing, gradient, outline,
                            outlineColour, shade, shadeColour, depth, depthColour, written))

void Widget::reportSize(Vec2 size) {
    // The new size is stored before the hook runs, so a hook that reports the same size again ends
    // here instead of calling itself without end.
    if (size == std::exchange(reported, size)) return;
    guarded(this, "resized hook", [&] { onResized(); });
}

static Colour greyed(Colour c, float grey) {
    float light = c.r * .3f + c.g * .59f + c.b * .11f;
    return mix(c, {light, light, light, c.a}, grey);
}

void Group::changeLook(Look& look, Box2) const {
    // Nested groups add up: .5 inside .5 gives an alpha of .25, the strongest grey wins, and a
    // group further down can't take click-through back.
    look.alpha *= alpha;
    look.grey = std::max(look.grey, grey);
    look.clickThrough |= clickThrough;
}

void Mask::changeLook(Look& look, Box2 box) const {
    Vec2 a = look.at * box.low, b = look.at * box.high;
    Box2 mine{{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
    // Only the overlap with the clip so far stays, so a mask inside another can't show more than
    // the outer one. The radius isn't combined: the last mask applied sets it.
    look.clip.low = {std::max(look.clip.low.x, mine.low.x), std::max(look.clip.low.y, mine.low.y)};
    look.clip.high = {std::min(look.clip.high.x, mine.high.x), std::min(look.clip.high.y, mine.high.y)};
    look.clipRadius = radius;
}

// ---- Shapes and pictures ------------------------------------------------------------------------------------------

void Box::draw(Paint& paint, Box2 box, const Look& look) {
    if (alpha <= 0 || fill.empty()) return;
    BoxStyle style(greyed(fill.front(), look.grey), greyed(fill.back(), look.grey));
    style.top.a *= alpha;
    style.bottom.a *= alpha;
    style.across = across;
    style.radius = radius.size() == 4 ? Corners(radius[0], radius[1], radius[2], radius[3])
                                      : Corners(radius.empty() ? 0 : radius[0]);
    style.border = border;
    style.borderColour = greyed(borderColour, look.grey);
    style.dashed = dashed;
    // A press takes `sunk` from the edge and, below, from the top of the box, while the bottom
    // stays where it is: sunk 4 leaves 2 of an edge of 6.
    style.edge = std::max(edge - sunk, 0.f);
    style.edgeColour = edgeColour;
    style.shown = {grows, amount};
    if (shadow > 0) style.shadow = {{0, -shadow / 2}, shadow, shadowColour};
    box.high.y -= sunk;
    paint.box(box, style);
}

void Image::draw(Paint& paint, Box2 box, const Look& look) {
    Sprite shown = overrideSprite ? overrideSprite : sprite;
    if (!shown || tint.a <= 0) return;
    if (margin > 0 && !shown.isPortrait()) box = {box.low + Vec2{margin, margin}, box.high - Vec2{margin, margin}};
    if (keepShape) {
        Vec2 natural = shown.size(), room = box.size();
        // The smaller ratio makes both sides fit: 200 by 100 in a room of 100 by 100 becomes 100
        // by 50, in the middle. A side of 0 can't be divided by.
        if (natural.x > 0 && natural.y > 0) {
            Vec2 half = natural * (std::min(room.x / natural.x, room.y / natural.y) / 2);
            box = {box.middle() - half, box.middle() + half};
        }
    }
    ImageStyle style;
    style.tint = tint;
    style.grey = std::max(grey, look.grey);
    style.radius = radius;
    style.mirrored = mirrored;
    style.shown = {grows, amount};
    paint.image(shown, box, style);
}

Vec2 Image::contentSize(float) const {
    Sprite shown = overrideSprite ? overrideSprite : sprite;
    // Without a sprite this is 0 by 0, not the -1 for no size of its own, so setNativeSize then
    // gives the object no extent.
    return shown ? shown.size() : Vec2{0, 0};
}
void Image::setNativeSize() { object()->setSize(contentSize(0)); }

void RawImage::draw(Paint& paint, Box2 box, const Look& look) {
    if (!texture) return;
    ImageStyle style;
    style.tint = tint;
    style.grey = look.grey;
    style.radius = radius;
    paint.texture(texture, box, style);
}

// ---- Texts --------------------------------------------------------------------------------------------------------

TextStyle Label::style() const {
    TextStyle s;
    s.size = letters;
    s.colour = colour;
    s.bold = bold;
    s.markup = markup;
    s.wrap = wrap;
    s.overflow = overflow;
    s.lineSpacing = lineSpacing;
    // Align counts row by row, three to a row, so its order has to match Across and Upright:
    // BottomLeft is 6, where 6 % 3 gives Left and 6 / 3 gives Bottom.
    s.across = static_cast<Across>(int(align) % 3), s.upright = static_cast<Upright>(int(align) / 3);
    return s;
}

const TextLayout& Label::layout(Vec2 size) const {
    TextStyle wanted = style();
    const std::string& shown = shownText();
    if (kept.text != shown || kept.size != size || kept.style != wanted) {
        kept = {shown, wanted, size, layoutText(shown, wanted, size)};
        // Both hooks change the stored layout itself, so their work lasts until the next new one.
        // What they would do now isn't part of the comparison above, hence arrangeAnew.
        onLaidOut(kept.layout);
        if (arrange) arrange(kept.layout);
    }
    return kept.layout;
}

Vec2 Label::contentSize(float width) const {
    TextStyle wanted = style();
    const std::string& shown = shownText();
    auto measure = [&](Measured& m, float w) {
        if (m.text != shown || m.width != w || m.style != wanted)
            m = {shown, wanted, w, preferredSize(shown, wanted, w)};
        return m.size;
    };
    // The two widths are stored apart, since a label that wraps needs both for one answer and they
    // would push each other out.
    Vec2 size = measure(onOneLine, 1e9f);
    if (width <= 0 || size.x <= width) return size;
    if (wrap) return measure(wrapped, width);
    return overflow == Overflow::Shrink ? Vec2{width, size.y} : size;
}

constexpr float kSoftness = .09f;  // of a shade, in heights of a letter: a hard one would fill small letters

void Label::draw(Paint& paint, Box2 box, const Look& look) {
    if (text.empty()) return;
    TextEffect effect;
    if (!gradient.empty()) {
        effect.gradient = true;
        effect.top = gradient.front();
        effect.bottom = gradient.back();
    }
    effect.outline = outline;
    effect.outlineColour = outlineColour;
    effect.edge = depth;
    effect.edgeColour = depthColour;
    if (shade != Vec2{}) effect.shadow = {shade, letters * kSoftness, shadeColour};
    (void)look;
    if (written >= 1) return paint.text(layout(box.size()), box.low, effect);
    // Cuts a copy, as the kept layout must stay whole. The full text was laid out, so words don't
    // jump between lines while it is being written. The count rounds down, 10 quads at .55 show 5,
    // and markup characters have quads too, so they take their share of the time.
    TextLayout part = layout(box.size());
    part.quads.resize(size_t(float(part.quads.size()) * clamp01(written)));
    paint.text(part, box.low, effect);
}

// ---- Tweens -------------------------------------------------------------------------------------------------------

template <class W, class V>
static Tween tweenField(Ref<W> widget, const char* name, V W::*field, V goal, float seconds) {
    return tweenValue<V>(
        widget, name, [=] { return (*widget).*field; }, [=](V v) { (*widget).*field = v; }, goal, seconds);
}
Tween fadeTo(Ref<Group> group, float alpha, float seconds) {
    return tweenField(group, "alpha", &Group::alpha, alpha, seconds);
}
Tween fadeTo(Ref<Image> image, float alpha, float seconds) {
    return tweenValue<float>(
        image, "alpha", [=] { return image->tint.a; }, [=](float a) { image->tint.a = a; }, alpha, seconds);
}
Tween fadeTo(Ref<Box> box, float alpha, float seconds) { return tweenField(box, "alpha", &Box::alpha, alpha, seconds); }
Tween fillTo(Ref<Image> image, float amount, float seconds) {
    return tweenField(image, "amount", &Image::amount, amount, seconds);
}
Tween fillTo(Ref<Box> bar, float amount, float seconds) {
    return tweenField(bar, "amount", &Box::amount, amount, seconds);
}
Tween colourTo(Ref<Image> image, Colour tint, float seconds) {
    return tweenField(image, "tint", &Image::tint, tint, seconds);
}
Tween colourTo(Ref<Label> label, Colour colour, float seconds) {
    return tweenField(label, "colour", &Label::colour, colour, seconds);
}

static std::string grouped(long long number) {
    // The sign stays out of the digits, or -123 would get a comma behind it. Commas go in from the
    // right: 1234567, 1234,567, 1,234,567.
    std::string digits = std::to_string(std::llabs(number));
    for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(at, ",");
    return (number < 0 ? "-" : "") + digits;
}
Tween countTo(Ref<Label> label, double from, double to, float seconds) {
    // Counts between the two given numbers, whatever the label says: halfway from 0 to 2469 is
    // 1234.5, which shows as 1,235.
    return startTween(
        label, "count", seconds, [] {}, [=](float t) { label->text = grouped(std::llround(from + (to - from) * t)); });
}
