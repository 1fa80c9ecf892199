/*
 * Keeps the day's guild tasks: what is done, which rewards were taken, and the contribution that
 * opens the progress prizes. finish marks a task as done, GetDailyReward trades it for guild money
 * and contribution, and GetProgressReward pays out once the contribution reaches a prize's degree.
 * The flags lie in the player's settings. What the guild gains travels as open requests, so a
 * reward is booked here first, and a refusal comes back later through keepForNextGuild.
 */
#include "game/guild/union_tasks.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/guild/union_manager.h"
#include "game/items/goods_grants.h"
#include "game/sdk/open_requests.h"
#include "game/shop_events/buy_windows.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/tips_window.h"

static const AtReset guildTasksOfDay("UnionDailyTaskManagerWindow::ClearData", UnionTasks::ClearData);
static const AtPurchase boughtFromGuild([](const GroupShop&) { UnionTasks::finish(UnionTasks::Shop); });

// The flags of a day; all but the contribution have a number behind them
static constexpr const char* FinishUnionTaskNum = "funiontasks";
static constexpr const char* GetUnionTaskReward = "getureward";
static constexpr const char* GetContribution = "getcon";
static constexpr const char* getProgressReward = "getprorew";

// No day brings more, whatever a damaged save says.
static constexpr int kMostTimes = 9, kMostContribution = 999;
// The numbered flags are read only through this clamp, so the rest can rely on 0 to 9: a saved 250
// counts as 9, and -3 as 0.
static int guildFlag(const char* flag, int number) {
    return std::clamp(MPlayerPrefs::GetInt(flag + textOf(number)), 0, kMostTimes);
}
static void setGuildFlag(const char* flag, int number, int value) {
    if (guildFlag(flag, number) != value) MPlayerPrefs::SetInt(flag + textOf(number), value);
}

// Rests on the order of Task: GiveGold must stay the first donation, with nothing but donations
// after it.
static bool isDonation(UnionTasks::Task task) { return task >= UnionTasks::GiveGold; }

// A donation is paid for: what it brings can still be taken on the next day.
void UnionTasks::ClearData() {
    MPlayerPrefs::DeleteKey(GetContribution);
    for (int i = 0; i < kTasks; i++) {
        const Task task = Task(i);
        // Must be worked out before the keys are deleted. A donation made three times and taken
        // once carries 2 over, and the new day starts with 2 done and none taken.
        const int untaken = isDonation(task) ? finished(task) - guildFlag(GetUnionTaskReward, task) : 0;
        for (auto flag : {FinishUnionTaskNum, GetUnionTaskReward}) MPlayerPrefs::DeleteKey(flag + textOf(i));
        if (untaken > 0) setGuildFlag(FinishUnionTaskNum, task, untaken);
    }
    for (int prize = 0; prize < kPrizes; prize++) MPlayerPrefs::DeleteKey(getProgressReward + textOf(prize));
}

// ---- Doing them ----------------------------------------------------------------------------------------------------

static const GroupTaskData& rowOfTask(UnionTasks::Task task) { return *DataManager::Instance()->GroupTask.at(task); }

UnionTasks::Progress UnionTasks::progressOf(Task task) {
    constexpr int kStages = 5, kFights = 3;
    auto counted = AchievementDataManager::Instance();
    if (task == Stages) return {counted->FinishStoryModeTimesToday, kStages};
    if (task == Arena) return {counted->EnterPVPTimesToday, kFights};
    return {finished(task), isDonation(task) ? rowOfTask(task).day_time : 1};
}

void UnionTasks::lookUp() {
    finish(LogIn);
    // progressOf reads these two from the achievement counters, but canTake goes by the flag, so
    // it has to be raised here before their rewards can be taken.
    for (Task task : {Stages, Arena})
        if (auto progress = progressOf(task); progress.done >= progress.target) finish(task);
}

void UnionTasks::finish(Task task) {
    // A donation counts up because each one earns its own reward; the others are set to 1, so
    // finishing them again changes nothing.
    setGuildFlag(FinishUnionTaskNum, task, isDonation(task) ? finished(task) + 1 : 1);
}
int UnionTasks::finished(Task task) { return guildFlag(FinishUnionTaskNum, task); }
bool UnionTasks::isOver(Task task) { return guildFlag(GetUnionTaskReward, task) >= rowOfTask(task).day_time; }
// Takings follow what is done, up to day_time: with a donation made 5 times and a day_time of 3,
// three can be taken today, and ClearData carries the other 2 over.
bool UnionTasks::canTake(Task task) { return !isOver(task) && finished(task) > guildFlag(GetUnionTaskReward, task); }

