#include "game/items/reward_window.h"

#include "game/core/goods_kinds.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/game_manager.h"
#include "game/items/lookups.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_tweens.h"

Global<std::vector<GoodsInfo>> GetGoodsWindowManager::GoodsList;
Global<Action<>> GetGoodsWindowManager::OnClose;
Global<std::deque<GetGoodsWindowManager::Reward>> GetGoodsWindowManager::later;

const PanelName GetGoodsWindowManager::kPanel = PanelName::ReceiveReward_Window;
DESCRIBE_TYPE(GetGoodsWindowManager, fields(GoodsUIList, Rows, Close, ScaleDelayTime),
              calls(BtnOfClosePanel, OnUIComplete, SetGetItemAnimation, AddItems))

void GetGoodsWindowManager::OnShow(const std::vector<GoodsInfo>& goodsList, Action<> onClose) {
    if (Instance() && Instance()->active()) return later->push_back({goodsList, onClose});
    OnClose = onClose;
    GoodsList = goodsList;
    if (GoodsList->size() > kMost) GoodsList->resize(kMost);
}

void GetGoodsWindowManager::_OnPanelShown() {
    blurBehind(true);
    isCanClick = false;
    Close->hide();
    if (GoodsList->empty()) return letGo();
    SetGetItemAnimation();
    const float height = layOut();
    constexpr float kTitle = 27;
    TipsWindow::Instance()->liftTips(kTitle + height / 2);
    for (size_t i = 0; i < GoodsList->size(); i++) fill(*GoodsUIList[i], GoodsList[i]);
}

constexpr Vec2 kTile{106, 106}, kCard{106, 149};
static bool isCard(const GoodsInfo& goods) { return kindOf(goods.Type) == GoodsKind::Card; }

// One prize is very large, and twenty still fit in two rows.
float GetGoodsWindowManager::layOut() {
    constexpr size_t kInRow = 5;
    constexpr float kAround = 28;
    constexpr struct {
        size_t upTo;
        float side, letters;
    } kSizes[]{{1, 236, 30}, {3, 172, 24}, {5, 146, 22}, {10, 128, 20}, {kMost, 90, 17}};
    const size_t count = GoodsList->size(), inFirst = count > kInRow ? (count + 1) / 2 : count;
    auto& size = *std::ranges::find_if(kSizes, [count](auto& one) { return count <= one.upTo; });
    const bool hasCards = std::ranges::any_of(*GoodsList, isCard);
    const Vec2 place = (hasCards ? kCard : kTile) * (size.side / kTile.x);
    for (size_t i = 0; i < GoodsUIList.size(); i++) {
        ObjectRef cell = GoodsUIList[i]->object();
        cell->setParent(Rows.at(i < inFirst ? 0 : 1));
        cell->setSize({size.side + kAround, 0});
        for (const char* part : {"Place", "FlashEffect"}) cell->child(part)->setSize(place);
        cell->below("Face")->setScale(size.side / kTile.x);
        GoodsUIList[i]->GoodsName->letters = size.letters;
    }
    Rows.at(1)->setActive(count > inFirst);
    return (count > inFirst ? 2 : 1) * (place.y + size.letters * 2);
}

void GetGoodsWindowManager::fill(GoodsUI& cell, const GoodsInfo& goods) {
    constexpr int kLastHeroWithStars = 5024;  // later ones show their picture only
    constexpr int kFirstTallFragment = 2300, kLastTallFragment = 2399;
    const GoodsKind kind = kindOf(goods.Type);
    auto pictures = Lookups::Instance();
    ObjectRef picture = cell.GoodsImage->object();

    cell.GoodsImage->sprite = Lookups::GetSprite(goods.Type);
    picture->setScale(1);
    auto tile = cell.object()->below<Tile>(Hidden::With);
    constexpr Vec2 kRim{8, 8};
    tile->object()->setGrow(isCard(goods) ? kCard : kTile);
    picture->setSize(isCard(goods) ? kCard - kRim : Vec2{100, 100});
    const int quality = std::clamp(goods.Quality, 0, 6);
    bool stars = kind == GoodsKind::Device || (kind == GoodsKind::Hero && goods.Type <= kLastHeroWithStars);
    bool isTall = goods.Type >= kFirstTallFragment && goods.Type <= kLastTallFragment;
    Sprite frame = Lookups::GetTile(goods.Type, quality);
    if (kind == GoodsKind::Rune || kind == GoodsKind::Equipment) frame = pictures->SpriteOfQuality[quality];
    else if (isTall) picture->setSize({62.4f, 130.4f});
    cell.GoodsQualityBG->sprite = frame;
    tile->shine(Tile::qualityOf(frame));
    cell.Star->setActive(stars);
    if (stars) SetShowStar(cell.Star, goods.Quality);
    cell.GoodsNum->object()->setOffset({-7, 4});
    cell.GoodsName->text = Lookups::GetItmeName(goods.Type);
    constexpr float kCounting = .3f;
    cell.GoodsNum->object()->setActive(goods.Num > 1);
    countTo(cell.GoodsNum, 0, goods.Num, kCounting).delay(cell.get<DoSth>()->ScaleDelay).unscaled();
    cell.object()->show();
}

