#include "game/cards_skins/skin_growth.h"

#include "engine/base/settings_store.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/core/save_datas.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/tips_window.h"

// ---- Levels

OrderedMap<int, int> SkinGrowth::costOf(int skinID) {
    OrderedMap<int, int> cost;
    int level = SkinDataManager::getSkinLevel(skinID);
    Shared<HeroData> skin = RoleDataManager::FindRoleNotClone(skinID);
    Shared<SkinLevelData> row = skin && level < kLastLevel ? SkinDataManager::FindSkin(skinID, level + 1) : nullptr;
    if (!row) return cost;
    for (auto [goods, count] : {std::pair(skin->SkinDebris, row->SkinDebris),
                                {row->Material, row->MaterialNum},
                                {row->CoreRarity, row->CoreNum}})
        if (count > 0) cost[goods] += count;
    cost[int(AllItems::金币)] = row->Gold;
    return cost;
}

void SkinGrowth::upgrade(int skinID, Action<> done) {
    OrderedMap<int, int> cost = costOf(skinID);
    if (cost.empty()) return;
    int gold = cost[int(AllItems::金币)];
    cost.erase(int(AllItems::金币));
    for (auto [goods, count] : cost)
        if (ItemDataManager::Instance()->getItemAmount(goods) < count) return sayTip("材料不够，无法升级!");
    auto raise = [=] {
        for (auto [goods, count] : cost) ItemsManager::Instances()->AddItems(goods, -count);
        RoleDataManager::Instance()->UpgradeSkin(skinID);
    };
    bool isPaid = ItemsManager::Instances()->UseItem(AllItems::金币, gold, raise,
                                                     AdsEgySupManager::haveAward(-11, AdsEgySupManager::IsShowCoin),
                                                     QPayReason::升级物品, skinID, 1);
    if (isPaid) done();
}

bool SkinGrowth::isOffered(UpgradeType ticket, int skinID) {
    return SkinDataManager::getSkinLevel(skinID) < levelOf(ticket);
}

void SkinGrowth::upgradeWith(UpgradeType ticket, int skinID, Action<> done) {
    if (!isOffered(ticket, skinID)) return;
    int level = levelOf(ticket);
    auto raise = [=] { RoleDataManager::Instance()->UpgradeSkin(skinID, level); };
    auto refuse = [=] { TipsWindow::Instance()->CreatPopWindow("需要至少一个" + enumName(ticket), {}, {}); };
    if (ItemsManager::Instances()->UseItem(itemOf(ticket), 1, raise, refuse, QPayReason::升级物品, skinID, level))
        done();
}

// ---- Sockets. The gems are the hero's, by the place of the skin among his.

namespace {
struct Skin {
    Shared<HeroData> hero;
    int place;
    explicit Skin(int id)
        : hero(RoleDataManager::Instance()->FindRoleInRolelist(id)), place(HeroExceptions::FindSkinPos(*hero, id)) {}
    Shared<SkinPowerGemData>* find(int socket) const {
        auto gems = hero->SkinEquipmentDic.find(place);
        if (gems == hero->SkinEquipmentDic.end()) return nullptr;
        auto gem = gems->second.find(socket);
        return gem == gems->second.end() ? nullptr : &gem->second;
    }
    void save() const {
        SaveDatas::SaveRole(*hero, true);
        SaveDatas::SaveSkinPowerGemList();
    }
};
}

bool SkinGrowth::isOpen(int skinID, int socket) { return SkinDataManager::getSkinLevel(skinID) / 5 >= socket; }

std::string SkinGrowth::lockText(int socket) {
    static constexpr std::array kNumerals{"", "一", "二", "三", "四", "五"};
    return std::string(kNumerals.at(socket)) + "星解锁";
}

Shared<SkinPowerGemData> SkinGrowth::gemIn(int skinID, int socket) {
    auto gem = Skin(skinID).find(socket);
    return gem ? *gem : nullptr;
}

bool SkinGrowth::fits(const SkinPowerGemData& gem, int socket) {
    return !gem.Attribute.empty() && gem.Attribute[0].ID == gemKindOf(socket);
}
bool SkinGrowth::equip(int skinID, int socket, Shared<SkinPowerGemData> gem) {
    static constexpr std::array kWrongKind{"力量水晶只能安装在三角形插槽之中！", "防护水晶只能安装在方形插槽之中！",
                                           "异能水晶只能安装在菱形插槽之中！"};
    Rows<SkinPowerGemData>& bag = PowerGemDataManager::Instance()->SkinPowerGemList;
    if (!isOpen(skinID, socket) || !contains(bag, gem) || gem->Attribute.empty()) return false;
    if (!fits(*gem, socket)) {
        const int kind = gem->Attribute[0].ID;
        sayTip(kind >= 1 && kind <= 3 ? kWrongKind[kind - 1] : "");
        return false;
    }
    Skin skin(skinID);
    if (skin.find(socket)) {
        sayTip("请先卸下已装备的宝石");
        return false;
    }
    SettingsStore::Group together(settings());
    skin.hero->SkinEquipmentDic[skin.place][socket] = gem;
    std::erase(bag, gem);
    skin.save();
    return true;
}

bool SkinGrowth::unload(int skinID, int socket) {
    Skin skin(skinID);
    auto& worn = skin.hero->SkinEquipmentDic;
    if (!isOpen(skinID, socket)) return false;
    auto found = skin.find(socket);
    if (!found) {
        sayTip("无宝石,无法卸下！");
        return false;
    }
    SettingsStore::Group together(settings());
    PowerGemDataManager::Instance()->SkinPowerGemList.push_back(*found);
    worn[skin.place].erase(socket);
    if (worn[skin.place].empty()) worn.erase(skin.place);
    skin.save();
    return true;
}

int SkinGrowth::priceOf(const Rows<SkinPowerGemData>& gems) {
    int sum = 0;
    for (auto& gem : gems) sum += PowerGemDataManager::GetPowerGemSellPrice(*gem);
    return sum;
}

void SkinGrowth::sell(Rows<SkinPowerGemData> gems) {
    Rows<SkinPowerGemData>& bag = PowerGemDataManager::Instance()->SkinPowerGemList;
    std::erase_if(gems, [&](auto& gem) { return !std::erase(bag, gem); });
    SettingsStore::Group together(settings());
    ItemsManager::Instances()->AddItems(AllItems::金币, priceOf(gems));
    SaveDatas::SaveSkinPowerGemList();
}
