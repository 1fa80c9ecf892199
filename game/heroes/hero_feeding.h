#pragma once
// Levels that are bought with things full of experience: most heroes learn from chips, some from capsules. The player
// chooses how many of each and sees how far they would bring the hero. Nothing is taken or given before he agrees.
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/heroes/hero_height.h"
#include "game/ui/base_panel.h"

class RecyclingList;
class Tile;
struct HeroData;
struct ItemData;

class HeroFeeding : public Component {
public:
    std::string nothingChosen;  // what it says when the player agrees to nothing
    bool isForChips = false;    // it says so in a window, and the most is always a chip more than fits

    void begin(const Shared<HeroData>& hero, const Rows<ItemData>& food);
    void Agree();
    void InterfaceJump(PanelName target);
    DESCRIBED

private:
    void fitRows();
    void fill(int row, ObjectRef cell);
    void add(int row, int count);
    void Most(int row);
    void preview();
    int experience() const;
    int missing() const;  // experience to the last level that his stars allow

    Ref<RecyclingList> Food;
    Ref<Tile> Hero;
    Ref<HeroHeight> Height;
    ObjectRef Nothing;
    Shared<HeroData> role;
    Rows<ItemData> food;
    std::vector<int> chosen;
};

class ChoiceleveLUpChipManager : public BasePanel<ChoiceleveLUpChipManager> {
    DESCRIBED

    void _OnPanelShown() override;
    Ref<HeroFeeding> Feeding;
};

class CapsuleUpgrade : public BasePanel<CapsuleUpgrade> {
public:
    static Global<Shared<HeroData>> hero;
    static const PanelName kPanel;
    static void OnShow(const Shared<HeroData>& of) { hero = of; }
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<HeroFeeding> Feeding;
};
