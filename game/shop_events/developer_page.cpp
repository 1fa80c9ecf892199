// The developers' page on summons: plays what is drawn, and gives nothing.
#include "game/core/developer_page.h"

#include "engine/base/text.h"
#include "engine/core/object.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/shop_events/summon_show.h"

static void playSummon(int box, const std::vector<int>& drawn) {
    // Each drawn prize is shown with the same count, the first of the box's GoodLv_1, whatever was
    // drawn.
    const int count = GiftDataManager::Instance()->getGiftData(box)->GoodLv_1.at(0);
    std::vector<GoodsInfo> prizes;
    for (int goods : drawn) prizes.emplace_back(goods, count, 1);
    // The developers' page is hidden first, so that it doesn't cover the show.
    Object::find("Developer")->hide();
    SummonShow::Play(prizes);
}
// 4014 goes along as the box to use when the text holds no number.
static int typedBox(const std::string& typed) { return readInt(typed, 4014); }

static const DeveloperPage summonsPage(
    "Summons", [](const std::string&) { return "Type a box, 4011 to 4019. What comes out of it is only shown.\n"; },
    {{"One",
      [](const std::string& typed) {
          const int box = typedBox(typed);
          // A single draw becomes a list of one, so both buttons share playSummon.
          playSummon(box, {GiftDataManager::Instance()->GetRoleOfOnceGalaxyCall(box)});
      }},
     {"Ten", [](const std::string& typed) {
          const int box = typedBox(typed);
          playSummon(box, GiftDataManager::Instance()->GetRoleOfTenGalaxyCall(box));
      }}});
