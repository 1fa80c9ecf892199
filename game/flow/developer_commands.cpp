#include "game/flow/developer_commands.h"

#include "engine/base/lists.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/ads_mail/mail_system.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/keys.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_options.h"
#include "game/flow/test_scripts.h"
#include "game/items/goods_grants.h"
#include "game/legends/epic_mission_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

static void answerInvalid() { sayTip("指令无效"); }
static void openStages(int upTo, TOLLGATE_MODE mode) { PlayerDataManager::Instance()->setCurrentMaxLevel(upTo, mode); }

static void limitMemory(bool isLimited) {
    GameOptions::Instance()->isLowDevice = isLimited;
    sayTip(isLimited ? "开限制" : "关限制");
}

static void showTestButtons() {
    GameOptions::Instance()->AllowTestButton = true;
    for (auto& [id, panel] : UIManagerBase::Instances()->Panel)  // those that were opened before have hidden theirs
        for (auto& button : panel->allBelow<TestButton>(Hidden::With)) button->object()->show();
    sayTip("测试");
}

static void setTime(const std::string& text) {
    auto time = DateTime::parse(text);
    if (!time) return answerInvalid();
    TimeDataManager::SetNowTime(*time);
    sayTip("修改时间为" + TimeDataManager::NowTime().dayText());
}

static void forceVipLevel(const std::string& level) {
    if (auto number = readInt(level)) VipTowerSys::ForceVipLevel(*number);
    else answerInvalid();
}

static void openMissions(const std::string& count) {
    const int stage = indexOf(std::array{"十", "二十", "三十"}, count);
    if (stage < 0) return answerInvalid();
    EpicMissionManager::AutoCompleteMission(stage);
    sayTip("开启前" + count);
}

// Each gets what stands behind its word.
using Command = void (*)(const std::string& text);
static const std::map<std::string, Command> commands{
    {"KeepFirstStage", [](auto&) { openStages(1, TOLLGATE_MODE::普通); }},
    {"OpenStages",
     [](auto&) {
         for (auto mode : {TOLLGATE_MODE::普通, TOLLGATE_MODE::精英}) openStages(PlayerData::MaxScene, mode);
     }},
    {"GainExperience", [](auto&) { GoodsGrants::SetPlayData(100000, true); }},
    {"SkipTutorials", [](auto&) { TutorialStepAnaly::noTutorial = true; }},
    {"LimitMemory", [](auto&) { limitMemory(true); }},
    {"FreeMemory", [](auto&) { limitMemory(false); }},
    {"Test", [](auto&) { showTestButtons(); }},
    {"DeleteCards",
     [](auto&) {
         CardDataManager::Instance()->DeleteAllCard();
         sayTip("删卡牌");
     }},
    {"DeleteMails", [](auto&) { MailSystem::DelteAllMail(); }},
    {"ForceVipLevel", forceVipLevel},
    {"SetTime", setTime},
    {"OpenMissions", openMissions},
};

static void grant(const std::string& text) {
    auto parts = split(text, "_");
    auto id = readInt(parts[0]), count = parts.size() == 2 ? readInt(parts[1]) : std::nullopt;
    if (!id || !count) return answerInvalid();
    GoodsGrants::AddAllData(*id, *count, OUTPUTTYPE::兑换码, 1, true);
}

static XmlNode words() { return keys().child("commands"); }

static bool isListed(const char* list, const std::string& id) {
    return contains(split(words().attribute(list), ","), id);
}

bool isDeveloperCommand(const std::string& code) {
    return code.starts_with(words().attribute("prefix")) &&
           (isListed("channels", QKalvora::getChannelID()) || isListed("players", QKalvora::UID()));
}

void runDeveloperCommand(const std::string& code) {
    std::string text = replace(code, words().attribute("prefix"), "");
    for (XmlNode command : words()) {
        std::string word = command.attribute("word");
        bool takesText = command.find("takes").has_value();
        if (takesText ? text.starts_with(word) : text == word)
            return commands.at(command.attribute("does"))(text.substr(word.size()));
    }
    grant(text);
}
