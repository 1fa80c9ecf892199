// Skills and states. The author gives a skill its move and what it does to whom; numbers and the sentence about them
// follow.
#include <algorithm>
#include <array>
#include <map>

#include "tools/tables/table.h"

namespace {
// By place in the hero's row of buttons: the whole damage in percent of the attack, and the seconds until it is ready
// again.
constexpr std::array kDamage = {160, 220, 280, 360, 520};
constexpr std::array kCooldown = {6, 9, 13, 18, 28};
constexpr std::array kDamageOfLevel = {8, 14, 20, 27, 35, 44};  // added at skill levels 1 to 6, for each 100 percent
constexpr std::array kLongerOfLevel = {0, 1, 1, 2, 2, 3};       // seconds that a state lasts longer

struct Move {
    const char* whom;  // "" for moves that hurt nobody
    int hits = 1;
    double share = 1;    // of the damage of its place: what hits many hits less hard
    bool flies = false;  // bullets always pass their state on
    // What goes on for a while hits as often as somebody is in its way. This says so, and `hits` is how often that is.
    const char* often = nullptr;
};
constexpr bool kFlies = true;
const std::map<std::string, Move> kMoves = {
    {"slash", {"身前的敌人"}},
    {"draw", {"身前的敌人", 1, 1.05}},
    {"reel", {"身前一条直线上的敌人", 1, 1.1}},
    {"sleeves", {"身前一条直线上的敌人", 1, 1.1}},
    {"haul", {"身前一条直线上的敌人", 1, 1.1}},
    {"combo", {"身前的敌人", 4, 1.15}},
    {"stab", {"身前一条直线上的敌人", 1, 1.1}},
    {"mow", {"一路上的敌人", 3}},
    {"spin", {"周围的敌人", 3}},
    {"whirl", {"一路上周围的敌人", 5}},
    {"slam", {"身前一片的敌人", 1, 1.05}},
    {"pinch", {"身前的敌人", 1, 1.1}},
    {"hunt", {"一个又一个敌人", 6, 1.15}},
    {"leap", {"落点周围的敌人", 1, 1.05}},
    {"dash", {"沿途的敌人", 1, 0.95}},
    {"train", {"沿途的敌人", 3}},
    {"charges", {"冲过的敌人", 4, 1.1, kFlies, "接连冲刺4次"}},
    {"sidle", {"碰到的敌人", 2, 1, kFlies, "横着冲过去，再横着冲回来"}},
    {"blink", {"目标和它身边的敌人", 2, 1.1}},
    {"surface", {"出水处周围的敌人", 1, 1.05}},
    {"shadows", {"目标和它身边的敌人", 6, 1.1}},
    {"star", {"穿过的敌人", 4, 1.15, kFlies, "从三面穿过敌阵，最后补上一击"}},
    {"boulder", {"碰到的敌人", 2, 1, kFlies, "滚出去，方向由你"}},
    {"ram", {"碰到的敌人", 2, 1, kFlies, "横冲直撞"}},
    {"ranks", {"身前半圈的敌人", 1, 1.05}},
    {"march", {"队列前的敌人", 2}},
    {"assault", {"碰到的敌人", 2, 1, kFlies, "带队冲过去，再冲回来"}},
    {"signal", {"落点周围的敌人", 1, 1, kFlies}},
    {"orbit", {"身边的敌人", 5, 1}},
    {"circle", {"身边的敌人", 5, 1}},
    {"quake", {"脚下大地上的敌人", 2, 0.9}},
    {"harvest", {"周围的敌人", 2}},
    {"vent", {"周围的敌人", 2}},
    {"vortex", {"被吸到一起的敌人", 5, 0.95, kFlies, "不断拉扯2秒"}},
    {"grab", {"被拉过来的敌人", 5, 0.95, kFlies}},
    {"glare", {"周围的敌人", 1, 1.05}},
    {"statues", {"周围的敌人", 1, 1.05}},
    {"field", {"圈里的敌人", 6, 1}},
    {"bog", {"圈里的敌人", 6, 0.95}},
    {"shower", {"落点一带的敌人", 6, 1, kFlies, "持续3秒"}},
    {"embers", {"站在火里的敌人", 6, 1, kFlies, "地面燃烧4秒"}},
    {"bolts", {"身前的敌人", 8, 1.6, kFlies, "随机落下8次"}},
    {"shot", {"射中的敌人", 1, 1.25, kFlies}},
    {"volley", {"扇面里的敌人", 1, 0.9, kFlies}},
    {"salvo", {"附近的每个敌人", 1, 0.95, kFlies}},
    {"burst", {"射中的敌人", 6, 1.2, kFlies}},
    {"beam", {"光束里的敌人", 5, 1.1, kFlies}},
    {"steam", {"身前的敌人", 4}},
    {"rain", {"落点一带的敌人", 4, 1, kFlies}},
    {"bomb", {"爆炸范围里的敌人", 1, 1.05, kFlies}},
    {"return", {"路上的敌人", 2, 1.05, kFlies, "一去一回"}},
    {"hat", {"路上的敌人", 2, 1, kFlies, "一去一回"}},
    {"lob", {"落点周围的敌人", 3, 1, kFlies, "连抛3次"}},
    {"roller", {"爆炸范围里的敌人", 3, 1, kFlies, "滚出3颗"}},
    {"coals", {"爆炸范围里的敌人", 2, 1, kFlies, "滚出6颗"}},
    {"missiles", {"目标和它身边的敌人", 5, 1.05, kFlies, "放出5发，自己找目标"}},
    {"ricochet", {"弹到的敌人", 3, 1.1, kFlies, "最多弹跳5次"}},
    {"satellites", {"碰到的敌人", 9, 1.05, kFlies, "先绕身旋转，再分6次飞向敌人"}},
    {"tornado", {"卷到的敌人", 5, 1, kFlies, "放出2道旋风，自己找目标"}},
    {"tower", {"射中的敌人", 8, 1, kFlies, "立在原地5秒"}},
    {"rack", {"射中的敌人", 8, 1, kFlies, "立在原地5秒"}},
    {"rays", {"一路上的敌人", 2, 1.05, kFlies}},
    {"suns", {"目标和它身边的敌人", 3, 1.1, kFlies, "放出3个，自己找目标"}},
    {"swords", {"碰到的敌人", 24, 1, kFlies, "环绕8秒"}},
    {"ring", {"圈里的敌人", 10, 1.6, kFlies, "五个分身同时出手"}},
    {"twins", {"射中的敌人", 14, 1, kFlies, "两个分身帮忙9秒"}},
    {"echo", {"分身面前的敌人", 8, 1.1, kFlies, "三个分身各出两招"}},
    {"ensemble", {"周围的敌人", 1, 1.05}},  // with nine images of himself
    {"doubles", {"敌人", 1, 0.03, kFlies, "两个自己来帮忙12秒"}},
    {"shout", {""}},                        // for oneself
    {"decoys", {""}},                       // with images of oneself
    {"statue", {""}},                       // as a rock
    {"cheer", {"周围的敌人", 1, 0.3}},      // for the whole team
    {"treats", {"", 1, 0.9}},               // for who takes them
    {"spring", {"", 1, 0.45}},              // for who stands there
    {"change", {"周围的敌人", 1, 0.7}},     // into another form of the same hero
    {"transform", {"周围的敌人", 1, 0.3}},  // for a while
};

int round5(double value) { return int(value / 5 + 0.5) * 5; }

struct State {
    const Row* row;
    float seconds, chance;
};

// "burning 3 50": the state, its seconds, and the chance if it isn't sure.
State readState(const Row& skill, const std::string& text, Tables& others) {
    std::vector<std::string> words = splitNonEmpty(text, " ");
    for (const Row& state : others("Buffer").rows)
        if (!words.empty() && state.text("key") == words[0])
            return {&state, words.size() > 1 ? parseFloat(words[1]) : 0, words.size() > 2 ? parseFloat(words[2]) : 100};
    skill.fail("there is no state '" + text + "'");
}

std::string say(const State& state) { return "「" + state.row->text("Name") + "」"; }
std::string explain(const State& state) { return say(state) + "：" + state.row->text("Describe"); }
std::string chanceText(const State& state) { return state.chance < 100 ? "有" + textOf(state.chance) + "%概率" : ""; }

void setState(Row& row, const State& state, int target) {
    row.set("BuffID", state.row->integer("ID"));
    row.set("BuffTarget", target);
    row.set("BuffRound", state.seconds);
    row.set("BuffRatio", state.chance);
}

constexpr int kOwner = 1, kTeam = 2, kFoe = 4;
constexpr int kMoreLife = 2, kMoreOfDoubles = 4, kLonger = 5;  // what a skill's level adds, if not damage

// Holding the attack button strikes whoever stands there, so a hero's first two skills have to be worth a press before
// a crowd, too: what hits one foe or those in a line, or takes as long as some blows, hits harder, and all hit harder
// from a cannon, whose every shell strikes all around.
double worthBeforeCrowds(const std::string& move, int place, const Row& hero) {
    static const std::map<std::string, double> kHitsFew = {{"shot", 1.45},    {"stab", 1.7}, {"burst", 1.55},
                                                           {"return", 2},     {"beam", 2},   {"combo", 1.8},
                                                           {"missiles", 1.6}, {"whirl", 2}};
    constexpr int kFirstBoss = 5200;
    constexpr double kWithShells = 1.7;
    if (hero.integer("RoleID") >= kFirstBoss || place > 1) return 1;
    const auto few = kHitsFew.find(move);
    const bool shells = hero.text("Weapon") == "cannon";
    return (few == kHitsFew.end() ? 1 : few->second) * (shells ? kWithShells : 1);
}

void finishActive(Row& row, int place, const Row& hero, Tables& others) {
    std::string name = row.takeText("move");
    auto found = kMoves.find(name);
    if (found == kMoves.end()) row.fail("there is no move '" + name + "'");
    const Move& move = found->second;
    row.set("Move", name);
    for (auto [authored, column] : {std::pair{"sign", "Sign"}, {"world", "World"}})
        if (std::string text = row.takeText(authored); !text.empty()) row.set(column, text);

    int hits = int(row.take("hits", move.hits));
    double damage = kDamage[place] * move.share * worthBeforeCrowds(name, place, hero) * row.take("power", 100) / 100;
    int percent = round5(damage / hits);
    row.preset("CD", kCooldown[place]);
    int cooldown = row.integer("CD");
    row.setList("CdRateAdd", cooldown < 9 ? std::vector{0, 0, 0, 1, 1, 1, 1} : std::vector{0, 0, 1, 1, 2, 2, 2});
    row.set("MaxLevel", 6);

    std::string text, states;
    auto add = [&](const char* column, int target, const std::string& before) {
        std::string given = row.takeText(column);
        if (given.empty()) return;
        State state = readState(row, given, others);
        if (move.flies && target == kFoe && state.chance < 100) row.fail("what flies passes its state on every time");
        if (move.flies && target == kTeam) row.fail("what flies can't reach the team");
        setState(row, state, target);
        if (state.row->has("stacks") && target == kOwner) {
            row.set("ConditionID", 16);
            row.set("ConditionNum", 5);
        }
        text +=
            "，" + chanceText(state) + before + say(state) + (state.seconds > 0 ? textOf(state.seconds) + "秒" : "");
        states += explain(state);
    };

    if (*move.whom) {
        row.set("SkillType", name == "cheer" ? 3 : 1);
        const bool isEnergy = row.take("energy", hero.integer("AttackType") == 3);
        row.set("AttackType", name == "doubles" ? kMoreOfDoubles : isEnergy ? 1 : 0);
        row.set("HurtNum", move.often ? 1 : hits);
        row.set("HurtRate", percent);
        std::vector<int> added;
        for (int one : kDamageOfLevel) added.push_back(int(one * percent / 100.0 + 0.5));
        row.setList("HurtRateAdd", added);
        if (name == "change") text = "变换形态，";
        if (name == "transform") text = "变身20秒，其他技能换成另外四招，马上能用，";
        if (row.has("ConsumeHp")) text += "付出{ConsumeHp}%的生命，";
        std::string much = "{HurtRate}%攻击的" + std::string(isEnergy ? "能量" : "物理") + "伤害";
        if (name == "doubles") text += std::string(move.often) + "，每次出手造成本人{HurtRate}%的伤害";
        else if (move.often) text += std::string(move.often) + "，每次对" + move.whom + "造成" + much;
        else text += std::string("对") + move.whom + (hits > 1 ? "攻击{HurtNum}次，每次" : "") + "造成" + much;
        if (name == "reel" || name == "sleeves" || name == "haul") text += "，并把它们拉到面前";
    } else if (name == "treats" || name == "spring") {
        row.set("SkillType", 1);
        row.set("AttackType", kMoreLife);
        row.set("HurtRate", 0);
        std::vector<int> healed;
        for (int one : kDamageOfLevel) healed.push_back(int((30 + one) * move.share));
        row.setList("HurtRateAdd", healed);
        text =
            name == "treats" ? "洒出6份，伙伴靠近就能捡起来，每份回复" : "地上留下一圈光，持续7秒。站在里面，每秒回复";
        text += textOf(healed[0]) + "%攻击的生命，技能升级后更多";
    } else {
        row.set("SkillType", 2);
        row.set("AttackType", kLonger);
        row.set("HurtRate", 0);
        if (!row.has("self")) row.fail("a shout needs a state for its owner");
        const bool isHourglass = row.text("self").starts_with("hourglass");  // which no level makes longer
        row.setList("HurtRateAdd", isHourglass ? std::array<int, 6>() : kLongerOfLevel);
    }
    add("gives", kFoe, "使其陷入");
    add("self", kOwner, "自己获得");
    add("team", kTeam, "全队获得");
    if (text.starts_with("，")) text = text.substr(std::string("，").size());
    if (row.has("SuckBlood")) {
        row.set("TriggerRatio", 100);
        text += "，命中后，把伤害的{SuckBlood}%变成自己的生命";
    }
    if (double more = row.take("preys")) {
        row.set("ConditionID", 9);
        row.set("ConditionNum", more);
        text += "。对异常状态的敌人，伤害提高{preys}%";
    }
    row.set("Describe", row.takeText("say") + text + "。" + states);
}

// Passive skills: a moment, and what happens then. One that always holds can also add to a number of the hero.
struct Moment {
    int condition;
    const char* text;
    bool isStacking = false;
};
const std::map<std::string, Moment> kMoments = {
    {"always", {8, ""}},
    {"hurt", {7, "受到攻击时"}},
    {"crit", {10, "打出暴击时"}},
    {"dodge", {11, "闪避成功时"}},
    {"hit", {12, "攻击命中时"}},
    {"hitIll", {9, "攻击异常状态的敌人时"}},
    {"hitWeak", {3, "攻击生命低于{ConditionNum}%的敌人时"}},
    {"weak", {2, "生命低于{ConditionNum}%时"}},
    {"ill", {21, "陷入异常状态时"}},
    {"cast", {27, "施放技能时"}},
    {"second", {13, "倒下后马上重新站起来，生命全满，每场战斗一次"}},
    {"hitMore", {23, "攻击命中时", true}},
    {"hurtMore", {26, "受到攻击时", true}},
    {"castMore", {30, "施放技能时", true}},
};
const std::map<std::string, std::pair<int, const char*>> kAdds = {
    {"crit", {1, "暴击提高"}},         {"attack", {3, "攻击提高"}}, {"life", {4, "生命提高"}},
    {"cooldown", {6, "技能冷却缩短"}}, {"dodge", {7, "闪避提高"}},
};

void finishPassive(Row& row, Tables& others) {
    std::vector<std::string> when = splitNonEmpty(row.takeText("when", "always"), " ");
    auto found = kMoments.find(when.empty() ? "" : when[0]);
    if (found == kMoments.end()) row.fail("there is no moment '" + row.text("when") + "'");
    const Moment& moment = found->second;
    row.set("SkillType", 5);
    row.set("CD", 0);
    row.set("MaxLevel", 1);
    row.set("ConditionID", moment.condition);
    if (when.size() > 1) row.set("ConditionNum", when[1]);
    if (moment.isStacking) row.preset("ConditionNum", 5);
    if (moment.condition == 2) row.set("MultiTrg", 1);
    row.set("NeedIcon", moment.condition == 2 || moment.condition == 13 ? "stateGood:" + row.text("Icon") : "0");

    std::string text = moment.text, states;
    for (auto& [name, add] : kAdds)
        if (double much = row.take(name)) {
            row.set("PassiveAttri", add.first);
            row.set("PassiveNum", much);
            text += add.second + std::string("{PassiveNum}%");
        }
    for (auto [column, target] : {std::pair{"self", kOwner}, std::pair{"gives", kFoe}}) {
        std::string given = row.takeText(column);
        if (given.empty()) continue;
        State state = readState(row, given, others);
        if (state.row->has("stacks") != moment.isStacking) row.fail("this moment and this state don't go together");
        setState(row, state, target);
        if (moment.condition == 8) {
            text += state.row->text("Describe");
            text.erase(text.size() - std::string("。").size());
            continue;
        }
        text += "，" + chanceText(state) + (target == kFoe ? "使对方陷入" : "获得") + say(state) +
                textOf(state.seconds) + "秒" + (moment.isStacking ? "，最多{ConditionNum}层" : "");
        states += explain(state);
    }
    if (text.empty()) row.fail("this passive skill does nothing");
    row.set("Describe", row.takeText("say") + text + "。" + states);
}
}

