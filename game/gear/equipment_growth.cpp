// How equipment gets better: level by level, by breaks, and five into one.
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "game/core/mdebug.h"
#include "game/core/save_datas.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/owned_gear.h"
#include "game/heroes/role_data_manager.h"
#include "game/legends/epic_mission_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"

// ---- Levels

// Quality 6 has the later rows of the table to itself. Its gold is that of the row before.
static Shared<Strengthening> stepOf(const EquipmentData& piece, int sixth = 29) {
    // Qualities below 6 use the level as the index. For quality 6, level 1 reads row 30 and, with
    // 28 for gold, row 29. Callers must rule out the top level first: a piece of quality 5 at
    // level 30 would read the first row of quality 6.
    return DataManager::Instance()->EquipmentLevelData[piece.Level + (piece.Quality == 6 ? sixth : 0)];
}
static bool isAtTop(const EquipmentData& piece) { return piece.Level >= EquipmentData::kTopLevel; }

std::vector<int> EquipmentDataManager::getLevelUpMaterial(const Shared<EquipmentData>& piece) {
    return piece && !isAtTop(*piece) ? stepOf(*piece)->Material1 : std::vector<int>();
}
int EquipmentDataManager::getLevelUpGold(const EquipmentData& piece) {
    return isAtTop(piece) ? 0 : stepOf(piece, 28)->GoldCount;
}
int EquipmentDataManager::getLevelUpProb(const EquipmentData& piece) {
    return isAtTop(piece) ? 0 : stepOf(piece)->Prob;
}

int EquipmentDataManager::getCostDiamond(const Shared<EquipmentData>& piece) {
    int sum = 0;
    // Adds up the steps from the present level to just below the player's: a piece at level 3 and
    // a player at 6 take rows 3, 4 and 5. A null piece, quality 6 or a level already reached gives
    // 0.
    if (piece && piece->Quality < 6)
        for (int level = piece->Level; level < EquipmentData::MaxLevel(); level++)
            sum += DataManager::Instance()->EquipmentLevelData[level]->TotalDiamond;
    return sum;
}

bool EquipmentDataManager::TryLevelUp(const Shared<EquipmentData>& piece) {
    // A draw equal to the percentage still succeeds, so at 100 it can't fail. A failure leaves the
    // piece as it was.
    if (getLevelUpProb(*piece) < Random::through(0, 100)) return false;
    EquipmentLevleUp(piece);
    return true;
}

void EquipmentDataManager::EquipmentLevleUp(const Shared<EquipmentData>& piece, bool breakMaxLevel) {
    // breakMaxLevel lifts the limit of the player's level only; kTopLevel holds in any case.
    if (isAtTop(*piece) || (!breakMaxLevel && piece->Level >= EquipmentData::MaxLevel()))
        return MDebug::LogError("装备达到最大等级");
    // Quality 6 draws an extra attribute on reaching 5, 10 and so on up to 30, so the step from 4
    // to 5 brings one. It is added before addLevels, whose refresh then counts it in. The best
    // tier is left out of this draw.
    if (piece->Quality == 6 && (piece->Level + 1) % 5 == 0)
        piece->changeAttributeID.push_back(SelectAttribute(piece->Part, false));
    addLevels(piece, 1);
}
void EquipmentDataManager::EquipmentLevelUpOneKey(const Shared<EquipmentData>& piece) {
    // At or above the player's level the difference is below 1, and addLevels returns without
    // saving.
    addLevels(piece, EquipmentData::MaxLevel() - piece->Level);
}

void EquipmentDataManager::addLevels(Shared<EquipmentData> piece, int levels) {
    if (levels < 1) return;
    SettingsStore::Group together(settings());
    // The level has to change before refresh, which reads it.
    piece->Level += levels;
    refresh(*piece);
    AchievementDataManager::Instance()->CountEquipmentLevelUpTimes(levels);
    // Called once per level, so three levels in one go count as three.
    for (int i = 0; i < levels; i++) AchievementDataManager::Instance()->FinishIntensify(1);
    // belongTo is 0 for a piece in the bag, and then no hero is saved.
    keep(piece->belongTo);
    tellMissions(EPIC_MISSION_TYPE::装备升级, piece->Level);
}

// ---- Extra attributes

std::vector<int> EquipmentDataManager::SelectPart(int part, bool selectBest) {
    std::vector<int> ids;
    // selectBest adds tier 4 to the others; it doesn't narrow the choice to it.
    for (auto& row : DataManager::Instance()->equipmentReset)
        if (row->Type == part && (selectBest || row->Color != 4)) ids.push_back(row->ID);
    return ids;
}

// The first one is a little likelier than its weight says.
int EquipmentDataManager::SelectAttribute(int part, bool selectBest) {
    auto ids = SelectPart(part, selectBest);
    auto weight = [](int id) { return DataManager::Instance()->GetEquipmentChangeAttribute(id)->Probability; };
    int total = 0;
    for (int id : ids) total += weight(id);
    // With weights 10, 20 and 30 a draw up to 10 takes the first id, 11 to 30 the second and 31 to
    // 60 the third.
    int draw = Random::through(0, total);
    for (int id : ids)
        if ((draw -= weight(id)) < 1) return id;
    // Reached when the part has no rows to draw from, as a draw is at most the total of the
    // weights.
    return 0;
}

void EquipmentDataManager::RemouldAttribute(const Shared<EquipmentData>& piece, int changePos) {
    // changePos counts the extra attributes the piece already has; at() throws for one it lacks.
    // The best tier can come here, unlike when levelling. The old value vanishes because refresh
    // starts again from the row.
    piece->changeAttributeID.at(changePos) = SelectAttribute(piece->Part, true);
    refresh(*piece);
    keep(piece->belongTo);
}

