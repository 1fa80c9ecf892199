#pragma once
// The player's transformation devices: the bag with those that no hero wears, and how they feed on others to get
// better.
//     auto devices = KyvexDataManager::Instance();
//     devices->Add(devices->CreateKyvexSpecified(6501, 3, true));
//     devices->PutOn(*hero, devices->KyvexList[0]);
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"
#include "game/gear/kyvex_data.h"

struct SkillData;

class KyvexDataManager : public SavedManager<KyvexDataManager> {
public:
    Rows<KyvexsData> KyvexList;  // the bag: by quality and experience, the best first

    // ---- Devices
    static Shared<KyvexsData> getKyvexData(GoodsId id);  // the row, which all share; none if there is no such thing
    // The first one for unknown ids
    static Shared<KyvexsData> CreateKyvexSpecified(GoodsId id, int quality, bool isCount);
    static Shared<KyvexsData> CreateKyvexRandom(int quality);
    static void raise(KyvexsData& device, const KyvexAttribute& gained);       // by one quality
    static void setKyvexAttribute(KyvexsData& device);                         // what it gives, from its attributes
    static Shared<SkillData> getKyvexSkill(const Shared<KyvexsData>& device);  // from quality 3

    // Attributes: the one that a row begins with, a drawn one, and the one with that id
    static KyvexAttribute getInitialAttribute(const KyvexsData& row);
    static KyvexAttribute CreateKyvexAttribute(bool isSkill);
    static KyvexAttribute findAttribute(int id);  // throws if there is none
    static bool isSkill(float value) { return value >= kFirstSkill && value <= kLastSkill; }

    // ---- The bag
    void Add(const Shared<KyvexsData>& device, bool send = true);
    void SortKyvexList();
    bool HaveBestKyvox(const Shared<KyvexsData>& worn) const;  // is there a better one of the kind?

    // ---- What heroes wear
    static Shared<KyvexsData> getRoleKyvex(const Shared<HeroData>& hero);
    void PutOn(const HeroData& hero, Shared<KyvexsData> device);
    void TakeOff(const HeroData& hero);
    static FightAttribute getAttribute(const HeroData& hero);  // in percent

    // ---- Selling
    Rows<KyvexsData> KyvexSellList;
    bool RefreshSellList(Shared<KyvexsData> device, bool key);  // key: whether it is to be sold
    void Sell();
    void CancelSell() { KyvexSellList.clear(); }

    // ---- Feeding up to five devices from the bag to another one, which stays where it is: in the bag or on its hero
    std::array<Shared<KyvexsData>, 5> KyvexExpList;
    void ChooseMaterial(const Shared<KyvexsData>& device);
    void ChooseMaterialOneKey(const Shared<KyvexsData>& target);  // the worst ones, as many as it takes
    void CancelChooseMaterial(const Shared<KyvexsData>& device);
    void ClearMaterial() { KyvexExpList = {}; }
    int getTotalExp() const;                               // of the chosen ones
    static int getQualityUpExp(const KyvexsData& device);  // 0 at the top
    bool isExpFull(const KyvexsData& device) const { return getTotalExp() >= getQualityUpExp(device); }
    void AddExp(Shared<KyvexsData> target, const Shared<HeroData>& wearer = {});

    void Init() override;
    DESCRIBED

private:
    static constexpr int kFirstSkill = 178, kLastSkill = 190;
    static void QualityUp(KyvexsData& device);
    void put(const Shared<KyvexsData>& device, const Shared<HeroData>& on);
    void keep(const Shared<HeroData>& wearer = {});
};
