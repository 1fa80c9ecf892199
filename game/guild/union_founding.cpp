/*
 * Founds a guild through an open request and lets the player choose its crest. The window checks
 * diamonds and name, then opens a request that holds crest, temporary name and wished name. Only a
 * fresh press sends the founding; any other asking looks up the player's guild record, so a lost
 * answer can't found a second guild. Payment happens in payForGuild alone, after which the wished
 * name is asked for in a request of its own. isPressed and isOnItsWay are shared by all these
 * steps.
 */
#include "game/guild/union_founding.h"

#include "engine/base/dates.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_names.h"
#include "game/guild/union_panel.h"
#include "game/guild/union_search.h"
#include "game/items/items_manager.h"
#include "game/sdk/open_requests.h"
#include "game/sdk/qkalvora.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/price_button.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(CreateAnUnionWindow, fields(UnionIcon, UnionName, Found, Waiting),
              calls(BtnOfModifyIcon, BtnOfCreateUnion))
const PanelName ModifyUnionIcon_Window::kPanel = PanelName::ModifyUnionIcon_Window;
DESCRIBE_TYPE(ModifyUnionIcon_Window, fields(Crests), calls(BtnOfSelectIcon))

// ---- The request --------------------------------------------------------------------------------------------------
//
// It is paid when the guild is there. If the answer was lost, or the game ended before it came, the record of the
// player's guild tells whether it was founded; nothing is founded without him pressing the button.

namespace {
constexpr const char* kFounding = "found guild";

struct NewGuild {  // the request's subject: "hz_03/公会95517/星光城"
    std::string icon, temporaryName, name;
    explicit NewGuild(const OpenRequest& founding) {
        auto parts = split(founding.subject, "/");
        // Missing parts become empty strings, so the three reads below stay within range.
        parts.resize(3);
        icon = parts[0], temporaryName = parts[1], name = parts[2];
    }
};

Global<bool> isPressed;  // just now: it is still to be sent
Global<bool> isOnItsWay;

void payForGuild(const OpenRequest& founding) {
    if (!OpenRequests::Find(kFounding, founding.subject)) return;  // another player has logged in meanwhile
    // Payment, temporary name, task and the next request all happen inside Settle. If it reports
    // that this was not new, the rest is skipped too, so the achievement isn't sent twice.
    const bool isNew = OpenRequests::Settle(kFounding, founding.subject, "", [&] {
        const NewGuild guild(founding);
        auto items = ItemsManager::Instances();
        // He may have spent diamonds while the answer was on its way. If fewer than the price are
        // left, just those are taken and the balance stops at 0.
        const int price = std::min(CreateAnUnionWindow::BuildUnionPrice, items->GetItems(AllItems::钻石));
        items->AddItems(AllItems::钻石, -price, OUTPUTTYPE::不发送);
        settings().set(UnionNames::UNIONNAME, guild.temporaryName);
        SevenDayDataManager::CompleteTask(SevenDayTaskType::公会, 1, false);
        // The guild stands under its temporary name so far; the name he typed is asked for from
        // here.
        OpenRequests::Open(UnionNames::REQUEST, guild.name);
    });
    if (!isNew) return;
    AchievementDataManager::UpLoadGameData("Union", "1");
    if (auto window = CreateAnUnionWindow::Instance()) window->HidePanelSelf();
    // If he is still on the search page, it leads straight on into the new guild.
    if (auto page = SearchGameUnionPanel::Instance(); page && page->active()) UnionPanelManager::Enter(*page);
}
// Takes no diamonds, as none were taken when the request was opened.
void forgetGuild(const OpenRequest& founding, const std::string& why) {
    OpenRequests::Answer(kFounding, founding.subject, R"({"status":0})");
    sayTip(why);
}
constexpr const char* kNotFounded = "公会没有建成，钻石还在你手里，请再试一次！";

void answerToFounding(const OpenRequest& founding, const UnionJsonSingle& reply) {
    constexpr int kNone = 0;
    // Must be cleared before the request is opened again, because askToFound returns at once while
    // it is set.
    isOnItsWay = false;
    // Status 0 leaves it unknown whether the guild was founded. isPressed has been used up by
    // then, so asking again looks at the record instead of founding once more.
    if (reply.status == kNone) return OpenRequests::Open(kFounding, founding.subject);  // look what became of it
    reply.isFine() ? payForGuild(founding) : forgetGuild(founding, reply.msg);
}

void lookAtRecord(const OpenRequest& founding) {
    isOnItsWay = true;
    UnionManager::GetUnionID(Action<UnionIDinfo>([founding](const UnionIDinfo& mine) {
        // Stays set only if a guild was found and the second question follows. If the lookup
        // itself failed, the request remains open and can be asked again.
        isOnItsWay = mine.isFine() && mine.id > 0;
        // A good answer without a guild id settles it: nothing was founded, so nothing is paid.
        if (mine.isFine() && mine.id < 1) forgetGuild(founding, kNotFounded);
        if (!isOnItsWay) return;
        UnionManager::GetUnion(mine.id, Action<UnionJsonSingle>([founding](const UnionJsonSingle& reply) {
                                   isOnItsWay = false;
                                   // Without a readable guild nothing is decided, and the request
                                   // stays open.
                                   if (!reply.isFine()) return;
                                   // The temporary name shows that this is the guild asked for. A
                                   // guild with another name counts only if the player owns it;
                                   // one he merely joined doesn't.
                                   const bool isFounded = reply.info.name == NewGuild(founding).temporaryName ||
                                                          reply.info.ownerId == QKalvora::UID();  // it has a new name
                                   isFounded ? payForGuild(founding) : forgetGuild(founding, kNotFounded);
                               }));
    }));
}

void askToFound(const OpenRequest& founding) {
    // Tested before isPressed is taken, so a press isn't used up while another question is under
    // way.
    if (isOnItsWay) return;
    // Takes the press and clears it in one step, so each press sends one founding at most.
    if (!std::exchange(isPressed.get(), false)) return lookAtRecord(founding);
    const NewGuild guild(founding);
    isOnItsWay = true;
    UnionManager::CreatUnion(
        guild.temporaryName, guild.icon,
        Action<UnionJsonSingle>([founding](const UnionJsonSingle& reply) { answerToFounding(founding, reply); }));
}
// Ties askToFound to requests of this kind. The object exists from the start of the program,
// without any window being opened.
const RequestKind foundings(kFounding, {.ask = askToFound});
}

