/*
 * Replays the last painted triangles of a closed object for a moment, ever paler and scaled
 * towards a given size. fadeAway() only notes the objects in a shared list; the next
 * LeavingPictures cuts their triangles out of the last frame, before begin() sets that frame
 * aside. Then paintBelow(), called with rising orders, puts the pictures between the panels.
 */
#include "engine/screen/leaving.h"

#include <algorithm>
#include <unordered_set>

#include "engine/core/clock.h"
#include "engine/core/global.h"
#include "engine/screen/atlas.h"
#include "engine/screen/screen.h"

constexpr double kFading = .14;  // seconds

namespace {
struct Leaving {
    // Only addresses to compare, never followed.
    std::unordered_set<const void*> objects;  // until they have been cut out of the last frame
    float toSize;
    double since;
    int order = 0, atlas = 0;
    Painted picture;
};
}
static Global<std::vector<Leaving>> leaving;

static void collect(const Object& object, std::unordered_set<const void*>& into) {
    into.insert(&object);
    for (const Object* child : object.rawChildren()) collect(*child, into);
}

void fadeAway(ObjectRef closed, float toSize) {
    std::erase_if(*leaving, [](const Leaving& l) { return Clock::real() - l.since > kFading; });
    Leaving& one = leaving->emplace_back(Leaving{.toSize = toSize, .since = Clock::real()});
    collect(*closed, one.objects);
}

static void cutOut(const Painted& last, Leaving& one) {
    constexpr uint32_t kNone = ~0u;
    static std::vector<uint32_t> places;
    places.assign(last.vertices.size(), kNone);
    Painted& picture = one.picture;
    const PaintedBatch* open = nullptr;
    // Parts and batches both run in the order of their indices, so one walk forward through the
    // batches serves all parts.
    auto batch = last.batches.begin();
    for (size_t i = 0; i < last.parts.size(); i++) {
        const PaintedPart& part = last.parts[i];
        if (!one.objects.contains(part.by)) continue;
        if (picture.indices.empty()) one.order = part.order;
        const size_t end = i + 1 < last.parts.size() ? last.parts[i + 1].firstIndex : last.indices.size();
        for (size_t at = part.firstIndex; at < end; at++) {
            while (at >= batch->firstIndex + batch->indexCount) ++batch;
            // The chosen indices lie side by side in the picture, so it needs a new batch only
            // where the source batch changes.
            if (open != &*batch) {
                open = &*batch;
                picture.batches.push_back(*batch);
                picture.batches.back().firstIndex = uint32_t(picture.indices.size());
                picture.batches.back().indexCount = 0;
            }
            uint32_t& place = places[last.indices[at]];
            if (place == kNone) {
                place = uint32_t(picture.vertices.size());
                picture.vertices.push_back(last.vertices[last.indices[at]]);
            }
            picture.indices.push_back(place);
            picture.batches.back().indexCount++;
        }
    }
    one.objects.clear();
    // Noted before begin() can start the atlas again, as the picture is of use only while the
    // generation stays the same.
    one.atlas = Atlas::shared().generation();
}

LeavingPictures::LeavingPictures(Paint& paint) : paint(paint) {
    for (Leaving& one : *leaving)
        if (!one.objects.empty()) cutOut(paint.painted(), one);
    paint.begin(Screen::size(), Screen::pixelsPerPoint());
    std::erase_if(*leaving, [](const Leaving& one) {
        return Clock::real() - one.since > kFading || one.picture.indices.empty() ||
               one.atlas != Atlas::shared().generation();
    });
    std::ranges::stable_sort(*leaving, {}, &Leaving::order);
}

void LeavingPictures::paintBelow(int order) {
    for (; next < leaving->size() && leaving.get()[next].order < order; next++) {
        const Leaving& one = leaving.get()[next];
        // After .07 of the .14 seconds and with a toSize of .8, the picture has half its strength
        // and .9 of its size.
        const float done = float((Clock::real() - one.since) / kFading);
        // It belongs to no object, so cutOut() won't take it for part of something closed later.
        paint.beginPart(nullptr, one.order);
        paint.repeat(one.picture, 1 - done, mix(1.f, one.toSize, done));
    }
}
