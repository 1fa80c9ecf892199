// Buys, gains, raises and wins things in the hub and writes down after each step what there is, until somebody kills
// him. tools/killed_player does, and compares with what the next start finds. A new kind of step is one line in
// `steps`, and what it changes belongs into belongings.cpp. What changes between two steps is written down, too: only
// the publisher's answers may do that.
#include <fcntl.h>
#include <unistd.h>

#include <chrono>
#include <map>
#include <set>
#include <thread>

#include "engine/app/script.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/main_queue.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/film_screen.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/skin_draw.h"
#include "game/cards_skins/skin_shop.h"
#include "game/chat/chat_panel.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/events/anniversary_center_manager.h"
#include "game/events/daily_wish.h"
#include "game/events/new_year_diamond_return_manager.h"
#include "game/events/new_year_lucky_bag.h"
#include "game/events/red_package.h"
#include "game/flow/rename.h"
#include "game/flow/ui_game_manager.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/guild/red_packets.h"
#include "game/guild/union_founding.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_names.h"
#include "game/heroes/hero_break.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/heros_advance.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/level_up_skill.h"
#include "game/heroes/role_data_manager.h"
#include "game/hometown/airport_data.h"
#include "game/hometown/airport_missions.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/advance_vouchers.h"
#include "game/items/backpack_entries.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/legends/capsule_form.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"
#include "game/legends/yingche_call_manager.h"
#include "game/legends/yingche_fuse_panel.h"
#include "game/legends/yingche_stories.h"
#include "game/legends/zhenglu_forms.h"
#include "game/modes/battle_town_data.h"
#include "game/modes/infinity_challenge.h"
#include "game/pvp/buy_challenges.h"
#include "game/pvp/multi_pvp_panel.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/sdk/open_requests.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "game/shop_events/charging_panel.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/limited_goods.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/summon_show.h"
#include "game/shop_events/summons.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/shop_events/vip_windows.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/sweep.h"
#include "game/tasks/medal_data_manager.h"
#include "game/tasks/season_packs.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/players/belongings.h"
#include "tests/players/play.h"
#include "tests/won_fight.h"

static const Option ledgerFile("ledger", "FILE", "");
static const Option stepsWanted("steps", "N", "how many steps the killed player takes if nobody kills him");
static const Option giftCodes("gift-codes", "LIST", "what the killed player may type, each once");

