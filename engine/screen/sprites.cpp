#include "engine/screen/sprites.h"

#include <filesystem>
#include <set>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "engine/core/describe.h"
#include "engine/screen/glyphs.h"
#include "engine/screen/pixels.h"
#include "engine/screen/signs.h"
#include "engine/screen/sprite_data.h"
#include "engine/world/still.h"

static std::unordered_map<std::string, std::unique_ptr<SpriteData>>& sprites() {
    static std::unordered_map<std::string, std::unique_ptr<SpriteData>> all;
    return all;
}

const std::string& Sprite::name() const {
    static const std::string none;
    return data ? data->name : none;
}
Vec2 Sprite::size() const { return data ? data->size : Vec2{}; }
bool Sprite::isPortrait() const { return data && data->isWhole; }

// ---- Authored ones ------------------------------------------------------------------------------------------------

static char32_t markCharacter(std::string_view text) {
    std::u32string characters = toCharacters(text);
    if (characters.empty()) throw std::invalid_argument("a character expected");
    char32_t mark = characters.size() > 1 && characters[1] == 0xFE0F ? asEmoji(characters[0]) : characters[0];
    if (!hasGlyph(mark)) throw std::invalid_argument("no font has this character");
    return mark;
}

static std::shared_ptr<const Sign> findSign(std::string_view name) {
    auto found = sprites().find(lowerCase(name));
    return found != sprites().end() && found->second->marks.size() == 1 ? found->second->marks[0].sign : nullptr;
}
static void setMark(SpriteMark& mark, std::string_view value) {
    mark.sign = findSign(value);
    if (mark.sign) return;
    if (value.size() > 1 && std::isalpha(value[0])) throw std::invalid_argument("no such sign stands above");
    mark.character = markCharacter(value);
}

static bool isOfBox(std::string_view key) {
    constexpr std::string_view kAll[] = {"colour", "top",          "bottom", "radius",
                                         "border", "borderColour", "edge",   "edgeColour"};
    return std::ranges::find(kAll, key) != std::end(kAll);
}
static void readBox(BoxStyle& box, std::string_view key, std::string_view value) {
    if (key == "colour") {
        parseValue(value, box.top);
        box.bottom = box.top;
    }
    if (key == "top") parseValue(value, box.top);
    if (key == "bottom") parseValue(value, box.bottom);
    if (key == "radius") box.radius = parseFloat(value);
    if (key == "border") box.border = parseFloat(value);
    if (key == "borderColour") parseValue(value, box.borderColour);
    if (key == "edge") box.edge = parseFloat(value);
    if (key == "edgeColour") parseValue(value, box.edgeColour);
}

static void readAttribute(SpriteData& sprite, std::string_view key, std::string_view value) {
    SpriteMark& mark = sprite.marks.front();
    constexpr std::string_view kOfStill[] = {"thing", "helmet", "back", "weapon", "emblem", "colours", "scene"};
    if (key == "name" || std::ranges::find(kOfStill, key) != std::end(kOfStill)) return;
    if (key == "size") return parseValue(value, sprite.size);
    if (isOfBox(key)) return readBox(sprite.tile ? *sprite.tile : sprite.tile.emplace(), key, value);

    if (key == "mark") return setMark(mark, value);
    if (key == "markSize") return void(mark.size = parseFloat(value));
    if (key == "markAt") return parseValue(value, mark.middle);
    if (key == "turn") return void(mark.turn = parseFloat(value));
    if (key == "mirrored") return void(mark.mirrored = parseBool(value));
    if (key == "tint") return parseValue(value, mark.tint);

    if (key == "badge")
        return setMark(sprite.marks.emplace_back(SpriteMark{.size = .44f, .middle = {.77f, .23f}, .rimmed = true}),
                       value);
    if (key == "badgeAt") {
        if (sprite.marks.size() < 2) throw std::invalid_argument("it has no badge");
        return parseValue(value, sprite.marks.back().middle);
    }
    throw std::invalid_argument("unknown attribute");
}

