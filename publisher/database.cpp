#include "publisher/database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <stdexcept>

#include "engine/base/log.h"

namespace {
std::vector<std::string>& tables() {
    static std::vector<std::string> all;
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

Table::Table(const char* name, const char* columns) {
    tables().push_back(std::string("CREATE TABLE IF NOT EXISTS ") + name + " (" + columns + ")");
}

Database::Database(const std::string& path) {
    makePrivateFile(path);
    if (sqlite3_open_v2(path.c_str(), &handle, SQLITE_OPEN_READWRITE, nullptr) != SQLITE_OK) {
        std::string problem = path + ": " + (handle ? sqlite3_errmsg(handle) : "no memory");
        sqlite3_close(handle);
        throw std::runtime_error(problem);
    }
    try {
        sqlite3_busy_timeout(handle, 2000);  // the game may run twice
        run("PRAGMA journal_mode = WAL");
        run("PRAGMA synchronous = FULL");
        Transaction change(*this);
        for (const std::string& table : tables()) run(table.c_str());
        change.commit();
    } catch (...) {
        sqlite3_close(handle);
        throw;
    }
}
Database::~Database() { sqlite3_close(handle); }

void Database::fail(const char* doing) const {
    throw std::runtime_error(std::string("the publisher's database: ") + sqlite3_errmsg(handle) + " in " + doing);
}

std::vector<Database::Row> Database::runWith(const char* text, const std::vector<Value>& values) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(handle, text, -1, &statement, nullptr) != SQLITE_OK) fail(text);
    struct Guard {
        sqlite3_stmt* statement;
        ~Guard() { sqlite3_finalize(statement); }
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
