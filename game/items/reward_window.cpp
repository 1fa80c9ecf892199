#include "game/items/reward_window.h"

#include "engine/core/frame.h"
#include "game/core/goods_kinds.h"
#include "game/core/mdebug.h"
#include "game/flow/current_play.h"
#include "game/flow/game_manager.h"
#include "game/flow/lookups.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_tweens.h"

Global<std::vector<GoodsInfo>> GetGoodsWindowManager::GoodsList;
Global<Action<>> GetGoodsWindowManager::OnClose;
Global<std::deque<GetGoodsWindowManager::Reward>> GetGoodsWindowManager::later;

DESCRIBE_TYPE(GetGoodsWindowManager, fields(GoodsUIList, Close, ScaleDelayTime),
              calls(BtnOfClosePanel, OnUIComplete, SetGetItemAnimation, AddItems))

void GetGoodsWindowManager::OnShow(const std::vector<GoodsInfo>& goodsList, Action<> onClose) {
    if (Instance() && Instance()->active()) return later->push_back({goodsList, onClose});
    OnClose = onClose;
    GoodsList = goodsList;
    if (GoodsList->size() > 10) GoodsList->resize(10);
}

void GetGoodsWindowManager::_OnPanelShown() {
    Clock::setScale(0);
    if (CurrentPlay::isInGame) GameManager::Instance()->gamestate = GameState::Pause;
    blurBehind(true);
    constexpr float kTitle = 110, kHalfRow = 78;
    constexpr size_t kInRow = 5;
    TipsWindow::Instance()->liftTips(kTitle + (GoodsList->size() > kInRow ? kHalfRow : 0));
    isCanClick = false;
    Close->hide();
    if (GoodsList->empty()) return letGo();
    for (size_t i = 0; i < std::min(GoodsList->size(), GoodsUIList.size()); i++) fill(*GoodsUIList[i], GoodsList[i]);
}

void GetGoodsWindowManager::fill(GoodsUI& cell, const GoodsInfo& goods) {
    constexpr int kLastFramedCard = 3014, kLastHeroWithStars = 5024;  // later ones show their picture only
    constexpr int kFirstTallFragment = 2300, kLastTallFragment = 2399;
    const GoodsKind kind = kindOf(goods.Type);
    const bool isFramedCard = kind == GoodsKind::Card && goods.Type <= kLastFramedCard;
    auto pictures = Lookups::Instance();
    ObjectRef picture = cell.GoodsImage->object();

    cell.GoodsImage->sprite = Lookups::GetSprite(goods.Type);
    picture->setScale(1);
    picture->setSize({100, 100});
    const int quality = std::clamp(goods.Quality, 0, 6);
    bool stars = kind == GoodsKind::Device || (kind == GoodsKind::Hero && goods.Type <= kLastHeroWithStars);
    bool isTall = goods.Type >= kFirstTallFragment && goods.Type <= kLastTallFragment;
    Sprite frame = Lookups::GetTile(goods.Type, quality);
    if (kind == GoodsKind::Rune || kind == GoodsKind::Equipment) frame = pictures->SpriteOfQuality[quality];
    else if (isFramedCard) {
        frame = pictures->_CardQualityIcon[std::max(quality, 1) - 1];
        picture->setSize({65, 93});
    } else if (isTall) picture->setSize({62.4f, 130.4f});
    cell.GoodsQualityBG->sprite = frame;
    cell.object()->below<Tile>(Hidden::With)->shine(Tile::qualityOf(frame));
    cell.Star->setActive(stars);
    if (stars) SetShowStar(cell.Star, goods.Quality);
    cell.GoodsNum->object()->setOffset({isFramedCard ? -24.f : -7.f, 4});  // cards are narrow
    cell.GoodsName->text = Lookups::GetItmeName(goods.Type);
    constexpr float kCounting = .5f;
    cell.GoodsNum->object()->setActive(goods.Num > 1);
    countTo(cell.GoodsNum, 0, goods.Num, kCounting).delay(cell.get<DoSth>()->ScaleDelay).unscaled();
    cell.object()->show();
}

void GetGoodsWindowManager::OnUIComplete(ObjectRef FlashEffect) {
    FlashEffect->show();
    AudioManager::Instance()->PlayButton("寻宝物品");
    if (parseInt(FlashEffect->parent()->name()) == int(GoodsList->size())) letGo();
}

// What stands on a page's backdrop, or a window
static ObjectRef contentOf(ObjectRef panel) {
    ObjectRef body = panel->child("Body");
    return body ? body : panel->child("Frame");
}

static Global<std::vector<ObjectRef>> faded;  // what lay behind

// The place behind goes out of focus, and over it nothing is left to read.
void GetGoodsWindowManager::blurBehind(bool on) {
    if (on) blurred = Camera::main();
    if (blurred) blurred->blur = on ? .5f : 0.f;
    if (on)
        for (auto& [id, panel] : UIManagerBase::Instances()->Panel)
            if (panel && panel->active() && panel != object())
                faded->push_back(id == PanelName::MainPanel ? panel : contentOf(panel));
    for (auto& content : *faded)
        if (content) fadeTo(content->getOrAdd<Group>(), on ? 0.f : 1.f, .15f).unscaled();
    if (!on) faded->clear();
}

void GetGoodsWindowManager::letGo() {
    isCanClick = true;
    Close->show();
}

void GetGoodsWindowManager::SetGetItemAnimation() {
    MDebug::Log("间隔时间", ScaleDelayTime);
    for (size_t i = 0; i < GoodsUIList.size(); i++) {
        auto motion = GoodsUIList[i]->get<DoSth>();
        motion->ScaleDelay = ScaleDelayTime * i;
        motion->ScaleCompleteFuntion.add(this, [cell = GoodsUIList[i]->object()] {
            cell->child("FlashEffect")->show();
            AudioManager::Instance()->PlayButton("寻宝物品");
        });
    }
}

void GetGoodsWindowManager::BtnOfClosePanel() {
    if (isCanClick) HidePanelSelf();
}

void GetGoodsWindowManager::_OnPanelHidden() {
    for (auto& cell : GoodsUIList) {
        cell->object()->hide();
        cell->object()->child("FlashEffect")->hide();
    }
    if (CurrentPlay::isInGame) GameManager::Instance()->goOn();
    Clock::setScale(1);
    blurBehind(false);
    if (TipsWindow::Exists()) {
        TipsWindow::Instance()->liftTips(0);
        TipsWindow::Instance()->OpenEquWindow(false);
    }
    GoodsList->clear();
    Action<> whatFollows = std::exchange(OnClose.get(), {});
    whatFollows();  // may bring the next reward
    if (isEnding()) return;
    if (!GameManager::Instance()->isLoading) ShowWaiting();  // else it comes after the level
}

void GetGoodsWindowManager::ShowWaiting() {
    if (later->empty() || (Instance() && Instance()->active())) return;
    Reward next = later->front();
    later->pop_front();
    OnShow(next.goods, next.onClose);
    UIManagerBase::Instances()->OpenPanel(PanelName::ReceiveReward_Window);
}
