// Every page and each of its tabs, as who has everything sees them.
#include "engine/core/template.h"
#include "engine/screen/scroll.h"
#include "game/ui/m_button.h"
#include "game/ui/tips_window.h"
#include "tests/game/full_save.h"
#include "tests/game/page_fixture.h"

// Gathers faults instead of stopping at the first, so one run tells of all the pages it opens.
// Buttons aren't really pressed: it is worked out what a press at a point would reach. Tabs are
// the exception, as they have to be switched.
struct EveryButton : PageTest {
    std::set<std::string> faults;  // each once

    static std::string pathOf(ObjectRef thing) {
        std::string path = thing->name();
        while ((thing = thing->parent())) path = thing->name() + "/" + path;
        return path;
    }
    static bool hearsPress(Button& button) {
        // The sound hangs on press too and mustn't pass for something that answers. Toggles and
        // drop-downs count without a listener.
        const size_t sounds = button.get<PressSound>() ? 1 : 0;
        return button.click.size() || !button.click.authored.empty() || button.press.size() > sounds ||
               !button.press.authored.empty() || dynamic_cast<Toggle*>(&button) || dynamic_cast<DropDown*>(&button);
    }
    // Windows of a page's own, and what says that something is done
    static bool isMeantToCover(ObjectRef thing) {
        // Asked of the thing and then of whatever holds it: a widget can say itself that it
        // covers, and one that stops presses counts if it is at least as wide as the screen.
        for (; thing; thing = thing->parent())
            for (auto& part : thing->components())
                if (auto widget = part.as<Widget>())
                    if (widget->coversPress() || (widget->stopsPress() && thing->size().x >= Screen::size().x))
                        return true;
        return false;
    }
    void press(ObjectRef button, Vec2 point) {
        // What lies on top may be a mere label on the button, so the nearest holder with a Touch
        // is taken as what the press reaches.
        ObjectRef top = widgetAt(point), hit = top;
        while (hit && !hit->get<Touch>()) hit = hit->parent();
        if (hit == button) {
            if (!hearsPress(*button->get<Button>())) faults.insert(pathOf(button) + " hears no press");
        } else if (top && !isMeantToCover(top)) faults.insert(pathOf(button) + " lies under " + pathOf(top));
    }
    void pressAllOf(ObjectRef panel) {
        std::vector<std::pair<ObjectRef, Vec2>> presses;
        walkScreen([&](Object& o, const Look& look, Box2 box) {
            auto button = o.hasRect() ? o.get<Button>() : Ref<Button>();
            if (!button || !button->enabled() || !button->on || look.clickThrough || look.alpha < .5f) return;
            // Ends empty for a button outside the panel, which is then neither blamed nor pressed.
            ObjectRef above = &o;
            while (above && above != panel) above = above->parent();
            const Box2 screen{{}, Screen::size()};
            if (above && !o.above<ScrollArea>() && !screen.contains(look.at * box.middle()))
                faults.insert(pathOf(&o) + " lies beyond the screen");
            // Two points at half height: in a box from 100 to 300 they lie at 150 and 200. Points
            // that are clipped away or outside the screen are dropped.
            for (float across : {.25f, .5f}) {
                Vec2 point = look.at * Vec2{mix(box.low.x, box.high.x, across), box.middle().y};
                if (above && look.clip.contains(point) && screen.contains(point)) presses.emplace_back(&o, point);
            }
        });
        for (auto& [button, point] : presses) press(button, point);
    }
    // Without what comes unasked
    void leaveOnly(PanelName id) {
        TipsWindow::Instance()->closeAll();
        // Goes over a copy, so that hiding a panel can't upset the loop if it changes the map.
        for (auto& [other, panel] : std::vector(ui()->Panel.begin(), ui()->Panel.end()))
            if (other != id && other != MainPanel) ui()->HidePanel(other);
    }
};

TEST_F(EveryButton, HearsPressesAndLiesUnderNothing) {
    giveEverything(40);
    auto wearer = FightTeam::Instance()->ToPlayRole[0];
    for (auto& row : DataManager::Instance()->Equipments) {
        if (row->Quality < 6) continue;
        // Parts count from 1, places from 0. Of several fitting rows for one part, the last stays
        // on.
        auto& worn = wearer->Equipments.at(size_t(row->Part - 1));
        worn = EquipmentDataManager::CreateEquipment(row->ID, 1, false);
        worn->belongTo = wearer->heroID();
        while (worn->Level < EquipmentData::kTopLevel - 1)  // where it says the most
            EquipmentDataManager::Instance()->EquipmentLevleUp(worn, true);
    }
    ui()->OpenPanel(MainPanel);
    for (PanelName id : enumValues<PanelName>()) {
        if (!hasTemplate(enumName(id)) || id == Cover || id == FightPanel) continue;
        leaveOnly(MainPanel);
        ui()->OpenPanel(MainPanel);
        ui()->OpenPanel(id);
        game.wait(.6f);
        leaveOnly(id);
        game.frames(2);
        ObjectRef panel = ui()->Panel.contains(id) ? ui()->Panel[id] : ObjectRef();
        if (!panel || !panel->active()) continue;
        pressAllOf(panel);
        // A tab that is on was already seen by the call before the loop. Switching to one tab may
        // take away or hide others, hence the tests for an empty reference and for being active.
        for (auto& tab : panel->allBelow<Toggle>()) {
            if (!tab || !tab->active() || tab->isOn()) continue;
            tab->onClick();
            game.wait(.6f);
            leaveOnly(id);
            game.frames(2);
            pressAllOf(panel);
        }
    }
    // Comparing with an empty set prints the faults themselves when it fails.
    EXPECT_EQ(faults, std::set<std::string>());
}
