/*
 * Finds the season that the server names, loads its tables and the player's state, turns
 * experience into levels and hands out goods. GetConfigs is the way in: it calls loadSeason when
 * the season or theme is another, and that fills the tables before read puts the saved state into
 * them. AddMedalExp, the unlocks, receive and ResetMedalTask change the members and then call
 * SaveMedalData, which writes the season's text and fires onChange. medalInfo is null until a
 * season was loaded, so MedalActivityInTime has to be asked first.
 */
#include "game/tasks/medal_data_manager.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "game/core/goods_ids.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/event_center.h"
#include "game/ui/tips_window.h"

template class SingleMono<MedalDataManager>;
DESCRIBE_TYPE(MedalDataManager)
Global<Event<>> MedalDataManager::onChange;

// Both may be called before a season is loaded: GetConfigs returns until the data is there, and
// ResetMedalTask leaves a mark.
static const AtReset dayOfMedals("MedalDataManager::GetConfigs", &MedalDataManager::GetConfigs);
static const AtReset weekOfMedals("MedalDataManager::ResetMedalTask", &MedalDataManager::ResetMedalTask);

// A week began before the season was loaded; its reset isn't lost when the game ends before that, either.
static constexpr const char* kWeekWaits = "medalWeekWaits";

static std::string saveSlot() { return SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::星甲勋章); }

// ---- Which season runs --------------------------------------------------------------------------------------------

void MedalDataManager::Init() {
    MedalActivityPhaseIndex = 0;
    GetConfigs();
}

void MedalDataManager::GetConfigs() {
    if (!DataManager::LoadOver) return;
    const auto period = QBaseData::GetServerPeriod("MedalActivity");
    const int season = QBaseData::GetServerParamI("MedalActivityPhaseIndex", -1);
    const int type = QBaseData::GetServerParamI("MedalTypeIndex", -1);
    const DateTime now = TimeDataManager::NowTime();
    const bool isKnown = period && season >= 0 && type >= 0;
    // Logged only when a running season is lost, not at each call without one.
    if (!isKnown && MedalActivityInTime) MDebug::LogError("没有获取到服务器星甲勋章活动时间！");
    // The last day counts to its end only if the server names a time of it.
    const bool wasOver = isKnown && now >= (period->end + TimeSpan::ofDays(1) - TimeSpan::ofSeconds(1)).midnight();
    // An end of the 10th at 00:00 becomes the 10th at 23:59:59 and then its midnight, so the 9th
    // is the last day. An end of the 10th at 12:00 becomes midnight of the 11th, so the 10th still
    // counts in full.
    MedalActivityInTime = isKnown && now >= period->begin && !wasOver;
    // The season is over, so the server is asked for news, but at most once a minute however often
    // this method is called.
    if (wasOver && TimeDataManager::isServerTime && Clock::real() >= nextQuestion) {
        constexpr double kSecondsBetweenQuestions = 60;
        nextQuestion = Clock::real() + kSecondsBetweenQuestions;
        QKalvora::getPackageListData();
    }
    // The tables and state of the last season stay loaded; only the flag tells that they no longer
    // count.
    if (!MedalActivityInTime) return;
    medalActivityBeginTime = period->begin.text("yyyy-M-d");
    // A second less, to agree with the rule above: an end of the 10th at 00:00 is shown as the
    // 9th.
    medalShowEndTime = (period->end - TimeSpan::ofSeconds(1)).text("yyyy-M-d");
    // theme starts as 0 and the type is raised to at least 1, so the first call loads even season
    // 0.
    if (season != MedalActivityPhaseIndex || std::max(type, 1) != theme) loadSeason(season, std::max(type, 1));
}

