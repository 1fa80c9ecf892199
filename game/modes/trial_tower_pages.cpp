/*
 * Shows the climb kept by SparkDataManager and leads the player from the choice of a tower into a
 * fight. SparkSelectPanel opens SparkLevelPanel, which makes a cell for each level of the current
 * layer and moves the camera in the shaft as its path scrolls. Opening a level's window stores it
 * as the current level, and SparkReadyPanel reads it from there, lets the player fill a team of
 * three and hands both to Levels. When a week begins, the level page is drawn again and the ready
 * page is left.
 */
#include "game/modes/trial_tower_pages.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/scroll.h"
#include "engine/world/camera.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_drops.h"
#include "game/flow/levels.h"
#include "game/flow/scene_3d_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/modes/spark_data.h"
#include "game/modes/trial_tower.h"
#include "game/pvp/multi_hero_cell.h"
#include "game/stages/team_hall.h"
#include "game/ui/button_effects.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

// The members named in these lists are not assigned in the code below. Those that it fills itself,
// such as cells, sparkLevel and heroTeam, are left out.
DESCRIBE_TYPE(Spark3DManager, fields(Eye, Ledges, lowest, highest))
DESCRIBE_TYPE(SparkCell, fields(colours, state, mark, levelName, title, Needs))
DESCRIBE_TYPE(SparkLevelPanel,
              fields(Path, Cell, allLevelPassUI, enterObj, LevelNeeds, lastTime, curLevel, LevelName, needHeroText,
                     tipsText, gift, views),
              calls(BtnOfEnterReady, Return))
DESCRIBE_TYPE(SparkReadyPanel, fields(Hall, herolist, teamPower, LevelName, needHeroText, Start),
              calls(BtnOfStartFighting))
DESCRIBE_TYPE(SparkSelectPanel, fields(Layer), calls(BtnOfSelectMenu))

static Ref<SparkDataManager> tower() { return SparkDataManager::Instance(); }

// Pictures of the heroes whom a level wants: first how they fight, then where they come from.
static void showNeeds(ObjectRef row, const SparkLevel& level) {
    // The numbers in the level's lists are indexes into the pictures, and a leading 0 means no
    // demand, just as when SparkDataManager::suits checks a hero.
    auto lookups = Lookups::Instance();
    std::vector<Sprite> needs;
    auto add = [&](const std::vector<int>& wanted, const std::vector<Sprite>& pictures) {
        if (!wanted.empty() && wanted[0])
            for (int one : wanted) needs.push_back(pictures.at(size_t(one)));
    };
    add(level.AtkTypeNeed, lookups->Tags);
    add(level.RaceNeed, lookups->Races);
    if (needs.empty()) needs.push_back(Lookups::GetSprite("heroAny"));  // everybody may come
    auto places = row->children();
    // The row has a fixed number of places. With two needs and three places the third is hidden,
    // and needs beyond the last place aren't shown.
    for (size_t i = 0; i < places.size(); i++) {
        places[i]->setActive(i < needs.size());
        if (i < needs.size()) places[i]->get<Image>()->sprite = needs[i];
    }
}

// ---- The shaft ----------------------------------------------------------------------------------------------------

Global<Ref<Spark3DManager>> Spark3DManager::instance;

// Points count from 1 and ways from 0, so point 3, way 1 is the second child of Ledges[2].
ObjectRef Spark3DManager::slotOf(int point, int way) const { return Ledges.at(size_t(point - 1))->child(size_t(way)); }
// With lowest 2 and highest 10, a height of .25 puts the eye at 4. The height isn't limited here;
// onFrame does that before it calls.
void Spark3DManager::ChangePos(float height) {
    Vec3 at = Eye->position();
    at.y = lowest + (highest - lowest) * height;
    Eye->setPosition(at);
}

void SparkCell::SetData(const SparkLevel& level) {
    const bool isPassed = tower()->IsPass(level);
    // Compares the place alone, which is enough because Refresh makes cells for the current layer
    // only.
    const bool isHere = !isPassed && level.Point == tower()->CurrentLevelPoint();
    levelName->text = level.LevelName;
    // The order matters: a boss keeps his crown even when it is his turn, and loses it to the tick
    // once he is beaten.
    mark->sprite = Lookups::GetSprite(isPassed ? "tick" : level.Boss ? "crown" : isHere ? "fire" : "lock");
    state->fill = {colours.at(isPassed ? 0 : isHere ? 1 : 2)};
    title->setActive(isHere);
    Needs->setActive(!isPassed);
    showNeeds(Needs, level);
}

void SparkLevelPanel::_OnPanelShown() {
    // The scene is entered before Refresh, which asks Spark3DManager for the slots that the cells
    // follow.
    if (auto places = Scene3DManager::Enter()) places->StartSpark3D();
    listen(TimeDataManager::ClearDataEveryWeek, &SparkLevelPanel::Refresh);
    Refresh();
}
void SparkLevelPanel::_OnPanelHidden() {
    if (auto places = Scene3DManager::Instance()) places->EndSpark3D();
}

