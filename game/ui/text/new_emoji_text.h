#pragma once
// A text with small pictures in its lines. It may hold tags:
//     <t=1,5>             the picture "Emoji/Currency/5"
//     <t=2,3>             a moving one, the template "Emoji/Face/Face_3"
//     <t=3,2>             a button with the picture "Emoji/Button/2"
//     <t=4,words,ff0000>  coloured words that can be pressed
// A tag that makes no sense, or whose picture doesn't exist, shows as plain text.
#include <optional>

#include "engine/screen/widget.h"
#include "game/ui/text/object_pool.h"

ENUM(TagType, icon = 1, emoji, button, hyperlink)

struct TagData {
    TagType Type{};
    int Id = 0;
    std::string PopulateText;  // what stands in the text instead of the tag
    int Length = 0;            // of that, in characters
    int startIndex = 0;        // of its first character
    bool Valid = false;        // it has a place in the last layout
    Vec2 StartPosition;        // the lower left corner of its picture, from that of the text
    float Width = 0, Height = 0;
    std::vector<Box2> boundList;  // of a link: where it is on each line
    Box2 place() const { return {StartPosition, StartPosition + Vec2{Width, Height}}; }
};

// What stands over a text and moves or can be pressed. It is made from a template and used again by other texts.
struct CacheItem {
    std::string Template;
    ObjectRef Go;
};

class NewEmojiText : public Label {
public:
    static constexpr float ICON_SCALE = 1.5f, EMOJI_SCALE = 1.5f, BUTTON_SCALE = 2;

    std::string Parse(const std::string& text) const;  // fills `tags`, and gives what is laid out
    const std::vector<TagData>& tags() const { return tagList; }
    void onCreated() override;
    void onLateFrame() override;
    void onDestroyed() override;
    const std::string& shownText() const override;

    // The pictures that players can write with
    static std::string iconTag(int number);
    static bool hasIcon(int number);
    static Sprite icon(int number);
    static const std::vector<int>& icons();
    DESCRIBED

protected:
    void onLaidOut(TextLayout& layout) const override;

private:
    using Items = ListPool<Shared<CacheItem>>;
    void CreateTag();
    ObjectRef take(const std::string& name, Items::List& before, Box2 place);
    void takeButton(const std::string& name, Items::List& before, Box2 place, const std::string& line);

    mutable std::vector<TagData> tagList;
    mutable std::string lastText, populated;
    mutable float lastSize = -1;
    mutable bool dirty = false;  // what stands over the text has to find its place anew
    mutable Vec2 placedFor{-1, -1};
    Items::List shown;  // none while there is nothing of that kind
};
