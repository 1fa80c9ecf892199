#pragma once
// One short declaration a type says what it offers to authored files. It serves the template loader, copying,
// table rows, JSON records and event bindings:
//
//     class Door : public Component {
//         Ref<Label> Sign;
//         void Open();
//         DESCRIBE(Door, fields(Sign), calls(Open))
//     };
//
// A field that is a handle is filled by name from inside the template: Sign with the Label on the object "Sign". One
// that may be missing there stands in optional(...) instead. order(n) gives the type's place among started and frame
// hooks.
//
// Put it last in the class. When the field types are only declared in the header, write DESCRIBED there and
// DESCRIBE_TYPE(Door, ...) in the source. Class templates use DESCRIBE_TEMPLATE. Enums declare their names once:
//
//     ENUM(Weather, Sunny, Rain = 5, 雪)
#include <array>
#include <cstring>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <vector>

#include "engine/core/each.h"
#include "engine/core/ref.h"

class Component;
class Object;
class EventBase;
class TypeInfo;

// ---- Enums -----------------------------------------------------------------------------------------------------

class EnumInfo {
public:
    EnumInfo(const char* name, const char* declaration, std::vector<int> values);
    const char* name;
    std::vector<std::pair<std::string, int>> members;  // in the order declared
    const std::string* find(int value) const;
    std::optional<int> find(std::string_view name) const;
};

struct EnumValue {  // takes part in "B = 5" without being changed by it
    int value;
    template <class E>
    explicit constexpr EnumValue(E e) : value(int(e)) {}
    template <class V>
    constexpr EnumValue operator=(V) const {
        return *this;
    }
    constexpr operator int() const { return value; }
};

#define ENUM_VALUE(...) (EnumValue) __VA_ARGS__,
#define ENUM(Name, ...)                                                                   \
    enum class Name : int { __VA_ARGS__ };                                                \
    inline const EnumInfo& enumInfo(Name) {                                               \
        using enum Name;                                                                  \
        static const EnumInfo info(#Name, #__VA_ARGS__, {EACH(ENUM_VALUE, __VA_ARGS__)}); \
        return info;                                                                      \
    }

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    enumInfo(e);
};

template <NamedEnum E>
std::string enumName(E e) {  // the number's text for a value without a name
    const std::string* name = enumInfo(e).find(int(e));
    return name ? *name : std::to_string(int(e));
}
template <NamedEnum E>
std::optional<E> enumValue(std::string_view name) {
    auto value = enumInfo(E{}).find(name);
    return value ? std::optional<E>(E(*value)) : std::nullopt;
}
template <NamedEnum E>
std::vector<E> enumValues() {
    std::vector<E> all;
    for (auto& [name, value] : enumInfo(E{}).members) all.push_back(E(value));
    return all;
}

// ---- Values ----------------------------------------------------------------------------------------------------

// What can be done with a value without knowing its C++ type.
struct ValueType {
    enum Kind { Bool, Int, Long, Float, Double, Text, Enum, Custom, Record, List, Link, Happening };
    Kind kind;
    std::string name;
    std::shared_ptr<void> (*make)();
    void (*assign)(void* to, const void* from);
    const EnumInfo* names = nullptr;                              // Enum
    void (*parse)(void* value, std::string_view text) = nullptr;  // Custom: throws std::invalid_argument
    std::string (*print)(const void* value) = nullptr;            // Custom
    const TypeInfo& (*record)() = nullptr;                        // Record
    const ValueType* element = nullptr;                           // List
    size_t (*count)(const void* list) = nullptr;
    bool (*resize)(void* list, size_t count) = nullptr;  // false if the list has a fixed, smaller size
    void* (*at)(void* list, size_t index) = nullptr;
    bool (*link)(void* value, Object* target) = nullptr;  // Link: false if the target lacks the component
    Thing* (*target)(const void* value) = nullptr;
    void (*aim)(void* value, Thing* target) = nullptr;  // Link: target is known to fit
    EventBase& (*event)(void* value) = nullptr;         // Happening
};

template <class T>
const ValueType& valueType();
template <>
const ValueType& valueType<Ref<Object>>();

