/*
 * Carries out what the player does to buttons, toggles, sliders, text fields and drop-downs.
 * Presses, drags and clicks arrive through the on... hooks, and most end in a set() that the
 * game's code can call as well. Each set() brings the value into its permitted form, stores it and
 * sends changed only if it differs. As the new value is stored before the handlers run, they can
 * read it or set another one.
 */
#include "engine/screen/controls.h"

#include <algorithm>
#include <cmath>

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"

DESCRIBE_TYPE(Touch, fields(press, release, click, enter, exit, dragStart, dragEnd, drag, takesDrags))
DESCRIBE_TYPE(Button, fields(on, selected, sink))
DESCRIBE_TYPE(Toggle, fields(changed, chosen), optional(group, On, Off), calls(set))
DESCRIBE_TYPE(ToggleGroup, fields(allowNone))
DESCRIBE_TYPE(Slider, fields(changed, low, high, value, whole, on), optional(Bar, Handle), calls(set))
DESCRIBE_TYPE(InputField, fields(changed, entered, text, hint, limit, digits, secret, on))
DESCRIBE_TYPE(DropDown, fields(changed, choices, value), optional(Chosen), calls(Choose))

// ---- Buttons ------------------------------------------------------------------------------------------------------

void Button::changeLook(Look& look, Box2) const {
    // Sends the shift through the widget's own transform, so a turned or scaled button sinks along
    // its own axis.
    look.at.origin = look.at * Vec2{0, -depth};
    if (!on) look.grey = 1;
}
void Button::onPress(Vec2 point) {
    down = on;
    if (on) Touch::onPress(point);
}
void Button::onRelease() {
    // Passes on a release only for a press that was taken, even if the button was switched off in
    // between.
    if (std::exchange(down, false)) Touch::onRelease();
}
void Button::onClick() {
    if (on) Touch::onClick();
}
// Otherwise it would still be pushed in when it is enabled again.
void Button::onDisabled() { down = false, depth = 0; }

// Goes down at once and comes up softly. The face of a box sinks by its lower edge, which then can't be seen.
void Button::onLateFrame() {
    // Coming up takes .12 seconds for any sink: with a sink of 4, a frame of .03 seconds lifts it
    // by 1.
    depth = down ? sink : std::max(0.f, depth - Clock::unscaledDelta() * sink / .12f);
    if (auto box = get<Box>()) box->sunk = std::min(depth, box->edge);
    // Done every frame, so code can simply write to selected.
    if (ObjectRef face = child("Selected")) face->setActive(selected);
    if (ObjectRef face = child("Normal")) face->setActive(!selected);
}

// ---- Toggles ------------------------------------------------------------------------------------------------------

// A screen may set it before its own created hook has run.
void Toggle::begin() {
    // Runs once, whether set() or onCreated() gets here first. It sends no changed for the state
    // at the start.
    if (std::exchange(hasBegun, true)) return;
    if (!group) group = object()->above<ToggleGroup>();
    state = chosen;
    if (state && group) group->current = this;
    if (On) On->setActive(state);
    if (Off) Off->setActive(!state);
}

void Toggle::set(bool on) {
    begin();
    if (on == state) return;
    // Handlers may destroy this toggle, and the Ref then tells so before change(on).
    Ref<Toggle> self = this;
    if (group && on) {
        // The group names the new toggle before the old one reports. If that handler sets a third
        // one, current moves on to it and this toggle never comes on.
        auto old = std::exchange(group->current, self);
        if (old && old != self) old->change(false);
        if (group->current != self) return;  // a handler has chosen another one meanwhile
    } else if (group && group->current == self) group->current = {};
    if (self) change(on);
}

// Leaves the group alone: set() has already updated its current toggle.
void Toggle::change(bool on) {
    if (on == state) return;
    state = on;
    if (On) On->setActive(on);
    if (Off) Off->setActive(!on);
    changed(on);
}

void Toggle::onClick() {
    if (!on) return;
    // The last one in a group without allowNone stays on, but its click is still sent.
    bool lastOne = group && group->current == Ref<Toggle>(this) && !group->allowNone;
    if (!state || !lastOne) guarded(this, "toggle", [&] { set(!state); });
    Button::onClick();
}

