/*
 * Rolls an amount into place by delayed calls: roll sets the digits and hides the rest, a second
 * later the strips turn, and GXHD and the other prizes follow. Disabling cancels the calls still
 * waiting.
 */
#include "game/stages/success_goods_info.h"

#include <algorithm>

#include "engine/base/lists.h"
#include "engine/core/tween.h"
#include "game/core/goods_ids.h"

DESCRIBE_TYPE(SuccessGoodsInfo, fields(types, numScrolls, GXHD, getThings, TextGet))

// Where a strip stands when it shows a digit
static constexpr float numValues[]{55, 165, 280, 395, 510, 625, 730, 845, 960, 1075};

void SuccessGoodsInfo::roll(int goods, int amount) {
    constexpr int kMost = 999'999;
    std::string digits = std::to_string(std::clamp(amount, 0, kMost));
    // Fills up with zeros to one digit for each strip: with six strips 1250 becomes 001250. There
    // must be at least as many strips as digits.
    finalValue = std::string(numScrolls.size() - digits.size(), '0') + digits;
    JudgeType(goods);
    for (ObjectRef part : {GXHD, getThings, TextGet}) part->hide();
    callLater(1, &SuccessGoodsInfo::ShowFinalValue);
}

void SuccessGoodsInfo::JudgeType(int goods) {
    bool isGold = goods == int(AllItems::金币);
    if (!isGold && goods != int(AllItems::钻石)) return;
    types.at(0)->setActive(!isGold);
    types.at(1)->setActive(isGold);
}

void SuccessGoodsInfo::ShowFinalValue() {
    for (size_t i = 0; i < numScrolls.size(); i++)
        NumAnimation(numScrolls[i], 7 - int(i), numValues[finalValue[i] - '0']);
    callLater(2.5f, &SuccessGoodsInfo::DropEffect);
    callLater(2.6f, &SuccessGoodsInfo::ShowGetThings);
}

void SuccessGoodsInfo::NumAnimation(ObjectRef strip, int loops, float target) {
    constexpr float kRound = .2f;
    moveYTo(strip, numValues[9], kRound).loops(loops).onDone(Action<>(this, [strip, target] {
        moveYTo(strip, target, 1);
    }));
}

void SuccessGoodsInfo::DropEffect() {
    GXHD->show();
    scaleTo(GXHD, {2.6f, 2.6f, 1}, .1f).onDone(Action<>(this, [this] { scaleTo(GXHD, {1, 1, 1}, .2f); }));
}

void SuccessGoodsInfo::ShowGetThings() {
    getThings->show();
    TextGet->setActive(std::ranges::any_of(getThings->children(), [](ObjectRef thing) { return thing->active(); }));
}

void SuccessGoodsInfo::onDisabled() { cancelCalls(); }
