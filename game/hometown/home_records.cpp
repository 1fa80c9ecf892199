/*
 * Writes the hometown's save as text and reads it back, keeps the places of a goods store in
 * order, and gives buildings their values by level. Writer and reader walk the same lists of
 * member pointers, kForm for records and kTownForm for the whole town, so the order in those lists
 * is the format itself. Reading goes on past damage: a bad piece keeps its default, HomeReader
 * remembers that something was wrong, and StringToData then passes the raw text to keepDamaged.
 * SetData must have run before a building's properties can be asked for.
 */
#include "game/hometown/home_records.h"

#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/save_keys.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/ui/text_format.h"

bool TaskReward::hasGoods() const {
    return std::ranges::any_of(itemId, [](int id) { return id != 0; });
}
bool TaskReward::hasRoom() const { return contains(itemId, 0); }
// Lists may be longer than kPlaces, as a core box can hold five goods, so they are only ever
// lengthened here. itemNum follows itemId because both are read by the same index, and a store
// without goods can't be full.
void TaskReward::mend() {
    count = kPlaces;
    itemId.resize(std::max(itemId.size(), size_t(count)));
    itemNum.resize(itemId.size());
    isFull &= hasGoods();
}
// Clears the goods and the clock but keeps id and count; the lists return to count empty places.
void TaskReward::Reset() {
    isFull = false;
    startTime = durationTime = 0;
    itemId.assign(size_t(count), 0);
    itemNum.assign(size_t(count), 0);
}

// ---- The save: records are "mark_value_value", lists of them are parted by ";", the parts of the town by "|"
// ---------

namespace {
// A record's mark, and its values in their order
template <class Record>
constexpr auto kForm = nullptr;
// Each form is the mark followed by the members in the order they are written. Adding or removing
// one makes records already saved unreadable, and swapping two of the same type would silently mix
// up their values.
template <>
constexpr auto kForm<FuelPot> = std::tuple(1, &FuelPot::value, &FuelPot::time);
// Building 2 being raised since second 1000 for 60 seconds is written as "2_2_1_1000_60": the
// mark, the building, the task type as a number, the start and the length.
template <>
constexpr auto kForm<AdvanceTask> = std::tuple(2, &AdvanceTask::id, &AdvanceTask::taskType, &AdvanceTask::startTime,
                                               &AdvanceTask::durationTime);
template <>
constexpr auto kForm<AirPortTask> = std::tuple(3, &AirPortTask::id, &AirPortTask::done, &AirPortTask::level,
                                               &AirPortTask::quality, &AirPortTask::startTime,
                                               &AirPortTask::durationTime, &AirPortTask::bigReward,
                                               &AirPortTask::constantIds, &AirPortTask::constantNums,
                                               &AirPortTask::norItemIds, &AirPortTask::norItemNums,
                                               &AirPortTask::rareItemIds, &AirPortTask::rareItemNums);
template <>
constexpr auto kForm<RefreshTime> = std::tuple(4, &RefreshTime::id, &RefreshTime::done, &RefreshTime::lastTime);
template <>
constexpr auto kForm<TaskRole> = std::tuple(5, &TaskRole::taskId, &TaskRole::successProb, &TaskRole::durationTime,
                                            &TaskRole::roles);
// The two lists at the end are joined by "+", a sign that none of the outer levels uses, so they
// can sit inside a record.
template <>
constexpr auto kForm<TaskReward> = std::tuple(6, &TaskReward::id, &TaskReward::count, &TaskReward::isFull,
                                              &TaskReward::startTime, &TaskReward::durationTime, &TaskReward::extra,
                                              &TaskReward::itemId, &TaskReward::itemNum);

// Parts of the town carry no names in the text and are found by position alone.
constexpr auto kTownForm =
    std::tuple(&HomeSaveData::hasData, &HomeSaveData::fuel, &HomeSaveData::totalFuel, &HomeSaveData::buildLevel,
               &HomeSaveData::buildBreak, &HomeSaveData::tasks, &HomeSaveData::ccReward, &HomeSaveData::sfReward,
               &HomeSaveData::rcReward, &HomeSaveData::firstPort, &HomeSaveData::secondPort, &HomeSaveData::thirdPort,
               &HomeSaveData::refreshTime, &HomeSaveData::selectedRoleList, &HomeSaveData::taskRoles);

constexpr const char* kNothing = "0";  // an empty list

template <class V>
std::string homeText(const V& value) {
    // Enums are saved as numbers, so their names may change but their values may not.
    if constexpr (std::is_enum_v<V>) return textOf(int(value));
    else return textOf(value);
}
std::string homeText(const std::vector<int>& numbers) { return numbers.empty() ? kNothing : join(numbers, "+"); }
template <class Record>
requires std::is_class_v<Record> std::string homeText(const Record& record) {
    // Unpacks the record's form: the mark goes first, then each member through the homeText that
    // fits its type, which is how lists inside records are written too.
    return std::apply(
        [&](int mark, auto... value) {
            return join(std::vector{textOf(mark), homeText(record.*value)...}, "_");
        },
        kForm<Record>);
}
template <class Record>
std::string homeText(const std::vector<Record>& list) {
    return list.empty() ? kNothing : join(mapped(list, [](auto& record) { return homeText(record); }), ";");
}

// What can't be read stays as it is in a new town; the rest counts.
struct HomeReader {
    // Gathers over the whole reading and is never set back, so one look at the end is enough.
    bool isDamaged = false;

