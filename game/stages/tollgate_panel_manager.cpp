// The choice of a stage. Whoever is in the team goes there.
#include <filesystem>

#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "game/core/data_manager.h"
#include "game/flow/fight_team.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/map_data.h"
#include "game/ui/base_panel.h"
#include "game/ui/tips_window.h"

class TollgatePanelManager : public AnyPanel {
    ObjectRef Stages;  // its first child is the pattern

    void _OnPanelCreated() override {
        ObjectRef pattern = Stages->child(0);
        for (auto& stage : DataManager::Instance()->MapDatas) {
            constexpr int kLastOfStory = 99;
            if (stage->MapID > kLastOfStory ||
                !std::filesystem::exists(contentPath("scenes/" + stage->Scene1 + ".xml")))
                continue;
            ObjectRef card = copyOf(pattern, {.parent = Stages, .name = "Stage" + textOf(stage->MapID)});
            card->below("Number")->get<Label>()->text = textOf(stage->MapID);
            card->below("Name")->get<Label>()->text = stage->MapName;
            card->below("Story")->get<Label>()->text = stage->MapDescribe;
            card->below("Boss")->setActive(stage->Scene1.ends_with("Boss") || stage->Scene2.ends_with("Boss"));
            card->get<Button>()->click.add(this, [id = stage->MapID] { enter(id); });
            card->show();
        }
    }
    static void enter(int stage) {
        Rows<HeroData> team;
        for (int id : FightTeam::Instance()->ToPlayRoleID)
            if (auto hero = id > 0 ? RoleDataManager::Instance()->FindRoleInRolelist(id) : nullptr)
                team.push_back(hero);
        if (team.empty()) return TipsWindow::Instance()->CreatTips("请先选择出战的英雄");
        CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
        Levels::Instance()->EnterChallengeTowerLevel(stage, team, GameType::Normal);
    }
    DESCRIBE(TollgatePanelManager, fields(Stages))
};
