/*
 * Measures the two costly sides of a screen made from text: settling and drawing a full one, and
 * copying a template. Both build their text in a loop and have it made into objects before the
 * time starts.
 */
#include <benchmark/benchmark.h>

#include "engine/core/frame.h"
#include "engine/core/template.h"
#include "engine/screen/paint.h"
#include "engine/screen/screen.h"

// A full screen: some 300 widgets in rows and columns, and 1,000 characters that change now and then.
static void FullScreen(benchmark::State& state) {
    restartWorld();
    std::string text = "<Screen><Grid stretch=\"0\" cellSize=\"200 40\" gap=\"8 6\">";
    // Sixty rows of five elements, the Row itself among them, make the 300.
    for (int i = 0; i < 60; i++)
        text += "<Row><Box size=\"36\" radius=\"8\"/><Label name=\"Name\" text=\"星尘旅人的名字\"/><Object size=\"fill 1\"/><Label text=\"" +
                std::to_string(10000 + i * 37) + "战力值\"/></Row>";
    makeFromText(text + "</Grid></Screen>");
    Paint paint;
    stepFrame();
    Screen::draw(paint);
    // The first frame and picture are done already, and the loop steps no frames, so only settling
    // and drawing count.
    for (auto _ : state) {
        Screen::settle();
        Screen::draw(paint);
    }
    restartWorld();
}
BENCHMARK(FullScreen)->Unit(benchmark::kMicrosecond);

static void CopyTemplate(benchmark::State& state) {
    restartWorld();
    std::string text = "<Object>";
    for (int i = 0; i < 33; i++) text += "<Box size=\"40\" radius=\"8\"><Box is=\"Button\" click=\"Play(a)\"/><Label text=\"出战\"/></Box>";
    ObjectRef original = makeFromText("<Animator>" + text + "</Object></Animator>", {.hidden = true});
    // The copy goes at once, so copies don't pile up; destroying it is part of the time.
    for (auto _ : state) copyOf(original)->destroyNow();
    restartWorld();
}
BENCHMARK(CopyTemplate)->Unit(benchmark::kMicrosecond);
