/*
 * Turns XML into trees of objects with components, and keeps the trees of template files as
 * originals for makeFrom() to copy. TreeBuilder creates the objects and sets their plain fields on
 * the way down, but only collects links and events. When the whole tree stands it resolves the
 * links, binds the events and fills the remaining handles by name. Definitions are loaded before
 * that and merged into the elements that use them, layer by layer. A failure destroys the tree
 * built so far and goes on to the caller.
 */
#include "engine/core/template.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "engine/core/values.h"
#include "engine/core/world.h"

namespace {
using Parameters = std::map<std::string, std::string, std::less<>>;
// Marks a declared parameter that has no value yet. element() drops those still marked once the
// user's attributes are in, so that insertParameters() finds them missing. A parameter declared as
// "title:" does have a value, an empty one.
const std::string kNotGiven = "\1";

// Each character of between separates, and several in a row give no empty words: "left,  top"
// gives left and top. After the last separator find_first_of() gives npos, which min() cuts down
// to the end of the text.
std::vector<std::string> words(std::string_view text, const char* between = " ,") {
    std::vector<std::string> all;
    for (size_t at = 0; at < text.size();) {
        size_t end = std::min(text.find_first_of(between, at), text.size());
        if (end > at) all.emplace_back(text.substr(at, end - at));
        at = end + 1;
    }
    return all;
}

// ---- Definitions of elements --------------------------------------------------------------------------------------

// A definition may be called like a component only if it is made of such a one.
bool hides(const std::string& name, const std::string& types) {
    // If Button is a component and Image is a known one not derived from it, is="Image" hides
    // Button, but is="Image Button" does not. A name that is no component hides nothing.
    const TypeInfo* component = TypeInfo::find(name);
    for (const std::string& type : words(types)) {
        const TypeInfo* info = TypeInfo::find(type);
        if (!info || (component && info->isA(*component))) return false;  // one that isn't known here may be such a one
    }
    return component != nullptr;
}

// What content/elements says of <Button> and of <Button style="main">.
struct Definitions {
    std::vector<XmlDocument> files;
    std::map<std::string, XmlNode> byName;  // "Button", "Button.main"

