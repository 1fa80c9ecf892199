#include "game/stages/guide_places.h"

#include <algorithm>

#include "engine/screen/screen.h"

static constexpr Vec2 kFinger{68, 68};

static float hidden(const std::vector<KeptFree>& kept, Box2 below) {
    float sum = 0;
    for (auto& [box, worth] : kept) {
        const float wide = std::min(box.high.x, below.high.x) - std::max(box.low.x, below.low.x);
        const float high = std::min(box.high.y, below.high.y) - std::max(box.low.y, below.low.y);
        if (wide > 0 && high > 0) sum += wide * high * worth;
    }
    return sum;
}

static Vec2 onScreen(Vec2 middle, Vec2 size) {
    constexpr Vec2 kEdge{14, 14};
    const Vec2 most = Screen::size() * .5f - kEdge - size * .5f;
    return {clamp(middle.x, -most.x, most.x), clamp(middle.y, -most.y, most.y)};
}

GuidePlaces placesBeside(Box2 thing, Vec2 words, const std::vector<KeptFree>& kept) {
    constexpr struct {
        Vec2 way;
        float turn;
    } kSides[]{{{0, -1}, 0}, {{0, 1}, 180}, {{-1, 0}, -90}, {{1, 0}, 90}};
    GuidePlaces best;
    float least = -1;
    auto consider = [&](GuidePlaces places) {
        places.words = onScreen(places.words, words);
        const Box2 finger = boxAround(onScreen(places.finger, kFinger), kFinger), text = boxAround(places.words, words);
        const float hides = hidden(kept, finger) + hidden(kept, text) + hidden({{finger, 3}}, text);
        if (least >= 0 && hides >= least) return;
        least = hides;
        best = places;
    };
    for (auto& [way, turn] : kSides) {
        const Vec2 edge = thing.middle() + way * (thing.size() * .5f), finger = edge + way * (kFinger * .5f);
        consider({finger, edge + way * (kFinger + words * .5f), way, turn});
        const Vec2 aside = Vec2{way.y, way.x} * ((kFinger + words) * .5f);  // where there is no room beyond the finger
        consider({finger, finger + aside, way, turn});
        consider({finger, finger - aside, way, turn});
    }
    return best;
}

Vec2 placeToSkip(Vec2 size, const std::vector<KeptFree>& kept) {
    constexpr float kBesideTitles = -208, kFar = 4000;
    const Vec2 places[]{{kBesideTitles, kFar}, {0, kFar}, {-kFar, -kFar}, {kFar, -kFar}, {0, -kFar}, {kFar, kFar}};
    return onScreen(*std::ranges::min_element(
                        places, {}, [&](Vec2 place) { return hidden(kept, boxAround(onScreen(place, size), size)); }),
                    size);
}
