#include "tools/tables/columns.h"

#include "engine/base/text.h"

// int, float, text, bool, ints, floats: the columns after such a word are of that kind. "!" marks one that every row
// has. The tables and columns are the game's records; what only pictures need is at the end of a row.
static const char* const kColumns = R"(
Hero: int RoleID! DebrisID Species! AttackType! Rarity! SkinLevel! SkinRarity! SkinDebris Level! Quality!
  CaptainSkill! Ability ints skins! Skill! SkillBox! Passive! AddSkill! text RoleName! RoleIcon! BackIcon! RoleModel!
  Describe! float HP! Attack! PhysicsDefense! MagicDefense! AntiMd AntiCri AntiIgoD AntiCriDmg HitRate AntiPd Speed
  Dodge IgnoreDefense CritChance CritDamage AbnormalCondition ColdDown HPInc! AttackInc! PhysicsDefenseInc!
  MagicDefenseInc! HPWeighing! AttactWeighing! HPWeighingsuper! AttactWeighingsuper! Size! text Style! Helmet! Back!
  Weapon! Colours! Figure! Sign! bool IsNewRole
Skill: int ID! SkillType! CD HurtNum HurtRate HurtHpRate SuckBlood ConsumeHp Crit Clear AddHp TriggerRatio ConditionID
  ConditionArgu ConditionAttri ConditionNum MultiTrg BuffID BuffTarget BuffRatio PassiveAttri PassiveNum PassiveType
  AttackType! Level MaxLevel Linked ints HurtRateAdd CdRateAdd Steps Company text Name! NamePic Describe! Icon! NeedIcon
  Move Sign World Turns float
  BuffRound bool noTrg
Buffer: int ID! Status Type isBad! TriggerRate AttackAdd HurtRate ReduceHurtRate MagicDefenseAdd PhysicsDefenseAdd
  Cooldown SpeedAdd HitAdd DodgeAdd CritRate ConsumeHpRate PerHurt PerResumeHp isRemove ImmuneRound Invalidphysics
  Invalidmagic TimeInf MaxTime IsSuperpose BuffPoint! DebuffAdd text Name! Describe! Icon! Influence! BuffEffectName!
  float ResumeAdd SuckBlood AtkNum AntiPd AntiMd AntiCri HitRate AntiIgoD AntiCriD Dodgeup Critup CD IgnoreDefense
Enemy: int RoleID! AttackType! Level! Quality! Skill! text RoleName! RoleIcon! RoleModel! float HP! Attack!
  PhysicsDefense! MagicDefense! Dodge! CritChance! HPInc! AttackInc! PhysicsDefenseInc! MagicDefenseInc! Size! text
  Trade! Figure! Helmet! Back! Weapon! Colours!
Star: int Level! Sell! Need! MaxLevel! Skill1 Skill2 Skill3 Skill4 Skill5 Skill6 float HPRatio! AttackRatio! PDRatio!
  MDRatio!
HeroLevelUp: int level! Exp!
UserLevelUp: int level! levelExp!
HeroBreak: int ID! Level! NeedExp! Plasma! Debris! Coin! ints AddExp! Pro!
SkinLevel: int ID! LV! Rarity! SkinDebris! Material! MaterialNum! CoreRarity! CoreNum! Gold! Value!
TiesInfo: int RoleID! ints TiesID! text TiesName!
TiesCondition: int ID! Part! Condition! Level! Price! TiesStone!
TiesPlues: int Id! Level! Plues1! Plues2!
sceneInfo: text MapID! Scene! Area! int Waves! Boss! Enemy! Quality! Level! PointName! Money! Count! Deley!
Map: int MapID! DropDebrisID! DropDebrisProbability! CardQuality KyvexQuality! PlayerExp! RoleExp! Money! power
  CurrentDropTimes MaxDropTimes Firstdrop! DropNum! ints BossID! DropThingsID! DropThingsProbability! HeroId!
  HeroProbability! Follow! text MapName! MapChapter! MapLevel! MapDescribe! EnemyIcon! Scene1! Scene2! Scene3! Scene4!
  Scene5!
SceneBox: int ID! MapID! Money! BoxID! Items! Droprate! text Scene!
Dialogue: int ID! Point! Position! text MapChapter! Icon! Describe! Model!
Card: int id! Quality! Skill! text name! icon! float HP Attack PhysicsDefense MagicDefense Dodge CritChance CritDamage
  ColdDown IgnoreDefense AntiPd AntiMd AntiCri HitRate AntiIgoD AntiCriDmg