    static Definitions& get() {
        static Definitions all;
        return all;
    }
    const XmlNode* find(const std::string& element, const std::string& style = "") const {
        auto found = byName.find(style.empty() ? element : element + "." + style);
        return found == byName.end() ? nullptr : &found->second;
    }
    void load() {
        // Loaded once. While there are no files, each build looks into the folder again.
        if (!files.empty()) return;
        std::filesystem::path folder = contentPath("elements");
        std::vector<std::string> paths;
        if (std::filesystem::exists(folder))
            for (auto& entry : std::filesystem::directory_iterator(folder)) paths.push_back(entry.path().string());
        // A directory gives its files in no set order. Sorted, they load in the same order
        // everywhere, and the same one of two equal definitions is reported.
        std::sort(paths.begin(), paths.end());
        // Room for all at once: a growing vector would move documents whose nodes are already in
        // byName.
        files.reserve(paths.size());
        for (auto& path : paths) {
            files.push_back(XmlDocument::load(path));
            for (XmlNode node : files.back().root()) {
                if (std::string_view(node.name()) != "define") node.fail("<define> expected");
                std::string key = node.attribute("name");
                if (auto style = node.find("style")) key += "." + *style;  // it only adds
                if (auto types = node.find("is"); types && hides(key, *types))
                    node.fail("no template could use the component \"" + key + "\" any more");
                if (!byName.emplace(key, node).second) node.fail(key + " is defined twice");
            }
        }
    }
};

// ---- Attributes of objects ----------------------------------------------------------------------------------------

Vec2 cornerNamed(const XmlNode& node, const std::string& text) {
    // Starts in the middle, and each word moves one axis: "top" gives (.5, 1), "left bottom" gives
    // (0, 0). Of two words for the same axis the later wins.
    Vec2 corner{.5f, .5f};
    for (const std::string& word : words(text)) {
        if (word == "left") corner.x = 0;
        else if (word == "right") corner.x = 1;
        else if (word == "bottom") corner.y = 0;
        else if (word == "top") corner.y = 1;
        else if (word != "middle")
            node.fail("an anchor is made of left, right, top, bottom and middle, not \"" + word + "\"");
    }
    return corner;
}

// Turns the complaint of readValue() into one at the node that also quotes the attribute. Only
// invalid_argument is turned; other exceptions pass through as they are.
template <class V>
V parsed(const XmlNode& node, std::string_view name, std::string_view text) {
    V value{};
    try {
        readValue(valueType<V>(), &value, text);
    } catch (const std::invalid_argument& e) {
        node.fail(std::string(name) + "=\"" + std::string(text) + "\": " + e.what());
    }
    return value;
}

void setSizes(const XmlNode& node, Object& object, const std::string& text) {
    auto parts = words(text);
    if (parts.empty() || parts.size() > 2) node.fail("a size is one or two of: a number, auto, fill");
    if (parts.size() == 1) parts.push_back(parts[0]);
    Sizing sizing[2];
    // Starts from the present numbers, so that an axis with auto or fill keeps its own: "100 auto"
    // sets x to 100 and leaves y. A word that is neither auto nor fill counts as a fixed size and
    // fails below if it is no number.
    Vec2 size = object.grow();
    for (int i = 0; i < 2; i++) {
        sizing[i] = parts[i] == "auto" ? Sizing::Content : parts[i] == "fill" ? Sizing::Fill : Sizing::Fixed;
        if (sizing[i] == Sizing::Fixed) (i ? size.y : size.x) = parsed<float>(node, "size", parts[i]);
    }
    object.setSizing(sizing[0], sizing[1]);
    object.setGrow(size);
}

// One of these makes element() give the object a rect, unless a component has a field of that
// name. If nothing else makes it a widget, that field then gets the value.
bool isRectAttribute(std::string_view name) {
    return name == "size" || name == "anchor" || name == "anchors" || name == "offset" || name == "pivot" ||
           name == "stretch";
}

// True if the attribute belongs to the object itself.
bool setObjectAttribute(const XmlNode& node, Object& object, std::string_view name, const std::string& value) {
    if (name == "name") object.rename(value);
    else if (name == "active") object.setActive(parsed<bool>(node, name, value));
    else if (name == "tag") object.tag = value;
    else if (name == "layer") object.layer = parsed<int>(node, name, value);
    else if (name == "position") object.setPosition(parsed<Vec3>(node, name, value));
    else if (name == "angles") object.setAngles(parsed<Vec3>(node, name, value));
    else if (name == "scale") object.setScale(parsed<Vec3>(node, name, value));
    else if (name == "size") setSizes(node, object, value);
    else if (name == "anchor") {
        // Both anchors and the pivot get the same corner: "right top" sets all three to (1, 1). A
        // pivot= that is set later still replaces the last.
        Vec2 corner = cornerNamed(node, value);
        object.setAnchors(corner, corner);
        object.setPivot(corner);
        object.setFloats(true);
    } else if (name == "anchors") {
        auto four = parsed<std::vector<float>>(node, name, value);
        if (four.size() != 4) node.fail("anchors are four numbers: left, bottom, right, top");
        object.setAnchors({four[0], four[1]}, {four[2], four[3]});
        object.setFloats(true);
    } else if (name == "offset") object.setOffset(parsed<Vec2>(node, name, value));
    else if (name == "pivot") object.setPivot(parsed<Vec2>(node, name, value));
    else if (name == "stretch") {
        auto edges = parsed<std::vector<float>>(node, name, value);
        // No number counts as a single 0, and a single number serves all four edges: 8 becomes 8,
        // 8, 8, 8. Two or three numbers fail.
        if (edges.empty()) edges = {0};
        if (edges.size() == 1) edges.resize(4, edges[0]);
        if (edges.size() != 4) node.fail("stretch is one edge or four: left, bottom, right, top");
        object.stretch(edges[0], edges[1], edges[2], edges[3]);
        object.setSizing(Sizing::Fixed, Sizing::Fixed);
        object.setFloats(true);
    } else return false;
    return true;
}

// ---- Building a tree ----------------------------------------------------------------------------------------------

class TreeBuilder {
public:
    ObjectRef build(const XmlNode& root) {
        Definitions::get().load();
        try {
            element(root, nullptr, {});
            // A link may name an object that stands further down in the file, so no link can be
            // resolved before element() has made them all.
            for (auto& link : links) resolve(link);
            for (auto& event : events) bind(event);
            fillByName(made.get());
        } catch (...) {
            // element() sets made as soon as the root exists, so a failure further down takes the
            // half-built tree with it.
            if (made) made->destroyNow();
            throw;
        }
        return made;
    }

private:
    // Where the children of a defined element go: those that its user has written.
    struct Scope {
        const Parameters* parameters = nullptr;
        const XmlNode* children = nullptr;
        // The scope in which the element itself was written. Its children belong to that one, not
        // to the definition. These pointers reach into calls of element() that are still running,
        // so a Scope must not be kept beyond them.
        const Scope* outer = nullptr;
    };
    struct Attribute {
        std::string_view name;  // in the file's text
        std::string value;
        XmlNode node;
        bool defined = false;  // comes from a definition: may hold parameters
    };
    // A handle whose target is looked up later. value is the place of the handle itself, in a
    // component or in an item of a list, so that list must keep its size until resolve() has been
    // there.
    struct Link {
        Component* of;
        const ValueType* type;
        void* value;
        std::string text;
        XmlNode node;
    };
    struct Happening {
        Component* of;
        EventBase* event;
        std::string text;
        XmlNode node;
    };
    std::vector<Link> links;
    std::vector<Happening> events;
    std::vector<std::pair<Component*, const Field*>> filled;  // handles that an attribute has set

