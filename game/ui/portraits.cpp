#include "game/ui/portraits.h"

#include "engine/screen/sprites.h"
#include "engine/world/still.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/core/data_manager.h"
#include "game/heroes/hero_data.h"

static void add(const std::string& name, const LookData& who) {
    constexpr int kPixels = 192;
    FigureLook look = who.look();
    look.weapon = "";  // it would hide the face
    addSprite(name, {84, 84}, [look] { return drawStill ? drawStill(headStill(look), kPixels, kPixels) : Pixels(); });
}

void addPortraits() {
    for (auto& hero : *DataManager::Roles) {
        std::string name = hero->RoleIcon.substr(0, hero->RoleIcon.rfind("_1"));
        add(hero->RoleIcon, *hero);
        add(name, *hero);
        add("name_" + name, *hero);
        addCharacter(hero->RoleModel, hero->look());  // cards show some of them
    }
    for (auto& enemy : DataManager::Instance()->Enemies) add(enemy->RoleIcon, *enemy);
}
