// Stages, and who waits in them. The author names foes, a hero and maybe a boss; the place on the map does the rest.
#include "tools/balance/stages.h"

#include "game/core/goods_kinds.h"
#include "tools/balance/strength.h"
#include "tools/tables/table.h"

namespace {
// "18:150, 19:50": goods and their chance in percent; what is above 100 comes in whole pieces.
void spreadDrops(Row& row, const std::string& drops) {
    std::vector<int> ids, chances;
    for (const std::string& drop : splitNonEmpty(drops, ",")) {
        std::vector<std::string> pair = split(trim(drop), ":");
        if (pair.size() != 2) row.fail("a drop is goods:chance, not '" + drop + "'");
        ids.push_back(parseInt(pair[0]));
        chances.push_back(parseInt(pair[1]));
    }
    row.setList("DropThingsID", ids);
    row.setList("DropThingsProbability", chances);
}

std::string storyDrops(int stage, bool isElite, Tables& others) {
    int level = isElite ? eliteLevelOf(stage) : levelOf(stage);
    int chip = level < 12 ? 4 : level < 26 ? 5 : level < 42 ? 6 : 7;
    std::string drops = isElite ? textOf(chip) + ":30,18:200,19:60" : textOf(chip) + ":150,18:150,19:80";
    if (isElite) drops += ",4022:12,2032:" + textOf(320 + stage * 12);

    // One piece of gear for each part of the body, better ones further on.
    int quality = std::min(4, 1 + chapterOf(stage) * 2 / 3 + isElite);
    for (int part = 1; part <= 4; ++part) {
        std::vector<int> ids;
        for (const Row& piece : others("Equipments").rows)
            if (piece.integer("Quality") == quality && piece.integer("Part") == part)
                ids.push_back(piece.integer("ID"));
        if (!ids.empty()) drops += "," + textOf(ids[stage % ids.size()]) + ":" + (isElite ? "12" : "8");
    }
    if (stage > 18) drops += "," + textOf(6501 + stage % 9) + ":" + (isElite ? "8" : "4");
    return drops;
}

void finishMap(Row& row, Tables& others) {
    row.tag = "Map";
    int id = row.integer("MapID"), stage = id % kElite;
    constexpr int kFirstOfOthers = 100;  // modes
    if (stage > kStages && id < kFirstOfOthers)
        row.fail("the map has " + textOf(kStages) + " places, and none for " + row.text("MapName"));
    bool isStory = stage <= kStages && id / kElite <= 1, isElite = isStory && id > kElite;
    int level = isElite ? eliteLevelOf(stage) : isStory ? levelOf(stage) : int(row.take("level"));
    row.note("level", level);
    int place = isStory ? placeOf(stage) + 1 : 0;
    row.note("place", place);
    row.note("chapter", isStory ? chapterOf(stage) : 0);

    row.note("tamed", row.take("tamed"));
    int hero = int(row.take("hero")), boss = int(row.take("boss"));
    std::vector<int> bosses;
    if (isStory) {
        // Its face is the hero whose fragments lie here. Every third stage ends with that hero's shadow.
        row.preset("MapChapter", textOf(chapterOf(stage) + 1) + "-" + textOf(place));
        bosses.push_back(hero);
        row.note("shadow", place % 3 == 0 ? hero + kShadowOfHero : 0);
        std::string scene = row.takeText("scene");
        row.preset("Scene1", place == 3 || place == 6 ? scene + "Boss" : scene);
        if (place == kStagesOfChapter) row.preset("Scene2", scene + "Boss");
        spreadDrops(row, storyDrops(stage, isElite, others));
    } else {
        row.preset("MapChapter", "0-0");
        row.preset("Scene1", row.takeText("scene"));
        spreadDrops(row, row.takeText("drops", "2:0"));
    }
    if (boss) bosses.push_back(boss);
    row.presetList("BossID", bosses);
    for (int i = 1; i <= 5; ++i) row.preset("Scene" + textOf(i), "0");
    row.preset("MapDescribe", "");
    row.preset("MapLevel", isStory && !isElite ? advisedFor(stage) : level);

    std::vector<std::string> foes = splitNonEmpty(row.takeText("foes"), " ");
    if (isElite)
        for (std::string& foe : foes) foe = textOf(parseInt(foe) + kElite);
    row.note("who", join(foes, " "));
    row.presetList("EnemyIcon", foes);

    const Row& face = others("Hero").at("RoleID", hero);
    row.preset("DropDebrisID", face.integer("DebrisID"));
    // Fragments make the pace of the story: a star takes twice as many as the one before.
    constexpr int kFragments[] = {55, 50, 60, 75, 110, 140};
    static_assert(std::size(kFragments) == kStages / kStagesOfChapter);
    row.preset("DropDebrisProbability", isElite ? 110 : isStory ? kFragments[chapterOf(stage)] : 0);
    row.preset("KyvexQuality", isStory ? 1 + chapterOf(stage) / 2 + isElite : std::min(5, level / 15 + 1));
    row.preset("MaxDropTimes", 5);

    // A stage brings its heroes most of a level at first, and less and less later.
    double need = others("HeroLevelUp").at("level", std::min(level, 59)).number("Exp");
    row.preset("RoleExp", int(need * (isStory ? 0.9 - 0.5 * stage / kStages : 0.3)));
    row.preset("PlayerExp", isStory ? 20 + stage + isElite * 20 : 30);
    row.preset("Money", row.has("gold") ? int(row.take("gold")) : (isElite ? 1500 : 400) + 60 * level);

    int firstGoods = 1, firstCount = 20 + level;
    if (isElite) firstGoods = 28, firstCount = 2 + stage / 9;
    else if (stage == 1 || stage == 4)
        firstGoods = face.integer("DebrisID"), firstCount = 10;  // enough to call the hero
    else if (place == kStagesOfChapter) firstGoods = 22, firstCount = 2;
    else if (place % 3 == 0) firstGoods = 200, firstCount = 5;
    row.preset("Firstdrop", isStory ? firstGoods : 0);
    row.preset("DropNum", isStory ? firstCount : 0);
    row.preset("Follow", isStory && stage < kStages ? id + 1 : 0);
}

// Guests of a stage are the heroes of the stages before it. The last boss of a chapter is the team's own affair.
void inviteGuests(Table& table) {
    const Row *before = nullptr, *earlier = nullptr;
    for (Row& row : table.rows) {
        if (row.integer("place") == 1 && !row.integer("chapter")) before = earlier = nullptr;
        if (before && earlier && row.integer("place") && row.integer("place") < kStagesOfChapter) {
            row.presetList("HeroId", std::vector{before->list("BossID")[0], earlier->list("BossID")[0]});
            row.presetList("HeroProbability", std::vector{12, 8});
        }
        row.preset("HeroId", 5001);
        row.preset("HeroProbability", 0);
        earlier = before;
        before = &row;
    }
}

// The boss of the day in its three difficulties.
void addDailyBosses(Table& table, Tables& others) {
    for (const Row& boss : others("BossInfo").rows) {
        Row& row = table.add();
        row.set("MapID", boss.integer("MapId"));
        row.set("MapName", boss.text("name"));
        row.set("scene", "WorldBoss");
        row.set("foes", boss.text("foes"));
        row.set("hero", 5001);
        row.set("boss", boss.integer("RoleId"));
        row.set("level", boss.integer("strength"));
        row.set("MapLevel", 40 + 10 * boss.integer("grade"));  // that heroes need
        row.set("gold", 3000 * (1 + boss.integer("grade")));
        row.set("drops", "18:200,19:100,2032:" + textOf(2000 * (1 + boss.integer("grade"))));
        row.set("MapDescribe", others("Hero").at("RoleID", boss.integer("RoleId")).text("Describe"));
    }
}

void addTower(Table& table, Tables& others) {
    for (const Row& level : others("ChallengeLevel").rows) {
        Row& row = table.add();
        row.set("MapID", level.integer("MapId"));
        row.set("MapName", level.text("LevelName"));
        row.set("MapDescribe", level.text("LevelInfo"));
        row.set("scene", "TrialTower");
        row.set("hero", level.integer("hero"));
        for (const char* note : {"foes", "boss", "level", "Follow"}) row.set(note, level.text(note));
    }
}
}

