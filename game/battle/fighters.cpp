/*
 * Turns the data row of a hero, boss or enemy into the XML text of a fighter, and that text into a
 * hidden body that serves as a template. hero and enemy look up the row by its model in bodyIn,
 * which registers the character's look and hands over a maker that runs text on the row. text
 * measures the figure for the body and adds blows and skills, form after form. Whatever throws on
 * the way ends in bodyIn as a logged error and an empty result. problems examines a finished body
 * and lists what it refers to but lacks.
 */
#include "game/battle/fighters.h"

#include <set>

#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/world/figure.h"
#include "engine/world/particles.h"
#include "game/battle/bundle_registry.h"
#include "game/battle/combatants/role_info.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/core/data_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/ui/text_format.h"

// The bright one of his two stronger colours lights his effects; the stronger of the others tells him apart.
std::pair<Colour, Colour> Fighters::effectColours(const FigureLook& look) {
    // The spread between channels counts in full and brightness by half: a grey of .8 scores .4,
    // pure red 1.5.
    auto strength = [](Colour c) {
        return std::max({c.r, c.g, c.b}) - std::min({c.r, c.g, c.b}) + std::max({c.r, c.g, c.b}) / 2;
    };
    auto bright = [](Colour c, float white) {
        // Scales the largest channel to 1; the .01 keeps black from dividing by 0. {.5, .25, 0}
        // becomes {1, .5, 0}, and a tenth of white makes it {1, .55, .1}.
        float top = std::max({c.r, c.g, c.b, .01f});
        return mix(c * Colour{1 / top, 1 / top, 1 / top, 1}, {1, 1, 1, 1}, white);
    };
    // The main colour is one of the outer two, and a tie takes 2. The middle one can replace just
    // the loser, and has to be stronger for it.
    int main = strength(look.colours[0]) > strength(look.colours[2]) ? 0 : 2, other = 2 - main;
    if (strength(look.colours[1]) > strength(look.colours[other])) other = 1;
    return {bright(look.colours[main], .1f), bright(look.colours[other], .05f)};
}

struct Bodied {
    std::string attributes, colour;
    bool isKnight;
};
// Its size comes from the figure, at the scale of fights.
static Bodied bodyOf(const std::string& model, const LookData& data) {
    FigureLook look = data.look();
    auto figure = figureModel(look);
    Vec3 size = figure->around().size() * RoleInfo::kScale;
    // A figure 2 wide and 3 deep at this scale gets radius .72. The height written below is at
    // least twice the radius, while middle stays at half the figure's own height.
    float height = figure->around().high.y * RoleInfo::kScale, radius = clamp(std::min(size.x, size.z) * .36f, .6f, 5);
    auto colours = Fighters::effectColours(look);
    std::string text = " name='" + model + "' character='" + model + "' radius='" + textOf(radius) + "' height='" +
                       textOf(std::max(height, radius * 2)) + "' middle='0 " + textOf(height / 2) + " 0' colour='" +
                       hexText(colours.first) + "' accent='" + hexText(colours.second) + "'";
    return {text, hexText(colours.first), look.figure == "hero"};
}

// Bosses stand in rows of the same type as heroes, and debris tells them apart. The role has to
// exist, since its DebrisID is read at once.
static bool isCollected(const HeroData& row) { return RoleDataManager::FindRoleNotClone(row.heroID())->DebrisID > 0; }

// Blows go by the weapon; who shoots, shoots.
static std::string blowsOf(const std::string& weapon, bool isHero) {
    static const std::map<std::string, std::string> kStyles = {
        {"bow", "arrows"},     {"blaster", "shots"},      {"cannon", "shells"},  {"dart", "darts"},
        {"disc", "discs"},     {"staff", "sparks"},       {"fan", "petals"},     {"needle", "thrusts"},
        {"spear", "thrusts"},  {"drill", "thrusts"},      {"hammer", "smashes"}, {"axe", "smashes"},
        {"anchor", "smashes"}, {"greatsword", "smashes"}, {"fists", "punches"},  {"shield", "punches"},
        {"scythe", "sweeps"},  {"umbrella", "sweeps"}};
    auto found = kStyles.find(weapon);
    std::string style = found == kStyles.end() ? "cuts" : found->second, text;
    static const std::set<std::string> kByHand{"cuts", "thrusts", "smashes", "sweeps", "punches"};
    // Heroes who fight by hand have styles of their own: a hammer gives "hero hero-smashes1" to 3,
    // while a bow gives "arrows1" to 3 for everybody.
    if (isHero && kByHand.contains(style)) style = "hero hero-" + style;
    for (const char* step : {"1", "2", "3"}) text += "<Blow style='" + style + step + "'/>";
    return text;
}

