#include "game/flow/developer_commands.h"

#include "engine/base/lists.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/keys.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_options.h"
#include "game/flow/goods_grants.h"
#include "game/sdk/qkalvora.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/tips_window.h"

static bool tell(const std::string& text) { return TipsWindow::Instance()->CreatTips(text), true; }
static void openStages(int upTo, TOLLGATE_MODE mode) { PlayerDataManager::Instance()->setCurrentMaxLevel(upTo, mode); }

static bool setTime(const std::string& text) {
    auto time = DateTime::parse(text);
    if (!time) return false;
    TimeDataManager::SetNowTime(*time);
    return tell("修改时间为" + TimeDataManager::NowTime().dayText());
}

// Each gets what stands behind its word, and says whether it made sense.
using Command = bool (*)(const std::string& text);
static const std::map<std::string, Command> commands{
    {"KeepFirstStage", [](auto&) { return openStages(1, TOLLGATE_MODE::普通), true; }},
    {"OpenStages",
     [](auto&) {
         for (auto mode : {TOLLGATE_MODE::普通, TOLLGATE_MODE::精英}) openStages(PlayerData::MaxScene, mode);
         return true;
     }},
    {"GainExperience", [](auto&) { return GoodsGrants::SetPlayData(100000, true), true; }},
    {"SkipTutorials", [](auto&) { return TutorialStepAnaly::noTutorial = true, true; }},
    {"LimitMemory", [](auto&) { return GameOptions::Instance()->isLowDevice = true, tell("开限制"); }},
    {"FreeMemory", [](auto&) { return GameOptions::Instance()->isLowDevice = false, tell("关限制"); }},
    {"Test", [](auto&) { return GameOptions::Instance()->AllowTestButton = true, tell("测试"); }},
    {"DeleteCards", [](auto&) { return CardDataManager::Instance()->DeleteAllCard(), tell("删卡牌"); }},
    {"SetTime", setTime},
};

static bool grant(const std::string& text) {
    auto parts = split(text, "_");
    auto id = readInt(parts[0]), count = parts.size() == 2 ? readInt(parts[1]) : std::nullopt;
    if (!id || !count) return false;
    GoodsGrants::AddAllData(*id, *count, OUTPUTTYPE::兑换码, 1, true);
    return true;
}

static XmlNode words() { return keys().child("commands"); }

static bool isListed(const char* list, const std::string& id) {
    return contains(split(words().attribute(list), ","), id);
}

bool isDeveloperCommand(const std::string& code) {
    return code.starts_with(words().attribute("prefix")) &&
           (isListed("channels", QKalvora::getChannelID()) || isListed("players", QKalvora::UID()));
}

static bool run(const std::string& text) {
    for (XmlNode command : words()) {
        std::string word = command.attribute("word");
        bool takesText = command.find("takes").has_value();
        if (takesText ? text.starts_with(word) : text == word)
            return commands.at(command.attribute("does"))(text.substr(word.size()));
    }
    return grant(text);
}

void runDeveloperCommand(const std::string& code) {
    if (!run(replace(code, words().attribute("prefix"), ""))) tell("指令无效");
}
