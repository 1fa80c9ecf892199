#include "game/core/device_settings.h"

#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "game/core/single_mono_once.h"

// They are written out when the game ends, and read anew when it begins again.
class DeviceSettings : public SingleMono<DeviceSettings> {
public:
    SettingsStore store;
    void onCreated() override {
        if (!store.open(userPath("device.xml"))) logError(store.problem());
    }
    DESCRIBE(DeviceSettings)
};
template class SingleMono<DeviceSettings>;

SettingsStore& deviceSettings() { return DeviceSettings::Instance()->store; }
