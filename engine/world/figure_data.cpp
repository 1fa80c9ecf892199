#include "engine/world/figure_data.h"

#include <climits>
#include <filesystem>
#include <map>

#include "engine/base/helpers.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "engine/core/describe.h"

namespace {

enum class Form { Sphere, Box, Cone, Ring, Gem, Plate, Tube };

struct Part {
    Form form;
    std::string name;
    int slot = -1;  // of the look's colours; -1: its own
    Colour colour;
    float glow = 0;
    Vec3 at, size{1, 1, 1}, angles;
    Vec2 top{1, 1};
    float thickness = .2f;
    int sides = 6;              // of a gem
    std::vector<Vec2> outline;  // of a plate, or where a tube runs
    bool twice = false;
};

struct JointDef {
    std::string name;
    Vec3 at, angles;
    float loose = 0, beat = 0, size = 1;
    bool twice = false;
    std::vector<Part> parts;
    std::vector<JointDef> joints;
};

struct FigureDef {
    JointDef root;
    float scale = 1;
    std::string place;  // in the file, for errors
};

// A helmet, back, weapon or emblem: more parts for some joints of a figure.
struct ExtraDef {
    std::vector<JointDef> on;  // each is called like the joint it sits on; "hand" means both hands
    std::string replaces, grip;
    std::string place;
};

struct Library {
    std::map<std::string, FigureDef, std::less<>> figures;
    std::map<std::string, ExtraDef, std::less<>> extras;  // as "helmet:brim"
    std::map<std::string, FigureLook, std::less<>> characters;
    std::map<std::string, Colour, std::less<>> colours;
    std::map<std::string, Colour, std::less<>> shining;
    std::map<std::string, std::vector<Vec2>, std::less<>> outlines;
    std::map<std::string, std::string, std::less<>> places;  // where each name was written first, as "figure mill"
    std::vector<std::string> mistakes;                       // they cost no other figure
};

// ---- Reading ------------------------------------------------------------------------------------------------------

template <class T>
T value(const XmlNode& node, const char* name, T fallback = {}) {
    auto text = node.find(name);
    if (!text) return fallback;
    try {
        if constexpr (std::is_same_v<T, float>) {
            Vec2 v;
            parseValue(*text, v);
            return v.x;
        } else {
            T v{};
            parseValue(*text, v);
            return v;
        }
    } catch (const std::invalid_argument& wrong) {
        node.fail(std::string(name) + "=\"" + *text + "\": " + wrong.what());
    }
}

bool isTwice(const XmlNode& node) {
    std::string side = node.attribute("side", "1");
    if (side != "1" && side != "2") node.fail("side is 1 or 2");
    return side == "2";
}

Vec3 readAngles(const XmlNode& node) {
    return {value<float>(node, "pitch"), value<float>(node, "yaw"), value<float>(node, "roll")};
}

Colour readColour(const Library& library, const XmlNode& node, std::string_view text) {
    if (auto known = library.colours.find(text); known != library.colours.end()) return known->second;
    if (auto known = library.shining.find(text); known != library.shining.end()) return known->second;
    Colour colour;
    try {
        parseValue(text, colour);
    } catch (const std::invalid_argument&) { node.fail("there is no colour \"" + std::string(text) + "\""); }
    return colour;
}

// "0 1, .5 0" and so on.
std::vector<Vec2> readPoints(const XmlNode& node, const std::string& text) {
    std::vector<Vec2> points;
    for (std::string_view rest = text; !rest.empty();) {
        const size_t comma = std::min(rest.find(','), rest.size());
        try {
            parseValue(rest.substr(0, comma), points.emplace_back());
        } catch (const std::invalid_argument& wrong) { node.fail("\"" + text + "\": " + wrong.what()); }
        rest.remove_prefix(std::min(comma + 1, rest.size()));
    }
    return points;
}

// Points, or the name of one that several plates have. Of what is alike on both sides, `half` has the right one, from
// the top to the bottom. `round` says how much of its edges each corner takes to turn.
std::vector<Vec2> readOutline(const Library& library, const XmlNode& node) {
    const bool isHalf = node.find("half").has_value();
    std::string text = node.attribute(isHalf ? "half" : "outline");
    if (auto known = library.outlines.find(text); known != library.outlines.end()) return known->second;
    std::vector<Vec2> corners = readPoints(node, text);
    if (isHalf)
        for (size_t i = corners.size(); i-- > 0;)
            if (corners[i].x > 0) corners.push_back({-corners[i].x, corners[i].y});
    if (corners.size() < 3) node.fail("an outline has three corners at least");
    const float round = value<float>(node, "round") / 2;
    if (round <= 0) return corners;
    std::vector<Vec2> soft;
    for (size_t i = 0; i < corners.size(); i++) {
        const Vec2 at = corners[i], before = corners[(i + corners.size() - 1) % corners.size()],
                   after = corners[(i + 1) % corners.size()];
        constexpr int kSteps = 4;
        for (int step = 0; step <= kSteps; step++) {
            const float t = float(step) / kSteps;
            soft.push_back(at + (before - at) * (round * (1 - t) * (1 - t)) + (after - at) * (round * t * t));
        }
    }
    return soft;
}

Part readPart(const Library& library, const XmlNode& node, Form form) {
    node.allow({"name", "slot", "at", "size", "pitch", "yaw", "roll", "side", "top", "thickness", "shine", "sides",
                "outline", "half", "round", "path"});
    Part part{form};
    part.name = node.attribute("name");
    part.at = value<Vec3>(node, "at"), part.size = value<Vec3>(node, "size", {1, 1, 1});
    part.angles = readAngles(node);
    part.top = value<Vec2>(node, "top", form == Form::Cone || form == Form::Gem ? Vec2{} : Vec2{1, 1});
    part.thickness = value<float>(node, "thickness", form == Form::Plate ? .03f : .2f);
    part.twice = isTwice(node);
    if (form == Form::Gem) part.sides = int(value<float>(node, "sides", 6));
    if (form == Form::Plate) part.outline = readOutline(library, node);
    if (form == Form::Tube) {
        part.outline = readPoints(node, node.attribute("path"));
        if (part.outline.size() < 2) node.fail("a path has two points at least");
    }
    std::string_view slot = node.attribute("slot", "a");
    if (slot == "a" || slot == "b" || slot == "c") part.slot = slot[0] - 'a';
    else if (slot == "glow") part.slot = 3;
    else part.colour = readColour(library, node, slot);
    part.glow = value<float>(node, "shine", slot == "glow" || library.shining.contains(slot) ? 1.f : 0.f);
    return part;
}

// A part, or a joint with all that hangs on it.
void readInside(const Library& library, const XmlNode& node, JointDef& joint) {
    std::string_view kind = node.name();
    if (kind == "sphere") joint.parts.push_back(readPart(library, node, Form::Sphere));
    else if (kind == "box") joint.parts.push_back(readPart(library, node, Form::Box));
    else if (kind == "cone") joint.parts.push_back(readPart(library, node, Form::Cone));
    else if (kind == "ring") joint.parts.push_back(readPart(library, node, Form::Ring));
    else if (kind == "gem") joint.parts.push_back(readPart(library, node, Form::Gem));
    else if (kind == "plate") joint.parts.push_back(readPart(library, node, Form::Plate));
    else if (kind == "tube") joint.parts.push_back(readPart(library, node, Form::Tube));
    else if (kind == "joint") {
        node.allow({"name", "at", "pitch", "yaw", "roll", "size", "side", "loose", "beat", "figure"});
        JointDef inner;
        inner.name = node.attribute("name");
        if (inner.name.empty()) node.fail("a joint needs a name");
        inner.at = value<Vec3>(node, "at"), inner.angles = readAngles(node), inner.twice = isTwice(node);
        inner.loose = value<float>(node, "loose"), inner.beat = value<float>(node, "beat");
        inner.size = value<float>(node, "size", 1);
        if (auto whole = node.find("figure")) {  // all of one that is written further above
            auto found = library.figures.find(*whole);
            if (found == library.figures.end()) node.fail("there is no figure \"" + *whole + "\" above");
            inner.parts = found->second.root.parts, inner.joints = found->second.root.joints;
        }
        for (XmlNode child : node) readInside(library, child, inner);
        joint.joints.push_back(std::move(inner));
    } else {
        node.fail("a figure has no <" + std::string(kind) + ">");
    }
}

bool isNone(std::string_view name) { return name.empty() || name == "none"; }

FigureLook readCharacter(const Library& library, const XmlNode& node) {
    FigureLook look;
    look.figure = node.attribute("figure", "hero");
    look.scale = value<float>(node, "scale", 1);
    for (auto [name, text] : node.attributes()) {
        std::string_view key = name;
        if (key == "name" || key == "figure" || key == "scale") continue;
        if (key == "a" || key == "b" || key == "c") look.colours[key[0] - 'a'] = readColour(library, node, text);
        else if (key == "glow") look.colours[3] = readColour(library, node, text);
        else if (key == "helmet") look.helmet = text;
        else if (key == "back") look.back = text;
        else if (key == "weapon") look.weapon = text;
        else node.fail("a character has no \"" + std::string(key) + "\"");
        if ((key == "helmet" || key == "back" || key == "weapon") && !isNone(text) &&
            !library.extras.contains(std::string(key) + ":" + text))
            node.fail("there is no " + std::string(key) + " \"" + text + "\"");
    }
    if (!library.figures.contains(look.figure)) node.fail("there is no figure \"" + look.figure + "\"");
    return look;
}

void readColours(Library& library, const XmlNode& node) {
    auto& into = std::string_view(node.name()) == "colours" ? library.colours : library.shining;
    for (auto [name, text] : node.attributes()) {
        Vec3 v = value<Vec3>(node, name);
        into[name] = {v.x, v.y, v.z};
    }
}

// All files share their names: of two the first stays.
std::string claimedName(Library& library, const XmlNode& node) {
    std::string name = node.attribute("name");
    if (name.empty()) node.fail("this needs a name");
    const auto [first, isNew] = library.places.try_emplace(std::string(node.name()) + " " + name, node.place());
    if (!isNew) node.fail("there is a " + std::string(node.name()) + " \"" + name + "\" already: " + first->second);
    return name;
}

const char* usualJoint(std::string_view kind) {
    if (kind == "helmet") return "head";
    if (kind == "weapon") return "handR";
    return kind == "emblem" ? "emblem" : "body";
}

void readShape(Library& library, const XmlNode& node) {
    const std::string name = claimedName(library, node);
    std::string_view kind = node.name();
    if (kind == "figure") {
        node.allow({"name", "scale"});
        FigureDef& figure = library.figures[name];
        figure.scale = value<float>(node, "scale", 1), figure.place = node.place();
        figure.root.name = name;
        for (XmlNode child : node) readInside(library, child, figure.root);
    } else {
        node.allow({"name", "joint", "replaces", "grip"});
        ExtraDef& extra = library.extras[std::string(kind) + ":" + name];
        extra.place = node.place();
        extra.replaces = node.attribute("replaces");
        extra.grip = node.attribute("grip");
        JointDef& main = extra.on.emplace_back();
        main.name = node.attribute("joint", usualJoint(kind));
        for (XmlNode child : node)
            if (std::string_view(child.name()) == "on") {
                child.allow({"joint"});
                JointDef& other = extra.on.emplace_back();
                other.name = child.attribute("joint");
                for (XmlNode part : child) readInside(library, part, other);
            } else {
                readInside(library, child, extra.on.front());
            }
    }
}

// Colours first, then shapes, then the characters made of them, in whatever order they are written.
void readFiles(Library& library, const std::vector<std::string>& files) {
    std::vector<XmlDocument> documents;
    for (auto& file : files) documents.push_back(XmlDocument::load(file));
    auto each = [&](std::initializer_list<std::string_view> kinds, auto&& read) {
        for (auto& document : documents)
            for (XmlNode node : document.root())
                if (contains(kinds, std::string_view(node.name()))) try {
                        read(node);
                    } catch (const AuthoringError& mistake) { library.mistakes.push_back(mistake.what()); }
    };
    each({"colours", "shining"}, [&](const XmlNode& node) { readColours(library, node); });
    each({"outline"}, [&](const XmlNode& node) {
        node.allow({"name", "outline", "half", "round"});
        library.outlines[claimedName(library, node)] = readOutline(library, node);
    });
    each({"figure", "helmet", "back", "weapon", "emblem"}, [&](const XmlNode& node) { readShape(library, node); });
    each({"character"},
         [&](const XmlNode& node) { library.characters[claimedName(library, node)] = readCharacter(library, node); });
    for (auto& document : documents)
        for (XmlNode node : document.root())
            if (std::string_view kind = node.name(); kind != "colours" && kind != "shining" && kind != "outline" &&
                                                     kind != "figure" && kind != "helmet" && kind != "back" &&
                                                     kind != "weapon" && kind != "emblem" && kind != "character")
                library.mistakes.push_back(node.place() + ": unknown <" + std::string(kind) + ">");
}

Library& library() {
    static Library& all = *new Library([] {  // never destroyed: somebody may still be building when the program ends
        std::vector<std::string> files;
        std::error_code none;
        for (auto& entry : std::filesystem::directory_iterator(contentPath("figures"), none))
            if (entry.path().extension() == ".xml") files.push_back(entry.path().string());
        std::sort(files.begin(), files.end());
        Library found;
        readFiles(found, files);
        for (auto& mistake : std::exchange(found.mistakes, {})) logError(mistake);
        return found;
    }());
    return all;
}

// ---- Building -----------------------------------------------------------------------------------------------------

struct FigureBuilder {
    const FigureLook& look;
    std::vector<const ExtraDef*> extras;
    std::vector<const JointDef*> used;  // what has found its joint
    FigureModel model;
    MeshBuilder mesh;
    bool onlyJoints = false;
    float scale = 1;  // of the joint that is being filled

