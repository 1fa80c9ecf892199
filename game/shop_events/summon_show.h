#pragma once
// A summon as the player sees it: the gate wakes, its light climbs to the colour of the best prize, and the prizes come
// out and turn over one after the other. Who has seen enough presses anywhere. It only shows; what it shows was given
// before.
//     SummonShow::Play(given, {this, &SummonPage::refresh});
#include "engine/core/routine.h"
#include "engine/screen/controls.h"
#include "game/ui/goods_info.h"

class SummonShow : public Component {
public:
    enum class Source { Gate, CapsuleMachine };
    static void Play(const std::vector<GoodsInfo>& prizes, Action<> afterwards = {}, Source from = Source::Gate);
    void Skip();   // to the end, where all lie open
    void Close();  // if they do
    void onFrame() override;
    void onDestroyed() override;
    DESCRIBED

private:
    void begin(const std::vector<GoodsInfo>& prizes, Action<> afterwards);
    void lay();  // the cards, on their backs
    Routine run();
    Routine wake();
    Routine deal();
    void light(int quality);
    void open();
    int bestQuality() const;
    void turn(size_t card);
    void end();

    ObjectRef Gate, Machine, Rays, Halo, Behind, Flash, Cards, Row0, Row1, Exit, Hint;
    Ref<class Particles> Burst;
    struct Prize {
        GoodsInfo goods;
        int quality = 1;
        ObjectRef card;
        bool isOpen = false;
    };
    std::vector<Prize> prizes;
    Action<> afterwards;
    RoutineRef playing;
    bool isOver = false, couldReturn = true;
};