    // "{title}" becomes what the user of the definition gave as title. An attribute whose parameter is missing is left
    // out.
    static std::optional<std::string> insertParameters(const XmlNode& node, std::string text, const Scope& scope) {
        // Outside a definition braces are plain text.
        if (!scope.parameters) return text;
        for (size_t open; (open = text.find('{')) != text.npos;) {
            size_t close = text.find('}', open);
            if (close == text.npos) node.fail("a { without its }");
            auto found = scope.parameters->find(text.substr(open + 1, close - open - 1));
            if (found == scope.parameters->end()) return std::nullopt;
            // With title="Play", "{title}!" becomes "Play!".
            text.replace(open, close - open + 1, found->second);
            if (text.find('{', open + found->second.size()) == text.npos) break;
        }
        return text;
    }

    Object* element(const XmlNode& node, Object* parent, const Scope& scope) {
        std::string name = node.name();
        // Made only where the parameter has a value, from the user or by default. Outside a
        // definition there are no parameters, so an element with if= is never made there.
        if (auto needed = node.find("if"); needed && !(scope.parameters && scope.parameters->contains(*needed)))
            return nullptr;
        if (name == "Use") return useTemplate(node, parent, scope);

        std::vector<Attribute> own, all;  // as much room as malloc gives without searching
        own.reserve(12);
        all.reserve(12);
        std::string styles;
        for (auto [key, value] : node.attributes())
            if (auto text = insertParameters(node, value, scope)) {
                if (std::string_view(key) == "style") styles = *text;
                else if (std::string_view(key) == "if") continue;
                else own.push_back({key, *text, node});
            }

        // The definition, then its styles, then what the element itself says: later ones win.
        std::vector<XmlNode> layers;
        const auto& definitions = Definitions::get();
        if (auto* base = definitions.find(name)) layers.push_back(*base);
        for (const std::string& style : words(styles)) {
            auto* found = definitions.find(name, style);
            if (!found) node.fail("<" + name + "> has no style \"" + style + "\"");
            layers.push_back(*found);
        }
        Parameters parameters;
        std::vector<std::string> types;
        XmlNode body;
        for (const XmlNode& layer : layers) {
            for (auto [key, value] : layer.attributes()) {
                std::string_view k = key;
                if (k == "name" || k == "style") continue;
                if (k == "is")
                    for (auto& type : words(value)) types.push_back(type);
                else if (k == "parameters")
                    for (auto& p : words(value, " ")) {
                        size_t colon = p.find(':');  // "letters:24" has a value unless its user gives another
                        // A later layer may declare a parameter again: with letters:24 in the
                        // definition and letters:30 in a style, the default is 30.
                        parameters.insert_or_assign(p.substr(0, colon),
                                                    colon == p.npos ? kNotGiven : p.substr(colon + 1));
                    }
                else put(all, {key, value, layer, true});
            }
            // Bodies are not merged: a style with children replaces the whole body of the
            // definition.
            if (layer.child()) body = layer;
        }
        // An element without a definition is itself the name of a component. So is one whose
        // definition lists no types but is called like a component, which it then only equips.
        // Object alone stands for an object without components.
        if (layers.empty() || (types.empty() && TypeInfo::find(name)))
            if (name != "Object") types.insert(types.begin(), name);
        for (Attribute& a : own) {
            if (a.name == "is")
                for (auto& type : words(a.value)) types.push_back(type);
            else if (auto p = parameters.find(a.name); p != parameters.end()) p->second = a.value;
            else put(all, a);
        }
        // From here on a parameter is in the map only if it has a value, which is what if= and
        // insertParameters() go by.
        std::erase_if(parameters, [](auto& p) { return p.second == kNotGiven; });
        Scope inside{&parameters, &node, &scope};
        // Only texts from the definition see its parameters. What the element itself says was
        // filled in above with the scope around it, so a brace left there is plain text.
        std::erase_if(all, [&](Attribute& a) {
            if (!a.defined || a.value.find('{') == a.value.npos) return false;
            auto text = insertParameters(a.node, a.value, inside);
            if (text) a.value = *text;
            return !text;
        });

        World& world = World::get();
        Object* joint = parent ? jointOf(node, parent, all) : nullptr;
        // The root is called rootName and the others like their element, until a name= attribute
        // renames them.
        Object* object = world.make(parent ? name : rootName);
        if (joint) world.hang(object, joint);
        else made = object;
        // A plain Object inside a widget is a widget too. Otherwise a component that has a rect
        // makes it one, or a rect attribute that no component claims as its field.
        bool isWidget = parent && name == "Object" && parent->hasRect();
        std::vector<Component*> components;
        for (const std::string& type : types) {
            const TypeInfo* info = TypeInfo::find(type);
            if (!info || !info->make) node.fail("there is no component or element \"" + type + "\"");
            components.push_back(world.addComponent(object, *info));
            isWidget |= info->hasRect;
        }
        auto isField = [&](std::string_view name) {  // the size of a body in the world is its own affair
            return std::any_of(components.begin(), components.end(),
                               [&](Component* c) { return c->type().field(name); });
        };
        for (const Attribute& a : all) isWidget |= isRectAttribute(a.name) && !isField(a.name);
        if (isWidget) object->giveRect();
        // On an object that is no widget, size and its like go straight to the components. Any
        // other name is offered to the object first, and the components get only what it doesn't
        // know.
        for (const Attribute& a : all)
            if ((!isWidget && isRectAttribute(a.name)) || !setObjectAttribute(a.node, *object, a.name, a.value))
                setField(a, components);

        // Called when the attributes are set, but before the <set> elements are read and the
        // children made. Links and events are still open, so onAuthored() can't count on any of
        // these.
        for (Component* c : components) c->onAuthored();

        if (body) {
            setLongFields(body, components, inside);
            children(body, object, inside);
        }
        // After the body, so that what the user of a definition sets wins over what the definition
        // sets.
        setLongFields(node, components, scope);
        // A body with a Slot has already taken these children in, and they would be made twice.
        // Without one they follow after the children of the body.
        if (!body || !usesSlot(body)) children(node, object, scope);
        return object;
    }

