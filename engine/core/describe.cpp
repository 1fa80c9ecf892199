/*
 * Holds the register of described types and turns values into text and back. A type goes through
 * TypeInfo::enter() when it is built; after that it can be found by name, and base() and isA()
 * relate it to others through the compiler's class records. Fields and calls are looked up along
 * that line of bases. EventBase::callAuthored() uses the result: it runs the operations that
 * bindings name, with their constants or the event's value.
 */
#include "engine/core/describe.h"

#include <cxxabi.h>

#include <charconv>
#include <map>
#include <stdexcept>
#include <unordered_map>

#include "engine/base/math.h"
#include "engine/core/world.h"

// ---- Enums --------------------------------------------------------------------------------------------------------

EnumInfo::EnumInfo(const char* name, const char* declaration, std::vector<int> values) : name(name) {
    // Walks the source text of the enum in step with its values. For "Sunny, Rain = 5" the first
    // piece gives Sunny with 0; the second stops at the space after Rain and gets 5. Pieces end at
    // a comma, so a value's expression must not contain one.
    std::string_view rest = declaration;
    for (int value : values) {
        size_t start = rest.find_first_not_of(" \n"), end = rest.find_first_of(" =,", start);
        members.emplace_back(rest.substr(start, end - start), value);
        size_t comma = rest.find(',');
        rest = comma == rest.npos ? std::string_view() : rest.substr(comma + 1);
    }
}
const std::string* EnumInfo::find(int value) const {
    // When two names share a number, the one declared first is given.
    for (auto& [n, v] : members)
        if (v == value) return &n;
    return nullptr;
}
std::optional<int> EnumInfo::find(std::string_view name) const {
    for (auto& [n, v] : members)
        if (n == name) return v;
    return std::nullopt;
}

// ---- Types --------------------------------------------------------------------------------------------------------

namespace {
// The tables live inside functions so that they exist on first use: types enter during static
// initialisation, whose order across source files isn't fixed.
std::vector<const TypeInfo*>& types() {
    static std::vector<const TypeInfo*> all;
    return all;
}
std::map<std::string_view, const TypeInfo*>& byName() {
    // The keys only view the names, so a name's text must last as long as the program, as literals
    // and typeid names do.
    static std::map<std::string_view, const TypeInfo*> all;
    return all;
}
std::unordered_map<std::type_index, const TypeInfo*>& byId() {
    static std::unordered_map<std::type_index, const TypeInfo*> all;
    return all;
}
// The compiler's own record of a class names its first base: so nobody has to declare it again.
const std::type_info* firstBase(const std::type_info* type) {
    // A class with one plain base has the first kind of record, one with several or virtual bases
    // the second; a class without bases has neither and ends the walk. Further bases are not
    // followed, so base() and isA() don't see them.
    if (auto* one = dynamic_cast<const abi::__si_class_type_info*>(type)) return one->__base_type;
    if (auto* many = dynamic_cast<const abi::__vmi_class_type_info*>(type))
        return many->__base_count ? many->__base_info[0].__base_type : nullptr;
    return nullptr;
}
}

TypeInfo::TypeInfo(const char* name, std::type_index id) : name(name), id(id) {}

void TypeInfo::enter(TypeInfo* info, const std::type_info& id) {
    // The number is the index in all(), so it must be taken before the type is added.
    info->number = int(types().size());
    types().push_back(info);
    // emplace keeps an existing entry: of two types with one name, find() gives the one entered
    // first.
    byName().emplace(info->name, info);
    byId().emplace(id, info);
}
const TypeInfo* TypeInfo::find(std::string_view name) {
    auto found = byName().find(name);
    return found == byName().end() ? nullptr : found->second;
}
const std::vector<const TypeInfo*>& TypeInfo::all() { return types(); }

// The nearest base that has been entered. If Door derives from Panel and Panel from Component, but
// Panel was never entered, Door's base is Component.
const TypeInfo* TypeInfo::base() const {
    for (auto* type = firstBase(cpp); type; type = firstBase(type)) {
        auto found = byId().find(*type);
        if (found != byId().end()) return found->second;
    }
    return nullptr;
}

bool TypeInfo::isA(const TypeInfo& other) const {
    // Compares the C++ types themselves, so classes in between that were never entered don't break
    // the line.
    for (auto* type = cpp; type; type = firstBase(type))
        if (*type == *other.cpp) return true;
    return false;
}

const std::vector<Field>& TypeInfo::fields() const {
    // Put together on first request and not on entry, since a base may enter after the types
    // derived from it. Later calls return the same list, so pointers to its fields stay good.
    if (!complete) {
        everyField = own;
        // Inherited offsets are taken over unchanged, which counts on the base starting at the
        // same address as the whole object.
        if (const TypeInfo* b = base()) everyField.insert(everyField.end(), b->fields().begin(), b->fields().end());
        complete = true;
    }
    return everyField;
}
const Field* TypeInfo::field(std::string_view name) const {
    // Own fields come first, so one of the same name in a base is hidden. call() has the same
    // rule.
    for (const Field& f : fields())
        if (f.name == name) return &f;
    return nullptr;
}
const Call* TypeInfo::call(std::string_view name) const {
    for (const TypeInfo* type = this; type; type = type->base())
        for (const Call& c : type->ownCalls)
            if (c.name == name) return &c;
    return nullptr;
}

// ---- Values -------------------------------------------------------------------------------------------------------