void GetGoodsWindowManager::OnUIComplete(ObjectRef FlashEffect) {
    FlashEffect->show();
    if (!isCanClick) AudioManager::Instance()->PlayButton("寻宝物品");
    if (parseInt(FlashEffect->parent()->name()) == int(GoodsList->size())) letGo();
}

// What stands on a page's backdrop, or a window; all of what lies straight over the place.
static ObjectRef contentOf(ObjectRef panel) {
    for (const char* part : {"Body", "Frame"})
        if (ObjectRef content = panel->child(part)) return content;
    return panel;
}

static Global<std::vector<ObjectRef>> faded;  // what lay behind

// The place behind goes out of focus, and over it nothing is left to read.
void GetGoodsWindowManager::blurBehind(bool on) {
    if (on) blurred = Camera::main();
    if (blurred) blurred->blur = on ? .5f : 0.f;
    if (on)
        for (auto& [id, panel] : UIManagerBase::Instances()->Panel)
            if (panel && panel->active() && panel != object()) faded->push_back(contentOf(panel));
    for (auto& content : *faded)
        if (content) fadeTo(content->getOrAdd<Group>(), on ? 0.f : 1.f, .15f).unscaled();
    if (!on) faded->clear();
}

void GetGoodsWindowManager::letGo() {
    isCanClick = true;
    Close->show();
}

// All are there within a second, however many they are.
void GetGoodsWindowManager::SetGetItemAnimation() {
    constexpr float kFirst = .15f, kLongest = .12f, kAll = .5f;
    ScaleDelayTime = std::min(kLongest, kAll / float(GoodsList->size()));
    for (size_t i = 0; i < GoodsUIList.size(); i++)
        GoodsUIList[i]->get<DoSth>()->ScaleDelay = kFirst + ScaleDelayTime * float(i);
}

void GetGoodsWindowManager::BtnOfClosePanel() {
    if (std::exchange(isCanClick, true)) return HidePanelSelf();
    AudioManager::Instance()->PlayButton("寻宝物品");
    for (size_t i = 0; i < GoodsList->size(); i++) {  // who can't wait sees all at once, and hears one
        stopTweens(GoodsUIList[i]->object(), true);
        stopTweens(GoodsUIList[i]->GoodsNum, true);
    }
}

void GetGoodsWindowManager::_OnPanelHidden() {
    for (auto& cell : GoodsUIList) {
        cell->object()->hide();
        cell->object()->child("FlashEffect")->hide();
    }
    blurBehind(false);
    if (TipsWindow::Exists()) {
        TipsWindow::Instance()->liftTips(0);
        TipsWindow::Instance()->OpenEquWindow(false);
    }
    GoodsList->clear();
    Action<> whatFollows = std::exchange(OnClose.get(), {});
    whatFollows();                                           // may bring the next reward
    if (!GameManager::Instance()->isLoading) ShowWaiting();  // else it comes after the level
}

void GetGoodsWindowManager::ShowWaiting() {
    if (later->empty() || (Instance() && Instance()->active())) return;
    Reward next = later->front();
    later->pop_front();
    OnShow(next.goods, next.onClose);
    UIManagerBase::Instances()->OpenPanel(PanelName::ReceiveReward_Window);
}