// A type of its own joins in by these two functions beside it: void parseValue(std::string_view, T&) and
// std::string printValue(const T&).
template <class T>
concept CustomValue = requires(T t, std::string_view s) {
    parseValue(s, t);
    printValue(t);
};

struct Vec2;
struct Vec3;
struct Colour;
void parseValue(std::string_view text, Vec2& value);  // "3" or "3 4"
void parseValue(std::string_view text, Vec3& value);
void parseValue(std::string_view text, Colour& value);  // "#RRGGBB", "#RRGGBBAA" or a name
std::string printValue(const Vec2& value);
std::string printValue(const Vec3& value);
std::string printValue(const Colour& value);

// ---- Types -----------------------------------------------------------------------------------------------------

struct Field {
    const char* name;
    size_t offset;
    const ValueType* type;
    bool optional;  // a handle that the template need not fill
    void* of(void* owner) const { return static_cast<char*>(owner) + offset; }
    const void* of(const void* owner) const { return static_cast<const char*>(owner) + offset; }
};

// An operation that authored files can call by name, with nothing or one constant.
struct Call {
    const char* name;
    const ValueType* parameter;  // none: takes nothing
    void (*invoke)(Component* on, const void* argument);
};

class TypeInfo {
public:
    const char* name;
    std::type_index id;
    int number = 0;  // its place among all types
    std::vector<Field> own;
    std::vector<Call> ownCalls;
    Component* (*make)() = nullptr;  // none for records and abstract types
    Component* (*cast)(Component*) = nullptr;
    int order = 0;  // lower ones get their started and frame hooks first
    bool onFrame = true, onLateFrame = true, onShowing = true, onResized = true;  // whether it has that hook
    bool hasRect = false;  // it makes its object a widget with a rectangle

    const std::vector<Field>& fields() const;  // own first, then inherited
    const Field* field(std::string_view name) const;
    const Call* call(std::string_view name) const;
    const TypeInfo* base() const;
    bool isA(const TypeInfo& other) const;  // the same type or derived from it

    static const TypeInfo* find(std::string_view name);
    static const std::vector<const TypeInfo*>& all();

private:
    template <class T>
    friend class TypeBuilder;
    explicit TypeInfo(const char* name, std::type_index id);
    static void enter(TypeInfo* info, const std::type_info& id);
    const std::type_info* cpp = nullptr;
    mutable std::vector<Field> everyField;
    mutable bool complete = false;
};

struct Describe {
    template <class T>
    requires requires { T::typeInfo(); }
    static const TypeInfo& of() { return T::typeInfo(); }
    template <class T>  // not only inherited: the member's type names the class that declares it
    static constexpr bool itself = [] {
        if constexpr (requires { &T::describesItself; })
            return std::is_same_v<decltype(&T::describesItself), void (T::*)()>;
        else return false;
    }();
};
template <class T>
concept Described = requires {
    Describe::of<T>();
};

// The information on a type; one that doesn't describe itself gets a plain one, without fields and calls.
template <class T>
const TypeInfo& typeOf();

