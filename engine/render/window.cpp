#include "engine/render/window.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_opengl.h>

#include <stdexcept>

#include "engine/screen/sprites.h"

struct Window::Data {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    ~Data() {
        close();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    void close() {
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        context = nullptr;
        window = nullptr;
    }
    bool open(const Settings& settings, int samples, bool shown = true) {
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
        Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
        if (settings.fullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
        if (!shown) flags |= SDL_WINDOW_HIDDEN;
        window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  settings.width, settings.height, flags);
        context = window ? SDL_GL_CreateContext(window) : nullptr;
        return context != nullptr;
    }
    bool isDrawnByCard = false;
    static bool hasCard() {
        const std::string by = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        return by.find("llvmpipe") == by.npos && by.find("softpipe") == by.npos && by.find("SWR") == by.npos;
    }
    // Who draws is known only once there is a window: with soft edges one takes a processor a fifth of a second.
    bool openSoftest(const Settings& settings) {
        if (!open(settings, 0, false)) return false;
        isDrawnByCard = hasCard();
        if (!settings.softEdges || !isDrawnByCard) {
            SDL_ShowWindow(window);
            return true;
        }
        close();
        if (open(settings, 4)) return true;
        close();
        return open(settings, 0);
    }
    Vec2 scale() const {  // pixels for each unit in which pointer places are told
        int w, h, pw, ph;
        SDL_GetWindowSize(window, &w, &h);
        SDL_GL_GetDrawableSize(window, &pw, &ph);
        return {float(pw) / std::max(w, 1), float(ph) / std::max(h, 1)};
    }
};

Window::Window(const Settings& settings) : data(std::make_unique<Data>()) {
    auto fail = [](const char* what) { throw std::runtime_error(std::string(what) + ": " + SDL_GetError()); };
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) fail("no screen");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    if (!data->openSoftest(settings)) fail("no window with OpenGL 3.3");
    SDL_SetWindowMinimumSize(data->window, 640, 360);
    SDL_GL_SetSwapInterval(1);
    SDL_StopTextInput();
}
Window::~Window() = default;

std::vector<WindowEvent> Window::events() {
    std::vector<WindowEvent> all;
    Vec2 scale = data->scale();
    float height = size().y;
    auto place = [&](int x, int y) { return Vec2{(x + .5f) * scale.x, height - (y + .5f) * scale.y}; };
    auto add = [&](WindowEvent::Kind kind) -> WindowEvent& { return all.emplace_back(WindowEvent{kind}); };
    SDL_Event e;
    while (SDL_PollEvent(&e)) {
        switch (e.type) {
            case SDL_QUIT: add(WindowEvent::Close); break;
            case SDL_MOUSEMOTION: add(WindowEvent::PointerMoved).at = place(e.motion.x, e.motion.y); break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP: {
                auto& event = add(e.type == SDL_MOUSEBUTTONDOWN ? WindowEvent::PointerDown : WindowEvent::PointerUp);
                event.at = place(e.button.x, e.button.y);
                event.button = e.button.button;
                break;
            }
            case SDL_MOUSEWHEEL: {
                float sign = e.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1 : 1;
                int x, y;
                SDL_GetMouseState(&x, &y);
                auto& event = add(WindowEvent::Wheel);
                event.at = place(x, y);
                event.turned = {e.wheel.preciseX * sign, e.wheel.preciseY * sign};
                break;
            }
            case SDL_KEYDOWN:
            case SDL_KEYUP: {
                bool down = e.type == SDL_KEYDOWN;
                SDL_Keycode key = e.key.keysym.sym;
                if (key == SDLK_F11 || (key == SDLK_RETURN && e.key.keysym.mod & KMOD_ALT)) {
                    if (down && !e.key.repeat) setFullScreen(!fullScreen());
                    break;
                }
                auto& event = add(down ? WindowEvent::KeyDown : WindowEvent::KeyUp);
                event.text = SDL_GetKeyName(key);
                event.repeated = e.key.repeat;
                break;
            }
            case SDL_TEXTINPUT: add(WindowEvent::Text).text = e.text.text; break;
            case SDL_WINDOWEVENT:
                switch (e.window.event) {
                    case SDL_WINDOWEVENT_SIZE_CHANGED: add(WindowEvent::Resized); break;
                    case SDL_WINDOWEVENT_FOCUS_GAINED: add(WindowEvent::Focused); break;
                    case SDL_WINDOWEVENT_FOCUS_LOST: add(WindowEvent::Unfocused); break;
                    case SDL_WINDOWEVENT_MINIMIZED: add(WindowEvent::Hidden); break;
                    case SDL_WINDOWEVENT_RESTORED: add(WindowEvent::Shown); break;
                }
                break;
        }
    }
    return all;
}

Vec2 Window::size() const {
    int w, h;
    SDL_GL_GetDrawableSize(data->window, &w, &h);
    return {float(w), float(h)};
}
void Window::resize(int width, int height) { SDL_SetWindowSize(data->window, width, height); }
void Window::setFullScreen(bool on) { SDL_SetWindowFullscreen(data->window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0); }
bool Window::fullScreen() const { return SDL_GetWindowFlags(data->window) & SDL_WINDOW_FULLSCREEN_DESKTOP; }

void Window::type(bool on, Box2 where) {
    if (!on) return SDL_StopTextInput();
    Vec2 scale = data->scale();
    SDL_Rect rect{int(where.low.x / scale.x), int((size().y - where.high.y) / scale.y), int(where.size().x / scale.x),
                  int(where.size().y / scale.y)};
    SDL_SetTextInputRect(&rect);
    SDL_StartTextInput();
}

bool Window::isDrawnByCard() const { return data->isDrawnByCard; }
void Window::swap() { SDL_GL_SwapWindow(data->window); }

Pixels Window::picture() const {
    Vec2 s = size();
    Pixels result{int(s.x), int(s.y), {}};
    const size_t row = size_t(result.width) * 4;
    result.rgba.resize(row * result.height);
    glReadBuffer(GL_BACK);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, result.width, result.height, GL_RGBA, GL_UNSIGNED_BYTE, result.rgba.data());
    uint8_t* rows = result.rgba.data();  // the lowest comes first
    for (int low = 0, high = result.height - 1; low < high; low++, high--)
        std::swap_ranges(rows + low * row, rows + (low + 1) * row, rows + high * row);
    for (size_t i = 3; i < result.rgba.size(); i += 4) result.rgba[i] = 255;
    return result;
}