void MedalDataManager::loadSeason(int season, int type) {
    MedalActivityPhaseIndex = season;
    // Keeps the type that was asked for, not the one fallen back to below; otherwise GetConfigs
    // would see a difference and load again at each call.
    theme = type;
    auto themes = LoadDatas::LoadData<Medal>("ConfigData/Medal", "Medal");
    medalInfo = rowOf(themes, type, &Medal::Type);
    if (!medalInfo) medalInfo = themes.back();
    auto levels = LoadDatas::LoadData<MedalReward>("ConfigData/MedalReward", "MedalReward");
    const bool hasRows = rowOf(levels, type, &MedalReward::Type) != nullptr;
    // A theme without rewards of its own gets those of the theme in the last row.
    const int group = hasRows ? type : levels.back()->Type;
    medalRewardList = filtered(levels, [&](auto& row) { return row->Type == group; });
    medalTaskList = LoadDatas::LoadData<MedalTask>("ConfigData/MedalTask", "MedalTask");

    // A season that isn't in the save yet starts from here, and nothing of the season before is
    // carried over.
    playerMedalLevel = playerMedalExp = hadReceivedExp = 0;
    normalAdvance = superAdvance = false;
    readEntries(saveSlot(), SaveDataManager::GetGameArchiveDic(saveSlot()), "|", [&](const std::string& text) {
        auto fields = split(text, ",");
        if (fields.size() < 8) throw std::invalid_argument("a season has eight fields");
        // The save holds every season played; only the text of this one is read into the members.
        if (parseInt(fields[7]) == season) read(fields);
    });
    InitMedalTaskEvent();
    // Has to come after the save was read, or the old week's counts would replace the zeros.
    if (MPlayerPrefs::HasKey(kWeekWaits)) ResetMedalTask();
    onChange.get()();
}

void MedalDataManager::ResetMedalTask() {
    // Without tasks there is nothing to reset and no season to save, so the reset is left for
    // loadSeason.
    if (medalTaskList.empty()) return MPlayerPrefs::SetInt(kWeekWaits, 1);
    // The mark's removal and the save belong together: the first without the second would lose the
    // reset.
    SettingsStore::Group together(settings());
    MPlayerPrefs::DeleteKey(kWeekWaits);
    hadReceivedExp = 0;
    for (auto& task : medalTaskList) task->reachedTimes = 0;
    SaveMedalData();
}

void MedalDataManager::ClearMedalData() {
    if (!MedalActivityInTime) return;
    playerMedalLevel = playerMedalExp = 0;
    normalAdvance = superAdvance = false;
    for (auto& row : medalRewardList) row->receivedProgress = 0;
    // Resets the week's counts as well, and saves everything cleared above.
    ResetMedalTask();
}
void MedalDataManager::ClearAllMedalData() {
    SettingsStore::Group together(settings());
    // Emptied first, because ClearMedalData writes the running season anew. Without a running
    // season the save stays empty.
    SaveDataManager::SaveData(saveSlot(), "");
    ClearMedalData();
}

// ---- The save: a text for each season -----------------------------------------------------------------------------

void MedalDataManager::read(const std::vector<std::string>& fields) {
    // Fields in order: level, experience, the two unlocks, the week's experience from tasks, the
    // rewards taken, the tasks' counts, and the season. Unreadable numbers become 0, and all are
    // brought into range.
    playerMedalLevel = std::clamp(readInt(fields[0], 0), 0, kTopLevel);
    playerMedalExp = std::max(0, readInt(fields[1], 0));
    normalAdvance = readBool(fields[2], false);
    superAdvance = readBool(fields[3], false);
    hadReceivedExp = std::max(0, readInt(fields[4], 0));
    // One digit for each reward row, by position: "2-1-0" means both tracks taken in the first
    // row, the first track in the second, nothing in the third.
    auto received = split(fields[5], "-");
    bool isDamaged = received.size() < medalRewardList.size();
    for (size_t i = 0; i < std::min(received.size(), medalRewardList.size()); i++) {
        isDamaged |= !readInt(received[i]);
        int progress = medalRewardList[i]->receivedProgress = std::clamp(readInt(received[i], 0), 0, 2);
        // Goods of the second track can't have been taken without an unlock, so a lost unlock is
        // restored from them.
        if (progress == 2 && !superAdvance) normalAdvance = true;
        // In the same way a reward taken in row i proves level i + 1.
        if (progress) playerMedalLevel = std::max(playerMedalLevel, int(i) + 1);
    }
    for (auto& entry : splitNonEmpty(fields[6], "-")) {
        auto parts = split(replace(entry, "=", ">"), ">");  // older saves have "="
        auto task = rowOf(medalTaskList, readInt(parts[0], -1), &MedalTask::id);
        auto times = parts.size() == 2 ? readInt(parts[1]) : std::nullopt;
        // A task that the table no longer has counts as damage, too, as its count would vanish
        // with the next save.
        isDamaged |= !task || !times;
        if (task && times) task->reachedTimes = std::max(0, *times);
    }
    // The text is kept aside before a later save overwrites it with the repaired values.
    if (isDamaged) keepDamaged(saveSlot(), join(fields, ","));
    // The bars may be shorter now than when this was saved, so the experience may be enough for
    // more levels.
    riseLevels();
}

