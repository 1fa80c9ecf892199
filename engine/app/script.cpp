#include "engine/app/script.h"

#include <poll.h>
#include <unistd.h>

#include <cstdio>
#include <sstream>
#include <utility>

#include "engine/base/text.h"
#include "engine/core/clock.h"
#include "engine/core/values.h"
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"
#include "engine/screen/widget.h"

void tapAt(Vec2 point) {
    postInput({InputEvent::Move, point, ""});
    postInput({InputEvent::Press, point, ""});
    postInput({InputEvent::Release, point, ""});
}
void pressKey(const std::string& name) {
    postInput({InputEvent::KeyDown, {}, name});
    postInput({InputEvent::KeyUp, {}, name});
}

bool tap(std::string_view path) {
    ObjectRef target = findShown(path);
    if (target) tapAt(middleOf(target));
    return bool(target);
}

static bool call(const std::string& object, const std::string& operation, const std::string& text) {
    ObjectRef target = Object::find(object);
    for (auto& component : target ? target->components() : std::vector<Ref<Component>>())
        if (const Call* call = component->type().call(operation)) {
            auto value = call->parameter ? call->parameter->make() : nullptr;
            if (value) readValue(*call->parameter, value.get(), text);
            guarded(component.get(), operation, [&] { call->invoke(component.get(), value.get()); });
            return true;
        }
    return false;
}

Script::Script(std::string text) : isHeard(text == "-"), isListening(isHeard) {
    if (!isHeard) add(text);
}
void Script::add(const std::string& text) {
    int number = 0;
    for (const std::string& line : split(text, "\n")) {
        number++;
        for (const std::string& part : split(line.substr(0, line.find('#')), ";")) {
            std::string command = trim(part);
            if (command.empty()) continue;
            size_t blank = command.find(' ');
            commands.push_back(
                {command.substr(0, blank), blank == command.npos ? "" : trim(command.substr(blank)), number});
        }
    }
}

void Script::listen() {
    for (pollfd input{STDIN_FILENO, POLLIN, 0}; isListening && poll(&input, 1, 0) > 0;) {
        char text[4096];
        const ssize_t count = ::read(STDIN_FILENO, text, sizeof text);
        isListening = count > 0;
        if (isListening) heard.append(text, size_t(count));
    }
    const size_t end = isListening ? heard.rfind('\n') + 1 : heard.size();
    add(heard.substr(0, end));
    heard.erase(0, end);
}

void Script::step() {
    if (isListening) listen();
    while (at < commands.size() && failure.empty()) {
        const Command& command = commands[at];
        waited = waited < 0 ? 0 : waited + Clock::unscaledDelta();
        if (!run(command)) {
            if (failure.empty()) return;
            failure = command.word + " " + command.rest + ": " + failure;
            if (!isHeard) {
                failure = "line " + std::to_string(command.line) + ", " + failure;
                return;
            }
            std::fprintf(stderr, "script, %s\n", std::exchange(failure, "").c_str());
        }
        at++;
        waited = -1;
        rowsRead = 0;
        if (command.word != "picture") return;  // what was done shows in the next frame
    }
}

static void tellTexts(ObjectRef thing) {
    std::vector<std::string> texts;
    if (auto field = thing->get<InputField>()) texts.push_back(field->text);
    for (auto& label : thing->allBelow<Label>()) texts.push_back(label->shownText());
    if (const std::string all = trim(join(texts, " ")); !all.empty()) std::puts(all.c_str());  // an empty line ends it
}

bool Script::read(ObjectRef thing) {
    auto list = thing->get<RecyclingList>();
    if (!list) tellTexts(thing);
    for (; list && rowsRead < list->rows(); rowsRead++) {
        ObjectRef row = list->row(rowsRead);
        if (!row) {
            list->jumpTo(rowsRead);
            return false;  // it comes into view with the next frame
        }
        tellTexts(row);
    }
    std::puts("");
    std::fflush(stdout);
    return true;
}

bool Script::run(const Command& c) {
    std::istringstream words(c.rest);
    if (c.word == "wait") return waited >= readFloat(c.rest, 0);
    if (c.word == "until" || c.word == "gone") {
        if (bool(findShown(c.rest)) == (c.word == "until")) return true;
        if (waited > 20) failure = "waited for 20 s in vain";
        return false;
    }
    if (c.word == "read") {
        ObjectRef thing = findShown(c.rest);
        if (!thing) failure = "nothing of that name is shown";
        return thing && read(thing);
    }
    if (c.word == "tap") {
        if (Vec2 p; words >> p.x >> p.y) tapAt(p);
        else if (!tap(c.rest)) failure = "nothing of that name is shown";
    } else if (c.word == "press" || c.word == "release" || c.word == "move") {
        Vec2 p;
        if (!(words >> p.x >> p.y)) {
            ObjectRef target = findShown(c.rest);
            if (!target) {
                failure = "neither a point nor shown";
                return false;
            }
            p = middleOf(target);
        }
        postInput({c.word == "press"  ? InputEvent::Press
                   : c.word == "move" ? InputEvent::Move
                                      : InputEvent::Release,
                   p, ""});
    } else if (c.word == "drag") {
        Vec2 from, to;
        if (!(words >> from.x >> from.y >> to.x >> to.y)) {
            failure = "two points expected";
            return false;
        }
        postInput({InputEvent::Press, from, ""});
        for (int i = 1; i <= 10; i++) postInput({InputEvent::Move, mix(from, to, i / 10.f), ""});
        postInput({InputEvent::Release, to, ""});
    } else if (c.word == "hold" || c.word == "let") {
        postInput({c.word == "hold" ? InputEvent::KeyDown : InputEvent::KeyUp, {}, c.rest});
    } else if (c.word == "key") {
        pressKey(c.rest);
    } else if (c.word == "send") {
        std::string object, operation, text;
        words >> object >> operation >> std::ws;
        std::getline(words, text);
        if (!call(object, operation, text)) failure = "nobody of that name can do that";
    } else if (c.word == "type") postInput({InputEvent::Text, {}, c.rest});
    else if (c.word == "picture") {
        if (takePicture) takePicture(c.rest);
        else failure = "no pictures without a window";
    } else if (c.word == "size") {
        int width, height;
        if (!(words >> width >> height)) failure = "width and height expected";
        else if (resizeWindow) resizeWindow(width, height);
    } else if (c.word == "measure") {
        if (measure) measure(c.rest);
        else failure = "nothing is drawn without a window";
    } else failure = "unknown command";
    return failure.empty();
}
