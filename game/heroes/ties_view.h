#pragma once
// What the hero's page shows of ties: the six inherited values, and a card for each part.
#include "engine/screen/widget.h"

class TiesRoleUI : public Component {
public:
    ObjectRef unLock, canUnLock, locked;            // one of them is shown
    ObjectRef btnOpenTies, btnOpenMask;             // the mask: the friend has too few stars
    Ref<Label> tiesLevel, tiesName, condition;      // "拥有3星青禾"
    Ref<Label> attribute1, attribute2;              // percent
    std::vector<Ref<Image>> headIcon, consumeIcon;  // the second head is grey while the condition isn't met
    std::vector<Ref<Label>> consumeNum;
    DESCRIBE(TiesRoleUI, fields(unLock, canUnLock, locked, btnOpenTies, btnOpenMask, tiesLevel, tiesName, condition,
                                attribute1, attribute2, headIcon, consumeIcon, consumeNum))
};

class TiesUI : public Component {
public:
    Ref<Label> lifeValue, attackValue, mdValue, pdValue, critValue, dodgeValue;
    std::vector<Ref<TiesRoleUI>> roleUI;
    Ref<Image> lightBox;  // filled by how many are opened
    DESCRIBE(TiesUI, fields(lifeValue, attackValue, mdValue, pdValue, critValue, dodgeValue, roleUI, lightBox))
};
