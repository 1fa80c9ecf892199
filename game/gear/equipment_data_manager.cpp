/*
 * Makes pieces from rows of the table, keeps the bag sorted and saved, and moves pieces between
 * the bag and the heroes. A piece is either in EquipmentList with belongTo 0, or on a hero's place
 * with that hero's id in belongTo. What it gives is rebuilt by refresh, which has to run after a
 * change of level or extra attributes. Changes to what is worn end in keep, which tidies the lists
 * that point into the bag, sorts it and saves it together with the hero concerned.
 */
#include "game/gear/equipment_data_manager.h"

#include "engine/base/numbers.h"
#include "engine/base/settings_store.h"
#include "game/core/mdebug.h"
#include "game/core/save_datas.h"
#include "game/core/single_mono_once.h"
#include "game/gear/owned_gear.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/tips_window.h"

template class SingleMono<EquipmentDataManager>;
DESCRIBE_TYPE(EquipmentDataManager)

// ---- Pieces

Shared<EquipmentData> EquipmentDataManager::getEquipmentData(GoodsId id) {
    return rowOf(DataManager::Instance()->Equipments, id);
}

// Works on a clone, so the row that others share stays untouched. An unknown id or a level outside
// 1 to 30 is logged and gives none. The piece isn't in the bag yet; that takes AddToPackage.
Shared<EquipmentData> EquipmentDataManager::CreateEquipment(GoodsId id, int level, bool isCount, bool send) {
    auto piece = cloneOf(getEquipmentData(id));
    if (!piece || level < 1 || level > EquipmentData::kTopLevel) {
        logError(fillIn("there is no equipment {0} of level {1}", int(id), level));
        return {};
    }
    piece->Level = level;
    refresh(*piece);
    if (isCount) {
        AchievementDataManager::Instance()->CountEquipmentNumber(send);
        AchievementDataManager::Instance()->CountEquipmentQualityNumber(*piece, send);
    }
    return piece;
}

// The value that an extra attribute adds to, by its id: four ids each.
static float FightAttribute::*valueOf(int attribute) {
    using F = FightAttribute;
    static constexpr std::array values{
        &F::Attack,        &F::HP,         &F::PhysicsDefense, &F::MagicDefense,  &F::Dodge,          &F::CritChance,
        &F::IgnoreDefense, &F::ColdDown,   &F::AntiPd,         &F::AntiMd,        &F::AntiCri,        &F::HitRate,
        &F::AntiIgoD,      &F::AntiCriDmg, &F::CritChance,     &F::IgnoreDefense, &F::AntiPd,         &F::AntiMd,
        &F::HitRate,       &F::AntiCri,    &F::AntiIgoD,       &F::AntiCriDmg,    &F::PhysicsDefense, &F::MagicDefense};
    // Ids 1 to 4 lead to Attack and 5 to 8 to HP; id 57 gives (57 - 1) / 4 = 14, which is
    // CritChance a second time. The 24 entries cover ids up to 96, and at() throws beyond that.
    return values.at((attribute - 1) / 4);
}

void EquipmentDataManager::refresh(EquipmentData& piece) {
    // Only the FightAttribute part is overwritten, while ID, level and extra attributes stay.
    // Starting from the row keeps repeated calls from piling up: Attack 100 with 10 per level is
    // 120 at level 3, an extra 15 makes 135, and a second refresh gives 135 again.
    static_cast<FightAttribute&>(piece) = getEquipmentData(piece.ID)->valuesAt(piece.Level);
    if (piece.AttributeId) piece.*valueOf(piece.AttributeId) += float(piece.AttributeValue);
    for (int id : piece.changeAttributeID)
        piece.*valueOf(id) += float(DataManager::Instance()->GetEquipmentChangeAttribute(id)->Value);
}

std::array<float, 2> EquipmentDataManager::getAttrbuteOfPart(const EquipmentData& piece, int level) {
    auto row = getEquipmentData(piece.ID);
    // Reckoned from the row, so the level may differ from the piece's own and extra attributes are
    // left out.
    return row ? row->mainOf(row->valuesAt(level)) : std::array<float, 2>();
}
std::array<int, 2> EquipmentDataManager::shownOfPart(const EquipmentData& piece, int level) {
    auto [first, second] = getAttrbuteOfPart(piece, level);
    // The fraction is cut off, not rounded: 12.9 shows as 12.
    return {int(first), int(second)};
}

// ---- The bag

void EquipmentDataManager::Init() {
    // Both lists point to pieces of the old bag, so they are emptied before it is read anew.
    EquipmentCompoundList = {};
    EquipmentSellList.clear();
    EquipmentList = SaveDatas::ReadEquipmentList();
    SortEquipmentList();
}

void EquipmentDataManager::put(const Shared<EquipmentData>& piece, bool send) {
    EquipmentList.push_back(piece);
    SortEquipmentList();
    SaveDatas::SaveEquipmentList(send);
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::获取装备, piece->Quality, 1);
}