const Formula maps("Map", [](Table& table, Tables& others) {
    addDailyBosses(table, others);
    addTower(table, others);
    for (const Row& row : std::list(table.rows))
        if (row.integer("MapID") <= kStages) table.rows.emplace_back(row).set("MapID", row.integer("MapID") + kElite);
    for (Row& row : table.rows) finishMap(row, others);
    inviteGuests(table);
});

namespace {
// Writes the waves of one stage, scene by scene and area by area.
class Waves {
public:
    Waves(Table& table, const Row& map, const Table& enemies)
        : table(table), map(map), enemies(enemies), foes(splitNonEmpty(map.text("who"), " ")) {}

    void scene(const std::string& name, int areas, bool endsWithBosses) {
        int chapter = map.integer("chapter"), place = map.integer("place");
        const bool hasMore = chapter > 2 && place > 1;  // from the fourth chapter on, but for its first steps
        int count = 3 + place / 5 + hasMore;
        for (int area = 1; area <= areas; ++area) {
            bool isLast = area == areas;
            int wave = 0, waves = place ? std::max(1, (place > 3 || chapter > 0) + (isLast || hasMore)) : 1 + isLast;
            if (map.text("Scene2") != "0") waves = 1;  // two scenes are long enough
            if (place == 1 && area == 1 && chapter < 4) welcome(name, ++wave, count + 2), ++waves;
            for (; wave < waves; ++wave) crowd(name, area, wave + 1, isLast && !endsWithBosses ? count + 1 : count);
            if (!isLast || !endsWithBosses) continue;
            for (int boss : {map.integer("shadow"), map.integer("boss")})
                if (boss) enter(name, area, ++wave, boss);
        }
    }

private:
    // The first four chapters greet players with a crowd of one kind, which is new to them: it is large, not strong.
    // Later there are enough.
    void welcome(const std::string& scene, int wave, int count) {
        add(scene, 1, wave, 0, parseInt(foes.at(0)), count, 0, 0);
        Row& crowd = table.rows.back();
        crowd.set("Level", std::max(1, int(crowd.integer("Level")) * 7 / 10));
    }
    // Half of a wave is one kind of foe, the rest another, who come a little later. The heavy ones come in ones and
    // twos, and there are fewer of those who are quick or shoot: heroes who fight by themselves don't get away from
    // them.
    void crowd(const std::string& scene, int area, int wave, int count) {
        if (foes.empty()) map.fail("a stage needs foes");
        size_t kind = table.rows.size();
        for (int half : {0, 1}) {
            const int foe = parseInt(foes[(kind + half) % foes.size()]);
            const std::string trade = enemies.at("RoleID", foe).text("Trade");
            int much = half ? count / 2 : count - count / 2;
            if (trade == "brute") much = (much + 2) / 3;
            if (trade == "shooter" || trade == "runner") much = (2 * much + 2) / 3;
            if (much > 0) add(scene, area, wave, 0, foe, much, half, half ? 2 : 0);
        }
    }
    // A great boss is a match for players of the level that his stage advises, and a little more. The last ones of the
    // chapters have numbers of their own, which tools/campaign has shown to be a wall for nobody. Elite stages go on
    // where levels end.
    int levelOfGreat() const {
        constexpr int kUsual = 110, kOfElite = 90, kLast[] = {116, 95, 102, 115, 127, 120};
        const bool isElite = map.integer("MapID") > kElite, isLast = map.integer("place") == kStagesOfChapter;
        const int percent = (isElite  ? kOfElite
                             : isLast ? kLast[size_t(map.integer("chapter"))]
                                      : kUsual) -
                            map.integer("tamed");
        return std::max(1, map.integer("MapLevel") * percent / 100);
    }
    void enter(const std::string& scene, int area, int wave, int boss) { add(scene, area, wave, boss, 0, 1, 0, 1); }

