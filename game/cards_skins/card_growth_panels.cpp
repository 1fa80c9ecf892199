/*
 * Lets a card grow in three ways: other cards turn into a star, four cards into a break, and
 * diamonds into newly drawn attributes. Each window works on the card in its static field, which
 * has to be set before the window is shown. A press on a material changes the choice and calls
 * refresh, which rebuilds the lists that draw and the press handlers index into. The paying
 * buttons give UseItem both the price and the change to the card, and go on only if it returns
 * true.
 */
#include "game/cards_skins/card_growth_panels.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/screen/controls.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/cards_skins/card_view.h"
#include "game/core/panel_name.h"
#include "game/heroes/fight_team.h"
#include "game/items/items_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/button_effects.h"
#include "game/ui/event_center.h"
#include "game/ui/goods_cost.h"
#include "game/ui/growth.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/tips_window.h"

Global<Shared<CardData>> CardLevelUpmanager::card;
Global<bool> LevelUpResultWindowManager::IsFromCardBack;
Global<Shared<CardData>> LevelUpResultWindowManager::card;
Global<Shared<CardData>> CardBreak::card;
Global<Action<>> CardBreak::onBreakOver;
Global<Shared<CardData>> CardBreakOverPanel_Window::card;
Global<Shared<CardData>> CardRemould_Window::card;
Global<Action<>> CardRemould_Window::onChangeOver;
const PanelName CardLevelUpmanager::kPanel = PanelName::CardLevelUpPanel;
DESCRIBE_TYPE(CardLevelUpmanager, fields(Shown, Materials, levelCardUIList, LevelUp, Nobody),
              calls(BtnOfTakeOut, ClickBtnAutomaticChoice, ClickLevelUpBtn))
const PanelName LevelUpResultWindowManager::kPanel = PanelName::LevelUpResult_Window;
DESCRIBE_TYPE(LevelUpResultWindowManager, fields(Shown), calls(ClickBtnSure))
DESCRIBE_TYPE(MakeSureLevelUpManager)
const PanelName CardBreak::kPanel = PanelName::CardBreak_Window;
DESCRIBE_TYPE(CardBreak, fields(mainCard, consumeCard, cardPackage, consumeMaterial, Break, Nobody),
              calls(BtnOfCancelSelectCard, BtnOfBreakCard))
DESCRIBE_TYPE(CardBreakOverPanel_Window, fields(Shown))
const PanelName CardRemould_Window::kPanel = PanelName::CardRemould_Window;
DESCRIBE_TYPE(CardRemould_Window, fields(Shown, Change), calls(BtnOfChange))

static Shared<CardData> sampleCard(int quality) { return CardDataManager::CreateCard(3001, quality, false); }

// Called after the card has changed, so that listeners and the power display see the new values.
// CardRemould_Window doesn't raise the quality and calls only ShowPower.
static void tellGrowth() {
    EventCenter::Broadcast("Card");
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::卡牌升级, 0, 1);
    FightTeam::Instance()->ShowPower();
}
// Places beyond the end of the rows, and rows without a card, are shown empty. With two cards for
// four places, i = 2 and 3 pass false to fillPlace, and in[i] isn't read past the end.
static void fillPlaces(const std::vector<ObjectRef>& places, const Rows<CardData>& in) {
    for (size_t i = 0; i < places.size(); i++)
        if (auto tile = fillPlace(places[i], i < in.size() && in[i])) tile->showCard(*in[i]);
}

// ---- Stars --------------------------------------------------------------------------------------------------------

void CardLevelUpmanager::_OnPanelShown() {
    if (!card.get()) card = sampleCard(1);
    // The choice lives in the shared card data and not in this window, so it is emptied on showing
    // as well as on hiding: materials picked for one card must not count for the next.
    cards()->setQualityUpListEmpty();
    refresh();
}
void CardLevelUpmanager::_OnPanelHidden() { cards()->setQualityUpListEmpty(); }

