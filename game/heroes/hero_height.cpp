/*
 * Turns level and experience into one number, such as 12.5 for half of level 12, so that a glide
 * can run across levels. `begin` sets the limits that `heightOf` and `show` rely on and has to
 * come first.
 */
#include "game/heroes/hero_height.h"

#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/heroes/hero_data.h"

DESCRIBE_TYPE(HeroHeight, fields(Reached, Percent, HeightBar, Last))

float HeroHeight::heightOf(int level, int exp) const {
    // The last level has no next one, so the table isn't asked.
    if (level >= lastLevel) return float(level);
    const int need = DataManager::Instance()->RoleLevelUpExp.at(level);
    // Stays below 1, so that 500 of 500 still shows the old level.
    return float(level) + (need > 0 ? std::min(float(exp) / float(need), .999f) : 0);
}

void HeroHeight::begin(const HeroData& hero) {
    // A glide still running would write over the new hero.
    stopTweens(this);
    firstLevel = hero.Level;
    lastLevel = hero.MaxLevel();
    show(heightOf(hero.Level, hero.RoleExp));
}

void HeroHeight::show(float to) {
    height = to;
    const int level = std::min(int(height), lastLevel);
    const float part = level < lastLevel ? height - float(level) : 1;
    Reached->text = fillIn("{0}/{1}", level, lastLevel);
    Reached->colour = level > firstLevel ? Colour{.118f, .62f, .416f, 1} : Colour{.114f, .169f, .353f, 1};
    HeightBar->amount = part;
    Percent->text = fixedText(part * 100, 2) + "%";
    Last->setActive(level >= lastLevel);
}

void HeroHeight::glideTo(int level, int exp) {
    constexpr float kALevel = .05f, kAtLeast = .2f, kAtMost = .8f;
    const float goal = heightOf(level, exp);
    if (goal == height) return;
    // Ten levels take .5 seconds; one is raised to .2, thirty are cut to .8.
    tweenValue<float>(
        this, "height", [this] { return height; }, [this](float to) { show(to); }, goal,
        std::clamp(std::abs(goal - height) * kALevel, kAtLeast, kAtMost))
        .unscaled();
}
