#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <cstring>

#include "engine/render/window.h"
#include "engine/render/world_renderer.h"
#include "engine/screen/sprites.h"
#include "engine/world/figure_data.h"

static double now() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
static void addFigure(Picture& picture, const FigureLook& look, Vec3 at, float turn, Detail detail = Detail::Plain) {
    auto model = figureModel(look, detail);
    float s = model->scale;
    picture.add(model->mesh, model->restPose(Matrix::of(at, Quat::about(Vec3::up(), turn), {s, s, s})));
}
static double work() {
    rusage used;
    getrusage(RUSAGE_SELF, &used);
    return used.ru_utime.tv_sec * 1e3 + used.ru_utime.tv_usec * 1e-3 + used.ru_stime.tv_sec * 1e3 + used.ru_stime.tv_usec * 1e-3;
}
static FigureLook painted(const char* figure, const char* colours) {
    FigureLook look{figure};
    look.paint(colours);
    return look;
}
int main(int count, char** arguments) {
    double start = now();
    std::string what = count > 1 ? arguments[1] : "fight", file = count > 2 ? arguments[2] : "/tmp/gallery.png";
    int frames = count > 3 ? atoi(arguments[3]) : 1;
    Window window({});
    WorldRenderer renderer(window);
    std::printf("ready after %.0f ms\n", now() - start);
    Picture picture;
    auto build = [&](int frame) {
        picture.clear();
        float t = frame * 3.f;
        MeshBuilder builder;
        builder.plane(Matrix::of({}, {}, {160, 1, 160}), {{.56f, .64f, .98f}});
        static MeshRef floor = builder.finish();
        Surface tiles;
        tiles.kind = Surface::Tiles, tiles.other = {.62f, .70f, 1}, tiles.line = {.16f, .2f, .42f}, tiles.size = 2;
        picture.add(floor, Matrix(), tiles).shadow = false;
        CameraView camera;
        if (what == "fight") {
            camera.place = Matrix::of({0, 7.2f, -8.4f}, Quat::look({0, -6.4f, 8.4f}));
            addFigure(picture, character("try1"), {-2.8f, 0, -1}, 40);
            addFigure(picture, character("try2"), {-.6f, 0, -.2f}, 70);
            addFigure(picture, painted("beetle", "moss,sand,rock"), {1.4f, 0, .2f}, -110);
            addFigure(picture, painted("beetle", "moss,sand,rock"), {2.3f, 0, -1}, -100);
            addFigure(picture, painted("drone", "plum,coral,rock"), {.2f, 0, 2}, 180);
            addFigure(picture, painted("drone", "plum,coral,rock"), {2.6f, 0, 2}, 180);
            addFigure(picture, painted("golem", "rock,navy,rock"), {4, 0, 3}, 200);
        } else if (what == "twenty") {
            camera.place = Matrix::of({0, 9, -14}, Quat::look({0, -9, 14}));
            for (int i = 0; i < 20; i++)
                addFigure(picture, character(i % 2 ? "try2" : "try3"), {(i % 10 - 4.5f) * 1.8f, 0, (i / 10) * 2.2f}, 180 + t);
        } else if (what == "probe") {
            camera.place = Matrix::of({0, 9, -14}, Quat::look({0, -9, 14}));
            for (int i = 0; i < 20; i++)
                addFigure(picture, {"probe"}, {(i % 10 - 4.5f) * 1.8f, 0, (i / 10) * 2.2f}, 180 + t);
        } else if (what == "eight") {
            camera.place = Matrix::of({0, 2.6f, -8}, Quat::look({0, -1.4f, 8}));
            for (int i = 0; i < 8; i++) addFigure(picture, character("try" + std::to_string(i % 4 + 1)), {(i - 3.5f) * 1.3f, 0, 0}, 180 + t);
        }
        picture.cameras.push_back(camera);
    };
    std::vector<double> times;
    double worked = 0;
    for (int i = 0; i < frames; i++) {
        double first = now();
        if (i == frames / 10) worked = work();
        window.events();
        build(i);
        renderer.draw(picture);
        if (i == frames - 1) {
            worked = work() - worked;
            Pixels p = window.picture();
            stbi_write_png(file.c_str(), p.width, p.height, 4, p.rgba.data(), p.width * 4);
        }
        window.swap();
        times.push_back(now() - first);
    }
    if (frames > 5) {
        std::sort(times.begin(), times.end());
        std::printf("%s: %.1f ms a frame, best tenth %.1f, work of all cores %.1f\n", what.c_str(), times[frames / 2], times[frames / 10], worked / (frames * .9));
    }
    std::printf("%.0f ms in all\n", now() - start);
}