CardAttribute: int ID! Probability! text Attribute! float Value! ValueMax!
BossInfo: int MapId! RoleId! ints Drops! DropNum! Level! text Info! Describe! Model!
Challenge: int Level! LevelGift! GiftNum! ints LevelId! Boss
ChallengeLevel: int LevelId! MapId! Point! Element TimeLimit Boss! ints RaceNeed! AtkTypeNeed! FirstGift!
  FirstGiftProb! Gift! GiftProb! GiftPreview text LevelName! EnemyIcon ElementInfo! LevelInfo!
Legend: int ID! Mission! Type! ArerType! Count! EquipmentId EquipmentLv! RoleId! RoleStar! RuneColor! RuneCount!
  CardStar! CardCount! KyvexStar! KyvexCount! ItemId! ItemCount! GiftTime1! GiftTime2! RewardItem! RewardItemCount!
  ints MapID! text Name! TaskName! TaskInfo! TaskReward
LegendExchange: int Id! RewardItem! RewardItemCount! LegendID! ints ItemId! ItemCount!
Capsule: int ID! HeroID! ints CapsuleId! Capsule1! Capsule2!
BattleTown: int ID! Type! Price! ints Rate! FirstGift! floats Prob1! Prob2!
BattleTownConfig: int ID! floats Rate! ints Debris! Gift!
BattleTownRoll: int ID! ints Times!
BattleHero: int ID! RoleID! Level! Quality! CritChance! CritDamage! ColdDown! IgnoreDefense! AntiPd! AntiMd! AntiCrit!
  HitRate! AntiIgoD! AntiCriDmg! float Attack! HP! MagicDefense! PhysicsDefense! Dodge! text RoleName!
VirtualData: int uid! PlayerLv! score! vip! power! text roleId! roleLv! roleStar!
Charging: int ID! MapID! Point! ints ChargingID! Probability! Num!
Items: int ItemID! ItemType! CanBeUsed PileAmount NeedQuality ToQuality SellPrice Value Quality! ForHero ForRoleID
  GiftID ints SceneID text ItemName! ItemIcon! Describe!
Equipments: int ID! Part! Quality! Price! Level Race Attribute1 Attribute2 UpPrice AttributeId AttributeValue ints
  UpId text Name! Icon! Describe! float HP HPInc Attack AttackInc PhysicsDefense PhysicsDefenseInc MagicDefense
  MagicDefenseInc Dodge DodgeInc IgnoreDefense IgnoreDefenseInc CritChance CritChanceInc ColdDown ColdDownInc AntiPd
  AntiMd AntiCri HitRate AntiIgoD AntiCriDmg
EquipmentsReset: int ID! Value! Probability! Type! Color! text Attribute!
Strengthening: int Strenglevel! GoldCount! TotalDiamond! Prob! ints Material1! Material2
Rune: int ID! Level! MaxLevel! Quality! Price! Exp TotalExp! text Name! Icon! Describe! float HP HPInc Attack
  AttackInc PhysicsDefense PhysicsDefenseInc MagicDefense MagicDefenseInc Dodge DodgeInc CritChance CritChanceInc
  CritDamage CritDamageInc IgnoreDefense IgnoreDefenseInc
Kyvex: int ID! Quality! Price! TotalExp! text Name! Icon! Describe! float HP Attack PhysicsDefense MagicDefense Dodge
  CritChance CritDamage ColdDown IgnoreDefense Increase!
KyvexAttribute: int ID! Probability! text Attribute! float Value!
PowerGem: int ID! Level! Type! Rarity! Attribute! Price! text Name! NameIcon! AttributeProb! ComposeTarget!
  ComposeProb! AddId!
PowerGemAttribute: int ID! text Attribute! float ValueMin! ValueMax!
Gift: int ID! Type Tag! GoodNum_1! GoodNum_2 GoodNum_3 Jinpo ints GoodID_1! GoodID_2 GoodID_3 GoodLv_1! GoodLv_2
  GoodLv_3 GoodChance text Icon! Name! Describe!