namespace {
// Written at once, so that it outlives him.
class Ledger {
public:
    Ledger() : file(::open(ledgerFile.text().c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_APPEND, 0600)) {}
    ~Ledger() { ::close(file); }
    void write(const std::string& line) const {
        std::string text = replace(line, "\n", " ") + "\n";
        if (::write(file, text.data(), text.size()) < 0) std::_Exit(9);
    }

private:
    const int file;
};

// ---- What he does ---------------------------------------------------------------------------------------------------

std::function<void()> lookAround;  // between two presses of a step

void pass(float seconds) {
    stepFrame(seconds);
    lookAround();
}

void buy() {
    constexpr int kPlasma = 20, kPrice = 50;
    auto items = ItemsManager::Instances();
    items->UseItem(2, kPrice, Action<>(items.get(), [items] { items->AddItems(kPlasma, 1); }),
                   Action<>(items.get(), [] {}), QPayReason::升级物品, kPlasma, 1);
}
void earn() { ItemsManager::Instances()->AddItems(1 + roll(2), 120); }
// Any goods that have a name, skins and heroes too. A hero whom he has would only rise until the game ends.
void gain() {
    constexpr int kLast = 7009;
    int id;
    do id = 1 + roll(kLast);
    while (Lookups::GetItmeName(id).empty() || RoleDataManager::Instance()->IsOwnRole(id));
    UIGameManager::Instance()->AddAllData(id, 1 + roll(3), OUTPUTTYPE::兑换码, 1 + roll(4));
}
void raiseHero() {
    Rows<HeroData> owned;
    for (auto& hero : RoleDataManager::Instance()->RoleList)
        if (hero->isOwn) owned.push_back(hero);
    if (!owned.empty()) RoleDataManager::Instance()->AddLevelUp(*oneOf(owned), 1);
}
void learn() { UIGameManager::Instance()->SetPlayData(60, true); }
void openBox() {
    auto& boxes = GiftDataManager::Instance()->GiftList;
    if (!boxes.empty()) UIGameManager::Instance()->OpenGiftBox(Shared(oneOf(boxes)));
}
void sell() {
    BagTab tab = BagTab(roll(5));  // all but boxes
    auto entries = entriesOf(tab);
    if (entries.empty()) return;
    auto& entry = oneOf(entries);
    if (auto item = entry.as<ItemData>()) ItemDataManager::Instance()->SellItem(item, 1 + roll(item->Amount));
    else chooseToSell(entry, true), sellChosen(tab);
}
void useVoucher() {
    for (auto& voucher : ItemDataManager::Instance()->ScreenItemList(int(ItemTypeEnum::进阶券))) {
        auto heroes = heroesFor(*voucher);
        if (heroes.empty()) continue;
        MakeSureUseAdvancedManager::UsedAdvanced = voucher;
        MakeSureUseAdvancedManager::MakeSureUseAdvancedRole = oneOf(heroes);
        UIManagerBase::Instances()->OpenPanel(PanelName::MakeSureUseAdvanced_Window);
        MakeSureUseAdvancedManager::Instance()->ClickSure();
        return UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
    }
}
// On his page: a level, a star, a break, a skill or a skin
void growHero() {
    Rows<HeroData> owned = RoleDataManager::Instance()->ScreenRole(AttributeEnum::RoleIsOwn, 1);
    if (owned.empty()) return;
    auto& hero = oneOf(owned);
    constexpr int kEnough = 5000, kPile = 20000;
    for (GoodsId goods : {GoodsId(AllItems::金币), GoodsId(AllItems::等离子), GoodsId(AllItems::初级经验芯片),
                          GoodsId(AllItems::万能碎片), GoodsId(hero->DebrisID)})
        if (ItemsManager::Instances()->GetItems(goods) < kEnough)
            return void(ItemsManager::Instances()->AddItems(goods, kPile));  // each step is saved at once
    auto ui = UIManagerBase::Instances();
    HerosPanelManager::role = HerosAdvanceManager::role = hero;
    HeroBreakManager::OnShow(HerosPanelManager::role);
    LevelUpSkillManager::LevelUpSkillRole = HerosPanelManager::role;
    LevelUpSkillManager::CurLevelSkillIndex = roll(2);
    ui->OpenPanel(PanelName::HerosPanel);
    struct Way {
        PanelName screen;
        std::vector<const char*> taps;
    };
    static const std::vector<Way> ways{
        {PanelName::ChoiceleveLUpChip_Window, {"Food/Content/Cell0/More", "ChoiceleveLUpChip_Window/Sure"}},
        {PanelName::HerosAdvance_Window, {"HerosAdvance_Window/Sure"}},
        {PanelName::HeroBreakPanel, {"HeroBreakPanel/Try"}},
        {PanelName::LevelUpSkill_Window, {"LevelUpSkill_Window/Sure"}},
        {PanelName::HerosPanel, {"HerosPanel/Tab3", "SkinList/Content/Cell1", "Skins/Buy", "Skins/Equip"}}};
    const Way& way = oneOf(ways);
    if (way.screen != PanelName::HerosPanel) ui->OpenPanel(way.screen);
    for (const char* path : way.taps) {
        pass(.3f);
        tap(path);
        pass(.01f);  // pressed,
        pass(.01f);  // and released
    }
    ui->OpenPanel(PanelName::MainPanel);
}
// A press on anything in the workshops: gear, runes, devices, gems, cards, skins
void tinker() {
    static constexpr std::array kWorkshops{PanelName::EquipmentPanel,
                                           PanelName::BlessPanel,
                                           PanelName::BlessUpgradePanel,
                                           PanelName::SpecialEquipmentPanel,
                                           PanelName::CardListPanel,
                                           PanelName::CardLevelUpPanel,
                                           PanelName::CardManagePanel,
                                           PanelName::ScienceTechnologyPanel,
                                           PanelName::UpgradeSkinPanel_Window,
                                           PanelName::StrengthenSkinPanel_Window,
                                           PanelName::FusionPowerGemPanel_Window};
    auto ui = UIManagerBase::Instances();
    const PanelName workshop = oneOf(kWorkshops);
    ui->OpenPanel(workshop);
    for (int presses = 0; presses < 2; presses++) {  // the first one may choose what the second one changes
        pass(.3f);
        auto buttons = ui->Panel[workshop]->allBelow<Button>();
        if (!buttons.empty()) tapAt(middleOf(oneOf(buttons)->object()));
        pass(.01f);
        pass(.01f);
    }
    ui->OpenPanel(PanelName::MainPanel);  // nothing goes on by itself, like a bless
}
// The publisher refuses every name with "admin", after some time.
void rename() {
    UIManagerBase::Instances()->OpenPanel(PanelName::ReName_Window);
    auto window = ReNamePanelManager::Instance();
    window->object()->below("input")->get<InputField>()->set((oneIn(3) ? "admin" : "knight") + textOf(roll(100000)));
    window->BtnOfSure();
}
void typeCode() {
    static auto codes = splitNonEmpty(giftCodes.text(), ",");
    if (codes.empty()) return;
    QKalvora::GetCDKeyData(codes.back(), {});
    codes.pop_back();
}
// One that he has reached, now and then an elite one
int chooseStage() {
    bool isElite = oneIn(3);
    CurrentPlay::tollgateMode = isElite ? TOLLGATE_MODE::精英 : TOLLGATE_MODE::普通;
    auto& player = PlayerDataManager::Instance()->Player;
    return 1 + roll(isElite ? player.EliteScene : player.Scene);
}
void win(int stage, FROMTYPE kind = FROMTYPE::普通副本) {
    CurrentPlay::CurrentLevel = stage;
    winFight(stage, kind);
    UIManagerBase::Instances()->OpenPanel(PanelName::SuccessPanel);
    while (DialogueSystem::isPlayingDialogue) DialogueSystem::Instance->BtnOfNextDialoge();
    UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
}
void winStage() {
    int newest = PlayerDataManager::Instance()->Player.Scene;
    CurrentPlay::CurrentLevel = chooseStage();
    if (CurrentPlay::tollgateMode == TOLLGATE_MODE::普通 && oneIn(2)) CurrentPlay::CurrentLevel = newest;
    win(CurrentPlay::CurrentLevel);
}
void sweep() {
    constexpr int kTickets = 9, kEnergy = 50;
    auto items = ItemsManager::Instances();
    if (items->GetItems(AllItems::扫荡券) < 1) {  // in a step of their own, as each step is saved at once
        items->AddItems(AllItems::扫荡券, kTickets);
        return;
    }
    items->SetItems(AllItems::体力, kEnergy);
    Sweep::stage = MapDataManager::getMapData(chooseStage());
    Sweep::once();
}

// Time goes by, and the season pass gets on
void grow() {
    constexpr float kPlayed = 1000;
    TimeDataManager::TodayTotalGameTime += kPlayed;
    MedalDataManager::Instance()->AddMedalExp(100 + roll(300), false);
}
template <class Control>
void clickOne(std::vector<Ref<Control>> things) {  // a press might reach what lies over them
    std::erase_if(things, [](auto& thing) { return !thing->on; });
    if (!things.empty()) oneOf(things)->onClick();
    pass(.1f);
}
void takeReward() {
    static constexpr std::array kScreens{
        PanelName::AchievementPanel,      PanelName::SevenDayPanel,        PanelName::WelfareCenter_Window,
        PanelName::WelfareCenter_Window,  PanelName::UpgradeMedal_Window,  PanelName::MedalShop_Window,
        PanelName::BuySevenDayExp_Window, PanelName::SignInAward_Window,   PanelName::GiftCenter_Window,
        PanelName::GiftCenter_Window,     PanelName::ChargePanel_Window,   PanelName::VipPrivilegeShow_Window,
        PanelName::SunzhuohongMainPanel,  PanelName::JihanEpicMissionPanel};
    static const std::set<std::string> rewards{
        "Take",    "Get",     "Begin",   "GetFree", "receiveAllBtn", "advanceMedalBtn", "superAdvanceMedalBtn",
        "Reward0", "Reward1", "Reward2", "Reward3", "Reward4",       "getAwardButton"};
    auto ui = UIManagerBase::Instances();
    const PanelName screen = oneOf(kScreens);
    ui->OpenPanel(screen);
    clickOne(ui->Panel[screen]->allBelow<Toggle>());
    auto buttons = ui->Panel[screen]->allBelow<Button>();
    std::erase_if(buttons, [](auto& button) { return !rewards.contains(button->object()->name()); });
    clickOne(buttons);
    ui->OpenPanel(PanelName::MainPanel);
}
void doMission() {
    auto& chain = oneIn(2) ? EpicMissionManager::chain : JihanEpicMissionDataManager::chain;
    if (chain.progress().state == EpicMissionSaveData::Met) chain.claim();
    else chain.meet();
}
void winLegend() {
    struct Fights {
        FROMTYPE kind;
        int first, count;
    };
    static constexpr std::array kLegends{Fights{FROMTYPE::峥麓, 500, 5}, Fights{FROMTYPE::瑛澈, 1301, 5},
                                         Fights{FROMTYPE::骥晗, 1311, 5}};
    const Fights& legend = oneOf(kLegends);
    win(legend.first + roll(legend.count), legend.kind);
}
// The stake is gone before the fight, whatever ends it.
void playForAStake() {
    using Challenge = UniverseChaseOrdersManager;
    Challenge::currentSelectLevel = roll(Challenge::kLevels);
    const BattleTown& table = Challenge::table();
    if (!Challenge::GetTodayRemainCount() || ItemsManager::Instances()->GetItems(table.Type) < table.Price) return;
    Play::now = Challenge::beginRun(oneOf(RoleDataManager::Instance()->RoleList));
    pass(.1f);
    if (oneIn(2)) bookVictory(Play::now);
}
void takeBasket() {
    auto ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::YingcheReadyFightPanel);
    ui->Panel[PanelName::YingcheReadyFightPanel]->get<YingcheReadyFightPanel>()->BtnOfGetFirstAward();
    ui->OpenPanel(PanelName::MainPanel);
}
void makeForm() {
    const int next = ZhengluForms::count() - 1;
    if (next + 2 > HeroData::kTopQuality) return;
    if (next < 0) return RoleDataManager::Instance()->RoleActivation(HeroId::峥麓, 1, 1);
    auto& needs = ZhengluForms::compound(next);
    if (ZhengluForms::fuse(next) || ZhengluForms::IsMaterialEnough(next)) return;
    auto items = ItemsManager::Instances();
    for (GoodsId goods : {GoodsId(needs.debrisId[0]), GoodsId(needs.debrisId[1]), GoodsId(AllItems::等离子)})
        if (items->GetItems(goods) < needs.needDebrisNum) return void(items->AddItems(goods, needs.consumeMaterialNum));
    items->AddItems(AllItems::等离子, needs.consumeMaterialNum);
}
void summon() {
    constexpr int kStones = 50;
    const int box = AllChectManager::One + roll(4);
    const GoodsId stone = AllChectManager::stoneOf(box);
    auto items = ItemsManager::Instances();
    if (items->GetItems(stone) < AllChectManager::stonesFor(box)) return void(items->AddItems(stone, kStones));
    AllChectManager::Summon(box);
}

