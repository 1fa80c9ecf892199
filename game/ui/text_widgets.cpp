#include "game/ui/text_widgets.h"

#include "engine/base/text.h"
#include "engine/screen/input.h"
#include "game/battle/combatants/joystick.h"
#include "game/core/mdebug.h"

DESCRIBE_TYPE(ImageArray, fields(sprite))
DESCRIBE_TYPE(NumberToImage, fields(image, imageArray, UseSameImageArray, SetBlankToZero), calls(SetNum2Image))
DESCRIBE_TYPE(VardelTextLineFeed)
DESCRIBE_TYPE(TypedText, fields(Words, next, pace), calls(GoOn))
DESCRIBE_TYPE(InputFieldCharacterLitmit, fields(MaxLimit))
DESCRIBE_TYPE(TextParentFitter, fields(minSizeOfParent, offsetOfParent))
DESCRIBE_TYPE(ContentSizeFitterEvent)
DESCRIBE_TYPE(ImgSwitch, fields(Img, sprite, time), optional(SetT, SetF))
DESCRIBE_TYPE(NameTip, fields(ThisName))

// ---- Numbers as pictures ------------------------------------------------------------------------------------------

void NumberToImage::show(size_t place, size_t set, int number) {
    const bool has = set < imageArray.size() && number >= 0 && number < int(imageArray[set].sprite.size());
    if (has) image[place]->sprite = imageArray[set].sprite[number];
    image[place]->object()->setActive(has);
}

void NumberToImage::SetNum2Image() {
    std::string text = get<Label>()->text;
    if (text.empty()) text = "0";
    if (UseSameImageArray) {
        if (text.size() > image.size()) text = std::string(image.size(), '9');
        text.insert(0, image.size() - text.size(), SetBlankToZero ? '0' : ' ');
        for (size_t i = 0; i < image.size(); i++) show(i, 0, text[i] - '0');
        return;
    }
    auto numbers = split(text, "*");
    for (size_t i = 0; i < std::min(numbers.size(), image.size()); i++) {
        const int number = readInt(numbers[i], -1);
        show(i, i, number);
        if (number >= 0) MDebug::Log(number, i, i < imageArray.size() ? imageArray[i].sprite.size() : 0);
    }
}

// ---- Texts --------------------------------------------------------------------------------------------------------

void VardelTextLineFeed::onEnabled() {
    myText = get<Label>();
    myText->text = replace(myText->text, "\\n", "\n");
}

bool isReadOn() { return Keys::pressed("return") || MyJoystickManager::pressedByKeys(); }

void TypedText::onFrame() {
    if (isReadOn()) GoOn();
    if (Words->text != said) {
        said = Words->text;
        Words->written = 0;
    }
    if (Words->written < 1)
        Words->written += Clock::unscaledDelta() * pace / std::max(1.f, float(toCharacters(said).size()));
}
void TypedText::GoOn() {
    if (Words->text == said && Words->written >= 1) return next();
    said = Words->text;  // it may have been said in this very frame
    Words->written = 1;
}

void InputFieldCharacterLitmit::onStarted() {
    inputField = get<InputField>();
    inputField->changed.add(this, &InputFieldCharacterLitmit::SplitNameByUnicode);
}

// A character outside the first plane is two units: all of it counts, and all of it goes.
void InputFieldCharacterLitmit::SplitNameByUnicode(std::string text) {
    std::u32string kept;
    int weight = 0;
    for (char32_t c : toCharacters(text)) {
        weight += c < 0x100 ? 1 : c < 0x10000 ? 2 : 4;
        if (weight > MaxLimit) break;
        kept += c;
    }
    if (std::string shorter = toUtf8(kept); shorter != text) inputField->set(shorter);
}

// ---- Sizes --------------------------------------------------------------------------------------------------------

void TextParentFitter::onResized() {
    ObjectRef parent = object()->parent();
    if (!parent->hasRect()) parent->giveRect();
    Vec2 wanted = object()->size() + offsetOfParent;
    parentSize = {std::max(wanted.x, minSizeOfParent.x), std::max(wanted.y, minSizeOfParent.y)};
    parent->setSize(parentSize);
}

void ContentSizeFitterExtensions::CallBack(ObjectRef fitter, Action<Vec2> callback) {
    fitter->getOrAdd<ContentSizeFitterEvent>()->change = callback;
}

// ---- Pictures -----------------------------------------------------------------------------------------------------

void ImgSwitch::onEnabled() {
    if (SetF) SetF->hide();
    callEvery(time, time, &ImgSwitch::ChangImg);
}
void ImgSwitch::ChangImg() {
    if (!sprite.empty()) Img->sprite = sprite[CurrNum++ % sprite.size()];
}
void ImgSwitch::onDisabled() {
    cancelCall(&ImgSwitch::ChangImg);
    if (SetT) SetT->show();
}
