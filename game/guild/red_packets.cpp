/*
 * Keeps track of which red packets the player has asked for, received and given thanks for, and
 * books his shares. The marks are settings whose keys end in the packet's time, so that time is
 * what tells packets apart. A share is marked as asked for before the request goes out, which lets
 * a later grab recognise one whose answer never came.
 */
#include "game/guild/red_packets.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/player_prefs.h"
#include "game/guild/guild_data.h"
#include "game/guild/union_manager.h"
#include "game/items/items_manager.h"

// Flags of a packet, with its time behind them
static constexpr const char* REDPACKET_RECIVE = "redPacket";
static constexpr const char* kAskedFor = "askedRedPacket";
static constexpr const char* THANK = "thank";

bool RedPackets::isReceived(const PackInfo& pack) { return MPlayerPrefs::HasKey(REDPACKET_RECIVE + pack.time); }

int RedPackets::kindOf(const PackInfo& pack) {
    auto& kinds = DataManager::Instance()->GroupRedPackets;
    for (size_t i = 0; i < kinds.size(); i++)
        if (kinds[i]->name == pack.redPackName) return int(i);
    return 0;
}

// One whose answer got lost may have been his: he can ask again.
bool RedPackets::isGone(const PackInfo& pack) {
    return pack.remainNum < 1 && !MPlayerPrefs::HasKey(kAskedFor + pack.time);
}

DateTime RedPackets::endOf(const PackInfo& pack) {
    // A packet sent on 1 May at 12:00 ends on 6 May at 12:00, or on 2 May at 12:00 once it is
    // empty.
    constexpr int kHours = 120, kHoursEmpty = 24;
    const DateTime begin = DateTime::parse(pack.time).value_or(DateTime());
    return begin + TimeSpan::ofHours(pack.remainNum < 1 ? kHoursEmpty : kHours);
}

static void bookShare(const PackInfo& pack) {
    // Keeps a share from being paid twice when the packet is pressed again.
    if (RedPackets::isReceived(pack)) return;
    // The mark and the diamonds go into one group: one stored without the other would lose the
    // share or pay it again.
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetString(REDPACKET_RECIVE + pack.time, "time");
    ItemsManager::Instances()->AddItems(AllItems::钻石, pack.diamond);
}

void RedPackets::grab(const PackInfo& pack, Action<GetRedPackJson> answer) {
    const std::string asked = kAskedFor + pack.time;
    // Has to be read before the mark is set below, or each first request would look like a
    // repeated one.
    const bool wasAskedFor = MPlayerPrefs::HasKey(asked);
    if (!isReceived(pack)) MPlayerPrefs::SetString(asked, "1");
    Action<GetRedPackJson> hear([=](const GetRedPackJson& reply) {
        // "Had it" after an earlier request means that its answer was lost, so the share is booked
        // now. Without that mark it is not booked.
        const bool gotLost = wasAskedFor && reply.status == GetRedPackJson::kHadIt;
        SettingsStore::Group together(settings());
        if (reply.isFine() || gotLost) bookShare(pack);
        // Status 0 keeps the mark, so the next try can still find out about this one.
        if (reply.status) MPlayerPrefs::DeleteKey(asked);
        answer(reply);
    });
    // The request waits until the mark is saved; otherwise a game ending in between could lose the
    // share for good. For a packet already received nothing depends on the saving.
    settings().whenSaved([=, guild = UnionManager::MyUnionID()](bool isSaved) {
        if (isSaved || isReceived(pack)) UnionManager::ClickRedPack(guild, pack, hear);
        else answer({});
    });
}

// He has thanked even if the guild doesn't want to hear it.
bool RedPackets::thank(const PackInfo& pack, Action<URLbackInfo> answer) {
    constexpr int kThanks = 5;  // kind of news
    if (MPlayerPrefs::HasKey(THANK + pack.time)) return false;
    MPlayerPrefs::SetString(THANK + pack.time, "1");
    UnionManager::AddSystemInfo(UnionManager::MyUnionID(), kThanks, pack.name, pack.redPackName, answer);
    return true;
}
