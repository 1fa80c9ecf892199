#pragma once
// The state of the game that all screens share, and what they all ask for: what is being played and with whom, ways
// into and out of levels, goods for the player, names and pictures. Each topic has a source file of its own.
#include "engine/base/numbers.h"
#include "engine/screen/sprites.h"
#include "game/core/goods_ids.h"
#include "game/core/panel_name.h"
#include "game/core/player_data.h"
#include "game/core/single_mono.h"
#include "game/core/table_reader.h"
#include "game/sdk/game_logs.h"
#include "game/ui/goods_info.h"

ENUM(GameType, UI, Tutorial, SkillShow, Normal, PVP, Guard, Other, MultiPvp, DoubleBoss, Yunqihu,
     XuanchengjingChallenge, RunMode)

class Image;
class Label;
struct EquipmentData;
struct GiftData;
struct HeroData;
struct KyvexsData;
struct MapData;
struct MapDropThings;
struct SkillData;
struct SparkDropItem;
struct SparkLevel;
class PrizeUI;
class SceneLoad;
using DoSthExitComplete = Action<>;

class UIGameManager : public SingleMono<UIGameManager> {
public:
    static Ref<UIGameManager> Instance();  // it stands in the root of all screens, content/templates/UI.xml

    // ---- What is being played
    static Global<GameType> gameType;
    static Global<int> CurrentLevel;  // the stage that is played or chosen
    static Global<TOLLGATE_MODE> tollgateMode;
    static Global<bool> isInGame;          // a level is being played
    static Global<bool> isTry;             // with heroes on loan: nothing that happens to them is saved
    static Global<bool> showSkinDiscount;  // a skin was tried in it, and is offered afterwards
    static Global<bool> IsSweep, IsSuccessPanel, IsFailPanel;  // whose drops are shown
    static Global<bool> CanClick;

    bool isLowDevice = false;  // keeps fewer screens in memory
    bool isVIPVersion = false;
    bool SkipTorialStep = true;
    bool IsInfinite = false;  // for tests: guard mode plays its first mission on all days
    bool OpenBuy = true;      // else the top bar gives energy for nothing
    bool getVip = false;      // the server has told what the player has paid
    int gameVersion = 1, RealNameOpenCnt = 0, runModeMoneyAddCnt = 0;
    std::string uuid;

    // ---- What the device and the publisher say (ui_game_manager.cpp)
    static Global<bool> isCheckHeart, openKefuBtn;
    int CorrectTime = 0;          // 1: on developers' channels the server doesn't correct the time
    void ReadServerParameters();  // server_parameters.cpp
    bool AllowLog = false, AllowLogWarning = false, AllowLogError = false;  // taken over by MDebug at the start
    bool AllowTestButton = false;    // screens show their test buttons; the device's clock serves for the server's
    ObjectRef SDK;                   // what plays the phone in the desktop editor
    static bool isSpecialChannel();  // the carriers' copies offer less
    static void ChangeGameQuality();
    static void ReadOldData();
    void ClearRunModeData();

    // ---- Parts of the screen that stay
    ObjectRef LoadingPanel, SceneLoadingPanel;
    ObjectRef ConsumeAndSetting;  // the bar with the currencies
    ObjectRef ReturnButton, FinalMask, dialogueParent;
    void OpenFinalMask(bool open);
    void SetReturnButton(bool value);

    // ---- The back key
    bool isCanReturn = true;  // else it does nothing
    float escapeTime = 0;     // until it is heard again
    void Return();

    // ---- Entering and leaving levels (levels.cpp)
    int saveCurrentLevel = -1;  // comes back when the level is left
    std::shared_ptr<SceneLoad> async;
    void EnterLevel(const std::string& LevelName, GameType type, bool recordPanel = true);
    void EnterSpecialLevel(int Level, const Rows<HeroData>& roleList, GameType type);
    void EnterChallengeTowerLevel(int Level, const Rows<HeroData>& roleList, GameType type);
    void EnterSkillShow(const HeroData& role, PanelName pn = PanelName::Null);
    void EnterSceondScene(const std::string& LevelName);
    void ExitLevel(bool ToMianPanel, DoSthExitComplete sth = {}, PanelName JumpToPanel = PanelName::Null);
    void OpenSuccessPanel(GameType type);
    void OpenFailPanel(GameType type);
    Routine ToCover(Action<> action = {});
    void SetCover_MainMask(bool active);
    void PlayDialougue(int Before, Action<> DiaOver = {});
    void SendDeathLog(bool Pass, int coins = -1);
    Rows<SkillData> GetWorldBossHelpSkill();