void SparkLevelPanel::Refresh() {
    static constexpr std::array seen{0.f, 0.f, .25f, .5f, .75f, 1.f, 1.f};  // where the eye is, by the player's place
    for (auto& cell : cells) cell->destroy();
    cells.clear();
    int point = 0, way = 0;
    for (auto& level : SparkDataManager::GetSparkLevelList(tower()->CurrentLayer())) {
        // exchange stores the new place and gives back the one before. Places 1, 2, 2, 3 thus get
        // the ways 0, 0, 1, 0, and the 0 at the start matches no real place.
        way = std::exchange(point, level->Point) == level->Point ? way + 1 : 0;
        ObjectRef cell = copyOf(Cell, {.parent = Path->Content, .name = "Level" + textOf(level->LevelId)});
        if (auto place = Spark3DManager::Instance()) cell->get<Follow>()->target = place->slotOf(point, way);
        cell->get<SparkCell>()->SetData(*level);
        // The Shared is copied into the handler, since the list that the loop runs over is gone
        // once the loop ends.
        cell->get<Button>()->click.add(this, [this, level] { EventClick(*level); });
        cell->show();
        cells.push_back(cell);
    }
    // The path's position runs the other way from the eye: at place 2 it is set to .75, and
    // onFrame turns that into a height of .25. Place 6, the top, looks at the same spot as place
    // 5.
    Path->setPosition({0, 1 - seen.at(size_t(tower()->CurrentLevelPoint()))});
    // Makes keepHeight take the new position on the next frame instead of putting back an older
    // one.
    seenHigh = 0;
    allLevelPassUI->setActive(tower()->isAtTheTop());
    // The open window may belong to a level that can't be played any more.
    enterObj->hide();
    curLevel->text = fillIn("第{0}层", tower()->CurrentLayer());
    if (auto layer = SparkDataManager::GetSparkData(tower()->CurrentLayer()))
        gift->showGoods(layer->LevelGift, layer->GiftNum);
}

// The path stands for the tower's height: in a window of another shape one still looks at the same ledge.
void SparkLevelPanel::keepHeight() {
    // The position is noted on each frame. When the height differs from the last frame's, the
    // position noted then is put back before the new height is stored.
    const float high = Path->object()->size().y;
    if (seenHigh > 0 && high != seenHigh) Path->setPosition(seenAt);
    seenHigh = high;
    seenAt = Path->position();
}

void SparkLevelPanel::onFrame() {
    // Comes first, so that the eye follows the position already put right.
    keepHeight();
    if (auto place = Spark3DManager::Instance()) place->ChangePos(1 - clamp01(Path->position().y));
    const int day = TimeDataManager::GetNowTime(TimeData::DayOfWeek);
    const TimeSpan today = TimeDataManager::TodayEndTime() - TimeDataManager::NowTime();
    // The week ends with day 0, for which no days are written. On day 3 with five hours left today
    // the text begins with 4日5时, and hours are left out when they are 0.
    std::string left = day ? textOf(7 - day) + "日" : "";
    if (today.hours()) left += textOf(today.hours()) + "时";
    lastTime->text = fillIn("重置剩余时间：{0}{1}分{2}秒", left, today.minutes(), today.seconds());
}

void SparkLevelPanel::EventClick(const SparkLevel& level) {
    if (tower()->IsPass(level)) return sayTip("已通关当前关卡");
    // Compares places, so both levels of a place that offers two can be opened.
    if (level.Point != tower()->CurrentLevelPoint()) return sayTip("当前关卡不可挑战，请通关上一个关卡");
    RefreshEnterWindow(level);
    enterObj->show();
}

void SparkLevelPanel::RefreshEnterWindow(const SparkLevel& level) {
    LevelName->text = level.LevelName;
    needHeroText->text = level.ElementInfo;
    tipsText->text = level.LevelInfo;
    showNeeds(LevelNeeds, level);
    const auto drops = GoodsDrops::GetSparkDropItem(level);
    for (size_t i = 0; i < views.size(); i++) {
        views[i]->object()->setActive(i < drops.size());
        if (i >= drops.size()) continue;
        views[i]->showGoods(drops[i].RewardId, drops[i].Num);
        views[i]->markNew(drops[i].isFirst);
    }
    // Opening the window is already the choice. BtnOfEnterReady passes no level on, and
    // SparkReadyPanel asks the tower for the current one.
    tower()->choose(level);
}

void SparkLevelPanel::BtnOfEnterReady() { ShowPanel(PanelName::SparkReadyPanel); }
void SparkLevelPanel::BtnOfTestAutoPass() {
    tower()->SetPassLevel(tower()->CurrentLevelId());
    // The developers' page calls this without the panel too, so it is drawn again only if it
    // exists and is shown.
    if (auto page = Instance(); page && page->object()->shown()) page->Refresh();
}
void SparkLevelPanel::Return() {
    // The first press closes the level's window, the next one leaves the page.
    if (enterObj->active()) enterObj->hide();
    else goBack();
}

