#include "game/battle/pack_bundles.h"

#include <filesystem>

#include "engine/base/cipher.h"
#include "engine/base/compress.h"
#include "engine/base/files.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/core/component.h"
#include "engine/core/template.h"
#include "engine/core/values.h"
#include "engine/world/particles.h"
#include "game/battle/bundle_registry.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/battle/fighters.h"
#include "game/battle/resource_pool.h"
#include "game/core/data_manager.h"
#include "game/core/table_file.h"
#include "game/flow/models.h"
#include "game/heroes/hero_data.h"

// Effects and models are single objects that the game makes without a text.
static std::string writeObject(ObjectRef object) {
    std::vector<std::string> types;
    std::string values;
    for (auto& part : object->components()) {
        const TypeInfo& type = part->type();
        types.push_back(type.name);
        for (const Field& field : type.fields())
            values += fillIn(" {0}.{1}=\"{2}\"", type.name, field.name,
                             escapeXml(writeValue(*field.type, field.of(part.get()))));
    }
    return "<Object is=\"" + join(types, ", ") + "\"" + values + "/>";
}

void packBundles(const std::string& folder) {
    std::map<Bundle, Json> bundles;
    for (Bundle bundle : enumValues<Bundle>()) bundles[bundle] = Json::object();

    for (auto& row : *DataManager::Roles) {
        const std::string& model = row->RoleModel;
        if (Json& text = bundles[Bundle::role_prefab][model]; !text.exists()) text = Fighters::text(row);
        if (hasTemplate("Roles/" + model)) continue;  // it carries more than a text of ours can say
        for (ObjectRef shown :
             {Models::GetRoleModel(model), Models::GetDRoleModel(model), Models::GetSRoleModel(model)})
            bundles[Bundle::mrole_prefabs][shown->name()] = writeObject(shown);
    }
    for (auto& row : DataManager::Instance()->Enemies)
        if (Json& text = bundles[Bundle::enemy_prefab][row->RoleModel]; !text.exists()) text = Fighters::text(row);
    for (auto& file : std::filesystem::directory_iterator(contentPath("templates/Prefab"))) {
        const std::string name = file.path().stem();
        bundles[bundleOfEffect(name)][name] = readFile(file.path());
    }
    for (auto& name : effectNames())
        bundles[bundleOfEffect(name)][name] = writeObject(ResourcePool::Instance()->load(name, PoolType::Normal));

    std::filesystem::create_directories(folder);
    Json info;
    info["Version"] = 1;
    for (auto& [bundle, templates] : bundles) {
        const std::string name = enumName(bundle), bytes = compressLzma(templates.write());
        replaceFile(folder + "/" + name, bytes);
        info["bundles"][name] = md5(bytes);
        Json& needs = info["Dependencies"][name] = Json::list();
        if (bundle == Bundle::role_prefab || bundle == Bundle::enemy_prefab)  // who throw and light them
            needs.add(enumName(Bundle::effect_prefab));
        Json& names = info["bundlesAssets"][name]["prefabs"] = Json::list();
        for (auto [one, text] : templates.members()) names.add(one);
    }
    replaceFile(folder + "/ResourceInfo.bin", envelop(info.write()));
}