const Formula states("Buffer", [](Table& table, Tables&) {
    static const std::map<std::string, int> places = {{"", -1}, {"head", 0}, {"body", 1}, {"feet", 2}};
    for (Row& row : table.rows) {
        std::string key = row.takeText("key"), at = row.takeText("at");
        if (!places.contains(at)) row.fail("an effect sits at head, body or feet, not '" + at + "'");
        row.set("BuffPoint", places.at(at));
        row.preset("isBad", 0);
        row.preset("Icon", "buffState" + std::string(1, char(key.at(0) - 'a' + 'A')) + key.substr(1));
        row.setList("Influence", std::vector<int>(21, row.take("stacks") > 0));
    }
});

// Moves that do the same in other ways share a sign; all others have one of their own name.
const std::map<std::string, std::string> kSharedSigns = {
    {"reel", "pull"},       {"haul", "pull"},      {"surface", "leap"},    {"grab", "pull"},
    {"sidle", "dash"},      {"ensemble", "clone"}, {"statues", "stone"},   {"glare", "eye"},
    {"pinch", "slash"},     {"whirl", "spin"},     {"hunt", "ricochet"},   {"star", "charges"},
    {"ram", "dash"},        {"circle", "orbit"},   {"salvo", "volley"},    {"satellites", "orbit"},
    {"bolts", "lightning"}, {"shadows", "clone"},  {"ring", "clone"},      {"twins", "clone"},
    {"echo", "clone"},      {"doubles", "clone"},  {"decoys", "clone"},    {"statue", "stone"},
    {"swords", "blades"},   {"tower", "turret"},   {"missiles", "rocket"}, {"change", "transform"},
    {"mow", "slash"},       {"hat", "return"},     {"sleeves", "pull"},    {"harvest", "orbit"},
    {"steam", "beam"},      {"train", "dash"},     {"vent", "quake"},      {"coals", "roller"},
    {"ranks", "clone"},     {"march", "dash"},     {"signal", "rocket"},   {"assault", "charges"}};