    // ---- Granting goods (goods_grants.cpp). One way for all ids, and for all that gives something:
    //          auto goods = UIGameManager::Instance()->AddAllData(6003, 1, OUTPUTTYPE::邮件);
    //          UIGameManager::Instance()->SetGetWindowUI(goods);
    // It gives back what the reward window shows. Heroes come with `Num` as their level, and aren't in it.
    std::vector<GoodsInfo> AddAllData(GoodsId ID, int Num, OUTPUTTYPE type = OUTPUTTYPE::不发送, int Quality = 1,
                                      bool checkEqu = true);
    void AddAllData(const std::vector<GoodsInfo>& goods);  // and shows them
    // The same for things that exist already: heroes, items, gear, cards, gift boxes. Instead of a hero who is there
    // already the player gets his fragments.
    template <class T>
    std::vector<GoodsInfo> GetGoodsInfoList(const Rows<T>& Other, const std::vector<int>& OtherNum = {});
    bool OpenGiftBox(const Shared<GiftData>& gift);  // one that the player holds; gives and shows what comes out
    // The reward window only shows.
    void SetGetWindowUI(const std::vector<GoodsInfo>& goods, Action<> onClose = {});
    void SetGetWindowUI(const std::vector<int>& Items, const std::vector<int>& Num,
                        const std::vector<int>& Quality = {}, Action<> onClose = {});
    void SetGetWindowUI(GoodsId ItemsId, int Num, int Quality = 0, Action<> onClose = {});
    void SetPlayData(int ExpData, bool send);  // experience, and the levels that it brings

    // ---- What stages drop (goods_drops.cpp). After a fight (IsSweep) the drops are rolled into NewDropList and given,
    // before it the cells show what there may be. The victory panel asks twice: first for the goods alone, then to
    // show.
    void UpdateDropThing(const std::vector<Ref<PrizeUI>>& PirzeUIList, const MapData& Map, int& DataCount,
                         std::vector<MapDropThings>& NewDropList, bool IsJustAddData, bool& IsGetNewEqu);
    void ReSetDropListUI(bool IsFailPanel, const std::vector<Ref<PrizeUI>>& cells);
    static std::vector<MapDropThings> AddCheckpointItme(std::vector<MapDropThings> SurfaceDropList,
                                                        const std::vector<GoodsInfo>& GameDropList);
    static std::vector<SparkDropItem> GetSparkDropItem(const SparkLevel& data);  // rolls them

    // ---- The fight team (fight_team.cpp)
    std::vector<int> ToPlayRoleID{-1, -1, -1};       // -1 is an empty place
    Rows<HeroData> ToPlayRole{3};                    // the same as heroes: the roster's own records
    Rows<HeroData> MulToPlayRole;                    // the team of the 3v3 fights
    std::vector<int> DemoRoleID{-1, -1, -1};         // a new player's team
    static Global<std::map<int, int>> lastPowerDic;  // each hero's power, as the player has seen it last
    Rows<HeroData> ReadToPlayList();
    void ReadTeam();  // when the heroes have been read
    void ChangeToPlayList(int pos, Shared<HeroData> role, bool showPower);
    void SaveToPlayList(const std::vector<int>& playList);
    bool HasFullTeam() const;  // tells the player if it isn't
    int GetTotalPower() const;
    int GetMaxTotalPower() const { return GetTotalPower(); }
    void ShowPower(const Shared<HeroData>& role = {});  // tells the player if the hero, or the team, grew stronger

    // ---- Names and pictures (lookups.cpp)
    static Global<std::map<std::string, Sprite>> spriteDic;
    static Sprite GetSprite(const std::string& key);            // always one: a stand-in for what is missing
    static Sprite GetSprite(int goodsID, bool remove = false);  // or without the last "_" part of its name
    static Sprite GetTile(int goodsID, int quality = 0);        // that goods lie on, in the colour of their rarity
    static void ClearSpriteDic() { spriteDic->clear(); }
    static Sprite RankLineBg(int key) { return GetSprite("rankline" + textOf(key)); }
    static Sprite headBoxSprite(int key) { return GetSprite("kuang" + textOf(key)); }
    static Sprite MultiRankSign(int key) { return GetSprite("cgz" + textOf(key)); }
    static Sprite RankSign(int key) { return GetSprite("ranksign" + textOf(key)); }
    static Sprite RankBox(int key) { return GetSprite("rankbox" + textOf(key)); }
    std::vector<Sprite> SpriteOfQuality;                   // frames, by quality
    std::vector<Sprite> _CardQualityIcon;                  // frames of cards, by quality - 1
    std::vector<Sprite> SpriteOfBackpackBox;               // cells: lit, chosen, plain, empty, a free place, marked
    std::vector<Sprite> Tags, Races;                       // of heroes, by AttackType and by Species
    std::vector<Sprite> SpriteOfAttackType;                // of skills
    std::vector<Sprite> _StarIcon;                         // lit, unlit
    std::vector<Sprite> _ConsumablesIcon;                  // diamonds, gold, honour, energy, experience
    void SetCardQuailty(Ref<Image> image, int cardStart);  // the frame of a card with so many stars
    void ShowPrisonStar(const std::vector<ObjectRef>& stars, int yellowStar);
    ObjectRef GetCardEffect(const std::string& cardIcon);               // what moves over a card; none if nothing does
    void SetCardEffect(ObjectRef parent, const std::string& cardIcon);  // in place of the one that is there
    ObjectRef GetRoleModel(const std::string& ModelName);               // to be copied, for example by SetModel
    ObjectRef GetDRoleModel(const std::string& ModelName);              // the same one, speaking
    ObjectRef GetSRoleModel(const std::string& ModelName);              // in a victor's pose