    void add(const std::string& scene, int area, int wave, int boss, int foe, int count, int group, int delay) {
        int level = map.integer("level"), stars = expectedAt(level).stars;
        Row& row = table.add();
        row.set("MapID", map.integer("MapID"));
        row.set("Scene", scene);
        row.set("Area", area);
        row.set("Waves", wave);
        row.set("Boss", boss);
        row.set("Enemy", foe);
        // Who fights one of the great bosses of the story meets his shadow and the others of the stage first, and they
        // are to leave him standing.
        const bool isStory = map.integer("place"), isGreat = boss && isStory && boss == map.integer("boss");
        if (isStory && map.integer("boss") && !isGreat)
            level = std::max(1, level * (map.text("Scene2") == "0" ? 70 : 60) / 100);
        else if (isGreat) level = levelOfGreat();
        else if (isStory) level = std::max(1, level * (boss ? 80 : 100) * (100 - int(map.integer("tamed"))) / 10000);
        if (boss && isStory) {
            const Rival rival = rivalAt(level, map.integer("MapLevel"));
            stars = rival.stars;
            level = rival.level;
        }
        constexpr int kFirstShadow = 3;  // nobody is to lose the first of them
        if (boss && map.integer("MapID") == kFirstShadow) level = 1;
        row.set("Quality", stars);
        row.set("Level", level);
        row.set("PointName", group);
        const bool isGuard = scene == "Guard";  // its gold is all with the boss
        row.set("Money", boss && isGuard ? map.integer("Money") : boss ? 100 + 20 * level : 5 + level);
        row.set("Count", count);
        row.set("Deley", delay);
    }