// Presses on a price, or on something that is given, and a yes to it
struct Shop {
    PanelName screen;
    int pages;
    void (*turnTo)(int page);
};
constexpr std::array kForms{5040, 5136, 5038, 5042};  // made of capsules
const std::vector<Shop> shops{
    {PanelName::WShopPanel, 4, [](int tab) { WShopManager::OnShow(tab); }},
    {PanelName::SkinShopPanel, 4, [](int tab) { SkinShopManager::OnShow(tab); }},
    {PanelName::GiftCenter_Window, 2,
     [](int tab) { GiftCenterWindow::OnShow(tab ? GIFT_ENUM::礼包136 : GIFT_ENUM::月卡); }},
    {PanelName::VipPrivilegeShow_Window, VipTowerSys::MAX_VIP_LEVEL,
     [](int page) { VipPrivilegeShow::OnShow(page + 1); }},
    {PanelName::ChargePanel_Window, 1, [](int) {}},
    {PanelName::JingHuanChengjunGift_Window, 1, [](int) {}},
    {PanelName::IOSLegendMemberGift_Window, 1, [](int) {}},
    {PanelName::YingcheFinalGiftPanel, 1, [](int) {}},
    {PanelName::YingcheCallPanel, 1, [](int) {}},
    {PanelName::YingcheFusePanel, kForms.size(), [](int form) { ::YingcheFusePanel::OnShow(kForms[size_t(form)]); }},
    {PanelName::LegendExchangePanel, 1, [](int) {}},
    {PanelName::BuyStarKey_Window, 1, [](int) {}},
    {PanelName::ActivityJihan_Window, 1, [](int) {}},
    {PanelName::ActivityZhenglu_Window, 1, [](int) {}},
    {PanelName::YidisTeamGift_Window, 1, [](int) {}},
    {PanelName::VipTwo_Window, 1, [](int) {}}};

