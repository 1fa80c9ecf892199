#include "game/flow/player_head.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/player_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/flow/popups.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/vip_tower_sys.h"

DESCRIBE_TYPE(PlayerHeadManager, fields(HeadItem, HeadItemParent), optional(activityHead),
              calls(BntChoice, BenCancel, BtnOfRename))

static std::string pictureOf(const std::string& roleIcon) { return replace(roleIcon, "_1", ""); }

void PlayerHeadManager::CreatHeadCell(int count) {
    CreatBackpackCell(HeadItem, HeadItemParent, int(PlayerHeadUIList.size()), count, 4,
                      Action<ObjectRef>(this, &PlayerHeadManager::SetHeadData), "Head_");
}
void PlayerHeadManager::SetHeadData(ObjectRef cell) {
    int index = int(PlayerHeadUIList.size());
    PlayerHeadUIList.push_back(
        {cell, cell->child("HighLightImg")->get<Image>(), cell->child("HeadIcon")->get<Image>()});
    cell->get<Button>()->click.add(Action<>(this, [this, index] { ClickChoiceHead(index); }));
}

void PlayerHeadManager::InitUI() {
    headIconList = RoleDataManager::Instance()->getHeadIconList();
    for (size_t i = 0; i < activityHead.size(); i++)
        if (Popups::HaveActivityHeadImage(int(i))) headIconList.push_back(activityHead[i]);
    if (int lacking = int(headIconList.size()) - int(PlayerHeadUIList.size()); lacking > 0) CreatHeadCell(lacking);

    Sprite frame = Lookups::headBoxSprite(VipTowerSys::GetCurrentVipInfo().headBox);
    for (size_t i = 0; i < PlayerHeadUIList.size(); i++) {
        auto& cell = PlayerHeadUIList[i];
        cell.PlayerHeadGo->setActive(i < headIconList.size());
        cell.PlayerHeadHighLight->sprite = frame;
        if (i < headIconList.size()) cell.PlayerHeadicon->sprite = Lookups::GetSprite(pictureOf(headIconList[i]));
    }
    ClickChoiceHead(GetHeadIndex(PlayerDataManager::Instance()->Player.icon));
}

int PlayerHeadManager::GetHeadIndex(const std::string& icon) const {
    for (size_t i = headIconList.size(); i-- > 0;)
        if (pictureOf(headIconList[i]) == icon) return int(i);
    return -1;
}

void PlayerHeadManager::ClickChoiceHead(int index) {
    CurHeadIconIndex = index;
    for (size_t i = 0; i < PlayerHeadUIList.size(); i++)
        PlayerHeadUIList[i].PlayerHeadHighLight->object()->setActive(int(i) == index);
}

void PlayerHeadManager::BntChoice() {
    if (CurHeadIconIndex < 0) return;
    PlayerDataManager::Instance()->SaveHeadImage(pictureOf(headIconList.at(size_t(CurHeadIconIndex))));
    if (auto hub = MainPanelManager::Instance()) hub->SetHeadImage();
    HidePanelSelf();
}

void PlayerHeadManager::BtnOfRename() {
    auto hub = MainPanelManager::Instance();
    if (!hub || hub->isNameReviewed()) return;
    HidePanelSelf();
    hub->BtnOfRename();
}

void PlayerHeadManager::_OnPanelHidden() {
    for (auto& cell : PlayerHeadUIList) cell.PlayerHeadHighLight->object()->hide();
}
