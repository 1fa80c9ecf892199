// The developers' page on events: opens any of them at once, whatever the calendar says.
#include "game/core/developer_page.h"

#include "engine/base/options.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/table_reader.h"
#include "game/core/time_data_manager.h"
#include "game/events/anniversary_center_manager.h"
#include "game/events/event_window.h"
#include "game/events/festival_center.h"
#include "game/events/key_boxes.h"
#include "game/events/lucky_draw.h"
#include "game/events/new_year_activity.h"
#include "game/events/new_year_lucky_bag.h"
#include "game/events/red_package.h"
#include "game/events/sock_pages.h"
#include "game/events/sock_wishes.h"
#include "game/events/sunzhuohong_box.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/lottery_data.h"
#include "game/ui/base_panel.h"
#include "game/ui/tab_pages.h"
#include "game/ui/ui_manager.h"

// In days; the text of calendar speaks of two weeks and must change along with it.
static constexpr int kDays = 14;

// The table sits inside the function so that it is set up at the first call and not together with
// the static pages below, before main begins.
static const Rows<Festival>& allFestivals() {
    static const LateTable<Rows<Festival>> all{"Festival"};
    return all;
}

// What is typed does not matter here; the parameter is there for the page's sake. Open festivals
// get a star. The anniversary has a line of its own after the loop, because it is handled apart
// from the festivals of the table.
static std::string calendar(const std::string&) {
    std::string page = "Type a name to open that festival for two weeks from today; the others close.\n\n";
    for (auto& festival : allFestivals()) {
        const EventWindow window(festival->ServerParam);
        page += fillIn("{0} {1} {2}: {3}\n", window.isOpen() ? "*" : " ", festival->ServerParam,
                       enumName(festival->FestivalName()), window.name());
    }
    return page + "\n2023Anniversary: " + EventWindow("2023Anniversary").name() + "\n";
}

// Pages of an older winter, whose days have long passed
class NewYearActivity_Window : public BasePanel<NewYearActivity_Window> {
    // Keeps the tab that was open last; a negative index, for none, becomes the first.
    void _OnPanelShown() override { Gifts->choose(std::max(0, Gifts->current())); }
    Ref<TabPages> Gifts;
    DESCRIBE(NewYearActivity_Window, fields(Gifts))
};

// Both winter events are steered by static dates, which Hold overwrites directly. The text typed
// into the page reaches whichever button is pressed.
static const DeveloperPage oldWinterPage(
    "Old winter",
    [](const std::string&) {
        return "Socks and diamonds of an older winter. Type a number to hold them for so many days, or to spend so "
               "many "
               "diamonds in them.\nSpent: " +
               textOf(NewYearActivity::spent());
    },
    {{"Show", [](const std::string&) { UIManagerBase::Instances()->OpenPanel(PanelName::NewYearActivity_Window); }},
     {"Hold",
      [](const std::string& days) {
          // The time is taken once, so begin and end are exactly the given number of days apart. 0
          // is the fallback for text that is no number, and ends the event at this moment.
          const DateTime now = TimeDataManager::NowTime(), end = now + TimeSpan::ofDays(readInt(days, 0));
          NewYearActivity::begin = now;
          NewYearActivity::end = ChristmasActivity::endTime = end;
          // The closing comes three days after the end: typing 5 ends both events in 5 days and
          // closes the socks in 8.
          ChristmasActivity::closeTime = end + TimeSpan::ofDays(3);
      }},
     {"Spend", [](const std::string& diamonds) { NewYearActivity::CheckDiamond(readInt(diamonds, 0)); }}});

// Draws without asking for keys, one draw if no number is typed. DoLuckydraw gives places in the
// table of draws, which are turned into goods for a single prize window.
static void TestLuckydrawFree(const std::string& draws) {
    std::vector<GoodsInfo> prizes;
    for (int place : LuckyDrawActivityDataManager::DoLuckydraw(readInt(draws, 1))) {
        const Draw& prize = *LuckyDrawActivityDataManager::DrawDatas().at(size_t(place));
        prizes.emplace_back(prize.Item, prize.ItemNum, 1);
    }
    // Puts the developers' page away before the prize window opens.
    Object::find("Developer")->hide();
    GoodsGrants::SetGetWindowUI(prizes);
}

// Buttons here bring an event back to an earlier state, so that it can be tried again without
// waiting for the calendar.
static const DeveloperPage eventsPage(
    "Events", calendar,
    {{"Open",
      [](const std::string& name) {
          std::string told;  // by the publisher, too, when he is asked again
          for (auto& festival : allFestivals()) {
              // The anniversary is not among the festivals of the table. The loop stops at its
              // first step, told stays empty and the festivals keep their dates.
              if (name == "2023Anniversary") break;
              QBaseData::serverDynamicData->erase(festival->ServerParam);
              // An empty value stands for each festival, the wanted one included. With A and B in
              // the table, opening B stores "A=;B=;B=" and then its window, so the real entry
              // comes last.
              told += festival->ServerParam + "=;";
          }
          // Must follow the loop, which erases the wanted festival's entry too, and precede the
          // option, which reads the new window.
          EventWindow::openNow(name, kDays);
          setOption("server-parameters", told + name + "=" + EventWindow(name).name());
          // Comes last, so that the festival center works from the window just set.
          FestivalActivity_CenterManager::GetActivityTime();
      }},
     {"Red packet again", [](const std::string&) { FestivalActivity_RedPackage::ClearData(); }},
     {"Falcon's box again", [](const std::string&) { SunzhuohongBox::TestRepeatBuy(); }},
     {"Draws without keys", TestLuckydrawFree},
     {"Lucky bags again", [](const std::string&) { NewYearLuckyBagManager::TestClearData(); }},
     {"Next wish in 5 s", [](const std::string&) { NewYearWishManager::wishes.TestResetWish(); }},
     {"All from its first day", [](const std::string&) {
          // The stored date is cleared first; GetActivityTime then has no earlier day to compare
          // with.
          FestivalActivity_CenterManager::Record().lastActivityDateString.clear();
          FestivalActivity_CenterManager::GetActivityTime();
          AnniversaryCenterManager::Record().window.clear();
          AnniversaryCenterManager::Record();  // sees that this is another party
          settings().remove(FuPackageActivity::TENTIMES);
      }}});
