#include "publisher/database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/work_thread.h"

namespace {
struct TableText {
    std::string name, columns;
};
std::vector<TableText>& tables() {
    static std::vector<TableText> all;
    return all;
}
std::vector<TableText>& indices() {
    static std::vector<TableText> all;
    return all;
}

// SQLite gives the files beside the database the same rights.
void makePrivateFile(const std::string& path) {
    int file = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) return;  // opening it as a database tells why
    fchmod(file, 0600);
    ::close(file);
}
}

// Other games write, too. SQLite's own way to wait looks ever more seldom, so that whoever has waited long hardly gets
// a turn among those who come anew. In looks, of a millisecond or, on a busy machine, more.
static constexpr int kPatience = 5000;
static constexpr int kOpeningPatience = 30000;  // who gives up here has no accounts until the next start

void Database::waitForOthersUpTo(intptr_t looks) {
    const auto waitAgain = [](void* most, int looked) {
        usleep(1000);
        return int(looked < reinterpret_cast<intptr_t>(most) && !isWorkLate());
    };
    sqlite3_busy_handler(handle, waitAgain, reinterpret_cast<void*>(looks));
}

Table::Table(const char* name, const char* columns) { tables().push_back({name, columns}); }
Index::Index(const char* name, const std::string& columns) { indices().push_back({name, columns}); }

Database::Database(const std::string& path) {
    if (!path.empty()) makePrivateFile(path);
    if (sqlite3_open_v2(path.empty() ? ":memory:" : path.c_str(), &handle, SQLITE_OPEN_READWRITE, nullptr) !=
        SQLITE_OK) {
        std::string problem = path + ": " + (handle ? sqlite3_errmsg(handle) : "no memory");
        sqlite3_close(handle);
        throw std::runtime_error(problem);
    }
    try {
        waitForOthersUpTo(kOpeningPatience);
        run("PRAGMA journal_mode = WAL");
        run("PRAGMA synchronous = FULL");
        if (std::string state = run("PRAGMA integrity_check(1)").at(0).at(0); state != "ok")
            throw DatabaseDamaged(path + ": " + state);
        Transaction change(*this);
        for (auto& [name, columns] : tables())
            run(("CREATE TABLE IF NOT EXISTS " + name + " (" + columns + ")").c_str());
        for (auto& [name, columns] : indices()) run(("CREATE INDEX IF NOT EXISTS " + name + " ON " + columns).c_str());
        run("CREATE TABLE trial (x)");  // a full disk shows now, not when somebody logs in
        run("DROP TABLE trial");
        change.commit();
        waitForOthersUpTo(kPatience);
    } catch (...) {
        release();
        throw;
    }
}
Database::~Database() { release(); }

void Database::release() {
    for (auto& [text, statement] : statements) sqlite3_finalize(statement);
    sqlite3_close(handle);
}

void Database::fail(const char* doing) const {
    std::string what = std::string("the publisher's database: ") + sqlite3_errmsg(handle) + " in " + doing;
    int error = sqlite3_errcode(handle);
    if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB) throw DatabaseDamaged(what);
    if (error == SQLITE_FULL) throw std::system_error(ENOSPC, std::generic_category(), what);
    throw std::runtime_error(what);
}

sqlite3_stmt* Database::prepared(const char* text) {
    auto known = statements.find(text);
    if (known != statements.end()) return known->second;
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(handle, text, -1, &statement, nullptr) != SQLITE_OK) fail(text);
    return statements[text] = statement;
}

std::vector<Database::Row> Database::runWith(const char* text, const std::vector<Value>& values) {
    sqlite3_stmt* const statement = prepared(text);
    struct Guard {  // left running it would keep the others out, and hold on to its values
        sqlite3_stmt* statement;
        ~Guard() {
            sqlite3_reset(statement);
            sqlite3_clear_bindings(statement);
        }
    } guard{statement};

    for (size_t i = 0; i < values.size(); i++) {
        const Value& v = values[i];
        int error = v.isNumber ? sqlite3_bind_int64(statement, int(i + 1), v.number)
                               : sqlite3_bind_text64(statement, int(i + 1), v.text.data() ? v.text.data() : "",
                                                     v.text.size(), SQLITE_STATIC, SQLITE_UTF8);
        if (error != SQLITE_OK) fail(text);
    }
    std::vector<Row> rows;
    int step;
    while ((step = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(statement); i++) {
            auto* bytes = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
            row.emplace_back(bytes ? std::string(bytes, size_t(sqlite3_column_bytes(statement, i))) : "");
        }
    }
    if (step != SQLITE_DONE) fail(text);
    return rows;
}

