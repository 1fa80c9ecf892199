#pragma once
// Letters, icons and soft shadows share a few large pages, so that a whole screen is drawn with one texture.
// Pages are added as they are needed. They live in plain memory until the renderer has taken them: it uploads the rows
// that changed, and keeps pages that are full.
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <memory>
#include <vector>

struct AtlasPlace {
    uint16_t x = 0, y = 0, width = 0, height = 0;  // without the clear pixel around each picture
    uint8_t page = 0;
};

class Atlas {
public:
    static constexpr int kSide = 1024, kLargest = kSide - 2;  // pixels; the largest picture
    static constexpr int kMostPages = 12;  // on large screens; half of them are enough for one of 1280 x 720

    static Atlas& shared();
    // Rows from the top; red, green, blue and alpha in the order of bytes, premultiplied. Another processor draws them,
    // until Helpers::finish().
    using Drawing = std::function<std::vector<uint32_t>()>;
    AtlasPlace add(int width, int height, Drawing draw);
    void replace(AtlasPlace place, Drawing draw);         // of the same size
    AtlasPlace white() const { return {2, 2, 1, 1, 0}; }  // for shapes without a picture

    // When it has grown too large it starts again, empty. Only between two frames: all places are void then.
    bool isTooLarge(float pixelsPerPoint);
    void startAgain();
    int room() const { return itsRoom; }              // for how many pages there is, before it does
    int generation() const { return itsGeneration; }  // a place from an older one is void

    struct Page {
        struct Release {
            void operator()(uint32_t* pixels) const { std::free(pixels); }
        };
        std::unique_ptr<uint32_t[], Release> pixels;  // none once the renderer alone keeps it
        int changedFrom = kSide, changedTo = 0;       // rows that wait for the renderer
    };
    std::vector<Page>& pages() { return itsPages; }
    void giveAway();  // the renderer has taken everything

    struct Patch {
        AtlasPlace place;
        std::vector<uint32_t> pixels;
    };
    std::vector<Patch> patches;  // on pages that were given away; they wait for the renderer, too

private:
    Atlas();
    ~Atlas();
    void addPage();
    AtlasPlace findRoom(int width, int height);
    struct Rows {
        uint32_t* first;
        size_t stride;
        void fill(AtlasPlace place, const uint32_t* pixels) const;
    };
    Rows open(AtlasPlace place);  // to be filled before the renderer comes
    struct Packer;
    std::vector<Page> itsPages;
    std::unique_ptr<Packer> packer;  // of the newest page
    int itsGeneration = 0, itsRoom = kMostPages / 2;
};
