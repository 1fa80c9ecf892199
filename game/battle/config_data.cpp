/*
 * Reads the table of waves into SceneInfoData when the component is created, and keeps it through
 * changes of scene. Each row becomes an EnemyWave in readWave, then joins a group under the key of
 * its stage, scene and area. Instance finds or makes the one component and refuses to return it
 * with an empty table.
 */
#include "game/battle/config_data.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/core/data_manager.h"
#include "game/heroes/hero_data.h"

Global<Ref<ConfigData>> ConfigData::instance;
DESCRIBE_TYPE(ConfigData)

Ref<ConfigData> ConfigData::Instance() {
    Ref<ConfigData>& known = instance.get();
    if (!known) known = findFirst<ConfigData>();
    if (!known) known = Object::make("ConfigData")->add<ConfigData>();
    // Without waves every battle would be won at once.
    if (known->SceneInfoData.empty()) throw std::runtime_error("the table of waves can't be read");
    return known;
}

static int number(const XmlNode& row, const char* column) {
    // Text that readInt can't turn into a number ends the whole row through fail, which must not
    // return, as no value follows it.
    if (auto value = readInt(row.attribute(column))) return *value;
    row.fail(std::string(column) + " can't be '" + row.attribute(column) + "'");
}

static EnemyWave readWave(const XmlNode& row, const std::map<int, std::string>& enemies) {
    EnemyWave wave;
    int boss = number(row, "Boss");
    wave.isBoss = boss >= 1;
    // The Boss column is flag and id in one: 7 means the boss with id 7, and Enemy isn't read; 0
    // leaves the id to Enemy.
    wave.ID = wave.isBoss ? boss : number(row, "Enemy");
    wave.Slv = number(row, "Quality");
    if (wave.isBoss && wave.Slv < 1) row.fail("a boss needs a quality");
    auto hero = DataManager::Roles[wave.ID];
    auto enemy = enemies.find(wave.ID);
    // Bosses are sought among the Roles, others among the enemies. This must come before the next
    // line, which uses what was found unasked.
    if (wave.isBoss ? !hero : enemy == enemies.end()) row.fail("nobody has the id " + textOf(wave.ID));
    wave.enemy = wave.isBoss ? hero->RoleModel : enemy->second;
    wave.level = number(row, "Level");
    wave.PointName = number(row, "PointName");
    wave.money = number(row, "Money");
    wave.count = number(row, "Count");
    wave.deley = number(row, "Deley");
    return wave;
}

void ConfigData::onCreated() {
    object()->surviveScenes();
    std::map<int, std::string> enemies;
    // If two enemies share a RoleID, emplace keeps the model of the first.
    for (auto& enemy : DataManager::Instance()->Enemies) enemies.emplace(enemy->RoleID, enemy->RoleModel);

    XmlDocument table = LoadDatas::ReadData("ConfigData/sceneInfo");
    for (XmlNode row : table.root()) {
        try {
            std::array place{row.attribute("MapID"), row.attribute("Scene"), row.attribute("Area")};
            EnemyWave wave = readWave(row, enemies);
            int group = number(row, "Waves");
            // The entry is made only after the row has been read in full, so a bad row leaves no
            // empty area behind.
            auto& waves = SceneInfoData[join(place, ":")];
            // Waves of 1, 1, 2 make two groups: the second row joins the first, the third finds
            // one group where two are needed. Rows always join the last group, so the numbers
            // should rise from 1 without gaps.
            if (waves.empty() || int(waves.size()) < group) waves.emplace_back();
            waves.back().waves.push_back(wave);
        } catch (const AuthoringError& e) {
            logError(e.what());  // the area does without it
        }
    }
}
