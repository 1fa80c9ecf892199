/*
 * Moves the player's save to the publisher's cloud and back through the Android SDK. Going up, the
 * SDK's listed files and the game's own save file are checked, zipped, compressed and written to
 * one text file, whose path the SDK gets. Coming down, the archive is unpacked and checked, and
 * replacements are laid beside the present files; they take their places only after the server has
 * confirmed. Both directions read the settings from the disk, so they first wait until the store
 * has been written. Failures end in the caller's callback, as an empty reply or as a code in
 * "sdk_code".
 */
#include "game/sdk/q812_cloud_archive_api.h"

#include <filesystem>

#include "engine/base/bridge.h"
#include "engine/base/cipher.h"
#include "engine/base/compress.h"
#include "engine/base/device.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "game/core/player_data.h"
#include "game/core/save_keys.h"
#include "game/sdk/cloud_container.h"
#include "game/sdk/cloud_settings.h"
#include "game/sdk/get_all_archive.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_replies.h"

namespace {
constexpr const char *kService = "com.kalv.gamecenter.sdk.p812.CloudArchiveAPI", *kBound = "__account_bind_record__";
const std::string kStore = "game_archive", kSaveFile = "games_bin";  // entries of an archive
constexpr int kNotBound = -400;                                      // a status

// The numbers leave this file inside the JSON for the caller, so they can't be changed freely: a
// missing key is told as "sdk_code": -101.
enum Outcome {  // of a download, as "sdk_code" tells it
    kRestored = 1,
    kNoPath = -100,
    kNoKey = -101,
    kNotUnpacked = -102,
    kEmptyEntry = -103,
    kNoContainer = -104,
    kNoAnswer = -105,  // that could be read
    kError = -106,
    kNotTaken = -107,  // by the server
    kNoSettings = -109,
};
// Not derived from std::exception, so that Download::run can tell an expected refusal with its own
// code from other errors, which become kError.
struct NotRestored {
    Outcome why;
};

bool hasCloud() {
    // The editor is ruled out first, so the Java class is looked up only outside it.
    bool isThere = !Device::isEditor() && AndroidClass::exists(kService);
    if (!isThere) logWarning("云存档需要在手机上可用！");
    return isThere;
}
// The SDK's methods take their own arguments first and then where to answer: the callback made
// here and the name of its method. `tag` only tells the callbacks apart.
void askCloud(const char* tag, Action<std::string> answer, const char* operation, auto... arguments) {
    AndroidClass(kService).call(
        operation, arguments...,
        InternalHelper::createPatientCallback(std::string("QCloudArchiveAPI_") + tag, std::move(answer)),
        std::string("OnResult"));
}

void rememberBound(bool isBound) { settings().set(kBound, int(isBound)); }

// The files that an archive carries, by their entries' names
std::vector<std::pair<std::string, std::string>> archiveFiles() {
    std::vector<std::pair<std::string, std::string>> files;
    // The SDK names the files in a JSON object, with the entry's name as key and the path on this
    // device as value.
    const Json paths = Json::parse(AndroidClass(kService).call<std::string>("getGameArchivePathWithSDK"));
    for (auto [entry, path] : paths.members()) files.emplace_back(entry, path.text());
    return files;
}

// For stores that must be complete: one that can be read only in part counts as an error, since
// writing it back would lose the rest.
SettingsFile readStore(const std::string& text, const std::string& name) {
    SettingsFile store = readSettings(text, name);
    if (!store.isWhole) throw std::runtime_error("damaged settings: " + name);
    return store;
}

// Whoever reads XML passes over what stands before it. So a container would do, too.
bool isXmlFile(const std::string& text) {
    if (!trim(text, "\xEF\xBB\xBF \t\r\n").starts_with('<')) return false;
    try {
        return bool(XmlDocument::parse(text, "cloud archive").root());
    } catch (const AuthoringError&) { return false; }
}

// ---- Up -----------------------------------------------------------------------------------------------------------

std::string packArchive(const std::string& saveFile) {
    QUtil::Files files;
    for (auto& [entry, path] : archiveFiles()) {
        files[entry] = readFile(path);
        if (!isXmlFile(files[entry])) throw std::runtime_error("this is no XML: " + path);
        // Other files go in byte for byte; only the settings are cleaned and written anew.
        if (entry != kStore) continue;
        SettingsFile store = readStore(files[entry], path);
        XmlHelper::rmInvalidKeys(store);
        // No archive with an entry that can't be read would ever be restored.
        std::erase_if(store.lines, [&](auto& line) { return !store.values.contains(line.first); });
        // The text is made from `lines`, so what is to be left out has to be erased there, not in
        // `values`.
        files[entry] = settingsText(store.lines);
    }
    // A missing save file doesn't stop the upload. But an archive without any "bin" entry can
    // later be restored only by a download that asks for no save file.
    if (!saveFile.empty() && std::filesystem::exists(saveFile)) files[kSaveFile] = readFile(saveFile);
    // The save file counts as well: game_archive together with games_bin makes two and passes.
    if (files.size() < 2) throw std::runtime_error("a single file can't be restored");
    return toBase64(compressLzma(QUtil::zipFile(files)));
}

// Turns each failure into an empty path, so that the caller can simply try again.
std::string tryToPack(const std::string& saveFile, const std::string& packed, bool isSaved) {
    try {
        if (!isSaved) throw std::runtime_error("the save can't be written");
        replaceFile(packed, packArchive(saveFile));
        return packed;
    } catch (const std::exception& e) {
        logError(std::string("no cloud archive: ") + e.what());
        return "";
    }
}

// The SDK may just be writing its files. Runs on whom the answer goes to.
Routine TryCollectGameArchive(int vipLevel, std::string binFilePath, Ref<QSDK_StringCallback> waiting) {
    // The callback in `upload` deletes this same file, so both places must use the same name.
    const std::string path = userPath("b64_target_compress");
    std::string packed;
    // Up to three attempts, with a tenth of a second after each that failed.
    for (int i = 0; i < 3 && packed.empty(); i++) {
        GetAllArchive::KeepOnDevice();
        // packArchive reads files, not memory, so changed settings must have reached the disk
        // before it runs.
        const bool isSaved = co_await settings().saved();
        packed = tryToPack(binFilePath, path, isSaved);
        if (packed.empty()) co_await seconds(.1f);
    }
    if (packed.empty()) {
        // Takes the same way as an answer of the SDK, so the caller's callback is reached here,
        // too.
        waiting->OnResult("");
        co_return;
    }
    // The time for an answer starts anew here, so that the packing before doesn't use it up. It's
    // set before the call, which may be answered at any time.
    waiting->deadline = Clock::real() + kAnswerSeconds;
    AndroidClass(kService).call("uploadCloudArchive", packed, vipLevel, waiting->object()->name(),
                                std::string("OnResult"));
}

// ---- Down ---------------------------------------------------------------------------------------------------------

// Files that take the place of others, once all of them lie beside their places.
class Replacements {
public:
    Replacements() = default;
    Replacements(const Replacements&) = delete;
    Replacements& operator=(const Replacements&) = delete;
    ~Replacements() {
        std::error_code none;
        // After takePlace the ready files have been renamed and there is nothing to remove;
        // otherwise this clears what was prepared. The error code keeps a destructor from
        // throwing.
        for (auto& path : paths) std::filesystem::remove(path + kReady, none);
    }
    void add(const std::string& path, std::string_view bytes) {
        std::filesystem::create_directories(std::filesystem::path(path).parent_path());
        // Noted before the writing, so that the destructor also clears up after a write that
        // failed halfway.
        paths.push_back(path);
        replaceFile(path + kReady, bytes);
    }
    void takePlace() {
        // Goes in the order of `add`. A rename that fails throws and ends the loop, so the file
        // added last moves only if the others have.
        for (auto& path : paths) std::filesystem::rename(path + kReady, path);
    }

private:
    static constexpr const char* kReady = ".ready";
    std::vector<std::string> paths;
};

QUtil::Files unpackArchive(const std::string& path) {
    std::string packed = readFile(path);
    // Base64 is optional: if the text isn't any, the bytes are taken as the compressed data
    // themselves.
    if (auto bytes = fromBase64(packed)) packed = *bytes;
    auto container = decompressLzma(packed);
    if (!container) throw NotRestored{kNotUnpacked};
    if (isXmlFile(*container)) return {{kStore, *container}};  // from before there were several files
    try {
        return QUtil::unZipFile(*container);
    } catch (const std::invalid_argument& e) {
        logError(std::string("this cloud archive can't be read: ") + e.what());
        throw NotRestored{kNoContainer};
    }
}

// One without a player would take the save that is here, and bring none.
bool hasPlayer(const SettingsFile& archive) {
    if (archive.values.contains("PlayerName")) return true;  // from an old game, which wrote him entry by entry
    try {
        // The player isn't used; what counts is whether parsing throws.
        PlayerData::Parse(archive.text(SaveKey::SAVE_PLAYER_DATA));
        return true;
    } catch (const std::invalid_argument&) { return false; }
}

// Entries without a key or a value would be lost in silence.
SettingsFile readArchivedStore(const std::string& text) {
    // A string carries its text inside the element, so a name is enough for it. Other types need a
    // value as well: an int with a name alone is rejected.
    XmlDocument document = XmlDocument::parse(text, kStore);
    for (XmlNode entry : document.root())
        if (!entry.find("name") || (entry.name() != std::string("string") && !entry.find("value")))
            entry.fail("an entry isn't whole");
    SettingsFile archive = readSettings(text, kStore);
    if (!archive.isWhole || !hasPlayer(archive)) throw NotRestored{kNoSettings};
    return archive;
}

std::string restoredStore(const std::string& archive) {
    // The present settings are the base, and the archive is worked into them. They are read from
    // the file, so the store must have been saved before.
    SettingsFile store = readStore(readFile(settings().file()), settings().file());
    XmlHelper::rmInvalidKeysByApi(store);
    XmlHelper::rewriteArchiveAnd(readArchivedStore(archive), store);
    return settingsText(store.lines);
}

// Of the game's own save file, whatever it was called there.
std::string saveFileOf(const QUtil::Files& files) {
    auto found = files.find(kSaveFile);
    // Without an entry of the expected name, the search runs from the end of the map to its start
    // and takes the first name with "bin" in it. Of "a_bin" and "z_bin" that is "z_bin".
    for (auto entry = files.end(); found == files.end() && entry != files.begin();)
        if ((--entry)->first.find("bin") != entry->first.npos) found = entry;
    if (found == files.end()) throw std::runtime_error("the archive has no save file");
    return found->second;
}

// Changes no file in its place. If a step throws, `ready` goes away and takes the prepared files
// with it.
std::shared_ptr<Replacements> prepareFiles(const QUtil::Files& files, const std::string& saveFile) {
    if (!files.contains(kStore)) throw NotRestored{kNoContainer};
    auto ready = std::make_shared<Replacements>();
    for (auto& [entry, path] : archiveFiles()) {
        auto file = files.find(entry);
        // The device's list decides: a file that the archive lacks stays as it is, and an entry
        // that the device doesn't list isn't written by this loop.
        if (file == files.end()) continue;
        if (trim(file->second).empty()) throw NotRestored{kEmptyEntry};
        if (!isXmlFile(file->second)) throw std::runtime_error("this is no XML: " + entry);
        // The settings are still checked here but not copied, because they are merged with the
        // present ones below.
        if (entry != kStore) ready->add(path, file->second);
    }
    if (!saveFile.empty()) ready->add(saveFile, saveFileOf(files));
    ready->add(nextSettings(settings().file()), restoredStore(files.at(kStore)));  // the last: it decides
    return ready;
}

class Download {
public:
    Download(Json answer, Action<bool, std::string> callback) : answer(std::move(answer)), callback(callback) {}

