// What the SDK knows of the phone itself. No other app is on it but the store's game centre, which is a page here. So
// nobody copies anything, either.
#include "publisher/phone.h"

#include <random>

#include "engine/base/bridge.h"
#include "engine/base/cipher.h"
#include "engine/base/device.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "publisher/offers.h"
#include "publisher/server.h"

namespace {
const Option channelOption("channel", "NUMBER", "say that this store handed out the game");
const Table secrets("secrets", "name TEXT PRIMARY KEY, value TEXT");

std::string pageKey() {
    const auto key = [] { return database().run("SELECT value FROM secrets WHERE name = 'page key'"); };
    if (const auto known = key(); !known.empty()) return known[0][0];
    std::string fresh(8, ' ');
    std::random_device chance;
    for (char& c : fresh) c = char('0' + chance() % 75);
    database().run("INSERT OR IGNORE INTO secrets VALUES ('page key', ?)", fresh);
    return key().at(0)[0];
}

const AtOnce knownKey(pageKey);

// Addresses of the publisher's pages carry what is said of the player in this form; only his server knows the key.
std::string encipher(const std::string& text) {
    const std::string key = knownKey();
    if (key.empty()) return "";
    std::string code = toBase64(desEncrypt(text, key, key));
    std::ranges::replace(code, '+', '-');
    std::ranges::replace(code, '/', '_');
    return trimEnd(code, "=");
}

bool isFromGameCentre = false;
void visitGameCentre() {
    isFromGameCentre = true;  // he comes back from there
    showPage("centre");
}

const BridgeClass sdk(kSdkClass,
                      {
                          {"getChannelId", [] { return channelOption.text("8120001"); }},
                          {"getAndroidID", &Device::id},
                          {"getPhoneScreenInfo", [] { return std::string(); }},  // the engine knows better
                          {"getBasicWebParams",
                           [] { return std::string(R"({"language":"zh","country":"CN","versionCode":"10"})"); }},
                          {"getEncryptionData", encipher},
                          {"hasNotchInScreen", [] { return false; }},
                          {"getClipboardStr", [](std::string operation) { sendToGame(operation, ""); }},
                          {"get812H5UrlOversea", [] { return std::string("http://pages.vantorix.example/box"); }},
                          {"isInstall", [](std::string) { return false; }},
                          {"isinstallAppA", [] { return false; }},
                          {"isinstallZIPO", [] { return false; }},
                          {"isinstallAppB", [] { return false; }},
                          {"isFormPlatformBridge", [] { return isFromGameCentre; }},
                          {"launchPlatformBridge", visitGameCentre},
                          {"jumpVEXAPlatformBridge",
                           [](std::string object) {
                               visitGameCentre();
                               sendReply({object, "OnResult", "1"});
                           }},
                          {"doRestart",
                           [](int) {
                               isFromGameCentre = false;  // the game that begins now wasn't started there
                               Device::restart();
                           }},
                          // What the SDK's own pages would say of the player; it has none here.
                          {"setPlayerScore", [](int) {}},
                          {"setPlayerDayCharge", [](int) {}},
                          {"setPlayerTotalPrice", [](int) {}},
                          {"setPlayerLevel", [](int) {}},
                          {"setPlayerDropCount", [](std::string) {}},
                          {"setPlayerData", [](std::string) {}},
                      });
}

std::optional<std::string> decipherForPage(const std::string& code) {
    const std::string key = pageKey();
    return desDecrypt(fromBase64Lenient(code), key, key);
}