void clickShown(const char* path) {
    if (auto button = findShown(path)) button->get<Button>()->onClick();
}
void shop() {
    constexpr int kMuch = 5000, kPile = 50000;
    for (GoodsId goods : {AllItems::钻石, AllItems::金币, AllItems::荣誉币, AllItems::光之石, AllItems::闪耀光之石,
                          SkinDraw::draw.stone, YingcheCallManager::draw.stone, AllItems(401), AllItems(402),
                          AllItems(407), AllItems(411)})
        if (ItemsManager::Instances()->GetItems(goods) < (goods == int(AllItems::钻石) ? kMuch : kMuch / 100))
            return void(ItemsManager::Instances()->AddItems(goods, kPile));  // each step is saved at once
    auto ui = UIManagerBase::Instances();
    const Shop& chosen = oneOf(shops);
    chosen.turnTo(roll(chosen.pages));
    ui->OpenPanel(chosen.screen);
    pass(.1f);
    auto buttons = ui->Panel[chosen.screen]->allBelow<Button>();
    std::erase_if(buttons, [](auto& button) {  // one leads into a stage
        return !button->on || button->object()->name() == "PlayBtn";
    });
    if (!buttons.empty()) oneOf(buttons)->onClick();
    for (const char* yes : {"MackSureBuyGod_Window/godPrice", "MakeSureBuyHorner_Window/godPrice",
                            "PurchaseConfirm_Window/godPrice", "GameWindow/Right", "GetHeroFragment_Window/Sure",
                            "MakeSureGetFragment_Window/Sure", "SkinShopMonthCardSelect_Window/Sure"}) {
        pass(.15f);  // buttons take no second click at once
        clickShown(yes);
    }
    if (auto show = findShown("SummonShow")) {
        show->get<SummonShow>()->Skip();
        clickShown("SummonShow/Exit");
    }
    ui->OpenPanel(PanelName::MainPanel);
}
// Draws, turns wheels, opens presents, wishes
void celebrate() {
    constexpr int kPile = 50, kManyDiamonds = 20000;
    auto items = ItemsManager::Instances();
    if (items->GetItems(AllItems::钻石) < kManyDiamonds / 2)
        return void(items->AddItems(AllItems::钻石, kManyDiamonds));
    for (GoodsId key : {AllItems::星穹钥匙, AllItems::小剪刀, AllItems::金钥匙, AllItems::圣诞袜, AllItems::福气值})
        if (items->GetItems(key) < kPile / 5) return void(items->AddItems(key, kPile));
    auto ui = UIManagerBase::Instances();
    static constexpr std::array kParties{PanelName::FestivalCenter_Window, PanelName::FestivalCenter_Window,
                                         PanelName::AnniversaryCelebration_Window, PanelName::RotaryLottery_Window};
    const PanelName party = oneOf(kParties);
    ui->OpenPanel(party);
    pass(.1f);
    clickOne(ui->Panel[party]->allBelow<Toggle>());
    clickOne(ui->Panel[party]->allBelow<Button>());  // only one: each claim is saved at once
    clickShown("GameWindow/Right");
    ui->OpenPanel(PanelName::MainPanel);
}

