#include "game/core/device_settings.h"

#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"

SettingsStore& deviceSettings() {
    static SettingsStore store;
    if (std::string file = userPath("device.xml"); store.file() != file && !store.open(file)) logError(store.problem());
    return store;
}
