#include "game/chat/social_net.h"

#include "engine/base/settings_store.h"
#include "game/chat/platform_bridge.h"
#include "game/core/player_prefs.h"
#include "game/guild/union_manager.h"
#include "game/sdk/qkalvora.h"

Global<uint32_t> SocialNet::cid, SocialNet::eid;
static Global<uint64_t> userNumber;
static constexpr const char *playerKey = "QtmPlayerKey", *serverKey = "ServerId";

static uint64_t numberOf(const std::string& text) { return uint64_t(std::max<int64_t>(readInt64(text, 0), 0)); }

SocialNet::Number::operator uint64_t() const {
    if (!userNumber) userNumber = numberOf(settings().text(playerKey));
    return userNumber;
}
const SocialNet::Number& SocialNet::Number::operator=(uint64_t id) const {
    if (id != *this) settings().set(playerKey, std::to_string(id));
    userNumber = id;
    return *this;
}

uint64_t SocialNet::accountNumber() { return numberOf(QKalvora::UID()); }

int SocialNet::serverId() { return MPlayerPrefs::GetInt(serverKey); }
void SocialNet::learnServer() {
    if (serverId()) return;
    UnionManager::GetServerID(Action<std::string>([](const std::string& reply) {
        if (int id = ServerIdJson::Parse(reply).serverId) MPlayerPrefs::SetInt(serverKey, id);
    }));
}
