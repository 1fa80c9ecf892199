// The one way in which goods come to the player.
#include "engine/base/log.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/items/gift_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/reward_window.h"
#include "game/ui/ui_manager.h"

std::vector<GoodsInfo> UIGameManager::AddAllData(GoodsId ID, int Num, OUTPUTTYPE type, int Quality, bool) {
    std::vector<GoodsInfo> granted;
    auto among = [&](int first, int last) { return ID >= first && ID <= last; };
    if (among(4001, 5000)) {
        auto boxes = GiftDataManager::Instance();
        for (int i = 0; i < Num; i++) {
            boxes->AddToPackage(boxes->CreateGiftData(ID));
            granted.emplace_back(ID, 1, Quality);
        }
    } else if (among(0, 1000) || among(2001, 3000)) {
        ItemsManager::Instances()->AddItems(ID, Num, type);
        granted.emplace_back(ID, Num, 1);
    }
    MDebug::Log("兑换" + textOf(int(ID)) + "成功");
    return granted;
}

void UIGameManager::AddAllData(const std::vector<GoodsInfo>& goods) {
    for (auto& one : goods) AddAllData(one.Type, one.Num);
    SetGetWindowUI(goods);
}

void UIGameManager::SetGetWindowUI(const std::vector<GoodsInfo>& goods, Action<> onClose) {
    if (goods.empty()) return MDebug::Log("物品表空");
    GetGoodsWindowManager::OnShow(goods, onClose);
    UIManagerBase::Instances()->OpenPanel(PanelName::ReceiveReward_Window);
}
void UIGameManager::SetGetWindowUI(const std::vector<int>& Items, const std::vector<int>& Num,
                                   const std::vector<int>& Quality, Action<> onClose) {
    std::vector<GoodsInfo> goods;
    for (size_t i = 0; i < Items.size(); i++)
        goods.emplace_back(Items[i], Num.at(i), Quality.empty() ? 0 : Quality.at(i));
    SetGetWindowUI(goods, onClose);
}
void UIGameManager::SetGetWindowUI(GoodsId ItemsId, int Num, int Quality, Action<> onClose) {
    SetGetWindowUI(std::vector{GoodsInfo(ItemsId, Num, Quality)}, onClose);
}

void UIGameManager::SetPlayData(int ExpData, bool send) {
    auto player = PlayerDataManager::Instance();
    player->AddExp(ExpData, send);
    while (player->IsExpEnough()) {
        if (!player->CanLevelIncreased()) return MDebug::Log("玩家达到最大等级");
        player->LevelUp(send);
    }
}
