#pragma once
// A hero on a stand. Dragging turns him, a poke makes him react. On screens he comes with the element of the same name:
//     <HeroStage name="Stage" scale="200"/>
//     Stage->present(hero);
#include "engine/core/component.h"
#include "engine/screen/sprites.h"

struct HeroData;
struct SkillData;

class HeroStage : public Component {
public:
    ObjectRef Model;  // he hangs below it

    void present(const HeroData& hero);
    static void stand(ObjectRef place, const HeroData& hero);  // giants are made to fit
    void react(const std::string& state);                      // of his animator
    void Turn(Vec2 way);                                       // by a drag
    void Poke();
    void onEnabled() override;
    DESCRIBED

private:
    std::optional<float> facing;  // degrees, as authored
    int pokes = 0;
};

// A skill's picture, on a tile whose colour tells what it is for.
Sprite skillSprite(const SkillData& skill);
// What a hero can do, as a row of the element SkillIcon shows it: pictures and names.
void showSkills(const std::vector<Ref<class Image>>& icons, const HeroData& hero);
// How rare a skin is, on the element SkinMark. A hero's first look has none.
void showSkinRarity(ObjectRef mark, int skin);