// A skill shows what it does: how it moves; what it brings, if it is a shout or a cheer or if the hero has such a move
// already; the number or the moment of a passive one. `shown` are the hero's other signs.
std::string signOf(const Row& row, const std::vector<std::string>& shown) {
    static const std::map<std::string, const char*> kNumbers = {
        {"crit", "aim"}, {"attack", "swords"}, {"life", "heart"}, {"cooldown", "clock"}, {"dodge", "wind"}};
    std::string move = row.text("move"), state;
    for (const char* column : {"gives", "team", "self"})
        if (row.has(column)) state = "State" + splitNonEmpty(row.text(column), " ")[0];
    if (!move.empty() && move != "shout" && move != "cheer") {
        if (auto shared = kSharedSigns.find(move); shared != kSharedSigns.end()) move = shared->second;
        if (state.empty() || std::ranges::find(shown, move) == shown.end()) return move;
    }
    if (!state.empty()) return state;
    for (auto& [number, sign] : kNumbers)
        if (row.has(number)) return sign;
    if (row.text("when") == "second") return "StateSecond";
    row.fail("nothing tells which sign it has: it needs an Icon");
}

void giveButtonSign(Row& row, std::vector<std::string>& shown) {
    if (!row.has("Icon")) row.set("Icon", signOf(row, shown));
    if (std::ranges::find(shown, row.text("Icon")) != shown.end())
        row.fail("another button of the hero has this sign: it needs an Icon");
    shown.push_back(row.text("Icon"));
}
using SignsOfHeroes = std::map<int, std::vector<std::string>>;

