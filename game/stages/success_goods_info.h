#pragma once
// The main prize of the infinity challenge: its amount rolls into place, digit by digit, the last one first. The other
// prizes show when it stands.
#include "engine/core/component.h"

class SuccessGoodsInfo : public Component {
public:
    void roll(int goods, int amount);  // gold or diamonds; up to six digits
    void onDisabled() override;
    DESCRIBED

private:
    void JudgeType(int goods);
    void ShowFinalValue();
    void NumAnimation(ObjectRef strip, int loops, float target);
    void DropEffect();
    void ShowGetThings();

    std::vector<ObjectRef> types;       // the marks of diamonds and gold
    std::vector<ObjectRef> numScrolls;  // the strips of digits, leftmost first
    ObjectRef GXHD, getThings, TextGet;
    std::string finalValue;
};
