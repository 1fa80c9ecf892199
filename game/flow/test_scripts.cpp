#include "game/flow/test_scripts.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/core/frame.h"
#include "engine/core/shared.h"
#include "engine/core/template.h"
#include "engine/core/values.h"
#include "engine/screen/input.h"
#include "engine/screen/screen.h"
#include "engine/world/camera.h"
#include "game/core/developer_page.h"
#include "game/core/player_data_manager.h"
#include "game/flow/game_options.h"
#include "game/items/goods_grants.h"
#include "game/sdk/ios_archive_manager.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/my_extend_script.h"
#include "game/ui/text/new_emoji_text.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(TestButton)
DESCRIBE_TYPE(TestChild)
DESCRIBE_TYPE(TestClassToString)
DESCRIBE_TYPE(Mdtest, optional(coin))
DESCRIBE_TYPE(RuntimeVersion)
DESCRIBE_TYPE(TestSerial)
DESCRIBE_TYPE(Main)
DESCRIBE_TYPE(TexC, fields(dd, s))
DESCRIBE_TYPE(blessTest)
DESCRIBE_TYPE(Test_scale, optional(ScaleSpeed, MaxScale, MinScale))
DESCRIBE_TYPE(Flip, optional(force, upforce))
DESCRIBE_TYPE(SetUp, fields(sensitivity, maxturnSpeed, maxTilt, posRate))
DESCRIBE_TYPE(test, fields(tager), optional(motionAxial1, motionAxial2, motionMode, setUp, ReversePosition))
DESCRIBE_TYPE(GetAward, calls(onDoCheckResult))
DESCRIBE_TYPE(Data1, fields(a, b))
DESCRIBE_TYPE(Data2, fields(c, data))
DESCRIBE_TYPE(MTest, fields(h, h1), optional(newData, data1),
              calls(OnGotServerItemReward, vipInfo, ReadDataS, TestScroll, testjson, test33, dd, dd1, loadAsset, btn,
                    TestClass, destroy, destroyI, debug, CloseSheet))

namespace {
Global<std::string> findings;
void tell(const std::string& finding) {
    logInfo(finding);
    findings.get() += finding + "\n";
}

template <class T>
void tellRecord(const T& record) {
    tell(writeRecord(typeOf<T>(), &record).write());
}

struct TestClassB {
    int UP_indexB = 0, indexB = 1;
    DESCRIBE(TestClassB, fields(UP_indexB, indexB))
};
struct TestClass {
    int UP_index = 0, index = 1;
    std::vector<int> UP_list;
    std::vector<TestClassB> UP_listclass;
    DESCRIBE(TestClass, fields(UP_index, index, UP_list, UP_listclass))
};
struct HeroAttribute {
    std::string ID, Name, AssetName;
    int HP = 0, Attack = 0, Defence = 0, ActPoints = 0;
    float ActSpeed = 0;
    int Hit = 0, Dodge = 0, Critical = 0;
    DESCRIBE(HeroAttribute, fields(ID, Name, AssetName, HP, Attack, Defence, ActPoints, ActSpeed, Hit, Dodge, Critical))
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
void TestSerial::onStarted() {
    const std::vector<HeroAttribute> heroes(3);
    tell(fillIn("{0} heroes have no name", heroes.size()));
}
void TexC::onFrame() { dd->text = MyExtendScript::SetDeletLine(s); }
void Main::onStarted() { object()->get<NewEmojiText>()->text = "本组件支持图片<t=1,90001>"; }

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

void test::onEnabled() {
    if (auto camera = object()->below<Camera>()) camera->backdrop = Backdrop::Sky;
}
void test::onLateFrame() {
    constexpr float kPart = .2f;
    if (!tager) return;
    // A desk isn't tilted: the pointer stands in for that, from -1 at one edge to 1 at the other.
    const Vec2 place = Screen::toWorld(Pointer::place()), half = Screen::size() / 2;
    Vec3& at = m_tagerTransform;
    if (motionAxial1 == MotionAxial::All && motionAxial2 == MotionAxial::All) {
        at.y = mix(at.y, -place.y / half.y * setUp.maxturnSpeed * ReversePosition.y, kPart);
        at.z = mix(at.z, place.x / half.x * setUp.maxTilt * ReversePosition.z, kPart);
    }
    if (motionMode != MotionMode::Postion) return;
    const Vec3 goal = Vec3{at.x, -at.y, at.z} * setUp.posRate;
    tager->setPosition(mix(tager->position(), goal, std::min(1.f, Clock::delta() * setUp.sensitivity)));
}

Global<Action<bool>> GetAward::OnResult;
void GetAward::onDoCheckResult(std::string data) {
    logInfo("onDoCheckResult:" + data);
    OnResult.get()(Json::parse(data)["status"].integer() == 1);
}

void MTest::onStarted() {
    data = {100, {99, 98}};
    tellRecord(data);
    tellRecord(newData);
    tellRecord(data1);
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

void MTest::SaveDataS(const std::string& path, const Json& object) {
    replaceFile(IOSArchiveManager::fileOf(path), object.write());
}
void MTest::ReadDataS(std::string path) {
    tell("44");
    tell(readFile(IOSArchiveManager::fileOf(path)));
}

void MTest::TestScroll(Vec2 place) { tell(fillIn("{0}, {1}", place.x, place.y)); }
void MTest::testjson() {
    tell(settings().text("name"));
    tellRecord(::TestClass());
}
void MTest::test33() {
    for (int points : {100, 80}) tellRecord(HeroAttribute{.ActPoints = points});
}
void MTest::dd() { tell("jump"); }
void MTest::dd1() { tell("jump1"); }
void MTest::loadAsset() { tell("end"); }
void MTest::btn() { tell("9999"); }
void MTest::TestClass() {
    Shared a{Data1{.a = 99}}, b = a;
    a = Shared{Data1()};
    tell(a == b ? "true" : "false");
}
void MTest::destroy() {
    h->destroy();
    tell(h->name());
}
void MTest::destroyI() {
    const std::string name = h1->name();
    h1->destroyNow();
    tell(name);
}
void MTest::debug() { tell(h->name() + " " + h1->name()); }

// ---- The developers' page -----------------------------------------------------------------------------------------

static Ref<MTest> sheet() {
    if (auto shown = findFirst<MTest>()) return shown;
    return makeFrom("Trials")->get<MTest>();
}
// "name and what it takes"
static std::array<std::string, 2> words(const std::string& typed) {
    const size_t blank = std::min(typed.find(' '), typed.size());
    return {typed.substr(0, blank), typed.substr(std::min(blank + 1, typed.size()))};
}
static const DeveloperPage trialsPage(
    "Trials",
    [](const std::string&) {
        return "The sheet has small components to try. A reward is typed as in {\"data\": [\"1_2_500\"]}, an "
               "award check as in {\"status\": 1}\n"
               "To save a file, type its name and JSON or a text: mine {\"hp\": 5}\n"
               "To call: ReadDataS mine, testjson, test33, dd, dd1, loadAsset, btn, TestClass, debug, destroy, "
               "destroyI\n" +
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
     {"Save",
      [](const std::string& typed) {
          const auto [name, text] = words(typed);
          const Json object = Json::parse(text);
          MTest::SaveDataS(name, object.is(Json::Absent) ? Json(text) : object);
      }},
     {"Call",
      [](const std::string& typed) {
          const auto [operation, text] = words(typed);
          sendMessage(sheet()->object()->name(), operation, text);
      }},
     {"Clear", [](const std::string&) { findings = ""; }}});