    void restore(const std::string& saveFile, bool isSaved) const {
        run([&] {
            if (!isSaved) throw std::runtime_error("the present save can't be written");
            if (!answer.is(Json::Object)) throw NotRestored{kNoAnswer};
            const std::string path = answer["path"].text(), key = answer["key"].text();
            if (path.empty()) throw NotRestored{kNoPath};
            if (key.empty()) throw NotRestored{kNoKey};
            // Unpacking and checking come before the server is told, so an unreadable archive is
            // never reported to it.
            auto ready = prepareFiles(unpackArchive(path), saveFile);
            // The answer comes later, when this object may be gone. So the callback holds a copy
            // of it and shares the prepared files, which are removed with the last holder if they
            // haven't been used.
            Q812CloudArchiveAPI::NotifyArchiveToServer(
                key, Action<bool>([ready, me = *this](bool isTaken) { me.finish(*ready, isTaken); }));
        });
    }
    // The SDK's answer is kept and only "sdk_code" is added; if it was no object, a new one is
    // made. Whether files were replaced is told by the bool: an empty reply gives code 1 with
    // false.
    void tell(Outcome outcome, bool isRestored = false) const {
        Json result = answer.is(Json::Object) ? answer : Json::object();
        result["sdk_code"] = int(outcome);
        callback(isRestored, result.write());
    }

private:
    void finish(Replacements& ready, bool isTaken) const {
        bool isRestored = run([&] {
            if (!isTaken) throw NotRestored{kNotTaken};
            ready.takePlace();
        });
        // Stands outside `run`, so that an exception from the caller's callback isn't taken for a
        // failed restoring and told a second time.
        if (isRestored) tell(kRestored, true);
    }
    bool run(auto steps) const {  // else it has told why not
        try {
            steps();
            return true;
        } catch (NotRestored failure) { tell(failure.why); } catch (const std::exception& e) {
            logError(std::string("a cloud archive can't be restored: ") + e.what());
            tell(kError);
        }
        return false;
    }