    static std::string GetItemsIcon(GoodsId item);
    static std::string GetItmeName(GoodsId item);
    static std::string GetRoleQuality(int Rarity);
    static std::string ShowSkillType(int skillType);
    static void SetKyvNameColor(const KyvexsData& device, Ref<Label> text);
    static constexpr std::array attributeColor{"", "#7FFF00", "#FF00FF", "#FFD700", "#FF4500"};  // by rank
    static constexpr std::array EquipPartAttribute{"攻击力",   "暴击强化", "生命值",   "物理防御",
                                                   "穿刺伤害", "冷却缩减", "能量防御", "闪避强化"};
    static constexpr std::array RaceName{"", "星甲人", "宇宙人", "怪兽"};

    // ---- Exceptions among heroes, skins and fragments (lookups.cpp)
    static constexpr std::array RoleDebrisOfQuality{0, 10, 30, 70, 150, 310, 630};  // for a hero who is there already
    static const std::vector<int> CANNT_USE_DEBRIS_ROLE;  // no vouchers and no universal fragments for these heroes
    static constexpr auto &cannotUseUniversalDebris = CANNT_USE_DEBRIS_ROLE,
                          &canntUseZhiShengQuan = CANNT_USE_DEBRIS_ROLE;
    static const std::vector<int> CANNT_CREAT_DEBRIS;                 // never drawn at random
    static const std::vector<int> CannotGetExp;                       // heroes who gain none in stages
    static std::vector<int> GetRoleSkinList(int roleId);              // the hero's own id first
    static int FindSkinPos(const HeroData& role, int curRoleSkinID);  // -1 if it isn't his
    static std::vector<int> GetSkinDiffentSkill(const std::vector<int>& roleSkillBox,
                                                const std::vector<int>& skinSkillBox);
    static int GetSkinMoney(const HeroData& skin);  // diamonds; -1: not for sale
    static bool IsSpecialSkin(int skinId);          // comes only from its own event
    static bool IsHaveSkinBouns(int roleId);

    template <class T>
    static bool IsListEmpty(const std::vector<T>& list) {
        return std::none_of(list.begin(), list.end(), [](auto& element) { return bool(element); });
    }
    template <class T>
    static bool IsListFull(const std::vector<T>& list) {
        return std::all_of(list.begin(), list.end(), [](auto& element) { return bool(element); });
    }

    // ---- Windows that open by themselves (popups.cpp)
    static Global<std::vector<int>> yetOpenPageId;              // web pages, once a run
    static Global<std::vector<std::vector<int>>> openDataList;  // page, kind of rule, threshold
    void IsOpenActivityWindow(int pageId);
    void GetAvtivityData();
    void OpenActivityPage(const std::string& url);  // the publisher asks for it
    void JudgeOpenNFuntion();
    bool OpenGiftPanel(PanelName panel);
    void ShowAdsSkinPanel();
    bool IsMonthCardDemo() const;
    bool HaveActivityHeadImage(int index) const;
    static void SaveActivityHeadImage(int index);

    // ---- Short ways to other managers
    void ToPlayTutorial(int id);
    void CreatTips(const std::string& tips);
    void OpenPopWindow(const std::string& content, Action<> sure, Action<> cancel = {});
    void OpenAchievementWindow(const std::string& content, int missionTag);

    // ---- Its life
    static Global<std::vector<PanelName>> prePanel;  // made ready early
    void LoadPrePanel();
    void ClearPrePanel();

    void onCreated() override;
    void onStarted() override;
    void onFrame() override;
    void onPause(bool paused) override;
    DESCRIBED

private:
    Routine readPlayer();
    void coverThen(Action<> action);
    void readSprites();
    static void CheckEqu(const Shared<EquipmentData>& newEqu);
    ObjectRef heroModel(const std::string& name, const std::string& ModelName, const char* state);
    void enterStage(int Level, GameType type);
    bool offerAfterWin();
};
