#pragma once
// Put beside a text it paints each of its lines from top to bottom, and gives it an edge on four sides and a shadow:
// coloured copies of its letters.
#include "engine/screen/widget.h"

class SetFontColor : public Component {
public:
    bool isGradient = false;
    Colour topColor, bottomColor{0, 0, 0, 1};
    bool isOutLine = false;
    Colour outLineColor{0, 0, 0, 1};
    Vec2 outLineDistance{1, -1};
    bool isShadow = false;
    Colour shadowColor{0, 0, 0, 1};
    Vec2 shadowDistance{1, -1};
    std::vector<int> lineCount;  // the first character of each line of the text

    void GetThisInfo();
    void ModifyMesh(TextLayout& layout);
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED

private:
    using Quads = std::vector<TextQuad>;
    void Gradient(Quads& quads) const;
    void OutLine(Quads& quads) const;
    void Shadow(Quads& quads) const;
};
