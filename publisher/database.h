#pragma once
// The embedded database that keeps what the publisher knows.
//     for (auto& row : database.run("SELECT uid, nickname FROM accounts WHERE name = ?", name)) greet(row[1]);
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

struct DatabaseDamaged : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Database {
public:
    explicit Database(const std::string& path);  // only the player can read the file; "" is in memory only
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Values are bound to the question marks and are never part of the statement. An absent value in a row reads as "".
    // Throws a std::runtime_error, of a damaged file a DatabaseDamaged, for want of room a std::system_error.
    using Row = std::vector<std::string>;
    template <class... Values>
    std::vector<Row> run(const char* statement, const Values&... values) {
        return runWith(statement, {Value(values)...});
    }
    std::vector<Row> run(const char* statement, const std::vector<int64_t>& numbers) {
        return runWith(statement, std::vector<Value>(numbers.begin(), numbers.end()));
    }
    int64_t lastId() const;  // of the row that was inserted last

    // Everything between its begin and commit() is kept together; without the commit nothing is.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();
        void commit();  // when it returns, a crash can't undo it any more

    private:
        Database& database;
        bool isOpen = true;
    };

private:
    struct Value {
        Value(std::string_view text) : text(text) {}
        Value(const std::string& text) : text(text) {}
        Value(const char* text) : text(text) {}
        Value(int64_t number) : number(number), isNumber(true) {}
        Value(int number) : Value(int64_t(number)) {}
        std::string_view text;
        int64_t number = 0;
        bool isNumber = false;
    };
    std::vector<Row> runWith(const char* statement, const std::vector<Value>& values);
    sqlite3_stmt* prepared(const char* text);
    void waitForOthersUpTo(intptr_t looks);
    void release();
    [[noreturn]] void fail(const char* doing) const;
    sqlite3* handle = nullptr;
    std::unordered_map<std::string, sqlite3_stmt*> statements;  // reading one takes longer than most take to run
};

// Opens the file whatever has happened to it. A damaged one is set aside, and its tables that are still whole go on in
// a new one, unless other programs still use it. Where no file can be written, all is in memory until the game ends.
struct OpenedDatabase {
    std::unique_ptr<Database> database;
    bool isTemporary = false;
    std::string damaged;  // where the damaged file is kept; the new one's user_version counts such losses
};
OpenedDatabase openDatabase(const std::string& path);
void moveDatabase(const std::string& from, const std::string& to);  // nobody has it open

// A table of the model, entered beside the code that owns it:
//     static const Table archives("archives", "uid INTEGER, slot TEXT, value TEXT, PRIMARY KEY (uid, slot)");
struct Table {
    Table(const char* name, const char* columns);
};

// Finds rows of a table that grows with the players. Each makes opening the file longer, as all of it is checked then.
//     static const Index byPlayer("mails_by_player", "mails (uid)");
struct Index {
    Index(const char* name, const std::string& columns);
};