    static int segments(Detail detail) { return detail == Detail::Fine ? 22 : detail == Detail::Plain ? 12 : 7; }
    FigureBuilder(const FigureLook& look, Detail detail) : look(look), mesh(segments(detail)) {}

    void add(const Part& part, int joint, bool mirrored) {
        if (onlyJoints) return;
        Matrix place = Matrix::of(part.at, Quat::euler(part.angles), part.size);
        if (mirrored) place = Matrix::mirror() * place;
        place = Matrix::of({}, {}, {scale, scale, scale}) * place;
        MeshBuilder::Surface surface{part.slot < 0 ? part.colour : look.colours[part.slot], part.glow, joint};
        if (part.form == Form::Sphere) mesh.sphere(place, surface);
        else if (part.form == Form::Box) mesh.box(place, surface, part.top);
        else if (part.form == Form::Cone) mesh.cone(place, surface, part.top.x);
        else if (part.form == Form::Gem) mesh.gem(place, surface, part.sides, part.top.x);
        else if (part.form == Form::Plate)
            mesh.plate(place, surface, part.outline, part.thickness * scale / model.scale);
        else if (part.form == Form::Tube) mesh.tube(place, surface, part.outline, part.thickness, part.top.x);
        else mesh.ring(place, surface, part.thickness);
    }
    void addParts(const JointDef& from, int joint, bool mirrored, const std::vector<std::string>& replaced) {
        for (const Part& part : from.parts) {
            if (!part.name.empty() && std::find(replaced.begin(), replaced.end(), part.name) != replaced.end())
                continue;
            add(part, joint, mirrored);
            if (part.twice) add(part, joint, !mirrored);
        }
    }
    void addJoints(const JointDef& from, int parent, bool mirrored, const std::string& side) {
        for (const JointDef& inner : from.joints) {
            bool right = (inner.at.x >= 0) != mirrored;
            addJoint(inner, parent, mirrored, inner.twice ? right ? "R" : "L" : side);
            if (inner.twice) addJoint(inner, parent, !mirrored, right ? "L" : "R");
        }
    }
    void addJoint(const JointDef& def, int parent, bool mirrored, const std::string& side) {
        int number = int(model.joints.size());
        Vec3 at = def.at, angles = def.angles;
        if (mirrored) {
            at.x = -at.x;
            angles.y = -angles.y;
            angles.z = -angles.z;
        }
        float beat = mirrored ? -def.beat : def.beat;
        model.joints.push_back({def.name + side, parent, at * scale, angles, def.loose, beat});
        const float outside = scale;
        scale *= def.size;
        fill(def, number, mirrored, side);
        scale = outside;
    }
    void fill(const JointDef& def, int number, bool mirrored, const std::string& side) {
        std::vector<std::string> replaced;
        std::vector<const JointDef*> more;
        for (const ExtraDef* extra : extras)
            for (const JointDef& on : extra->on)
                if (on.name == def.name + side || on.name == def.name) {
                    more.push_back(&on);
                    used.push_back(&on);
                    for (std::string_view rest = extra->replaces; !rest.empty();) {
                        size_t comma = rest.find(',');
                        replaced.emplace_back(rest.substr(0, comma));
                        rest = comma == rest.npos ? std::string_view() : rest.substr(comma + 1);
                    }
                }
        addParts(def, number, mirrored, replaced);
        for (const JointDef* on : more) addParts(*on, number, mirrored, {});
        addJoints(def, number, mirrored, side);
        for (const JointDef* on : more) addJoints(*on, number, mirrored, side);
    }

