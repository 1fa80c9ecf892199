/*
 * Keeps small values in the settings store so that both key and value are turned into unreadable
 * text tied to the device's id. Saving and reading build the key in the same way through GetKey,
 * so a changed id or a changed scramble leaves earlier values unfound.
 */
#include "game/sdk/player_utils.h"

#include "engine/base/cipher.h"
#include "engine/base/device.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/global.h"

// XOR with a byte that depends on the position, so a second pass restores the text. The first byte
// meets 0x5a, the second 0x61: 'A' (0x41) in front becomes 0x1b and turns back into 0x41.
static std::string turned(std::string bytes) {
    for (size_t i = 0; i < bytes.size(); i++) bytes[i] ^= char(0x5a + 7 * i);
    return bytes;
}
std::string QMD5Code::Encode(const std::string& text) { return toBase64(turned(text)); }
std::string QMD5Code::Decode(const std::string& text) { return turned(fromBase64Lenient(text)); }

static Global<std::string> imei;  // stays the same for the whole run

std::string QPlayerUtils::GetSavedImei() {
    // The stored id goes before the device's, so keys stay valid even if Device::id() should
    // answer differently one day.
    if (imei->empty()) imei = settings().text("imei");
    if (imei->empty()) {
        imei = Device::id();
        settings().set("imei", imei.get());
    }
    return imei;
}

std::string QPlayerUtils::GetKey(const std::string& key) { return QMD5Code::Encode(key + GetSavedImei()); }
bool QPlayerUtils::HasKey(const std::string& key) { return settings().has(GetKey(key)); }

std::string QPlayerUtils::GetString(const std::string& key, const std::string& defaultValue) {
    auto* kept = settings().find<std::string>(GetKey(key));
    return kept ? QMD5Code::Decode(*kept) : defaultValue;
}
int QPlayerUtils::GetInt(const std::string& key, int defaultValue) {
    return readInt(GetString(key, textOf(defaultValue)), 0);
}
float QPlayerUtils::GetFloat(const std::string& key, float defaultValue) {
    return readFloat(GetString(key, textOf(defaultValue)), 0);
}

void QPlayerUtils::Save(const std::string& key, const std::string& value) {
    settings().set(GetKey(key), QMD5Code::Encode(value));
    settings().saved();
}
void QPlayerUtils::Save(const std::string& key, int value) { Save(key, textOf(value)); }
void QPlayerUtils::Save(const std::string& key, float value) { Save(key, textOf(value)); }