void EquipmentDataManager::AddToPackage(const Shared<EquipmentData>& piece, bool send) {
    // The result of a CreateEquipment that failed can therefore be passed on as it is.
    if (!piece) return;
    put(piece, send);
    AchievementDataManager::UpLoadGameData("weapon", textOf(piece->ID));
}

void EquipmentDataManager::SortEquipmentList() {
    // The minus signs put high values first: quality 5 at level 1 stands before quality 4 at level
    // 30. Equal ones go by the lower ID. Taking the first of a screened list as the best relies on
    // this order.
    std::ranges::stable_sort(EquipmentList, {},
                             [](auto& piece) { return std::tuple(-piece->Quality, -piece->Level, piece->ID); });
}

Rows<EquipmentData> EquipmentDataManager::ScreenEquipments(AttributeEnum by, int value) const {
    if (by == AttributeEnum::EquipmentQuality)
        return filtered(EquipmentList, [&](auto& piece) { return piece->Quality == value; });
    if (by == AttributeEnum::EquipmentPart)
        return filtered(EquipmentList, [&](auto& piece) { return piece->Part == value; });
    MDebug::LogError("没有这个筛选选项");
    return {};
}

bool EquipmentDataManager::isBetter(const EquipmentData& piece, const Shared<EquipmentData>& worn) {
    // Quality decides and level only breaks a tie. An equal piece isn't better, and an empty place
    // loses to anything.
    return !worn || std::pair(piece.Quality, piece.Level) > std::pair(worn->Quality, worn->Level);
}
bool EquipmentDataManager::HaveBetterPartEquip(int part, const Shared<EquipmentData>& worn) const {
    return std::ranges::any_of(EquipmentList,
                               [&](auto& piece) { return piece->Part == part && isBetter(*piece, worn); });
}

void EquipmentDataManager::CheckNewEqu(const Shared<EquipmentData>& piece, bool& IsGetNewEqu) {
    auto& first = FightTeam::Instance()->ToPlayRole[0];
    if (!piece || !first || TutorialStepAnaly::TutorialPlaying) return;
    auto& worn = first->Equipments.at(piece->Part - 1);
    // Only quality counts here, unlike in isBetter. The flag is left alone when nothing is shown,
    // so one flag can serve for several pieces in a row.
    if (worn && worn->Quality >= piece->Quality) return;
    TipsWindow::Instance()->OpenEquWindow(true, piece);
    IsGetNewEqu = true;
}

// ---- What heroes wear

std::array<Shared<EquipmentData>, 4>& EquipmentDataManager::getRoleEquipmentList(HeroData& hero) {
    return hero.Equipments;
}

void EquipmentDataManager::keep(int wearer) {
    SettingsStore::Group together(settings());
    // A piece that has left the bag must not stay chosen for compounding or selling.
    forgetMissing(EquipmentList, EquipmentCompoundList);
    forgetMissing(EquipmentList, EquipmentSellList);
    SortEquipmentList();
    SaveDatas::SaveEquipmentList();
    if (wearer) SaveDatas::SaveRole(wearer);
}

// The piece is taken by value, because a reference into EquipmentList would not survive the erase
// below.
void EquipmentDataManager::PutOnEquipment(const HeroData& role, Shared<EquipmentData> piece, int id) {
    auto hero = wearerOf(role);
    if (!hero) return;
    // The erase both checks that the piece is in the bag and takes it out. It has to come last, so
    // that a piece for the wrong place stays in the bag.
    if (!piece || piece->Part != id + 1 || !std::erase(EquipmentList, piece))
        return logError(fillIn("what isn't in the bag can't be worn on place {0}", id));
    auto& place = hero->Equipments[id];
    if (place) {
        place->belongTo = 0;
        EquipmentList.push_back(place);
    }
    place = piece;
    piece->belongTo = hero->heroID();
    keep(piece->belongTo);
}

void EquipmentDataManager::TakeOffEquipment(const HeroData& role, int id) {
    auto hero = wearerOf(role);
    if (!hero) return;
    auto piece = std::exchange(hero->Equipments.at(id), nullptr);
    if (!piece) return MDebug::LogError("装备栏为空");
    EquipmentList.push_back(piece);
    // The wearer's id is read and cleared before keep runs: the piece is saved as nobody's, and
    // keep still knows which hero to save.
    keep(std::exchange(piece->belongTo, 0));
}

FightAttribute EquipmentDataManager::getAttribute(const HeroData& hero) {
    FightAttribute sum;
    for (auto& piece : hero.Equipments)
        if (piece) sum += *piece;
    return sum;
}

// ---- Selling

bool EquipmentDataManager::RefeshSellList(Shared<EquipmentData> piece, bool key) {
    return choose(EquipmentSellList, piece, key);
}

void EquipmentDataManager::SellEquipment() {
    // This group spans the sale and the saves in keep, which opens another one inside it.
    SettingsStore::Group together(settings());
    sell(EquipmentList, EquipmentSellList);
    keep();
}
