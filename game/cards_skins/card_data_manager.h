#pragma once
// The account's cards. Those that are equipped strengthen all heroes.
#include "game/cards_skins/card_data.h"
#include "game/core/save_datas.h"
#include "game/ui/single_mono.h"

class CardDataManager : public SingleMono<CardDataManager> {
public:
    static Rows<SkillData> GetCardSkill() {  // what the equipped ones let heroes do
        Rows<SkillData> skills;
        for (auto& card : SaveDatas::ReadEquipCardList())
            if (card && card->cardSkill) skills.push_back(card->cardSkill);
        return skills;
    }
    DESCRIBE(CardDataManager)
};
