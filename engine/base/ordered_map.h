/*
 * A list holds the entries in their order, and a hash set of list iterators finds them by key, so
 * a key is stored once. The set hashes and compares an iterator by the key it points to and can
 * also be asked with a bare key. List and set must hold the same entries: adding goes to the list
 * first, erasing to the set first. Since list nodes don't move, the iterators in the set survive
 * other insertions and a swap.
 */
#pragma once
// A map that keeps its entries in the order in which their keys were first added. References to entries stay good
// until they are erased.
//     for (auto& [id, hero] : heroes) ...
#include <list>
#include <stdexcept>
#include <unordered_set>
#include <utility>

// Key needs std::hash and ==; operator[] also needs a Value that can be made from nothing.
template <class Key, class Value>
class OrderedMap {
    using Entries = std::list<std::pair<const Key, Value>>;

public:
    using value_type = typename Entries::value_type;
    using iterator = typename Entries::iterator;
    using const_iterator = typename Entries::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> from) {
        // A key that comes twice keeps its first place and takes the last value.
        for (auto& [key, value] : from) (*this)[key] = value;
    }
    // The iterators in `o.places` point into the other list, so the set is built anew from the
    // copied entries.
    OrderedMap(const OrderedMap& o) : entries(o.entries) {
        for (auto at = begin(); at != end(); ++at) places.insert(at);
    }
    OrderedMap(OrderedMap&& o) noexcept { swap(o); }
    // The copy or move is made in the parameter. If copying throws, this map is still as it was,
    // and the old entries go with the parameter.
    OrderedMap& operator=(OrderedMap o) noexcept {
        swap(o);
        return *this;
    }
    void swap(OrderedMap& o) noexcept {
        entries.swap(o.entries);
        places.swap(o.places);
    }

    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }
    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    bool operator==(const OrderedMap& o) const { return entries == o.entries; }  // in the same order

    bool contains(const Key& key) const { return places.contains(key); }
    iterator find(const Key& key) {
        auto place = places.find(key);
        return place == places.end() ? end() : *place;
    }
    const_iterator find(const Key& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    Value& at(const Key& key) {
        auto found = find(key);
        return found != end() ? found->second : throw std::out_of_range("OrderedMap has no such key");
    }
    const Value& at(const Key& key) const { return const_cast<OrderedMap*>(this)->at(key); }

    Value& operator[](const Key& key) {
        if (auto found = find(key); found != end()) return found->second;
        // Builds the pair inside its node, so Value needn't be copied or moved. The empty tuple
        // value-initialises it: an int starts at 0.
        entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::tuple<>());
        places.insert(std::prev(end()));
        return entries.back().second;
    }
    // `key` may refer to the key of the entry itself, so it must not be used once that is erased.
    bool erase(const Key& key) {
        auto found = find(key);
        if (found == end()) return false;
        erase(found);
        return true;
    }
    iterator erase(iterator at) {
        // The set needs the key behind the iterator to find its place, and that key is gone once
        // the list has erased the entry.
        places.erase(at);
        return entries.erase(at);
    }
    void clear() { *this = {}; }

private:
    // Key and iterator must give the same hash for the same key, or a lookup by key would search
    // in the wrong bucket.
    struct Hash {
        using is_transparent = void;
        size_t operator()(const Key& key) const { return std::hash<Key>()(key); }
        size_t operator()(iterator at) const { return (*this)(at->first); }
    };
    struct Same {
        using is_transparent = void;
        static const Key& keyOf(const Key& key) { return key; }
        static const Key& keyOf(const iterator& at) { return at->first; }
        bool operator()(const auto& a, const auto& b) const { return keyOf(a) == keyOf(b); }
    };
    Entries entries;
    std::unordered_set<iterator, Hash, Same> places;
};
