/*
 * Runs the summoning gate: its cards, its buttons and what follows a summon. A press reaches
 * BtnOfGalaxyCall, which lets AllChectManager::Summon pay and hand out the goods, then passes the
 * result to SummonShow, or opens the window that sells stones if nothing came. When the show ends,
 * welcome looks for a hero who has just become callable. The cards store neither stones nor free
 * calls: GateCard::refresh asks AllChectManager and ItemsManager anew each time.
 */
#include "game/shop_events/summon_page.h"

#include "engine/base/text.h"
#include "engine/core/tween.h"
#include "game/ads_mail/film_gifts.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/flow/main_panel.h"
#include "game/heroes/hero_fragment_ways.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/preview_window.h"
#include "game/sdk/qchannel_id.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/stone_windows.h"
#include "game/shop_events/summon_show.h"
#include "game/shop_events/summons.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/next_step.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(GateCard, fields(box, Front, Back, Free, Single, Tenfold, Held, FreeTime, freeColdDown, Best, Prizes))
DESCRIBE_TYPE(SummonPage, fields(chectsBox, remainTimesText, Teach),
              calls(BtnOfGalaxyCall, BtnOfPreview, BtnOfTeach, ClickChect))

static bool isSummoned(GoodsId goods) {
    using enum AllChectManager::Box;
    // Boxes of both stones count, single and tenfold, so goods from any of them lead to the
    // Summons tab.
    return GiftDataManager::Instance()->isInAny({One, Ten, ShiningOne, ShiningTen}, goods);
}
static const GoodsGiver summons(GiverTurn::Draws,
                                {.page = tabOf<WShopManager>(WShopManager::Summons), .gives = isSummoned});

// ---- A card -------------------------------------------------------------------------------------------------------

void GateCard::onEnabled() {
    turn(false);
    // box has to be One or ShiningOne, because box + 1 is taken as the tenfold summon of the same
    // stone. For 4011 the prices are 1 and, from 4012, 10 of the same stone.
    Single->ask(AllChectManager::stoneOf(box), AllChectManager::stonesFor(box));
    Tenfold->ask(AllChectManager::stoneOf(box), AllChectManager::stonesFor(box + 1));
    auto best = GiftDataManager::Instance()->GetPreviewGoods(box + 1);
    std::ranges::reverse(best);
    const auto shown = mapped(best, [](int goods) { return GoodsInfo(goods, 1, 1); });
    for (auto* tiles : {&Best, &Prizes}) Tile::showRow(*tiles, shown);
    LivePage::onEnabled();
}

// Counts down to a midnight, not to 24 hours after the last free call. For the weekly one, a
// GetChineseWeek of 3 gives 8 - 3 = 5 days from last midnight, so at 10:00 it shows 4 days and 14
// hours; a 7 gives 1, the coming midnight.
static std::string untilFree(bool isWeekly) {
    if (!AllChectManager::areFreeOnesOpen()) return isWeekly ? "通关1-5后，每周免费一次" : "通关1-5后，每天免费一次";
    const DateTime now = TimeDataManager::NowTime();
    const int days = isWeekly ? 8 - TimeDataManager::GetChineseWeek(now.dayOfWeek()) : 1;
    const TimeSpan left = now.midnight() + TimeSpan::ofDays(days) - now;
    if (left.days() < 1) return fillIn("下次免费还有 {0}时{1}分", left.hours(), left.minutes());
    return fillIn("下次免费还有 {0}日{1}时{2}分", left.days(), left.hours(), left.minutes());
}

void GateCard::refresh() {
    const bool isFree = AllChectManager::isFree(box), isWeekly = box == AllChectManager::ShiningOne;
    // On these two channels the word for "free" is left out of the button and of the count below.
    const char* word = QChannelID::IsHLNG() || QChannelID::IsXYNG() ? "" : "免费";
    Free->object()->setActive(isFree);
    Free->object()->below<Label>(Hidden::With)->text = std::string(word) + "召唤";
    Single->object()->setActive(!isFree);
    FreeTime->object()->setActive(isFree);
    FreeTime->text = fillIn(isWeekly ? "本周{0}次数1/1次" : "今日{0}次数1/1次", word);
    freeColdDown->object()->setActive(!isFree);
    freeColdDown->text = untilFree(isWeekly);
    const int stones = ItemsManager::Instances()->GetItems(AllChectManager::stoneOf(box));
    const bool isEnough = stones >= AllChectManager::stonesFor(box);
    const bool isEnoughForTen = stones >= AllChectManager::stonesFor(box + 1);
    Held->text = withCommas(stones);
    // At most one of the two is marked. With 7 stones it is the single summon; with 12 it is the
    // tenfold one, unless a free call is waiting, which should be used first.
    markNext(Single->object(), isEnough && !isEnoughForTen);
    markNext(Tenfold->object(), isEnoughForTen && !isFree);
}

