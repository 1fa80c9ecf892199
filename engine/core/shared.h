#pragma once
// Records that have an identity: a hero, a piece of gear, a table row. Whoever keeps one keeps it alive, and everybody
// who keeps it sees its changes. None is empty; using it throws NoneError.
//     Shared potion{ItemData{.ItemID = 9}};
//     Shared<ItemData> another = cloneOf(potion);
// A clone holds clones of all that the original holds: changing one never changes the other.
#include <memory>
#include <unordered_map>
#include <utility>

#include "engine/core/ref.h"

class SharedThing {
protected:
    struct Body {
        virtual ~Body() = default;
        virtual std::shared_ptr<Body> copy() const = 0;
        virtual char* start() = 0;
    };
    template <class T>
    struct BodyOf final : Body {
        BodyOf() = default;
        explicit BodyOf(T value) : value(std::move(value)) {}
        BodyOf(const BodyOf&) = default;
        std::shared_ptr<Body> copy() const override { return std::make_shared<BodyOf>(*this); }
        char* start() override { return reinterpret_cast<char*>(&value); }
        T value{};
    };
    // While a clone is made, copying a holder clones what it holds, once for all its holders.
    struct Cloning {
        Cloning();
        ~Cloning();
        std::unordered_map<const Body*, std::shared_ptr<Body>> twins;
        Cloning* outer;
    };
    static std::shared_ptr<Body> held(const std::shared_ptr<Body>& original);  // itself, or its clone
};

template <class T>
class Shared : SharedThing {
public:
    Shared() = default;
    Shared(std::nullptr_t) {}
    explicit Shared(T record) {
        auto made = std::make_shared<BodyOf<T>>(std::move(record));
        value = &made->value;
        body = std::move(made);
    }
    static Shared blank() {  // with the defaults of its type
        Shared made;
        auto body = std::make_shared<BodyOf<T>>();
        made.value = &body->value;
        made.body = std::move(body);
        return made;
    }
    Shared(const Shared& o) : Shared(o.body, o.value) {}
    template <std::derived_from<T> Other>
    requires(!std::same_as<Other, T>) Shared(const Shared<Other>& o) : Shared(o.body, o.value) {}
    Shared(Shared&& o) noexcept : body(std::move(o.body)), value(std::exchange(o.value, nullptr)) {}
    Shared& operator=(Shared o) noexcept {
        body.swap(o.body);
        std::swap(value, o.value);
        return *this;
    }

    T* get() const { return value; }
    T* operator->() const { return value ? value : throw NoneError(); }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return value; }
    bool operator==(const Shared& o) const { return value == o.value; }  // the very same one
    bool operator==(std::nullptr_t) const { return !value; }

    template <class Other>
    friend Shared<Other> cloneOf(const Shared<Other>& original);

private:
    template <class Other>
    friend class Shared;
    Shared(const std::shared_ptr<Body>& from, T* at) : body(held(from)), value(at) {
        if (body == from) return;
        value = reinterpret_cast<T*>(body->start() + (reinterpret_cast<char*>(at) - from->start()));
    }
    std::shared_ptr<Body> body;
    T* value = nullptr;
};

template <class T>
Shared<T> cloneOf(const Shared<T>& original) {
    typename Shared<T>::Cloning begun;
    return original;
}

template <class T>
struct std::hash<Shared<T>> {
    size_t operator()(const Shared<T>& record) const { return std::hash<T*>()(record.get()); }
};