std::vector<EquipmentDataManager::AttributeShow> EquipmentDataManager::GetAttributeShowList(int part) {
    std::vector<AttributeShow> shown;
    std::string name;
    for (int id : SelectPart(part, true)) {
        auto row = DataManager::Instance()->GetEquipmentChangeAttribute(id);
        // Rows of one attribute are merged only while they follow each other in the table. Values
        // 5, 8 and 12 under one name become a single entry from 5 to 12, with the id of the first.
        if (row->Attribute != name) shown.push_back({id, row->Value, row->Value});
        name = row->Attribute;
        shown.back().minValue = std::min(shown.back().minValue, row->Value);
        shown.back().maxValue = std::max(shown.back().maxValue, row->Value);
    }
    return shown;
}

// ---- Breaks

Rows<EquipmentData> EquipmentDataManager::ScreenBreakEquip(int part) const {
    return filtered(EquipmentList, [&](auto& piece) { return piece->Part == part && piece->Quality == 5; });
}

Shared<EquipmentData> EquipmentDataManager::BreakEquip(Shared<EquipmentData> piece, Rows<EquipmentData> materials) {
    // A worn piece needn't be in the bag, but the materials must be, and the piece can't be its
    // own material.
    bool areThere =
        (piece->belongTo || contains(EquipmentList, piece)) && std::ranges::all_of(materials, [&](auto& material) {
            return material != piece && contains(EquipmentList, material);
        });
    if (!areThere || piece->UpId.empty()) return {};
    // The new piece starts at level 1, whatever level the old one had. What can fail is done by
    // the next line, before anything is used up.
    auto better = CreateEquipment(Random::of(piece->UpId), 1, false);
    if (!better) return {};
    SettingsStore::Group together(settings());
    for (auto& material : materials) std::erase(EquipmentList, material);
    // The wearer passes from the old piece to the new one. With 0 the old one lay in the bag and
    // the new one goes there; otherwise it takes over the hero's place for that part.
    better->belongTo = std::exchange(piece->belongTo, 0);
    if (!better->belongTo) {
        std::erase(EquipmentList, piece);
        AddToPackage(better);
    } else RoleDataManager::Instance()->FindRoleInRolelist(better->belongTo)->Equipments.at(piece->Part - 1) = better;
    keep(better->belongTo);
    return better;
}

// ---- Five into one

bool EquipmentDataManager::hasEmpty() const { return contains(EquipmentCompoundList, nullptr); }
bool EquipmentDataManager::isCompoundListEmpty() const {
    return std::ranges::none_of(EquipmentCompoundList, [](auto& piece) { return bool(piece); });
}

int EquipmentDataManager::PutInCompoundList(const Shared<EquipmentData>& piece) {
    // With 4 as the highest quality let in, a compound gives quality 5 at most.
    if (piece->Quality > 4) {
        MDebug::LogError("装备品质过高，无法合成");
        return -1;
    }
    auto place = std::find(EquipmentCompoundList.begin(), EquipmentCompoundList.end(), nullptr);
    // Gives -1 when the five places are taken or the piece lies in one already, so a piece can't
    // count twice.
    if (place == EquipmentCompoundList.end() || contains(EquipmentCompoundList, piece)) return -1;
    *place = piece;
    return int(place - EquipmentCompoundList.begin());
}

// Completes what the player has begun, or takes the lowest quality of which there are five.
bool EquipmentDataManager::PutInCompoundListOneKey() {
    // A copy, so that each quality tried starts again from what the player had put in.
    auto begun = EquipmentCompoundList;
    auto chosen = std::find_if(begun.begin(), begun.end(), [](auto& piece) { return bool(piece); });
    // Something begun fixes the quality; otherwise 1 to 4 are tried. With three pieces of quality
    // 1 and five of quality 2, the first round leaves two places empty and is thrown away, and the
    // second succeeds.
    int first = chosen == begun.end() ? 1 : (*chosen)->Quality, last = chosen == begun.end() ? 4 : first;
    for (int quality = first; quality <= last; quality++) {
        EquipmentCompoundList = begun;
        for (auto& piece : ScreenEquipments(AttributeEnum::EquipmentQuality, quality))
            if (hasEmpty()) PutInCompoundList(piece);
        if (!hasEmpty()) return true;
    }
    // When nothing fits, the pieces the player had put in are taken out too.
    EquipmentCompoundList = {};
    return false;
}

Shared<EquipmentData> EquipmentDataManager::EquipmentCompound() {
    int level = 0;
    for (auto& piece : EquipmentCompoundList) {
        if (!piece || !contains(EquipmentList, piece)) return {};
        // The new piece gets the highest level among the five: 3, 7, 1, 1 and 2 make 7.
        level = std::max(level, piece->Level);
    }
    int quality = EquipmentCompoundList.back()->Quality + 1;
    auto better = filtered(DataManager::Instance()->Equipments, [&](auto& row) { return row->Quality == quality; });
    if (better.empty()) return {};
    SettingsStore::Group together(settings());
    // The exchange empties the list at once, while the loop runs over the five it held.
    for (auto& piece : std::exchange(EquipmentCompoundList, {})) std::erase(EquipmentList, piece);
    auto made = CreateEquipment(Random::of(better)->ID, level, false);
    // put and not AddToPackage, so the upload for new pieces is skipped. Of the achievements only
    // the one for quality counts it, as CreateEquipment was told not to count.
    put(made, true);
    AchievementDataManager::Instance()->CountEquipmentQualityNumber(*made, true);
    return made;
}
