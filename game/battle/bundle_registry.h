#pragma once
// Templates out of bundles. A bundle is one file with the templates of a kind, as texts. build/make_bundles writes all
// of them into a folder, and the game takes them from there when it is started with --bundles FOLDER.
//     body = templateOf(Bundle::role_prefab, model, [&] { return made(model); });
#include <functional>

#include "engine/base/json.h"
#include "game/core/single_mono.h"

// Heroes and bosses; foes; effects and bullets, with their variants for weaker devices; heroes on screens
ENUM(Bundle, role_prefab, enemy_prefab, effect_prefab, low_prefab, lowst_prefab, mrole_prefabs)
Bundle bundleOfEffect(const std::string& name);

// The only place that knows both ways to a template. `authored` makes it without bundles, and also if it is missing in
// its own. What comes out is hidden, to be copied.
ObjectRef templateOf(Bundle bundle, const std::string& name, const std::function<ObjectRef()>& authored,
                     ObjectRef parent = {});

class BundleRegistry : public SingleMono<BundleRegistry> {
public:
    bool IsAssetBundleDownloaded(const std::string& name) const { return m_LoadedBundles.contains(name); }
    std::map<std::string, Json> m_LoadedBundles;  // the texts of templates, by their names
    std::map<std::string, std::string> failures;  // why a bundle isn't there

    static std::string address(const std::string& file);
    static Json read(const std::string& name, const std::string& sum = "");  // throws what is wrong with it

    void onCreated() override;
    void onFrame() override;  // brings one at a time, so that no frame waits for all
    DESCRIBED

private:
    void fail(const std::string& name, const std::string& why);
    Json bundles;  // their names and sums
    std::vector<std::string> awaited;
};
