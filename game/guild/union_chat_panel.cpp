#include "game/guild/union_chat_panel.h"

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
    follower->settle();
}

void HallCrests::hang() {
    auto hall = UnionRoleManager::Instance();
    const UnionInof& guild = *UnionPanelManager::MyUnion;
    for (size_t i = 0; i < Crests.size(); i++) {
        Crests[i]->object()->setActive(hall && guild.id);
        if (!hall || !guild.id) continue;
        hangOver(Crests[i]->object(), hall->crests.at(i), {});
        Crests[i]->sprite = UnionPanelManager::crest(guild.icon);
    }
}

void UnionChatPanel::_OnPanelShown() {
    constexpr Vec3 kOnRoof{0, 7.4f, 1};
    auto hall = UnionRoleManager::Enter();
    hangOver(TaskSign, hall->object()->below("Kejita"), kOnRoof);
    hangOver(ShopSign, hall->object()->below("shangcheng"), kOnRoof);
    object()->below<HallCrests>()->hang();
    hall->CreatUnionMembers();
}

void UnionChatPanel::addName(ObjectRef who, const std::string& name) {
    constexpr float kAbove = .35f;
    ObjectRef tag = copyOf(UnionName, {.parent = Names, .name = "Name_" + who->name()});
    tag->below<Label>(Hidden::With)->text = name;
    auto figure = who->below<Figure>();
    hangOver(tag, who, {0, (figure ? figure->height() : 0) + kAbove, 0});
    tag->show();
}
void UnionChatPanel::forgetNames() {
    for (ObjectRef tag : Names->children())
        if (tag != UnionName) tag->destroyNow();
}

void UnionChatPanel::BtnOfChat() { ShowPanel(PanelName::Chat_Window); }