// ---- What they bring -----------------------------------------------------------------------------------------------

static constexpr const char* kGuildAsset = "guild asset";

struct AssetReport {  // "100023/contribution/20/638450000000000000/4"
    int guild, more;
    std::optional<UnionAssetType> asset;
    UnionTasks::Task task;
    explicit AssetReport(const OpenRequest& report) {
        auto parts = split(report.subject, "/");
        // Pads a short subject with empty parts, so one without a task falls back to LogIn, which
        // is no donation and isn't given back on a refusal.
        parts.resize(5);
        guild = readInt(parts[0], 0);
        asset = enumValue<UnionAssetType>(parts[1]);
        more = readInt(parts[2], 0);
        task = UnionTasks::Task(readInt(parts[4], UnionTasks::LogIn));  // older ones don't say
    }
};

static void reportAsset(const OpenRequest& report) {
    const AssetReport said(report);
    if (!said.asset) throw std::invalid_argument("a guild has nothing of that name");
    UnionManager::UpdateUnionData(said.guild, *said.asset, said.more, report.subject, OpenRequests::answerTo(report));
}
// He is no longer in that guild. What he has paid for can be taken once more, for his next one.
static void keepForNextGuild(const OpenRequest& report) {
    const AssetReport said(report);
    // One taking sends two reports, for money and for contribution. Acting on just one of them
    // keeps a refused pair from giving back two takings.
    if (said.asset != UnionAssetType::contribution) return;
    sayTip(fillIn("{0}点贡献没能交给公会，你可能已经不在那里了", said.more));
    if (isDonation(said.task)) UnionTasks::finish(said.task);
}
static const RequestKind guildAssets(kGuildAsset, {.ask = reportAsset,
                                                   .granted = [](const OpenRequest&, const Json&) {},
                                                   .refused = keepForNextGuild});

static void openReport(UnionTasks::Task task, UnionAssetType asset, int more) {
    // The new number keeps apart two takings of the same donation, whose reports would otherwise
    // read alike.
    OpenRequests::Open(kGuildAsset, fillIn("{0}/{1}/{2}/{3}/{4}", UnionManager::MyUnionID(), enumName(asset), more,
                                           OpenRequests::newNumber(), int(task)));
}

void UnionTasks::GetDailyReward(Task task) {
    if (!canTake(task)) return;
    const GroupTaskData& row = rowOfTask(task);
    SettingsStore::Group together(settings());
    setGuildFlag(GetUnionTaskReward, task, guildFlag(GetUnionTaskReward, task) + 1);
    MPlayerPrefs::SetInt(GetContribution, contribution() + row.contribution);
    openReport(task, UnionAssetType::money, row.money);
    openReport(task, UnionAssetType::contribution, row.contribution);
    GoodsGrants::SetGetWindowUI({{kFund, row.money, 0}, {kMerit, row.contribution, 0}});
}

int UnionTasks::contribution() { return std::clamp(MPlayerPrefs::GetInt(GetContribution), 0, kMostContribution); }
bool UnionTasks::isPrizeTaken(int prize) { return guildFlag(getProgressReward, prize) != 0; }

// Gives the right answer even before lookUp has run: LogIn counts as done because he is here, and
// Stages and Arena go by their counters, where canTake would still say no.
static bool gives(UnionTasks::Task task) {
    if (isDonation(task)) return UnionTasks::canTake(task);
    const auto progress = UnionTasks::progressOf(task);
    return !UnionTasks::isOver(task) && (task == UnionTasks::LogIn || progress.done >= progress.target);
}
bool UnionTasks::isAnythingToTake() {
    for (int task = 0; task < kTasks; task++)
        if (gives(Task(task))) return true;
    for (int prize = 0; prize < kPrizes; prize++)
        if (!isPrizeTaken(prize) &&
            contribution() >= DataManager::Instance()->GroupTaskReward.at(size_t(prize))->degree)
            return true;
    return false;
}

void UnionTasks::GetProgressReward(int prize) {
    const GrouptaskRewardData& row = *DataManager::Instance()->GroupTaskReward.at(size_t(prize));
    // Contribution is compared, not spent, so one total can open several prizes: 45 is enough for
    // degrees of 20 and 40. The flag is what stops a second payout.
    if (isPrizeTaken(prize) || contribution() < row.degree) return;
    SettingsStore::Group together(settings());
    setGuildFlag(getProgressReward, prize, 1);
    GoodsGrants::AddAllData({{row.item, row.number, 1}});
}
