#pragma once
// Small conversions and fillings that many screens and managers share. Those that take a widget give it back.
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"

struct MyExtendScript {
    // ---- Lists as text: ToIntArray("3_3_3", "_"). What isn't a number throws.
    static bool IsNull(const std::string& text) { return text.empty(); }
    static int AStringToInt(const std::string& text) { return parseInt(text); }
    static std::vector<int> ToIntArray(const std::string& text, std::string_view separator);  // "" gives none
    static std::vector<float> ToFloatArray(const std::string& text, std::string_view separator);
    static std::string ArrayToString(const std::vector<int>& array, std::string_view separator) {
        return join(array, separator);
    }
    static std::string ListToString(const std::vector<int>& list, std::string_view separator) {
        return join(list, separator);
    }
    template <class T, class F>
    static std::vector<T> StringToArray(const std::string& text, F convert, std::string_view separator) {
        std::vector<T> array;
        for (auto& part : split(text, separator)) array.push_back(convert(part));
        return array;
    }
    template <class T>
    static std::string ArrayToString(const std::vector<T>& array, const std::function<std::string(const T&)>& convert,
                                     std::string_view linkText) {
        std::vector<std::string> parts;
        for (auto& element : array) parts.push_back(convert ? convert(element) : "");
        return join(parts, linkText);
    }
    template <class T>
    static std::string ListToString(const std::vector<T>& list, const std::function<std::string(const T&)>& convert,
                                    std::string_view linkText) {
        return ArrayToString(list, convert, linkText);
    }
    template <class T>
    static std::vector<T> ArrToList(std::vector<T> array) {
        return array;
    }
    template <class T>
    static int IndexOf(const std::vector<T>& array, const T& element) {  // -1 if it isn't there
        return indexOf(array, element);
    }

    // ---- Widgets
    template <class T, class F>
    static Ref<T> NotNull(Ref<T> object, F action) {
        if (object) action(object);
        return object;
    }
    static Ref<Label> SetText(Ref<Label> label, const auto& value) {
        label->text = textOf(value);
        return label;
    }
    // The sprite at its own size, shrunk to fit into the box if there is one; `forceTo` also enlarges it.
    static Ref<Image> SetSprite(Ref<Image> image, Sprite sprite, std::optional<Vec2> box = {}, bool forceTo = false);
    static Vec2 Fit(Vec2 size, Vec2 box, bool forceTo);
    static std::string SetDeletLine(const std::string& text);  // struck through

    // ---- Others
    // qzff 0 cuts the fraction, 1 goes on to the next number in any case, 2 from a half on, 3 to the nearest, halves to
    // the even one.
    static int FloatToInt(float value, int qzff);
    template <class T>
    static const T& ADebug(const T& value, const std::string& suffix = "") {
        logInfo(textOf(value) + suffix);
        return value;
    }
    template <class T>
    static const T& ADebugError(const T& value) {
        logError(textOf(value));
        return value;
    }
};

struct UITools {
    // Refills the list with the cells below the parent and adds new ones until there are `count`. All are hidden then:
    // the caller fills and shows those that he needs.
    template <class T>
    static void AutoGenerateCell(Ref<T> pattern, ObjectRef parent, std::vector<Ref<T>>& cells, int count) {
        cells.clear();
        for (ObjectRef child : parent->children()) {
            if (auto cell = child->get<T>()) cells.push_back(cell);
            child->hide();
        }
        while (int(cells.size()) < count) {
            ObjectRef cell = copyOf(pattern->object(), {.parent = parent, .position = Vec3(), .hidden = true});
            cell->setScale(1);
            cells.push_back(cell->get<T>());
        }
    }
};
