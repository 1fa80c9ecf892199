#pragma once
// A screen, and the tab that it opens on, for whoever leads there later:
//     const ScreenTab packs = tabOf<WShopManager>(WShopManager::Packs);
//     ShowPanel(packs.choose());
enum class PanelName : int;

struct ScreenTab {
    PanelName screen{};
    int tab = 0;
    void (*onShow)(int tab) = nullptr;  // none: it has no tabs

    PanelName choose() const {
        if (onShow) onShow(tab);
        return screen;
    }
};

template <class Screen, class Tab>
ScreenTab tabOf(Tab tab) {
    return {Screen::kPanel, int(tab), [](int tab) { Screen::OnShow(Tab(tab)); }};
}