    // joint="handR" hangs it on a joint of the figure around it.
    static Object* jointOf(const XmlNode& node, Object* parent, std::vector<Attribute>& all) {
        auto joint = std::find_if(all.begin(), all.end(), [](auto& a) { return a.name == "joint"; });
        if (joint == all.end()) return parent;
        ObjectRef found = parent->below(joint->value);
        if (!found) node.fail("there is no joint \"" + joint->value + "\" here");
        // Taken out, or setField() would look for a component with a field called joint.
        all.erase(joint);
        return found.get();
    }

    // A later value takes the place of the earlier one, so the order of setting stays that of the
    // first mention. This matters where attributes touch the same thing: anchor= also sets the
    // pivot, and a pivot= that came after it still does.
    static void put(std::vector<Attribute>& all, Attribute a) {
        auto same = std::find_if(all.begin(), all.end(), [&](auto& other) { return other.name == a.name; });
        if (same == all.end()) all.push_back(std::move(a));
        else *same = std::move(a);
    }

    // Looks at every depth, because a body may have its Slot inside a nested element.
    static bool usesSlot(const XmlNode& node) {
        for (XmlNode child : node)
            if (std::string_view(child.name()) == "Slot" || usesSlot(child)) return true;
        return false;
    }

    // A <set> is no object and is left to setLongFields(). Children in a Slot are read with the
    // outer scope: their parameters, and a further Slot among them, are those of the place where
    // they were written. Where a scope has children it also has an outer one.
    void children(const XmlNode& node, Object* object, const Scope& scope) {
        for (XmlNode child : node) {
            std::string_view name = child.name();
            if (name == "Slot") {
                if (scope.children) children(*scope.children, object, *scope.outer);
            } else if (name != "set") element(child, object, scope);
        }
    }

