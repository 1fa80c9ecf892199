#include "publisher/folder.h"

#include <sys/stat.h>

#include <filesystem>

#include "engine/base/device.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "publisher/accounts.h"
#include "publisher/guild_book.h"

namespace {
const Option publisherOption("publisher", "FOLDER",
                             "share accounts, archives and mails with the other games that name this folder");

// Under which numbers the accounts of another database go on here. Its origin is a text that no other one has.
const Table joined("joined", "origin TEXT, old INTEGER, uid INTEGER NOT NULL, PRIMARY KEY (origin, old)");

constexpr const char *kDatabase = "publisher.db", *kNote = "publisher-folder";

// A player folder that has joined another publisher holds a note of where he is.
std::filesystem::path publisherOf(const std::filesystem::path& folder) {
    const std::filesystem::path note = folder / kNote;
    return std::filesystem::exists(note) ? std::filesystem::path(readFile(note)) : folder;
}

std::filesystem::path chooseFolder() {
    const std::filesystem::path own = userPath(""), known = publisherOf(own);
    if (!publisherOption) return known;
    const std::filesystem::path wanted = std::filesystem::absolute(publisherOption.text()) / "";
    const std::filesystem::path asked = publisherOf(wanted.lexically_normal().parent_path());
    if (known == own || asked == known || !std::filesystem::exists(known / kDatabase)) return asked;
    logWarning("this player belongs to the publisher in " + known.string() + ", not to " + asked.string());
    return known;
}

// Numbers from here on are above all old ones, so that saves can be renamed in any order, and again after a kill.
void takeAccounts(Database& shared, const std::string& origin, const std::string& phone) {
    int64_t uid = parseInt64(shared.run("SELECT ifnull(max(uid), 0) FROM old.accounts")[0][0]);
    for (auto& account : shared.run("SELECT uid, name FROM old.accounts ORDER BY uid")) {
        uid = std::max(uid + 1, nextNumber(shared));
        const std::string name = freeName(shared, account[1].empty() ? phone : account[1]);
        shared.run("INSERT INTO joined VALUES (?, ?, ?)", origin, account[0], uid);
        // The first nickname bears the number, too.
        shared.run(
            "INSERT INTO accounts SELECT ?1, ?2, replace(nickname, uid, ?1), created, session FROM old.accounts "
            "WHERE uid = ?3",
            uid, name, account[0]);
        shared.run("INSERT INTO logins SELECT ?, uid, session FROM accounts WHERE uid = ?", phone, uid);
        if (!account[1].empty() && name != account[1]) logWarning("the account " + account[1] + " is now " + name);
    }
}

// Everything else that bears an account's number. Entries with an "id" get a new one, and the guilds that players have
// founded get numbers that nobody has here.
void takeTable(Database& shared, const std::string& origin, const std::string& table, const std::string& newGuild) {
    std::string columns, values, owner;
    for (auto& row : shared.run("SELECT name FROM pragma_table_info(?)", table)) {
        const std::string& column = row[0];
        const bool isAccount = column == "uid" || column == "account";
        if (column == "id") continue;
        if (isAccount && owner.empty()) owner = column;
        std::string value = "t." + column;
        if (isAccount) value = "(SELECT uid FROM joined WHERE origin = ?1 AND old = t." + column + ")";
        if (column == "guild") value = newGuild;
        columns += (columns.empty() ? "" : ", ") + column;
        values += (values.empty() ? "" : ", ") + value;
    }
    if (owner.empty()) return;
    shared.run(("INSERT INTO main." + table + " (" + columns + ") SELECT " + values + " FROM old." + table +
                " t WHERE t." + owner + " IN (SELECT old FROM joined WHERE origin = ?1) ORDER BY t.rowid")
                   .c_str(),
               origin);
}

void takeAll(Database& shared, const std::string& own, const std::string& origin, const std::string& phone) {
    shared.run("ATTACH ? AS old", own);
    Database::Transaction change(shared);
    if (shared.run("SELECT 1 FROM joined WHERE origin = ?", origin).empty()) {
        takeAccounts(shared, origin, phone);
        const std::string first = std::to_string(kFirstFounded);
        const std::string taken =
            shared.run("SELECT max(0, ifnull(max(guild), 0) + 1 - ?) FROM main.guilds", kFirstFounded)[0][0];
        const std::string newGuild = "t.guild + iif(t.guild < " + first + ", 0, " + taken + ")";
        for (auto& table : shared.run("SELECT name FROM main.sqlite_master WHERE type = 'table' AND name NOT IN "
                                      "('accounts', 'logins', 'joined') AND name NOT LIKE 'sqlite%'"))
            takeTable(shared, origin, table[0], newGuild);
        shared.run("DELETE FROM main.guilds WHERE guild NOT IN (SELECT guild FROM main.guild_members)");
    }
    change.commit();
    shared.run("DETACH old");
}

// The game calls an account's save on this device account-NUMBER.xml, and others beside it account-NUMBER.xml.earlier.
void renameSaves(Database& shared, const std::string& origin) {
    const std::filesystem::path folder = userPath("");
    std::vector<std::string> names;
    for (auto& entry : std::filesystem::directory_iterator(folder)) names.push_back(entry.path().filename());
    for (auto& row : shared.run("SELECT old, uid FROM joined WHERE origin = ?", origin)) {
        const std::string before = "account-" + row[0] + ".", after = "account-" + row[1] + ".";
        for (const std::string& name : names)
            if (name.starts_with(before))
                std::filesystem::rename(folder / name, folder / (after + name.substr(before.size())));
    }
}

// Each step can be repeated after a kill, until the old database has another name. Nobody logs in before that.
void join(OpenedPublisher& shared, const std::filesystem::path& folder) {
    const std::string own = userPath(kDatabase), note = userPath(kNote);
    if (!std::filesystem::exists(note) || readFile(note) != folder) replaceFile(note, folder.string());
    if (!std::filesystem::exists(own)) return;
    std::string origin;
    {
        OpenedDatabase old = openDatabase(own);  // mended, and with all the tables of today
        if (old.isTemporary) throw std::runtime_error("can't take over " + own);
        if (shared.damaged.empty()) shared.damaged = old.damaged;
        old.database->run("INSERT OR IGNORE INTO secrets VALUES ('origin', lower(hex(randomblob(8))))");
        origin = old.database->run("SELECT value FROM secrets WHERE name = 'origin'").at(0)[0];
    }
    takeAll(*shared.database, own, origin, shared.phone);
    renameSaves(*shared.database, origin);
    moveDatabase(own, own + ".joined-" + origin);
}

// Others would look for their accounts in vain.
bool isMeetingPlace(const std::string& path) {
    if (!std::filesystem::exists(path)) return false;
    return !openDatabase(path).database->run("SELECT 1 FROM logins WHERE phone <> '' LIMIT 1").empty();
}
}

OpenedPublisher openPublisher() {
    const std::filesystem::path own = userPath("");
    std::filesystem::path folder = chooseFolder();
    std::error_code none;
    if (folder != own && !std::filesystem::equivalent(folder, own, none) && isMeetingPlace(own / kDatabase)) {
        logWarning("other games share the accounts in " + own.string() + ": this one stays with them");
        folder = own;
    }
    if (folder == own || std::filesystem::equivalent(folder, own, none))
        return {openDatabase(own / kDatabase), "", own};

    std::filesystem::create_directories(folder.parent_path(), none);
    mkdir(folder.c_str(), 0700);  // if it can't be made, opening the database tells why
    OpenedPublisher shared{openDatabase(folder / kDatabase), " " + Device::id(), folder};
    if (!shared.isTemporary) try {
            join(shared, folder);
        } catch (const std::exception& e) {
            logError(std::string(e.what()) + "; accounts must wait until this player can join the others");
            return {{std::make_unique<Database>(""), true}, shared.phone};
        }
    return shared;
}
