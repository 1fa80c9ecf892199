/*
 * Keeps the player's welfare progress as one record in a save slot, a line of 11 parts joined by
 * "_". The first question reads it into a cached copy; setters change that copy, write the whole
 * line and then fire onChange. Nothing is cleared when a day or month ends: the getters compare
 * the stored date with now and answer as if nothing were taken. A reset drops the copy.
 */
#include "game/tasks/welfare_record.h"

#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"

Global<Event<>> WelfareRecord::onChange;
Global<std::optional<WelfareRecord::Fields>> WelfareRecord::kept;

static const AtReset anotherWelfare("WelfareRecord::ResetData", WelfareRecord::ResetData);
void WelfareRecord::ResetData() { kept->reset(); }

// The reference points into the cached copy and ends with ResetData(), so don't hold on to it.
WelfareRecord::Fields& WelfareRecord::fields() {
    if (!*kept) *kept = read();
    return **kept;
}

WelfareRecord::Fields WelfareRecord::read() {
    Fields f;
    const std::string text = SaveDataManager::GetGameArchiveDic(SAVE_WELFARE_DATA);
    auto date = [](const std::string& of) { return DateTime::parse(of).value_or(DateTime()); };
    if (text.empty()) {  // older games kept it as flags
        // The same two keys that SignInSevenDayManager writes. Online time and the noon and
        // evening gifts have no flags here and start from their defaults.
        f.sevenDay = MPlayerPrefs::GetInt("SaveSignInKey", -1);
        f.sevenDayDate = date(MPlayerPrefs::GetString("SaveSignInGetDateKey"));
        f.monthCount = SaveDataManager::ReadData<int>("saveSignInTwentyOneDay");
        f.monthDate = date(MPlayerPrefs::GetString("saveSignInTwentyOneLastDay"));
        f.month = MPlayerPrefs::GetInt("saveSignInTwentyOneLastMonth");
        return f;
    }
    auto parts = split(text, "_");
    bool isDamaged = parts.size() != 11;
    // A short text is filled up with empty parts, so every place below can be read.
    parts.resize(11);
    auto number = [&](size_t place, int least, int most) {  // the least stands for nothing taken
        // The fallback lies just outside the range, so unreadable text fails the same test as a
        // wrong number: "abc" at place 2 reads as 22, exceeds 21, gives 0 and marks the record as
        // damaged.
        const int value = readInt(parts[place], most + 1);
        const bool isGood = value >= least && value <= most;
        isDamaged |= !isGood;
        return isGood ? value : least;
    };
    constexpr float kDay = 24 * 3600;
    // The order is that of Fields and of save(); a new field has to be added in all three and to
    // the count of 11. Unreadable dates and an online time outside 0 to 86400 seconds are replaced
    // without marking damage.
    f = {number(0, -1, 6), date(parts[1]),  number(2, 0, 21), date(parts[3]),
         number(4, 0, 12), date(parts[5]),  number(6, -1, 4), std::clamp(readFloat(parts[7], 0), 0.f, kDay),
         date(parts[8]),   number(9, 0, 1), number(10, 0, 1)};
    // The original text is handed over before a later save() overwrites the slot; the parts that
    // were good stay in use.
    if (isDamaged) keepDamaged(SAVE_WELFARE_DATA, text);
    return f;
}

void WelfareRecord::save() {
    const Fields& f = fields();
    const std::vector<std::string> parts{textOf(f.sevenDay),  f.sevenDayDate.text(), textOf(f.monthCount),
                                         f.monthDate.text(),  textOf(f.month),       f.onlineDate.text(),
                                         textOf(f.onlineGot), textOf(f.onlineTime),  f.welfareDate.text(),
                                         textOf(f.noon),      textOf(f.night)};
    SaveDataManager::SaveData(SAVE_WELFARE_DATA, join(parts, "_"));
    // Fired last, so listeners already read the new values.
    onChange.get()();
}

// ---- Sign-ins -----------------------------------------------------------------------------------------------------

int WelfareRecord::GetSevenDayNum() { return fields().sevenDay; }
DateTime WelfareRecord::GetSevenDayDate() { return fields().sevenDayDate; }
void WelfareRecord::SetSevenDayData(int getNum, DateTime getDate) {
    fields().sevenDay = getNum;
    fields().sevenDayDate = getDate;
    save();
}

int WelfareRecord::GetMonthGetNum() {
    // The count falls to 0 only when the last sign-in was on an earlier day and in another month:
    // 21 gifts up to January 31 become 0 on February 1. The year is compared too, so the same
    // month a year later also starts afresh.
    const DateTime now = TimeDataManager::NowTime(), last = GetMonthDate();
    const bool isSameMonth = std::pair(now.year(), now.month()) == std::pair(last.year(), last.month());
    return TimeDataManager::isNewDay(last) && !isSameMonth ? 0 : fields().monthCount;
}
DateTime WelfareRecord::GetMonthDate() { return fields().monthDate; }
void WelfareRecord::SetMonthSignData(int getNum, DateTime getDate) {
    fields().monthCount = getNum;
    fields().monthDate = getDate;
    fields().month = getDate.month();
    save();
}

// ---- Today --------------------------------------------------------------------------------------------------------

int WelfareRecord::GetOnlineGotId() { return TimeDataManager::isNewDay(fields().onlineDate) ? -1 : fields().onlineGot; }
float WelfareRecord::GetOnlineTotalTime() {
    return TimeDataManager::isNewDay(fields().onlineDate) ? 0 : fields().onlineTime;
}
void WelfareRecord::SetOnlineData(int gotId, float totalTime) {
    // Dating the entry with now is what makes the two getters above return it for the rest of the
    // day.
    fields().onlineDate = TimeDataManager::NowTime();
    fields().onlineGot = gotId;
    fields().onlineTime = totalTime;
    save();
}

bool WelfareRecord::GetNoonState() { return !TimeDataManager::isNewDay(fields().welfareDate) && fields().noon; }
bool WelfareRecord::GetNightState() { return !TimeDataManager::isNewDay(fields().welfareDate) && fields().night; }
void WelfareRecord::SetDayWelfareData(bool noon) {
    // Both states must be read before the date changes. Otherwise a noon gift from yesterday would
    // count as today's as soon as welfareDate is now; read first, it gives false, and taking the
    // evening gift stores noon 0 and night 1.
    const int night = GetNightState(), day = GetNoonState();
    fields().welfareDate = TimeDataManager::NowTime();
    fields().noon = noon || day;
    fields().night = !noon || night;
    save();
}
