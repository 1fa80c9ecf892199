// Pictures of what is authored for the world, for those who author it:
//
//     gallery characters|figures|helmets|backs|weapons PICTURE.png [names]    side by side, named in the log
//     gallery effect PICTURE.png name [seconds]
//     gallery sprites PICTURE.png names                                       on all tiles, as large as in a bag and in a price
//     gallery scenes PICTURE.png names                                        large, and as small as in a list
//     gallery fight|portraits|panels PICTURE.png
//     gallery bench                                                           what drawing costs
#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <fstream>

#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "engine/core/animator.h"
#include "engine/core/frame.h"
#include "engine/render/png.h"
#include "engine/render/screen_painter.h"
#include "engine/render/window.h"
#include "engine/render/world_renderer.h"
#include "engine/screen/paint.h"
#include "engine/screen/sprites.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "engine/world/particles.h"
#include "engine/world/still.h"
#include "engine/world/strokes.h"

static double now() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
static double work() {
    rusage used;
    getrusage(RUSAGE_SELF, &used);
    return used.ru_utime.tv_sec * 1e3 + used.ru_utime.tv_usec * 1e-3 + used.ru_stime.tv_sec * 1e3 + used.ru_stime.tv_usec * 1e-3;
}
static double memory() {  // resident, in MB
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return double(resident) * 4096 / 1e6;
}

static FigureLook look(const char* figure, const char* colours, const char* helmet = "", const char* back = "", const char* weapon = "") {
    FigureLook l{figure, helmet, back, weapon};
    l.paint(colours);
    return l;
}
static Ref<Figure> stand(const FigureLook& l, Vec3 at, float turn) {
    ObjectRef o = Object::make("figure");
    auto figure = o->add<Figure>();
    figure->wear(l);
    if (l.figure == "hero") o->add<Animator>()->use("hero");
    o->setPosition(at), o->setAngles({0, turn, 0});
    return figure;
}
static Ref<Camera> look(Vec3 from, Vec3 at, float fieldOfView = 50) {
    ObjectRef o = Object::make("camera");
    o->setPosition(from), o->lookAt(at);
    auto camera = o->add<Camera>();
    camera->fieldOfView = fieldOfView;
    return camera;
}
static void floor(const char* material = "arena") {
    ObjectRef o = Object::make("floor");
    o->setScale({160, 1, 160});
    auto block = o->add<Block>();
    block->form = Form::Plane, block->materials = {findMaterial(material)}, block->shadow = false;
}

// ---- Scenes -------------------------------------------------------------------------------------------------------

static void lineUp(const std::vector<FigureLook>& looks, float turn) {  // on shelves, without perspective
    float widest = 1.2f, highest = 1.5f;
    for (auto& l : looks) {
        auto model = figureModel(l);
        Vec3 size = model->around().size();
        widest = std::max(widest, std::min(size.x, 3.f)), highest = std::max(highest, size.y);
    }
    widest += .3f, highest += .35f;
    int count = int(looks.size()), across = 1;
    while (across * widest * 9 < (count + across - 1) / across * highest * 16) across++;
    int rows = (count + across - 1) / across;
    for (int i = 0; i < count; i++)
        stand(looks[i], {(i % across - (across - 1) / 2.f) * widest, (rows - 1 - i / across) * highest, 0}, turn);
    float height = std::max(rows * highest, across * widest * 9 / 16);
    auto camera = look({0, rows * highest / 2 + height * .12f - .1f, -20}, {0, rows * highest / 2 - .2f, 0});
    camera->flatHeight = height * 1.02f;
    camera->backdrop = Backdrop::Colour, camera->background = {.62f, .78f, .97f, 1};
}

static void fight() {
    floor();
    look({0, 7.2f, -8.4f}, {0, .8f, 0}, 50);
    stand(look("hero", "teal,white,orange", "antenna", "pack"), {-2.8f, 0, -1}, 40);
    stand(look("hero", "navy,sky,gold", "fin", "cape", "blade"), {-.6f, 0, -.2f}, 70);
    stand(look("beetle", "moss,sand,rock"), {1.4f, 0, .2f}, -110);
    stand(look("beetle", "moss,sand,rock"), {2.3f, 0, -1}, -100);
    stand(look("drone", "plum,coral,rock"), {.2f, 0, 2}, 180);
    stand(look("drone", "plum,coral,rock"), {2.6f, 0, 2}, 180);
    stand(look("golem", "rock,navy,rock"), {4, 0, 3}, 200);
}