// What is shot sounds like the weapon that shoots it.
static std::string shotText(const SkillData& skill, const std::string& weapon) {
    static const std::map<std::string, std::string> kSounds = {
        {"bow", "arrow"}, {"blaster", "laser"}, {"cannon", "rocket"}, {"staff", "laser"}};
    // Other moves get no sound here; a shot from a weapon that isn't in the table sounds like a
    // swing.
    if (!contains(std::vector<std::string>{"shot", "volley", "salvo", "burst", "missiles"}, skill.Move)) return "";
    auto found = kSounds.find(weapon);
    return " sound='" + (found == kSounds.end() ? "swing" : found->second) + "'";
}

// A skill's effects are made of its own sign, or of the hero's in his colour. "Petal amber" is a sign in another
// colour.
static std::string signText(const SkillData& skill, const HeroData& row, const std::string& colour) {
    // If neither row names a sign, at(0) throws and the fighter isn't built.
    std::vector<std::string> words = splitNonEmpty(skill.Sign.empty() ? row.Sign : skill.Sign, " ");
    std::string text = " style='" + skill.Move + " " + words.at(0) + "'";
    // The hero's sign takes his colour. A skill's own sign of one word leaves the colour out; with
    // two words the second is the accent, and the same colour mixed with three tenths of white is
    // the main one.
    if (skill.Sign.empty()) return text + " colour='" + colour + "'";
    if (words.size() < 2) return text;
    Colour other = namedColour(words[1]);
    return text + " colour='" + hexText(mix(other, {1, 1, 1, 1}, .3f)) + "' accent='" + hexText(other) + "'";
}

constexpr std::string_view kChanged = "changed";  // in another shape he has other blows and skills

// A button that goes through several skills has a place of its own, and a variant for each of them.
static std::string skillText(const SkillData& skill, const SkillData& button, size_t place, const std::string& more) {
    static const std::map<std::string, std::string> kTurns = {{"chain", " chain='true' times='4,4,4,4'"},
                                                              {"strides", " chain='true' strides='true'"},
                                                              {"turns", " turns='true'"},
                                                              {"company", " company='true'"}};
    std::string text = "<Move id='" + textOf(skill.ID) + "' hits='" + textOf(skill.HurtNum) + "'" + more;
    if (place + 1 == RoleInfo::kSkillsOfModel) text += " great='1'";
    if (!skill.World.empty()) text += " world='" + skill.World + "'";
    if (skill.World == "SceneRays") text += " opens='OpenBiaoyangUIbackground'";  // the display's own
    // A button with one skill is finished here. So is a changed one: its other skill belongs to
    // another shape and isn't reached by pressing on.
    if (button.Steps.empty() || button.Turns == kChanged) return text + "/>";
    std::vector<int> ids{button.ID};
    ids.insert(ids.end(), button.Steps.begin(), button.Steps.end());
    // Button 10 with steps 11 and 12 lists 10,11,12, which this makes 12,10,11.
    if (button.Turns == "turns")
        std::rotate(ids.begin(), ids.end() - 1, ids.end());  // a press goes on before it strikes
    // Each variant repeats the whole list of its button. A button with steps needs a Turns that
    // kTurns knows, or at throws.
    return text + " ids='" + join(mapped(ids, [](int id) { return textOf(id); }), ",") + "' linked='" +
           textOf(button.Linked) + "'" + kTurns.at(button.Turns) + "/>";
}

// From form to form it flashes up by turns, dark and light.
static std::string flashText(const SkillData& skill, const HeroData& form) {
    if (skill.Move != "change") return "";
    return fillIn(" flash='{0}'", indexOf(form.skins, form.RoleID) % 2 ? "OpenUIeffectTianshi" : "OpenUIeffectEmo");
}

// A great boss can have a second form, which he takes with his last skill.
static bool hasSecondForm(const HeroData& row) { return !isCollected(row) && row.skins.size() == 2; }

