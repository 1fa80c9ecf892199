/*
 * Loads atlases from templates as hidden children and maps each tag to its group of pictures.
 * Creation loads PreparedAtlas first and builds the map after that; the tags of an atlas loaded
 * later by path count from the next RebuildTagList on. The map points into the atlases' own group
 * lists, so it has to be rebuilt when one of these changes.
 */
#include "game/ui/text/inline_manager.h"

#include "engine/core/clock.h"
#include "engine/core/template.h"
#include "game/core/mdebug.h"
#include "game/ui/text/inline_text.h"

DESCRIBE_TYPE(SpriteInfoGroup, fields(tag, size, spritegroups))
DESCRIBE_TYPE(SpriteAsset, fields(AssetName, ID, listSpriteGroup))
DESCRIBE_TYPE(InlineManager, fields(PreparedAtlas, AnimationSpeed), calls(ForceRebuild))

void InlineManager::onCreated() {
    since = Clock::now();
    Initialize();
}

void InlineManager::Initialize() {
    for (const std::string& path : PreparedAtlas) FindAtlas(path);
    RebuildTagList();
}

Ref<SpriteAsset> InlineManager::FindAtlas(int id) const {
    auto found = std::ranges::find_if(atlases, [id](auto atlas) { return atlas->ID == id; });
    return found == atlases.end() ? Ref<SpriteAsset>() : *found;
}

Ref<SpriteAsset> InlineManager::FindAtlas(const std::string& path) {
    // For "signs/Signs" this is "Signs", which is compared with the AssetName of the atlases
    // already loaded.
    const std::string name = path.substr(path.rfind('/') + 1);
    for (auto atlas : atlases)
        if (atlas->AssetName == name) return atlas;
    if (!hasTemplate(path)) return {};
    auto atlas = makeFrom(path, {.parent = object(), .hidden = true})->get<SpriteAsset>();
    if (atlas) atlases.push_back(atlas);
    return atlas;
}

const SpriteInfoGroup* InlineManager::FindSpriteGroup(const std::string& tag) const {
    auto found = groups.find(tag);
    return found == groups.end() ? nullptr : found->second;
}

void InlineManager::RebuildTagList() {
    groups.clear();
    for (auto atlas : atlases)
        for (const SpriteInfoGroup& group : atlas->listSpriteGroup) {
            // A tag that occurs twice is logged, and the later group wins.
            if (groups.contains(group.tag)) MDebug::Log(fillIn("already exist :{0} ", group.tag));
            groups[group.tag] = &group;
        }
}

void InlineManager::ForceRebuild() {
    for (auto text : object()->allBelow<InlineText>(Hidden::With)) text->readAnew();
}

// Two seconds after creation, at 5 pictures a second, this is 10. It runs on without end; a text
// takes the remainder by the number of its pictures.
int InlineManager::frame() const { return std::max(0, roundToEven((Clock::now() - since) * AnimationSpeed)); }
