/*
 * Labels the guild's place: signs over two houses, the guild's crest, and a name over each figure
 * passed to addName. Everything hangs on its target through a Follow component set up by hangOver.
 * In each late frame the name lines are moved apart where they would overlap; only their offsets
 * change, while the tags stay on their figures.
 */
#include "game/guild/union_chat_panel.h"

#include <algorithm>

#include "engine/base/lists.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "game/core/panel_name.h"
#include "game/guild/union_hall.h"
#include "game/guild/union_panel.h"

DESCRIBE_TYPE(HallCrests, fields(Crests))
DESCRIBE_TYPE(UnionChatPanel, fields(Names, UnionName, TaskSign, ShopSign), calls(BtnOfChat))

static void hangOver(ObjectRef widget, ObjectRef thing, Vec3 place) {
    auto follower = widget->getOrAdd<Follow>();
    follower->target = thing;
    follower->place = place;
    // Puts the widget in place at once instead of leaving that to a later frame.
    follower->settle();
}

void HallCrests::hang() {
    auto hall = UnionRoleManager::Instance();
    const UnionInof& guild = *UnionPanelManager::MyUnion;
    for (size_t i = 0; i < Crests.size(); i++) {
        // Without a hall or a guild id the crests are hidden and the rest is skipped. Otherwise
        // the hall needs at least as many crest places as there are images here, or at() throws.
        Crests[i]->object()->setActive(hall && guild.id);
        if (!hall || !guild.id) continue;
        hangOver(Crests[i]->object(), hall->crests.at(i), {});
        Crests[i]->sprite = UnionPanelManager::crest(guild.icon);
    }
}

void UnionChatPanel::_OnPanelShown() {
    constexpr Vec3 kOnRoof{0, 7.4f, 1};
    // Comes first because the signs need the hall's objects and HallCrests::hang looks the hall up
    // through Instance().
    auto hall = UnionRoleManager::Enter();
    hangOver(TaskSign, hall->object()->below("Kejita"), kOnRoof);
    hangOver(ShopSign, hall->object()->below("shangcheng"), kOnRoof);
    object()->below<HallCrests>()->hang();
    hall->CreatUnionMembers();
}

void UnionChatPanel::addName(ObjectRef who, const std::string& name) {
    constexpr float kAbove = .35f;
    ObjectRef tag = copyOf(UnionName, {.parent = Names, .name = "Name_" + who->name()});
    // The copy may still be hidden here, so the search includes hidden objects; it is shown only
    // after its text and place are set.
    tag->below<Label>(Hidden::With)->text = name;
    auto figure = who->below<Figure>();
    // A figure 1.8 high has its name at 2.15. Without a Figure the height counts as 0.
    hangOver(tag, who, {0, (figure ? figure->height() : 0) + kAbove, 0});
    tag->show();
}
void UnionChatPanel::forgetNames() {
    // UnionName lies among the names but is the pattern that addName copies, so it must survive.
    for (ObjectRef tag : Names->children())
        if (tag != UnionName) tag->destroyNow();
}

// Who stand close together have their names one above the other: the lowest first, each where it has room.
void UnionChatPanel::onLateFrame() {
    constexpr float kRises = .15f;  // of the way that is left, in each frame
    std::vector<ObjectRef> lines = mapped(Names->children(), [](ObjectRef tag) { return tag->child("Line"); });
    // Measured at the tag, not at the line, so the offset set below doesn't feed back into the
    // next frame's sorting.
    auto foot = [](ObjectRef line) { return line->parent()->worldPosition().xy(); };
    std::ranges::sort(lines, {}, [&](ObjectRef line) { return foot(line).y; });
    std::vector<Box2> taken;
    for (ObjectRef line : lines) {
        if (!line->active()) continue;
        const Vec2 at = foot(line), half{line->size().x / 2, line->size().y};
        Box2 own{{at.x - half.x, at.y}, {at.x + half.x, at.y + half.y}};
        // Each overlap lifts the box onto the other one. With lines .3 high at 1.0 and 1.1, the
        // second goes to 1.3. Edges that only touch don't count as overlapping.
        for (const Box2& other : taken)
            if (own.low.x < other.high.x && other.low.x < own.high.x && own.low.y < other.high.y &&
                other.low.y < own.high.y)
                own = {{own.low.x, other.high.y}, {own.high.x, other.high.y + half.y}};
        taken.push_back(own);
        // Kept sorted from below, so a box lifted off one neighbour is then tested against those
        // above it.
        std::ranges::sort(taken, {}, [](const Box2& one) { return one.low.y; });
        // Moves 15% of the remaining way: for a needed rise of .2 the first frame gives .03. The
        // line glides instead of jumping, and sinks again when there is room.
        line->setOffset({0, mix(line->offset().y, own.low.y - at.y, kRises)});
    }
}

void UnionChatPanel::BtnOfChat() { ShowPanel(PanelName::Chat_Window); }
