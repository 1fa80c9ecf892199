/*
 * Shows where the fragments of a hero come from and turns enough of them into the hero. The first
 * window maps each source id of the fragment to a `Way`, which holds the text, the target and the
 * lock of one row; a press on a row goes through `go`, which hands stages to `BtnOfTrunToTollge`
 * and opens the page of other sources itself. The second window shows the price and makes the
 * call. Both read a static `role` that has to be set before they are shown, or else take the first
 * hero of the list.
 */
#include "game/heroes/hero_fragment_ways.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "engine/screen/layout.h"
#include "engine/screen/scroll.h"
#include "game/core/fragment_sources.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/goods_givers.h"
#include "game/flow/goods_sources.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/hero_break.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/month_cards.h"
#include "game/shop_events/shop_hub.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/tollgate_panel_manager.h"
#include "game/stages/w_sweep_manager.h"
#include "game/tasks/medal_data_manager.h"
#include "game/tasks/welfare_center.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/goods_cost.h"
#include "game/ui/screens.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<Shared<HeroData>> HerosDebrisPanelManager::role;
Global<Shared<HeroData>> CallHeroPanelManager::role;
DESCRIBE_TYPE(HerosDebrisPanelManager, fields(HeadImage, Name, Total, Describe, Ways), calls(BtnOfTrunToTollge))
DESCRIBE_TYPE(CallHeroPanelManager, fields(HeadImage, Name, Race, Consume), calls(BtnOfSure))

// ---- Where there are more -----------------------------------------------------------------------------------------

static PanelName modeOf(int stage) {
    using enum PanelName;
    // The first match wins and whatever matches nothing counts as the tower, so story stages have
    // to be sorted out before this is asked.
    if (FragmentSource::isPrison(stage)) return WPrisonPanel;
    if (FragmentSource::isBadgeEvent(stage)) return WelfareCenter_Window;
    if (stage == FragmentSource::kDarkBlade) return ZhengLuMainPanel;
    return FragmentSource::isWorldBoss(stage) ? BossSelectPanel : WPlasmaTowerPanel;
}

void HerosDebrisPanelManager::_OnPanelShown() {
    if (!role.get()) role = RoleDataManager::Instance()->RoleList.front();
    const HeroData& hero = *role.get();
    auto heroes = RoleDataManager::Instance();
    auto fragment = ItemDataManager::Instance()->getItemInfo(hero.DebrisID);
    const int held = heroes->getNumofDebris(hero);
    const bool hasAllStars = hero.isOwn && hero.Quality >= HeroData::kTopQuality;
    // A hero who isn't owned needs the fragments of his present quality, an owned one those of the
    // next: at quality 3 that is row 3 or row 4. With all stars there is no next row, and the
    // break sets the need.
    const int need = hasAllStars
                         ? HeroBreakManager::fragmentsFor(hero)
                         : RoleDataManager::getRoleQualityData(hero.isOwn ? hero.Quality + 1 : hero.Quality)->Need;
    // All stars alone aren't the end; the break must ask for nothing more either.
    const bool isComplete = hasAllStars && !need;
    HeadImage->showGoods(hero.DebrisID);
    Name->text = fragment->ItemName;
    Describe->text = fragment->Describe;
    Total->text = isComplete ? "已满星" : fillIn("需要:{0}/{1}", need, held);
    Total->colour = isComplete || held >= need ? Colour{.118f, .62f, .416f, 1} : Colour{.886f, .255f, .243f, 1};

    // `wayOf` reads `role`, so the hero has to be settled by now.
    ways = mapped(fragment->SceneID, wayOf);
    constexpr int kMostRows = 4;
    // At least one row, since none would make the height below negative by one gap. Six ways still
    // get the room of four.
    const float rows = float(std::clamp(int(ways.size()), 1, kMostRows));
    Ways->object()->setGrow({Ways->object()->grow().x, rows * (Ways->rowHeight + Ways->gap) - Ways->gap});
    settleLayout(*object());
    Ways->jumpTo(0);
    Ways->setRows(int(ways.size()), {this, &HerosDebrisPanelManager::fill});
}

// "": it is open
static std::string whenStageOpens(int stage, GoodsId fragments) {
    // This stage hangs on owning a certain hero, not on a screen that opens.
    if (stage == FragmentSource::kDarkBlade && !RoleDataManager::Instance()->IsOwnRole(HeroId::峥麓))
        return "请先解锁峥麓星甲人！";
    // A badge event is asked by its fragments, because all such events share one screen.
    return FragmentSource::isBadgeEvent(stage) ? GoodsSource::of(fragments).later : whenItOpens(modeOf(stage));
}

std::string whenItGives(int source, GoodsId fragments) {
    if (source == FragmentSource::kValuePacks) return GoodsGiver::whenIn(GiverTurn::ValuePacks, fragments);
    if (source == FragmentSource::kMedal && !MedalDataManager::Instance()->MedalActivityInTime)
        return "星甲勋章当前未开启!";
    // Only the month card counts points; for other sources 0 stands for open. With 30 points to go
    // the text names 30, with none it is empty.
    const int points = source == FragmentSource::kMonthCard ? MonthCardSystem::missing(1) : 0;
    return points ? fillIn("再攒{0}点至尊值就能开通", points) : "";
}

