/*
 * Plays a short scene over the game and tells the publisher how it went. Play picks a scene, Show
 * builds it, and onFrame counts it down to End; End, Leave and Fail meet in tell, which takes the
 * scene away and reports its unit once. After Await the screen stays up until Close, even when the
 * scene is over. Without a story nothing runs, and without a unit nothing is reported.
 */
#include "game/ads_mail/film_screen.h"

#include <cmath>

#include "engine/base/bridge.h"
#include "engine/base/json.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/world/figure.h"
#include "game/ads_mail/ad_type.h"
#include "game/ads_mail/krnsdk.h"
#include "game/core/data_manager.h"
#include "game/heroes/hero_data.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(FilmScreen, fields(stories, Stage, Awaited, Waits, Sign, Exit, Curtains, Title, Says, Left),
              calls(Play, Show, AskToLeave, End, Leave, Fail))
DESCRIBE_TYPE(FilmStory, fields(title, says))
DESCRIBE_TYPE(FilmActor, fields(hero, does))

Ref<FilmScreen> FilmScreen::Instance() {
    return UIManagerBase::Instances()->object()->below("FilmScreen")->get<FilmScreen>();
}

void FilmScreen::Await() {
    Awaited->show();
    isLeft = false;
    for (ObjectRef part : {Sign, Exit}) part->hide();
    Waits->show();
    Says->text = "";
    object()->show();
}

void FilmScreen::Play(std::string text) {
    const Json film = Json::parse(text);
    tell("left");  // of two at a time nobody sees the first
    // Set only after tell, which reports and empties the unit of the film before.
    unit = film["unit"].text();
    const bool isWished = film["revert"]["pool"].integer() == int(AdType::Video);
    if (isWished && !Awaited->shown()) return Fail();  // it has come too late
    const size_t others = stories.size() - 1;   // none is seen twice in a row
    // With four stories and last = 2, others is 3 and the draw 0, 1 or 2: places 3, 4 and 5, which
    // wrap to 3, 0 and 1, but not to 2. The list needs two names or more.
    Show(int((last + 1 + size_t(Random::forPictures() * float(others)) % others) % stories.size()));
}

void FilmScreen::Show(int number) {
    last = size_t(number);
    story = makeFrom("films/" + stories.at(last), {.parent = Stage})->get<FilmStory>();
    Title->text = story->title;
    for (ObjectRef part : {Sign, Exit}) part->show();
    Waits->hide();
    object()->show();
    Curtains->play("Open");
    AudioManager::Instance()->PlayButton("open");
}

void FilmScreen::onFrame() {
    constexpr float kCurtain = 1;  // seconds in which it falls
    if (!story) return;
    // Said even while a question holds the scene still, or a player who hesitates for over ten
    // seconds would lose the film.
    KRNSDK::FilmIsOn();
    auto script = story->get<Animator>();
    script->speed = TipsWindow::isHaveWindow ? 0 : 1;  // nobody misses anything while he is asked
    const float length = script->length(script->state()), left = length * (1 - script->normalizedTime());
    Says->text = story->says;
    Left->text = fillIn("{0} 秒", int(std::ceil(std::max(left, 0.f))));
    // A scene of 8 seconds at 0.9 has 0.8 left: the label says 1, and the curtain falls.
    if (left < kCurtain && !Curtains->plays("Close")) Curtains->play("Close");
    if (left <= 0) End();
}

void FilmScreen::AskToLeave() {
    if (!story) return;
    TipsWindow::Instance()->CreatPopWindow("现在离开，就拿不到这次的奖励了。\n真的不看完吗？", "离开", "接着看",
                                           Action<>(this, &FilmScreen::Leave), {});
}
bool FilmScreen::GoBack() {
    auto theatre = Instance();
    if (!theatre->object()->active()) return false;
    // A question that is already open takes the key itself; no second one is put.
    if (!TipsWindow::Instance()->GoBack()) theatre->AskToLeave();
    return true;
}
void FilmScreen::Leave() {
    isLeft = true;
    tell("left");
}

void FilmScreen::tell(const char* outcome) {
    if (story) {
        story->object()->destroy();
        Says->text = "散场啦，正在等剧院的消息……";  // until whoever has waited gets his answer
    }
    story = {};
    Exit->hide();
    if (!Awaited->shown()) object()->hide();
    // unit is emptied before the call goes out, so a later tell has nothing to report.
    if (!unit.empty()) AndroidClass("com.vantorix.publisher.Films").call(outcome, std::exchange(unit, ""));
}

bool FilmScreen::Close() {
    tell("left");  // the publisher has given up too early
    Awaited->hide();
    object()->hide();
    return std::exchange(isLeft, false);
}

// ---- Who plays in it ----------------------------------------------------------------------------------------------

void FilmActor::onEnabled() {
    // Forgets the last state, so that onFrame plays it again after the figure was off.
    shown.clear();
    if (!hero) return;
    if (auto row = DataManager::Roles[hero]) get<Figure>()->wear(row->look());
}

void FilmActor::onFrame() {
    if (shown != does) get<Animator>()->play(shown = does);
}