// <Step of="3" ...>: what the third button goes through besides its own skill. Its id is that skill's with another
// digit.
void addSteps(Table& table, Tables& others, SignsOfHeroes& signs) {
    std::map<int, std::vector<int>> steps;
    for (Row& row : table.rows) {
        if (row.tag != "Step") continue;
        row.tag = "Skill";
        int hero = int(row.take("hero")), place = int(row.take("of")) - 1,
            button = 1000 + (hero - 5000) * 10 + place + 1;
        auto& after = steps[button];
        row.set("ID", button * 10 + int(after.size()) + 1);
        after.push_back(row.integer("ID"));
        if (!row.has("Icon")) row.set("Icon", signOf(row, signs[hero]));
        finishActive(row, place, others("Hero").at("RoleID", hero), others);
    }
    for (Row& row : table.rows) {
        std::string turns = row.takeText("turns");
        auto found = steps.find(row.integer("ID"));
        if (turns.empty() != (found == steps.end())) row.fail("steps and their turns belong together");
        if (turns.empty()) continue;
        row.set("Turns", turns);
        row.setList("Steps", found->second);
        if (row.has("linked")) row.set("Linked", int(row.take("linked")) - 1);
        std::vector<int> company;
        for (const std::string& id : splitNonEmpty(row.takeText("company"), " ")) company.push_back(parseInt(id));
        if (!company.empty()) row.setList("Company", company);
        if (turns == "changed") {  // another way to do the same harm
            for (Row& step : table.rows)
                if (std::ranges::count(found->second, step.integer("ID")))
                    for (const char* column : {"HurtRate", "HurtRateAdd"}) step.set(column, row.text(column));
            continue;
        }
        std::string how = turns == "chain"     ? "连按可以接着使出后面的招式。"
                          : turns == "strides" ? "三招连着使出，第二招时可以边走边打。"
                          : turns == "turns"   ? "每用一次，就换一种招式。"
                                               : "和兄弟姐妹一起出战时，会变成合招。";
        row.set("Describe", row.text("Describe") + how);
    }
}

