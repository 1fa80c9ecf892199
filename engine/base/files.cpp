#include "engine/base/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <map>
#include <mutex>
#include <system_error>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/work_thread.h"

namespace {
[[noreturn]] void fail(const std::string& path) { throw std::system_error(errno, std::generic_category(), path); }

struct OpenFile {
    OpenFile(const std::string& path, int flags) : descriptor(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {
        if (descriptor < 0) fail(path);
    }
    ~OpenFile() { ::close(descriptor); }
    const int descriptor;
};

void writeSynced(const std::string& path, std::string_view bytes) {
    OpenFile file(path, O_WRONLY | O_CREAT | O_TRUNC);
    if (fchmod(file.descriptor, 0600)) fail(path);
    while (!bytes.empty()) {
        ssize_t written = ::write(file.descriptor, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) fail(path);
        if (written > 0) bytes.remove_prefix(size_t(written));
    }
    if (fsync(file.descriptor)) fail(path);
}
}

std::string readFile(const std::string& path) {
    OpenFile file(path, O_RDONLY);
    std::string bytes;
    char block[1 << 16];
    while (ssize_t count = ::read(file.descriptor, block, sizeof block)) {
        if (count < 0 && errno != EINTR) fail(path);
        if (count > 0) bytes.append(block, size_t(count));
    }
    return bytes;
}

void keepBytes(const std::string& path, const std::string& name) {
    std::error_code problem;
    if (std::filesystem::equivalent(path, name, problem)) return;  // it has it already
    std::filesystem::create_hard_link(path, name, problem);
    if (problem) std::filesystem::copy_file(path, name, std::filesystem::copy_options::overwrite_existing);
}

std::string damagedName(const std::string& path) {
    for (int i = 1;; i++) {
        std::string name = path + ".damaged" + std::to_string(i);
        std::error_code none;
        if (!std::filesystem::exists(name) || std::filesystem::equivalent(path, name, none)) return name;
    }
}

// The old bytes wait under a name of their own until the new ones have taken their place: at no moment is the earlier
// file the same as the present one, so that damage to one never hits both. While the earlier file is replaced itself,
// its new bytes have another name: half of them must not count.
static std::string waitingName(const std::string& earlier) { return earlier + ".waiting"; }
static void keepForLater(const std::string& path, const std::string& earlier) {
    std::error_code none;
    std::filesystem::remove(waitingName(earlier), none);
    if (!std::filesystem::exists(path, none)) return;
    try {
        keepBytes(path, waitingName(earlier));
    } catch (const std::system_error& e) { logWarning(std::string("no earlier copy: ") + e.what()); }
}
void settleEarlier(const std::string& path, const std::string& earlier) {
    std::error_code none, problem;
    const std::string waiting = waitingName(earlier);
    if (!std::filesystem::exists(waiting, none)) return;
    if (std::filesystem::equivalent(path, waiting, none)) std::filesystem::remove(waiting, none);  // nothing came of it
    else std::filesystem::rename(waiting, earlier, problem);
    if (problem) logWarning("no earlier copy: " + problem.message());
}

void replaceFile(const std::string& path, std::string_view bytes, const std::string& earlier) {
    std::string fresh = path + ".new";
    unlink(fresh.c_str());  // what a kill has left there may be a second name of a file that counts
    try {
        writeSynced(fresh, bytes);
        if (!earlier.empty()) keepForLater(path, earlier);
        if (rename(fresh.c_str(), path.c_str())) fail(path);
        if (!earlier.empty()) settleEarlier(path, earlier);
    } catch (...) {
        unlink(fresh.c_str());
        throw;
    }
    size_t slash = path.rfind('/');
    std::string folderPath = slash == std::string::npos ? "." : path.substr(0, slash + 1);
    OpenFile folder(folderPath, O_RDONLY | O_DIRECTORY);
    if (fsync(folder.descriptor) && errno != EINVAL) fail(folderPath);  // some file systems don't know it
}

// ---- Later --------------------------------------------------------------------------------------------------------

namespace {
struct Later {
    std::mutex lock;
    std::map<std::string, std::string> waiting;  // bytes by path: only the latest count
    WorkThread thread;                           // goes first
};
Later& later() {
    static Later one;
    return one;
}
}

void replaceFileLater(const std::string& path, std::string bytes) {
    {
        std::lock_guard hold(later().lock);
        if (!later().waiting.insert_or_assign(path, std::move(bytes)).second) return;
    }
    later().thread.add([path] {
        std::unique_lock hold(later().lock);
        const std::string latest = std::move(later().waiting.extract(path).mapped());
        hold.unlock();
        replaceFile(path, latest);
    });
}
void finishFiles() { later().thread.finish(); }
