#include "game/sdk/q_item_manager.h"

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "game/sdk/player_utils.h"

Global<OrderedMap<int, Shared<QItem>>> QItemManager::itemMaps;

static std::string scrambled(int number) { return QMD5Code::Encode(textOf(number)); }
static int readScrambled(const std::string& text) { return readInt(QMD5Code::Decode(text), 0); }

int QItem::Count() const {
    if (CountStr.empty()) logError("item of : " + name + "_and id is_" + textOf(itemId) + " cout str is null");
    return readScrambled(CountStr);
}
int QItem::Level() const { return readScrambled(LevelStr); }
void QItem::SetCount(int count) { CountStr = scrambled(count); }
void QItem::SetLevel(int level) { LevelStr = scrambled(level); }

void QItem::Init() {
    CountStr = QPlayerUtils::GetString(KEY_COUNT + textOf(itemId), scrambled(0));
    LevelStr = QPlayerUtils::GetString(KEY_LEVEL + textOf(itemId), scrambled(1));
}
void QItem::Save() const {
    QPlayerUtils::Save(KEY_COUNT + textOf(itemId), CountStr);
    QPlayerUtils::Save(KEY_LEVEL + textOf(itemId), LevelStr);
}

void QItemManager::LoadConfig() {
    itemMaps->clear();
    XmlDocument items = XmlDocument::load(contentPath("publisher/items.xml"));
    for (XmlNode row : items.root()) {
        QItem item;
        item.itemId = parseInt(row.attribute("itemId"));
        item.name = row.attribute("name");
        item.description = row.attribute("description");
        item.spriteName = row.attribute("spriteName");
        item.tag = row.attribute("tag");
        item.Init();
        if (GetItem(item.itemId)) logWarning("存在相同的物品信息 : " + textOf(item.itemId));
        itemMaps[item.itemId] = Shared{item};
    }
}

Shared<QItem> QItemManager::GetItem(int itemId) {
    auto found = itemMaps->find(itemId);
    return found == itemMaps->end() ? Shared<QItem>() : found->second;
}

Shared<QItem> QItemManager::CloneItem(int itemId, int count, int level) {
    auto original = GetItem(itemId);
    if (!original) return {};
    auto copy = cloneOf(original);
    copy->isCopy = true;
    if (count >= 0) copy->SetCount(count);
    if (level >= 0) copy->SetLevel(level);
    return copy;
}

std::vector<Shared<QItem>> QItemManager::getItemsByTag(const std::string& tag) {
    std::vector<Shared<QItem>> found;
    for (auto& [id, item] : *itemMaps)
        if (item->tag == tag) found.push_back(item);
    return found;
}

std::string QItemManager::GetItemDataString() {
    std::string all;
    for (auto& [id, item] : *itemMaps)
        if (int count = item->Count(); count > 0)
            all += textOf(id) + "_" + textOf(count) + "_" + textOf(item->Level()) + ",";
    return all;
}

bool QItemManager::UseItem(int itemId, int num, const Shared<LogData>& logData) {
    if (!logData && (itemId == 1 || itemId == 2)) logError("金币/钻石的消耗需要附加物品消耗原因");
    return DealChangeItem(itemId, cut(-double(num)), logData);
}

bool QItemManager::DealChangeItem(int itemId, int nums, const Shared<LogData>& logData) {
    auto item = GetItem(itemId);
    if (!item) {
        logError("没有找到 " + textOf(itemId) + " 的物品信息");
        return false;
    }
    int count = item->Count();
    if (nums < 0 && count < -double(nums)) return false;
    item->SetCount(cut(double(count) + nums));
    item->Save();
    QGameEventDispatcher::dispatcherEvent(
        {}, QItemCountChangeEvent{{"QItemCountChangeEvent"}, itemId, nums, true, logData});
    return true;
}

void QItemManager::UpgradeItem(int itemId, int upgradeLevel) {
    auto item = GetItem(itemId);
    if (!item) return;
    item->SetLevel(cut(double(item->Level()) + upgradeLevel));
    item->Save();
    QGameEventDispatcher::dispatcherEvent({}, QItemUpgradeEvent{{"QItemUpgradeEvent"}, itemId});
}
void QItemManager::UpgradeItemTo(int itemId, int levelTo) {
    if (auto item = GetItem(itemId)) UpgradeItem(itemId, levelTo - item->Level());
}

void QItemManager::SynchronizeItem(int itemId, int count, int level) {
    auto item = GetItem(itemId);
    if (!item) return;
    item->SetCount(count);
    item->SetLevel(level);
    item->Save();
}

void QItemManager::SaveItemJsonData(int itemId, const std::string& jsonData) {
    QPlayerUtils::Save("item_json_" + textOf(itemId), jsonData);
}
std::string QItemManager::GetItemJsonData(int itemId, const std::string& defaultVal) {
    return QPlayerUtils::GetString("item_json_" + textOf(itemId), defaultVal);
}
