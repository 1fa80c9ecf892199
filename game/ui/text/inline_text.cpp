/*
 * Lets the parser put room for pictures into the text, then lays the pictures over that room.
 * shownText parses again when the text or the letter size has changed, onLaidOut places the
 * pictures in the finished layout, and draw asks for a new layout when the manager's frame has
 * moved on.
 */
#include "game/ui/text/inline_text.h"

DESCRIBE_TYPE(InlineText)

Ref<InlineManager> InlineText::Manager() const {
    if (!manager) manager = object()->above<InlineManager>();
    return manager;
}

void InlineText::onEnabled() {
    auto canvas = object()->above<Canvas>();
    if (!Manager() && canvas) manager = canvas->object()->add<InlineManager>();
}

const std::string& InlineText::shownText() const {
    if (!active()) return text;
    if (text != lastText || letters != lastLetters) {
        content = ParserTransmit::mIns().DoParse(*this, text);
        lastText = text;
        lastLetters = letters;
    }
    return content.text;
}

void InlineText::onLaidOut(TextLayout& layout) const {
    moves = false;
    auto atlases = Manager();
    if (!active() || !atlases) return;
    const Box2 rectangle{{}, object()->size()};
    shownFrame = atlases->frame();
    for (SpriteTagInfo& picture : content.pictures) {
        const SpriteInfoGroup* group = atlases->FindSpriteGroup(picture.Tag);
        TextQuad& first = layout.quads[picture.first];
        Box2 room = first.box;
        for (int i = picture.first; i < picture.first + picture.count; i++) {
            TextQuad& quad = layout.quads[i];
            quad.character = 0;
            // Only letters on the first one's line widen the room.
            if (quad.box.low.y == room.low.y) room.high.x = quad.box.high.x;  // else it stands on the next line
        }
        // Left out are pictures whose first letter has no quad, whose tag is unknown, or whose
        // room sticks out of the text. Past this check `group` isn't null.
        picture.ignore = first.empty() || !group || !rectangle.contains(room.low) || !rectangle.contains(room.high);
        if (picture.ignore) continue;
        const int frames = int(group->spritegroups.size());
        const Vec2 half{picture.Size / 2, picture.Size / 2};
        // With 2 pictures, frame 7 shows the one at index 1.
        first.picture = group->spritegroups[shownFrame % frames];
        first.box = {room.middle() - half, room.middle() + half};
        moves |= frames > 1;
    }
}

void InlineText::draw(Paint& paint, Box2 box, const Look& look) {
    // `moves` is set only if a placed picture has several frames, so a text with still ones isn't
    // arranged again for the animation's sake.
    if (auto atlases = Manager(); moves && atlases && shownFrame != atlases->frame()) arrangeAnew();
    Label::draw(paint, box, look);
}
