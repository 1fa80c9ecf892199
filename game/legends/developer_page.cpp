// The developers' page on the legends of Yingche, Jihan and the mountain knight: gives what their pages take. Type how
// many; the knight gets what his next form takes. A try of the dream that he chose last can be used up.
#include "game/core/developer_page.h"

#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/legends/capsule_form.h"
#include "game/legends/legend_data.h"
#include "game/legends/yingche_call_manager.h"
#include "game/legends/zhenglu_forms.h"
#include "game/legends/zhenglu_levels.h"
#include "game/shop_events/summon_show.h"
#include "game/ui/live_page.h"

namespace {
int typedCount(const std::string& typed) { return readInt(typed, 100); }
std::string capsuleForms(const std::string&) {
    if (!DataManager::LoadOver) return "";
    std::string text = fillIn("Summons left today: {0}, lodging gems: {1}\n", YingcheCallManager::draw.remainNum(),
                              ItemsManager::Instances()->GetItems(AllItems::寄宿宝石));
    text += "Tries of the dreams left today: " + join(ZhengLuLevelSelectManager::remainNums(), " ") + "\n";
    for (auto& row : DataManager::Instance()->capsuleInfo) {
        const auto price = CapsuleForm(row->HeroID).price();
        text += fillIn("{0}  {1} stars, next: {2} of {3}, {4} of {5}\n", row->HeroID, CapsuleForm(row->HeroID).stars(),
                       price[0].count, price[0].capsule, price[1].count, price[1].capsule);
    }
    return text;
}

void giveFormGoods(const std::string&) {
    const auto& needs = ZhengluForms::compound(std::max(ZhengluForms::count(), 1) - 1);
    auto items = ItemsManager::Instances();
    for (int fragment : needs.debrisId) items->AddItems(fragment, needs.needDebrisNum);
    items->AddItems(AllItems::等离子, needs.consumeMaterialNum);
}

void summonTen(const std::string&) {
    Object::find("Developer")->hide();
    SummonShow::Play(YingcheCallManager::draw.TestAdd(), {}, SummonShow::Source::CapsuleMachine);
}
void useTry(const std::string&) { ZhengLuLevelSelectManager::BtnOfReduceReaminNum(); }

const DeveloperPage legendsPage("Legends", capsuleForms,
                                {{"Capsules",
                                  [](const std::string& typed) {
                                      for (auto& capsule : ItemDataManager::Instance()->GetCapsuleList())
                                          ItemsManager::Instances()->AddItems(capsule->ItemID, typedCount(typed));
                                  }},
                                 {"Gems",
                                  [](const std::string& typed) {
                                      ItemsManager::Instances()->AddItems(AllItems::寄宿宝石, typedCount(typed));
                                  }},
                                 {"Ten for nothing", summonTen},
                                 {"Knight's form", giveFormGoods},
                                 {"Use a try", useTry},
                                 {"Next day", [](const std::string&) { YingcheCallManager::draw.ClearData(); }},
                                 {"Crystals", [](const std::string& typed) {
                                      for (auto& offer : *DataManager::LegendExchangeDatas)
                                          for (int crystal : offer->ItemId)
                                              ItemsManager::Instances()->AddItems(crystal, typedCount(typed));
                                  }}});
}