// The game's tables have them, and this tool doesn't know the game.
static void meetHeroes() {
    XmlDocument heroes = XmlDocument::load(contentPath("tables/Hero.xml"));
    for (XmlNode hero : heroes.root()) {
        FigureLook l{hero.attribute("figure", "hero"), hero.attribute("helmet"), hero.attribute("back"), hero.attribute("weapon")};
        l.paint(hero.attribute("colours"));
        addCharacter(hero.attribute("RoleModel"), l);
    }
}

static void showScenes(Window& window, const std::vector<std::string>& names) {
    constexpr float kGap = 8, kHigh = 260, kSmall = .34f;
    ScreenPainter painter;
    Paint paint;
    paint.begin(window.size());
    paint.box({{}, window.size()}, BoxStyle(Colour{.97f, .98f, 1, 1}));
    Vec2 at{kGap, window.size().y - kGap};
    for (const std::string& name : names) {
        const Sprite sprite = findSprite(name);
        const Vec2 large = sprite.size() * std::min(kHigh / sprite.size().y, 2.f), small = large * kSmall;
        if (at.x + large.x + small.x + kGap > window.size().x) at = {kGap, at.y - kHigh - kGap};
        const double start = now();
        paint.image(sprite, {at - Vec2{0, large.y}, at + Vec2{large.x, 0}});
        std::printf("%s %.1f ms\n", name.c_str(), now() - start);
        at.x += large.x + kGap / 2;
        paint.image(sprite, {at - Vec2{0, small.y}, at + Vec2{small.x, 0}});
        at.x += small.x + kGap;
    }
    paint.finish();
    painter.draw(paint);
}

static void showSprites(Window& window, const std::vector<std::string>& names) {
    constexpr float kLarge = 92, kSmall = 48, kGap = 6, kWide = kLarge + kSmall * 3 + kGap * 4 + 10, kHigh = kLarge + 12;
    const int across = int(window.size().x / kWide);
    ScreenPainter painter;
    Paint paint;
    paint.begin(window.size());
    paint.box({{}, window.size()}, BoxStyle(Colour{.97f, .98f, 1, 1}));
    double start = now();
    for (int i = 0; i < int(names.size()); i++) {
        const Sprite sprite = findSprite(names[i]);
        const Vec2 corner{8 + float(i % across) * kWide, window.size().y - 8 - float(i / across + 1) * kHigh};
        auto tile = [&](int quality, Vec2 at, float side, float margin) {
            const Box2 box{corner + at, corner + at + Vec2{side, side}};
            paint.image(findSprite("quality" + std::to_string(quality)), box);
            paint.image(sprite, {box.low + Vec2{margin, margin}, box.high - Vec2{margin, margin}});
        };
        tile(1 + i % 6, {}, kLarge, 11);
        for (int q = 0; q < 6; q++)
            tile(q + 1, {kLarge + kGap + float(q % 3) * (kSmall + 3), float(1 - q / 3) * (kSmall - 4)}, kSmall - 6, 4);
    }
    std::printf("%zu sprites drawn in %.1f ms\n", names.size(), now() - start);
    paint.finish();
    painter.draw(paint);
}

static int measure(Window& window, WorldRenderer& renderer, const char* name, int frames) {
    std::vector<double> times;
    double worked = 0;
    Picture picture;
    for (int i = 0; i < frames + 20; i++) {
        if (i == 20) worked = work();
        double start = now();
        stepFrame();
        forEach<Figure>([](Figure& f) { f.object()->setRotation(f.object()->rotation() * Quat::about(Vec3::up(), 3)); });
        showWorld(picture);
        renderer.beginFrame();
        renderer.draw(picture);
        window.swap();
        if (i >= 20) times.push_back(now() - start);
    }
    worked = (work() - worked) / frames;
    std::sort(times.begin(), times.end());
    std::printf("%-40s %5.1f ms a frame, best tenth %5.1f; work of all cores %5.1f ms; %.0f MB\n", name, times[frames / 2],
                times[frames / 10], worked, memory());
    restartWorld();
    return 0;
}