    Json answer;
    Action<bool, std::string> callback;
};
}

// ---- What the game calls ------------------------------------------------------------------------------------------

bool Q812CloudArchiveAPI::hasAccountBindRecord() { return settings().integer(kBound) == 1; }

void Q812CloudArchiveAPI::showLogin(Action<int, std::string> callback) {
    if (!hasCloud()) return callback(0, "");
    askCloud("login", Reply([callback](const std::string& reply) {
                 const Json status = Json::parse(reply)["status"];
                 // A reply without a status counts as -1. Any result but 1 also clears the
                 // remembered binding.
                 int result = status.exists() ? status.integer() : -1;
                 // Comes before the callback, so that hasAccountBindRecord already gives the new
                 // state inside it.
                 rememberBound(result == 1);
                 callback(result, reply);
             }),
             "BdLoginCloudArchive");
}

void Q812CloudArchiveAPI::getArchiveStatus(int type, Reply callback) {
    if (QKalvora::UID().empty() || !hasCloud()) return callback("");
    askCloud("getStatus", Reply([callback](const std::string& reply) {
                 // Only this status clears the record; others leave it as it was, and none sets it
                 // here.
                 if (Json::parse(reply)["status"].integer() == kNotBound) rememberBound(false);
                 callback(reply);
             }),
             "getClourArchiveStatus", type);
}