    Table& table;
    const Row& map;
    const Table& enemies;
    std::vector<std::string> foes;
};
}

const Formula waves("sceneInfo", [](Table& table, Tables& others) {
    for (const Row& map : others("Map").rows) {
        Waves waves(table, map, others("Enemy"));
        bool seesBoss = false;
        for (int i = 1; i <= 5; ++i) {
            std::string scene = map.text("Scene" + textOf(i));
            if (scene == "0") break;
            bool isWalk = map.integer("place") && !scene.ends_with("Boss");
            bool hasTwo = scene == "Guard" || (scene.ends_with("Boss") && scene != "WorldBoss");
            waves.scene(scene, isWalk || scene == "jiaoxue" ? 3 : hasTwo ? 2 : 1, !isWalk);
            seesBoss |= !isWalk;
        }
        if (!seesBoss && (map.integer("shadow") || map.integer("boss")))
            map.fail("this stage ends with a boss: its Scene1 has to be a place for one, whose name ends with Boss");
    }
});

// Crates in the walking scenes: coins, a bite to eat, and something useful.
const Formula crates("SceneBox", [](Table& table, Tables& others) {
    for (const Row& map : others("Map").rows) {
        if (!map.integer("place")) continue;
        int box = 0;
        for (auto [goods, chance] :
             {std::pair{0, 100}, std::pair{-1, 60}, std::pair{map.integer("level") < 26 ? 4 : 5, 25}}) {
            Row& row = table.add();
            row.set("ID", table.rows.size());
            row.set("MapID", map.integer("MapID"));
            row.set("Scene", map.text("Scene1"));
            row.set("Money", 10 + map.integer("level") * 2);
            row.set("BoxID", ++box);
            row.set("Items", goods);
            row.set("Droprate", chance);
        }
    }
});