// ---- Who goes -----------------------------------------------------------------------------------------------------

void SparkReadyPanel::leave() {
    // The level chosen here belongs to the climb that has just ended.
    sayTip("新的一周，从头爬起！");
    leaveFor(PanelName::SparkLevelPanel);
}

void SparkReadyPanel::_OnPanelShown() {
    listen(TimeDataManager::ClearDataEveryWeek, &SparkReadyPanel::leave);
    sparkLevel = SparkDataManager::GetSparkLevel(tower()->CurrentLevelId());
    // There is no level to prepare for when the player is at the top.
    if (!sparkLevel) return ShowPanel(PanelName::SparkLevelPanel);
    LevelName->text = sparkLevel->LevelName;
    needHeroText->text = sparkLevel->ElementInfo;
    // Comes after sparkLevel is set, which the sorting reads, and before the team is checked
    // against ownList.
    GetDataList();
    Hall->open();
    // heroTeam outlives a visit to this page, so whoever doesn't suit the new level or has become
    // tired since is taken out.
    for (auto& hero : heroTeam)
        if (hero &&
            (!contains(ownList, hero) || !SparkDataManager::suits(*hero, *sparkLevel) || !tower()->usesLeft(*hero)))
            hero = nullptr;
    herolist->show(ownList, [this](int i, MultiHeroCell& cell) { drawHero(i, cell); },
                   {this, &SparkReadyPanel::ClickHeroEvent});
    UpdateHeroTeamView();
}

// Who suits the level and can still fight, then who is tired, then who doesn't suit. The youngest don't come along.
void SparkReadyPanel::GetDataList() {
    ownList = filtered(RoleDataManager::Instance()->RoleList,
                       [](auto& hero) { return hero->isOwn && hero->Level >= SparkDataManager::kLeastHeroLevel; });
    // The key is 0 for those who can go, 1 for the tired and 2 for those who don't suit. The sort
    // is stable, so within a group the order of RoleList stays.
    std::ranges::stable_sort(ownList, {}, [&](auto& hero) {
        return !SparkDataManager::suits(*hero, *sparkLevel) ? 2 : !tower()->usesLeft(*hero);
    });
}

void SparkReadyPanel::drawHero(int place, MultiHeroCell& cell) {
    const HeroData& hero = *ownList.at(size_t(place));
    cell.SetData(hero, MultiHeroData(hero.RoleID, 100, tower()->usesLeft(hero)), SparkDataManager::kFightsAWeek);
    if (!SparkDataManager::suits(hero, *sparkLevel)) cell.SetMask(true);
    cell.SetSelect(contains(heroTeam, ownList[size_t(place)]));
}

void SparkReadyPanel::ClickHeroEvent(int place) {
    auto hero = ownList.at(size_t(place));
    if (!SparkDataManager::suits(*hero, *sparkLevel)) return sayTip("这一关要别的类型，换一位吧");
    if (!tower()->usesLeft(*hero)) return sayTip("这位英雄爬累了，下周再来");
    auto there = std::ranges::find(heroTeam, hero);
    // A second click takes the hero out again and leaves his place empty for the next one. When
    // all three places are taken, a further hero changes nothing.
    if (there != heroTeam.end()) *there = nullptr;
    else if (auto free = std::ranges::find(heroTeam, nullptr); free != heroTeam.end()) *free = hero;
    herolist->refresh();
    UpdateHeroTeamView();
}

void SparkReadyPanel::UpdateHeroTeamView() {
    Hall->show(heroTeam);
    int power = 0;
    for (auto& hero : heroTeam) power += hero ? hero->CurrentPower() : 0;
    teamPower->text = withCommas(power);
    // The team has three fixed places, so one that is null means that somebody is still to be
    // chosen.
    showReady(Start, !contains(heroTeam, nullptr));
}

void SparkReadyPanel::BtnOfStartFighting() {
    // Asked again here, so that a press with a gap in the team starts no fight.
    if (contains(heroTeam, nullptr)) return sayTip("至少选择三人才可开始战斗");
    Levels::Instance()->enter(
        {.kind = FROMTYPE::火花试炼, .stage = sparkLevel->MapId, .team = heroTeam, .home = PanelName::SparkLevelPanel});
}

// ---- Which tower --------------------------------------------------------------------------------------------------

void SparkSelectPanel::_OnPanelShown() {
    Layer->text = tower()->isAtTheTop() ? "这周已经登顶" : fillIn("第{0}层", tower()->CurrentLayer());
}
void SparkSelectPanel::BtnOfSelectMenu(int id) {
    // Menu 0 is the trial tower, and other ids lead to the plasma towers.
    ShowPanel(id == 0 ? PanelName::SparkLevelPanel : PanelName::WPlasmaTowerPanel);
}