static std::string skillsOf(const HeroData& row, const std::string& colour) {
    bool isHero = isCollected(row);
    std::string text;
    auto find = [](int id) {
        // One missing skill or move stops the whole fighter, instead of leaving him with a button
        // that does nothing.
        auto skill = SkillDataManager::GetSkillBaseInfo(id);
        if (!skill || skill->Move.empty()) throw AuthoringError("skill " + textOf(id) + " has no move");
        return skill;
    };
    // Ids beyond kSkillsOfModel are left out, so the last place that counts is the one that can
    // open a second form.
    for (size_t i = 0; i < row.SkillBox.size() && i < RoleInfo::kSkillsOfModel; i++) {
        auto button = find(row.SkillBox[i]);
        const bool opens = hasSecondForm(row) && i + 1 == RoleInfo::kSkillsOfModel;
        auto add = [&](const SkillData& skill, const char* variant) {
            // Steps pass the same button and place as the button itself, so those of the last
            // button are great too.
            text += skillText(skill, *button, i,
                              signText(skill, row, colour) + shotText(skill, row.Weapon) +
                                  (isHero                   ? " tracks='1'" + flashText(skill, row)
                                   : skill.Move == "change" ? " script='anyForm'"
                                   : opens                  ? " script='secondForm' scriptAt='.905'"
                                                            : "") +
                                  variant);
        };
        add(*button, "");
        if (button->Steps.empty()) continue;
        // The other shape's skill is written once, marked as changed and for heroes alone.
        if (button->Turns == kChanged) {
            if (isHero) add(*find(button->Steps[0]), " changed='true'");
            continue;
        }
        // The plain move above holds the place, and the button comes again as the first of its
        // variants. Button 10 with steps 11 and 12 yields four moves: 10, then 10, 11 and 12 as
        // variants.
        add(*button, " variant='true'");
        for (int step : button->Steps) add(*find(step), " variant='true'");
    }
    return text;
}

static std::string changedBlowsOf(const HeroData& row) {
    auto changes = [](int id) {
        auto skill = SkillDataManager::GetSkillBaseInfo(id);
        return skill && skill->Turns == kChanged;
    };
    // One changed button is enough to bring all three shining blows.
    if (std::ranges::none_of(row.SkillBox, changes)) return "";
    std::string text;
    for (const char* step : {"1", "2", "3"}) text += std::string("<Blow changed='true' style='shining") + step + "'/>";
    return text;
}

static std::vector<int> companyOf(const HeroData& row) {
    // The first skill with a company decides, and its ids are written as brothers.
    for (int id : row.SkillBox)
        if (auto skill = SkillDataManager::GetSkillBaseInfo(id); skill && !skill->Company.empty())
            return skill->Company;
    return {};
}

// Who can change his form in a fight brings the blows and skills of all of them, and begins with the one he wears.
static std::vector<Shared<HeroData>> formsOf(const Shared<HeroData>& row) {
    auto first = row->SkillBox.empty() ? Shared<SkillData>() : SkillDataManager::GetSkillBaseInfo(row->SkillBox[0]);
    // A hero shows by his first skill that he can change. For others the row stands alone, and
    // text writes no serial model.
    if ((!first || first->Move != "change") && !hasSecondForm(*row)) return {row};
    // Keep the order of skins: curModel in text is an index into that same list.
    return mapped(row->skins, [](int id) { return DataManager::Roles[id]; });
}

std::string Fighters::text(const Shared<HeroData>& row) {
    // The body comes from the form he wears, while weapons, skills and the colour of skills are
    // taken from each form in turn.
    auto body = bodyOf(row->RoleModel, *row);
    auto forms = formsOf(row);
    std::string style = body.isKnight ? "knight" : "beast", blows, skills;
    const bool isHero = isCollected(*row);
    if (isHero) style += " hero";
    for (auto& form : forms) {
        blows += blowsOf(body.isKnight ? form->Weapon : "", isHero);
        skills += skillsOf(*form, hexText(effectColours(form->look()).first));
    }
    if (isHero) blows += changedBlowsOf(*row);
    std::string more = " sign='" + row->Sign + "' brothers='" +
                       join(mapped(companyOf(*row), [](int id) { return textOf(id); }), ",") + "'";
    if (forms.size() > 1)
        more += " haveSerialModel='true' ModelCount='" + textOf(forms.size()) + "' curModel='" +
                textOf(indexOf(row->skins, row->RoleID)) + "'";
    return "<Fighter style='" + style + "'" + body.attributes + more + ">" + blows + skills + "</Fighter>";
}

