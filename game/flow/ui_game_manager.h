#pragma once
// The state of the game that all screens share: what is being played, with whom, and where the back key leads.
#include "engine/screen/sprites.h"
#include "game/core/player_data.h"
#include "game/core/table_reader.h"
#include "game/ui/single_mono.h"

ENUM(GameType, UI, Tutorial, SkillShow, Normal, PVP, Guard, Other, MultiPvp, DoubleBoss, Yunqihu, XuanchengjingChallenge, RunMode)

struct HeroData;

class UIGameManager : public SingleMono<UIGameManager> {
public:
    static inline Global<GameType> gameType = GameType::Normal;
    static inline Global<bool> isInGame;    // a level is being played
    static inline Global<TOLLGATE_MODE> tollgateMode;  // of the level
    static inline Global<bool> IsSweep;         // the results of a level are showing,
    static inline Global<bool> IsSuccessPanel;  // and it is the screen of a victory
    bool getVip = false;                    // the server has told what the player has paid

    bool AllowLog = false, AllowLogWarning = false, AllowLogError = false;  // taken over by MDebug at the start
    bool AllowTestButton = false;           // screens show their test buttons; the device's clock serves for the server's
    ObjectRef SDK;                          // what plays the phone in the desktop editor
    ObjectRef ConsumeAndSetting;            // the bar with the currencies
    bool isLowDevice = false;
    bool isCanReturn = true;                // else the back key does nothing
    float escapeTime = 0;                   // until the back key is heard again

    void Return();  // the back key

    // ---- The fight team (fight_team.cpp)
    std::vector<int> ToPlayRoleID{-1, -1, -1};  // -1 is an empty place
    Rows<HeroData> ToPlayRole{3};               // the same as heroes: the roster's own records
    Rows<HeroData> MulToPlayRole;               // the team of the 3v3 fights
    std::vector<int> DemoRoleID{-1, -1, -1};    // a new player's team
    static inline Global<bool> isTry;           // it is on loan for a trial battle: nothing that happens to heroes is saved
    static inline Global<std::map<int, int>> lastPowerDic;  // each hero's power, as the player has seen it last
    Rows<HeroData> ReadToPlayList();
    void ReadTeam();  // when the heroes have been read
    void ChangeToPlayList(int pos, Shared<HeroData> role, bool showPower);
    void SaveToPlayList(const std::vector<int>& playList);
    int GetTotalPower() const;
    int GetMaxTotalPower() const { return GetTotalPower(); }
    void ShowPower(const Shared<HeroData>& role = {});  // tells the player if the hero, or the team, grew stronger

    // ---- Names and pictures (lookups.cpp)
    std::vector<Sprite> SpriteOfQuality;   // frames, by quality
    std::vector<Sprite> _CardQualityIcon;  // frames of cards, by quality - 1
    static inline Global<std::map<std::string, Sprite>> spriteDic;
    static Sprite GetSprite(const std::string& key);          // always one: a stand-in for what is missing
    static Sprite GetSprite(int goodsID, bool remove = false);  // or without the last "_" part of its name
    static void ClearSpriteDic() { spriteDic->clear(); }
    static std::string GetItemsIcon(int goodsID);
    static std::string GetItmeName(int goodsID);

    void onCreated() override;
    void onStarted() override;
    void onFrame() override;
    DESCRIBE(UIGameManager, fields(AllowLog, AllowLogWarning, AllowLogError, AllowTestButton, DemoRoleID), optional(SDK))
};
