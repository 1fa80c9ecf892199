#include "game/core/data_manager.h"

#include "game/ads_mail/web_activity_data.h"
#include "game/battle/combatants/buff_data.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data.h"
#include "game/core/mdebug.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/gear/equipment_data.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data.h"
#include "game/gear/rune_data.h"
#include "game/guild/guild_data.h"
#include "game/heroes/growth_data.h"
#include "game/heroes/hero_data.h"
#include "game/hometown/build_data.h"
#include "game/items/gift_data.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/modes/legend_data.h"
#include "game/modes/spark_data.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/shop_data.h"
#include "game/shop_events/vip_data.h"
#include "game/stages/dialogue_data.h"
#include "game/stages/map_data.h"
#include "game/tasks/achievement_data.h"
#include "game/tasks/seven_day_data.h"
#include "game/ui/portraits.h"

Global<bool> DataManager::LoadOver;
Global<std::string> DataManager::FailedTable;
template class SingleMono<DataManager>;

DESCRIBE_TYPE(DataManager)
Global<KeyedRows<HeroData>> DataManager::Roles;
Global<Rows<CardData>> DataManager::Cards;
Global<Rows<LegendExchange>> DataManager::LegendExchangeDatas;
Global<LateTable<Rows<PlayerDataXml>>> DataManager::playerDataXml{"VirtualData"};

namespace {
// Reads one table after the other, and remembers the name of one that fails.
struct Reading {
    template <class Table>
    Reading& operator()(Table& rows, const char* name, const char* tag = nullptr) {
        return keep(name, [&] { LoadDatas::Load(rows, name, tag); });
    }
    template <class Table>
    Reading& operator()(Global<Table>& rows, const char* name) {
        return (*this)(rows.get(), name);
    }
    template <class Table>
    Reading& operator()(LateTable<Table>& rows, const char* name) {
        return keep(name, [&] { rows.readAgain(); });
    }
    Reading& operator()(std::map<int, int>& values, const char* name, const char* key, const char* value) {
        return keep(name, [&] { values = LoadDatas::LoadSingleData(name, name, key, value); });
    }
    Reading& keep(const char* name, auto load) {
        try {
            load();
        } catch (...) {
            DataManager::FailedTable = name;
            throw;
        }
        return *this;
    }
};

constexpr int kSteps = 12;
}

void DataManager::onCreated() {
    LoadOver = false;
    FailedTable = "";
    start(readAll());
}

static Global<Event<>> readSave;
static const AtReset readAgain("DataManager::ReadSaveAgain", [] {
    if (DataManager::LoadOver) readSave->send();
});
void DataManager::WhenLoaded(Component* owner, std::function<void()> then) {
    readSave->add(owner, then);
    if (LoadOver) then();
}

Routine DataManager::readAll() {
    for (; !LoadOver; co_await nextFrame()) readNext();
}
void DataManager::LoadNow() {
    while (!LoadOver) readNext();
}
void DataManager::readNext() {
    read(nextStep++);
    if (nextStep < kSteps) return;
    LoadOver = true;
    readSave->send();
}

void DataManager::read(int step) {
    Reading read;
    switch (step) {
        case 0:
            MDebug::Log("读取数据-----------");
            read(Enemies, "Enemy")(Roles, "Hero");
            addPortraits();
            break;
        case 1: read(Skills, "Skill")(RoleQualityDatas, "Star")(SkinLevel, "SkinLevel"); break;
        case 2: read(Items, "Items", "Item")(Equipments, "Equipments", "Equipment")(Runes, "Rune"); break;
        case 3: read(Kyvexs, "Kyvex")(Cards, "Card")(SparkLevels, "ChallengeLevel"); break;
        case 4: read(EquipmentLevelData, "Strengthening")(CardAttributes, "CardAttribute"); break;
        case 5: read(KyvexAttributes, "KyvexAttribute")(Achievements, "Achievement"); break;
        case 6:
            read(ShopSellDatas, "Shop")(GiftBags, "Gift", "GiftBag")(MapDatas, "Map");
            read(SparkDatas, "Challenge")(Buffs, "Buffer")(LegendExchangeDatas, "LegendExchange");
            break;
        case 7:
            read(SceneBoxes, "SceneBox", "Box");
            read(RoleLevelUpExp, "HeroLevelUp", "level", "Exp")(PlayerLevelUpExp, "UserLevelUp", "level", "levelExp");
            break;
        case 8: read(Dialogues, "Dialogue"); break;
        case 9:
            read(GropPrefixs, "GroupPrefix")(GroupMsgs, "GroupMsg")(GroupRedPackets, "GroupRedPacket");
            read(GroupTask, "GroupTask")(GroupTaskReward, "GrouptaskReward");
            break;
        case 10:
            read(UnionGroupShopData, "GroupShop")(PowGems, "PowerGem")(PowerAttribute, "PowerGemAttribute");
            read(vipXmlInfo, "Vip");
            break;
        case 11:
            read(BuildBreakInfo, "BuildBreak")(BuildLevelInfo, "BuildLevel")(BuildEffectInfo, "BuildEffect");
            read(PrizeWheels, "PrizeWheel")(IosDailyActivityConfigs, "IosDailyActivityConfig")(DrawShopData,
                                                                                               "DrawShop");
            read(SevenDayTasks, "SevenDayTask")(SevenDayRewards, "SevenDay");
            break;
    }
}

const std::map<std::string, Shared<ChargingData>>& DataManager::Chargings() {
    if (chargings) return *chargings;
    std::map<std::string, Shared<ChargingData>> byPlace;
    for (auto& row : LoadDatas::LoadData<ChargingData>("ConfigData/Charging", "Charging")) {
        std::string place = textOf(row->MapID) + "_" + textOf(row->Point);
        if (!byPlace.emplace(place, row).second) throw std::runtime_error("Charging has " + place + " twice");
    }
    return chargings.emplace(std::move(byPlace));
}

Shared<EquipmentResetAttribute> DataManager::GetEquipmentChangeAttribute(int attributeID) {
    return equipmentReset->at(attributeID - 1);
}

Rows<MonthCardData> DataManager::GetMonthCardDataByType(int type) {
    Rows<MonthCardData> found;
    for (auto& row : monthCardInfo)
        if (row->Type == type) found.push_back(row);
    return found;
}

int DataManager::getUsedPackageGrids() {
    auto items = ItemDataManager::Instance();
    UsedPackageGrids = int(EquipmentDataManager::Instance()->EquipmentList.size() + items->PropList.size() +
                           items->DebrisList.size() + KyvexDataManager::Instance()->KyvexList.size());
    return UsedPackageGrids;
}