void GateCard::turn(bool toBack) {
    Front->setActive(!toBack);
    Back->setActive(toBack);
}

// On its edge, where it can't be seen, it changes what it shows.
void GateCard::flip() {
    // Read before the animation and captured. A second press before the edge still sees the old
    // side and so aims at the same new one, instead of turning the card back.
    const bool toBack = !Back->active();
    scaleTo(object(), {0, 1, 1}, .2f).onDone(Action<>(this, [this, toBack] {
        turn(toBack);
        scaleTo(object(), {1, 1, 1}, .3f).ease(Ease::OutBack);
    }));
}

// ---- The page -----------------------------------------------------------------------------------------------------

void SummonPage::onEnabled() {
    LivePage::onEnabled();
    TipsWindow::whenIdle(PanelName::WShopPanel, {this, &SummonPage::ShowAd});
}
void SummonPage::ShowAd() {
    // The wait for an idle moment may end after the page was left or another window came up, so
    // both are checked here, at the last moment. isFree means that nothing is in the way; it has
    // nothing to do with free summons.
    const bool isFree = active() && UIManagerBase::Instances()->JudgeHavePopUpWindow().empty();
    if (isFree && !TutorialStepAnaly::isLeading()) WatchAdForRewardManager::Offer(FreeADType::光之石);
}

void SummonPage::refresh() {
    remainTimesText->text = fillIn("今日剩余 {0} 次", AllChectManager::remaining());
    Teach->setActive(AllChectManager::HaveFreeCall() && AllChectManager::HaveSuperFree());
    // Moves the tutorial from 1 to 2, the value that IsTutorialAward looks for. From then on the
    // next ShiningOne is the gift, and Summon ends this by setting 3.
    if (MainPanelManager::GetTutorial("Teach20") == 1 && TutorialStepAnaly::TutorialPlaying)
        MainPanelManager::SetTutorial("Teach20", 2);
}

void SummonPage::BtnOfGalaxyCall(int box) {
    // Summon also returns nothing when the day's limit is reached. Asking first leaves an empty
    // result below to mean too few stones.
    if (!AllChectManager::canSummon()) return sayTip("今日召唤次数已用完！");
    auto prizes = AllChectManager::Summon(box);
    refresh();
    // The prizes already belong to the player here, so skipping the show loses nothing. The
    // callback keeps its own copy of them for welcome.
    if (!prizes.empty()) return SummonShow::Play(prizes, Action<>(this, [this, prizes] { welcome(prizes); }));
    UIManagerBase::Instances()->OpenPanel<NoEnoughStoneWindow>(AllChectManager::stoneOf(box),
                                                               AllChectManager::stonesFor(box));
}

// A hero whose fragments have just become complete can be called at once.
void SummonPage::welcome(const std::vector<GoodsInfo>& prizes) {
    refresh();
    for (auto& hero : RoleDataManager::Instance()->RoleList) {
        // A tenfold summon can bring the same fragments more than once, so they are added up.
        int won = 0;
        for (auto& prize : prizes)
            if (prize.Type == hero->DebrisID) won += prize.Num;
        const int held = ItemsManager::Instances()->GetItems(hero->DebrisID);
        // held already includes what was won, so held - won is the count before the summon. With a
        // Need of 60, holding 65 after winning 10 is news, since 55 was too few; holding 75 after
        // winning 10 is not, since 65 was enough before.
        const bool isNews = won > 0 && RoleDataManager::Instance()->CanBeCompound(*hero) &&
                            held - won < RoleDataManager::getRoleQualityData(*hero)->Need;
        if (!isNews) continue;
        // The first hero found ends the search, so one window opens even if a draw completes
        // several.
        CallHeroPanelManager::role = hero;
        return UIManagerBase::Instances()->OpenPanel(PanelName::CallHero_Window);
    }
}

void SummonPage::BtnOfPreview(int box) {
    auto gifts = GiftDataManager::Instance();
    PreviewWindow::OnShowJ(box);
    // The second argument is the number that AllChectManager::draw puts on each prize, so the
    // preview shows the same amounts as a summon gives.
    UIManagerBase::Instances()->OpenPanel<PreviewWindow>(gifts->GetPreviewGoods(box),
                                                         gifts->getGiftData(box)->GoodLv_1.at(0));
}

void SummonPage::ClickChect(int card) { chectsBox.at(size_t(card))->flip(); }

void SummonPage::BtnOfTeach() {
    MDebug::Log("开始教程");
    // The same condition that shows Teach in refresh, asked again because things may have changed
    // since the button was last updated.
    if (!AllChectManager::HaveSuperFree() || !AllChectManager::HaveFreeCall()) return;
    for (auto& card : chectsBox) card->turn(false);  // it points at the front
    TutorialStepAnaly::Instance()->BeginTutorial("Summons");
}