// Every hero's group holds five active skills in the order of the buttons, and a passive one.
const Formula skills("Skill", [](Table& table, Tables& others) {
    std::map<int, int> counts;
    SignsOfHeroes signs;
    for (Row& row : table.rows) {
        bool isPassive = row.tag == "Passive";
        if (row.tag == "Step") continue;  // below
        row.tag = "Skill";
        if (int hero = int(row.take("hero"))) {
            if (!isPassive) giveButtonSign(row, signs[hero]);
            int place = counts[hero]++;
            if (place > 5 || isPassive != (place == 5)) row.fail("a hero has five active skills, then a passive one");
            row.set("ID", 1000 + (hero - 5000) * 10 + place + 1);
            if (!isPassive) finishActive(row, place, others("Hero").at("RoleID", hero), others);
        }
        if (!row.has("Icon")) row.set("Icon", signOf(row, {}));
        if (isPassive) finishPassive(row, others);
    }
    addSteps(table, others, signs);
    for (auto [hero, count] : counts)
        if (count != 6)
            throw AuthoringError("Skill: hero " + textOf(hero) + " has " + textOf(count) + " skills, not 6");

    // The captain's skill is what the hero calls out to the others. It does nothing in a fight, and says so.
    for (const Row& hero : others("Hero").rows)
        if (hero.has("motto") && hero.integer("RoleID") < 5100) {
            Row& row = table.add();
            row.set("ID", hero.integer("CaptainSkill"));
            row.set("Name", "队长口令");
            row.set("Icon", "horn");
            row.set("SkillType", 7);
            row.set("Describe",
                    hero.text("RoleName") + "当队长时，出发前总是这样招呼大家：「" + hero.text("motto") + "」");
        }
    for (Row& row : table.rows) row.preset("AttackType", 0);
});