GiftBattle: int GiftId! ints Goods1! Num1! Goods2! Num2! Prob2! Goods3! Num3! Prob3!
GiftControl: int GiftId! OffOn!
GiftVip: int ID! VipNeed! ints Goods1! Goods1num! Goods2 Goods2Prob
Box: int ID! CostType! BuyNum! float Price! ints Good! GoodNum! text Name! Info!
Bundle: int ID! ints Good! GoodNum!
PackTurn: text Pack! int Honour!
Present: text For! int Need ints Good! GoodNum!
MonthCard: int ID! ItemID! Num! Type! Quality! HeroId! text Name!
Shop: int ID! GiftID! GoodsID! ShopID! Num! Order! PriceType! Price BuyMax! BuyMaxDaily! AppearOdds text CoolingTime
DrawShop: int ID! Price! Limit! Type! text Item!
Draw: int ID! Item! ItemNum! Weight!
DrawWeek: int ID! Target! ints Item! ItemNum!
LotteryBox: int itemId! itemNum! itemProb! itemQuality!
PrizeWheel: int ID! Place! Item! Num! Prob1! Prob2!
Vip: int vipId! totalMoney! awardValue addEnergyCeiling! addEnergyTimes! addPvpTimes! addCoinExchangeTimes!
  addSkinRefreshTimes! headBox! giftValue giftPrice addTownTimes! addBigboss! float expMulitple! coinMulitple! text
  vipName! describNew! describOld! freeAwardList! addPrivilege giftDiscount vipGiftList bool sweeping autoFight
VipInfo: int ID! text Now! Next!
Achievement: int ID! MissionTag! MissionType! LevelID LevelType LevelPassedTimes EquipmentID EquipmentQuality
  EquipmentLevelUpTimes EquipmentAmount RoleID RoleLevel RoleQuality RoleAmount RuneQuality RuneAmount PlayerLevel
  CardQuality CardAmount DailyAmount AwardGold AwardDiamond AwardVigor AwardPlayerExp AwardItemID AwardItemNumber
  Teach text Name! Describe!
Medal: int Type! limit! text reward0! reward1! reward2! photo!
MedalReward: int Type! level! exp! text medal1! medal2!
MedalTask: int id! task_type! fight_type equip_type week_time! exp! text describe! mapid
SevenDayTask: int ID! Day! Type! MapType MapID EquType EquStar UseItem HeroStar HeroLevel Target! New ints Item!
  ItemNum! text Describe!
SevenDay: int ID! Type! AwardSeven! text Item!
Login: int id! ints GoodsNum1! GoodsId!
Activity: int ID! ActivityID! text PanelName! BtnName! Icon!
ActivityInvest: int ID! Taget! ints Award! Number!
ActivityContinu: int ID! Taget! Award! Number!
ActivityWish: int ID! Vip! Award! Number1! Number2!
Festival: int ID! FestivalID! TestOpen text ServerParam! TimeString ints Activities!
GroupMsg: int id! text describe!
GroupPrefix: int id! level! contribution! text prefix!
GroupShop: int id! type! itemid! number! limit! cost_type! cost!
GroupTask: int id! task! task_type! damage! pass_time! day_time! diamond! gold! contribution! money! text name!
  describe!
GrouptaskReward: int id! degree! item! number!
GroupRedPacket: int id! chargemin! chargemax! diamond! number! text name!
BuildLevel: int Id! Level! TagLv! BreakLv PriceType! Price! Time! ints QuestLv ItemId ItemNum
BuildBreak: int ID! ChangeLv! LvMax! BreakMax! VipLv! PriceType! Price! Time! text BName! BuildInfo! ints ItemShow!
  ItemId ItemNum
BuildEffect: int Id! Level! floats Num!
BuildReward: int Id! Blevel! ints ItemId! Num! Prob!
BuildCore: int Id! Power! Time! Lv! ints ItemId! ItemNum! Prob! text PicName!
BuildQuest: int Id! BuildId! Level! Quality! Qtime! float QProb! BigProb! text QName! PicName! ints Constant!
  ConstantNum! ConstantProb! ItemId! ItemNum! ItemProb! RareId! RareNum! PareProb! RewardPreview!
Airport: int ID! NeedLevel! AwardExp! Time! Common! Excellent! Perfect text Name! Describe! PicName!
IosDailyActivityConfig: int ID! top! bottom! left! right! width! height!
)";

const std::map<std::string, std::map<std::string, ColumnRule>>& tableColumns() {
    static const auto tables = [] {
        const std::map<std::string, Column> kinds = {{"int", Column::Int},   {"float", Column::Float},
                                                     {"text", Column::Text}, {"bool", Column::Bool},
                                                     {"ints", Column::Ints}, {"floats", Column::Floats}};
        std::map<std::string, std::map<std::string, ColumnRule>> all;
        std::map<std::string, ColumnRule>* columns = nullptr;
        Column kind = Column::Text;
        for (std::string word : splitNonEmpty(replace(kColumns, "\n", " "), " ")) {
            bool isNeeded = word.ends_with('!');
            if (isNeeded) word.pop_back();
            if (word.ends_with(':')) columns = &all[word.substr(0, word.size() - 1)];
            else if (kinds.contains(word)) kind = kinds.at(word);
            else (*columns)[word] = {kind, isNeeded};
        }
        return all;
    }();
    return tables;
}
