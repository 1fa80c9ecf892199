// The developers' page on bundles of templates.
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/battle/bundle_registry.h"
#include "game/core/developer_page.h"
#include "game/core/single_mono_once.h"
#include "game/flow/game_manager.h"

// Loads one when it starts, and tells the log how that went.
class LoadAssetBundle : public SingleMono<LoadAssetBundle> {
public:
    std::string url, assetname;
    Json bundle;
    void onStarted() override;
    DESCRIBE(LoadAssetBundle)
};
template class SingleMono<LoadAssetBundle>;

void LoadAssetBundle::onStarted() {
    const std::string name = enumName(Bundle::role_prefab);
    url = BundleRegistry::address(name);
    logInfo(url);
    assetname = "2";
    logInfo("url:" + url);
    try {
        bundle = BundleRegistry::read(name);
        for (char32_t letter : toCharacters(object()->name())) logInfo(toUtf8(std::u32string(1, letter)));
        logInfo("scene bundle");
    } catch (const std::exception& e) { logError(url + "\n" + e.what()); }
}

static std::string stateOfBundles(const std::string&) {
    if (!GameManager::Instance()->isAssetbundlePool)
        return "The game makes its templates itself. --bundles FOLDER takes them from what build/make_bundles wrote";
    std::string text;
    for (auto& [name, templates] : BundleRegistry::Instance()->m_LoadedBundles)
        text += fillIn("{0}  {1} templates\n", name, templates.size());
    for (auto& [name, failure] : BundleRegistry::Instance()->failures) text += failure + "\n";
    return text;
}
static void loadOne(const std::string&) {
    if (LoadAssetBundle::Exists()) LoadAssetBundle::Instance()->object()->destroyNow();
    LoadAssetBundle::Instance();
}
static const DeveloperPage bundlesPage("Templates", stateOfBundles, {{"Load one", loadOne}});
