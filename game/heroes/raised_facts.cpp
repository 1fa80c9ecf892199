#include "game/heroes/raised_facts.h"

#include "game/heroes/role_data_manager.h"
#include "game/ui/text_format.h"

HeroData withStars(const HeroData& hero, int stars) {
    HeroData other = hero;
    other.Quality = stars;
    RoleDataManager::refreshAttributes(other);
    return other;
}

std::vector<GrownNumber> showRaised(const std::vector<ObjectRef>& rows, const HeroData& was, const HeroData& is) {
    static constexpr std::array kShown{
        &FightAttribute::HP,           &FightAttribute::Attack, &FightAttribute::PhysicsDefense,
        &FightAttribute::MagicDefense, &FightAttribute::Dodge,  &FightAttribute::CritChance};
    std::vector<GrownNumber> numbers;
    for (size_t i = 0; i < rows.size(); i++) {
        const int from = int(was.*kShown.at(i)), to = int(is.*kShown.at(i));
        auto value = rows[i]->child("Value")->get<Label>();
        rows[i]->child("Was")->get<Label>()->text = withCommas(from);
        value->text = withCommas(to);
        if (to > from) numbers.push_back({value, double(from), double(to)});
    }
    return numbers;
}
