/*
 * Brings templates of fighters and effects out of packed bundles, and falls back on the game's own
 * makers where a bundle can't give one. On creation the registry reads a manifest and queues the
 * names in it; each frame then takes one name off the queue and checks, unpacks and parses its
 * file into m_LoadedBundles. templateOf looks there at the moment it is called, so a template
 * asked for before its bundle has come is authored instead. What goes wrong with a file ends up in
 * failures and in the log.
 */
#include "game/battle/bundle_registry.h"

#include "engine/base/cipher.h"
#include "engine/base/compress.h"
#include "engine/base/files.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "game/core/single_mono_once.h"
#include "game/core/table_file.h"
#include "game/flow/game_manager.h"

DESCRIBE_TYPE(BundleRegistry)
template class SingleMono<BundleRegistry>;

Bundle bundleOfEffect(const std::string& name) {
    return name.ends_with("_lowst") ? Bundle::lowst_prefab
           : name.ends_with("_low") ? Bundle::low_prefab
                                    : Bundle::effect_prefab;
}

ObjectRef templateOf(Bundle bundle, const std::string& name, const std::function<ObjectRef()>& authored,
                     ObjectRef parent) {
    if (!GameManager::Instance()->isAssetbundlePool) return authored();
    const auto& loaded = BundleRegistry::Instance()->m_LoadedBundles;
    // Bundles are kept under the names of the enum's values, so a renamed value no longer finds
    // its bundle.
    auto found = loaded.find(enumName(bundle));
    if (found == loaded.end() || !found->second[name].exists()) return authored();
    try {
        return makeFromText(found->second[name].text(), {.parent = parent, .name = name, .hidden = true});
    } catch (const std::exception& e) {  // packed by a game that knew other words
        logError("'" + name + "' in " + enumName(bundle) + ": " + e.what());
        return authored();
    }
}

// ---- Loading ------------------------------------------------------------------------------------------------------

static const Option bundlesOption("bundles", "FOLDER", "take heroes, foes and effects from the bundles in this folder");

std::string BundleRegistry::address(const std::string& file) {
    return bundlesOption.text(contentPath("bundles")) + "/" + file;
}

Json BundleRegistry::read(const std::string& name, const std::string& sum) {
    const std::string bytes = readFile(address(name));
    // Without a sum the file counts as whole. With a wrong one an empty text is parsed instead of
    // the content, so a damaged file, a failed unpacking and a text that is no object all end in
    // an exception.
    const bool isWhole = sum.empty() || md5(bytes) == sum;
    const Json templates = Json::parse(isWhole ? decompressLzma(bytes).value_or("") : "");
    if (!templates.is(Json::Object)) throw std::runtime_error(fillIn("{0} is not a valid asset bundle.", name));
    return templates;
}

void BundleRegistry::fail(const std::string& name, const std::string& why) {
    logError(failures[name] = fillIn("Failed downloading bundle {0} from {1}: {2}", name, address(name), why));
}

void BundleRegistry::onCreated() {
    const std::string kManifest = "ResourceInfo.bin";
    try {
        const Json info = Json::parse(openEnvelope(readFile(address(kManifest))));
        if (!info["bundles"].is(Json::Object)) throw std::runtime_error("it names no bundles");
        bundles = info["bundles"];
        auto await = [&](const std::string& name) {
            if (!contains(awaited, name)) awaited.push_back(name);
        };
        for (auto [name, sum] : bundles.members()) {
            // What a bundle depends on is queued before it, and await drops repeats: if a needs b
            // and b is listed too, the queue is b, a.
            for (auto& needed : info["Dependencies"][name].items()) await(needed.text());
            await(name);
        }
    } catch (const std::exception& e) { fail(kManifest, e.what()); }
}

void BundleRegistry::onFrame() {
    if (awaited.empty()) return;
    const std::string name = awaited.front();
    // Off the queue before the attempt, so a bundle that fails isn't tried again in the next
    // frame.
    awaited.erase(awaited.begin());
    try {
        m_LoadedBundles[name] = read(name, std::as_const(bundles)[name].text());
    } catch (const std::exception& e) { fail(name, e.what()); }
}