// thing="chip" colours="sky,white,navy" is a figure on the tile, scene="hill 0 -2 -4; chiyan" a picture that fills it.
static void readStill(SpriteData& sprite, XmlNode node) {
    std::function<Picture()> still;
    Vec2 size{1, 1};
    if (auto scene = node.find("scene")) {
        still = [things = *scene, size = sprite.size] { return sceneStill(things, size.x / size.y); };
        size = sprite.size / std::min(sprite.size.x, sprite.size.y);
        sprite.isWhole = true;
        sprite.marks[0].size = 1.01f;  // rounded sizes leave no gap at the edge
    } else if (auto thing = node.find("thing")) {
        FigureLook look{*thing, node.attribute("helmet"), node.attribute("back"), node.attribute("weapon")};
        look.emblem = node.attribute("emblem");
        try {
            look.paint(node.attribute("colours"));
            checkLook(look);
        } catch (const AuthoringError& error) { node.fail(error.what()); }
        still = [look] { return thingStill(look); };
    } else return;
    if (sprite.marks[0].character) node.fail("it has a mark or a thing, not both");
    sprite.draw = [still, size, name = sprite.name](int side) {
        try {
            if (drawStill) return drawStill(still(), int(size.x * side), int(size.y * side));
        } catch (const AuthoringError& error) { logError("sprite '" + name + "': " + error.what()); }
        return Pixels();
    };
}

static void readShapeAttribute(SpriteShape& shape, std::string_view key, std::string_view value) {
    if (key == "at") return parseValue(value, shape.at);
    if (key == "size") return parseValue(value, shape.size);
    if (!isOfBox(key)) throw std::invalid_argument("unknown attribute");
    readBox(shape.style, key, value);
}

static void readAttributes(XmlNode node, auto&& read) {
    for (auto [key, value] : node.attributes()) try {
            read(std::string_view(key), std::string_view(value));
        } catch (const std::invalid_argument& error) {
            node.fail(std::string(key) + "=\"" + value + "\": " + error.what());
        }
}

// <Sprite name="lamp"><Box at="8 0" size="48 20" colour="navy" radius="6"/>...</Sprite>
static std::unique_ptr<SpriteData> readSprite(XmlNode node) {
    auto sprite = std::make_unique<SpriteData>();
    sprite->name = node.attribute("name");
    if (sprite->name.empty()) node.fail("a sprite needs a name");
    sprite->marks.emplace_back();  // what stands in the middle, if it gets a character
    if (auto tile = node.find("tile")) {
        auto found = sprites().find(lowerCase(*tile));
        if (found == sprites().end() || !(found->second->tile || found->second->shapes.size()))
            node.fail("no tile '" + *tile + "' stands above");
        sprite->tile = found->second->tile;
        sprite->shapes = found->second->shapes;
        sprite->size = found->second->size;
        sprite->marks[0].size = .66f;
    }
    readAttributes(node, [&](auto key, auto value) {
        if (key != "tile") readAttribute(*sprite, key, value);
    });
    for (XmlNode part : node)
        readAttributes(part, [&, &shape = sprite->shapes.emplace_back()](auto key, auto value) {
            readShapeAttribute(shape, key, value);
        });
    readStill(*sprite, node);
    if (!sprite->draw)
        std::erase_if(sprite->marks, [](const SpriteMark& mark) { return !mark.character && !mark.sign; });
    return sprite;
}

static std::unique_ptr<SpriteData> readSign(XmlNode node) {
    auto sprite = std::make_unique<SpriteData>();
    auto sign = std::make_shared<Sign>();
    readAttributes(node, [&](std::string_view key, std::string_view value) {
        if (key == "name") sprite->name = value;
        else if (key == "paths") sign->paths = parseSign(value);
        else if (key == "soft") sign->soft = parseSign(value);
        else if (key == "cut") sign->cut = parseSign(value);
        else if (key == "tint") parseValue(value, sign->tint);
        else if (key != "turn") throw std::invalid_argument("unknown attribute");
    });
    if (sprite->name.empty()) node.fail("a sign needs a name");
    sign->turn(parseFloat(node.attribute("turn", "0")));
    sprite->marks.push_back({.sign = std::move(sign)});
    return sprite;
}