    // Hangs a copy of another template here and changes it. No definitions are applied, and no
    // check is made whether it is a widget: the root of the copy gets the attributes, and what it
    // doesn't know goes to its components.
    Object* useTemplate(const XmlNode& node, Object* parent, const Scope& scope) {
        auto which = insertParameters(node, node.attribute("template"), scope);
        ObjectRef original = which ? templateRoot(*which) : ObjectRef();
        if (!original) node.fail("there is no template \"" + which.value_or("") + "\"");
        Object* copy = looseCopy(original);
        World::get().hang(copy, parent);
        std::vector<Component*> components;
        // Only those of the root: fields of objects further down in the copy can't be reached from
        // here.
        for (auto& c : copy->components()) components.push_back(c.get());
        for (auto [key, value] : node.attributes()) {
            if (std::string_view(key) == "template") continue;
            auto text = insertParameters(node, value, scope);
            if (text && !setObjectAttribute(node, *copy, key, *text)) setField({key, *text, node}, components);
        }
        setLongFields(node, components, scope);
        children(node, copy, scope);
        return copy;
    }

    // ---- Fields
    std::pair<Component*, const Field*> findField(const XmlNode& node, std::string_view name,
                                                  const std::vector<Component*>& components) {
        // "Image.color" asks only the component whose type is called Image. A name without a dot
        // asks them all, and if two have such a field it fails, since either could be meant.
        std::string_view type;
        if (size_t dot = name.find('.'); dot != name.npos) {
            type = name.substr(0, dot);
            name.remove_prefix(dot + 1);
        }
        std::pair<Component*, const Field*> found{};
        for (Component* c : components) {
            const Field* field = type.empty() || type == c->type().name ? c->type().field(name) : nullptr;
            if (!field) continue;
            if (found.first)
                node.fail("both " + std::string(found.first->type().name) + " and " + c->type().name + " have \"" +
                          std::string(name) + "\": write " + c->type().name + "." + std::string(name));
            found = {c, field};
        }
        if (found.first) return found;
        std::string among;
        for (Component* c : components) among += std::string(among.empty() ? "" : ", ") + c->type().name;
        node.fail("unknown attribute \"" + std::string(name) + "\" (components: " + (among.empty() ? "none" : among) +
                  ")");
    }

    void setField(const Attribute& a, const std::vector<Component*>& components) {
        auto [component, field] = findField(a.node, a.name, components);
        if (field->type->kind == ValueType::Link ||
            (field->type->kind == ValueType::List && field->type->element->kind == ValueType::Link))
            filled.push_back({component, field});
        read(component, *field->type, field->of(component), a.value, a.node, a.name);
    }

