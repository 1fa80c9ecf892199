#include "game/tasks/channel_windows.h"

#include "engine/base/json.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/tween.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/gift_codes.h"
#include "game/flow/main_panel.h"
#include "game/flow/server_parameters.h"
#include "game/items/goods_grants.h"
#include "game/sdk/open_requests.h"
#include "game/sdk/q_common_api.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/real_name_api.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/tasks/medal_data_manager.h"
#include "game/tasks/presents.h"
#include "game/tasks/welfare_center.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(RealNamePanel, fields(Gifts, describePanel, awardPanel, Text), calls(OnButtonClickGetAward, GetAward))
DESCRIBE_TYPE(TamuActivity_Window, fields(Rows, LauchBtn, TipsObj),
              calls(BtnOfGetReward, BtnOfLaunchTamuPlatformBridge))
DESCRIBE_TYPE(SignTervWindow, fields(inputField, scrollRect), calls(BtnOfSlider, BtnOfUseCdKey, GoToTervSignIn))
DESCRIBE_TYPE(Kefu_Window, fields(Help), calls(OpenKefu, OpenRestAccount))
DESCRIBE_TYPE(RongzhenchenGiftWindow, fields(Gifts), calls(Goto))

// ---- The real name ------------------------------------------------------------------------------------------------

static constexpr int kGrownUp = 18;
static constexpr const char *kNameGift = "real name gift", *kAdult = "adult";
static std::vector<GoodsInfo> nameGifts(bool adult) { return presentsOf("RealName").at(adult ? 0 : 1)->goods(); }

// Only the publisher knows it. Until he has told, nothing is offered.
enum class NameGift { Unasked, Asked, Waits, Taken };
static Global<NameGift> nameGift;
static void hearOfNameGift(bool isTaken) {
    nameGift = isTaken ? NameGift::Taken : NameGift::Waits;
    if (auto hub = MainPanelManager::Instance()) hub->SetRedPoint();
}
bool RealNamePanel::isWanted() {
    if (QBaseData::GetServerParamI("CertificationAward", 0) != 1) return false;
    if (nameGift == NameGift::Unasked) {
        nameGift = NameGift::Asked;
        RealNameAPI::checkIsGetRealNameReward(Action<bool>(hearOfNameGift));
    }
    return nameGift == NameGift::Waits && !OpenRequests::IsOpen(kNameGift);
}

// The answer may come when the window is long closed, or after another start.
static void endNameGift(const char* text) {
    if (auto window = RealNamePanel::Instance()) window->HidePanelSelf();
    sayTip(text);
}
static const RequestKind nameGiftRequest(
    kNameGift, {.ask = [](const OpenRequest& gift) { RealNameAPI::getRealNameReward(OpenRequests::answerTo(gift)); },
                .granted =
                    [](const OpenRequest& gift, const Json&) {
                        GoodsGrants::AddAllData(nameGifts(gift.subject == kAdult));
                        hearOfNameGift(true);
                        endNameGift("奖励领取成功!");
                    },
                .refused = [](const OpenRequest&) { endNameGift("奖励领取失败,请重新再试!"); },
                .acknowledge = OpenRequests::AcknowledgeReceipt});

void RealNamePanel::showGifts(bool adult) {
    isAdult = adult;
    Tile::showRow(Gifts, nameGifts(adult));
}
void RealNamePanel::_OnPanelShown() {
    isAsking = false;
    showGifts(true);
    describePanel->show();
    awardPanel->hide();
    Text->text = "告诉我们你是谁，就能领取一份见面礼。只需要一次。";
}

void RealNamePanel::OnButtonClickGetAward() {
    if (std::exchange(isAsking, true)) return;
    RealNameAPI::showRealName(Action<bool, int>(this, [this](bool isShown, int age) {
        if (!active()) return;
        if (!isShown) {
            sayTip("实名认证失败,请重新再试!");
            return HidePanelSelf();
        }
        showGifts(age >= kGrownUp);
        Text->text = "认证完成，礼物在这里！";
        describePanel->hide();
        awardPanel->show();
        isAsking = false;
    }));
}

void RealNamePanel::GetAward() {
    if (!OpenRequests::IsOpen(kNameGift)) OpenRequests::Open(kNameGift, isAdult ? kAdult : "child");
}

// ---- The phone's maker --------------------------------------------------------------------------------------------

static const AtReset dayOfTamu("TamuActivity_Window::ClearData", TamuActivity_Window::ClearData);
void TamuActivity_Window::ClearData() {
    MPlayerPrefs::DeleteKey(TAMU_ACTIVITY);
    if (auto window = Instance(); window && window->active()) window->refresh();
}

