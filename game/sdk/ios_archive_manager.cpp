#include "game/sdk/ios_archive_manager.h"

#include <filesystem>
#include <system_error>

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "game/core/table_file.h"

static std::string archive() { return userPath("Archive/alldic.bin"); }

static Json objectIn(const std::string& path) {
    try {
        return Json::parse(readFile(path));
    } catch (const std::system_error&) { return {}; }
}

std::string IOSArchiveManager::fileOf(const std::string& name) {
    return userPath(std::filesystem::path(name).filename().string() + ".bin");
}

void IOSArchiveManager::ReadAllBin() {
    Json all = Json::object();
    for (const auto& file : std::filesystem::directory_iterator(userPath(""))) {
        const std::string name = file.path().stem();
        if (file.path().extension() != ".bin") continue;
        if (std::filesystem::exists(tablePath(name))) {
            logInfo("过滤掉的" + name);
            continue;
        }
        Json object = objectIn(file.path());
        if (object.is(Json::Absent)) logWarning("异常的" + name);
        else all[name] = std::move(object);
    }
    if (!all.size()) return;  // or the last archive would be lost for nothing
    if (std::filesystem::exists(archive())) logInfo("删除的旧的alldic.bin");
    const std::string text = all.write();
    replaceFile(archive(), text);
    logInfo(fillIn("存档大小{0}kb", float(text.size()) / 1024));
}

void IOSArchiveManager::WriteAllBin() {
    logInfo("开始写入");
    const Json all = objectIn(archive());
    if (!all.is(Json::Object)) return logWarning("there is no archive, or it is damaged: nothing is written");
    for (auto [name, object] : all.members()) replaceFile(fileOf(name), object.write());
    logInfo("写入完成");
}
