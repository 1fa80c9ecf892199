#pragma once
// Components that authors put on texts, pictures and input fields.
#include "engine/screen/controls.h"

struct ImageArray {
    std::vector<Sprite> sprite;
    DESCRIBED
};

// Draws the number that the label of its object says with pictures of digits. All places share the first set of
// pictures; else the text is "7*12*3", and each place has pictures for whole numbers.
class NumberToImage : public Component {
public:
    std::vector<Ref<Image>> image;  // the places, from left to right
    std::vector<ImageArray> imageArray;
    bool UseSameImageArray = false;
    bool SetBlankToZero = true;  // 007

    void SetNum2Image();
    void onEnabled() override { SetNum2Image(); }
    DESCRIBED

private:
    void show(size_t place, size_t set, int number);
};

// Authored texts say "\n" where a line ends.
class VardelTextLineFeed : public Component {
public:
    Ref<Label> myText;
    void onEnabled() override;
    DESCRIBED
};

bool isReadOn();  // Return was pressed, or any key of the fight: who has just fought by them reads by them, too

// Writes a text letter by letter, as people speak. The first tap or key shows all of it, the next one goes on.
class TypedText : public Component {
public:
    Ref<Label> Words;
    Event<> next;
    float pace = 30;  // letters a second
    void GoOn();
    void onFrame() override;
    DESCRIBED

private:
    std::string said;
};

// Keeps what is typed short: Chinese characters count twice.
class InputFieldCharacterLitmit : public Component {
public:
    Ref<InputField> inputField;
    int MaxLimit = 12;
    void onStarted() override;
    void SplitNameByUnicode(std::string text);
    void CheckStr() {}
    DESCRIBED
};

// Makes the parent as large as this text, with a margin.
class TextParentFitter : public Widget {
public:
    Vec2 minSizeOfParent{200, 100}, offsetOfParent{60, 30}, parentSize;
    void onResized() override;
    DESCRIBED
};

// Tells somebody how large its object has become.
class ContentSizeFitterEvent : public Widget {
public:
    Action<Vec2> change;
    void onResized() override { change(object()->size()); }
    DESCRIBED
};
struct ContentSizeFitterExtensions {
    static void CallBack(ObjectRef fitter, Action<Vec2> callback);
};

// Shows one picture after the other.
class ImgSwitch : public Component {
public:
    Ref<Image> Img;
    std::vector<Sprite> sprite;
    float time = .1f;  // seconds for each
    int CurrNum = 0;
    ObjectRef SetT, SetF;  // shown once it has stopped, and hidden when it begins

    void ChangImg();
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED
};

// What a thing in the world is called.
class NameTip : public Component {
public:
    std::string ThisName;
    DESCRIBED
};
