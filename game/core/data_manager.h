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
    DataManager();
    ~DataManager() override;
    static Global<bool> LoadOver;            // all tables below are there
    static Global<std::string> FailedTable;  // the one that can't be read: the start has stopped there

    void LoadNow();  // what is still missing, for those who can't wait; throws if it can't be read
    static void WhenLoaded(Component* owner, std::function<void()> then);  // see SavedManager

    // ---- Read at the start, in the frame that the number tells and in this order; empty until then
    StartTable<Rows<struct EnemyData>> Enemies{0, "Enemy"};
    static Global<KeyedRows<struct HeroData>> Roles;
    AtStart<decltype(Roles)> readHeroes{Roles, 0, "Hero"};
    StartTable<KeyedRows<struct SkillData>> Skills{1, "Skill"};
    StartTable<Rows<struct RoleQuality>> RoleQualityDatas{1, "Star"};
    StartTable<Rows<struct SkinLevelData>> SkinLevel{1, "SkinLevel"};
    StartTable<KeyedRows<struct ItemData>> Items{2, "Items", "Item"};
    StartTable<Rows<struct EquipmentData>> Equipments{2, "Equipments", "Equipment"};
    StartTable<Rows<struct RunesData>> Runes{2, "Rune"};
    StartTable<Rows<struct KyvexsData>> Kyvexs{3, "Kyvex"};
    static Global<Rows<struct CardData>> Cards;
    AtStart<decltype(Cards)> readCards{Cards, 3, "Card"};
    StartTable<Rows<struct SparkLevel>> SparkLevels{3, "ChallengeLevel"};
    StartTable<KeyedRows<struct Strengthening>> EquipmentLevelData{4, "Strengthening"};  // by level
    StartTable<Rows<struct CardAttribute>> CardAttributes{4, "CardAttribute"};
    StartTable<Rows<struct KyvexAttribute>> KyvexAttributes{5, "KyvexAttribute"};
    StartTable<Rows<struct Achievement>> Achievements{5, "Achievement"};
    StartTable<Rows<struct ShopData>> ShopSellDatas{6, "Shop"};
    StartTable<KeyedRows<struct GiftData>> GiftBags{6, "Gift", "GiftBag"};
    StartTable<KeyedRows<struct MapData>> MapDatas{6, "Map"};
    StartTable<Rows<struct SparkData>> SparkDatas{6, "Challenge"};
    StartTable<KeyedRows<struct BuffData>> Buffs{6, "Buffer"};
    static Global<Rows<struct LegendExchange>> LegendExchangeDatas;
    AtStart<decltype(LegendExchangeDatas)> readLegendExchanges{LegendExchangeDatas, 6, "LegendExchange"};
    StartTable<Rows<struct SceneBox>> SceneBoxes{7, "SceneBox", "Box"};
    StartTable<std::map<int, int>> RoleLevelUpExp{7, "HeroLevelUp", "Exp"};         // experience that leaves a level
    StartTable<std::map<int, int>> PlayerLevelUpExp{7, "UserLevelUp", "levelExp"};  // the same, of the player
    StartTable<KeyedRows<struct DialogueData>> Dialogues{8, "Dialogue"};
    StartTable<Rows<struct GroupPrefixsData>> GropPrefixs{9, "GroupPrefix"};
    StartTable<Rows<struct GroupMsgData>> GroupMsgs{9, "GroupMsg"};
    StartTable<Rows<struct GroupRedPacketData>> GroupRedPackets{9, "GroupRedPacket"};
    StartTable<Rows<struct GroupTaskData>> GroupTask{9, "GroupTask"};
    StartTable<Rows<struct GrouptaskRewardData>> GroupTaskReward{9, "GrouptaskReward"};
    StartTable<Rows<struct GroupShop>> UnionGroupShopData{10, "GroupShop"};
    StartTable<KeyedRows<struct PowerGemData>> PowGems{10, "PowerGem"};
    StartTable<Rows<struct PowerGemAttributeXML>> PowerAttribute{10, "PowerGemAttribute"};
    StartTable<Rows<struct VipXmlInfo>> vipXmlInfo{10, "Vip"};
    LateTable<Rows<struct BuildBreak>> BuildBreakInfo{"BuildBreak"};
    AtStart<decltype(BuildBreakInfo)> readBuildBreak{BuildBreakInfo, 11, "BuildBreak"};
    LateTable<Rows<struct BuildLevel>> BuildLevelInfo{"BuildLevel"};
    AtStart<decltype(BuildLevelInfo)> readBuildLevel{BuildLevelInfo, 11, "BuildLevel"};
    LateTable<Rows<struct BuildEffect>> BuildEffectInfo{"BuildEffect"};
    AtStart<decltype(BuildEffectInfo)> readBuildEffect{BuildEffectInfo, 11, "BuildEffect"};
    StartTable<Rows<struct PrizeWheelData>> PrizeWheels{11, "PrizeWheel"};
    StartTable<Rows<struct IosDailyActivityConfig>> IosDailyActivityConfigs{11, "IosDailyActivityConfig"};
    StartTable<Rows<struct DrawShop>> DrawShopData{11, "DrawShop"};
    StartTable<Rows<struct SevenDayTask>> SevenDayTasks{11, "SevenDayTask"};
    StartTable<Rows<struct SevenDayReward>> SevenDayRewards{11, "SevenDay"};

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
    LateTable<Rows<struct BuildReward>> BuildRewardInfo{"BuildReward"};
    LateTable<Rows<struct BuildCore>> BuildCoreInfo{"BuildCore"};
    LateTable<Rows<struct BuildQuest>> BuildQuestInfo{"BuildQuest"};
    const std::map<std::string, Shared<struct ChargingData>>& Chargings();  // by stage and point: "101_2"

    // ---- Questions to the tables
    Shared<EquipmentResetAttribute> GetEquipmentChangeAttribute(int attributeID);  // throws if there is none
    Rows<MonthCardData> GetMonthCardDataByType(int type);

    // ---- A hero's numbers (heroes/fight_attributes.cpp): all that screens show and fights count with comes from here
    // intoRole: a weaker copy
    static FightAttribute getFightAttribute(const HeroData& hero, bool intoRole, bool includeTies);
    static FightAttribute getFightAttributeForpower(const HeroData& hero, bool intoRole, bool includeTies);  // gems too
    static FightAttribute getFightAttributeForpowerWithSkinLevel(const HeroData& hero, int SkinID, int skinLevel,
                                                                 bool isPVP, bool includeTies);
    // Another player's hero in his line-up: nothing that the player here owns counts for him.
    static FightAttribute getRivalAttribute(const HeroData& hero, const Rows<HeroData>& team);
    static FightAttribute getExternalAttribute(const HeroData& hero, bool includeTies);  // what others add to the hero

    int UsedPackageGrids = 0;
    int getUsedPackageGrids();                 // what fills the backpack
    static constexpr int kPackageGrids = 500;  // when it is so full, gift boxes stay closed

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