// ---- In his guild

std::string guildName() { return (oneIn(3) ? "admin" : "club") + textOf(roll(1000000)); }
void foundGuild() {
    if (OpenRequests::IsOpen("found guild")) return;
    UIManagerBase::Instances()->OpenPanel(PanelName::CreateUnion_Window);
    CreateAnUnionWindow::Instance()->object()->below("UnionName")->get<InputField>()->set(guildName());
    CreateAnUnionWindow::Instance()->BtnOfCreateUnion();
    UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
}
void grabPacket() {
    UnionManager::GetRedPack(UnionManager::MyUnionID(), Action<RedPackJson>([](const RedPackJson& reply) {
                                 auto packets = reply.packs;
                                 std::erase_if(packets, RedPackets::isReceived);
                                 if (!packets.empty()) RedPackets::grab(oneOf(packets), {});
                             }));
    pass(.1f);
}
void pressInGuild() {
    static constexpr std::array kWindows{PanelName::UnionShop_Window, PanelName::UnionDailyTaskManager_Window};
    auto ui = UIManagerBase::Instances();
    const PanelName window = oneOf(kWindows);
    ui->OpenPanel(window);
    pass(.1f);
    pass(.1f);
    clickOne(ui->Panel[window]->allBelow<Button>());
    for (const char* yes : {"PurchaseConfirm_Window/godPrice", "GameWindow/Right"}) {
        pass(.15f);
        clickShown(yes);
    }
    ui->OpenPanel(PanelName::MainPanel);
}
void beInGuild() {
    constexpr int kMuch = 10000, kPile = 50000;
    for (GoodsId goods : {AllItems::钻石, AllItems::金币})
        if (ItemsManager::Instances()->GetItems(goods) < kMuch)
            return void(ItemsManager::Instances()->AddItems(goods, kPile));
    if (oneIn(9)) UnionManager::GetUnionID({});
    if (UnionManager::MyUnionID() < 1) return foundGuild();
    if (oneIn(3)) return grabPacket();
    if (oneIn(20)) return UnionNames::Rename(guildName());
    if (oneIn(60) && !OpenRequests::IsOpen(UnionNames::REQUEST))  // his guild bears the name when its verdict comes
        return UnionManager::ExitUnionInfo(UnionManager::MyUnionID(), QKalvora::UID(), {});
    pressInGuild();
}
void openHonourBox() {
    auto ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::MultiPvp);
    MultiPvpPanel::MyRankData = MyInfo{.wins = 10, .total = 10};
    MultiPvpPanel::Instance()->PressBox(roll(MultiPvpPanel::kBoxes));
    ui->OpenPanel(PanelName::MainPanel);
}
void buyArenaFights() {
    auto ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::PVPMainPanel);
    auto window = ui->Panel[PanelName::PVPMainPanel]->below<PVPBuyChallengeNum>(Hidden::With);
    window->OnShow(Action<>(&PVPDataManager::AddChallenges));
    if (window->active()) window->BtnBuy();
    ui->OpenPanel(PanelName::MainPanel);
}
void runErrand() {
    if (AirportMissions::GetUnStartNums(); !AirportMissions::count()) return;
    const int place = roll(AirportMissions::count());
    auto& errand = AirportMissions::airportMissionDataList->at(size_t(place));
    if (errand.state == MISSION_STATE_ENUM::完成2) return void(AirportMissions::claim(place));
    if (errand.state != MISSION_STATE_ENUM::未开始0) return;
    Rows<HeroData> team = RoleDataManager::Instance()->ScreenRole(AttributeEnum::RoleIsOwn);
    std::erase_if(team, [](auto& hero) { return contains(AirportMissions::away(), hero->heroID()); });
    std::ranges::shuffle(team, dice);
    team.resize(AirportMissions::kHeroes);
    SettingsStore::Group together(settings());
    AirportMissions::send(place, team);
    errand.beginTime = errand.beginTime - TimeSpan::ofMinutes(AirportMissions::row(place).Time);  // they are quick
    AirportMissions::SaveMissionStateData();
}

