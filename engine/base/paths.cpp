/*
 * Turns names into places on disk, for authored files and for the player's data. A content path is
 * followed part by part, with letter case ignored where needed, and a find is remembered under the
 * path that was wanted. A user path starts at the folder set for the thread, else at the option,
 * else at the environment, and missing folders are created. The claim locks the folder that
 * userPath gives when it is constructed.
 */
#include "engine/base/paths.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <map>
#include <mutex>

#include "engine/base/log.h"
#include "engine/base/options.h"

namespace fs = std::filesystem;

namespace {
const Option& contentOption() {
    static const Option one("content", "FOLDER", "read the authored files from this folder");
    return one;
}
const Option& dataOption() {
    static const Option one("data", "FOLDER", "keep saves and settings in this folder");
    return one;
}
// The options inside the functions come to life at the first call. This calls both during static
// initialisation, so that the command line and the help know them.
const bool areOptionsKnown = (contentOption(), dataOption(), true);

std::string lower(std::string text) {
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return text;
}

// The entry of that name, or else the first one that differs from it in letter case only; empty if there is none.
fs::path entryOf(const fs::path& folder, const std::string& name) {
    // With an error code, a folder that can't be opened yields no entries instead of an exception,
    // and so an empty path.
    std::error_code error;
    if (fs::exists(folder / name, error)) return folder / name;
    // A directory is listed in no fixed order; taking the smallest path makes the choice
    // repeatable.
    fs::path found;
    for (auto& entry : fs::directory_iterator(folder, error))
        if (lower(entry.path().filename()) == lower(name) && (found.empty() || entry.path() < found))
            found = entry.path();
    return found;
}

void makePrivateFolder(const fs::path& folder) {
    std::error_code error;
    if (folder.empty() || fs::is_directory(folder, error)) return;
    // mkdir makes a single level, so the parents come first. An existing folder or an empty path
    // ends the recursion.
    makePrivateFolder(folder.parent_path());
    if (mkdir(folder.c_str(), 0700) && errno != EEXIST)
        logError("can't create the folder " + folder.string() + ": " +
                 std::error_code(errno, std::generic_category()).message());
}
}

std::string contentPath(std::string_view relative) {
    static std::mutex lock;
    static std::map<fs::path, fs::path> found;
    fs::path folder = contentOption().text(CONTENT_FOLDER);
    if (relative.empty()) return folder;
    // The content folder is part of the remembered key, so another value of the option doesn't
    // meet old finds.
    fs::path wanted = folder / relative;
    std::lock_guard hold(lock);
    auto known = found.find(wanted);
    if (known != found.end()) return known->second;

    for (auto& part : fs::path(relative)) {
        // A slash at the end gives an empty last part.
        if (part.empty()) continue;
        folder = entryOf(folder, part);
        if (folder.empty()) return wanted;  // not remembered: it may be written later
    }
    return found[wanted] = folder;
}

// Empty means that this thread follows the option and the environment.
static thread_local std::string ownFolder;
void stayInUserFolder(const std::string& folder) { ownFolder = folder; }

std::string userFolder() {
    if (!ownFolder.empty()) return ownFolder;
    fs::path folder = dataOption().text();
    if (folder.empty()) {
        const char* data = std::getenv("XDG_DATA_HOME");
        const char* home = std::getenv("HOME");
        // A relative XDG_DATA_HOME is passed over.
        if (data && *data == '/') folder = data;
        else if (home && *home) folder = fs::path(home) / ".local/share";
        else if (passwd* user = getpwuid(getuid())) folder = fs::path(user->pw_dir) / ".local/share";
        folder /= "vantorix";
    }
    return folder;
}

std::string userPath(std::string_view relative) {
    const fs::path folder = userFolder();
    const fs::path path = relative.empty() ? folder : folder / relative;
    makePrivateFolder(relative.empty() ? folder : path.parent_path());
    return path;
}

// O_CLOEXEC keeps started programs from inheriting the descriptor, which would hold the lock
// beyond the end of the game.
UserFolderClaim::UserFolderClaim() : folder(open(userPath("").c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    // Only EWOULDBLOCK says that another holds the lock. Other failures count as ours, also that
    // of a folder that couldn't be opened.
    isOurs = !flock(folder, LOCK_EX | LOCK_NB) || errno != EWOULDBLOCK;  // without locks one can play all the same
}
UserFolderClaim::~UserFolderClaim() {
    if (folder >= 0) close(folder);
}