int64_t Database::lastId() const { return sqlite3_last_insert_rowid(handle); }

Database::Transaction::Transaction(Database& d) : database(d) { database.run("BEGIN IMMEDIATE"); }
Database::Transaction::~Transaction() {
    if (!isOpen || sqlite3_get_autocommit(database.handle)) return;  // some errors have undone it already
    try {
        database.run("ROLLBACK");
    } catch (const std::exception& e) { logError(e.what()); }
}
void Database::Transaction::commit() {
    database.run("COMMIT");
    isOpen = false;
}

// ---- Damage -------------------------------------------------------------------------------------------------------

// What lies beside a database belongs to it alone.
void moveDatabase(const std::string& from, const std::string& to) {
    for (const char* beside : {"-wal", "-shm"}) {
        std::filesystem::remove(to + beside);
        if (std::filesystem::exists(from + beside)) std::filesystem::rename(from + beside, to + beside);
    }
    std::filesystem::rename(from, to);
}

// Half a table isn't taken: half a save would be worse than none, which comes back from its player's device.
static void takeWholeTables(Database& fresh, const std::string& damaged) {
    try {
        fresh.run("ATTACH ? AS damaged", damaged);
    } catch (const std::exception& e) { return logError(e.what()); }
    for (auto& [name, columns] : tables()) try {
            // In an order, as it would else copy the pages as they are, with the damage.
            fresh.run(("INSERT INTO main." + name + " SELECT * FROM damaged." + name + " ORDER BY rowid").c_str());
        } catch (const std::exception& e) { logError("lost the table " + name + ": " + e.what()); }
    fresh.run("DETACH damaged");
}

// One game at a time opens a database: another could take a file that is being made for a damaged one.
struct OpeningTurn {
    explicit OpeningTurn(const std::string& path)
        : file(::open((path + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
        if (file >= 0) flock(file, LOCK_EX);
    }
    ~OpeningTurn() {
        if (file >= 0) ::close(file);
    }
    OpeningTurn(const OpeningTurn&) = delete;
    OpeningTurn& operator=(const OpeningTurn&) = delete;

private:
    int file;
};

// Another program's connection holds this lock of SQLite's from its beginning to its end.
static bool isOpenElsewhere(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDWR | O_CLOEXEC);
    struct flock lock {};
    lock.l_type = F_WRLCK;
    lock.l_whence = SEEK_SET;
    lock.l_start = 0x40000002;
    lock.l_len = 510;
    const bool isHeld = file >= 0 && !fcntl(file, F_GETLK, &lock) && lock.l_type != F_UNLCK;
    if (file >= 0) ::close(file);
    return isHeld;
}

// They would go on writing into the file that is set aside, and lose it all.
static void waitForOthers(const std::string& path) {
    constexpr int kPatience = 20;  // the chat server stays a moment longer than its games
    for (int i = 0; isOpenElsewhere(path); i++) {
        if (i == kPatience) throw std::runtime_error(path + " is damaged, and can't be mended while others use it");
        usleep(100000);
    }
}

OpenedDatabase openDatabase(const std::string& path) {
    const OpeningTurn turn(path);
    std::string aside;
    try {
        try {
            return {std::make_unique<Database>(path)};
        } catch (const DatabaseDamaged& damage) {
            waitForOthers(path);
            aside = damagedName(path);
            logError(std::string(damage.what()) + "; kept as " + aside);
            moveDatabase(path, aside);
        }
        auto fresh = std::make_unique<Database>(path);
        takeWholeTables(*fresh, aside);
        fresh->run(("PRAGMA user_version = " + aside.substr(aside.find_last_not_of("0123456789") + 1)).c_str());
        return {std::move(fresh), false, aside};
    } catch (const std::exception& e) { logError(std::string(e.what()) + "; all is kept in memory"); }
    if (std::filesystem::exists(aside)) moveDatabase(aside, path);  // to be mended when there is room for it
    return {std::make_unique<Database>(""), true};
}