void Q812CloudArchiveAPI::upload(int vipLevel, const std::string& binFilePath, Reply callback) {
    if (!hasCloud()) return callback("");
    // The packed file is deleted before the caller hears, whatever the reply says. If packing
    // failed and there is no file, the error code swallows that.
    auto waiting =
        QSDK_StringCallback::createCallback("QCloudArchiveAPI_upload", Reply([callback](const std::string& reply) {
                                                std::error_code none;
                                                std::filesystem::remove(userPath("b64_target_compress"), none);
                                                callback(reply);
                                            }));
    waiting->start(TryCollectGameArchive(vipLevel, binFilePath, waiting));
}

void Q812CloudArchiveAPI::download(const std::string& downloadKey, const std::string& gameBinPath,
                                   Action<bool, std::string> callback) {
    if (!hasCloud()) return callback(false, "");
    askCloud("download", Reply([gameBinPath, callback](const std::string& reply) {
                 Download download(Json::parse(reply), callback);
                 if (reply.empty()) return download.tell(kRestored);
                 // restoredStore builds on the settings file, so restoring waits until the present
                 // state is on the disk. A failed write reaches `restore` as false and ends it
                 // there.
                 settings().whenSaved([=](bool isSaved) { download.restore(gameBinPath, isSaved); });
             }),
             "downloadClourArchive", downloadKey);
}

// Without the cloud the answer is false, which a download under way tells as kNotTaken, leaving
// the present files in place.
void Q812CloudArchiveAPI::NotifyArchiveToServer(const std::string& key, Action<bool> callback) {
    if (!hasCloud()) return callback(false);
    askCloud("notify",
             Reply([callback](const std::string& reply) { callback(Json::parse(reply)["status"].integer() == 1); }),
             "notifyCloudArchiveResult", key);
}