// ---- In the hometown

void raiseBuilding(HomeBuildingType type) {
    auto town = HometownDataManager::Instance();
    auto& building = town->GetHomeBuildingData(type);
    const int before = building.level + building.changeLv;
    constexpr int kEightHours = 64;
    if (town->HaveAdvanceTaskWithReturn(type)) town->UsingSpeedUp(type, HomeSpeedType::建筑加速, 0, kEightHours, 9);
    else if (building.level + building.changeLv == before)
        town->AddAdvanceTask(type, building.level < building.maxLv ? HomeTaskType::升级 : HomeTaskType::改造);
}
void useBuilding(HomeBuildingType type) {
    auto town = HometownDataManager::Instance();
    const int box = 1 + roll(6);
    if (oneIn(3)) return town->moveBack(type, 3600 * (1 + roll(9)));
    if (type == HomeBuildingType::指挥塔) return oneIn(2) ? town->ClearCCReward() : void(town->CollectFuel());
    const bool isFurnace = type == HomeBuildingType::火花熔炉;
    const TaskReward& store = isFurnace ? town->GetBuildSFReward() : town->GetBuildRCRewardForId(box);
    const int fuel =
        isFurnace ? town->GetSFUseFuel(1) : HometownDataManager::GetBuildCores().at(size_t(box) - 1)->Power;
    if (store.isRunning()) isFurnace ? town->ClearSFReward() : town->ClearRCReward(box);
    else if (town->TotalFuel() < fuel) town->SetTotalFuel(fuel);
    else if (town->UsingFuel(fuel)) isFurnace ? town->StartSFTimer() : town->SetBuildRCReward(box, town->boxTime(box));
}
void travel(HomeBuildingType airport) {
    auto town = HometownDataManager::Instance();
    constexpr int kEightHours = 86;
    town->LoadExpeditions(airport);
    if (auto& tasks = town->GetAirPortTasks(airport); !tasks.empty()) {
        const AirPortTask task = oneOf(tasks);
        if (task.isBack(HometownDataManager::GetTimeStamp())) return town->EndAirPortTask(task.id);
        if (task.isRunning())
            return void(town->UsingSpeedUp(airport, HomeSpeedType::远征加速, task.id, kEightHours, 2));
        auto heroes = RoleDataManager::Instance()->ScreenRole(AttributeEnum::RoleIsOwn);
        std::erase_if(heroes, [&](auto& hero) { return contains(town->GetUnselectRoles(), hero->RoleID); });
        if (heroes.empty()) return;
        town->SetAirPortTaskRole({task.id, .5f, task.durationTime, {oneOf(heroes)->RoleID}});
        town->StartAirPortTask(task.id);
    }
}
void tendTown() {
    constexpr int kPile = 5000;
    auto items = ItemsManager::Instances();
    for (int goods : {2, 62, 64, 65, 66, 67, 69, 70, 71, 72, 75, 77, 86})
        if (items->GetItems(goods) < kPile / 5) return void(items->AddItems(goods, kPile));
    const auto type = HomeBuildingType(1 + roll(kHomeBuildings));
    if (oneIn(3)) raiseBuilding(type);
    else if (isAirport(type)) travel(type);
    else useBuilding(type);
}
void buyHorn() {
    auto ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::Chat_Window);
    WChatPanel::Instance()->BuyWdmsg();
    ui->OpenPanel(PanelName::MainPanel);
}
void riseToVip() {
    const int level = 1 + roll(VipTowerSys::MAX_VIP_LEVEL);
    PlayerDataManager::Instance()->SaveTotalPay(textOf(VipTowerSys::GetVipInfo(level).totalMoney), true);
}