    FigureModel& build() {
        auto& all = library();
        auto figure = all.figures.find(look.figure);
        if (figure == all.figures.end()) throw AuthoringError("there is no figure \"" + look.figure + "\"");
        for (auto [kind, name] : {std::pair{"helmet", &look.helmet},
                                  {"back", &look.back},
                                  {"weapon", &look.weapon},
                                  {"emblem", &look.emblem}}) {
            if (isNone(*name)) continue;
            auto extra = all.extras.find(std::string(kind) + ":" + *name);
            if (extra == all.extras.end())
                throw AuthoringError(std::string("there is no ") + kind + " \"" + *name + "\"");
            extras.push_back(&extra->second);
            if (!extra->second.grip.empty()) model.grip = extra->second.grip;
        }
        model.scale = scale = look.scale * figure->second.scale;
        model.joints.push_back({look.figure, -1, {}, {}});
        fill(figure->second.root, 0, false, "");
        for (const ExtraDef* extra : extras)
            for (const JointDef& on : extra->on)
                if (!on.parts.empty() && std::find(used.begin(), used.end(), &on) == used.end())
                    throw AuthoringError(extra->place + ": figure \"" + look.figure + "\" has no joint \"" + on.name +
                                         "\"");
        if (model.joints.size() > kMostJoints)
            throw AuthoringError(figure->second.place + ": a figure has at most " + std::to_string(kMostJoints) +
                                 " joints");
        return model;
    }
    void buildBody(FigureModel::Body& body) {
        auto pose = build().restPose();
        body.mesh = mesh.finish();
        for (size_t i = 0; i < body.mesh->spans.size(); i++) body.around.add(body.mesh->spans[i], pose[i]);
    }
};

}

