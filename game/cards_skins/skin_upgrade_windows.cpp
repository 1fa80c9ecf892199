/*
 * Runs the windows that raise a skin's level, one step at a time or with a ticket straight to a
 * star. Both work on UpgradeSkinPanelManager::CurrentSkinID, so whoever opens them for a certain
 * skin sets it first. SkinGrowth takes the cost and raises the level, then calls back; the
 * callback redraws the figures and runs onUpgradeAction, which lets the opener follow. Both
 * windows compare the present level with the coming one through showWorth.
 */
#include "game/cards_skins/skin_upgrade_windows.h"

#include "engine/screen/controls.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/cards_skins/skin_growth.h"
#include "game/core/panel_name.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/goods_cost.h"
#include "game/ui/growth.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

Global<int> UpgradeSkinPanelManager::CurrentSkinID;
Global<Action<>> UpgradeSkinPanelManager::onUpgradeAction;
Global<std::string> UpgradeSkinFailManager::tips;
const PanelName UpgradeSkinPanelManager::kPanel = PanelName::UpgradeSkinPanel_Window;
DESCRIBE_TYPE(UpgradeSkinPanelManager,
              fields(roleIcon, fiveStarRoot, promoteAStar, FullLevelGo, Costs, Facts, materials, UpgradeBtn),
              calls(OnClickUpdateBtn, OnClickPormoteAStar))
DESCRIBE_TYPE(ParticularUpgradeSkinManager, fields(materials, Facts, Use), calls(OnClickMaterialDown, OnClickUpgrade))
DESCRIBE_TYPE(UpgradeSkinFailManager, fields(tipsTxt))

// ---- What a level is worth ----------------------------------------------------------------------------------------

namespace {
// The figures of one skin at one level, with bonus in percent: a fraction of .125 becomes 12.5.
// The constructor is not explicit, so callers can write {skin, level}.
struct SkinWorth {
    int level, power;
    float bonus;
    SkinWorth(int skin, int level)
        : level(level),
          power(RoleDataManager::Instance()->CalculatePowerWithSkinLevel(skin, level)),
          bonus(SkinDataManager::getSkinFullAttributeBonusWithLevel(skin, level) * 100) {}
};
}

// Expects three rows in the order level, bonus, power. If next is no higher than now, the
// right-hand side reads "已满级" in place of a value.
static void showWorth(const std::vector<ObjectRef>& rows, const SkinWorth& now, const SkinWorth& next) {
    auto say = [&](size_t row, const std::string& was, const std::string& will) {
        rows.at(row)->child("Was")->get<Label>()->text = was;
        rows[row]->child("Value")->get<Label>()->text = next.level > now.level ? will : "已满级";
    };
    say(0, textOf(now.level), textOf(next.level));
    say(1, fixedText(now.bonus, 1) + "%", fixedText(next.bonus, 1) + "%");
    say(2, withCommas(now.power), withCommas(next.power));
}

// ---- Step by step -------------------------------------------------------------------------------------------------

void UpgradeSkinPanelManager::_OnPanelShown() {
    AdsEgySupManager::IsShowCoin = false;
    // 0 means that no skin was set; the first of the role list then stands in.
    if (!CurrentSkinID) CurrentSkinID = RoleDataManager::Instance()->RoleList.front()->RoleID;
    ShowSkinInfo();
}