template <>
const ValueType& valueType<Ref<Object>>() {
    // An object is its own target, so unlike a handle to a component this needs no search and
    // linking can't fail.
    static const ValueType type = [] {
        using T = Ref<Object>;
        ValueType v{};
        v.kind = ValueType::Link;
        v.name = "object";
        v.make = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
        v.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
        v.link = [](void* value, Object* target) {
            *static_cast<T*>(value) = target;
            return true;
        };
        v.target = [](const void* value) -> Thing* { return static_cast<const T*>(value)->get(); };
        v.aim = [](void* value, Thing* target) { *static_cast<T*>(value) = static_cast<Object*>(target); };
        return v;
    }();
    return type;
}

Thing* findForLink(Object* target, bool (*fits)(Component*)) {
    // The first fitting component in the object's order wins; one of a derived type fits too.
    for (auto& c : target->components())
        if (fits(c.get())) return c.get();
    return nullptr;
}

static int readNumbers(std::string_view text, float* into, int most) {
    int count = 0;
    for (size_t at = 0; at < text.size();) {
        if (text[at] == ' ' || text[at] == ',') {
            at++;
            continue;
        }
        float value;
        auto [end, error] = std::from_chars(text.data() + at, text.data() + text.size(), value);
        // Tested before the number is stored: one too many throws instead of running past the
        // caller's array.
        if (error != std::errc() || count == most) throw std::invalid_argument("numbers expected");
        into[count++] = value;
        at = end - text.data();
    }
    return count;
}
void parseValue(std::string_view text, Vec2& v) {
    float n[2];
    int count = readNumbers(text, n, 2);
    if (!count) throw std::invalid_argument("one or two numbers expected");
    // A single number serves for both: "3" gives 3 3, "3 4" gives 3 4.
    v = {n[0], n[count - 1]};
}
void parseValue(std::string_view text, Vec3& v) {
    float n[3];
    int count = readNumbers(text, n, 3);
    if (count != 1 && count != 3) throw std::invalid_argument("one or three numbers expected");
    v = count == 1 ? Vec3{n[0], n[0], n[0]} : Vec3{n[0], n[1], n[2]};
}
void parseValue(std::string_view text, Colour& v) {
    static const std::map<std::string_view, const char*> names{
        {"white", "FFFFFF"},     {"black", "000000"},    {"red", "FF3D3D"},    {"green", "3FA85C"},
        {"blue", "2F7BEA"},      {"cyan", "0E93B8"},     {"yellow", "FFD94A"}, {"orange", "FF8B24"},
        {"grey", "8089AB"},      {"gray", "8089AB"},     {"navy", "1D2B5A"},   {"clear", "FFFFFF00"},
        {"purple", "7B45DA"},    {"pink", "FF7AB8"},     {"brown", "8A5A2B"},  {"gold", "FFC64A"},
        {"silver", "C9D2E8"},    {"teal", "129A8C"},     {"lime", "7CE04A"},   {"magenta", "FF3DDC"},
        {"lightblue", "7FC8FF"}, {"darkblue", "1A3FA0"}, {"maroon", "9A1F2B"}, {"olive", "8A8A2B"},
        {"aqua", "00FFFF"}};
    // A name is swapped for its digits and then read like any other colour.
    if (auto named = names.find(text); named != names.end()) text = named->second;
    else if (text.starts_with('#')) text.remove_prefix(1);
    unsigned long number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, 16);
    // The whole text must be used up, so "12345G" is refused although its first five digits can be
    // read.
    if (error != std::errc() || end != text.data() + text.size() || (text.size() != 6 && text.size() != 8))
        throw std::invalid_argument("a colour expected: #RRGGBB, #RRGGBBAA or a name");
    // Without alpha the colour is opaque: FF8B24 becomes FF8B24FF, and the shifts below always
    // find red in the top byte.
    if (text.size() == 6) number = number << 8 | 0xFF;
    v = {float(number >> 24 & 255) / 255, float(number >> 16 & 255) / 255, float(number >> 8 & 255) / 255,
         float(number & 255) / 255};
}
static std::string numberText(float v) {
    char text[32];
    // Without a format given, to_chars writes the shortest text that reads back as the same float.
    auto end = std::to_chars(text, text + sizeof text, v).ptr;
    return std::string(text, end);
}
std::string printValue(const Vec2& v) { return numberText(v.x) + " " + numberText(v.y); }
std::string printValue(const Vec3& v) { return numberText(v.x) + " " + numberText(v.y) + " " + numberText(v.z); }
std::string printValue(const Colour& v) {
    char text[16];
    // Adding .5 rounds to the nearest step: a channel of .5 is 127.5, becomes 128 and prints as
    // 80. Alpha is always written.
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", int(v.r * 255 + .5f), int(v.g * 255 + .5f),
                  int(v.b * 255 + .5f), int(v.a * 255 + .5f));
    return text;
}

// ---- Authored bindings --------------------------------------------------------------------------------------------

void EventBase::callAuthored(const void* value, bool guardEach) const {
    // Walks a copy, since a called operation may change the bindings of this very event.
    auto list = authored;
    for (const Binding& binding : list) {
        Component* target = binding.target.get();
        // The target may be gone by now; the others are still called.
        if (!target) continue;
        // A constant in the binding takes the place of the event's value. Without one, that value
        // must be of the operation's parameter type, as invoke casts it unchecked.
        const void* argument = binding.argument ? binding.argument.get() : value;
        auto call = [&] { binding.call->invoke(target, binding.call->parameter ? argument : nullptr); };
        if (guardEach) guarded(target, binding.call->name, call);
        else call();
    }
}