void whenChosen(const std::vector<Ref<Toggle>>& tabs, const Action<int>& then) {
    // Each handler keeps its own copy of then and i, so neither has to outlive this call. A tab
    // that is on from the start isn't reported.
    for (size_t i = 0; i < tabs.size(); i++)
        tabs[i]->changed.add([then, i](bool isOn) {
            if (isOn) then(int(i));
        });
}

// ---- Sliders ------------------------------------------------------------------------------------------------------

void Slider::set(float v) {
    // NaN never equals the stored value, so it would be reported as new each time.
    if (std::isnan(v)) return;
    // Rounds first, so a limit that isn't whole can still be the result: with low .5, a value of
    // .2 becomes .5.
    v = clamp(whole ? std::round(v) : v, std::min(low, high), std::max(low, high));
    bool isNew = v != value;
    value = v;
    showValue();
    if (isNew) changed(value);
}
void Slider::showValue() {
    // The handle's middle travels between the insets: at width 200, handle 20 and fraction .25 it
    // is at 55, and the bar's amount of .275 ends right under it.
    const float width = object()->size().x, at = inset() + (width - 2 * inset()) * fraction();
    if (Bar) Bar->amount = Handle && width > 0 ? at / width : fraction();
    if (!Handle) return;
    Handle->setAnchors({0, .5f}, {0, .5f});
    Handle->setOffset({at, 0});
}
void Slider::onEnabled() { showValue(); }
void Slider::onPress(Vec2 point) {
    Touch::onPress(point);
    follow(point);
}
void Slider::onDrag(Vec2 way) {
    Touch::onDrag(way);
    // Takes the pointer's place instead of adding up the ways, so the handle meets the pointer
    // again after being held at an end.
    follow(Pointer::place());
}
void Slider::follow(Vec2 point) {
    if (!on) return;
    Vec2 world = Screen::toWorld(point);
    Vec3 local = object()->toLocal({world.x, world.y, 0});
    Box2 box = object()->box();
    const float way = box.size().x - 2 * inset();
    // The reverse of showValue(): 55 less the inset of 10 is 45 of 180, so .25. A handle as wide
    // as the slider leaves no way to divide by.
    if (way > 0) set(low + (high - low) * clamp01((local.x - box.low.x - inset()) / way));
}

// ---- Writing ------------------------------------------------------------------------------------------------------

void InputField::set(std::string to) {
    auto characters = toCharacters(to);
    // Counts characters, not bytes, so the cut never splits one.
    if (limit > 0 && characters.size() > size_t(limit)) to = toUtf8(characters.substr(0, limit));
    if (to == text) return;
    text = to;
    changed(text);
}

void InputField::type(const std::string& typed) {
    auto all = toCharacters(text), added = toCharacters(typed);
    std::erase_if(added, [&](char32_t c) { return c < ' ' || (digits && !(c >= '0' && c <= '9')); });
    // Code may have shortened the text since the caret was last moved.
    caret = std::min(caret, all.size());
    // With a limit of 10 and 8 characters there, only the first 2 typed ones fit.
    if (limit > 0) added = added.substr(0, std::max(0, limit - int(all.size())));
    all.insert(caret, added);
    // Moves before set(), whose handlers may change the text again; the next key brings the caret
    // back into range.
    caret += added.size();
    guarded(this, "typing", [&] { set(toUtf8(all)); });
}

void InputField::key(const std::string& name) {
    auto all = toCharacters(text);
    caret = std::min(caret, all.size());
    if (name == "backspace" && caret > 0) all.erase(--caret, 1);
    else if (name == "delete" && caret < all.size()) all.erase(caret, 1);
    else if (name == "left" && caret > 0) caret--;
    else if (name == "right" && caret < all.size()) caret++;
    else if (name == "home") caret = 0;
    else if (name == "end") caret = all.size();
    else if (name == "escape") return leave();
    else if (name == "return") {
        // Leaves first, so a handler of entered that starts writing again isn't undone.
        leave();
        return entered.send(text);
    } else return;
    // For keys that only move the caret the text is the same, and set() normally stops there.
    guarded(this, "typing", [&] { set(toUtf8(all)); });
}

