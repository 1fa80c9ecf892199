#include "game/heroes/heros_advance.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/fragment_sources.h"
#include "game/core/panel_name.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/complete_advance.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_fragment_ways.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/raised_facts.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/advance_vouchers.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/shop_hub.h"
#include "game/ui/goods_cost.h"
#include "game/ui/next_step.h"
#include "game/ui/screen_tab.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<Shared<HeroData>> HerosAdvanceManager::role;
Global<bool> HerosAdvanceManager::IsPlayerTeah;
Global<Shared<HeroData>> UseAdvancedManager::UseAdvancedRole;
DESCRIBE_TYPE(HerosAdvanceManager,
              fields(Stage, StarsNow, StarsNext, SkillBox, Facts, Debris, Gold, SkillIcon, SkillName, SkillDes),
              calls(BtnOfSure, BtnAddDebris, BtnUseAdvancedVolume))
DESCRIBE_TYPE(UseAdvancedManager, fields(Vouchers, ShowAdvancedName, ShowAdvancedDes, ChioceAdvanced),
              calls(ChoiceAdevanceVolume, BtnChoice, BtnCancel))

// ---- Fragments and gold -------------------------------------------------------------------------------------------

void HerosAdvanceManager::_OnPanelShown() {
    constexpr int kLesson = 16;
    if (!role.get()) role = RoleDataManager::Instance()->RoleList.front();
    listen(ItemsManager::onAddItems, &HerosAdvanceManager::ItemsManager_onAddItems);
    Stage->present(*role.get());
    draw();
    const bool isTaught = std::exchange(IsPlayerTeah.get(), false);
    if (isTaught && RoleDataManager::Instance()->hasStarPrice(*role.get()))
        UIGameManager::Instance()->ToPlayTutorial(kLesson);
}
void HerosAdvanceManager::_OnPanelHidden() { AdsEgySupManager::IsShowCoin = false; }
void HerosAdvanceManager::onFrame() {
    if (std::exchange(isStale, false)) draw();
}

static int fragmentsFor(const HeroData& hero) { return RoleDataManager::getRoleQualityData(hero.Quality + 1)->Need; }
static bool isComplete(const HeroData& hero) { return hero.Quality >= HeroData::kTopQuality; }

void HerosAdvanceManager::draw() {
    auto heroes = RoleDataManager::Instance();
    const HeroData& hero = *role.get();
    const int next = std::min(hero.Quality + 1, HeroData::kTopQuality);
    SetShowStar(StarsNow, hero.Quality);
    SetShowStar(StarsNext, next);
    showRaised(Facts, withStars(hero, hero.Quality), withStars(hero, next));
    ObjectRef sure = object()->below("Sure");
    sure->get<Button>()->on = !isComplete(hero);
    if (isComplete(hero)) return;
    const bool hasFragments = Debris->ask(hero.DebrisID, fragmentsFor(hero));
    const bool hasGold = Gold->ask(AllItems::金币, heroes->getQualityUpGold(hero));
    markNext(sure, hasFragments && hasGold);
    SkillBox->setActive(hero.Quality > 1);  // the second star brings none
    if (hero.Quality < 2) return;
    auto skill = heroes->getRoleSkills(hero).at(size_t(hero.Quality));
    SkillIcon->sprite = skillSprite(*skill);
    SkillName->text = skill->Name;
    SkillDes->text = skill->Describe;
}

void HerosAdvanceManager::BtnOfSure() {
    auto hero = role.get();
    if (isComplete(*hero)) return;
    auto items = ItemsManager::Instances();
    const int gold = RoleDataManager::Instance()->getQualityUpGold(*hero);
    Action<> refused = AdsEgySupManager::haveAward(-11, AdsEgySupManager::IsShowCoin);
    if (items->GetItems(AllItems::金币) >= gold) refused = wayToFragments();
    Action<> raise(this, [hero] { CompleteAdvanceManager::Raise(hero, hero->Quality + 1); });
    if (!items->UseItems({hero->DebrisID, int(AllItems::金币)}, {fragmentsFor(*hero), gold}, raise, refused,
                         QPayReason::升级物品, hero->RoleID, hero->Quality))
        return;
    HidePanelSelf();
    ShowPanel(PanelName::CompleteAdvance);
}

