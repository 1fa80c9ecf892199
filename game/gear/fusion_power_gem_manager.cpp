#include "game/gear/fusion_power_gem_manager.h"

#include <cmath>

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/gear/gem_bag.h"
#include "game/items/items_manager.h"
#include "game/ui/button_effects.h"
#include "game/ui/growth.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<Shared<SkinPowerGemData>> GetPowerGemRewardManager::Skindata;
DESCRIBE_TYPE(FusionPowerGemManager, fields(stones, Gems, Fuse),
              calls(OnClickSlot, OnClickOneKeySelected, OnClickFusionNewPowerGem, OnClose))
DESCRIBE_TYPE(GetPowerGemRewardManager, fields(icon, powergemInfoTxt, AttributeTxt))

using GemRef = Shared<SkinPowerGemData>;
static Ref<PowerGemDataManager> gemStore() { return PowerGemDataManager::Instance(); }

int FusionPowerGemManager::getFusionPrice(int Level, int Rarity) {
    const float rarities = float(Rarity - 1);
    return 50 * Level * Rarity * int(std::pow(float(Level), rarities * 1.018f)) + int(rarities * rarities * 3000);
}

// ---- Choosing -----------------------------------------------------------------------------------------------------

void FusionPowerGemManager::_OnPanelShown() {
    for (auto& gem : FusionPowerGemDic)
        if (!contains(gemStore()->SkinPowerGemList, gem)) gem = {};  // sold or socketed meanwhile
    Gems->show([this](const GemRef& gem) { return contains(FusionPowerGemDic, gem); },
               {this, &FusionPowerGemManager::toggle});
    refresh();
}

void FusionPowerGemManager::refresh() {
    for (size_t i = 0; i < stones.size(); i++) {
        auto& gem = FusionPowerGemDic[i];
        auto tile = fillPlace(stones[i], bool(gem));
        if (!tile) continue;
        tile->showGoods(gem->ID, 1, gem->Rarity + 1);
        tile->showLevel(gem->Level);
    }
    auto& first = FusionPowerGemDic[0];
    const bool isFull = !contains(FusionPowerGemDic, nullptr);
    Fuse->ask(AllItems::金币, isFull ? getFusionPrice(first->Level, first->Rarity) : 0);
    showReady(Fuse->object(), isFull);
}

void FusionPowerGemManager::toggle(GemRef gem) {
    if (int slot = indexOf(FusionPowerGemDic, gem); slot >= 0) FusionPowerGemDic[size_t(slot)] = {};
    else if (int free = indexOf(FusionPowerGemDic, nullptr); free >= 0) FusionPowerGemDic[size_t(free)] = gem;
    refresh();
}
void FusionPowerGemManager::OnClickSlot(int slot) {
    FusionPowerGemDic.at(size_t(slot)) = {};
    refresh();
    Gems->refresh();
}

// The lowest level, and in it the lowest rarity, of which there are three.
void FusionPowerGemManager::OnClickOneKeySelected() {
    constexpr int kLevels = 9, kRarities = 4;
    FusionPowerGemDic = {};
    for (int level = 1; level <= kLevels && !FusionPowerGemDic[0]; level++)
        for (int rarity = 1; rarity <= kRarities && !FusionPowerGemDic[0]; rarity++) {
            auto equal =
                filtered(Gems->gems(), [&](auto& gem) { return gem->Level == level && gem->Rarity == rarity; });
            if (equal.size() >= FusionPowerGemDic.size())
                std::copy_n(equal.begin(), FusionPowerGemDic.size(), FusionPowerGemDic.begin());
        }
    if (!FusionPowerGemDic[0]) sayTip("未找到满足同等级同品质的三个能量宝石！");
    refresh();
    Gems->refresh();
}

// ---- Fusing -------------------------------------------------------------------------------------------------------

void FusionPowerGemManager::OnClickFusionNewPowerGem() {
    auto& gems = FusionPowerGemDic;
    if (contains(gems, nullptr)) return sayTip("合成材料不足！请继续选择");
    auto areEqual = [&](auto field) {
        return std::ranges::all_of(gems, [&](auto& gem) { return (*gem).*field == (*gems[0]).*field; });
    };
    if (!areEqual(&SkinPowerGemData::Level)) return sayTip("只能合成同等级水晶，请重新选择");
    if (!areEqual(&SkinPowerGemData::Rarity)) return sayTip("只能合成同品质水晶，请重新选择");
    auto made = FusionPowerGem();  // before the price: not every gem can become another one
    if (!made) return sayTip("这种宝石不能再合成了");
    Action<> fuse(this, [this, made] {
        for (auto& gem : std::exchange(FusionPowerGemDic, {})) gemStore()->RemovePowerGems(gem);
        gemStore()->AddPowerGemToPackage(made);
    });
    if (!ItemsManager::Instances()->UseItem(AllItems::金币, getFusionPrice(gems[0]->Level, gems[0]->Rarity), fuse, {},
                                            true))
        return;
    refresh();
    Gems->refresh();
    GetPowerGemRewardManager::Skindata = made;
    ShowPanel(PanelName::GetPowerGemReward_Window);
}

int FusionPowerGemManager::getNewCreatedPowerGemID(const PowerGemData& from) {
    auto targets = splitNonEmpty(from.ComposeTarget, ",");
    std::vector<int> weights;  // in tenths: some are
    for (auto& weight : splitNonEmpty(from.ComposeProb, ","))
        weights.push_back(int(std::lround(readFloat(weight, 0) * 10)));
    const int chosen = Random::weighted(weights);
    return chosen >= 0 && chosen < int(targets.size()) ? readInt(targets[size_t(chosen)], 0) : 0;
}

// Its main attribute is its own, all values are drawn as the first of the three has them.
GemRef FusionPowerGemManager::FusionPowerGem() {
    auto from = PowerGemDataManager::FindPowerGem(FusionPowerGemDic[0]->ID);
    auto made = from ? PowerGemDataManager::CreatePowerGem(getNewCreatedPowerGemID(*from)) : nullptr;
    if (!made) return {};
    auto further = splitNonEmpty(from->AddId, ",");
    made->Attribute.push_back({PowerGemDataManager::FindPowerGem(made->ID)->Attribute,
                               PowerGemDataManager::getRandomMainAttribute(from->AttributeProb)});
    for (int i = 1; i < made->Rarity && !further.empty(); i++) {
        const int id = readInt(Random::of(further), 0);
        auto row = PowerGemDataManager::FindPowerGemAttribute(id);
        made->Attribute.push_back(
            {id, PowerGemDataManager::getRandomMainAttribute(textOf(row->ValueMin) + "," + textOf(row->ValueMax))});
    }
    return made;
}

void FusionPowerGemManager::OnClose() {
    HidePanelSelf();
    ShowPanel(PanelName::StrengthenSkinPanel_Window);
}

void GetPowerGemRewardManager::_OnPanelShown() {
    constexpr float kShown = 3;
    if (!Skindata.get()) Skindata = PowerGemDataManager::CreateNewPowerGem(15001);
    const SkinPowerGemData& gem = *Skindata.get();
    icon->showGoods(gem.ID, 1, gem.Rarity + 1);
    powergemInfoTxt->text = titleOf(gem);
    AttributeTxt->text = attributesOf(gem);
    celebrateGrowth(icon->object());
    callLater(kShown, &GetPowerGemRewardManager::Close);
}
