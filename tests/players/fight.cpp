#include "tests/players/fight.h"

#include "engine/app/script.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/stages/dialogue_system.h"
#include "tests/careful_hand.h"
#include "tests/players/play.h"

bool pressAway() {  // a question first: it lies over all others
    for (const char* way :
         {"GameWindow/Frame/Row/Left", "MonthCardDemoPanel/Own", "MonthCardGift_Window/Close", "VipTwo_Window/Close",
          "SelectModel_Window/Stick", "AchievementWindow/Fine", "ReceiveReward_Window/Close", "GetHero/Exit",
          "CompleteAdvance/Exit", "SummonShow/Exit", "SummonShow/Sky", "ZhengluGift_Window/btnBuy",
          "ImprovePower_Window/Close", "AchievementPanel/PopLayer/Sure"})
        if (tap(way)) return true;
    return false;
}

static float healthOfTeam() {
    float left = 0, whole = 0;
    for (auto& hero : PlayerManager::Instance->roleList) {
        left += std::max(0.f, hero->roleInfo->CurHp);
        whole += hero->roleInfo->HP;
    }
    return whole > 0 ? left / whole : 0;
}

// The defeat offers to stand up again for some diamonds. Whoever doesn't save them takes it once among lesser foes, and
// before a boss whom he has hurt so much since he last stood up that two more lives will do.
class SecondLives {
public:
    bool take(PlayedGame& play) {
        float left = 0;
        for (auto& foe : LevelManger::Instance()->LevelEnemys)
            if (foe->isBoss()) left = std::max(left, foe->roleInfo->CurHp / foe->roleInfo->HP);
        if (left > 0 ? (boss - left) * 2 < left : std::exchange(hasStoodUp, true)) return false;
        if (left > 0) boss = left;
        if (!tap("NormalFailPanel/Revive")) return false;
        play.frames(3, .1f);
        if (tap("GameWindow/Frame/Row/Right")) play.frames(3, .1f);  // he is given some when he has too few, once
        return !findShown("NormalFailPanel");
    }

private:
    float boss = 1;  // what was left of him
    bool hasStoodUp = false;
};

FightEnd fightToTheEnd(PlayedGame& play, bool byHand, bool saves) {
    constexpr float kFrame = 1 / 30.f;
    constexpr int kMostFrames = 20000, kPatience = 900;  // it may not have begun at all
    FightEnd end;
    CarefulHand hand;
    SecondLives more;
    for (int i = 0; i < kMostFrames && (end.seconds > 0 || i < kPatience); i++) {
        play.frames(1, kFrame);
        end.isWon = findShown("SuccessPanel") || findShown("PoliceSuccessPanel");
        if (end.isWon || (findShown("NormalFailPanel") && (saves || !more.take(play)))) break;
        if (DialogueSystem::isPlayingDialogue) DialogueSystem::Instance->BtnOfNextDialoge();
        if (i % 15 == 0) pressAway();
        if (byHand && i % 15 == 0 && GameManager::Instance()->gamestate == GameState::Pause)
            pressKey("j");  // a boss has come
        auto fighters = PlayerManager::Instance.get();
        if (!fighters || GameManager::Instance()->gamestate != GameState::GameRun) continue;
        if (byHand) hand.play();
        else if (!PlayerManager::isAutomod) fighters->ChangeAutoMod(true);
        end.seconds += kFrame;
        end.health = healthOfTeam();
        end.found = Play::now->found;
        end.bossGold = Play::now->bossGold;
    }
    return end;
}

void leaveFight(PlayedGame& play) {
    for (int i = 0; i < 200 && !PlayedGame::isInHub(); i++) {
        if (DialogueSystem::isPlayingDialogue) DialogueSystem::Instance->BtnOfNextDialoge();
        if (!pressAway() && !tap("BtnExit_UI") && !tap("NormalFailPanel/Leave")) tap("PoliceSuccessPanel/Leave");
        play.frames(10, .1f);
    }
}
