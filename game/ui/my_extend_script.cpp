#include "game/ui/my_extend_script.h"

std::vector<int> MyExtendScript::ToIntArray(const std::string& text, std::string_view separator) {
    return text.empty() ? std::vector<int>() : StringToArray<int>(text, parseInt, separator);
}
std::vector<float> MyExtendScript::ToFloatArray(const std::string& text, std::string_view separator) {
    return StringToArray<float>(text, parseFloat, separator);
}

Ref<Image> MyExtendScript::SetSprite(Ref<Image> image, Sprite sprite, std::optional<Vec2> box, bool forceTo) {
    image->sprite = sprite;
    image->setNativeSize();
    if (box) image->object()->setSize(Fit(image->object()->size(), *box, forceTo));
    return image;
}

Vec2 MyExtendScript::Fit(Vec2 size, Vec2 box, bool forceTo) {
    bool isSmaller = size.x < box.x && size.y<box.y, isLarger = size.x> box.x || size.y > box.y;
    if (!isLarger && !(forceTo && isSmaller)) return size;
    if (size.x * box.y > size.y * box.x) return {box.x, size.y * box.x / size.x};
    return {size.x * box.y / size.y, box.y};
}

std::string MyExtendScript::SetDeletLine(const std::string& text) {
    std::u32string struck;
    for (char32_t character : toCharacters(text)) struck += {character, U'\u0336'};
    return toUtf8(struck);
}

int MyExtendScript::FloatToInt(float value, int qzff) {
    int whole = cut(value);
    switch (qzff) {
        case 0: return whole;
        case 1: return whole + 1;
        case 2: return whole + (value - float(whole) >= .5f);
        case 3: return roundToEven(value);
        default: return 0;
    }
}
