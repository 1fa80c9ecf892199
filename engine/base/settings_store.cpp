/*
 * Keeps the settings in memory, where reads and changes are answered at once, and passes changes
 * in numbered batches to a thread that writes them out. A change goes into `values` and, if a file
 * is open, into `changes`; `hand` moves these to the Writer once no group is open. The Writer
 * gathers them for a short pause, then rewrites the whole text. Its lock guards what both threads
 * touch, while the lines belong to its thread alone. Batch numbers and a count of failures tell
 * whether a change is on disk.
 */
#include "engine/base/settings_store.h"

#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <system_error>
#include <thread>
#include <utility>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/main_queue.h"
#include "engine/base/settings_file.h"

using namespace std::chrono_literals;

// What changed since the writer last heard of it.
struct SettingsStore::Changes {
    bool isCleared = false;  // before all else
    std::unordered_map<std::string, std::optional<Value>> values;

    bool empty() const { return !isCleared && values.empty(); }
    void add(Changes&& later) {
        // A clear makes the earlier changes pointless, so they are dropped before the later ones
        // go on top: a=1, then a clear and b=2, leaves isCleared and b=2.
        if (later.isCleared) *this = {.isCleared = true};
        for (auto& [key, value] : later.values) values[key] = std::move(value);
        // The caller's object is the store's own and is used on. Unless emptied, it would be
        // handed over again with the next change.
        later = {};
    }
};

// Keeps the lines of the file and writes them, on a thread of its own. The main thread hands over whole groups only,
// and never waits for more than the hand-over, unless it asks to.
class SettingsStore::Writer {
public:
    // What was mended is written at once.
    Writer(std::string file, std::map<std::string, std::string> lines, bool isMended, long change)
        : file(std::move(file)),
          lines(std::move(lines)),
          hasCopy(!isMended && std::filesystem::exists(earlierSettings(this->file))),
          isDirty(isMended),
          isUrgent(isMended),
          taken(change),
          saved(change),
          thread([this] { work(); }) {}

    // Changes still pending are dropped here, so who destroys a Writer flushes first. The flag is
    // set under the lock, else the thread could check it, miss the wake-up and sleep on while
    // `join` waits.
    ~Writer() {
        {
            std::lock_guard hold(lock);
            isEnding = true;
        }
        wake.notify_all();
        thread.join();
    }

    void take(Changes&& changes, long number) {
        std::lock_guard hold(lock);
        pending.add(std::move(changes));
        taken = number;
        isDirty = true;
        wake.notify_all();
    }

    bool flush() {
        std::unique_lock hold(lock);
        // A frozen thread writes nothing, so waiting for it might never end.
        if (isFrozen) return !isDirty;
        isUrgent = isDirty;
        wake.notify_all();
        long before = failures;
        done.wait(hold, [&] { return (!isDirty && !isWriting) || failures != before; });
        return !isDirty && !isWriting;  // the next try may have begun
    }

    // None while it isn't known: the write then begins at once.
    std::optional<bool> isSaved(long change, long failuresBefore) {
        std::lock_guard hold(lock);
        // Asked before the failures: a change that got through at a second try counts as saved.
        if (saved >= change) return true;
        if (isFrozen || failures != failuresBefore) return false;
        isUrgent = isDirty;
        wake.notify_all();
        return {};
    }
    long failed() const {
        std::lock_guard hold(lock);
        return failures;
    }

    std::error_code writeError() const {
        std::lock_guard hold(lock);
        return error;
    }

    void freeze(bool frozen) {
        std::unique_lock hold(lock);
        isFrozen = frozen;
        wake.notify_all();
        // A write already begun runs without the lock. Only once it is over may the caller touch
        // the file.
        done.wait(hold, [&] { return !isWriting; });
    }

private:
    static constexpr auto kPause = 250ms, kPauseAfterFailure = 2000ms;