    void read(Component* of, const ValueType& type, void* value, const std::string& text, const XmlNode& node,
              std::string_view name) {
        if (type.kind == ValueType::Link) return void(links.push_back({of, &type, value, text, node}));
        if (type.kind == ValueType::Happening) return void(events.push_back({of, &type.event(value), text, node}));
        if (type.kind == ValueType::List && type.element->kind == ValueType::Link) {
            auto names = words(text);
            // Gets its full size before the first link is noted, because the links keep the
            // addresses of the items.
            type.resize(value, names.size());
            for (size_t i = 0; i < names.size(); i++)
                links.push_back({of, type.element, type.at(value, i), names[i], node});
            return;
        }
        try {
            readValue(type, value, text);
        } catch (const std::invalid_argument& e) { node.fail(std::string(name) + "=\"" + text + "\": " + e.what()); }
    }

    // Texts are read in the scope of whoever wrote them. That is why element() calls this twice,
    // for the body with the definition's parameters and for the element with those around it.
    void setLongFields(const XmlNode& element, const std::vector<Component*>& components, const Scope& scope) {
        for (XmlNode node : element) {
            if (std::string_view(node.name()) != "set" || !isWanted(node, scope)) continue;
            auto [component, field] = findField(node, node.attribute("field"), components);
            readLong(component, *field->type, field->of(component), node, scope);
        }
    }

    static bool isWanted(const XmlNode& node, const Scope& scope) {  // if="title": only where the user has given one
        auto needed = node.find("if");
        return !needed || (scope.parameters && scope.parameters->contains(*needed));
    }

    // Goes down along the type of the value: a list takes one child for each item, whatever its
    // name; a record takes fields from attributes and from children named after them; anything
    // else takes value= or, without it, the text inside. Links and events at the bottom are put
    // off by read() as usual.
    void readLong(Component* of, const ValueType& type, void* value, const XmlNode& node, const Scope& scope) {
        if (type.kind == ValueType::List) {
            // Counted before anything is read, so that the list is resized once and links inside
            // its items keep valid addresses.
            std::vector<XmlNode> items;
            for (XmlNode item : node)
                if (isWanted(item, scope)) items.push_back(item);
            if (!type.resize(value, items.size())) node.fail("too many items");
            for (size_t i = 0; i < items.size(); i++) readLong(of, *type.element, type.at(value, i), items[i], scope);
        } else if (type.kind == ValueType::Record) {
            const TypeInfo& record = type.record();
            auto part = [&](const char* name, const XmlNode& where) {
                const Field* f = record.field(name);
                if (!f) where.fail(std::string(record.name) + " has no \"" + name + "\"");
                return f;
            };
            // On the <set> itself field= says which field is meant. On a record further down it is
            // a field of that record.
            bool isSet = std::string_view(node.name()) == "set";
            for (auto [key, text] : node.attributes()) {
                std::string_view k = key;
                if (k == "if" || (k == "field" && isSet)) continue;
                // Looked up before the parameters are inserted, so that a wrong name fails even
                // where its parameter is missing.
                const Field* f = part(key, node);
                if (auto filled = insertParameters(node, text, scope))
                    read(of, *f->type, f->of(value), *filled, node, key);
            }
            for (XmlNode child : node) {
                if (!isWanted(child, scope)) continue;
                const Field* f = part(child.name(), child);
                readLong(of, *f->type, f->of(value), child, scope);
            }
        } else if (auto text = insertParameters(node, node.find("value").value_or(node.text()), scope))
            read(of, type, value, *text, node, node.name());
    }

    // ---- What can only be found when the whole tree stands
    static ObjectRef findNear(Object* from, const std::string& path) {
        // Searches outwards: the object itself and what is below it, then the same for its parent,
        // and so on, so the nearest match wins. "Panel/Title" looks for Panel in this way and then
        // for Title from there. If that Panel has no Title, no further Panel is tried.
        std::string first = path.substr(0, path.find('/'));
        for (ObjectRef o = from; o; o = o->parent()) {
            ObjectRef found = o->name() == first ? o : o->below(first);
            if (found) return first.size() == path.size() ? found : found->child(path.substr(first.size() + 1));
        }
        return {};
    }

