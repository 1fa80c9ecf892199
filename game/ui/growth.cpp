#include "game/ui/growth.h"

#include "engine/core/animator.h"
#include "engine/world/figure.h"
#include "engine/world/particles.h"
#include "game/ui/audio_manager.h"
#include "game/ui/text_format.h"

static std::string textOf(const GrownNumber& number, double value) {
    return (number.shown ? number.shown(float(value)) : withCommas(std::lround(value))) + number.unit;
}
static std::string green(const std::string& text) { return "<color=#1E9E6A>" + text + "</color>"; }

// Green while it counts.
static void countUp(const GrownNumber& number) {
    constexpr float kSeconds = .7f;
    const std::string gain = number.keepsGain ? green("  +" + textOf(number, number.to - number.from)) : "";
    startTween(
        number.label, "grown", kSeconds, [] {},
        [number, gain](float done) {
            const std::string text = textOf(number, std::lerp(number.from, number.to, double(done)));
            number.label->text = (done < 1 ? green(text) : text) + gain;
        });
    number.label->object()->setScale(1.35f);
    scaleTo(number.label->object(), {1, 1, 1}, kSeconds).ease(Ease::OutBack);
}

static void spreadLight(ObjectRef who) {
    constexpr float kSmallest = 100, kSeconds = 1.5f;
    ObjectRef place = Object::make("GrowthLight", who);
    place->giveRect();
    place->setScale(std::max(who->size().y, kSmallest) / 2);
    ObjectRef light = Object::makeHidden("Light", place);
    light->add<Particles>()->effect = "growth";
    light->show();
    place->destroyAfter(kSeconds);
}

void celebrateGrowth(ObjectRef who, const std::vector<GrownNumber>& numbers) {
    AudioManager::Instance()->PlayButton("upgrade");
    if (auto animator = who->below<Animator>(); animator && animator->get<Figure>()) {
        flashOver(animator->get<Figure>(), Colour{1, 1, 1, .9f}, .5f);
        animator->play("Jump");
    } else {
        who->setScale(1.25f);
        scaleTo(who, {1, 1, 1}, .5f).ease(Ease::OutBack);
    }
    spreadLight(who);
    for (const GrownNumber& number : numbers) countUp(number);
}