void CardLevelUpmanager::refresh() {
    cardMateaiDataList = cards()->ScreenCardList(card);
    Shown->show(*card.get());
    fillPlaces(levelCardUIList, cards()->CardQualityUpList);
    LevelUp->ask(AllItems::金币, CardDataManager::getQualityUpPrice(*card.get()));
    showReady(LevelUp->object(), !cards()->HasEmpty());
    Nobody->setActive(cardMateaiDataList.empty());
    Materials->show(int(cardMateaiDataList.size()), {this, &CardLevelUpmanager::draw},
                    {this, &CardLevelUpmanager::ChoiceLevelUpCard});
}
void CardLevelUpmanager::draw(int index, Ref<Tile> tile) {
    auto& material = cardMateaiDataList[size_t(index)];
    tile->showCard(*material);
    tile->choose(contains(cards()->CardQualityUpList, material));
}

void CardLevelUpmanager::ChoiceLevelUpCard(int candidate) {
    cards()->RefreshQualityUpList(cardMateaiDataList.at(size_t(candidate)));
    refresh();
}
// The place is set to null and not erased: the list keeps its length, the other materials stay
// where they are, and HasEmpty reports the gap.
void CardLevelUpmanager::BtnOfTakeOut(int place) {
    cards()->CardQualityUpList.at(size_t(place)) = {};
    refresh();
}
void CardLevelUpmanager::ClickBtnAutomaticChoice() {
    auto& places = cards()->CardQualityUpList;
    // All places are filled anew from the front of the candidates, over any earlier choice. With
    // five places and four candidates nothing is copied and the choice stays as it was.
    if (cardMateaiDataList.size() < places.size()) return sayTip("升级材料不足，请先获取足够的材料");
    std::copy_n(cardMateaiDataList.begin(), places.size(), places.begin());
    refresh();
}

void CardLevelUpmanager::ClickLevelUpBtn() {
    auto raised = card.get();
    if (cards()->HasEmpty()) return sayTip("还未选择升级材料");
    if (raised->Quality > 4) return sayTip("卡牌达到最大星级！");
    SettingsStore::Group together(settings());  // goals count it with the price
    Action<> raise(this, [raised] { cards()->CardQualityUp(raised); });
    Action<> tooPoor([] {
        Action<> more([] { ItemsManager::Instances()->JudgePanel(AllItems::金币); });
        TipsWindow::Instance()->CreatPopWindow("金币不足，是否前往购买？", more, {});
    });
    // Price and quality are worked out before raise runs, so a card going from 2 to 3 pays the
    // price for 2 and is reported with 2.
    if (!ItemsManager::Instances()->UseItem(AllItems::金币, CardDataManager::getQualityUpPrice(*raised), raise, tooPoor,
                                            QPayReason::升级物品, AllItems::卡牌升级, raised->Quality))
        return;
    refresh();
    ShowPanel<LevelUpResultWindowManager>(raised);
    tellGrowth();
}

void LevelUpResultWindowManager::_OnPanelShown() {
    if (!card.get()) card = sampleCard(2);
    AchievementDataManager::Instance()->FinishIntensify(4);
    Shown->show(*card.get());
    celebrateGrowth(Shown->picture());
}
void LevelUpResultWindowManager::ClickBtnSure() {
    HidePanelSelf();
    // A card raised from 4 to 5 can't take another star, so BaseReturn is called as well; from 2
    // to 3 only this window is hidden.
    if (card->Quality >= 5) BaseReturn();  // this way ends here
}

// ---- The break ----------------------------------------------------------------------------------------------------

constexpr size_t kFoodOfBreak = 4;

