/*
 * Turns tags into markup that the label can lay out, then fits pictures, buttons and links to the
 * room they got. shownText has Parse fill tagList when the text or the letter size changes;
 * onLaidOut gives each tag its place and sets `dirty`; the next onLateFrame lets CreateTag put
 * objects over the text. Icons are drawn by the text's own quads and need no object. The objects
 * come from pools, one for each template name, that all these texts share.
 */
#include "game/ui/text/new_emoji_text.h"

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "game/core/mdebug.h"

DESCRIBE_TYPE(NewEmojiText)

constexpr int kMostIcons = 200;       // numbers from 1 on
constexpr size_t kLongestLink = 200;  // bytes between "<t=" and ">"

std::string NewEmojiText::iconTag(int number) { return fillIn("<t={0},{1}>", int(TagType::icon), number); }

static std::string pictureOf(TagType type, int number) {
    return fillIn(type == TagType::button ? "Emoji/Button/{0}" : "Emoji/Currency/{0}", number);
}

bool NewEmojiText::hasIcon(int number) {
    return number > 0 && number <= kMostIcons && hasSprite(pictureOf(TagType::icon, number));
}

Sprite NewEmojiText::icon(int number) { return findSprite(pictureOf(TagType::icon, number)); }

const std::vector<int>& NewEmojiText::icons() {
    // The pictures are looked for at the first call, and the list is kept for the whole run.
    static const std::vector<int> all = [] {
        std::vector<int> found;
        for (int number = 1; number <= kMostIcons; number++)
            if (hasIcon(number)) found.push_back(number);
        return found;
    }();
    return all;
}

// ---- From tags to what is laid out --------------------------------------------------------------------------------

static bool isColour(std::string_view digits) {
    return (digits.size() == 6 || digits.size() == 8) &&
           digits.find_first_not_of("0123456789abcdefABCDEF") == digits.npos;
}

static bool exists(TagType type, int number) {
    // Also refuses the -1 that readTagData uses where there is no readable number.
    if (number < 0 || number > 99999) return false;
    if (type == TagType::emoji) return hasTemplate(fillIn("Emoji/Face/Face_{0}", number));
    return hasSprite(pictureOf(type, number));
}

// "1,5", the inside of a tag
static std::optional<TagData> readTagData(std::string_view parameters, float size) {
    const std::vector<std::string> parts = split(parameters, ",");
    TagData tag;
    // The fallback 0 is no TagType, so such a tag is refused below.
    tag.Type = TagType(readInt(parts[0], 0));
    if (tag.Type == TagType::hyperlink) {
        if (parts.size() != 3 || parts[1].empty() || !isColour(parts[2])) return {};
        // "4,words,ff0000" becomes "<color=#ff0000>words</color>": the colour comes last in the
        // tag but first in the markup.
        tag.PopulateText = fillIn("<color=#{1}>{0}</color>", parts[1], parts[2]);
    } else {
        if (parts.size() != 2 || !enumInfo(tag.Type).find(int(tag.Type))) return {};
        tag.Id = readInt(parts[1], -1);
        if (!exists(tag.Type, tag.Id)) return {};
        const bool isButton = tag.Type == TagType::button;
        const float wide = isButton                     ? NewEmojiText::BUTTON_SCALE
                           : tag.Type == TagType::emoji ? NewEmojiText::EMOJI_SCALE
                                                        : NewEmojiText::ICON_SCALE;
        tag.PopulateText = fillIn(isButton ? "<quad Size={0}, Width={1}>" : "<quad Size={0} Width={1}>", size, wide);
    }
    // The markup counts too, 28 characters in the example above, because the quads are numbered
    // over all that is laid out.
    tag.Length = int(characterCount(tag.PopulateText));
    return tag;
}