    template <class V>
    void take(const std::optional<V>& read, auto& value) {
        // A value that can't be read leaves the target as it was and only sets the mark.
        isDamaged |= !read;
        if (read) value = static_cast<std::decay_t<decltype(value)>>(*read);
    }
    void read(const std::string& text, int& value) { take(readInt(text), value); }
    void read(const std::string& text, int64_t& value) { take(readInt64(text), value); }
    void read(const std::string& text, float& value) { take(readFloat(text), value); }
    void read(const std::string& text, bool& value) { take(readBool(text), value); }
    void read(const std::string& text, HomeTaskType& value) { take(readInt(text), value); }
    void read(const std::string& text, std::vector<int>& numbers) {
        numbers.clear();
        if (text == kNothing) return;
        for (auto& number : split(text, "+")) {
            // The place is added before its number is read, so an unreadable number becomes 0
            // instead of vanishing. Ids and their counts in the neighbouring list stay aligned
            // that way.
            int& value = numbers.emplace_back();
            read(number, value);
            keepWithin(value, INT_MAX);
        }
    }
    // Pulls a number into 0 to most and marks the save as damaged if it had to: -5 becomes 0.
    void keepWithin(int& value, int most) {
        isDamaged |= value < 0 || value > most;
        value = std::clamp(value, 0, most);
    }
    template <class Record>
    requires std::is_class_v<Record>
    void read(const std::string& text, Record& record) {
        const auto values = split(text, "_");
        constexpr size_t kCount = std::tuple_size_v<std::decay_t<decltype(kForm<Record>)>>;
        // Checked before anything is read, so a record of the wrong kind or length keeps all its
        // defaults instead of being filled halfway. A TaskReward, for example, must have nine
        // values, its mark included.
        if (values.size() != kCount || values[0] != textOf(std::get<0>(kForm<Record>))) return void(isDamaged = true);
        size_t place = 1;
        // The comma fold runs from left to right, which is what lets place++ keep step with the
        // members.
        std::apply([&](int, auto... value) { (read(values[place++], record.*value), ...); }, kForm<Record>);
        constexpr int kWeek = 7 * 24 * 3600;  // nothing takes longer; with a wrong number it would never end
        // Records without a durationTime, such as FuelPot, skip this.
        if constexpr (requires { record.durationTime; }) keepWithin(record.durationTime, kWeek);
    }
    template <class Record>
    void read(const std::string& text, std::vector<Record>& list) {
        list.clear();
        if (text == kNothing) return;
        // A damaged record still takes its place in the list, with default values.
        for (auto& record : split(text, ";")) read(record, list.emplace_back());
    }
};
}

std::string HomeDataToString::DataToString(const HomeSaveData& data) {
    return std::apply([&](auto... part) { return join(std::vector{homeText(data.*part)...}, "|"); }, kTownForm);
}

