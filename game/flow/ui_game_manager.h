#pragma once
// The state of the game that all screens share: what is being played, with whom, and where the back key leads.
#include "game/core/player_data.h"
#include "game/ui/single_mono.h"

ENUM(GameType, UI, Tutorial, SkillShow, Normal, PVP, Guard, Other, MultiPvp, DoubleBoss, Yunqihu, XuanchengjingChallenge, RunMode)

class UIGameManager : public SingleMono<UIGameManager> {
public:
    static inline Global<GameType> gameType = GameType::Normal;
    static inline Global<bool> isInGame;    // a level is being played
    static inline Global<TOLLGATE_MODE> tollgateMode;  // of the level
    bool getVip = false;                    // the server has told what the player has paid

    bool AllowLog = false, AllowLogWarning = false, AllowLogError = false;  // taken over by MDebug at the start
    bool AllowTestButton = false;           // screens show their test buttons; the device's clock serves for the server's
    ObjectRef SDK;                          // what plays the phone in the desktop editor
    ObjectRef ConsumeAndSetting;            // the bar with the currencies
    std::vector<int> ToPlayRoleID{-1, -1, -1};  // the fight team; -1 is an empty place
    bool isLowDevice = false;
    bool isCanReturn = true;                // else the back key does nothing
    float escapeTime = 0;                   // until the back key is heard again

    int GetTotalPower() const { return 0; }  // of the fight team: there are no heroes yet
    void Return();  // the back key

    void onCreated() override;
    void onStarted() override;
    void onFrame() override;
    DESCRIBE(UIGameManager, fields(AllowLog, AllowLogWarning, AllowLogError, AllowTestButton), optional(SDK))
};