struct Step {
    const char* name;
    int weight;
    void (*run)();
};
const std::vector<Step> steps{{"buy", 8, buy},
                              {"earn", 8, earn},
                              {"gain", 4, gain},
                              {"raise a hero", 4, raiseHero},
                              {"learn", 4, learn},
                              {"open a box", 4, openBox},
                              {"sell", 4, sell},
                              {"use a voucher", 4, useVoucher},
                              {"grow a hero", 8, growHero},
                              {"tinker", 16, tinker},
                              {"rename", 2, rename},
                              {"type a code", 2, typeCode},
                              {"win a stage", 6, winStage},
                              {"sweep", 6, sweep},
                              {"grow", 6, grow},
                              {"take a reward", 24, takeReward},
                              {"do a mission", 12, doMission},
                              {"win in a legend", 8, winLegend},
                              {"play for a stake", 6, playForAStake},
                              {"take a basket", 2, takeBasket},
                              {"make a form", 4, makeForm},
                              {"summon", 6, summon},
                              {"shop", 40, shop},
                              {"celebrate", 30, celebrate},
                              {"be in his guild", 40, beInGuild},
                              {"open an honour box", 3, openHonourBox},
                              {"buy arena fights", 3, buyArenaFights},
                              {"run an errand", 8, runErrand},
                              {"tend the town", 40, tendTown},
                              {"buy a horn", 3, buyHorn},
                              {"rise to a VIP", 1, riseToVip}};

