#pragma once
// One owned good as the save archive holds it: "6003_1_5_0_0_1:3_120=7_0.05". Which numbers count depends on the list.
//     const GoodsSlot runes{SaveKey::RuneSaving, {"RuneSaving", "sdfs2f7189njysjh"}};
//     RuneList = runes.readBag(runeOf);
//     runes.save(mapped(RuneList, entryOf));
#include <functional>

#include "engine/core/describe.h"
#include "engine/core/shared.h"
#include "game/core/fight_attribute.h"

struct GoodsSaveData {
    int ID = -1, Num = 0, Level = 0, Quality = 0, exp = 0;
    bool BoolValue = false;  // locked, for example
    std::vector<AttributeSaveData> Attribute;

    std::string ToString() const;
    static GoodsSaveData Parse(const std::string& text);  // throws if it can't be read
    DESCRIBED
};

// How older games kept gear and cards
struct GoodsSaveSampleData {
    std::string bD;  // numbers, the id first
    std::string aS;  // attributes
    DESCRIBED
};

// A slot whose text is a list of goods.
struct GoodsSlot {
    std::string slot;
    std::vector<std::string> oldKeys;  // where older games kept the list: adopted while the slot is empty
    std::function<GoodsSaveData(const GoodsSaveSampleData&)> fromShortForm;  // in which some kept it

    // `take` throws if there is no such thing, before it has changed anything: the entry is then kept as it is.
    void read(const std::function<void(const GoodsSaveData&)>& take) const;
    template <class T>  // a whole bag; `make` gives none for an empty entry
    std::vector<Shared<T>> readBag(Shared<T> (*make)(const GoodsSaveData&)) const {
        std::vector<Shared<T>> bag;
        read([&](const GoodsSaveData& goods) {
            if (auto piece = make(goods)) bag.push_back(piece);
        });
        return bag;
    }
    void save(const std::vector<GoodsSaveData>& goods, bool send = true) const;  // false: see SaveDataInCache
    void adoptOldKeys() const;                                                   // part of reading

private:
    std::vector<GoodsSaveData> oldList(const std::string& key) const;
};
