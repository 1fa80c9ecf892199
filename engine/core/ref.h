#pragma once
// Handles to objects and components. A handle to a destroyed thing reads as none and equals none;
// using a none handle throws NoneError, it never crashes. Game code keeps handles, never raw pointers.
#include <concepts>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <vector>

struct NoneError : std::logic_error {
    NoneError() : std::logic_error("a handle was used that refers to nothing") {}
};

// What handles refer to: the base of Object and Component.
class Thing {
public:
    Thing(const Thing&) = delete;
    Thing& operator=(const Thing&) = delete;

protected:
    Thing();
    virtual ~Thing();
    void forget();  // from now on every handle to it reads as none

private:
    template <class T>
    friend class Ref;
    struct Slot {
        Thing* thing;
        uint32_t generation;
    };
    static inline std::vector<Slot> slots{{nullptr, 0}};
    uint32_t slot;
};

template <class T = Thing>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(const T* thing) {
        if (!thing) return;
        slot = static_cast<const Thing*>(thing)->slot;
        generation = Thing::slots[slot].generation;
        if (Thing::slots[slot].thing != thing) slot = 0;  // it has been destroyed, its code still runs
    }
    template <class Other>
    requires(std::derived_from<Other, T> && !std::same_as<Other, T>) Ref(const Ref<Other>& other)
        : slot(other.slot), generation(other.generation) {}

    T* get() const {
        const Thing::Slot& s = Thing::slots[slot];
        return s.generation == generation ? static_cast<T*>(s.thing) : nullptr;
    }
    T* operator->() const {
        T* thing = get();
        if (!thing) throw NoneError();
        return thing;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return get() != nullptr; }
    bool operator==(const Ref& other) const { return get() == other.get(); }
    bool operator==(std::nullptr_t) const { return !get(); }
    template <class Other>
    Ref<Other> as() const {
        return Ref<Other>(dynamic_cast<Other*>(get()));
    }
    size_t hash() const { return size_t(slot) << 32 | generation; }

private:
    template <class Other>
    friend class Ref;
    uint32_t slot = 0, generation = 0;
};

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return ref.hash(); }
};