std::string NewEmojiText::Parse(const std::string& text) const {
    constexpr std::string_view kBegin = "<t=";
    tagList.clear();
    std::string out;
    size_t done = 0, length = 0;
    for (size_t at = text.find(kBegin); at != text.npos; at = text.find(kBegin, at + 1)) {
        const size_t first = at + kBegin.size(), end = text.find('>', first);
        // Without an end for this tag there is none for a later one either.
        if (end == text.npos) break;
        // The search goes on one character further, not behind the ">", so a good tag inside the
        // long stretch is still found. A tag that makes no sense is passed over in the same way
        // and stays in the text, as `done` doesn't move.
        if (end - first > kLongestLink) continue;
        std::optional<TagData> tag = readTagData(std::string_view(text).substr(first, end - first), letters);
        if (!tag) continue;
        const std::string before = text.substr(done, at - done);
        out += before + tag->PopulateText;
        // `at` and `done` count bytes, `length` counts characters of the result: in "é<t=1,5>" the
        // tag is at byte 2, but its startIndex is 1.
        length += characterCount(before);
        tag->startIndex = int(length);
        length += tag->Length;
        done = end + 1;
        at = end;
        tagList.push_back(std::move(*tag));
    }
    // `done` is 0 only if no tag was replaced.
    return done ? out + text.substr(done) : text;
}

const std::string& NewEmojiText::shownText() const {
    if (text != lastText || letters != lastSize) {
        populated = Parse(text);
        lastText = text;
        lastSize = letters;
        // No text has this size, so onLateFrame lays the new words out even if the size of the
        // text stayed the same.
        placedFor = {-1, -1};
    }
    return populated;
}

// ---- Pictures -----------------------------------------------------------------------------------------------------

// A link is pressed wherever it stands: one rectangle a line.
static std::vector<Box2> boundsOf(const TagData& link, const TextLayout& layout) {
    std::vector<Box2> bounds;
    for (int i = link.startIndex; i < link.startIndex + link.Length; i++) {
        const TextQuad& quad = layout.quads[i];
        if (quad.empty()) continue;
        // A quad whose top is under the rectangle so far starts the next line; others widen the
        // rectangle.
        if (bounds.empty() || quad.box.high.y < bounds.back().low.y) {
            bounds.push_back(quad.box);
            continue;
        }
        Box2& line = bounds.back();
        line.low = {std::min(line.low.x, quad.box.low.x), std::min(line.low.y, quad.box.low.y)};
        line.high = {std::max(line.high.x, quad.box.high.x), std::max(line.high.y, quad.box.high.y)};
    }
    return bounds;
}

void NewEmojiText::onLaidOut(TextLayout& layout) const {
    constexpr float kLower = 2;  // letters hang low in their boxes
    for (TagData& tag : tagList) {
        if (tag.Type == TagType::hyperlink) {
            tag.boundList = boundsOf(tag, layout);
            tag.Valid = !tag.boundList.empty();
            continue;
        }
        TextQuad& quad = layout.quads[tag.startIndex];
        tag.Valid = !quad.empty();
        if (!tag.Valid) continue;
        tag.Width = quad.box.size().x;  // less than was asked for where the text had to shrink
        tag.Height = tag.Type == TagType::button ? quad.size : tag.Width;
        // Centres the picture on the height of the letters, then lowers it by 2. An icon 30 wide
        // beside letters of size 20 starts (30 - 20) / 2 + 2 = 7 under the quad's lower edge.
        tag.StartPosition = quad.box.low - Vec2{0, (tag.Height - quad.size) / 2 + kLower};
        // For emoji and buttons the quad only keeps the room free; CreateTag puts an object there.
        if (tag.Type != TagType::icon) continue;
        quad.picture = findSprite(pictureOf(tag.Type, tag.Id));
        quad.box = tag.place();
    }
    // Objects aren't touched during layout, which may run while drawing; onLateFrame sees the flag
    // and does it.
    dirty = true;
}

// ---- What stands over the text ------------------------------------------------------------------------------------

constexpr const char* kOverText = "overText";  // their tag
static Global<std::map<std::string, ObjectPool<CacheItem>>> itemPools;
static Global<ObjectRef> parkedItems;

