#pragma once
// The state of the game that all screens share, and what they all ask for. Each topic is a class of its own, with a
// header and a source: include that one, and UIGameManager only for what stands here. Static operations are reached as
// `Lookups::GetSprite(...)`, all others as `FightTeam::Instance()->ShowPower()`.
#include "engine/core/component.h"
#include "game/core/single_mono.h"
#include "game/flow/current_play.h"
#include "game/flow/game_options.h"
#include "game/flow/goods_drops.h"
#include "game/flow/levels.h"
#include "game/flow/models.h"
#include "game/flow/popups.h"
#include "game/flow/screen_parts.h"
#include "game/flow/server_parameters.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_exceptions.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"

enum class PanelName : int;

class UIGameManager : public SingleMono<UIGameManager>,
                      public CurrentPlay,
                      public FightTeam,
                      public GameOptions,
                      public GoodsDrops,
                      public GoodsGrants,
                      public HeroExceptions,
                      public Levels,
                      public Lookups,
                      public Models,
                      public Popups,
                      public ScreenParts,
                      public ServerParameters {
public:
    static Ref<UIGameManager> Instance();  // it stands in the root of all screens, content/templates/UI.xml

    std::string uuid;
    static void ReadOldData();
    void ClearRunModeData();

    // ---- Short ways to other managers
    void ToPlayTutorial(int id);
    void CheckAchievement();  // tells the player of those that he has reached
    void CreatTips(const std::string& tips);
    void OpenPopWindow(const std::string& content, Action<> sure, Action<> cancel = {});
    void OpenAchievementWindow(const std::string& content, int missionTag);

    template <class T>
    static bool IsListEmpty(const std::vector<T>& list) {
        return std::none_of(list.begin(), list.end(), [](auto& element) { return bool(element); });
    }
    template <class T>
    static bool IsListFull(const std::vector<T>& list) {
        return std::all_of(list.begin(), list.end(), [](auto& element) { return bool(element); });
    }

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
};
