/*
 * Keeps the tab elements under Tabs, the template names in `pages` and the objects in `made` in
 * step by index; a slot in `made` is null until its tab is first chosen. Choosing switches a
 * toggle on, and its handler calls show, which hides the pages, shows or builds the wanted one
 * under Holder and then fires `chosen`.
 */
#include "game/ui/tab_pages.h"

#include "engine/core/template.h"

DESCRIBE_TYPE(TabPages, fields(pages, Tabs, Holder, chosen))

Ref<Toggle> TabPages::toggle(int tab) { return Tabs->child(size_t(tab))->get<Toggle>(); }

// A window that is shown chooses its tab before its children are created.
void TabPages::onCreated() {
    // Once `made` is filled the toggles have their handlers; going on would add a second one to
    // each.
    if (!made.empty()) return;
    made.resize(pages.size());
    for (int i = 0; i < int(pages.size()); i++) prepare(i);
}
void TabPages::prepare(int tab) {
    toggle(tab)->changed.add(this, [this, tab](bool isOn) {
        if (isOn) show(tab);
    });
}

void TabPages::clear() {
    for (auto& page : made)
        if (page) page->destroyNow();
    made.clear();
    pages.clear();
    while (Tabs->childCount()) Tabs->child(size_t(0))->destroyNow();
    tab = -1;
}
ObjectRef TabPages::add(const std::string& page, const std::string& tabElement) {
    ObjectRef added = makeFrom(tabElement, {.parent = Tabs, .name = page.substr(page.rfind('/') + 1) + "Tab"});
    pages.push_back(page);
    made.emplace_back();
    prepare(int(pages.size()) - 1);
    return added;
}

void TabPages::choose(int tab) {
    onCreated();
    // A toggle that is on already has no change to report, so show is called directly; otherwise
    // the handler from prepare calls it.
    if (toggle(tab)->isOn()) show(tab);
    else toggle(tab)->set(true);
}

void TabPages::show(int chosenTab) {
    tab = chosenTab;
    for (auto& page : made)
        if (page) page->hide();
    // A reference, so that a page made below is kept in its slot for the next time.
    ObjectRef& page = made.at(size_t(tab));
    if (page) page->show();
    else page = makeFrom(pages[size_t(tab)], {.parent = Holder});
    chosen(tab);
}

// What is hidden with its window isn't shown with it again: that is up to who chooses the tab.
void TabPages::onDisabled() {
    for (auto& page : made)
        if (page) page->hide();
}

void TabPages::offer(int tab, bool isOffered) { toggle(tab)->object()->setActive(isOffered); }
void TabPages::markDot(int tab, bool on) { toggle(tab)->object()->child("Dot")->setActive(on); }