// ---- Asked by others ----------------------------------------------------------------------------------------------

int FigureModel::joint(std::string_view name) const {
    for (size_t i = 0; i < joints.size(); i++)
        if (joints[i].name == name) return int(i);
    return -1;
}

std::vector<Matrix> FigureModel::restPose(const Matrix& place) const {
    std::vector<Matrix> pose;
    for (auto& joint : joints) {
        Matrix own = Matrix::of(joint.at, Quat::euler(joint.angles));
        pose.push_back((joint.parent < 0 ? place : pose[joint.parent]) * own);
    }
    return pose;
}

const FigureModel::Body& FigureModel::built() const {
    std::call_once(body->isBuilt, body->build, *body);
    return *body;
}

static FigureModel withoutBody(const FigureLook& look) {
    FigureBuilder builder(look, Detail::Far);
    builder.onlyJoints = true;
    return std::move(builder.build());
}
void checkLook(const FigureLook& look) { withoutBody(look); }

static FigureModelRef newModel(const FigureLook& look, Detail detail) {
    auto model = std::make_shared<FigureModel>(withoutBody(look));
    model->body->build = [look, detail](auto& body) { FigureBuilder(look, detail).buildBody(body); };
    Helpers::add([model] { model->built(); }, true);
    return model;
}

FigureModelRef figureModel(const FigureLook& look, Detail detail) {
    if (detail == Detail::Fine) return newModel(look, detail);
    struct Kept {
        FigureLook look;
        Detail detail;
        FigureModelRef model;
        long asked = 0;  // the latest request for it
    };
    static std::multimap<std::string, Kept> kept;  // by the figure's name
    static long requests = 0;
    requests++;
    auto [from, to] = kept.equal_range(look.figure);
    for (auto at = from; at != to; ++at)
        if (at->second.detail == detail && at->second.look == look) {
            at->second.asked = requests;
            return at->second.model;
        }
    // Who meets many people would keep them all: of those that nobody wears the oldest goes.
    constexpr size_t kMost = 256;
    while (kept.size() >= kMost) {
        auto age = [](auto& entry) { return entry.second.model.use_count() > 1 ? LONG_MAX : entry.second.asked; };
        auto oldest = std::ranges::min_element(kept, {}, age);
        if (age(*oldest) == LONG_MAX) break;
        kept.erase(oldest);
    }
    return kept.emplace(look.figure, Kept{look, detail, newModel(look, detail), requests})->second.model;
}