void UpgradeSkinPanelManager::ShowSkinInfo() {
    constexpr int kLevelsOfStar = 5;
    const int level = SkinDataManager::getSkinLevel(CurrentSkinID);
    const bool isTop = level >= SkinGrowth::kLastLevel;
    roleIcon->showGoods(CurrentSkinID);
    auto stars = fiveStarRoot->children();
    // A star stands for five levels and fills in part. Level 7 gives 7/5, cut to 1, for the first
    // star, 2/5 for the second, and a negative number, raised to 0, for the third.
    for (size_t i = 0; i < stars.size(); i++)
        stars[i]->get<Image>()->amount = clamp01(float(level - int(i) * kLevelsOfStar) / kLevelsOfStar);
    // At the last level both sides are equal, which showWorth takes as the sign of a full level.
    showWorth(Facts, {CurrentSkinID, level}, {CurrentSkinID, std::min(level + 1, SkinGrowth::kLastLevel)});
    FullLevelGo->setActive(isTop);
    Costs->setActive(!isTop);
    promoteAStar->setActive(!isTop);
    UpgradeBtn->object()->setActive(!isTop);
    size_t cell = 0;
    // Coins go onto the upgrade button, other goods into the material cells in turn. A cost beyond
    // the last cell is not displayed, and cells left over are hidden below, as they may still show
    // the previous skin's goods.
    for (auto [goods, count] : SkinGrowth::costOf(CurrentSkinID)) {
        if (goods == int(AllItems::金币)) UpgradeBtn->ask(AllItems::金币, count);
        else if (cell < materials.size()) {
            materials[cell]->object()->show();
            materials[cell++]->ask(goods, count);
        }
    }
    for (; cell < materials.size(); cell++) materials[cell]->object()->hide();
}

void UpgradeSkinPanelManager::OnClickUpdateBtn() {
    // Runs once the level has risen, so ShowSkinInfo already reads the new one.
    SkinGrowth::upgrade(CurrentSkinID, {this, [this] {
                                            ShowSkinInfo();
                                            celebrateGrowth(roleIcon->object());
                                            onUpgradeAction.get()();
                                        }});
}
void UpgradeSkinPanelManager::OnClickPormoteAStar() { ShowPanel(PanelName::ParticularUpgradeSkin_Window); }

// ---- To a star at once --------------------------------------------------------------------------------------------

static constexpr std::array kTickets{UpgradeType::三星直升券, UpgradeType::四星直升券, UpgradeType::五星直升券};

// Entry i of materials belongs to entry i of kTickets, so there may be no more cells than tickets.
// The first ticket on offer is chosen in advance, the lowest star coming first; 0 stands for none.
void ParticularUpgradeSkinManager::_OnPanelShown() {
    const int skin = UpgradeSkinPanelManager::CurrentSkinID;
    upgradeType = 0;
    for (size_t i = 0; i < materials.size(); i++) {
        const bool isOffered = SkinGrowth::isOffered(kTickets[i], skin);
        materials[i]->setActive(isOffered);
        materials[i]->child("Cost")->get<GoodsCost>()->ask(SkinGrowth::itemOf(kTickets[i]), 1);
        if (isOffered && !upgradeType) upgradeType = int(kTickets[i]);
    }
    OnClickMaterialDown(upgradeType);
}

// Serves both the player's click and the choice made at opening. Ticket 0 marks no tile, compares
// the level with itself and switches the Use button off.
void ParticularUpgradeSkinManager::OnClickMaterialDown(int ticket) {
    const int skin = UpgradeSkinPanelManager::CurrentSkinID, level = SkinDataManager::getSkinLevel(skin);
    upgradeType = ticket;
    for (size_t i = 0; i < materials.size(); i++)
        materials[i]->child("Cost")->child("Face")->get<Tile>()->choose(int(kTickets[i]) == ticket);
    showWorth(Facts, {skin, level}, {skin, ticket ? SkinGrowth::levelOf(UpgradeType(ticket)) : level});
    Use->get<Button>()->on = ticket > 0;
}

void ParticularUpgradeSkinManager::OnClickUpgrade() {
    SkinGrowth::upgradeWith(UpgradeType(upgradeType), UpgradeSkinPanelManager::CurrentSkinID,
                            {this, &ParticularUpgradeSkinManager::lifted});
}
// Closes this window first, then tells the opener. The step-by-step window may not exist, hence
// the test. It closes too when the last level is reached; otherwise it is redrawn with the new
// level and celebrates.
void ParticularUpgradeSkinManager::lifted() {
    HidePanelSelf();
    UpgradeSkinPanelManager::onUpgradeAction.get()();
    auto window = UpgradeSkinPanelManager::Instance();
    if (!window) return;
    if (SkinDataManager::getSkinLevel(UpgradeSkinPanelManager::CurrentSkinID) >= SkinGrowth::kLastLevel)
        return window->HidePanelSelf();  // nothing is left to do there
    window->ShowSkinInfo();
    celebrateGrowth(window->object()->below("roleIcon"));
}