// Replaces the text of the running season in its place, or appends it. Texts of other seasons are
// passed on as they are, and a second text of the running season is dropped.
void MedalDataManager::SaveMedalData() {
    std::vector<std::string> received, tasks, seasons;
    for (auto& row : medalRewardList) received.push_back(textOf(row->receivedProgress));
    for (auto& task : medalTaskList) tasks.push_back(fillIn("{0}>{1}", task->id, task->reachedTimes));
    const std::string own = join(
        std::vector{textOf(playerMedalLevel), textOf(playerMedalExp), textOf(normalAdvance), textOf(superAdvance),
                    textOf(hadReceivedExp), join(received, "-"), join(tasks, "-"), textOf(MedalActivityPhaseIndex)},
        ",");
    bool isThere = false;
    for (auto& text : splitNonEmpty(SaveDataManager::GetGameArchiveDic(saveSlot()), "|")) {
        auto fields = split(text, ",");
        const bool isOwn = fields.size() >= 8 && readInt(fields[7], -1) == MedalActivityPhaseIndex;
        if (!isOwn) seasons.push_back(text);
        else if (!std::exchange(isThere, true)) seasons.push_back(own);
    }
    if (!isThere) seasons.push_back(own);
    SaveDataManager::SaveData(saveSlot(), join(seasons, "|"));
    MDebug::Log("星甲勋章" + own);
    // Listeners hear of it after the save, when all members agree with each other.
    onChange.get()();
}

// ---- Experience ---------------------------------------------------------------------------------------------------

const MedalReward& MedalDataManager::playerNextMedalReward() const {
    // Rows count from 0, so the row at index 3 holds what a player of level 3 needs for level 4.
    // At the top level the last row is used. The list must not be empty.
    return *medalRewardList.at(size_t(std::clamp(playerMedalLevel, 0, int(medalRewardList.size()) - 1)));
}

// With 250 experience at level 3 and bars of 100 and 120, the player reaches level 5 and keeps 30,
// if the next bar is longer than that.
void MedalDataManager::riseLevels() {
    // A bar of 0 would let the loop run through the levels without using up experience.
    while (playerMedalLevel < kTopLevel && playerNextMedalReward().exp > 0 &&
           playerMedalExp >= playerNextMedalReward().exp) {
        playerMedalExp -= playerNextMedalReward().exp;
        playerMedalLevel++;
    }
    // Nothing is left to gain, so the bar is shown full.
    if (playerMedalLevel == kTopLevel) playerMedalExp = playerNextMedalReward().exp;
}

void MedalDataManager::AddMedalExp(int value, bool isTask) {
    if (gainExp(value, isTask)) SaveMedalData();
}
bool MedalDataManager::gainExp(int value, bool isTask) {
    if (!MedalActivityInTime || playerMedalLevel >= kTopLevel) return false;
    if (isTask) {
        // Cut to what the week still allows: with a limit of 1000 and 950 received, a task of 80
        // gives 50. Beyond the limit it gives 0. The value must not be negative, as clamp needs
        // its bounds in order.
        value = std::clamp(medalInfo->limit - hadReceivedExp, 0, value);
        hadReceivedExp += value;
    }
    playerMedalExp += value;
    riseLevels();
    // False when nothing was gained, which spares AddMedalExp a save.
    return value > 0;
}

// ---- The second track ---------------------------------------------------------------------------------------------

std::vector<GoodsInfo> MedalDataManager::advance(bool& unlock, const std::string& rewards) {
    // Unlock, goods and save are one step: goods without the saved unlock could be had again.
    SettingsStore::Group together(settings());
    unlock = true;
    sayTip("成功升级星甲勋章！");
    auto given = goodsOf(rewards, true);
    for (auto& goods : given)
        if (goods.Type != int(AllItems::勋章经验)) GoodsGrants::AddAllData(goods.Type, goods.Num, OUTPUTTYPE::星甲勋章);
    // Also saves what SuperAdvance gained just before.
    SaveMedalData();
    return given;
}

bool MedalDataManager::isRunning() const {
    if (MedalActivityInTime) return true;
    MDebug::LogError("没有进行中的星甲勋章活动");
    sayTip("星甲勋章活动已结束");
    return false;
}

