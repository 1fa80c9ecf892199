#include "game/core/data_manager.h"

#include "game/ads_mail/web_activity_data.h"
#include "game/battle/combatants/buff_data.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data.h"
#include "game/core/mdebug.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/core/table_file.h"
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
#include "game/legends/legend_data.h"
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

template <class Table>
StartTable<Table>::StartTable(int step, const char* name, const char* tag)
    : TableAtStart(step, name,
                   [](TableAtStart& one) {
                       auto& table = static_cast<StartTable&>(one);
                       LoadDatas::Load(static_cast<Table&>(table), table.name, table.tag);
                   }),
      tag(tag) {}

template <class Table>
AtStart<Table>::AtStart(Table& table, int step, const char* name)
    : TableAtStart(step, name,
                   [](TableAtStart& one) {
                       auto& target = static_cast<AtStart&>(one).table;
                       if constexpr (requires { target.readAgain(); }) target.readAgain();
                       else LoadDatas::Load(target.get(), one.name);
                   }),
      table(table) {}

DataManager::DataManager() = default;
DataManager::~DataManager() = default;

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
    if (!FailedTable->empty()) throw std::runtime_error("the table " + *FailedTable + " can't be read");
    while (!LoadOver) readNext();
}
void DataManager::readNext() {
    read(nextStep++);
    auto isLater = [&](TableAtStart* table) { return table->step >= nextStep; };
    if (std::ranges::any_of(TableAtStart::all(), isLater)) return;
    LoadOver = true;
    readTableAhead("sceneInfo");  // which the first fight needs
    readSave->send();
}

void DataManager::read(int step) {
    if (step == 0) MDebug::Log("读取数据-----------");
    for (TableAtStart* table : TableAtStart::all()) {
        if (table->step != step) continue;
        try {
            table->load();
        } catch (...) {
            FailedTable = table->name;
            throw;
        }
    }
    if (step == 0) addPortraits();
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