void InputField::draw(Paint& paint, Box2 box, const Look&) {
    constexpr float kSeveralLines = 80;  // a field of this height takes them
    TextStyle style;
    style.markup = false;
    style.wrap = box.size().y >= kSeveralLines;
    style.overflow = style.wrap ? Overflow::Shrink : Overflow::Over;
    style.upright = style.wrap ? Upright::Top : Upright::Middle;
    bool showHint = text.empty() && !writing();
    style.colour = showHint ? Colour{.38f, .44f, .62f, .7f} : Colour{.114f, .169f, .353f, 1};
    if (!on) style.colour.a *= .5f;
    box.low.x += 14;
    box.high.x -= 14;
    if (style.wrap) box.high.y -= 12;
    std::string shown = showHint ? hint : text;
    // One star for each character keeps the caret's index right.
    if (secret && !showHint) shown = std::string(characterCount(text), '*');
    TextLayout layout = layoutText(shown, style, box.size());
    // Of a text that is too long the part before the caret shows.
    const size_t at = writing() ? std::min(caret, layout.quads.size() - 1) : 0;
    // With the caret at 230 and room for 200, the text moves left by 32, and the caret's 2 points
    // just fit at the end. Without the keyboard the start shows.
    const float room = box.size().x, beyond = layout.quads[at].box.low.x - room + 2;
    const float left = style.wrap ? 0 : std::max(beyond, 0.f);
    // Letters outside are emptied, not removed, since the caret still looks up its quad by index.
    for (TextQuad& quad : layout.quads)
        if (quad.box.low.x < left || quad.box.high.x > left + room + 1) quad.character = 0, quad.picture = {};
    paint.text(layout, box.low - Vec2{left, 0});
    if (!writing() || std::fmod(Clock::real(), 1.0) > .5) return;
    const float x = box.low.x + layout.quads[at].box.low.x - left;
    const float middle = style.wrap ? box.low.y + layout.quads[at].box.middle().y : box.middle().y;
    paint.box({{x, middle - 13}, {x + 2, middle + 13}}, BoxStyle(Colour{.18f, .48f, .92f, 1}));
}

// ---- Drop-downs ---------------------------------------------------------------------------------------------------

void DropDown::set(int to) {
    // Without choices there is no valid index to clamp to, so the value stays.
    if (choices.empty()) return;
    to = std::clamp(to, 0, int(choices.size()) - 1);
    bool isNew = to != value;
    value = to;
    if (Chosen) Chosen->text = choices[value];
    if (isNew) changed(value);
}
void DropDown::onEnabled() {
    // Only shows the choice: value stays as it is and changed isn't sent.
    if (Chosen && !choices.empty()) Chosen->text = choices[std::clamp(value, 0, int(choices.size()) - 1)];
}
bool DropDown::close() {
    if (!list) return false;
    // Empties the member before destroying the list, so a further close() meanwhile finds nothing
    // to do.
    std::exchange(list, {})->destroy();
    return true;
}
void DropDown::onClick() {
    if (!on) return;
    Button::onClick();
    // A click while the list is open only closes it.
    if (close()) return;
    list = makeFrom("engine/DropDownList", {.parent = object()});
    list->child("Around")->get<Button>()->click.add(this, [this] { close(); });
    ObjectRef pattern = list->below("Choice");
    for (size_t i = 0; i < choices.size(); i++) {
        ObjectRef row = copyOf(pattern, {.parent = list->child("Choices"), .name = "Choice" + std::to_string(i)});
        row->below<Label>(Hidden::With)->text = choices[i];
        row->get<Button>()->click.add(this, [this, i] { Choose(int(i)); });
        row->show();
    }
    // The pattern served for copying and is no choice itself.
    pattern->destroy();
}
void DropDown::Choose(int index) {
    // The list is closed before set() calls the handlers of changed.
    close();
    set(index);
}
