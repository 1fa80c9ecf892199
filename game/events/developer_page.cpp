// The developers' page on events: opens any of them at once, whatever the calendar says.
#include "game/core/developer_page.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/table_reader.h"
#include "game/core/time_data_manager.h"
#include "game/events/event_window.h"
#include "game/events/festival_center.h"
#include "game/events/key_boxes.h"
#include "game/events/red_package.h"
#include "game/events/sunzhuohong_box.h"

static constexpr int kDays = 14;

static Rows<Festival> allFestivals() { return LoadDatas::LoadData<Festival>("ConfigData/Festival", "Festival"); }

static std::string calendar(const std::string&) {
    std::string page = "Type a name to open that festival for two weeks from today; the others close.\n\n";
    for (auto& festival : allFestivals()) {
        const EventWindow window(festival->ServerParam);
        page += fillIn("{0} {1} {2}: {3}\n", window.isOpen() ? "*" : " ", festival->ServerParam,
                       enumName(festival->FestivalName()), window.name());
    }
    return page + "\n2023Anniversary: " + EventWindow("2023Anniversary").name() + "\n";
}

static const DeveloperPage eventsPage(
    "Events", calendar,
    {{"Open",
      [](const std::string& name) {
          for (auto& festival : allFestivals())
              if (name != "2023Anniversary") QBaseData::serverDynamicData->erase(festival->ServerParam);
          EventWindow::openNow(name, kDays);
          FestivalActivity_CenterManager::GetActivityTime();
      }},
     {"Red packet again", [](const std::string&) { FestivalActivity_RedPackage::ClearData(); }},
     {"Falcon's box again", [](const std::string&) { SunzhuohongBox::TestRepeatBuy(); }},
     {"Diamond wheel and lucky presents again", [](const std::string&) {
          FestivalRecord& record = FestivalActivity_CenterManager::Record();
          record.diamondRotary_rotaryCount = record.openBox_tenTime = 0;
          FestivalActivity_CenterManager::SaveData();
          settings().remove(FuPackageActivity::TENTIMES);
      }}});
