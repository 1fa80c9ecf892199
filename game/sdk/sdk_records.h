#pragma once
// Plain records that the publisher's SDK and the game exchange.
#include <cstdint>
#include <string>

#include "engine/core/describe.h"
#include "engine/core/shared.h"

struct SDKAccount {
    std::string uid, nickname;
    int userType = 0;           // one of those below; -2 if the platform doesn't tell
    bool isUIDChanged = false;  // since the last login on this device
    std::string archiveJson;
    int isBlack = 0;       // not 0: it is blocked
    int loginStatus = -1;  // 1: he is logged in

    static constexpr int USER_CACHE = -1, USER_GUEST = 1, USER_ACCOUNT = 2, USER_THIRD = 3;
    static Shared<SDKAccount> Parse(const std::string& data);  // none if it isn't a JSON object
};

struct QPhoneScreenInfo {
    int width = 0, height = 0;
    float density = 0;
    int densityDpi = 0;
};

ENUM(QRewardType, 添加物品, 升级物品, 解锁关卡)
struct QRewardItem {
    int itemId = 0, count = 0;
    QRewardType type = QRewardType::添加物品;
};

struct QRankUser {
    std::string nickName = "--", userId, score = "0";
    int rank = 0;
    bool mySelf = false;
    void LogShow() const;
};
struct QRankData {
    std::string overTime, userCount, imageUrl;
    Shared<QRankUser> mSelf;
    std::vector<QRankUser> rankUsers;
};

struct QReplaceCfgItem {
    std::string oriFileName, replacedFileName;
    bool enable = true;
};
struct ArchiveFile {
    std::string key, path;
};
struct FileItem {
    std::string fileName, path;
    int64_t size = 0;
    bool isArchive = false;
};
struct GamingRoleInfo {
    int roleId = 0, petId = 0, riderId = 0;
};

struct QSDK_Version {
    static constexpr int version = 60, engine = 2;
    static constexpr const char *channel = "CN", *PLAT = "CN", *desc = "the publisher's SDK for phones in China";
};
struct Constants {
    static constexpr int DIAMOND = 1, COIN = 2;           // in the SDK's item store
    static constexpr const char* PKG_PATH = "com.kalv.";  // of the publisher's other apps
};
