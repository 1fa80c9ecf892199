#pragma once
// The small values that outlive the program: texts, whole and decimal numbers under one key space.
//     settings().set("GameQualityInt", 2);
//     int quality = settings().integer("GameQualityInt", 1);
// Values are held in memory and written by a thread of the store's own soon after each change, so no call is needed to
// save them. A write replaces the whole file in one step: whenever the program dies, the file holds the last state that
// was written or the one before.
// Used from the main thread only.
//
// The file is XML: <int name="..." value="..."/>, <float .../> and <string name="...">text</string>. Names are
// URL-escaped. So are texts, but only where they must be: '%', '+', bytes that XML can't hold, and blanks at the ends.
// Sums show what is damaged (settings_file.h).
//
// Who must know that something is saved before he shows it or sends it on waits over frames, not inside one:
//     settings().whenSaved([prize](bool) { show(prize); });    // in a later frame
//     if (co_await settings().saved()) send(request);          // in a routine
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <system_error>
#include <unordered_map>
#include <variant>

// What became of a damaged file.
enum class SettingsRescue {
    NotNeeded,
    Complete,  // nothing is lost
    Earlier,   // all is as it was one write before
    Partial,   // what could still be read
};

class SettingsStore {
public:
    SettingsStore();  // in memory only, until a file is opened
    ~SettingsStore();
    SettingsStore(const SettingsStore&) = delete;
    SettingsStore& operator=(const SettingsStore&) = delete;

    // A missing key and a value of another type give the fallback.
    std::string text(const std::string& key, std::string fallback = "") const;
    int integer(const std::string& key, int fallback = 0) const;
    float real(const std::string& key, float fallback = 0) const;
    bool has(const std::string& key) const;
    template <class T>  // std::string, int or float; none if the key is missing or holds another type
    const T* find(const std::string& key) const {
        auto found = values.find(key);
        return found == values.end() ? nullptr : std::get_if<T>(&found->second);
    }

    void set(const std::string& key, std::string text);
    void set(const std::string& key, const char* text) { set(key, std::string(text)); }
    void set(const std::string& key, int number);
    void set(const std::string& key, float number);
    void set(const std::string& key, bool) = delete;  // say whether it is a text or a number
    void remove(const std::string& key);
    void clear();

    // What changes while one of these lives reaches the disk together or not at all.
    class Group {
    public:
        explicit Group(SettingsStore& store);
        ~Group();
        Group(const Group&) = delete;
        Group& operator=(const Group&) = delete;

    private:
        SettingsStore& store;
    };

    // Writes the present file out and goes on with another; a new one is empty, and "" keeps all in memory. If the
    // present file can't be written or the other can't be read, nothing changes, `problem` says why, and the result is
    // false. Who comes back to the present one goes on with it in any case. A file that is damaged is no such failure:
    // it is mended as far as it goes, and kept under another name.
    [[nodiscard]] bool open(const std::string& file);
    const std::string& file() const { return name; }
    const std::string& problem() const { return lastProblem; }  // of the last opening
    struct Mended {
        SettingsRescue how = SettingsRescue::NotNeeded;
        std::string damaged;  // where the damaged file is kept
    };
    const Mended& mended() const { return lastMended; }  // by the last opening, to tell the player

    // Is all on disk that has been changed until now, open groups included? It's written at once, but known in a later
    // frame only. False if it can't be written; the store then goes on trying.
    class Saving {
    public:
        bool done() const;
        bool result() const;

    private:
        friend class SettingsStore;
        Saving(SettingsStore& store, long change, long failures) : store(&store), change(change), failures(failures) {}
        SettingsStore* store;
        long change, failures;
    };
    Saving saved();
    void whenSaved(std::function<void(bool isSaved)> then);

    // The same, but the game stands still until it is known, open groups aside: for pause and exit.
    bool flush();
    std::error_code writeError() const;  // why the last write failed, until one succeeds
    // From now on the file is left alone, so that it can be replaced from outside. `reload` takes the new one over and
    // forgets what was changed meanwhile; if it can't read it, the store stays frozen. `unfreeze` goes on with the old
    // state.
    void freeze();
    void unfreeze();
    [[nodiscard]] bool reload();

private:
    using Value = std::variant<std::string, int, float>;
    struct Changes;
    class Writer;
    void change(const std::string& key, std::optional<Value> value);
    void hand();
    std::optional<bool> isSaved(const Saving& saving);
    bool load(const std::string& file);

    std::unordered_map<std::string, Value> values;
    std::unique_ptr<Changes> changes;  // not handed to the writer yet
    std::unique_ptr<Writer> writer;    // none in memory only
    std::string name, lastProblem;
    Mended lastMended;
    int openGroups = 0;
    long handed = 0, forgotten = 0;  // changes, by their number
};

// The game's own store. It stays in memory until the game opens the file of the guest or of an account.
SettingsStore& settings();
