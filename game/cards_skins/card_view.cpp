#include "game/cards_skins/card_view.h"

#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(CardView, fields(Face, Name, Skill, Facts))

void CardView::show(const CardData& card) {
    Face->showCard(card);
    Name->text = card.name;
    for (size_t i = 0; i < Facts.size(); i++) {
        Facts[i]->setActive(i < card.Attribute.size());
        if (i >= card.Attribute.size()) continue;
        Facts[i]->child("Text")->get<Label>()->text = card.Attribute[i].Attribute;
        Facts[i]->child("Value")->get<Label>()->text = textOf(card.Attribute[i].Value) + "%";
    }
    Skill->object()->setActive(bool(card.cardSkill));
    if (card.cardSkill) Skill->text = card.cardSkill->Name + "：" + card.cardSkill->Describe;
}
ObjectRef CardView::picture() const { return Face->object(); }
