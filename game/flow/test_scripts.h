#pragma once
// Small components that developers put on an object to look at one part of the game. Their sheet is the template
// Trials, which the developers' page of that name opens. Screens of players have none of them but TestButton.
#include "engine/screen/widget.h"

class Json;

// Only there while test buttons are allowed
class TestButton : public Component {
public:
    void onEnabled() override;
    DESCRIBED
};

// What these find out stands in the log and on the page.
class TestChild : public Component {  // how many objects are shown here and below
public:
    void onStarted() override;
    DESCRIBED
};
class TestClassToString : public Component {  // what is described of a record
public:
    void onStarted() override;
    DESCRIBED
};
class Mdtest : public Component {  // a number that can't be read at a glance, and back
public:
    int coin = 1200, dd = 0;
    void onStarted() override;
    DESCRIBED
};
class RuntimeVersion : public Component {
public:
    void onStarted() override;
    DESCRIBED
};

class TestSerial : public Component {  // heroes about whom nothing is known
public:
    void onStarted() override;
    DESCRIBED
};

class TexC : public Component {  // strikes a text through
public:
    Ref<Label> dd;
    std::string s;
    void onFrame() override;
    DESCRIBED
};
class Main : public Component {  // a text with a picture in it
public:
    void onStarted() override;
    DESCRIBED
};

class blessTest : public Component {  // tells the log when it is switched off
public:
    void onDisabled() override;
    DESCRIBED
};

// Grows with A, shrinks with D. Particles on it do, too.
class Test_scale : public Component {
public:
    float ScaleSpeed = .1f, MaxScale = 2.5f, MinScale = .5f;  // each time; of the size that it began with
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void grow(float part);
    float InitialScale = 1;
};

// Hops and turns over with each tap; where it lands it stops turning.
class Flip : public Component {
public:
    float force = 700;  // degrees a second
    Vec2 upforce{0, 420};
    void onStarted() override;
    void onFrame() override;
    DESCRIBED

private:
    Vec2 ground, pace;
    float turn = 0, turning = 0;
};

// Moves a thing as the device is tilted.
ENUM(MotionAxial, All = 1, None, x, y, z)
ENUM(MotionMode, Postion = 1, Rotation, All)
struct SetUp {
    float sensitivity = 15, maxturnSpeed = 35, maxTilt = 35, posRate = 1.5f;
    DESCRIBED
};
class test : public Component {
public:
    MotionAxial motionAxial1 = MotionAxial::y, motionAxial2 = MotionAxial::None;  // it is only moved with All in both,
    MotionMode motionMode = MotionMode::Rotation;                                 // and Postion here
    SetUp setUp;
    ObjectRef tager;
    Vec3 ReversePosition{1, 1, 1};
    void onEnabled() override;
    void onLateFrame() override;
    DESCRIBED

private:
    Vec3 m_tagerTransform;
};

// Hears from the phone whether an award may be given: {"status": 1}
class GetAward : public Component {
public:
    static Global<Action<bool>> OnResult;
    void onDoCheckResult(std::string data);
    DESCRIBED
};

struct Data1 {
    int a = 0;
    float b = 0;
    DESCRIBED
};
struct Data2 {
    int c = 0;
    Data1 data;
    DESCRIBED
};

class MTest : public Component {
public:
    Data2 data, newData;
    Data1 data1;
    ObjectRef h, h1;
    // {"data": ["1_2_500", "3_0_0"]}: 500 of the goods 2; a first 3 opens all stages. If one entry makes no sense,
    // nothing is granted.
    void OnGotServerItemReward(std::string reward);
    void vipInfo();
    static void SaveDataS(const std::string& path, const Json& object);  // as "path.bin" in the player's data folder
    void ReadDataS(std::string path);
    void TestScroll(Vec2 place);
    void testjson();
    void test33();
    void dd();
    void dd1();
    void loadAsset();
    void btn();
    void TestClass();
    void destroy();   // h, at the end of the frame
    void destroyI();  // h1, at once
    void debug();
    void CloseSheet() { object()->destroy(); }
    void onStarted() override;
    DESCRIBED
};