template <class T>
class TypeBuilder {
public:
    explicit TypeBuilder(const char* name) : info(name, typeid(T)) {
        info.cpp = &typeid(T);
        if constexpr (std::is_base_of_v<Component, T>) {
            info.cast = [](Component* c) -> Component* { return dynamic_cast<T*>(c); };
            info.hasRect = requires { T::kHasRect; };
            if constexpr (std::is_default_constructible_v<T>) info.make = []() -> Component* { return new T(); };
        }
    }
    template <class V, class Owner>
    TypeBuilder&& field(const char* name, V Owner::*member, bool optional = false) && {
        const T* somewhere = reinterpret_cast<const T*>(4096);  // only its members' distances are asked
        size_t offset = reinterpret_cast<const char*>(&(somewhere->*member)) - reinterpret_cast<const char*>(somewhere);
        info.own.push_back({name, offset, &valueType<V>(), optional});
        return std::move(*this);
    }
    template <auto operation>
    TypeBuilder&& call(const char* name) && {
        addCall<operation>(name, operation);
        return std::move(*this);
    }
    TypeBuilder&& order(int number) && {
        info.order = number;
        return std::move(*this);
    }
    template <class Frame, class Late, class Showing, class Resized>
    void hooks() {
        using None = void (Component::*)();
        info.onFrame = !std::is_same_v<Frame, None>, info.onLateFrame = !std::is_same_v<Late, None>;
        info.onShowing = !std::is_same_v<Showing, None>, info.onResized = !std::is_same_v<Resized, None>;
    }
    operator const TypeInfo*() && {
        auto* made = new TypeInfo(std::move(info));  // lives as long as the program
        TypeInfo::enter(made, typeid(T));
        return made;
    }

private:
    template <auto operation, class R, class Owner>
    void addCall(const char* name, R (Owner::*)()) {
        info.ownCalls.push_back({name, nullptr, [](Component* c, const void*) { (static_cast<T*>(c)->*operation)(); }});
    }
    template <auto operation, class R, class Owner, class P>
    void addCall(const char* name, R (Owner::*)(P)) {
        using V = std::remove_cvref_t<P>;
        info.ownCalls.push_back({name, &valueType<V>(), [](Component* c, const void* argument) {
                                     (static_cast<T*>(c)->*operation)(*static_cast<const V*>(argument));
                                 }});
    }
    TypeInfo info;
};