// Those of some heroes come from a shop, a goal or a card instead of stages.
Action<> HerosAdvanceManager::wayToFragments() {
    const HeroData& hero = *role.get();
    const bool isOwnJourney =
        contains(ItemDataManager::Instance()->getItemInfo(hero.DebrisID)->SceneID, FragmentSource::kOwnJourney);
    if (isOwnJourney) return {this, &HerosAdvanceManager::BtnAddDebris};
    if (!contains(HeroExceptions::CANNT_USE_DEBRIS_ROLE, hero.heroID())) return {};
    return {this, &HerosAdvanceManager::tellWhereFragmentsAre};
}
void HerosAdvanceManager::tellWhereFragmentsAre() {
    struct Way {
        int source;
        const char* question;
        ScreenTab page;
    };
    static const Way ways[]{
        {FragmentSource::kStarShop, "数量不足，\n是否前往星空商店兑换？", tabOf<WShopManager>(WShopManager::StarShop)},
        {FragmentSource::kSevenDays, "数量不足，\n是否前往七日目标？", {PanelName::SevenDayPanel}},
        {FragmentSource::kMonthCard, "数量不足，\n是否前往月卡界面领取？", tabOf<GiftCenterWindow>(GIFT_ENUM::月卡)},
        {FragmentSource::kValuePacks, "数量不足，\n是否前往商店看看？", tabOf<WShopManager>(WShopManager::Packs)}};
    const int fragments = role->DebrisID;
    auto& sources = ItemDataManager::Instance()->getItemInfo(fragments)->SceneID;
    auto way = std::ranges::find_if(
        ways, [&](auto& one) { return contains(sources, one.source) && whenItGives(one.source, fragments).empty(); });
    if (way == std::end(ways)) return BtnAddDebris();
    Action<> go(this, [this, page = way->page] {
        HidePanelSelf();
        ShowPanel(page.choose());
    });
    TipsWindow::Instance()->CreatPopWindow(Lookups::GetItmeName(fragments) + way->question, go, {}, true);
}

void HerosAdvanceManager::BtnAddDebris() {
    HerosDebrisPanelManager::role = role;
    ShowPanel(PanelName::HerosDebris_Window);
}

void HerosAdvanceManager::BtnUseAdvancedVolume() {
    if (contains(HeroExceptions::CANNT_USE_DEBRIS_ROLE, role->heroID())) return sayTip("当前角色无法使用进阶卷");
    if (ItemDataManager::Instance()->ScreenItemList(int(ItemTypeEnum::进阶券)).empty()) {
        Action<> buy(this, [this] {
            HidePanelSelf();
            ShowPanel<WShopManager>(WShopManager::Packs);
        });
        return TipsWindow::Instance()->CreatPopWindow("还没有进阶卷，去商店看看吗？", buy, {}, true);
    }
    if (ItemDataManager::Instance()->ScreenPropByQuality(role->Quality).empty())
        return sayTip("没有当前角色可用的进阶卷");
    UseAdvancedManager::UseAdvancedRole = role;
    ShowPanel(PanelName::UseAdvanced_Window);
}

// ---- Vouchers -----------------------------------------------------------------------------------------------------

void UseAdvancedManager::_OnPanelShown() {
    if (!UseAdvancedRole.get()) UseAdvancedRole = RoleDataManager::Instance()->RoleList.front();
    fitting = ItemDataManager::Instance()->ScreenPropByQuality(UseAdvancedRole->Quality);
    for (size_t i = 0; i < Vouchers.size(); i++) {
        Vouchers[i]->object()->parent()->setActive(i < fitting.size());
        if (i < fitting.size()) Vouchers[i]->showGoods(fitting[i]->ItemID, fitting[i]->Amount);
    }
    ChoiceAdevanceVolume(fitting.size() == 1 ? 0 : -1);
}

void UseAdvancedManager::ChoiceAdevanceVolume(int itemIndex) {
    chosen = itemIndex;
    for (size_t i = 0; i < Vouchers.size(); i++) Vouchers[i]->choose(int(i) == chosen);
    ChioceAdvanced->on = chosen >= 0;
    ShowAdvancedName->text = chosen < 0 ? "请选择道具" : fitting.at(size_t(chosen))->ItemName;
    constexpr size_t kLead = 10;  // characters that say when it can be used: now
    auto story = chosen < 0 ? U"" : toCharacters(fitting[size_t(chosen)]->Describe);
    ShowAdvancedDes->text = toUtf8(story.substr(std::min(kLead, story.size())));
}

void UseAdvancedManager::BtnChoice() {
    if (chosen < 0) return;
    MakeSureUseAdvancedManager::UsedAdvanced = fitting.at(size_t(chosen));
    MakeSureUseAdvancedManager::MakeSureUseAdvancedRole = UseAdvancedRole;
    ShowPanel(PanelName::MakeSureUseAdvanced_Window);
}