std::vector<GoodsInfo> MedalDataManager::NormalAdvance() {
    if (!isRunning()) return {};
    return advance(normalAdvance, medalInfo->reward1);
}
std::vector<GoodsInfo> MedalDataManager::SuperAdvance() {
    constexpr int kExperience = 2500;
    if (!isRunning()) return {};
    // Given here as a number, which is why advance passes over the experience among the goods. It
    // doesn't count against the weekly limit.
    gainExp(kExperience, false);
    return advance(superAdvance, medalInfo->reward2);
}

// ---- Rewards ------------------------------------------------------------------------------------------------------

std::vector<GoodsInfo> MedalDataManager::goodsOf(const std::string& rewards, bool handedOut) {
    // "101:5:1,102:3:0" gives both goods, but with handedOut only 5 of 101. Entries with the id 0
    // are left out.
    std::vector<GoodsInfo> goods;
    for (auto& entry : splitNonEmpty(rewards, ",")) {
        auto parts = split(trim(entry), ":");
        if (handedOut && (parts.size() < 3 || parts[2] != "1")) continue;
        if (parts.size() >= 2 && parts[0] != "0") goods.emplace_back(parseInt(parts[0]), parseInt(parts[1]), 1);
    }
    return goods;
}

OrderedMap<int, MedalRewardData> MedalDataManager::reviewOf(bool isAdvanced) const {
    OrderedMap<int, MedalRewardData> totals;
    for (auto& row : medalRewardList)
        for (auto& goods : goodsOf(isAdvanced ? row->medal2 : row->medal1)) {
            auto& total = totals[goods.Type];
            total.amount += goods.Num;
            // Progress 1 covers the first track, 2 both: a row with 1 counts as received in the
            // first review, not in the advanced one.
            if (row->receivedProgress > int(isAdvanced)) total.receivedCount += goods.Num;
        }
    return totals;
}

bool MedalDataManager::canReceive(const MedalReward& row) const {
    if (playerMedalLevel < row.level) return false;
    // A row whose first reward was taken can be received again after an unlock, for the second. A
    // track without goods never makes a row wait.
    return (row.receivedProgress == 0 && !goodsOf(row.medal1).empty()) ||
           (row.receivedProgress < 2 && medalAdvanced() && !goodsOf(row.medal2).empty());
}
bool MedalDataManager::hasBonusNotReceive() const {
    return MedalActivityInTime && std::ranges::any_of(medalRewardList, [&](auto& row) { return canReceive(*row); });
}
int MedalDataManager::GetCurrentReceiveRewardIndex() const {
    const int wanted = medalAdvanced() ? 1 : 0;  // of whom more was unlocked, the first that still has some of it
    auto first = std::ranges::find_if(medalRewardList, [wanted](auto& row) { return row->receivedProgress == wanted; });
    // When no row fits, the row of the player's own level is given: index 6 for level 7, and 0 for
    // level 0.
    return first == medalRewardList.end() ? std::max(0, playerMedalLevel - 1) : int(first - medalRewardList.begin());
}

void MedalDataManager::receive(const Rows<MedalReward>& rows) {
    if (!isRunning()) return;
    OrderedMap<int, int> counts;
    SettingsStore::Group together(settings());
    for (auto& row : rows) {
        // Callers may pass the whole list; rows that aren't reached are left as they are.
        if (playerMedalLevel < row->level) continue;
        auto take = [&](const std::string& rewards) {
            for (auto& goods : goodsOf(rewards)) counts[goods.Type] += goods.Num;
        };
        // Both questions need the old progress, so it is raised only afterwards. An unlocked
        // player takes both rewards of an untouched row, but only the second where the progress is
        // 1.
        if (!row->receivedProgress) take(row->medal1);
        if (medalAdvanced() && row->receivedProgress < 2) take(row->medal2);
        row->receivedProgress = std::max(row->receivedProgress, medalAdvanced() ? 2 : 1);
    }
    if (counts.empty()) return;
    std::vector<GoodsInfo> given;
    // Summed up by goods first: two rows with 3 and 4 of the same goods make one grant of 7 and
    // one entry in the window.
    for (auto& [goods, count] : counts) {
        GoodsGrants::AddAllData(goods, count, OUTPUTTYPE::星甲勋章);
        given.emplace_back(goods, count, 0);
    }
    SaveMedalData();
    GoodsGrants::SetGetWindowUI(given);
}
