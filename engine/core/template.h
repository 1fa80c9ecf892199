#pragma once
// Templates are text files under content/templates: a tree of objects with components, their field values, and what
// a press calls.
//
//     <Window is="SettingWindowManager" title="设置">
//       <Row><Label text="音效"/><Toggle name="Sound" changed="SoundControl"/></Row>
//       <Button style="main" text="返回" click="BaseReturn"/>
//     </Window>
//
// An element is a component type, or is defined in content/elements/*.xml: those say what a Window or a main Button is
// made of, so that all screens look alike. Attributes are:
//   * of the object: name, active, tag, layer, position, angles, scale, and for widgets size, anchor, offset, pivot and
//     stretch. A size is two of: a number, "auto" (as the content needs), "fill" (what is left). Children of rows,
//     columns and grids stand where these put them, unless they have an anchor or stretch of their own;
//   * joint="handR": where it hangs on the figure around it;
//   * is="A, B": further components;
//   * any field of its components ("Type.field" where two have one of that name). Longer values stand in a child
//     <set field="Awards"><item id="1" count="5"/></set>;
//   * events: click="Open", click="Open(3)", click="Shop.Open(3); Hide". The operation is looked for on the nearest
//     object upward that has it, or on the object named.
// <Use template="GoodsCell"/> puts another template there.
//
// A definition may have parameters, written {title} where they go; an attribute whose parameter isn't given is left
// out, and so is a whole element with if="title". <Slot/> is where the children go that the element's user writes. A
// mistake is an AuthoringError with file and line.
#include <functional>
#include <memory>
#include <optional>

#include "engine/core/object.h"

// What a copy differs in. All of it is in place before any hook runs.
struct CopyAs {
    ObjectRef parent = {};
    std::string name = {};  // empty: exactly the original's
    std::optional<Vec3> position = {};
    std::optional<Quat> rotation = {};
    bool hidden = false;  // else as its original is
    std::function<void(Object&)> before = {};
};

ObjectRef copyOf(ObjectRef original, const CopyAs& as = {});               // a whole tree, whatever is alive in it
ObjectRef makeFrom(std::string_view templateName, const CopyAs& as = {});  // throws if there is no such template
bool hasTemplate(std::string_view name);
ObjectRef templateRoot(std::string_view name);  // the original itself, hidden for ever; none if missing
void releaseTemplates();                        // forget the loaded originals

// Builds a tree from authored text, for tests and generated screens.
ObjectRef makeFromText(std::string text, const CopyAs& as = {});
