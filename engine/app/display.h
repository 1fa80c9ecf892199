#pragma once
#include "engine/render/panel_models.h"
#include "engine/render/screen_painter.h"
#include "engine/render/window.h"
#include "engine/render/world_renderer.h"
#include "engine/screen/controls.h"
#include "engine/screen/paint.h"
#include "engine/world/picture.h"

// What the player has before him: the 3D picture, the screen over it, and what he does there.
class Display {
public:
    static void tuneMemory();
    explicit Display(const Window::Settings& settings);
    ~Display();

    void takeInput();
    void draw(bool soft = false);
    void show() { window.swap(); }
    void resize(int width, int height) { window.resize(width, height), window.swap(); }  // what is drawn on grows then
    void save(const std::string& file);

    bool isDrawnByCard() const { return window.isDrawnByCard(); }
    bool closing = false;

private:
    void askForText();
    Window window;
    WorldRenderer world;
    PanelModels models;
    ScreenPainter painter;
    Paint paint;
    Picture seen;
    Ref<InputField> writing;
};