    void work() {
        std::unique_lock hold(lock);
        while (true) {
            // The pause below runs from the first change, and later ones don't prolong it: changes
            // at 0, 100 and 240 ms are written together at 250.
            wake.wait(hold, [&] { return isEnding || (isDirty && !isFrozen); });
            // What changes within the pause goes into the same write.
            wake.wait_for(hold, error ? kPauseAfterFailure : kPause, [&] { return isEnding || isUrgent || isFrozen; });
            if (isEnding) {
                if (isCopyOlder && !isDirty && !isFrozen) writeCopy(settingsText(lines));
                return;
            }
            if (isFrozen || !isDirty) continue;
            Changes changes = std::exchange(pending, {});
            // Noted before the lock is let go: if batch 8 comes in while 7 is written, only 7 may
            // count as saved, and isDirty, set anew by `take`, brings the next round.
            const long last = taken;
            isDirty = isUrgent = false;
            isWriting = true;
            hold.unlock();
            std::error_code result = write(std::move(changes));
            hold.lock();
            error = result;
            isWriting = false;
            if (error) {
                // `write` has already put the changes into `lines`, so the next try writes them
                // with the rest, though `pending` no longer has them.
                isDirty = true;
                failures++;
            } else saved = last;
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
            std::string text = settingsText(lines);
            replaceFile(file, text, hasCopy ? earlierSettings(file) : "");
            isCopyOlder = hasCopy;
            // Without a good copy the same text is laid down twice. If that fails, hasCopy stays
            // false and the next write tries again.
            if (!hasCopy) writeCopy(text);
            if (error) logInfo("settings are written again");
            return {};
        } catch (const std::system_error& e) {
            if (!error) logError(std::string("settings can't be written: ") + e.what());
            return e.code();
        }
    }

    void writeCopy(const std::string& text) {
        try {
            replaceFile(earlierSettings(file), text);
            hasCopy = true;
        } catch (const std::system_error& e) { logWarning(std::string("the settings have no copy: ") + e.what()); }
    }

    const std::string file;
    std::map<std::string, std::string> lines;  // of the thread
    // Of the thread, too. While the game runs, the earlier copy is one write older than the file. When it ends, and
    // when there is no good copy, the same is written twice: then damage to either costs nothing.
    bool hasCopy, isCopyOlder = false;

    mutable std::mutex lock;
    std::condition_variable wake, done;
    Changes pending;
    bool isDirty, isUrgent, isWriting = false, isFrozen = false, isEnding = false;
    std::error_code error;  // of the last write; changed by the thread alone
    long taken, saved, failures = 0;
    // Last, because members are built in this order and the thread uses the others at once.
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
    // The type counts too: a float 2 over an int 2 is a change.
    if (value && old != values.end() && old->second == *value) return;
    // A removal is handed on even if `values` lacks the key: the file may hold an entry of an
    // unknown kind under it.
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
    if (writer && !openGroups && !changes->empty()) writer->take(std::move(*changes), ++handed);
}

SettingsStore::Group::Group(SettingsStore& s) : store(s) { store.openGroups++; }
// Groups nest: with two open, the end of the inner one leaves openGroups at 1 and hands over
// nothing; the end of the outer one brings it to 0 and hands all over as one batch.
SettingsStore::Group::~Group() {
    store.openGroups--;
    store.hand();
}

bool SettingsStore::Saving::done() const {
    if (framesWait()) store->flush();
    return store->isSaved(*this).has_value();
}
bool SettingsStore::Saving::result() const { return store->isSaved(*this).value_or(false); }

std::optional<bool> SettingsStore::isSaved(const Saving& saving) {
    if (saving.change <= forgotten) return false;
    return writer ? writer->isSaved(saving.change, saving.failures) : true;
}
SettingsStore::Saving SettingsStore::saved() {
    // Changes wait here only while a group is open, and will get the next number. With 4 batches
    // handed over and some changes waiting, the question is about 5.
    const bool isGroupOpen = !changes->empty();
    Saving saving(*this, handed + isGroupOpen, writer ? writer->failed() : 0);
    isSaved(saving);
    return saving;
}

// Asks once in each job and queues another until the answer is known. `saving` points at the
// store, which must outlive these jobs.
static void tellLater(SettingsStore::Saving saving, std::function<void(bool)> then) {
    mainQueue().add([=] { saving.done() ? then(saving.result()) : tellLater(saving, then); });
}
void SettingsStore::whenSaved(std::function<void(bool)> then) { tellLater(saved(), std::move(then)); }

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
    // Frozen, `flush` doesn't wait but only tells whether handed changes are unwritten; these are
    // lost if the new file is taken over.
    if (!flush()) forgotten = handed;
    return load(name);
}

bool SettingsStore::open(const std::string& file) {
    // `load` empties `changes`, so those of an open group would be lost.
    if (openGroups) throw std::logic_error("a settings file can't be opened inside a group of changes");
    if (flush()) return load(file);
    if (file == name && writeError()) return true;  // what the disk doesn't take is all here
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
    // Joins the old thread, which may still write its copy, before the new Writer looks for one.
    writer.reset();
    *changes = {};
    values = std::move(opened.values);
    name = file;
    lastMended = std::move(opened.mended);
    lastProblem.clear();
    if (file.empty()) return true;
    bool isMended = lastMended.how != SettingsRescue::NotNeeded;
    writer = std::make_unique<Writer>(file, std::move(opened.lines), isMended, handed);
    return true;
}

SettingsStore& settings() {
    static SettingsStore one;
    return one;
}
