#pragma once
// A text with pictures in its lines, still ones and such that move: "Well done [#heart]". Which there are is said by
// the InlineManager above it, or by that of its canvas.
#include "game/ui/text/inline_manager.h"
#include "game/ui/text/parser_transmit.h"

class InlineText : public Label {
public:
    Ref<InlineManager> Manager() const;  // none on no canvas
    void onEnabled() override;
    const std::vector<SpriteTagInfo>& pictures() const { return content.pictures; }
    void readAnew() { lastLetters = -1; }

    const std::string& shownText() const override;
    void draw(Paint& paint, Box2 box, const Look& look) override;
    DESCRIBED

protected:
    void onLaidOut(TextLayout& layout) const override;

private:
    mutable Ref<InlineManager> manager;
    mutable InlineContent content;
    mutable std::string lastText;
    mutable float lastLetters = -1;
    mutable int shownFrame = 0;
    mutable bool moves = false;
};
