#include "game/ui/tips_window.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/layout.h"
#include "game/core/panel_name.h"
#include "game/core/single_mono_once.h"
#include "game/ui/ui_manager.h"

Global<Action<>> TipsWindow::Sure;
Global<Action<>> TipsWindow::Cancel;
Global<bool> TipsWindow::isHaveWindow;
template class SingleMono<TipsWindow>;
DESCRIBE_TYPE(Toast, fields(Pill, tip))

DESCRIBE_TYPE(TipsWindow,
              fields(gameTips, GameWindow, AchievementWindow, EquWindow, NameUpdatewindowObj, InputWindowObj, Content,
                     Title, rightButton, leftButton, nameUpdateTitle, nameUpdateContent, InputWindowTitle,
                     EquQualityIcon, equipIcon, InputContent),
              calls(CreatTips, BtnSure, BtnASure, BtnClick, CloseNameUpdatewindow, InputWindowOnSure, CloseInputWindow))

Ref<TipsWindow> TipsWindow::Instance() {
    UIManagerBase::Instances();
    return SingleMono::Instance();
}

// ---- Notices ------------------------------------------------------------------------------------------------------

void sayTip(const std::string& text) { TipsWindow::Instance()->CreatTips(text); }
void TipsWindow::CreatTips(const std::string& s) {
    logInfo(s);
    auto free = std::find_if(tipsList.begin(), tipsList.end(), [](ObjectRef toast) { return !toast->active(); });
    if (free == tipsList.end()) {
        ObjectRef made = copyOf(gameTips, {.parent = object(), .position = Vec3(), .hidden = true});
        made->setScale(1);
        free = tipsList.insert(free, made);
    }
    ObjectRef toast = *free;
    toast->get<Toast>()->say(s);
    float height = preferredSize(*toast->get<Toast>()->Pill).y + 10;
    for (ObjectRef other : tipsList)
        if (other->active()) other->get<Toast>()->makeRoom(height);
    toast->toFront();
    toast->show();
}

void TipsWindow::liftTips(float height) {
    lift = height;
    std::vector<Ref<Toast>> shown;
    for (ObjectRef toast : tipsList)
        if (toast->active()) shown.push_back(toast->get<Toast>());
    float missing = 0;
    for (auto toast : shown) missing = std::max(missing, height - toast->place());
    for (auto toast : shown) toast->makeRoom(missing);
}

// Over a fight they keep to its lower edge: nobody loses sight of whom he fights.
float TipsWindow::place() const {
    constexpr float kAboveEdge = 88, kUsual = 125;
    auto ui = UIManagerBase::Instances();
    if (ui->GetCurrentOpenPanel() != PanelName::FightPanel || !ui->JudgeHavePopUpWindow().empty()) return lift;
    return kAboveEdge - kUsual - Screen::size().y / 2;
}

void Toast::say(const std::string& text) {
    constexpr float kWidest = 800;
    tip->text = text;
    ObjectRef label = tip->object();
    label->setSizing(Sizing::Content, Sizing::Content);
    if (preferredSize(*label).x > kWidest) {
        label->setSizing(Sizing::Fixed, Sizing::Content);
        label->setSize({kWidest, 30});
    }
}

void Toast::onEnabled() {
    age = 0;
    height = goal = TipsWindow::Instance()->place();
    settle();
}

void Toast::onFrame() {
    age += Clock::unscaledDelta();
    height = mix(height, goal, std::min(1.f, Clock::unscaledDelta() * 16));
    settle();
}

void Toast::settle() {
    const float stays = 1.5f + .03f * toCharacters(tip->text).size(), goes = .25f;
    if (age >= stays + goes) return object()->hide();
    float in = eased(Ease::OutBack, std::min(age / .2f, 1.f)), out = clamp01((age - stays) / goes);
    Pill->setOffset({0, height + 30 * out});
    Pill->setScale(.85f + .15f * in);
    Pill->get<Group>()->alpha = std::min(1.f, age / .1f) * (1 - out);
}

// ---- Questions ----------------------------------------------------------------------------------------------------

void TipsWindow::open(ObjectRef window) {
    window->toFront();
    window->show();
}

void TipsWindow::CreatPopWindow(const std::string& content, Action<> sure, Action<> cancel, bool) {
    CreatPopWindow(content, "确认", "取消", sure, cancel);
}
void TipsWindow::CreatPopWindow(const std::string& content, Action<> sure, Action<> cancel, bool, bool) {
    CreatPopWindow(content, "购买", "取消", sure, cancel);
}
void TipsWindow::CreatPopWindow(const std::string& content, const std::string& rightName, const std::string& leftName,
                                Action<> sure, Action<> cancel) {
    logInfo(content);
    Content->text = content;
    rightButton->text = rightName;
    leftButton->text = leftName;
    Sure = sure;
    Cancel = cancel;
    open(GameWindow);
    isHaveWindow = true;
}

bool TipsWindow::GoBack() {
    auto windows = object()->children();
    for (size_t i = windows.size(); i-- > 0;) {
        if (!windows[i]->shown()) continue;
        if (windows[i] == GameWindow) BtnSure(false);
        else if (windows[i] == AchievementWindow) BtnASure(false);
        else if (windows[i] == NameUpdatewindowObj) CloseNameUpdatewindow();
        else if (windows[i] == InputWindowObj) CloseInputWindow();
        else continue;
        return true;
    }
    return false;
}

void TipsWindow::closeAll() {
    for (size_t i = object()->childCount(); i > 0 && GoBack(); i--) {}  // an answer may ask the next question
    OpenEquWindow(false);
}

void TipsWindow::BtnSure(bool isSure) {
    if (!GameWindow->shown()) return;
    GameWindow->hide();
    isHaveWindow = false;  // before the answer, which may ask the next question
    Action<> answer = isSure ? Sure.get() : Cancel.get();
    answer();
}
