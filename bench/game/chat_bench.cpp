// The chat with a hundred lines of all lengths, and pictures in many of them.
#include <benchmark/benchmark.h>

#include "bench/game/loaded_game.h"
#include "engine/screen/paint.h"
#include "engine/screen/scroll.h"
#include "game/chat/chat_panel.h"
#include "game/core/panel_name.h"
#include "game/ui/ui_manager.h"

static void hear(int i) {
    ChatMsg line{.srcUserId = uint64_t(70 + i % 7), .srcIcon = "name_yaoling", .srcName = "晚风", .allyName = "星海"};
    // A line has i * 7 % 30 + 1 words, so from 1 to 30, and every fifth from the first on is a
    // picture: i = 4 gives 29 words with six pictures among them.
    for (int word = 0; word <= i * 7 % 30; word++) line.msg += word % 5 ? "今晚八点" : "<t=1,3>";
    ChatManager::Instance()->AddWorldChat(line, true, false);
}
static Ref<RecyclingList> openChat() {
    loadFullPlayer();
    for (int i = 0; i < 100; i++) hear(i);
    UIManagerBase::Instances()->OpenPanel(PanelName::Chat_Window);
    // The panel has to be open before its instance is asked to rebuild, and the frame after that
    // lets the list take in the lines.
    WChatPanel::Instance()->Rebuild(0);
    stepFrame();
    return WChatPanel::Instance()->object()->below<RecyclingList>();
}

// At most 2 ms.
static void ScrollChat(benchmark::State& state) {
    auto list = openChat();
    Paint paint;
    float step = -40;
    for (auto _ : state) {
        const float at = list->offset().y;
        if (at <= 0 || list->lastVisible() == 99) step = at <= 0 ? 40 : -40;
        list->setOffset({0, at + step});
        stepFrame();
        Screen::draw(paint);
    }
    restartWorld();
}
BENCHMARK(ScrollChat)->Unit(benchmark::kMicrosecond);

// A hundred lines in one frame: at most 4 ms.
static void HearAHundredLines(benchmark::State& state) {
    openChat();
    Paint paint;
    for (auto _ : state) {
        // These come on top of the hundred lines that openChat has put in.
        for (int i = 0; i < 100; i++) hear(i);
        stepFrame();
        Screen::draw(paint);
    }
    restartWorld();
}
BENCHMARK(HearAHundredLines)->Unit(benchmark::kMicrosecond);