void loadSprites(const std::string& file) {
    XmlDocument document = XmlDocument::load(file);
    const bool mayHaveEmoji = parseBool(document.root().attribute("emoji", "false"));
    for (XmlNode node : document.root()) try {
            auto sprite = node.name() == std::string_view("Sign") ? readSign(node) : readSprite(node);
            for (const SpriteMark& mark : sprite->marks)
                if (isEmoji(mark.character) && !mayHaveEmoji)
                    node.fail("emoji are for what players write: it needs a sign or a thing");
            auto [at, isNew] = sprites().try_emplace(lowerCase(sprite->name));
            if (!isNew) node.fail("there is a sprite '" + sprite->name + "' already");
            at->second = std::move(sprite);
        } catch (const AuthoringError& error) { logError(error.what()); }
}

static void loadAll() {
    std::set<std::string> files;  // in the order of their names: later ones may use the tiles of earlier ones
    std::error_code error;
    for (auto& entry : std::filesystem::directory_iterator(contentPath("sprites"), error))
        if (entry.path().extension() == ".xml") files.insert(entry.path());
    if (files.empty()) logError("no sprites in " + contentPath("sprites"));
    for (auto& file : files) try {
            loadSprites(file);
        } catch (const AuthoringError& error) { logError(error.what()); }
}

// ---- Finding ------------------------------------------------------------------------------------------------------

static const SpriteData* find(std::string_view name) {
    static bool loaded = false;
    if (!loaded) {
        loaded = true;
        loadAll();
    }
    std::string key = lowerCase(name);
    if (auto found = sprites().find(key); found != sprites().end()) return found->second.get();
    const size_t colon = key.find(':');
    if (colon == key.npos) return nullptr;
    auto tile = sprites().find(key.substr(0, colon));
    auto sign = findSign(key.substr(colon + 1));
    if (!sign || tile == sprites().end() || !tile->second->tile) return nullptr;
    auto sprite = std::make_unique<SpriteData>();
    sprite->name = name;
    sprite->tile = tile->second->tile;
    sprite->size = tile->second->size;
    sprite->marks.push_back({.sign = std::move(sign), .size = .62f});
    return (sprites()[key] = std::move(sprite)).get();
}

Sprite findSprite(std::string_view name) {
    if (name.empty()) return {};
    const SpriteData* found = find(name);
    static std::set<std::string, std::less<>> missed;
    if (!found && missed.emplace(name).second) logWarning("there is no sprite '" + std::string(name) + "'");
    return Sprite(found);
}

bool hasSprite(std::string_view name) { return !name.empty() && find(name); }

void parseValue(std::string_view text, Sprite& sprite) {
    sprite = Sprite(text.empty() ? nullptr : find(text));
    if (!sprite && !text.empty()) throw std::invalid_argument("there is no such sprite");
}
std::string printValue(const Sprite& sprite) { return sprite.name(); }

void SpriteData::take(const Pixels& pixels) const {
    width = pixels.width;
    height = pixels.height;
    picture.clear();
    picture.reserve(size_t(width) * height);
    for (size_t i = 0; i < size_t(width) * height; i++) {
        const uint8_t* p = &pixels.rgba[i * 4];
        picture.push_back(packed({p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, p[3] / 255.f}));
    }
}

static SpriteData& replaced(std::string_view name, Vec2 size) {
    auto& sprite = sprites()[lowerCase(name)];
    if (!sprite) sprite = std::make_unique<SpriteData>();
    else Helpers::finish();  // who may just be reading it
    sprite->name = name;
    sprite->size = size;
    sprite->tile.reset();
    sprite->shapes.clear();
    sprite->marks.clear();
    sprite->picture.clear();
    sprite->draw = nullptr;
    sprite->isWhole = true;
    for (auto& made : sprite->made) made.old = true;
    return *sprite;
}

Sprite addSprite(std::string_view name, const Pixels& pixels, float pixelsPerPoint) {
    if (pixels.width <= 0 || pixels.height <= 0 || pixels.rgba.size() < size_t(pixels.width) * pixels.height * 4)
        return {};
    SpriteData& sprite = replaced(name, Vec2{float(pixels.width), float(pixels.height)} / pixelsPerPoint);
    sprite.take(pixels);
    return Sprite(&sprite);
}

Sprite addSprite(std::string_view name, Vec2 size, std::function<Pixels()> draw) {
    SpriteData& sprite = replaced(name, size);
    sprite.draw = [draw = std::move(draw)](int) { return draw(); };
    return Sprite(&sprite);
}
