// The first window that opens in town: what is going on there. What isn't makes room for the shop.
#include "game/core/panel_name.h"
#include "game/events/anniversary_center_manager.h"
#include "game/events/festival_center.h"
#include "game/shop_events/shop_hub.h"
#include "game/tasks/medal_data_manager.h"
#include "game/tasks/welfare_center.h"

namespace {
// News and the shop button lead out of this window: each handler that opens another one does it
// through leave, which closes this one first.
class NewGift_Window : public BasePanel<NewGift_Window> {
public:
    void YaomuSkin1() { leave(PanelName::FestivalCenter_Window); }
    void YaomuSkin2() {
        // The page to open on is chosen before leave shows the window.
        WelfareCenterWindow::OnShow(WELFARE_ENUM::星甲勋章);
        leave(PanelName::WelfareCenter_Window);
    }
    void YaomuSkin3() { leave(PanelName::AnniversaryCelebration_Window); }
    void ToShop() {
        WShopManager::OnShow(WShopManager::StarShop);
        leave(PanelName::WShopPanel);
    }
    void BtnOfDetailInfo() {
        loadingImage->show();
        // The image goes away after delayTm seconds, 4 unless set otherwise. If the window closes
        // sooner, _OnPanelHidden hides it.
        DelayAction(delayTm, Action<>(loadingImage.get(), &Object::hide));
    }

private:
    void _OnPanelShown() override {
        const std::array runs{FestivalActivity_CenterManager::HaveActivity(),
                              MedalDataManager::Instance()->MedalActivityInTime,
                              AnniversaryCenterManager::HaveActivity()};
        // The entries of News must stand in the order of runs: festival, medals, anniversary. With
        // fewer than three, at throws; entries after the third are not touched.
        for (size_t i = 0; i < runs.size(); i++) News.at(i)->setActive(runs[i]);
    }
    void _OnPanelHidden() override { loadingImage->hide(); }
    void leave(PanelName where) {
        HidePanelSelf();
        ShowPanel(where);
    }
    std::vector<ObjectRef> News;
    ObjectRef loadingImage;
    float delayTm = 4;

    DESCRIBE(NewGift_Window, fields(News, loadingImage, delayTm),
             calls(YaomuSkin1, YaomuSkin2, YaomuSkin3, ToShop, BtnOfDetailInfo))
};
}