static std::vector<GoodsInfo> tamuGifts(int vip) { return presentsOf("Tamu").at(size_t(vip))->goods(); }

std::vector<bool> TamuActivity_Window::taken() {
    std::vector<bool> got;
    for (auto& part : split(MPlayerPrefs::GetString(TAMU_ACTIVITY), ",")) got.push_back(part == "1");
    got.resize(3);
    return got;
}

void TamuActivity_Window::refresh() {
    const bool isFromThere = QKalvora::isFormPlatformBridge();
    TipsObj->setActive(isFromThere);
    LauchBtn->setActive(!isFromThere);
    const auto got = taken();
    for (size_t i = 0; i < Rows.size(); i++) {
        Rows[i]->below("Got")->setActive(got[i]);
        const auto gifts = tamuGifts(int(i));
        for (size_t k = 0; k < 2; k++) Rows[i]->below("Gift" + textOf(k))->get<Tile>()->showGoods(gifts, k);
    }
}
void TamuActivity_Window::onFocus(bool focused) {
    if (focused) refresh();
}

void TamuActivity_Window::BtnOfGetReward(int id) {
    auto got = taken();
    if (!QKalvora::isFormPlatformBridge()) return sayTip("请从Tamu游戏中心启动游戏!");
    if (VipTowerSys::VipLevel() < id) return sayTip(fillIn("需要至尊{0}才能领取!", id));
    if (got.at(size_t(id))) return sayTip("今日已领取!");
    got[size_t(id)] = true;
    {
        SettingsStore::Group together(settings());
        MPlayerPrefs::SetString(TAMU_ACTIVITY, fillIn("{0},{1},{2}", int(got[0]), int(got[1]), int(got[2])));
        GoodsGrants::AddAllData(tamuGifts(id));
    }
    refresh();
}
void TamuActivity_Window::BtnOfLaunchTamuPlatformBridge() {
    QKalvora::launchPlatformBridge();
    refresh();
}

// ---- Another store ------------------------------------------------------------------------------------------------

void SignTervWindow::BtnOfSlider(bool right) {
    constexpr float kGlide = .25f;
    const float width = scrollRect->Content->child(0)->size().x, from = scrollRect->offset().x;
    const float last = float(scrollRect->Content->childCount() - 1);
    const float card = std::clamp(std::round(from / width) + (right ? 1.f : -1.f), 0.f, last);
    scrollRect->stop();
    tweenNumber(this, from, card * width, kGlide, [this](float x) { scrollRect->setOffset({x, 0}); });
}

void SignTervWindow::BtnOfUseCdKey() {
    if (std::exchange(isSendCDKeyData, true)) return;
    QKalvora::GetCDKeyData(inputField->text,
                           Action<bool, std::string>(this, [this](bool isGood, const std::string& reply) {
                               isSendCDKeyData = false;
                               inputField->set("");
                               sayTip(isGood ? whatCodeGave(reply) : "兑换码错误或已失效!");
                           }));
}
void SignTervWindow::GoToTervSignIn() { QKalvora::launchPlatformBridge(); }

// ---- Customer service ----------------------------------------------------------------------------------------------

void Kefu_Window::_OnPanelShown() { Help->setActive(ServerParameters::openKefuBtn); }
void Kefu_Window::OpenKefu() { QKalvora::OpenKefu(); }

void Kefu_Window::OpenRestAccount() {
    TipsWindow::Instance()->CreatPopWindow("注销后，账号和其中的英雄、物品都会被删除。确定要申请注销吗？",
                                           Action<>(this, &Kefu_Window::closeAccount), {});
}
void Kefu_Window::closeAccount() {
    QCommonAPI::AccountCancellation(Action<bool>([](bool isAccepted) {
        const char* answer = isAccepted ? "注销申请成功" : "取消注销";
        MDebug::Log(answer);
        sayTip(answer);
    }));
}

// ---- The season's invitation --------------------------------------------------------------------------------------

bool RongzhenchenGiftWindow::isWanted() { return MedalDataManager::Instance()->MedalActivityInTime; }
void RongzhenchenGiftWindow::_OnPanelShown() {
    if (!MedalDataManager::Instance()->MedalActivityInTime) return HidePanelSelf();
    Tile::showRow(Gifts, MedalDataManager::goodsOf(MedalDataManager::Instance()->medalRewardList.back()->medal2));
}

void RongzhenchenGiftWindow::Goto() {
    if (!MedalDataManager::Instance()->MedalActivityInTime) {
        sayTip("星甲勋章活动已结束");
        return HidePanelSelf();
    }
    ShowPanel<WelfareCenterWindow>(WELFARE_ENUM::星甲勋章);
    HidePanelSelf();
}
