#pragma once
// Tabs with a page each, from templates of their own. A page is made when its tab is chosen for the first time, and
// kept; each time it is chosen it is shown anew.
//     <TabPages name="Shelves" pages="shop/Summon,shop/Packs"><SideTab text="召唤"/><SideTab text="礼包"/></TabPages>
//     Shelves->choose(1), Shelves->markDot(0, true);
#include "engine/screen/controls.h"

class TabPages : public Component {
public:
    std::vector<std::string> pages;
    Event<int> chosen;

    // For pages that aren't always the same ones: tabs of this element; that of shop/Packs is called PacksTab
    void clear();
    ObjectRef add(const std::string& page, const std::string& tabElement);

    void choose(int tab);
    int current() const { return tab; }  // -1: none yet
    void offer(int tab, bool isOffered);
    void markDot(int tab, bool on);
    void onCreated() override;
    void onDisabled() override;
    DESCRIBED

private:
    void prepare(int tab);
    void show(int tab);
    Ref<Toggle> toggle(int tab);
    ObjectRef Tabs, Holder;
    std::vector<ObjectRef> made;
    int tab = -1;
};
