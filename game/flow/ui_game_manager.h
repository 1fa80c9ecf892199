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
    std::vector<int> ToPlayRoleID{-1, -1, -1};  // the fight team; -1 is an empty place
    Rows<HeroData> ToPlayRole{3};               // the same as heroes
    bool isLowDevice = false;
    bool isCanReturn = true;                // else the back key does nothing
    float escapeTime = 0;                   // until the back key is heard again

    int GetTotalPower() const { return 0; }  // of the fight team: there are no heroes yet
    void Return();  // the back key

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
    DESCRIBE(UIGameManager, fields(AllowLog, AllowLogWarning, AllowLogError, AllowTestButton), optional(SDK))
};