std::string Fighters::text(const Shared<EnemyData>& row) {
    auto body = bodyOf(row->RoleModel, *row);
    // An enemy has a single blow, named by his trade, and no skills.
    return "<Fighter style='" + std::string(body.isKnight ? "knight " : "beast ") + row->Trade + "'" + body.attributes +
           "><Blow style='" + row->Trade + "'/></Fighter>";
}

static ObjectRef bodyIn(const auto& rows, Bundle bundle, const std::string& model) {
    for (auto& row : rows) {
        // If several rows share a model, the first of them gives the body.
        if (row->RoleModel != model) continue;
        addCharacter(model, row->look());
        // The maker holds row and model by reference, so it is good just while this call runs. It
        // catches what text throws, so one bad row doesn't end the loading of others.
        return templateOf(bundle, model, [&]() -> ObjectRef {
            try {
                return makeFromText(Fighters::text(row), {.hidden = true});
            } catch (const std::exception& e) {
                logError("'" + model + "' can't fight: " + e.what());
                return {};
            }
        });
    }
    return {};
}
ObjectRef Fighters::hero(const std::string& model) { return bodyIn(*DataManager::Roles, Bundle::role_prefab, model); }
ObjectRef Fighters::enemy(const std::string& model) {
    return bodyIn(DataManager::Instance()->Enemies, Bundle::enemy_prefab, model);
}

// ---- Checks -------------------------------------------------------------------------------------------------------

std::vector<std::string> Fighters::problems(ObjectRef body) {
    // Collects what is missing instead of stopping at the first lack, so one pass shows it all.
    // The body has to have an Animator and a RoleInfo before it comes here.
    std::vector<std::string> found;
    std::string who = body->name();
    auto known = [](const std::string& name) {
        // An empty name passes, since effects may be left out.
        return name.empty() || hasTemplate("Prefab/" + name) || contains(effectNames(), name);
    };
    auto need = [&](bool ok, const std::string& what) {
        if (!ok) found.push_back(who + ": " + what);
    };
    auto animator = body->below<Animator>(Hidden::With);
    auto check = [&](const std::string& place, const std::string& clip, const Timeline& t, const std::string& hurt) {
        need(clip.empty() || animator->has(clip), place + " has no animation '" + clip + "'");
        need(known(hurt), place + " has no effect '" + hurt + "'");
        for (auto& point : t.effectPoints)
            for (auto& effect : point.effectIns)
                need(known(effect.effectName), place + " has no effect '" + effect.effectName + "'");
        for (auto& point : t.damagePoints)
            if (point.isAncher) {
                need(known(point.bulletName), place + " has no bullet '" + point.bulletName + "'");
                need(!point.firePoint.empty(), place + " has no muzzle");
            }
    };
    int blow = 0, skill = 0;
    // Numbers in the messages count from 0, in the order in which the slots are found.
    for (auto& slot : body->allBelow<BlowSlot>(Hidden::With))
        check("blow " + textOf(blow++), slot->attack.clip, slot->attack, slot->attack.HurtEffect);
    for (auto& slot : body->allBelow<SkillSlot>(Hidden::With))
        check("skill " + textOf(skill++), slot->skill.clip, slot->skill, slot->skill.HurtEffect);
    need(blow > 0, "no blows");

    // The Trans states are asked of everybody, whether he changes his shape or not.
    std::vector<std::string> played{"Show", "Idle",      "Run",      "NormalHurt",     "Dizzy",
                                    "Dead", "TransIdle", "TransRun", "TransNormalHurt"};
    const RoleInfo& r = *body->get<RoleInfo>();
    // Two attacks ask for Attack0, TransAttack0, Attack1 and TransAttack1.
    for (size_t i = 0; i < r.attacks.size(); i++)
        for (const char* form : {"Attack", "TransAttack"}) played.push_back(form + textOf(i));
    // Skills without havaPre need no SkillPre state; the others are numbered by their place among
    // all skills, so gaps are normal.
    for (size_t i = 0; i < r.skills.size(); i++)
        if (r.skills[i].havaPre) played.push_back("SkillPre" + textOf(i));
    for (auto& state : played) need(animator->has(state), "no animation '" + state + "'");
    return found;
}
