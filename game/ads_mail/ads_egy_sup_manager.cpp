#include "game/ads_mail/ads_egy_sup_manager.h"

#include "engine/screen/widget.h"
#include "game/core/panel_name.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<bool> AdsEgySupManager::IsShowCoin;
Global<bool> AdsEgySupManager::IsShowDia;
Global<bool> AdsEgySupManager::IsShowHor;
Global<VideoPosEnum> AdsEgySupManager::SupportType = VideoPosEnum::钻石支援;
Global<Action<>> AdsEgySupManager::OnVideoSuccess;
DESCRIBE_TYPE(AdsEgySupManager, fields(TypeCountUI))

namespace {
struct Support {
    FilmGift gift;
    const char* text;
    Global<bool>& isShown;
};
const Support* supportOf(VideoPosEnum film) {
    static const std::vector<Support> all{
        {{VideoPosEnum::钻石支援, {{1, 20, 1}}}, "观看视频立即获得20钻石支援", AdsEgySupManager::IsShowDia},
        {{VideoPosEnum::金币支援, {{2, 20000, 1}}}, "观看视频立即获得20000金币支援", AdsEgySupManager::IsShowCoin},
        {{VideoPosEnum::荣誉币支援, {{21, 100, 1}}}, "观看视频立即获得100荣誉币支援", AdsEgySupManager::IsShowHor}};
    for (auto& support : all)
        if (support.gift.film == film) return &support;
    return nullptr;
}
}

Action<> AdsEgySupManager::haveAward(int supportType, bool isShow, Action<> onVideoSuccess) {
    const auto film = VideoPosEnum(supportType);
    const Support* support = supportOf(film);
    if (!support || isShow || !VideoPlayManager::isOffered(film)) return {};
    return [=] {
        SupportType = film;
        OnVideoSuccess = onVideoSuccess;
        UIManagerBase::Instances()->OpenPanel(PanelName::AdsEgySup_Window);
    };
}

FilmGift AdsEgySupManager::gift() const {
    const Support* support = supportOf(SupportType);
    return support ? support->gift : FilmGift();
}
void AdsEgySupManager::_OnPanelShown() {
    FilmGiftWindow::_OnPanelShown();
    const Support* support = supportOf(SupportType);
    TypeCountUI->text = support ? support->text : "";
    if (support) support->isShown = true;
}
void AdsEgySupManager::onTaken() {
    sayTip("观看视频成功，并获取支援奖励");
    OnVideoSuccess.get()();
}