void CardBreak::_OnPanelShown() {
    if (!card.get()) card = sampleCard(5);
    // Without this, materials chosen for an earlier card could still be in place when the window
    // is shown again.
    consumeCardData.clear();
    refresh();
}
void CardBreak::refresh() {
    packageCardData = cards()->GetFiveQualityCard(card);
    mainCard->showCard(*card.get());
    fillPlaces(consumeCard, consumeCardData);
    consumeMaterial->ask(AllItems::等离子, kPrice);
    showReady(Break, consumeCardData.size() == kFoodOfBreak);
    Nobody->setActive(packageCardData.empty());
    cardPackage->show(int(packageCardData.size()), {this, &CardBreak::draw}, {this, &CardBreak::BtnOfSelectCard});
}
void CardBreak::draw(int index, Ref<Tile> tile) {
    tile->showCard(*packageCardData[size_t(index)]);
    tile->choose(contains(consumeCardData, packageCardData[size_t(index)]));
}
void CardBreak::BtnOfSelectCard(int id) {
    if (id >= int(packageCardData.size())) return sayTip("请选择正确的卡片!");
    auto& material = packageCardData.at(size_t(id));
    // A second press takes the card out again; a fifth card is refused while four are chosen.
    // material refers into packageCardData, which refresh replaces, so refresh comes last.
    if (contains(consumeCardData, material)) std::erase(consumeCardData, material);
    else if (consumeCardData.size() < kFoodOfBreak) consumeCardData.push_back(material);
    else sayTip("请点击卡片突破按钮!");
    refresh();
}
void CardBreak::BtnOfCancelSelectCard(int i) {
    // Later cards move up: of A, B, C, D a press on place 1 leaves A, C, D, and the fourth place
    // is empty. An empty place has no card to erase and is only redrawn.
    if (i < int(consumeCardData.size())) consumeCardData.erase(consumeCardData.begin() + i);
    refresh();
}

void CardBreak::BtnOfBreakCard() {
    if (consumeCardData.size() < kFoodOfBreak) return sayTip("请先选满四张卡牌！");
    auto broken = card.get();
    SettingsStore::Group together(settings());
    Action<> turn(this, [this, broken] { cards()->CardBreak(broken, consumeCardData); });
    if (!ItemsManager::Instances()->UseItem(AllItems::等离子, kPrice, turn, {}, QPayReason::购买物品, 0, 1)) return;
    onBreakOver.get()();
    HidePanelSelf();
    // This window has no OnShow, so its card must be set before it is shown, or it would show the
    // one from last time.
    CardBreakOverPanel_Window::card = broken;
    ShowPanel(PanelName::CardBreakOverPanel_Window);
    tellGrowth();
}

void CardBreakOverPanel_Window::_OnPanelShown() {
    if (!card.get()) card = sampleCard(6);
    Shown->show(*card.get());
    if (card->cardSkill) Shown->object()->below("Skill")->get<Label>()->text = "卡牌技能:" + card->cardSkill->Describe;
    celebrateGrowth(Shown->picture());
}

// ---- Other attributes ---------------------------------------------------------------------------------------------

void CardRemould_Window::_OnPanelShown() {
    if (!card.get()) card = sampleCard(6);
    Shown->show(*card.get(), kOwn);
    for (size_t i = 0; i < kOwn; i++)
        for (auto& label : Shown->fact(i)->allBelow<Label>()) label->colour = {.55f, .6f, .74f, 1};
    Change->ask(AllItems::钻石, kPrice);
}
// The window stays open, so that the player can draw again; onChangeOver runs only when it is
// hidden.
void CardRemould_Window::BtnOfChange() {
    auto changed = card.get();
    Action<> draw(this, [changed] { cards()->ChangeCardAttribute(*changed); });
    if (!ItemsManager::Instances()->UseItem(AllItems::钻石, kPrice, draw, {}, QPayReason::购买物品, 0, 1)) return;
    Shown->show(*changed, kOwn);
    // With seven attributes, the facts 2 to 6 are celebrated; 0 and 1 have stayed the same.
    for (size_t i = kOwn; i < changed->Attribute.size(); i++) celebrateGrowth(Shown->fact(i));
    FightTeam::Instance()->ShowPower();
}
