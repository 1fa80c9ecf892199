#include "game/flow/test_scripts.h"

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "game/core/developer_page.h"
#include "game/core/player_data_manager.h"
#include "game/flow/game_options.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/my_extend_script.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(TestButton)
DESCRIBE_TYPE(TestChild)
DESCRIBE_TYPE(TestClassToString)
DESCRIBE_TYPE(Mdtest, optional(coin))
DESCRIBE_TYPE(RuntimeVersion)
DESCRIBE_TYPE(TexC, fields(dd, s))
DESCRIBE_TYPE(blessTest)
DESCRIBE_TYPE(Test_scale, optional(ScaleSpeed, MaxScale, MinScale))
DESCRIBE_TYPE(Flip, optional(force, upforce))
DESCRIBE_TYPE(GetAward, calls(onDoCheckResult))
DESCRIBE_TYPE(MTest, calls(OnGotServerItemReward, vipInfo, CloseSheet))

namespace {
Global<std::string> findings;
void tell(const std::string& finding) {
    logInfo(finding);
    findings.get() += finding + "\n";
}

struct TestClass {
    int UP_index = 0, index = 1;
    std::vector<int> UP_list;
    DESCRIBE(TestClass, fields(UP_index, index, UP_list))
};
}

void TestButton::onEnabled() { object()->setActive(GameOptions::Instance()->AllowTestButton); }
static int countShown(ObjectRef object) {
    int count = object->active();
    for (ObjectRef child : object->children()) count += countShown(child);
    return count;
}
void TestChild::onStarted() { tell(fillIn("{0} objects are shown here", countShown(object()))); }
void TestClassToString::onStarted() {
    for (auto& field : typeOf<TestClass>().fields()) tell(field.name);
}
void Mdtest::onStarted() {
    dd = StringEncryption::EncryptInit(coin);
    tell(fillIn("{0} is hidden as {1} and read as {2}", coin, dd, StringEncryption::DecryptInit(dd)));
}
void RuntimeVersion::onStarted() { tell("made by GCC " __VERSION__); }
void TexC::onFrame() { dd->text = MyExtendScript::SetDeletLine(s); }

void blessTest::onDisabled() { logInfo("voer"); }

void Test_scale::onEnabled() { InitialScale = object()->scale().x; }
void Test_scale::onFrame() {
    const float scale = object()->scale().x;
    if (Keys::pressed("a") && scale < InitialScale * MaxScale) grow(ScaleSpeed);
    if (Keys::pressed("d") && scale > InitialScale * MinScale) grow(-ScaleSpeed);
}
void Test_scale::grow(float part) { object()->setScale(object()->scale() * (1 + part)); }

void Flip::onStarted() { ground = object()->offset(); }
void Flip::onFrame() {
    constexpr float kWeight = 1300;
    if (Pointer::pressed()) {
        pace = pace + upforce;
        turning += force;
    }
    pace.y -= kWeight * Clock::delta();
    Vec2 at = object()->offset() + pace * Clock::delta();
    if (at.y <= ground.y) {
        at.y = ground.y;
        pace = {};
        turning = 0;
    }
    turn += turning * Clock::delta();
    object()->setOffset(at);
    object()->setAngles({0, 0, turn});
}

Global<Action<bool>> GetAward::OnResult;
void GetAward::onDoCheckResult(std::string data) {
    logInfo("onDoCheckResult:" + data);
    OnResult.get()(Json::parse(data)["status"].integer() == 1);
}

void MTest::OnGotServerItemReward(std::string reward) {
    constexpr int kOpensStages = 3;
    logInfo("获取到服务器的奖励信息:" + reward);
    std::vector<GoodsInfo> goods;
    bool opensStages = false;
    const Json message = Json::parse(reward);
    for (const Json& entry : message["data"].items()) {
        const auto parts = split(entry.text(), "_");
        std::vector<int> numbers;
        for (auto& part : parts) numbers.push_back(readInt(part, -1));
        if (!numbers.empty() && numbers[0] == kOpensStages) {
            opensStages = true;
            continue;
        }
        if (numbers.size() != 3 || numbers[2] <= 0 || !GoodsGrants::CanGive(numbers[1], numbers[2]))
            return tell("no such reward, so nothing is granted: " + entry.text());
        goods.emplace_back(numbers[1], numbers[2], 1);
    }
    {
        SettingsStore::Group together(settings());
        if (opensStages) PlayerDataManager::Instance()->setCurrentMaxLevel(PlayerData::MaxScene, TOLLGATE_MODE::普通);
        for (auto& one : goods) GoodsGrants::AddAllData(one.Type, one.Num);
    }
    if (!goods.empty()) GoodsGrants::SetGetWindowUI(goods);
}

void MTest::vipInfo() {
    for (const VipInfo& level : VipTowerSys::VipList())
        tell(fillIn("{0} from {1}: energy +{2}, experience x {3}, gold x {4}, frame {5}", level.vipName,
                    level.totalMoney, level.addEnergyCeiling, level.expMulitple, level.coinMulitple, level.headBox));
}

// ---- The developers' page -----------------------------------------------------------------------------------------

static Ref<MTest> sheet() {
    if (auto shown = findFirst<MTest>()) return shown;
    return makeFrom("Trials")->get<MTest>();
}
static const DeveloperPage trialsPage(
    "Trials",
    [](const std::string&) {
        return "The sheet has small components to try. A reward is typed as in {\"data\": [\"1_2_500\"]}, an "
               "award check as in {\"status\": 1}\n" +
               *findings;
    },
    {{"Open the sheet",
      [](const std::string&) {
          sheet();
          Object::find("Developer")->hide();
      }},
     {"Reward", [](const std::string& typed) { sheet()->OnGotServerItemReward(typed); }},
     {"Award check",
      [](const std::string& typed) {
          GetAward::OnResult = Action<bool>([](bool isGood) { tell(isGood ? "the award is fine" : "no award"); });
          sheet()->get<GetAward>()->onDoCheckResult(typed);
      }},
     {"VIP levels", [](const std::string&) { sheet()->vipInfo(); }},
     {"Clear", [](const std::string&) { findings = ""; }}});
