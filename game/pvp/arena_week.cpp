/*
 * Works out where the arena stands in its week from the game's own clock,
 * TimeDataManager::NowTime. Sunday counts as day 0 here but closes the week, which is why the sums
 * wrap round at 7. Nothing is stored, so each call judges the moment anew.
 */
#include "game/pvp/arena_week.h"

#include "engine/base/text.h"
#include "game/core/time_data_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/tips_window.h"

constexpr int kSaturday = 6, kSunday = 0;

bool ArenaWeek::isWeekend() {
    const int day = TimeDataManager::NowTime().dayOfWeek();
    return day == kSaturday || day == kSunday;
}

bool ArenaWeek::isSettling() {
    const DateTime now = TimeDataManager::NowTime();
    // A tutorial is let through even in the last hour. Otherwise Sunday from 23:00 on counts as
    // settling, and at 23:10:15 the window says 49 minutes and 44 seconds.
    if (TutorialStepAnaly::TutorialPlaying || now.dayOfWeek() != kSunday || now.hour() < 23) return false;
    TipsWindow::Instance()->CreatPopWindow(
        fillIn("竞技场正在结算中,\n结算剩余时间{0}分{1}秒", 59 - now.minute(), 59 - now.second()), {}, {});
    return true;
}

std::string ArenaWeek::timeLeft(int lastHour) {
    const DateTime now = TimeDataManager::NowTime();
    // Friday is 5 and gives 2 days, while the remainder turns Sunday's 7 into 0.
    const int days = (7 - now.dayOfWeek()) % 7;
    // The end is lastHour:59:59 on Sunday. On Friday at 20:00:00 with lastHour 23, this leaves 2
    // days, 3 hours, 59 minutes and 59 seconds.
    TimeSpan left = now.midnight() + TimeSpan::ofDays(days) + TimeSpan::ofSeconds(lastHour * 3600 + 3599) - now;
    // Negative only on Sunday after that hour, when next week's end is meant: at 23:30:00 with
    // lastHour 22, it gives 6 days, 23 hours and 29 minutes.
    if (left.ticks < 0) left = left + TimeSpan::ofDays(7);
    std::string text;
    // Days and hours that are 0 are left out, but minutes are written even then, so the text is
    // never empty.
    if (left.days()) text += textOf(left.days()) + "日";
    if (left.hours()) text += textOf(left.hours()) + "时";
    return text + textOf(left.minutes()) + "分";
}