HomeSaveData HomeDataToString::StringToData(const std::string& text) {
    HomeSaveData data;
    // No save yet is a new town, not a damaged one.
    if (text.empty()) return data;
    HomeReader reader;
    auto parts = split(text, "|");
    constexpr size_t kParts = std::tuple_size_v<decltype(kTownForm)>;
    size_t place = 0;
    auto readNext = [&](auto& value) {
        // When the text has too few parts, the members left over keep the values of a new town.
        if (place < parts.size()) reader.read(parts[place++], value);
    };
    std::apply([&](auto... part) { (readNext(data.*part), ...); }, kTownForm);
    // This number stands outside the records, so nothing has checked its range yet.
    reader.keepWithin(data.totalFuel, INT_MAX);
    // Extra or lacking parts count as damage too. The untouched text is what gets kept, since data
    // already holds the repaired values.
    if (reader.isDamaged || parts.size() != kParts)
        keepDamaged(SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::HomeSystem), text);
    return data;
}

// ---- What buildings can do -----------------------------------------------------------------------------------------

namespace {
enum class ShownAs { Number, Minutes, Percent, Quality };
struct HomeProperty {
    const char* name;
    ShownAs form = ShownAs::Number;
};
// The order in each list must match the enums in BuildPro, because one index reads both the value
// and its name. All three airports share one list.
const std::vector<HomeProperty>& propertiesOf(HomeBuildingType type) {
    static const std::vector<HomeProperty> tower{
        {"每小时聚核能量产量"}, {"聚核能量总量"}, {"补给间隔", ShownAs::Minutes}},
        spark{{"生产时间", ShownAs::Minutes}, {"钻石产量"}, {"暴击几率", ShownAs::Percent}, {"暴击倍率"}},
        core{{"生产栏位"}, {"生产加速", ShownAs::Percent}},
        port{{"远征加速", ShownAs::Percent},
             {"最高任务等级"},
             {"最高任务品质", ShownAs::Quality},
             {"罕见任务几率", ShownAs::Percent},
             {"同时远征数"}};
    switch (type) {
        case HomeBuildingType::指挥塔: return tower;
        case HomeBuildingType::火花熔炉: return spark;
        case HomeBuildingType::核心舱: return core;
        default: return port;
    }
}
}

// ProCount goes by the descriptions, so a building that hasn't been through SetData answers 0 to
// everything.
float BuildPro::GetPropety(int place) const { return place >= 0 && place < ProCount() ? proValue[size_t(place)] : 0; }

std::pair<std::string, std::string> BuildPro::GetPropetyInShow(HomeBuildingType type, int place) const {
    if (place < 0 || place >= ProCount()) return {};
    const float value = GetPropety(place);
    auto shown = [&]() -> std::string {
        switch (propertiesOf(type)[size_t(place)].form) {
            // The tables give minutes, the text wants seconds: 60 becomes 3600.
            case ShownAs::Minutes: return TextFormatUtil::SetTimeText(int(value) * 60);
            case ShownAs::Percent: return TextFormatUtil::SetPercentText(value);
            case ShownAs::Quality: return enumName(HomeTaskQuality(int(value)));
            default: return textOf(value);
        }
    };
    return {proDesc[size_t(place)], shown()};
}

void HomeBuildingData::SetData(int building, int newLevel) {
    constexpr int kTopLevel = 30;
    // Comes first because type() reads it, and the lookups below go by type().
    id = building;
    // A level out of range falls back to 1, not to the nearest limit: both 0, as in a new town,
    // and 31 give 1.
    level = newLevel >= 1 && newLevel <= kTopLevel ? newLevel : 1;
    // changeLv isn't a parameter, so the caller sets it beforehand. Without a row for it the
    // building counts as never remade, since the row is used right below.
    if (!HometownDataManager::GetBuildingBreak(type(), changeLv)) changeLv = 0;  // a damaged save
    auto look = HometownDataManager::GetBuildingBreak(type(), changeLv);
    tarLv = HometownDataManager::GetBuildingLevel(type(), level)->TagLv;
    maxLv = look->LvMax;
    curName = look->BName;
    desc = look->BuildInfo;
    for (auto& row : DataManager::Instance()->BuildEffectInfo) {
        if (row->Id != id || row->Level != level) continue;
        auto& properties = propertiesOf(type());
        proValue = row->Num;
        // Values without a name are dropped, which keeps proValue and proDesc equally long and
        // every place valid in propertiesOf.
        proValue.resize(std::min(proValue.size(), properties.size()));
        proDesc.clear();
        for (size_t i = 0; i < proValue.size(); i++) proDesc.push_back(properties[i].name);
    }
}
