#include "engine/base/settings_store.h"

#include <condition_variable>
#include <mutex>
#include <system_error>
#include <thread>
#include <utility>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/settings_file.h"

using namespace std::chrono_literals;

// What changed since the writer last heard of it.
struct SettingsStore::Changes {
    bool isCleared = false;  // before all else
    std::unordered_map<std::string, std::optional<Value>> values;

    bool empty() const { return !isCleared && values.empty(); }
    void add(Changes&& later) {
        if (later.isCleared) *this = {.isCleared = true};
        for (auto& [key, value] : later.values) values[key] = std::move(value);
        later = {};
    }
};

// Keeps the lines of the file and writes them, on a thread of its own. The main thread hands over whole groups only,
// and never waits for more than the hand-over, unless it asks to.
class SettingsStore::Writer {
public:
    Writer(std::string file, std::map<std::string, std::string> lines, bool isFileDamaged)
        : file(std::move(file)),
          lines(std::move(lines)),
          isFileDamaged(isFileDamaged),
          isDirty(isFileDamaged),
          thread([this] { work(); }) {}

    ~Writer() {
        {
            std::lock_guard hold(lock);
            isEnding = true;
        }
        wake.notify_all();
        thread.join();
    }

    void take(Changes&& changes) {
        std::lock_guard hold(lock);
        pending.add(std::move(changes));
        isDirty = true;
        wake.notify_all();
    }

    bool flush() {
        std::unique_lock hold(lock);
        if (isFrozen) return !isDirty;
        isUrgent = isDirty;
        wake.notify_all();
        long before = failures;
        done.wait(hold, [&] { return (!isDirty && !isWriting) || failures != before; });
        return !isDirty && !isWriting;  // the next try may have begun
    }

    std::error_code writeError() const {
        std::lock_guard hold(lock);
        return error;
    }

    void freeze(bool frozen) {
        std::unique_lock hold(lock);
        isFrozen = frozen;
        wake.notify_all();
        done.wait(hold, [&] { return !isWriting; });
    }

private:
    static constexpr auto kPause = 250ms, kPauseAfterFailure = 2000ms;

    void work() {
        std::unique_lock hold(lock);
        while (true) {
            wake.wait(hold, [&] { return isEnding || (isDirty && !isFrozen); });
            // What changes within the pause goes into the same write.
            wake.wait_for(hold, error ? kPauseAfterFailure : kPause, [&] { return isEnding || isUrgent || isFrozen; });
            if (isEnding) return;
            if (isFrozen || !isDirty) continue;
            Changes changes = std::exchange(pending, {});
            isDirty = isUrgent = false, isWriting = true;
            hold.unlock();
            std::error_code result = write(std::move(changes));
            hold.lock();
            error = result;
            isWriting = false;
            if (error) isDirty = true, failures++;
            done.notify_all();
        }
    }

    std::error_code write(Changes changes) {
        if (changes.isCleared) lines.clear();
        for (auto& [key, value] : changes.values) {
            if (value) lines[key] = settingLine(key, *value);
            else lines.erase(key);
        }
        try {
            replaceFile(file, settingsText(lines), isFileDamaged ? "" : earlierSettings(file));
            isFileDamaged = false;
            if (error) logInfo("settings are written again");
            return {};
        } catch (const std::system_error& e) {
            if (!error) logError(std::string("settings can't be written: ") + e.what());
            return e.code();
        }
    }

    const std::string file;
    std::map<std::string, std::string> lines;  // of the thread
    bool isFileDamaged;                        // of the thread: it mustn't become the earlier copy

    mutable std::mutex lock;
    std::condition_variable wake, done;
    Changes pending;
    bool isDirty, isWriting = false, isUrgent = false, isFrozen = false, isEnding = false;
    std::error_code error;  // of the last write; changed by the thread alone
    long failures = 0;
    std::thread thread;
};

SettingsStore::SettingsStore() : changes(std::make_unique<Changes>()) {}
SettingsStore::~SettingsStore() { flush(); }

std::string SettingsStore::text(const std::string& key, std::string fallback) const {
    auto* value = find<std::string>(key);
    return value ? *value : std::move(fallback);
}
int SettingsStore::integer(const std::string& key, int fallback) const {
    auto* value = find<int>(key);
    return value ? *value : fallback;
}
float SettingsStore::real(const std::string& key, float fallback) const {
    auto* value = find<float>(key);
    return value ? *value : fallback;
}
bool SettingsStore::has(const std::string& key) const { return values.contains(key); }

void SettingsStore::set(const std::string& key, std::string text) { change(key, std::move(text)); }
void SettingsStore::set(const std::string& key, int number) { change(key, number); }
void SettingsStore::set(const std::string& key, float number) { change(key, number); }
void SettingsStore::remove(const std::string& key) { change(key, std::nullopt); }

void SettingsStore::change(const std::string& key, std::optional<Value> value) {
    auto old = values.find(key);
    if (value && old != values.end() && old->second == *value) return;
    if (writer) changes->values[key] = value;
    if (value) values.insert_or_assign(key, std::move(*value));
    else if (old != values.end()) values.erase(old);
    hand();
}

void SettingsStore::clear() {
    values.clear();
    if (writer) *changes = {.isCleared = true};
    hand();
}

void SettingsStore::hand() {
    if (writer && !openGroups && !changes->empty()) writer->take(std::move(*changes));
}

SettingsStore::Group::Group(SettingsStore& s) : store(s) { store.openGroups++; }
SettingsStore::Group::~Group() {
    store.openGroups--;
    store.hand();
}

bool SettingsStore::flush() { return !writer || writer->flush(); }
std::error_code SettingsStore::writeError() const { return writer ? writer->writeError() : std::error_code(); }
void SettingsStore::freeze() {
    if (writer) writer->freeze(true);
}
void SettingsStore::unfreeze() {
    if (writer) writer->freeze(false);
}
bool SettingsStore::reload() {
    freeze();
    return load(name);
}

bool SettingsStore::open(const std::string& file) {
    if (openGroups) throw std::logic_error("a settings file can't be opened inside a group of changes");
    if (flush()) return load(file);
    lastProblem = name + " can't be written";
    return false;
}

bool SettingsStore::load(const std::string& file) {
    OpenedSettings opened;
    try {
        if (!file.empty()) opened = openSettings(file);
    } catch (const std::system_error& e) {
        lastProblem = e.what();
        logError("settings can't be read: " + lastProblem);
        return false;
    }
    writer.reset();
    *changes = {};
    values = std::move(opened.values);
    name = file, lastMended = std::move(opened.mended), lastProblem.clear();
    if (file.empty()) return true;
    bool isDamaged = lastMended.how != SettingsRescue::NotNeeded;
    writer = std::make_unique<Writer>(file, std::move(opened.lines), isDamaged);
    return true;
}

SettingsStore& settings() {
    static SettingsStore one;
    return one;
}
