// Writes the templates of fights and models as bundles, from which the game can be played:
//     ninja -C build make_bundles && build/make_bundles FOLDER && ./play --bundles FOLDER
#include <iostream>

#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "game/battle/pack_bundles.h"
#include "game/core/data_manager.h"

int main(int count, char** words) try {
    if (count != 2) {
        std::cerr << "make_bundles FOLDER\n";
        return 2;
    }
    quietLog(true);
    DataManager::Instance()->LoadNow();
    packBundles(words[1]);
    appQuits();
} catch (const std::exception& e) {
    std::cerr << e.what() << "\n";
    return 1;
}
