// Reads content/bosses.xml. There the words are a designer's, and a script serves its stages and their elites.
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "engine/core/values.h"
#include "engine/world/path.h"
#include "game/battle/combatants/buff_data.h"
#include "game/battle/enemies/boss_ai.h"
#include "game/battle/hazards/summon_data.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/skill_data_manager.h"
#include "game/stages/map_data_manager.h"

namespace {
// The attributes of an element. One that nobody has asked for is a mistake.
class Words {
public:
    // Copies the attributes into a list from which take() strikes each word that is read; what is
    // left at end() was misspelt or doesn't belong here.
    explicit Words(XmlNode node) : node(node) {
        for (auto [name, value] : node.attributes()) left[name] = value;
    }
    template <class T>
    T take(const char* name, T fallback = {}) {
        auto found = left.extract(name);
        if (!found) return fallback;
        try {
            readValue(valueType<T>(), &fallback, found.mapped());
        } catch (const std::invalid_argument& e) { node.fail(std::string(name) + ": " + e.what()); }
        return fallback;
    }
    // To be called after the last take(), or words not yet asked for would count as unknown.
    void end() const {
        if (!left.empty()) node.fail("unknown word '" + left.begin()->first + "'");
    }
    const XmlNode node;

private:
    std::map<std::string, std::string> left;
};

// "怒火 8": something by its name, and a number that belongs to it.
struct Named {
    std::string name;
    int number;
};
Named namedIn(XmlNode node, const std::string& text) {
    auto words = splitNonEmpty(text, " ");
    // A name can't contain a space, as that would make three words. A second word that isn't a
    // number gives 0.
    if (words.size() != 2) node.fail("'" + text + "' is not a name and a number");
    return {words[0], std::atoi(words[1].c_str())};
}

// Whom a state is for, in the words of skills.
constexpr std::pair<const char*, int> kReceivers[] = {{"self", 1}, {"team", 2}, {"gives", 4}};
// Leaves the three results alone when none of the words is there, so id must come in as 0. For
// example, gives="怒火 8" sets the ID of that state, 8 seconds and target 4. Of several words the
// last in kReceivers sets the target.
void readState(Words& words, int& id, auto& seconds, int& target) {
    for (auto [word, who] : kReceivers) {
        auto text = words.take<std::string>(word);
        if (text.empty()) continue;
        Named state = namedIn(words.node, text);
        for (auto& row : DataManager::Instance()->Buffs)
            if (row->Name == state.name) id = row->ID;
        if (!id) words.node.fail("there is no state '" + state.name + "'");
        // Takes the type of the caller's field, since phases and summons both pass their own.
        seconds = std::remove_cvref_t<decltype(seconds)>(state.number);
        target = who;
    }
}

int skillOf(XmlNode node, const HeroData& boss, const std::string& name) {
    // Looks only among this boss's own skills, so the same name on another hero doesn't matter.
    for (int id : boss.SkillBox)
        if (SkillDataManager::GetSkillBaseInfo(id)->Name == name) return id;
    node.fail(boss.RoleName + " has no skill '" + name + "'");
}

AiData readPhase(XmlNode node, const HeroData& boss) {
    Words words(node);
    AiData phase;
    phase.argNum = words.take("life", 100);
    // The word's presence counts, not its value: stands="0" still sends him to the centre, only
    // without a least time.
    phase.isReturnCenter = node.find("stands").has_value();
    phase.SlientTime = words.take("stands", 0.f);
    phase.isChangeModel = words.take("finale", false);
    phase.effects = words.take<std::vector<std::string>>("shows");
    readState(words, phase.BuffID, phase.BuffLife, phase.BuffTarget);
    // "A 5, B 8" gives the skills A and B with the cooldowns 5 and 8. Both lists grow together,
    // because learnStep() pairs them by index; the order is also the order of preference.
    for (auto& text : splitNonEmpty(words.take<std::string>("skills"), ",")) {
        Named skill = namedIn(node, text);
        phase.skills.push_back(skillOf(node, boss, skill.name));
        phase.skillcd.push_back(skill.number);
    }
    words.end();
    return phase;
}

int groupOf(XmlNode node, const std::string& name, const std::vector<SumPoint>& places) {
    // A group goes by the name of its first point, so each needs at least one, and the index found
    // is what the wave stores.
    for (size_t i = 0; i < places.size(); i++)
        if (places[i].points.at(0)->name() == name) return int(i);
    node.fail("the arena has no places '" + name + "'");
}

SummonTs readSummon(XmlNode node, const std::vector<SumPoint>& places, bool bossStands) {
    Words words(node);
    SummonTs track;
    track.prefab = words.take<std::string>("what");
    track.warinlife = words.take("warns", 0.f);
    track.isHaveWarning = track.warinlife > 0;
    track.WnPrefab = words.take<std::string>("sign", "Danger");
    // Unless the script says otherwise, summons stay only in phases in which the boss doesn't
    // stand in the centre.
    track.IsFreedom = words.take("stays", !bossStands);
    track.damage = words.take("power", 0.f);
    track.NonlivingHp = words.take("tough", 0.f);
    track.RoteSpeed = words.take("turns", 0.f);
    track.firstdel = words.take("first", 0.f);
    track.delay = words.take("every", 10.f);
    track.isendless = !words.take("once", false);
    readState(words, track.AddBuff, track.BuffLife, track.BuffTarget);
    SummonWave wave;
    wave.Point = groupOf(node, words.take<std::string>("from"), places);
    // The first point decides for the whole group: with a Path on it the wave follows roads,
    // otherwise it uses single points.
    bool isRoad = bool(places[size_t(wave.Point)].points[0]->get<Path>());
    wave.ptType = isRoad ? PointType::Road : PointType::Point;
    wave.Speed = words.take("speed", .25f);
    wave.Life = words.take("rounds", 1.f);
    // Each number makes a wave of its own, alike in all but the count: 2 and 3 give two waves.
    // Without the word there is one wave of one.
    for (int count : words.take("count", std::vector{1})) {
        wave.count = count;
        track.waves.push_back(wave);
    }
    words.end();
    return track;
}

const XmlDocument& bossFile() {
    // Read at the first call and kept from then on, so changes to the file show only after a
    // restart. If loading throws, the next call tries again.
    static const XmlDocument file = XmlDocument::load(contentPath("bosses.xml"));
    return file;
}

XmlNode scriptOf(int level) {
    constexpr int kElite = MapDataManager::kEliteFrom, kStory = 99;
    // Turns an elite stage back into its story stage: kEliteFrom + 7 becomes 7. Numbers outside
    // the 99 after kEliteFrom are looked up as they are.
    if (level > kElite && level <= kElite + kStory) level -= kElite;
    // The stage attribute may list several numbers, and the first boss in the file that names the
    // level wins. An empty node means that there is none.
    for (XmlNode boss : bossFile().root())
        for (auto& stage : splitNonEmpty(boss.attribute("stage"), " "))
            if (std::atoi(stage.c_str()) == level) return boss;
    return {};
}

// Without a script that can be read he fights as others do.
template <class Asset>
std::optional<Asset> loaded(int level, const std::function<void(XmlNode script, Asset& asset)>& read) {
    try {
        XmlNode script = scriptOf(level);
        // No script is the usual case and isn't logged; a faulty one is, and what was read of it
        // so far is thrown away.
        if (!script) return std::nullopt;
        Asset asset;
        read(script, asset);
        return asset;
    } catch (const AuthoringError& e) {
        logError(e.what());
        return std::nullopt;
    }
}
}