// A stage, or what stands for another source.
HerosDebrisPanelManager::Way HerosDebrisPanelManager::wayOf(int source) {
    using enum PanelName;
    // Built once and shared by all calls. The own journey has no page, so its row never shows the
    // Go button.
    static const std::map<int, Way> others{
        {FragmentSource::kMonthCard, {"月卡", "月卡每天都会送来碎片", tabOf<GiftCenterWindow>(GIFT_ENUM::月卡)}},
        {FragmentSource::kOwnJourney, {"专属旅程", "走完这段旅程，就会加入"}},
        {FragmentSource::kValuePacks, {"超值礼包", "商店里的礼包装着碎片", tabOf<WShopManager>(WShopManager::Packs)}},
        {FragmentSource::kMedal,
         {"星甲勋章", "勋章的奖励里有碎片", tabOf<WelfareCenterWindow>(WELFARE_ENUM::星甲勋章)}},
        {FragmentSource::kStarShop, {"星空商店", "用星穹之源兑换", tabOf<WShopManager>(WShopManager::StarShop)}},
        {FragmentSource::kSevenDays, {"七日目标", "完成七日目标就能得到", {SevenDayPanel}}},
    };
    if (auto other = others.find(source); other != others.end()) {
        // A copy, because lock and reason depend on the hero and the moment and mustn't stay in
        // the table.
        Way way = other->second;
        const std::string later = whenItGives(source, role->DebrisID);
        way.isLocked = !later.empty();
        if (way.isLocked) way.text = later;
        return way;
    }
    auto stage = MapDataManager::getMapData(source);
    // Without map data the row has no texts but keeps its stage, so it can still be pressed.
    if (!stage) return {.stage = source};
    // Stages up to the player's own are open: at scene 12, stage 12 is open and 13 is locked.
    if (FragmentSource::isStory(source))
        return {.name = "关卡" + stage->MapChapter,
                .text = stage->MapName,
                .stage = source,
                .isLocked = source > PlayerDataManager::Instance()->Player.Scene};
    // One string decides both: empty leaves the stage open under its map name, anything else locks
    // the row and is shown as the reason.
    const std::string closed = whenStageOpens(source, role->DebrisID);
    return {.name = screenTitle(modeOf(source)),
            .text = closed.empty() ? stage->MapName : closed,
            .stage = source,
            .isLocked = !closed.empty()};
}

void HerosDebrisPanelManager::fill(int index, ObjectRef row) {
    const Way& way = ways.at(size_t(index));
    row->below("Title")->get<Label>()->text = way.name;
    row->below("Text")->get<Label>()->text = way.text;
    row->below("Lock")->setActive(way.isLocked);
    auto button = row->below("Go");
    // Go appears only where there is somewhere to go, either a stage or a page.
    button->setActive(!way.isLocked && (way.stage || way.page.screen != PanelName::Null));
    // The whole row can be pressed, even a locked one, which then tells its reason. The way is
    // captured by value and so doesn't depend on `ways` being left as it is.
    row->get<Button>()->click.only(this, [this, way] { go(way); });
}

void HerosDebrisPanelManager::go(const Way& way) {
    // Stages go first, locked or not, because `BtnOfTrunToTollge` has its own checks and answers.
    if (way.stage) return BtnOfTrunToTollge(way.stage);
    if (way.isLocked) return sayTip(way.text);
    HidePanelSelf();
    if (way.page.screen != PanelName::Null) ShowPanel(way.page.choose());
}

void HerosDebrisPanelManager::BtnOfTrunToTollge(int stage) {
    using enum PanelName;
    // The hero's window is hidden along with this one before the jump.
    auto leave = [this](PanelName screen) {
        HidePanelSelf();
        HidePanel(HerosAdvance_Window);
        InterfaceJump(screen);
    };
    auto ready = [&](int kind) {
        WSweepManager::OnShow(kind);
        leave(WSweepPanel);
    };
    if (stage == FragmentSource::kDarkBlade) {
        // Asked again, since locked rows lead here as well.
        const std::string closed = whenStageOpens(stage, role->DebrisID);
        return closed.empty() ? ready(WSweepManager::DarkBlade) : sayTip(closed);
    }
    if (FragmentSource::isStory(stage)) {
        if (stage > PlayerDataManager::Instance()->Player.Scene)
            return sayTip("关卡未开启！" + TollgatePanelManager::whatOpens(stage));
        // Level and mode are set before the sweep window is opened for them.
        CurrentPlay::CurrentLevel = stage;
        CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
        return ready(WSweepManager::Story);
    }
    if (modeOf(stage) != WelfareCenter_Window) return leave(modeOf(stage));
    // Looked up at the press, so it goes by whether the event runs now, not by what the row said
    // when it was drawn.
    const GoodsSource event = GoodsSource::of(role->DebrisID);
    if (event.screen == Null) return sayTip("活动还没有开始！");
    leave(event.choose());
}

// ---- The call -----------------------------------------------------------------------------------------------------

void CallHeroPanelManager::_OnPanelShown() {
    if (!role.get()) role = RoleDataManager::Instance()->RoleList.front();
    const HeroData& hero = *role.get();
    HeadImage->showHero(hero);
    Name->text = hero.RoleName;
    Race->text = Lookups::RaceName.at(size_t(hero.Species));
    Consume->ask(hero.DebrisID, RoleDataManager::getRoleQualityData(hero)->Need);
}

void CallHeroPanelManager::BtnOfSure() {
    auto hero = role.get();
    RoleDataManager::Instance()->RoleCompound(*hero);
    // The call reports nothing back; whether the hero is owned now tells if it worked. If not, the
    // window stays open.
    if (!hero->isOwn) return;
    HidePanelSelf();
    GetHeroWindowManager::Welcome(hero, PanelName::TeamPanel);
}