// A map leaves its elements where they are, so a reference to one pool stays good when others are
// added.
static ObjectPool<CacheItem>& poolOf(const std::string& name) {
    if (auto there = itemPools->find(name); there != itemPools->end()) return there->second;
    auto get = [name](CacheItem& item) {
        if (item.Go) return;  // else it is new, or its last text took it along when it was destroyed
        item = {name, makeFrom(name, {.hidden = true})};
        // By this tag onCreated knows the copies it has to remove.
        item.Go->tag = kOverText;
        item.Go->setFloats(true);
    };
    // A parked object has to leave its text, or it would be destroyed along with it. An item
    // without an object goes back as it is, and the next Get makes it a new one.
    auto release = [](CacheItem& item) {
        if (!item.Go) return;
        if (!parkedItems.get()) {
            parkedItems = Object::makeHidden("EmojiTextPool");
            parkedItems->surviveScenes();
        }
        item.Go->setParent(parkedItems);
    };
    return itemPools->emplace(name, ObjectPool<CacheItem>(get, release)).first->second;
}

// One that this text has shown before stays, so that what moves goes on moving.
ObjectRef NewEmojiText::take(const std::string& name, Items::List& before, Box2 place) {
    Shared<CacheItem> item;
    // Template and living object both have to fit. The item is taken out of `before`, so what is
    // left there at the end is what no tag wanted.
    auto same = std::ranges::find_if(*before, [&](const auto& old) { return old->Template == name && old->Go; });
    if (same != before->end()) {
        item = *same;
        before->erase(same);
    } else {
        item = poolOf(name).Get();
        item->Go->setParent(object());
    }
    shown->push_back(item);
    ObjectRef go = item->Go;
    // Anchors and pivot are in the lower left corner because place() measures from there.
    go->setAnchors({0, 0}, {0, 0});
    go->setPivot({0, 0});
    go->setOffset(place.low);
    go->setGrow(place.size());
    go->show();
    return go;
}

void NewEmojiText::takeButton(const std::string& name, Items::List& before, Box2 place, const std::string& line) {
    // The button may have served another tag or text; its former action has to give way to this
    // one.
    take(name, before, place)->get<Button>()->click.only([line] { MDebug::LogError(line); });
}

void NewEmojiText::CreateTag() {
    // `before` holds what has been shown so far, and `shown` starts as a fresh list that take
    // fills. On the first call both are empty.
    Items::List before = shown ? shown : Items::Get();
    shown = Items::Get();
    for (const TagData& tag : tagList) {
        if (!tag.Valid) continue;
        if (tag.Type == TagType::emoji) take(fillIn("Emoji/Face/Face_{0}", tag.Id), before, tag.place());
        if (tag.Type == TagType::button) {
            takeButton("Emoji/Prefab/Button", before, tag.place(), fillIn("OnClick:{0}", tag.Id));
            // The last item in `shown` is the button that takeButton has just added.
            shown->back()->Go->below<Image>()->show(pictureOf(tag.Type, tag.Id));
        }
        // Only links have rectangles here, so for other tags this does nothing. A link over two
        // lines gets two buttons with the same action.
        for (Box2 line : tag.boundList)
            takeButton("Emoji/Prefab/DummyImage", before, line, "OnHyperlinkClick:" + tag.PopulateText);
    }
    // The items go back before their list does, since releasing the list clears it.
    for (auto& item : *before) poolOf(item->Template).Release(item);
    Items::Release(before);
    // With no list, onLateFrame can return early for a text that has only icons or no tags.
    if (shown->empty()) Items::Release(std::exchange(shown, {}));
}

void NewEmojiText::onCreated() {  // a copy of a text has copies of what stood over it
    for (ObjectRef child : object()->children())
        if (child->tag == kOverText) child->destroyNow();
}

void NewEmojiText::onLateFrame() {
    shownText();  // a new one may have other tags
    auto isIcon = [](const TagData& tag) { return tag.Type == TagType::icon; };
    // While there is still a list it goes on, even if the new text has only icons: CreateTag has
    // to give the old objects back.
    if (!shown && std::ranges::all_of(tagList, isIcon)) return;
    const Vec2 size = object()->size();
    if (std::exchange(placedFor, size) != size) layout(size);  // it may not have been drawn yet
    // Comes after layout, which may have set the flag and moved the tags just now.
    if (std::exchange(dirty, false)) CreateTag();
}

void NewEmojiText::onDestroyed() {
    // Only the list goes back to its pool; the objects are children of this text and go with it.
    if (shown) Items::Release(shown);
}
