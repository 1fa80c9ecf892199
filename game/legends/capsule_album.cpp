#include "game/legends/capsule_album.h"

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(YingcheCapsuleMapPanel, fields(capsuleItemPrefab, capsuleParent, Known))
DESCRIBE_TYPE(CapsuleItem, fields(bgImage, bgLine, fontColor, Room, Line, icon, CapsuleName, num, starParent, dontHave))

void YingcheCapsuleMapPanel::_OnPanelCreated() {
    capsuleData = ItemDataManager::Instance()->GetCapsuleList();
    std::ranges::reverse(capsuleData);
    for (auto& capsule : capsuleData)
        capsuleList.push_back(
            copyOf(capsuleItemPrefab, {.parent = capsuleParent, .name = textOf(capsule->ItemID)})->get<CapsuleItem>());
    for (auto& cell : capsuleList) cell->object()->show();
}

void YingcheCapsuleMapPanel::RefreshUI() {
    const auto& had = ItemDataManager::Instance()->GetHadCapsuleList();
    int known = 0;
    for (size_t i = 0; i < capsuleList.size(); i++) {
        const bool wasHad = contains(had, capsuleData[i]->ItemID);
        capsuleList[i]->show(*capsuleData[i], wasHad);
        known += wasHad;
    }
    Known->text = fillIn("住过的房客 {0}/{1}", known, capsuleList.size());
}

void CapsuleItem::show(const ItemData& capsule, bool wasHad) {
    constexpr int kRare = 4, kRarest = 5;
    const size_t tier = !wasHad ? 0 : capsule.Quality == kRare ? 2 : capsule.Quality == kRarest ? 3 : 1;
    Room->sprite = bgImage.at(tier);
    Line->sprite = bgLine.at(tier);
    icon->object()->setActive(wasHad);
    icon->sprite = Lookups::GetSprite(capsule.ItemIcon);
    CapsuleName->text = wasHad ? fillIn("<color={0}>{1}</color>", fontColor.at(tier), capsule.ItemName) : "";
    num->text = wasHad ? fillIn("现有 {0} 枚", ItemsManager::Instances()->GetItems(capsule.ItemID)) : "";
    starParent->setActive(wasHad);
    AnyPanel::SetShowStar(starParent, std::min(capsule.Quality, 4));
    dontHave->setActive(!wasHad);
}
