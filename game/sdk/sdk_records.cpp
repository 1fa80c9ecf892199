#include "game/sdk/sdk_records.h"

#include "engine/base/json.h"
#include "engine/base/text.h"
#include "game/sdk/q_log.h"
#include "game/sdk/sdk_replies.h"

Shared<SDKAccount> SDKAccount::Parse(const std::string& data) {
    QLog::d("SDKAccount Parse >> " + withoutSecrets(data));
    const Json json = Json::parse(data);
    if (!json.is(Json::Object)) return {};
    SDKAccount account;
    account.uid = json["uid"].text();
    account.nickname = json["nickname"].text();
    account.archiveJson = json["archive"].text();
    account.userType = json["userType"].exists() ? json["userType"].integer() : -2;
    account.isBlack = json["is_black"].integer();
    account.isUIDChanged = json["changed"].integer() == 1;
    return Shared{account};
}

void QRankUser::LogShow() const {
    QLog::d("nickName:" + nickName + " userId:" + userId + " rank:" + textOf(rank) + " score:" + score);
}
