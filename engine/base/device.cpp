/*
 * Answers questions about the machine from the system, with options that can replace the memory
 * and the language, and keeps a random id in the player's folder. Requests to exit, restart or
 * open a page are only noted in one shared record, which takeWishes hands over and empties.
 * Starting the browser is a separate step for whoever took them.
 */
#include "engine/base/device.h"

#include <spawn.h>
#include <sys/random.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <map>
#include <system_error>
#include <thread>
#include <utility>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"

namespace {
const Option editorOption("editor", "", "play as in the desktop editor, not as on a phone");
const Option offlineOption("offline", "", "play without a network");
const Option memoryOption("memory", "MB", "say that the device has this much memory");
const Option languageOption("language", "NAME", "say that the device speaks this language, like Chinese");

Device::Wishes wishes;
}

bool Device::isEditor() { return bool(editorOption); }
bool Device::isOnline() { return !offlineOption; }
int Device::memory() {
    // Widened before multiplying, as the bytes don't fit an int: 2,097,152 pages of 4096 bytes are
    // 8192 MB.
    int64_t bytes = int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE);
    return memoryOption.integer(int(bytes >> 20));
}

std::string Device::id() {
    std::string file = userPath("device-id");
    try {
        std::string known = trim(readFile(file));
        if (!known.empty()) return known;
    } catch (const std::system_error& e) {
        // A missing file is normal on the first run and isn't logged. After any other failure a
        // new id is used as well.
        if (e.code() != std::errc::no_such_file_or_directory)
            logError(std::string("the device id can't be read: ") + e.what());
    }
    // Made once per run, so that the answer stays the same even if the file can't be written.
    static const std::string fresh = [] {
        unsigned char bytes[16];
        if (getentropy(bytes, sizeof bytes)) throw std::system_error(errno, std::generic_category(), "no random bytes");
        std::string text;
        for (unsigned char b : bytes) text += {"0123456789abcdef"[b >> 4], "0123456789abcdef"[b & 15]};
        return text;
    }();
    try {
        replaceFile(file, fresh);
    } catch (const std::system_error& e) { logError(std::string("the device id can't be kept: ") + e.what()); }
    return fresh;
}

std::string Device::name() {
    char name[256] = "";
    // The last byte stays zero, because a name that is cut off may come without its end.
    gethostname(name, sizeof name - 1);
    return name;
}

std::string Device::language() {
    static const std::map<std::string, std::string> names = {
        {"zh", "Chinese"}, {"en", "English"},    {"ja", "Japanese"},   {"ko", "Korean"},
        {"de", "German"},  {"fr", "French"},     {"es", "Spanish"},    {"it", "Italian"},
        {"ru", "Russian"}, {"pt", "Portuguese"}, {"vi", "Vietnamese"}, {"th", "Thai"}};
    std::string code;
    // The first variable that isn't empty decides, and its first two letters count: "zh_CN.UTF-8"
    // gives "zh".
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = getenv(variable); value && code.empty()) code = std::string(value).substr(0, 2);
    auto found = names.find(code);
    return languageOption.text(found == names.end() ? "English" : found->second);
}

void Device::exit() { wishes.exit = true; }
void Device::restart() { wishes.restart = true; }
bool Device::openPage(const std::string& url) {
    std::string start = lowerCase(url.substr(0, 8));
    bool isPage = (start.starts_with("http://") || start == "https://") &&
                  std::ranges::none_of(url, [](unsigned char c) { return c <= ' ' || c == 127; });
    if (isPage) wishes.pages.push_back(url);
    else logWarning("not an address for the browser: " + url);
    return isPage;
}
Device::Wishes Device::takeWishes() { return std::exchange(wishes, {}); }

void Device::showInBrowser(const std::string& url) {
    // The argument list wants writable characters, so both words are copies. The address goes over
    // as a single argument, with no shell in between.
    std::string program = "xdg-open", address = url;
    char* words[] = {program.data(), address.data(), nullptr};
    pid_t child = 0;
    if (int error = posix_spawnp(&child, program.c_str(), nullptr, nullptr, words, environ))
        return logError("the browser can't be opened: " + std::generic_category().message(error));
    // Somebody has to wait for the child, or it stays in the process table after its end; a thread
    // does it so that the caller needn't.
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
}
