#include "game/cards_skins/card_view.h"

#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(CardView, fields(Face, Name, Skill, Facts))

void CardView::show(const CardData& card, size_t apart) {
    std::vector<CardAttribute> facts;
    for (auto& one : card.Attribute) {
        const auto first = facts.begin() + std::ptrdiff_t(std::min(apart, facts.size()));
        const auto same = std::find_if(first, facts.end(), [&](auto& fact) { return fact.ID == one.ID; });
        if (same == facts.end()) facts.push_back(one);
        else same->Value += one.Value;
    }
    Face->showCard(card);
    Name->text = card.name;
    for (size_t i = 0; i < Facts.size(); i++) {
        Facts[i]->setActive(i < facts.size());
        if (i >= facts.size()) continue;
        Facts[i]->child("Text")->get<Label>()->text = facts[i].Attribute;
        Facts[i]->child("Value")->get<Label>()->text = textOf(facts[i].Value) + "%";
    }
    Skill->object()->setActive(bool(card.cardSkill));
    if (card.cardSkill) Skill->text = card.cardSkill->Name + ":" + card.cardSkill->Describe;
}
ObjectRef CardView::picture() const { return Face->object(); }
