#pragma once
// How skins grow. Levels 1 to 25 raise all attributes of who wears the skin; every fifth is a star. Each star opens one
// more socket for a power gem, and each socket takes one kind.
//     SkinGrowth::upgrade(skinID, Action<>(this, &UpgradeWindow::ShowSkinInfo));
// All operations tell the player what is in the way. `done` runs only after a success.
#include "engine/base/ordered_map.h"
#include "engine/core/action.h"
#include "game/gear/power_gem_data_manager.h"

ENUM(UpgradeType, 三星直升券 = 1, 四星直升券, 五星直升券)

struct SkinGrowth {
    static constexpr int kLastLevel = 25;

    // ---- Levels
    static OrderedMap<int, int> costOf(int skinID);  // of the next one: goods and counts, gold last; none at the last
    static void upgrade(int skinID, Action<> done);
    static int levelOf(UpgradeType ticket) { return 10 + 5 * int(ticket); }  // to which it lifts a skin at once
    static AllItems itemOf(UpgradeType ticket) { return AllItems(int(AllItems::三星直升券) + int(ticket) - 1); }
    static bool isOffered(UpgradeType ticket, int skinID);
    static void upgradeWith(UpgradeType ticket, int skinID, Action<> done);

    // ---- Sockets, from 0
    static int gemKindOf(int socket) { return socket % 3 + 1; }  // the main attribute of gems that fit
    static bool isOpen(int skinID, int socket);
    static std::string lockText(int socket);                                  // "三星解锁"
    static Shared<SkinPowerGemData> gemIn(int skinID, int socket);            // none if it is empty
    static bool fits(const SkinPowerGemData& gem, int socket);                // by its shape
    static bool equip(int skinID, int socket, Shared<SkinPowerGemData> gem);  // from the bag
    static bool unload(int skinID, int socket);                               // into the bag
    static int priceOf(const Rows<SkinPowerGemData>& gems);
    static void sell(Rows<SkinPowerGemData> gems);  // those that are in the bag
};
