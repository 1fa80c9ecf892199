// What F2 opens in a game started with --developer: the pages of developer_page.h.
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/screen/scroll.h"
#include "game/core/developer_page.h"

static const Option developer("developer", "", "let F2 open the developers' pages");

namespace {
class DeveloperOverlay : public Component {
public:
    ObjectRef Tabs, Actions;  // rows of buttons; the first one of each is the pattern
    Ref<InputField> Typed;
    Ref<RecyclingList> Lines;

    void onCreated() override {
        for (auto* page : DeveloperPage::all()) addButton(Tabs, page->title, [this, page] { choose(page); });
        choose(DeveloperPage::all().front());
    }
    void onEnabled() override { refresh(); }
    void onFrame() override {
        if (Clock::real() >= nextLook) refresh();
    }
    void Close() { object()->hide(); }
    DESCRIBE(DeveloperOverlay, fields(Tabs, Actions, Typed, Lines), calls(Close))

private:
    void addButton(ObjectRef row, const std::string& text, std::function<void()> press) {
        ObjectRef button = copyOf(row->child(0), {.parent = row, .name = text});
        button->below("Text")->get<Label>()->text = text;
        button->get<Button>()->click.add(this, std::move(press));
        button->show();
    }
    void choose(const DeveloperPage* chosen) {
        page = chosen;
        for (ObjectRef button : Tabs->children())
            button->get<Box>()->alpha = button->below("Text")->get<Label>()->text == page->title ? 1 : .5f;
        auto old = Actions->children();
        for (size_t i = 1; i < old.size(); i++) old[i]->destroy();
        for (auto& action : page->actions)
            addButton(Actions, action.name, [this, &action] {
                action.run(Typed->text);
                refresh();
            });
        Lines->jumpTo(0);
        refresh();
    }
    // Long lines go on in the next row, since all rows have one height.
    void refresh() {
        nextLook = Clock::real() + .5;
        rows.clear();
        for (std::u32string rest : {toCharacters(page->text(Typed->text))})
            for (size_t at = 0; at < rest.size();) {
                size_t end = std::min(rest.find(U'\n', at), at + kLineLength);
                end = std::min(end, rest.size());
                rows.push_back(toUtf8(std::u32string_view(rest).substr(at, end - at)));
                at = end + (end < rest.size() && rest[end] == U'\n');
            }
        Lines->setRows(int(rows.size()), {this, &DeveloperOverlay::fill});
    }
    void fill(int index, ObjectRef row) { row->get<Label>()->text = rows[index]; }

    static constexpr size_t kLineLength = 110;
    const DeveloperPage* page = nullptr;
    std::vector<std::string> rows;
    double nextLook = 0;
};

const AtPhase key(Phase::Frame, [] {
    if (!developer || !Keys::pressed("f2")) return;
    if (auto overlay = Object::find("Developer")) return overlay->setActive(!overlay->shown());
    makeFrom("Developer")->surviveScenes();
});
}
