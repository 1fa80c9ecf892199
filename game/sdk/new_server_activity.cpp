#include "game/sdk/new_server_activity.h"

#include "engine/base/text.h"
#include "game/sdk/sdk_control.h"

// ---- Activities. Their rows are texts with pieces between '|'; what fits no row is left out. ------------------------

namespace {
struct ActivityRow {
    std::vector<std::string> pieces;
    explicit ActivityRow(const Json& row) : pieces(split(row.text(), "|")) {
        pieces.resize(std::max<size_t>(pieces.size(), 5));
    }
    int number(int i) const { return readInt(pieces[i], 0); }
    bool isEmpty(int i) const { return trim(pieces[i]).empty(); }
    RewardTexts rewards(int i) const { return rewardsIn(pieces[i]); }
    static RewardTexts rewardsIn(const std::string& piece) {
        RewardTexts rewards;
        for (auto& reward : Json::parse(piece).items()) rewards.push_back(trim(reward.text()));
        return rewards;
    }
};

// Each says whether it could read the entry.
bool readActivity(QServerActivityConfigTotalPayItem& tiers, const Json& entry) {
    for (auto& text : entry["extra_params"].items()) {
        ActivityRow row(text);
        QServerActivityConfigRewardSplitItem tier{row.number(0), row.number(1), row.rewards(2)};
        if (tier.from >= 0 && tier.to >= 0 && !tier.rewards.empty()) tiers.Datas.push_back(tier);
    }
    return !tiers.Datas.empty();
}
bool readActivity(QServerActivityConfigLittleGiftItem& gift, const Json&) { return gift.IsOpen = true; }

bool readActivity(QServerActivityConfigLuckyLotteryItem& draw, const Json& entry) {
    const Json& rows = entry["extra_params"];
    draw.RewardsList = ActivityRow::rewardsIn(rows[0].text());
    for (auto& piece : split(rows[1].text(), "|"))
        if (auto rewards = ActivityRow::rewardsIn(piece); !rewards.empty()) draw.SpecialRewardsList.push_back(rewards);
    return !draw.RewardsList.empty();
}
bool readActivity(QServerActivityConfigExchangeItem& exchange, const Json& entry) {
    const Json& rows = entry["extra_params"];
    for (auto& text : rows.items()) {
        ActivityRow row(text);
        bool isNegative = row.number(0) < 0 || row.number(1) < 0 || row.number(2) < 0 || row.number(3) < 0;
        if (text.text().empty() || isNegative) continue;
        exchange.ConfigList.push_back({row.number(0), row.number(1), row.number(2), row.number(3), row.number(4)});
    }
    return !rows.items().empty();
}
// Rewards that can't be read spoil the whole race: who wins it would go without them.
bool readActivity(QServerActivityConfigRankItem& race, const Json& entry) {
    race.RankType = QServerActivityRankType(entry["rank_type"].integer());
    if (int(race.RankType) <= 0) return false;
    for (auto& text : entry["extra_params"].items()) {
        ActivityRow row(text);
        if (row.number(0) < 0 || row.isEmpty(1) || row.isEmpty(2)) continue;
        QServerActivityConfigRankLvItem place{row.number(0), row.rewards(1), row.rewards(2)};
        if (place.rewards.empty() || place.firstRewards.empty()) return false;
        race.Values.push_back(place);
    }
    return !race.Values.empty();
}

template <class Activity>
std::optional<Activity> read(const Json& entry) {
    Activity activity;
    if (!readActivity(activity, entry)) return {};
    activity.StartTime = entry["start_time"].text();
    activity.EndTime = entry["end_time"].text();
    return activity;
}
template <class Activity>
void readInto(std::optional<Activity>& place, const Json& entry) {
    if (auto activity = read<Activity>(entry)) place = activity;
}
}

std::optional<QServerActivityConfig> QServerActivityConfig::Parse(const std::string& reply) {
    const Json activities = Json::parse(reply)["data"]["activities"];
    if (activities.items().empty()) return {};
    QServerActivityConfig config;
    for (auto& entry : activities.items()) switch (QServerActivityType(entry["activity_type"].integer())) {
            using enum QServerActivityType;
            case 累计充值: readInto(config.TotalPayActivity, entry); break;
            case 小礼包: readInto(config.LittleGiftActivity, entry); break;
            case 翻牌抽奖: readInto(config.LuckyLotteryActivity, entry); break;
            case 累计消费: readInto(config.TotalConsumeActivity, entry); break;
            case 许愿: readInto(config.WishingActivity, entry); break;
            case 兑换: readInto(config.ExchangeActivity, entry); break;
            case 排行:
                if (auto race = read<QServerActivityConfigRankItem>(entry)) config.RankActivities.push_back(*race);
                break;
            case 无: break;
        }
    return config;
}

// ---- Races --------------------------------------------------------------------------------------------------------

std::optional<NewServerActivityRankData> NewServerActivityRankData::Parse(const Json& list) {
    if (!list.is(Json::Object)) return {};
    NewServerActivityRankData data;
    for (auto [key, entry] : list.members()) {
        auto type = readInt(key);
        if (!type) continue;
        auto& rank = data.ranks[*type];
        if (!entry.is(Json::Object)) continue;
        rank = {.json = entry,
                .uid = entry["uid"].text(),
                .score = entry["score"].integer(),
                .baseArchive = entry["archive_base"].text(),
                .time = entry["created_at"].text(),
                .rankType = *type};
    }
    return data;
}

// `call` gets the object that waits, and says whether this platform has such servers.
static void askNewServers(const char* tag, Action<std::string> answer, auto call) {
    auto waiting = QSDK_StringCallback::createCallback(tag, answer);
    if (!call(waiting->object()->name(), IVyr::METHOD_CALLBACK)) waiting->OnResult("");
}

void QNewServerActivityAPI::getNewServerActivityConfig(
    Action<std::string, std::optional<QServerActivityConfig>> callback) {
    Action<std::string> answer(
        [callback](const std::string& text) { callback(text, QServerActivityConfig::Parse(text)); });
    askNewServers("getNewServerActivityConfig", answer, [](auto& object, auto operation) {
        return QSDKControl::getVyr().getNewServerActivityConfig(object, operation);
    });
}

void QNewServerActivityAPI::uploadRank(const std::string& type, int score,
                                       Action<std::string, bool, int, Ranks> callback) {
    Action<std::string> answer([callback](const std::string& text) {
        const Json reply = Json::parse(text), &data = reply["data"];
        int stage = data.is(Json::Object) ? data["stage"].integer() : -1;
        callback(text, reply["status"].integer() == 1, stage, NewServerActivityRankData::Parse(data["list"]));
    });
    askNewServers("uploadNewServerRank", answer, [&](auto& object, auto operation) {
        return QSDKControl::getVyr().uploadNewServerRankResult(type, score, object, operation);
    });
}

void QNewServerActivityAPI::getRanks(const std::string& type, Action<std::string, Ranks> callback) {
    Action<std::string> answer([callback](const std::string& text) {
        callback(text, NewServerActivityRankData::Parse(Json::parse(text)["data"]["list"]));
    });
    askNewServers("getNewServerRanks", answer, [&](auto& object, auto operation) {
        return QSDKControl::getVyr().getNewServerRanks(type, object, operation);
    });
}
