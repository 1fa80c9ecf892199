/*
 * Declares the panel of the capsule draw and the page that plugs this draw into the common stone
 * draw page.
 */
#pragma once
// The hotel of the capsules: lodging gems wake some of them.
#include "game/shop_events/stone_draw.h"
#include "game/shop_events/stone_draw_page.h"
#include "game/ui/base_panel.h"

class YingcheCallManager : public BasePanel<YingcheCallManager> {
public:
    // Shared by panel and page, so both work on the same draw.
    static const StoneDraw draw;
    void BtnOfMap();
    void BtnOfFuse();
    DESCRIBED
};

class CapsuleDrawPage : public StoneDrawPage {
    const StoneDraw& draw() const override { return YingcheCallManager::draw; }
    std::vector<int> showPool() const override;
    std::string nameOf(int capsule) const override;
    SummonShow::Source source() const override { return SummonShow::Source::CapsuleMachine; }
    DESCRIBED
};