#define DESCRIBE_FIELD(member) .field(#member, &Self::member)
#define DESCRIBE_OPTIONAL(member) .field(#member, &Self::member, true)
#define DESCRIBE_CALL(operation) .template call<&Self::operation>(#operation)
#define DESCRIBE_PART_fields(...) EACH(DESCRIBE_FIELD, __VA_ARGS__)
#define DESCRIBE_PART_optional(...) EACH(DESCRIBE_OPTIONAL, __VA_ARGS__)
#define DESCRIBE_PART_calls(...) EACH(DESCRIBE_CALL, __VA_ARGS__)
#define DESCRIBE_PART_order(number) .order(number)
#define DESCRIBE_PARTS(...) __VA_OPT__(DESCRIBE_PARTS1(__VA_ARGS__))
#define DESCRIBE_PARTS1(part, ...) DESCRIBE_PART_##part __VA_OPT__(DESCRIBE_PARTS2(__VA_ARGS__))
#define DESCRIBE_PARTS2(part, ...) DESCRIBE_PART_##part __VA_OPT__(DESCRIBE_PARTS3(__VA_ARGS__))
#define DESCRIBE_PARTS3(part, ...) DESCRIBE_PART_##part __VA_OPT__(DESCRIBE_PARTS4(__VA_ARGS__))
#define DESCRIBE_PARTS4(part, ...) DESCRIBE_PART_##part
#define DESCRIBE_MAKE(Type, ...)                                                                              \
    using Self = Type;                                                                                        \
    static const TypeInfo* const info = []<class T>(std::type_identity<T>) -> const TypeInfo* {               \
        TypeBuilder<T> builder(#Type);                                                                        \
        if constexpr (std::is_base_of_v<Component, T>)                                                        \
            builder.template hooks<decltype(&T::onFrame), decltype(&T::onLateFrame), decltype(&T::onShowing), \
                                   decltype(&T::onResized)>();                                                \
        return std::move(builder) DESCRIBE_PARTS(__VA_ARGS__);                                                \
    }(std::type_identity<Self>());                                                                            \
    return *info;

#define DESCRIBE(Type, ...)                                                \
    friend struct Describe;                                                \
    void describesItself();                                                \
    static const TypeInfo& typeInfo() { DESCRIBE_MAKE(Type, __VA_ARGS__) } \
    static inline const bool described = (Type::typeInfo(), true);

#define DESCRIBED           \
    friend struct Describe; \
    void describesItself(); \
    static const TypeInfo& typeInfo();
#define DESCRIBE_TYPE(Type, ...)                                          \
    const TypeInfo& Type::typeInfo() { DESCRIBE_MAKE(Type, __VA_ARGS__) } \
    static const bool described##Type = (Describe::of<Type>(), true);

// The extra member makes every kind of the template announce itself.
#define DESCRIBE_TEMPLATE(Type, ...) DESCRIBE(Type, __VA_ARGS__) bool announced = described;

// ---- Details ---------------------------------------------------------------------------------------------------

template <class T>
struct ListOf {
    static constexpr bool is = false;
};
template <class E>
struct ListOf<std::vector<E>> {
    static constexpr bool is = true;
    using Element = E;
    static bool resize(void* list, size_t n) {
        static_cast<std::vector<E>*>(list)->resize(n);
        return true;
    }
};
template <class E, size_t N>
struct ListOf<std::array<E, N>> {
    static constexpr bool is = true;
    using Element = E;
    static bool resize(void*, size_t n) { return n <= N; }
};
template <class T>
struct LinkTo {
    static constexpr bool is = false;
};
template <class T>
struct LinkTo<Ref<T>> {
    static constexpr bool is = true;
    using Target = T;
};

Thing* findForLink(Object* target, bool (*fits)(Component*));

template <class T>
const ValueType& valueType() {
    static const ValueType type = [] {
        ValueType v{};
        v.name = typeid(T).name();
        v.make = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
        v.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
        if constexpr (std::is_same_v<T, bool>) {
            v.kind = ValueType::Bool;
            v.name = "bool";
        } else if constexpr (std::is_same_v<T, int> || std::is_same_v<T, unsigned>)
            v.kind = ValueType::Int, v.name = "int";
        else if constexpr (std::is_integral_v<T> && sizeof(T) == 8) {
            v.kind = ValueType::Long;
            v.name = "long";
        } else if constexpr (std::is_same_v<T, float>) {
            v.kind = ValueType::Float;
            v.name = "float";
        } else if constexpr (std::is_same_v<T, double>) {
            v.kind = ValueType::Double;
            v.name = "double";
        } else if constexpr (std::is_same_v<T, std::string>) {
            v.kind = ValueType::Text;
            v.name = "text";
        } else if constexpr (NamedEnum<T>) {
            v.kind = ValueType::Enum;
            v.names = &enumInfo(T{});
            v.name = v.names->name;
        } else if constexpr (std::is_base_of_v<EventBase, T>) {
            v.kind = ValueType::Happening;
            v.name = "event";
            v.event = [](void* value) -> EventBase& { return *static_cast<T*>(value); };
        } else if constexpr (ListOf<T>::is) {
            using E = typename ListOf<T>::Element;
            static_assert(!std::is_same_v<T, std::vector<bool>>, "use a list of int");
            v.kind = ValueType::List;
            v.element = &valueType<E>();
            v.name = "list of " + v.element->name;
            v.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
            v.resize = &ListOf<T>::resize;
            v.at = [](void* list, size_t i) -> void* { return &(*static_cast<T*>(list))[i]; };
        } else if constexpr (LinkTo<T>::is) {
            using Target = typename LinkTo<T>::Target;
            v.kind = ValueType::Link;
            v.link = [](void* value, Object* target) {
                Thing* found = findForLink(target, [](Component* c) { return dynamic_cast<Target*>(c) != nullptr; });
                *static_cast<T*>(value) = T(static_cast<Target*>(found));
                return found != nullptr;
            };
            v.target = [](const void* value) -> Thing* { return static_cast<const T*>(value)->get(); };
            v.aim = [](void* value, Thing* target) { *static_cast<T*>(value) = T(static_cast<Target*>(target)); };
        } else if constexpr (CustomValue<T>) {
            v.kind = ValueType::Custom;
            v.parse = [](void* value, std::string_view text) { parseValue(text, *static_cast<T*>(value)); };
            v.print = [](const void* value) { return printValue(*static_cast<const T*>(value)); };
        } else {
            static_assert(Described<T>, "this type needs a DESCRIBE, or parseValue and printValue beside it");
            v.kind = ValueType::Record;
            v.record = []() -> const TypeInfo& { return Describe::of<T>(); };
        }
        return v;
    }();
    return type;
}

template <class T>
const TypeInfo& typeOf() {
    if constexpr (Describe::itself<T>) {
        return Describe::of<T>();
    } else {
        static const TypeInfo& info = *static_cast<const TypeInfo*>(TypeBuilder<T>(typeid(T).name()));
        return info;
    }
}
