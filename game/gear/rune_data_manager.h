#pragma once
// The player's runes: the bag with those that no hero wears, and the bless that makes new ones.
//     auto runes = RuneDataManager::Instance();
//     runes->AddToPackage(runes->CreateRune(1007, 1));
//     runes->InlayRune(*hero, runes->RuneList[0], 2);
// Whoever calls has been paid, and has looked whether the hero's place is open and whether the bag has room.
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"
#include "game/gear/rune_data.h"

class RuneDataManager : public SavedManager<RuneDataManager> {
public:
    static constexpr int kBagSize = 60;  // for the bless; what is given to the player always has room
    Rows<RunesData> RuneList;            // the bag: locked ones first, then by quality and level

    // ---- Runes. None if there is no such thing, or no such level.
    static Shared<RunesData> getRuneData(GoodsId id);  // the row, which all share
    static Shared<RunesData> CreateRune(GoodsId id, int level);
    static Rows<RunesData> ScreenRunes(int quality);  // rows
    static FightAttribute getAttributeByLevel(const RunesData& row, int level) { return row.valuesAt(level); }
    static KeyValue getRuneAttribute(const RunesData& rune);  // what screens say of it
    static Rows<RunesData> TestCreatRune();                   // ten of the best

    // ---- The bag
    void AddToPackage(const Shared<RunesData>& rune);
    void SortRuneList();
    bool HasPlaceOrNot() const { return RuneList.size() < kBagSize; }
    void LockRune(const Shared<RunesData>& rune);  // or unlocks it

    // ---- The bless. Its luck rises step by step, and with it the price.
    static Global<int> BlessKey;                            // the step, 0 to 4
    static int getBlessPrice(const std::string& currency);  // "Gold" or "Diamond"
    static Shared<RunesData> BlessProduceRune();
    static Shared<RunesData> BlessByDiamond();  // from the highest step

    // ---- What heroes wear
    static std::array<Shared<RunesData>, 8>& getRoleRuneList(const HeroData& hero);  // of the player's own
    void InlayRune(const HeroData& hero, Shared<RunesData> rune, int id);
    void TakeOffRune(const HeroData& hero, int id);
    static FightAttribute getRuneAttribute(const HeroData& hero);  // all that he wears

    // ---- Selling
    Rows<RunesData> RuneSellList;
    void RefreshSellList(const Shared<RunesData>& rune);  // chooses it, or no longer
    void SellRune();
    void CancelSell() { RuneSellList.clear(); }
    void SaleRunesOneKey();  // those of quality 1 too

    // ---- All spare runes into the best of them
    Shared<RunesData> CompoundRunesOneKey();  // the one that has taken in all others; none if there is none to take
    bool IsContainSeniorRune() const;         // would that use up one of quality 4 or 5?

    // ---- Up to five runes into a chosen one, which may be worn
    void SelectUpgradeRune(const Shared<RunesData>& rune);
    const Shared<RunesData>& GetUpgradeRune() const { return upgradeRune; }
    const std::array<Shared<RunesData>, 5>& GetConsumeRune() const { return consumeRuneArray; }
    Rows<RunesData> GetCloneRuneList() const;  // those that can be used up: neither locked nor of quality 1
    bool SelectConsumeRune(const Shared<RunesData>& rune);  // chooses it, or no longer; false if five are chosen
    bool CurrentRuneSelected(const Shared<RunesData>& rune) const;
    bool OnKeySelectRune();  // the weakest; false if the upgraded one is at its top
    void ClearConsumeArray() { consumeRuneArray = {}; }
    bool SureUpgrade(const Shared<HeroData>& wearer);  // none for a rune in the bag; false as above

    void Init() override;
    DESCRIBED

private:
    static void setBlessKey();
    Rows<RunesData> spareRunes() const;
    void addExp(RunesData& rune, int exp);  // and levels
    void keep(const Shared<HeroData>& wearer = {});
    Shared<RunesData> upgradeRune;
    std::array<Shared<RunesData>, 5> consumeRuneArray;
};

inline Ref<RuneDataManager> runes() { return RuneDataManager::Instance(); }