// ---- The window ---------------------------------------------------------------------------------------------------

void CreateAnUnionWindow::_OnPanelShown() {
    UnionName->set("");
    Found->get<PriceButton>()->ask(AllItems::钻石, BuildUnionPrice);
    // A random crest is set on each showing, so there is a valid one even if he never opens the
    // choice.
    RefreshIcon(Random::index(UnionPanelManager::icons().size()));
}
void CreateAnUnionWindow::RefreshIcon(int index) {
    RandomIconIndex = index;
    UnionIcon->sprite = UnionPanelManager::crest(UnionPanelManager::icons().at(size_t(index)));
}
void CreateAnUnionWindow::onFrame() {
    // Follows the open request rather than a press, so the waiting sign also appears for a
    // founding left over from before.
    const bool isWaiting = OpenRequests::IsOpen(kFounding);
    Found->object()->setActive(!isWaiting);
    Waiting->setActive(isWaiting);
}

void CreateAnUnionWindow::BtnOfModifyIcon() {
    ShowPanel<ModifyUnionIcon_Window>(RandomIconIndex, Action<int>(this, &CreateAnUnionWindow::RefreshIcon));
}

void CreateAnUnionWindow::BtnOfCreateUnion() {
    const std::string name = UnionName->text;
    // Only a check: the diamonds stay with him until the guild is there.
    if (ItemsManager::Instances()->GetItems(AllItems::钻石) < BuildUnionPrice) return sayTip("钻石不足，无法创建!");
    if (name.empty()) return sayTip("公会名称不能为空");
    if (!UnionNames::isAllowed(name))
        return TipsWindow::Instance()->CreatNameUpdatewindow(
            "创建失败",
            fillIn("公会名:<color=red>\"{0}\"</color>含有敏感字符！请尝试重新提交其它公会名进行创建", name));
    if (OpenRequests::IsOpen(kFounding)) return;
    const DateTime now = DateTime::now();
    // At 9:05 with 517 drawn this gives 公会95517. Hour and minute aren't padded.
    const std::string temporary =
        "公会" + textOf(now.hour()) + textOf(now.minute()) + textOf(Random::through(100, 998));
    // Must be set before Open, or askToFound would take the request for an old one and only look
    // at the record.
    isPressed = true;
    OpenRequests::Open(kFounding,
                       UnionPanelManager::icons().at(size_t(RandomIconIndex)) + "/" + temporary + "/" + name);
}

// ---- Choosing a crest ---------------------------------------------------------------------------------------------

Global<int> ModifyUnionIcon_Window::CurrentSelectIndex;
Global<Action<int>> ModifyUnionIcon_Window::choose;

// Runs before the window is shown: it leaves the crest to mark and the action to call for
// _OnPanelShown and BtnOfSelectIcon.
void ModifyUnionIcon_Window::OnShow(int chosen, Action<int> whenChosen) {
    CurrentSelectIndex = chosen;
    choose = whenChosen;
}
void ModifyUnionIcon_Window::_OnPanelCreated() {
    const auto cells = Crests->children();
    // Handlers are added here and not on each showing, where they would pile up. There must be at
    // least as many icons as cells, or at() throws.
    for (size_t i = 0; i < cells.size(); i++) {
        cells[i]->below("Crest")->get<Image>()->sprite = UnionPanelManager::crest(UnionPanelManager::icons().at(i));
        cells[i]->get<Button>()->click.add(this, [this, i] { ClickChoiceUnionIcon(int(i)); });
    }
}
void ModifyUnionIcon_Window::_OnPanelShown() { ClickChoiceUnionIcon(*CurrentSelectIndex); }
// Only moves the rim and remembers the index. The caller hears nothing yet, so leaving without
// confirming keeps the former crest.
void ModifyUnionIcon_Window::ClickChoiceUnionIcon(int index) {
    CurrentSelectIndex = index;
    const auto cells = Crests->children();
    for (size_t i = 0; i < cells.size(); i++) cells[i]->child("Rim")->setActive(int(i) == index);
}
void ModifyUnionIcon_Window::BtnOfSelectIcon() {
    HidePanelSelf();
    // Hands the index back to whoever opened the window; for the founding window this is
    // RefreshIcon.
    choose.get()(*CurrentSelectIndex);
}