    void resolve(Link& link) {
        // An attribute with an empty text leaves the handle at none. setField() has noted it in
        // filled, so fillByName() doesn't fill it either.
        if (link.text.empty()) return;
        ObjectRef target = findNear(link.of->object().get(), link.text);
        if (!target) link.node.fail("there is no object \"" + link.text + "\" in this template");
        if (!link.type->link(link.value, target.get()))
            link.node.fail("\"" + link.text + "\" has no component of the type that is asked for");
    }

    void bind(Happening& event) {
        // "hide; door.open(2)" gives two bindings in this order. Blanks around each are cut off
        // and empty pieces skipped, so a ; at the end does no harm. The text is split before
        // parentheses are looked at, so a value can't hold a ; itself.
        for (size_t at = 0; at < event.text.size();) {
            size_t end = std::min(event.text.find(';', at), event.text.size());
            std::string one = event.text.substr(at, end - at);
            at = end + 1;
            one.erase(0, one.find_first_not_of(' '));
            one.erase(one.find_last_not_of(' ') + 1);
            if (!one.empty()) bindOne(event, one);
        }
    }

    void bindOne(Happening& event, const std::string& text) {
        // In "door.open(2.5)" open is 9, and the last dot before it is 4, so the dot of the number
        // doesn't count. The operation is then the 4 letters from 5 on, and the constant the 3
        // from 10 on.
        size_t open = text.find('('), dot = text.substr(0, open).rfind('.');
        std::string operation = text.substr(dot == text.npos ? 0 : dot + 1,
                                            open == text.npos ? text.npos : open - (dot == text.npos ? 0 : dot + 1));
        ObjectRef from = event.of->object();
        if (dot != text.npos && !(from = findNear(from.get(), text.substr(0, dot))))
            event.node.fail("there is no object \"" + text.substr(0, dot) + "\" in this template");
        EventBase::Binding binding{};
        // Without a named object the event's own object is asked first and then its parents, and
        // the nearest that can do it is taken. A named object is asked alone.
        for (ObjectRef o = from; o && !binding.call; o = dot == text.npos ? o->parent() : ObjectRef())
            for (auto& c : o->components())
                if (const Call* call = c->type().call(operation)) {
                    binding.target = c;
                    binding.call = call;
                    break;
                }
        if (!binding.call) event.node.fail("nothing here can do \"" + operation + "\"");
        // Null if the operation takes nothing. One that takes a value needs a constant in
        // parentheses, unless the event has a parameter of the very same type.
        const ValueType* takes = binding.call->parameter;
        if (open != text.npos) {
            if (!takes) event.node.fail("\"" + operation + "\" takes no value");
            std::string constant = text.substr(open + 1, text.rfind(')') - open - 1);
            binding.argument = takes->make();
            // Resolved at once: build() has already gone through links, so one that read() put
            // there now would stay open.
            if (takes->kind == ValueType::Link) {
                Link link{event.of, takes, binding.argument.get(), constant, event.node};
                resolve(link);
            } else read(event.of, *takes, binding.argument.get(), constant, event.node, operation);
        } else if (takes && takes != event.event->parameter())
            event.node.fail("\"" + operation + "\" needs a value: " + operation + "(...)");
        event.event->authored.push_back(binding);
    }

    // Between both stands somebody with a field of that name: what he holds there is his.
    static bool isTaken(ObjectRef target, const Object* from, std::string_view name) {
        // If a screen and a panel inside it both have a field "title", a title below the panel
        // belongs to the panel. The search starts above the target, so its own fields don't count.
        for (ObjectRef up = target->parent(); up && up.get() != from; up = up->parent())
            for (auto& c : up->components())
                if (c->type().field(name)) return true;
        return false;
    }