static int bench(Window& window, WorldRenderer& renderer) {
    for (int i = 0; i < 20; i++) stand(look("dummy", "silver,crimson,steel"), {(i % 10 - 4.5f) * 1.8f, 0, (i / 10) * 2.2f}, 180);
    look({0, 9, -14}, {0, 0, 0}), floor();
    measure(window, renderer, "20 figures of 6 parts, shadows", 200);
    const char* weapons[] = {"blade", "hammer", "staff", "bow"};
    for (int i = 0; i < 8; i++) stand(look("hero", "navy,sky,gold", "fin", "cape", weapons[i % 4]), {(i - 3.5f) * 1.3f, 0, 0}, 180);
    look({0, 2.6f, -8}, {0, 1.2f, 0}), floor();
    measure(window, renderer, "8 heroes of 25 parts, shadows", 200);
    fight();
    measure(window, renderer, "a fight", 200);
    fight();
    Camera::main()->blur = .5f;
    measure(window, renderer, "a fight, blurred", 200);
    double start = now();
    for (int i = 0; i < 50; i++)
        renderer.still(headStill(look("hero", i % 2 ? "navy,sky,gold" : "teal,white,orange", "fin")), 128, 128);
    std::printf("50 portraits of 128 pixels: %.0f ms\n", now() - start);
    start = now();
    for (int i = 0; i < 50; i++) renderer.still(thingStill(look(i % 2 ? "chip" : "chest", "white,sky,gold")), 192, 192);
    std::printf("50 things of 192 pixels: %.0f ms\n", now() - start);
    return 0;
}

int main(int count, char** words) {
    double start = now();
    std::string what = count > 1 ? words[1] : "", file = count > 2 ? words[2] : "gallery.png";
    std::vector<std::string> names(words + std::min(count, 3), words + count);
    const bool isPage = what == "sprites" || what == "scenes";
    Window window({.width = isPage ? 1920 : 1280, .height = isPage ? 1080 : 720});
    WorldRenderer renderer(window);
    std::printf("ready after %.0f ms\n", now() - start);
    if (what == "bench") return bench(window, renderer);
    drawStill = [&](const Picture& still, int width, int height) { return renderer.still(still, width, height); };
    meetHeroes();
    if (isPage) {
        what == "sprites" ? showSprites(window, names) : showScenes(window, names);
        writePng(file, window.picture());
        return 0;
    }

    float seconds = .3f;
    std::vector<FigureLook> looks;
    auto chosen = [&](std::vector<std::string> all) { return names.empty() ? all : names; };
    if (what == "characters") {
        for (auto& name : chosen(characterNames())) looks.push_back(character(name)), std::printf("%s ", name.c_str());
    } else if (what == "figures") {
        for (auto& name : chosen(shapeNames("figure"))) looks.push_back(look(name.c_str(), "violet,sand,orange")), std::printf("%s ", name.c_str());
    } else if (what == "helmets" || what == "backs" || what == "weapons") {
        std::string kind = what.substr(0, what.size() - 1);
        const char* colours[] = {"teal,white,orange", "navy,sky,gold", "coral,white,navy", "plum,lime,dark", "white,teal,coral"};
        for (auto& name : chosen(shapeNames(kind))) {
            FigureLook l = look("hero", colours[looks.size() % 5]);
            (kind == "helmet" ? l.helmet : kind == "back" ? l.back : l.weapon) = name;
            looks.push_back(l), std::printf("%s ", name.c_str());
        }
    } else if (what == "effect" && !names.empty()) {
        if (names.size() > 1) seconds = std::stof(names[1]);
        floor();
        stand(look("hero", "navy,sky,gold", "fin", "cape", "blade"), {-1.2f, 0, 0}, 140);
        look({0, 3.2f, -5.5f}, {0, .9f, 0});
        ObjectRef o = Object::make("effect");
        o->setPosition({.6f, 0, 0});
        o->add<Particles>()->effect = names[0];
        o->get<Particles>()->restart();
    } else {
        fight();
    }
    std::printf("\n");
    if (!looks.empty()) lineUp(looks, what == "backs" ? 30 : 155);
    for (float t = 0; t < seconds; t += 1 / 60.f) stepFrame();

    Picture picture;
    showWorld(picture);
    renderer.beginFrame();
    renderer.draw(picture, true);
    writePng(file, window.picture());
    std::printf("%.0f ms in all, %.0f MB\n", now() - start, memory());
}
