/*
 * Lets the player choose up to three heroes and shows them standing in a scene. ErrandHeroes holds
 * the choice: offer empties it, toggle changes it, and both raise changed so that a page can
 * redraw. ErrandPlaces draws the team it is handed, and ErrandSight turns a press on a place into
 * a toggle of the hero there.
 */
#include "game/hometown/errand_heroes.h"

#include "engine/base/lists.h"
#include "engine/core/animator.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"

DESCRIBE_TYPE(ErrandHeroes, fields(closesUp))
DESCRIBE_TYPE(ErrandPlaces, fields(onlyShows, Places), calls(Press))
DESCRIBE_TYPE(ErrandSight, fields(Team, Time, Views, Title, Text))

Rows<HeroData> strongestFirst() {
    auto heroes = RoleDataManager::Instance()->ScreenRole(AttributeEnum::RoleIsOwn);
    // Level decides before quality: level 30 with quality 2 comes before level 29 with quality 5.
    // Equals keep their order.
    std::ranges::stable_sort(heroes, std::greater(), [](auto& hero) { return std::pair(hero->Level, hero->Quality); });
    return heroes;
}

void ErrandHeroes::offer(const Rows<HeroData>& offered, const std::vector<int>& busy) {
    heroes = offered;
    away = busy;
    // The team keeps its three entries, and null marks a free one.
    team.assign(kPlaces, nullptr);
    draw();
    changed();
}

void ErrandHeroes::draw() {
    show(heroes,
         [this](int i, MultiHeroCell& cell) {
             auto& hero = heroes[size_t(i)];
             cell.SetHero(*hero, contains(away, hero->heroID()));
             cell.SetSelect(contains(team, hero));
         },
         {this, [this](int i) { toggle(heroes.at(size_t(i))); }});
}

bool ErrandHeroes::isAnybody() const {
    return std::ranges::any_of(team, [](auto& hero) { return bool(hero); });
}

void ErrandHeroes::toggle(const Shared<HeroData>& hero) {
    // A press on an empty place hands in null, which the search below would take for a chosen
    // hero.
    if (!hero || contains(away, hero->heroID())) return;
    if (auto place = std::ranges::find(team, hero); place != team.end()) {
        *place = nullptr;
        // Without B, the team A, B, C is A, null, C; the rotation makes it A, C, null.
        if (closesUp) std::rotate(place, place + 1, team.end());
    } else if (auto free = std::ranges::find(team, nullptr); free != team.end()) *free = hero;
    else return;
    refresh();
    changed();
}

void ErrandPlaces::show(const Rows<HeroData>& team, const std::string& state) {
    shown.resize(Places.size());
    for (size_t i = 0; i < Places.size(); i++) {
        const auto hero = i < team.size() ? team[i] : nullptr;
        Places[i]->below("Free")->setActive(!hero && !onlyShows && state == kHere);
        ObjectRef model = Places[i]->below("Model");
        model->setActive(bool(hero));
        if (!hero) continue;
        // The model is set up again only when it differs from the last one here. An emptied place
        // keeps that name, so the same hero coming back is merely switched on.
        if (std::exchange(shown[i], hero->RoleModel) != hero->RoleModel) HeroStage::stand(model, *hero);
        // A state already playing is left alone, or each redraw would start it over.
        if (auto animator = model->below<Animator>(); animator && animator->state() != state) animator->play(state);
    }
}

void ErrandSight::join(Ref<ErrandHeroes> heroes) {
    Team->pressed.add(this, [heroes](int place) { heroes->toggle(heroes->team.at(size_t(place))); });
}

void ErrandSight::show(const std::string& view, const std::string& title, const std::string& text) {
    for (auto& each : Views->children()) each->setActive(each->name() == view);
    Title->text = title;
    Text->text = text;
}