bool hasCharacter(std::string_view name) { return library().characters.contains(name); }

const FigureLook& character(std::string_view name) {
    auto& all = library().characters;
    auto found = all.find(name);
    if (found == all.end()) throw AuthoringError("there is no character \"" + std::string(name) + "\"");
    return found->second;
}

template <class T>
static std::vector<std::string> keys(const std::map<std::string, T, std::less<>>& all) {
    std::vector<std::string> names;
    for (auto& [name, entry] : all) names.push_back(name);
    return names;
}
std::vector<std::string> characterNames() { return keys(library().characters); }
std::vector<std::string> shapeNames(std::string_view kind) {
    if (kind == "figure") return keys(library().figures);
    std::vector<std::string> names;
    for (auto& name : keys(library().extras))
        if (name.starts_with(kind) && name[kind.size()] == ':') names.push_back(name.substr(kind.size() + 1));
    return names;
}
void addCharacter(const std::string& name, const FigureLook& look) { library().characters[name] = look; }

void FigureLook::paint(std::string_view names) {
    for (size_t slot = 0; slot < colours.size() && !names.empty(); slot++) {
        size_t comma = names.find(',');
        colours[slot] = namedColour(names.substr(0, comma));
        names = comma == names.npos ? std::string_view() : names.substr(comma + 1);
    }
}

Colour namedColour(std::string_view name) {
    auto& all = library();
    for (auto* list : {&all.colours, &all.shining})
        if (auto found = list->find(name); found != list->end()) return found->second;
    Colour colour;
    try {
        parseValue(name, colour);
    } catch (const std::invalid_argument&) { throw AuthoringError("there is no colour \"" + std::string(name) + "\""); }
    return colour;
}

void readFigures(const std::string& file) {
    Helpers::finish();         // who still builds reads there
    Library with = library();  // a faulty file adds nothing
    readFiles(with, {file});
    if (!with.mistakes.empty()) throw AuthoringError(with.mistakes.front());
    library() = std::move(with);
}