// As the hub does when it opens
void lookForVerdict() {
    auto names = SensitivityCheckDataManager::Instance();
    for (auto type : {SensitivityCheckType::用户昵称, SensitivityCheckType::公会名称})
        names->DelateSensitivityCheck(type);
    names->GetSensitivityCheckState();
}

long milliseconds() {
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return long(std::chrono::duration_cast<std::chrono::milliseconds>(now).count());
}
}

int playUntilKilled() {
    constexpr int kFlushEvery = 97, kLookEvery = 20, kRestEvery = 25, kLongestWait = 10000;
    constexpr auto kPace = std::chrono::milliseconds(2);  // a frame, so that the disk keeps up
    Ledger ledger;
    LogListener listener([&](LogLevel level, const std::string& text) {
        if (level == LogLevel::Error) ledger.write("ERROR " + text);
    });
    UserFolderClaim folder;
    if (!folder) {
        ledger.write("ENDED as the folder is in use");
        return 4;
    }
    letFramesWait(false);  // he may die between a press and its save
    PlayedGame play;
    play.begin();
    if (!play.getReady()) {
        ledger.write("ENDED before the hub");
        return 3;
    }
    play.onWish = [&](const Device::Wishes& wishes) {
        ledger.write(wishes.exit ? "ENDED by itself" : "ENDED to start again");
        settings().flush();
        std::_Exit(7);
    };
    auto seeFilm = [&] {  // what it brings belongs to the press that began it
        for (int frame = 0; frame < kLongestWait && FilmScreen::Instance()->object()->active(); frame++) play.frames();
    };
    seeFilm();
    int number = 0;
    std::string last = belongings();  // the guild's goods of the day are drawn when somebody looks
    settings().flush();               // with the answers that came on the way, too
    ledger.write("LOADED " + last);
    auto writeState = [&] {
        last = belongings();
        ledger.write(fillIn("STATE {0} {1} {2}", number, milliseconds(), last));
    };
    lookAround = [&] {
        if (const std::string now = belongings(); now != std::exchange(last, now))
            ledger.write(fillIn("MEANWHILE {0} {1} {2}", number - 1, milliseconds(), now));
    };
    std::vector<int> weights;
    for (auto& step : steps) weights.push_back(step.weight);
    std::discrete_distribution<size_t> choose(weights.begin(), weights.end());
    const int wanted = stepsWanted.integer(1000000);
    while (number < wanted) {
        if (number % kLookEvery == 0) lookForVerdict();
        if (oneIn(kRestEvery)) play.frames(300, .1f);  // reviews end, and the servers get all reports
        for (int frames = 1 + roll(4); frames > 0; frames--) {
            play.frames();
            std::this_thread::sleep_for(kPace);
        }
        if (belongings() != last) writeState();
        number++;
        const Step& step = steps[choose(dice)];
        ledger.write(fillIn("BEGIN {0} {1}", number, step.name));
        step.run();
        seeFilm();
        if (number % kFlushEvery == 0) play.frames();  // the hometown is saved with the frame
        writeState();
        if (number % kFlushEvery == 0 && settings().flush()) ledger.write(fillIn("FLUSHED {0}", number));
    }
    for (int frame = 0; frame < kLongestWait && !OpenRequests::All().empty(); frame++) {
        if (frame % kLookEvery == 0) lookForVerdict();
        play.frames();
    }
    writeState();
    appQuits();
    settings().flush();
    ledger.write("END");
    return 0;
}
