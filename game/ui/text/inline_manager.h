#pragma once
// Which pictures the texts of a canvas can show in their lines. They lie in atlases, authored as templates:
//     <Object is="SpriteAsset" AssetName="Signs" ID="0">
//       <set field="listSpriteGroup"><item tag="heart" spritegroups="heart1,heart2"/></set>
//     </Object>
#include "engine/screen/widget.h"

struct SpriteInfoGroup {
    std::string tag;                   // what texts call it
    float size = 24;                   // at most
    std::vector<Sprite> spritegroups;  // shown one after the other
    DESCRIBED
};

class SpriteAsset : public Component {
public:
    std::string AssetName;
    int ID = 0;
    std::vector<SpriteInfoGroup> listSpriteGroup;
    DESCRIBED
};

class InlineManager : public Component {
public:
    std::vector<std::string> PreparedAtlas;  // templates
    float AnimationSpeed = 5;                // pictures a second

    void Initialize();
    Ref<SpriteAsset> FindAtlas(int id) const;
    Ref<SpriteAsset> FindAtlas(const std::string& path);  // loads it where it isn't there yet
    bool CanRendering(int atlas) const { return bool(FindAtlas(atlas)); }
    bool CanRendering(const std::string& tag) const { return FindSpriteGroup(tag); }
    const SpriteInfoGroup* FindSpriteGroup(const std::string& tag) const;  // none: null
    void RebuildTagList();
    void ForceRebuild();  // all texts look at their tags anew
    int frame() const;    // how many pictures an animation has shown by now

    void onCreated() override;
    DESCRIBED

private:
    std::vector<Ref<SpriteAsset>> atlases;
    std::map<std::string, const SpriteInfoGroup*> groups;
    double since = 0;
};
