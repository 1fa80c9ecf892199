#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/xml.h"
#include "engine/world/figure_data.h"
#include "engine/world/picture.h"

namespace {
std::string write(const std::string& text) {
    std::string file = std::filesystem::temp_directory_path() / ("figures" + std::to_string(getpid()) + ".xml");
    std::ofstream(file) << text;
    return file;
}
void read(const std::string& text) {
    std::string file = write(text);
    try {
        readFigures(file);
    } catch (...) {
        std::filesystem::remove(file);
        throw;
    }
    std::filesystem::remove(file);
}
}

TEST(Figures, JointsAreMirroredAndCarryTheirExtras) {
    read(R"(<f><figure name="t_man"><joint name="body" at="0 1 0"><box size="1 1 1"/>
        <joint name="arm" side="2" at=".5 0 0" roll="30"><joint name="hand" at="0 -1 0"><box name="fist" slot="b"/></joint></joint>
        </joint></figure>
        <weapon name="t_pole" replaces="fist"><box slot="c" at="0 -3 0"/></weapon></f>)");
    auto model = figureModel({.figure = "t_man", .weapon = "t_pole"});
    for (const char* name : {"t_man", "body", "armR", "handR", "armL", "handL"})
        EXPECT_GE(model->joint(name), 0) << name;
    auto pose = model->restPose();
    Vec3 right = pose[model->joint("handR")].at, left = pose[model->joint("handL")].at;
    EXPECT_NEAR(right.x, 1, 1e-3);  // an arm that rolls outward on both sides
    EXPECT_NEAR(left.x, -right.x, 1e-5);
    EXPECT_NEAR(model->around().high.x, 1 + 3 * .5f + .683f, .02f);  // the pole reaches far out on the right only
    EXPECT_GT(model->around().high.x + model->around().low.x, 1);
}

TEST(Figures, EmblemsAreAsLargeAsTheirPlace) {
    read(R"(<f><figure name="t_disc" scale="2"><joint name="emblem" at="0 3 0" size=".5"/></figure>
        <emblem name="t_flag"><box/><joint name="top" at="0 2 0"><box/></joint></emblem></f>)");
    const Span3 around = figureModel({.figure = "t_disc", .emblem = "t_flag"})->around();
    EXPECT_NEAR(around.low.y, 2 * (3 - .25f), 1e-3f);
    EXPECT_NEAR(around.high.y, 2 * (3 + 1 + .25f), 1e-3f);
}

TEST(Figures, TrianglesLookOutward) {
    MeshBuilder build;
    Matrix place = Matrix::mirror() * Matrix::of({3, 1, 2}, Quat::euler({20, 30, 40}), {1, 2, .5f});
    build.sphere(place, {});
    build.box(place, {}, {.5f, 0});
    build.cone(place, {}, .3f);
    build.gem(place, {}, 5, .3f);
    build.tube(place, {}, {{-.5f, -.3f}, {0, 0}, {.5f, .3f}}, .2f, .5f);
    MeshRef mesh = build.finish();
    int inward = 0;
    for (size_t i = 0; i < mesh->corners.size(); i += 3) {
        Vec3 a = mesh->vertices[mesh->corners[i]].at, b = mesh->vertices[mesh->corners[i + 1]].at,
             c = mesh->vertices[mesh->corners[i + 2]].at;
        Vec3 way = cross(b - a, c - a);
        inward += way.length() > 1e-4f && dot(way, a + b + c - place.at * 3) < 0;
    }
    EXPECT_EQ(inward, 0);
}

