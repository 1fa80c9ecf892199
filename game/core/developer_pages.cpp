// The developers' pages on logs, saves and the clock.
#include <deque>
#include <mutex>

#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/core/template.h"
#include "game/core/data_manager.h"
#include "game/core/debug_overlays.h"
#include "game/core/developer_page.h"
#include "game/core/mdebug.h"
#include "game/core/save_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/player_load.h"
#include "game/sdk/get_all_archive.h"
#include "game/sdk/ios_archive_manager.h"

namespace {
const Option developer("developer", "", "");

// ---- Log
std::mutex lock;
std::deque<std::string> lines;  // the newest first
std::unique_ptr<LogListener> listener;

const AtPhase listen(Phase::Input, [] {
    if (!developer || listener) return;
    listener = std::make_unique<LogListener>([](LogLevel level, const std::string& text) {
        std::lock_guard guard(lock);
        lines.push_front(std::string(1, "DIWE"[int(level)]) + " " + text);
        if (lines.size() > 1000) lines.pop_back();
    });
});

std::string logText(const std::string& typed) {
    std::lock_guard guard(lock);
    std::string text;
    for (auto& line : lines)
        if (line.find(typed) != line.npos) text += line + "\n";
    return text;
}
void switchMDebug(const std::string&) {
    MDebug::AllowLog = MDebug::AllowLogWarning = MDebug::AllowLogError = !MDebug::AllowLogError;
    logInfo(std::string("MDebug is ") + (MDebug::AllowLogError ? "on" : "off"));
}
void clearLog(const std::string&) {
    std::lock_guard guard(lock);
    lines.clear();
}
// What stays over the game while the pages are closed
ObjectRef readOuts() {
    if (auto made = Object::find("ReadOuts")) return made;
    ObjectRef made = makeFrom("ReadOuts");
    made->surviveScenes();
    return made;
}
void writeOverGame(const std::string& typed) {
    readOuts();
    UIDebug::Debug(typed);
}
void switchMemory(const std::string&) {
    ObjectRef memory = readOuts()->child("Memory");
    memory->setActive(!memory->shown());
}
const DeveloperPage logPage("Log", logText,
                            {{"MDebug on/off", switchMDebug},
                             {"Clear", clearLog},
                             {"Typed over the game", writeOverGame},
                             {"Memory", switchMemory}});

// ---- Save slots
std::string slots(const std::string& typed) {
    std::string text;
    for (const std::string& slot : GetAllArchive::SavedSlots()) {
        const std::string held = SaveDataManager::GetGameArchiveDic(slot);
        const std::string line = slot + " " + enumName(SAVE_KEY_ENUM(readInt(slot, 0))) + "  " + held + "\n";
        if (!held.empty() && line.find(typed) != line.npos) text += line;
    }
    return text;
}
const DeveloperPage slotPage("Slots", slots,
                             {{"Set JSON", PlayerLoad::Test},
                              {"Pack .bin files", [](auto&) { IOSArchiveManager::TestOfRead(); }},
                              {"Unpack them", [](auto&) { IOSArchiveManager::TestOfWrite(); }}});

// ---- Tables
const DeveloperPage tablePage("Tables", [](const std::string&) {
    std::string text = DataManager::LoadOver ? "All start-up tables are there\n" : "Still loading\n";
    if (!DataManager::FailedTable->empty()) text = "Stopped at " + *DataManager::FailedTable + "\n";
    return text + join(*LoadDatas::TablesRead, "\n");
});

// ---- Clock
std::string clocks(const std::string&) {
    return "Game    " + TimeDataManager::NowTime().text() +
           (TimeDataManager::isServerTime ? "" : "  (not from the server)") + "\nDevice  " + DateTime::now().text() +
           "\nPlayed  " + textOf(cut(TimeDataManager::TodayTotalGameTime)) + " s today, on " +
           textOf(TimeDataManager::GetTotalGameDay()) + " days before";
}
std::function<void(const std::string&)> forward(TimeSpan span) {
    return [span](const std::string&) { TimeDataManager::Instance()->SetNowTime(TimeDataManager::NowTime() + span); };
}
void toMidnight(const std::string&) {
    TimeDataManager::Instance()->SetNowTime(TimeDataManager::TodayEndTime() - TimeSpan::ofSeconds(4));
}
void setTyped(const std::string& typed) {
    if (auto time = DateTime::parse(typed)) TimeDataManager::Instance()->SetNowTime(*time);
    else logWarning("no date: " + typed);
}
void forget(const std::string&) { TimeDataManager::isServerTime = false; }
const DeveloperPage clockPage("Clock", clocks,
                              {{"+1 hour", forward(TimeSpan::ofHours(1))},
                               {"+1 day", forward(TimeSpan::ofDays(1))},
                               {"-1 day", forward(TimeSpan::ofDays(-1))},
                               {"Nearly midnight", toMidnight},
                               {"Set as typed", setTyped},
                               {"Forget the server's time", forget}});
}
