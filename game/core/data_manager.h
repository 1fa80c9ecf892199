#pragma once
// The game's tables. Those that all need are read at the start, a few in each frame; the others when first asked for.
//     DataManager::Instance()->Items[9]->ItemName
//     for (auto& step : DataManager::Instance()->heroBreak) ...
// Rows are shared by all: clone one before changing it.
#include "game/core/table_reader.h"
#include "game/ui/single_mono.h"

struct Achievement;
struct AirportData;
struct BattleHero;
struct BattleTown;
struct BattleTownConfig;
struct BattleTownRoll;
struct BossInfo;
struct BuffData;
struct BuildBreak;
struct BuildCore;
struct BuildEffect;
struct BuildLevel;
struct BuildQuest;
struct BuildReward;
struct CapsuleData;
struct CardAttribute;
struct CardData;
struct ChargingData;
struct DialogueData;
struct DrawShop;
struct EnemyData;
struct EpicMissionInfo;
struct EquipmentData;
struct EquipmentResetAttribute;
struct GiftBattle;
struct GiftBoxData;
struct GiftData;
struct GiftVIPInfo;
struct GroupMsgData;
struct GroupPrefixsData;
struct GroupRedPacketData;
struct GroupShop;
struct GroupTaskData;
struct GrouptaskRewardData;
struct HeroBreakClass;
struct HeroData;
struct IosDailyActivityConfig;
struct ItemData;
struct KyvexAttribute;
struct KyvexsData;
struct LegendExchange;
struct LoginItem;
struct MapData;
struct MonthCardData;
struct PlayerDataXml;
struct PowerGemAttributeXML;
struct PowerGemData;
struct PrizeWheelData;
struct RoleQuality;
struct RunesData;
struct SceneBox;
struct SevenDayReward;
struct SevenDayTask;
struct ShopData;
struct SkillData;
struct SkinLevelData;
struct SparkData;
struct SparkLevel;
struct Strengthening;
struct TiesCondition;
struct TiesInfo;
struct TiesPlues;
struct VIPInfoXml;
struct VipXmlInfo;

class DataManager : public SingleMono<DataManager> {
public:
    static inline Global<bool> LoadOver;            // all tables below are there
    static inline Global<std::string> FailedTable;  // the one that can't be read: the start has stopped there

    // ---- Read at the start; empty until then
    Rows<EnemyData> Enemies;
    static inline Global<KeyedRows<HeroData>> Roles;
    KeyedRows<SkillData> Skills;
    Rows<RoleQuality> RoleQualityDatas;
    Rows<SkinLevelData> SkinLevel;
    KeyedRows<ItemData> Items;
    Rows<EquipmentData> Equipments;
    Rows<RunesData> Runes;
    Rows<KyvexsData> Kyvexs;
    static inline Global<Rows<CardData>> Cards;
    Rows<SparkLevel> SparkLevels;
    KeyedRows<Strengthening> EquipmentLevelData;  // by level
    Rows<CardAttribute> CardAttributes;
    Rows<KyvexAttribute> KyvexAttributes;
    Rows<Achievement> Achievements;
    Rows<ShopData> ShopSellDatas;
    KeyedRows<GiftData> GiftBags;
    KeyedRows<MapData> MapDatas;
    Rows<SparkData> SparkDatas;
    KeyedRows<BuffData> Buffs;
    static inline Global<Rows<LegendExchange>> LegendExchangeDatas;
    Rows<SceneBox> SceneBoxes;
    std::map<int, int> RoleLevelUpExp, PlayerLevelUpExp;  // experience that leaves a level
    KeyedRows<DialogueData> Dialogues;
    Rows<GroupPrefixsData> GropPrefixs;
    Rows<GroupMsgData> GroupMsgs;
    Rows<GroupRedPacketData> GroupRedPackets;
    Rows<GroupTaskData> GroupTask;
    Rows<GrouptaskRewardData> GroupTaskReward;
    Rows<GroupShop> UnionGroupShopData;
    KeyedRows<PowerGemData> PowGems;
    Rows<PowerGemAttributeXML> PowerAttribute;
    Rows<VipXmlInfo> vipXmlInfo;
    Rows<PrizeWheelData> PrizeWheels;
    Rows<IosDailyActivityConfig> IosDailyActivityConfigs;
    Rows<DrawShop> DrawShopData;
    Rows<SevenDayTask> SevenDayTasks;
    Rows<SevenDayReward> SevenDayRewards;

    // ---- Read when first asked for
    LateTable<Rows<AirportData>> Airport{"Airport"};
    static inline Global<LateTable<Rows<PlayerDataXml>>> playerDataXml{"VirtualData"};
    LateTable<Rows<GiftBoxData>> giftBoxData{"Box"};
    LateTable<Rows<HeroBreakClass>> heroBreak{"HeroBreak"};
    LateTable<Rows<EquipmentResetAttribute>> equipmentReset{"EquipmentsReset"};
    LateTable<Rows<LoginItem>> loginItem{"Login"};
    LateTable<Rows<GiftVIPInfo>> giftVIPInfo{"GiftVip"};
    LateTable<Rows<VIPInfoXml>> vipAddtionInfoXml{"VipInfo"};
    LateTable<Rows<BattleTown>> battleTownInfo{"BattleTown"};
    LateTable<Rows<BattleTownConfig>> battleTownConfigInfo{"BattleTownConfig"};
    LateTable<Rows<BattleTownRoll>> battleTownRollInfo{"BattleTownRoll"};
    LateTable<Rows<BattleHero>> battleHeroInfo{"BattleHero"};
    LateTable<Rows<GiftBattle>> giftBattleInfo{"GiftBattle"};
    LateTable<Rows<TiesCondition>> tiesCondition{"TiesCondition"};
    LateTable<KeyedRows<TiesInfo>> tiesInfo{"TiesInfo"};
    LateTable<Rows<TiesPlues>> tiesPlues{"TiesPlues"};
    LateTable<KeyedRows<BossInfo>> bossInfo{"BossInfo"};
    LateTable<Rows<EpicMissionInfo>> emInfo{"Legend"};
    LateTable<KeyedRows<CapsuleData>> capsuleInfo{"Capsule"};
    LateTable<Rows<MonthCardData>> monthCardInfo{"MonthCard"};
    LateTable<Rows<BuildBreak>> BuildBreakInfo{"BuildBreak"};  // this and the next two are also read at the start
    LateTable<Rows<BuildLevel>> BuildLevelInfo{"BuildLevel"};
    LateTable<Rows<BuildEffect>> BuildEffectInfo{"BuildEffect"};
    LateTable<Rows<BuildReward>> BuildRewardInfo{"BuildReward"};
    LateTable<Rows<BuildCore>> BuildCoreInfo{"BuildCore"};
    LateTable<Rows<BuildQuest>> BuildQuestInfo{"BuildQuest"};
    const std::map<std::string, Shared<ChargingData>>& Chargings();  // by stage and point: "101_2"

    // ---- Questions to the tables
    Shared<EquipmentResetAttribute> GetEquipmentChangeAttribute(int attributeID);  // throws if there is none
    Rows<MonthCardData> GetMonthCardDataByType(int type);

    int UsedPackageGrids = 0;
    int getUsedPackageGrids();  // what fills the backpack

    template <class T>
    static Shared<T> Clone(const Shared<T>& record) {
        return cloneOf(record);
    }

private:
    void onCreated() override;
    Routine readAll();
    void read(int step);
    std::optional<std::map<std::string, Shared<ChargingData>>> chargings;
    DESCRIBE(DataManager)
};