std::optional<BossAISeriable> BossAISeriable::load(int level) {
    return loaded<BossAISeriable>(level, [&](XmlNode script, BossAISeriable& asset) {
        int id = std::atoi(script.attribute("hero"));
        auto boss = DataManager::Roles.get()[id];
        if (!boss) script.fail("there is no such boss");
        // MapID keeps the number asked for, even if an elite stage uses the script of its story
        // stage.
        asset.bossAI = {.MapID = level, .RoleID = id, .AI = {.TrgType = BossAiTrgType::HpTrg}};
        // The order in the file becomes the index of the steps, which SettingBossAI() only climbs,
        // so phases must be written from much life to little.
        for (XmlNode phase : script) asset.bossAI.AI.Aidatas.push_back(readPhase(phase, *boss));
    });
}

std::optional<LevelSeriable> LevelSeriable::load(int level, const std::vector<SumPoint>& places) {
    return loaded<LevelSeriable>(level, [&](XmlNode script, LevelSeriable& asset) {
        asset.leveldata = {.MapID = level, .summon = {.type = Summon::kByLife}};
        for (XmlNode phase : script) {
            // The same phases as for the boss himself, with the same default of 100, so that his
            // summons change at the same share of life as his skills.
            SummonT step{.num = std::atoi(phase.attribute("life", "100"))};
            for (XmlNode summon : phase)
                step.smTs.push_back(readSummon(summon, places, phase.find("stands").has_value()));
            asset.leveldata.summon.num.push_back(step);
        }
    });
}