TEST(Figures, PlatesFillTheirOutlineWhicheverWayItRuns) {
    std::vector<Vec2> hook{{0, 0}, {0, 4}, {1, 4}, {1, 1}, {3, 1}, {3, 3}, {4, 3}, {4, 0}};
    for (int way = 0; way < 2; way++, std::ranges::reverse(hook)) {
        MeshBuilder build;
        build.plate({}, {}, hook, 0);
        MeshRef mesh = build.finish();
        Vec3 front, all;
        for (size_t i = 0; i < mesh->corners.size(); i += 3) {
            const Vec3 a = mesh->vertices[mesh->corners[i]].at, b = mesh->vertices[mesh->corners[i + 1]].at,
                       c = mesh->vertices[mesh->corners[i + 2]].at, face = cross(b - a, c - a) / 2;
            all += face;
            if (a.z + b.z + c.z > 1.49f) front += face;
        }
        EXPECT_NEAR(front.z, 4 + 2 + 2 + 1, 1e-3f);
        EXPECT_NEAR(all.length(), 0, 1e-3f) << "it is closed";
    }
}

TEST(Figures, MistakesAreToldWithTheirPlace) {
    const struct {
        const char* text;
        const char* told;
    } cases[] = {{"<f><figure name='t_x'>\n<sphere slot='purpel'/></figure></f>", ":2: there is no colour \"purpel\""},
                 {"<f>\n\n<figure name='t_x'><sphere sise='1'/></figure></f>", ":3: <sphere> has no \"sise\""},
                 {"<f><figure name='t_x'><joint at='0 0 0'/></figure></f>", "a joint needs a name"},
                 {"<f><character name='t_x' figure='nobody'/></f>", "there is no figure \"nobody\""},
                 {"<f><character name='t_x' helmet='nothing'/></f>", "there is no helmet \"nothing\""},
                 {"<f><figure name='t_x'><plate outline='0 0, 1 1'/></figure></f>", "an outline has three corners"},
                 {"<f><figure name='t_x'><tube path='0 0'/></figure></f>", "a path has two points"},
                 {"<f><figure name='t_x'><joint name='j' figure='t_y'/></figure></f>", "no figure \"t_y\" above"},
                 {"<f><figure name='t_x'/>\n<figure name='t_x'/></f>", ":2: there is a figure \"t_x\" already: "},
                 {"<f><figur name='t_x'/></f>", "unknown <figur>"}};
    for (auto& c : cases) {
        try {
            read(c.text);
            ADD_FAILURE() << c.text;
        } catch (const AuthoringError& error) {
            EXPECT_NE(std::string(error.what()).find(c.told), std::string::npos) << error.what();
        }
    }
    EXPECT_THROW(figureModel({"nobody"}), AuthoringError);
}

// All that is authored can be built, in both roundnesses.
TEST(Figures, AllCharactersStand) {
    for (auto& name : characterNames())
        for (Detail detail : {Detail::Plain, Detail::Fine}) {
            FigureModelRef model;
            ASSERT_NO_THROW(model = figureModel(character(name), detail)) << name;
            EXPECT_GT(model->around().high.y, .3f) << name;
            EXPECT_NEAR(model->around().low.y, 0, model->around().high.y * .35f)
                << name << " doesn't stand on the ground";
        }
}

TEST(Cameras, ProjectAndBack) {
    CameraView camera;
    camera.place = Matrix::of({1, 5, -7}, Quat::euler({35, 20, 0}));
    for (float height : {0.f, 9.f}) {
        camera.height = height;
        for (Vec3 point : {Vec3{0, 0, 0}, Vec3{3, 1, 4}}) {
            Vec3 seen = project(camera, 16 / 9.f, point);
            Ray ray = rayThrough(camera, 16 / 9.f, seen.xy());
            Vec3 way = point - ray.from;
            EXPECT_LT(cross(way, ray.way).length(), 1e-3f);
            EXPECT_GT(seen.z, 0);
        }
    }
    Vec3 right = project(camera, 16 / 9.f, camera.place * Vec3{2, 1, 10});
    EXPECT_GT(right.x, .5f);
    EXPECT_GT(right.y, .5f);
    EXPECT_LT(project(camera, 1, camera.place * Vec3{0, 0, -3}).z, 0);
}
