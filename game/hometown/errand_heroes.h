#pragma once
// Who goes on an errand, for all pages that send heroes away: a list to choose up to three from, and a picture of where
// it leads, in which they stand.
//     <ErrandHeroes name="Heroes"/> <ErrandSight name="Sight"/>
//     Sight->join(Heroes);
//     Heroes->changed.add(this, [this] { Sight->Team->show(Heroes->team); });
//     Sight->show("questmine", name, text), Heroes->offer(strongestFirst());
#include "game/pvp/multi_hero_cell.h"

Rows<HeroData> strongestFirst();  // the player's own heroes

class ErrandHeroes : public HeroChoice {
public:
    static constexpr size_t kPlaces = 3;
    bool closesUp = false;  // when one stays behind, those after him move up
    Rows<HeroData> team{kPlaces};
    Event<> changed;

    void offer(const Rows<HeroData>& heroes, const std::vector<int>& away = {});  // nobody is chosen yet
    bool isAnybody() const;
    void toggle(const Shared<HeroData>& hero);  // no fourth one
    DESCRIBED

private:
    void draw();
    Rows<HeroData> heroes;
    std::vector<int> away;
};

class ErrandPlaces : public Component {
public:
    static constexpr const char* kHere = "Idle";
    bool onlyShows = false;  // there is nobody to be added
    Event<int> pressed;
    void show(const Rows<HeroData>& team, const std::string& state = kHere);  // of their animators
    void Press(int place) { pressed(place); }
    DESCRIBED

private:
    std::vector<ObjectRef> Places;
    std::vector<std::string> shown;
};

class ErrandSight : public Component {
public:
    Ref<ErrandPlaces> Team;
    Ref<Label> Time;
    void join(Ref<ErrandHeroes> heroes);  // who stands there goes back to them when he is pressed
    void show(const std::string& view, const std::string& title, const std::string& text);
    DESCRIBED

private:
    ObjectRef Views;  // content/templates/dispatch/Views.xml
    Ref<Label> Title, Text;
};
