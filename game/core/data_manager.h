#pragma once
// The game's tables. Those that all need are read at the start, a few in each frame; the others when first asked for.
//     DataManager::Instance()->Items[9]->ItemName
//     for (auto& step : DataManager::Instance()->heroBreak) ...
// Rows are shared by all: clone one before changing it.
#include "game/core/single_mono.h"
#include "game/core/table_reader.h"

struct FightAttribute;

class DataManager : public SingleMono<DataManager> {
public:
    static Global<bool> LoadOver;            // all tables below are there
    static Global<std::string> FailedTable;  // the one that can't be read: the start has stopped there

    void LoadNow();  // what is still missing, for those who can't wait; throws if it can't be read
    static void WhenLoaded(Component* owner, std::function<void()> then);  // see SavedManager

    // ---- Read at the start; empty until then
    Rows<struct EnemyData> Enemies;
    static Global<KeyedRows<struct HeroData>> Roles;
    KeyedRows<struct SkillData> Skills;
    Rows<struct RoleQuality> RoleQualityDatas;
    Rows<struct SkinLevelData> SkinLevel;
    KeyedRows<struct ItemData> Items;
    Rows<struct EquipmentData> Equipments;
    Rows<struct RunesData> Runes;
    Rows<struct KyvexsData> Kyvexs;
    static Global<Rows<struct CardData>> Cards;
    Rows<struct SparkLevel> SparkLevels;
    KeyedRows<struct Strengthening> EquipmentLevelData;  // by level
    Rows<struct CardAttribute> CardAttributes;
    Rows<struct KyvexAttribute> KyvexAttributes;
    Rows<struct Achievement> Achievements;
    Rows<struct ShopData> ShopSellDatas;
    KeyedRows<struct GiftData> GiftBags;
    KeyedRows<struct MapData> MapDatas;
    Rows<struct SparkData> SparkDatas;
    KeyedRows<struct BuffData> Buffs;
    static Global<Rows<struct LegendExchange>> LegendExchangeDatas;
    Rows<struct SceneBox> SceneBoxes;
    std::map<int, int> RoleLevelUpExp, PlayerLevelUpExp;  // experience that leaves a level
    KeyedRows<struct DialogueData> Dialogues;
    Rows<struct GroupPrefixsData> GropPrefixs;
    Rows<struct GroupMsgData> GroupMsgs;
    Rows<struct GroupRedPacketData> GroupRedPackets;
    Rows<struct GroupTaskData> GroupTask;
    Rows<struct GrouptaskRewardData> GroupTaskReward;
    Rows<struct GroupShop> UnionGroupShopData;
    KeyedRows<struct PowerGemData> PowGems;
    Rows<struct PowerGemAttributeXML> PowerAttribute;
    Rows<struct VipXmlInfo> vipXmlInfo;
    Rows<struct PrizeWheelData> PrizeWheels;
    Rows<struct IosDailyActivityConfig> IosDailyActivityConfigs;
    Rows<struct DrawShop> DrawShopData;
    Rows<struct SevenDayTask> SevenDayTasks;
    Rows<struct SevenDayReward> SevenDayRewards;

    // ---- Read when first asked for
    LateTable<Rows<struct AirportData>> Airport{"Airport"};
    static Global<LateTable<Rows<struct PlayerDataXml>>> playerDataXml;
    LateTable<Rows<struct GiftBoxData>> giftBoxData{"Box"};
    LateTable<Rows<struct HeroBreakClass>> heroBreak{"HeroBreak"};
    LateTable<Rows<struct EquipmentResetAttribute>> equipmentReset{"EquipmentsReset"};
    LateTable<Rows<struct LoginItem>> loginItem{"Login"};
    LateTable<Rows<struct GiftVIPInfo>> giftVIPInfo{"GiftVip"};
    LateTable<Rows<struct VIPInfoXml>> vipAddtionInfoXml{"VipInfo"};
    LateTable<Rows<struct BattleTown>> battleTownInfo{"BattleTown"};
    LateTable<Rows<struct BattleTownConfig>> battleTownConfigInfo{"BattleTownConfig"};
    LateTable<Rows<struct BattleTownRoll>> battleTownRollInfo{"BattleTownRoll"};
    LateTable<Rows<struct BattleHero>> battleHeroInfo{"BattleHero"};
    LateTable<Rows<struct GiftBattle>> giftBattleInfo{"GiftBattle"};
    LateTable<Rows<struct TiesCondition>> tiesCondition{"TiesCondition"};
    LateTable<KeyedRows<struct TiesInfo>> tiesInfo{"TiesInfo"};
    LateTable<Rows<struct TiesPlues>> tiesPlues{"TiesPlues"};
    LateTable<KeyedRows<struct BossInfo>> bossInfo{"BossInfo"};
    LateTable<Rows<struct EpicMissionInfo>> emInfo{"Legend"};
    LateTable<KeyedRows<struct CapsuleData>> capsuleInfo{"Capsule"};
    LateTable<Rows<struct MonthCardData>> monthCardInfo{"MonthCard"};
    LateTable<Rows<struct BuildBreak>> BuildBreakInfo{"BuildBreak"};  // it and the next two: also at the start
    LateTable<Rows<struct BuildLevel>> BuildLevelInfo{"BuildLevel"};
    LateTable<Rows<struct BuildEffect>> BuildEffectInfo{"BuildEffect"};
    LateTable<Rows<struct BuildReward>> BuildRewardInfo{"BuildReward"};
    LateTable<Rows<struct BuildCore>> BuildCoreInfo{"BuildCore"};
    LateTable<Rows<struct BuildQuest>> BuildQuestInfo{"BuildQuest"};
    const std::map<std::string, Shared<struct ChargingData>>& Chargings();  // by stage and point: "101_2"

    // ---- Questions to the tables
    Shared<EquipmentResetAttribute> GetEquipmentChangeAttribute(int attributeID);  // throws if there is none
    Rows<MonthCardData> GetMonthCardDataByType(int type);

    // ---- A hero's numbers (heroes/fight_attributes.cpp): all that screens show and fights count with comes from here
    static FightAttribute getFightAttribute(const HeroData& hero, bool intoRole,
                                            bool includeTies);  // intoRole: a weaker copy
    static FightAttribute getFightAttributeForpower(const HeroData& hero, bool intoRole, bool includeTies);  // gems too
    static FightAttribute getFightAttributeForpowerWithSkinLevel(const HeroData& hero, int SkinID, int skinLevel,
                                                                 bool isPVP, bool includeTies);
    static FightAttribute getExternalAttribute(const HeroData& hero, bool includeTies);  // what others add to the hero

    int UsedPackageGrids = 0;
    int getUsedPackageGrids();  // what fills the backpack

    template <class T>
    static Shared<T> Clone(const Shared<T>& record) {
        return cloneOf(record);
    }

private:
    void onCreated() override;
    Routine readAll();
    void readNext();
    void read(int step);
    int nextStep = 0;
    std::optional<std::map<std::string, Shared<ChargingData>>> chargings;
    DESCRIBED
};

// The base of managers whose records are read from the save by those tables: as soon as they are there, and again
// whenever another save takes the place of that one.
template <class T>
class SavedManager : public SingleMono<T> {
public:
    virtual void Init() = 0;  // reads them
    void onCreated() override {
        DataManager::WhenLoaded(this, [this] { Init(); });
    }
};
