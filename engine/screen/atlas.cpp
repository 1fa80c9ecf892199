#include "engine/screen/atlas.h"

#include <stb/stb_rect_pack.h>

#include <cstring>
#include <new>

#include "engine/base/helpers.h"
#include "engine/base/math.h"

struct Atlas::Packer {
    stbrp_context context;
    std::vector<stbrp_node> nodes{size_t(kSide)};
    Packer() { stbrp_init_target(&context, kSide, kSide, nodes.data(), int(nodes.size())); }
};

Atlas::Atlas() { addPage(); }
Atlas::~Atlas() = default;

Atlas& Atlas::shared() {
    static Atlas atlas;
    return atlas;
}

void Atlas::addPage() {
    // Memory that the system hands out clear: to clear it here would take as long as all that is drawn in some frames
    itsPages.emplace_back().pixels.reset(static_cast<uint32_t*>(std::calloc(size_t(kSide) * kSide, sizeof(uint32_t))));
    if (!itsPages.back().pixels) throw std::bad_alloc();
    packer = std::make_unique<Packer>();
    if (itsPages.size() == 1) {  // white() lies in the middle of a white block: filtering finds nothing else
        const AtlasPlace block = findRoom(3, 3);
        open(block).fill(block, std::vector<uint32_t>(9, ~0u).data());
    }
}

AtlasPlace Atlas::findRoom(int width, int height) {
    if (width <= 0 || height <= 0 || width > kLargest || height > kLargest) return {};
    stbrp_rect rect{0, width + 2, height + 2, 0, 0, 0};
    if (!stbrp_pack_rects(&packer->context, &rect, 1)) {
        addPage();
        stbrp_pack_rects(&packer->context, &rect, 1);
    }
    return {uint16_t(rect.x + 1), uint16_t(rect.y + 1), uint16_t(width), uint16_t(height),
            uint8_t(itsPages.size() - 1)};
}

Atlas::Rows Atlas::open(AtlasPlace place) {
    Page& page = itsPages[place.page];
    if (!page.pixels) {
        auto& patch = patches.emplace_back(Patch{place, std::vector<uint32_t>(size_t(place.width) * place.height)});
        return {patch.pixels.data(), place.width};
    }
    page.changedFrom = std::min(page.changedFrom, place.y - 1);  // with the clear pixels
    page.changedTo = std::max(page.changedTo, place.y + place.height + 1);
    return {&page.pixels[size_t(place.y) * kSide + place.x], kSide};
}

void Atlas::Rows::fill(AtlasPlace place, const uint32_t* pixels) const {
    for (size_t row = 0; row < place.height; row++)
        std::memcpy(first + row * stride, pixels + row * place.width, place.width * sizeof *pixels);
}

AtlasPlace Atlas::add(int width, int height, Drawing draw) {
    const AtlasPlace place = findRoom(width, height);
    if (place.width) replace(place, std::move(draw));
    return place;
}
void Atlas::replace(AtlasPlace place, Drawing draw) {
    Helpers::add([place, rows = open(place), draw = std::move(draw)] { rows.fill(place, draw().data()); });
}

bool Atlas::isTooLarge(float pixelsPerPoint) {
    constexpr float kFewest = kMostPages / 2.f;
    itsRoom = int(clamp(kFewest * pixelsPerPoint * pixelsPerPoint, kFewest, kMostPages));
    return int(itsPages.size()) > itsRoom;
}

void Atlas::startAgain() {
    // Somebody else gives the memory back: that takes as long as some frames have.
    Helpers::add([old = std::make_shared<std::vector<Page>>(std::move(itsPages))] {}, true);
    itsPages.clear();
    patches.clear();
    itsGeneration++;
    addPage();
}

void Atlas::giveAway() {
    patches.clear();
    for (size_t i = 0; i + 1 < itsPages.size(); i++) itsPages[i].pixels.reset();
}