    // Handles that no attribute has set are filled by their own names.
    void fillByName(Object* object) {
        for (auto& c : object->components())
            for (const Field& field : c->type().fields()) {
                bool isList = field.type->kind == ValueType::List && field.type->element->kind == ValueType::Link;
                if (field.type->kind != ValueType::Link && !isList) continue;
                if (std::find(filled.begin(), filled.end(), std::pair{c.get(), &field}) != filled.end()) continue;
                void* value = field.of(c.get());
                if (!isList && field.type->target(value)) continue;  // from a template inside this one
                if (isList && field.type->count(value)) continue;
                ObjectRef target = object->below(field.name);
                const bool isOthers = target && isTaken(target, object, field.name);
                // An optional field stays empty. Any other fails here, while the template is
                // built, and not when its handle is first used.
                if (!target || isOthers) {
                    if (!field.optional)
                        throw AuthoringError(where + ": " + c->type().name + " needs an object \"" + field.name + "\"" +
                                             (isOthers ? " of its own: say where it is" : ""));
                    continue;
                }
                if (!isList) {
                    if (!field.type->link(value, target.get()))
                        throw AuthoringError(where + ": the object \"" + field.name + "\" is not what " +
                                             c->type().name + " needs there");
                    continue;
                }
                std::vector<ObjectRef> fits;  // a list takes the children of the object named after it
                // A handle for trying: link() tells whether a child has what the list asks for.
                // Children that don't fit are passed over, and a list may end up empty, whereas a
                // single handle whose object doesn't fit is an error.
                auto probe = field.type->element->make();
                for (auto& child : target->children())
                    if (field.type->element->link(probe.get(), child.get())) fits.push_back(child);
                field.type->resize(value, fits.size());
                for (size_t i = 0; i < fits.size(); i++)
                    field.type->element->link(field.type->at(value, i), fits[i].get());
            }
        for (auto& child : object->children()) fillByName(child.get());
    }

public:
    ObjectRef made;        // the root
    std::string where;     // the template's file, for messages without a line
    std::string rootName;  // unless the file names it
};

// The built templates by their names in lower case. These are handles and don't keep the trees
// alive or destroy them; releaseTemplates() must do that before it clears the map.
std::map<std::string, ObjectRef>& originals() {
    static std::map<std::string, ObjectRef> all;
    return all;
}
std::string lowerCase(std::string_view text) {
    std::string low(text);
    // tolower() is undefined for negative values, and bytes beyond ASCII are negative where char
    // is signed.
    for (char& c : low) c = char(std::tolower(static_cast<unsigned char>(c)));
    return low;
}
std::string fileOf(std::string_view name) { return contentPath("templates/" + std::string(name) + ".xml"); }
}

ObjectRef buildTree(const XmlDocument& document) {
    TreeBuilder builder;
    builder.where = document.name();
    // A document called "templates/Door.xml" gives its root the name Door.
    builder.rootName = std::filesystem::path(document.name()).stem().string();
    return builder.build(document.root());
}

ObjectRef templateRoot(std::string_view name) {
    std::string key = lowerCase(name);
    auto found = originals().find(key);
    if (found != originals().end()) return found->second;
    std::string file = fileOf(name);
    // A missing file is no error here, so that callers can say it in their own way: useTemplate()
    // fails at its node, makeFrom() throws.
    if (!std::filesystem::exists(file)) return {};
    // The tree is built before the entry is made. A template that fails leaves none behind, and
    // the next call tries again.
    return originals()[key] = buildTree(XmlDocument::load(file));
}

bool hasTemplate(std::string_view name) {
    return originals().contains(lowerCase(name)) || std::filesystem::exists(fileOf(name));
}

ObjectRef makeFrom(std::string_view name, const CopyAs& as) {
    ObjectRef original = templateRoot(name);
    if (!original) throw std::invalid_argument("there is no template \"" + std::string(name) + "\"");
    return copyOf(original, as);
}

ObjectRef makeFromText(std::string text, const CopyAs& as) {
    XmlDocument document = XmlDocument::parse(std::move(text), "text");
    // The original must come first, since made is copied from it. It serves this one copy and
    // never enters originals().
    ObjectRef original = buildTree(document), made = copyOf(original, as);
    original->destroyNow();
    return made;
}

void releaseTemplates() {
    // An original that was destroyed by other means reads as none and is passed over.
    for (auto& [name, original] : originals())
        if (original) original->destroyNow();
    originals().clear();
}
