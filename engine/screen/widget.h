#pragma once
// Widgets draw themselves in the rectangle of their object. Behaviour (buttons, scrolling) is in controls.h and
// scroll.h.
#include "engine/core/component.h"
#include "engine/core/tween.h"
#include "engine/screen/screen.h"
#include "engine/screen/sprites.h"
#include "engine/screen/text_layout.h"

class Widget : public Component {
public:
    static constexpr bool kHasRect = true;
    virtual void changeLook(Look& look, Box2 box) const { (void)look, (void)box; }  // its own and that of all below
    virtual void draw(Paint& paint, Box2 box, const Look& look) { (void)paint, (void)box, (void)look; }
    virtual bool stopsPress() const { return false; }   // a press in its rectangle doesn't reach what lies behind
    virtual bool coversPress() const { return false; }  // nor the button above it in the tree
    // -1: it has none of its own
    virtual Vec2 contentSize(float width) const { return (void)width, Vec2{-1, -1}; }
    void reportSize(Vec2 size);  // runs the resized hook if it is another one

protected:
    Widget() = default;

private:
    Vec2 reported{-1, -1};
};

// A part of the screen with a draw order of its own. A panel lies over all panels of lower order, whatever is in them;
// inside a panel, canvases lie over what has none. The outermost ones span the screen.
class Canvas : public Widget {
public:
    int order = 0;
    bool panel = false;
    DESCRIBED
};

// Shows all below it more or less, in grey, or not to be pressed.
class Group : public Widget {
public:
    float alpha = 1, grey = 0;
    bool clickThrough = false;
    void changeLook(Look& look, Box2) const override;
    DESCRIBED
};

// Shows only what lies inside its rectangle.
class Mask : public Widget {
public:
    float radius = 0;
    void changeLook(Look& look, Box2 box) const override;
    DESCRIBED
};

// A shape: cards, buttons, bars, lines.
class Box : public Widget {
public:
    std::vector<Colour> fill{Colour{}};  // one colour, or from top to bottom
    bool across = false;                 // from left to right instead
    std::vector<float> radius{0};        // one, or top left, top right, bottom right, bottom left
    float border = 0;
    Colour borderColour;
    bool dashed = false;
    float edge = 0;  // the darker lower edge
    Colour edgeColour{0, 0, 0, .2f};
    float shadow = 0;  // how far it falls
    Colour shadowColour{.08f, .13f, .29f, .25f};
    float alpha = 1;
    float amount = 1;  // how much of it shows, for bars and cooldowns
    Fill grows = Fill::FromLeft;
    bool clickThrough = false, cover = false;

    void draw(Paint& paint, Box2 box, const Look& look) override;
    bool stopsPress() const override { return !clickThrough; }
    bool coversPress() const override { return cover; }
    DESCRIBED

private:
    friend class Button;
    float sunk = 0;  // by a press
};

class Image : public Widget {
public:
    Sprite sprite, overrideSprite;  // the second shows instead of the first while there is one
    Colour tint;
    float grey = 0, amount = 1, radius = 0;
    float margin = 0;  // how far icons keep from the edge; portraits fill it
    Fill grows = Fill::FromLeft;
    bool mirrored = false, keepShape = true;  // fits into the rectangle without being stretched
    bool clickThrough = false, cover = false;

    void draw(Paint& paint, Box2 box, const Look& look) override;
    bool stopsPress() const override { return !clickThrough; }
    bool coversPress() const override { return cover; }
    Vec2 contentSize(float width) const override;
    void setNativeSize();
    void show(std::string_view spriteName) { sprite = findSprite(spriteName); }
    DESCRIBED
};

// A picture that exists only at run time: downloaded, or drawn by the renderer.
class RawImage : public Widget {
public:
    TextureId texture = 0;
    Colour tint;
    float radius = 0;
    void draw(Paint& paint, Box2 box, const Look& look) override;
    bool stopsPress() const override { return true; }
    DESCRIBED
};

ENUM(Align, TopLeft, Top, TopRight, Left, Middle, Right, BottomLeft, Bottom, BottomRight)

class Label : public Widget {
public:
    std::string text;
    float letters = 22;  // their size
    Colour colour{.114f, .169f, .353f, 1};
    bool bold = false, markup = true, wrap = true;
    Align align = Align::Left;
    Overflow overflow = Overflow::Over;
    float lineSpacing = 1;
    // Beyond plain text
    std::vector<Colour> gradient;  // from top to bottom, instead of the colour
    float outline = 0;
    Colour outlineColour{1, 1, 1, 1};
    Vec2 shade;  // a hard shadow, this far away
    Colour shadeColour{0, 0, 0, .25f};
    float depth = 0;  // a solid lower edge
    Colour depthColour{.76f, .32f, .06f, 1};
    float written = 1;                            // how much of it shows, from its first character on
    std::function<void(TextLayout&)> arrange;     // may change single characters each time the text is laid out
    void arrangeAnew() { kept.size = {-1, -1}; }  // when it would change them in another way now

    void draw(Paint& paint, Box2 box, const Look& look) override;
    Vec2 contentSize(float width) const override;
    const TextLayout& layout(Vec2 size) const;
    // Kinds of texts of their own may lay out something else than `text`, and change it each time that it was.
    virtual const std::string& shownText() const { return text; }
    DESCRIBED

protected:
    virtual void onLaidOut(TextLayout& layout) const { (void)layout; }

private:
    TextStyle style() const;
    mutable struct Kept {
        std::string text;
        TextStyle style;
        Vec2 size{-1, -1};
        TextLayout layout;
    } kept;
    struct Measured {
        std::string text;
        TextStyle style;
        float width = -1;
        Vec2 size;
    };
    mutable Measured onOneLine, wrapped;
};

// Tweens of what widgets show
Tween fadeTo(Ref<Group> group, float alpha, float seconds);
Tween fadeTo(Ref<Image> image, float alpha, float seconds);
Tween fadeTo(Ref<Box> box, float alpha, float seconds);
Tween fillTo(Ref<Image> image, float amount, float seconds);
Tween fillTo(Ref<Box> bar, float amount, float seconds);
Tween colourTo(Ref<Image> image, Colour tint, float seconds);
Tween colourTo(Ref<Label> label, Colour colour, float seconds);
Tween countTo(Ref<Label> label, double from, double to, float seconds);  // 1,234 and on
