// Two views that no mode leads to; the developers' page "Intercept" shows them.
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "game/core/developer_page.h"
#include "game/core/goods_ids.h"
#include "game/flow/screen_parts.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"

// The end of a run against falling stars. Its gold is given when it appears.
class InterceptOver : public Component {
public:
    // Takes the result of the run and then shows the view. show() has to come last, since
    // onEnabled reads these fields when the view appears.
    void OnShow(int starsNum, int coinsNum, int challengeTimes, Action<> onExit) {
        destroyStarsNum = starsNum, getCoinsNum = coinsNum, challengeTimesAward = challengeTimes;
        m_onExit = onExit;
        object()->show();
    }
    void onEnabled() override {
        destroyStarsNumTxt->text = textOf(destroyStarsNum);
        baseCoinsAwardTxt->text = textOf(getCoinsNum);
        // Both places take the same number: 3 reads as the third challenge and as gold times 3.
        // This is text only; the sum credited below is getCoinsNum as it was passed in.
        challengeTimesAwardTxt->text = fillIn("第{0}次挑战,金币奖励*{0}", challengeTimesAward);
        remainTimesTxt->text = fillIn("剩余次数:{0}", remainTimes);
        // Tied to being enabled, not to the button: each new appearance credits the gold again, so
        // a view should be shown once per run.
        ItemsManager::Instances()->AddItems(AllItems::金币, getCoinsNum, OUTPUTTYPE::不发送);
    }
    void BtnGotAward() { ShowAward(1); }
    void ShowAward(int videoAward) {
        // The window is told the sum times videoAward; BtnGotAward passes 1, so 500 stays 500.
        GoodsGrants::SetGetWindowUI(AllItems::金币, videoAward * getCoinsNum);
        object()->hide();
        // Comes last because the callback may destroy this view, as the developers' page does; no
        // member may be touched after it.
        m_onExit();
    }

private:
    Ref<Label> destroyStarsNumTxt, baseCoinsAwardTxt, challengeTimesAwardTxt, remainTimesTxt;
    int destroyStarsNum = 0, getCoinsNum = 0, challengeTimesAward = 0, remainTimes = 0;
    Action<> m_onExit;
    DESCRIBE(InterceptOver, fields(destroyStarsNumTxt, baseCoinsAwardTxt, challengeTimesAwardTxt, remainTimesTxt),
             calls(BtnGotAward))
};

// Swaps a page of the challenges for that of the guard mode.
class WMainPanel : public Component {
public:
    void OnClickShowCustomsPanel() {
        WMainpanel->hide();
        WPolicepanel->show();
    }

private:
    ObjectRef WMainpanel, WPolicepanel;
    DESCRIBE(WMainPanel, fields(WMainpanel, WPolicepanel), calls(OnClickShowCustomsPanel))
};

static ObjectRef makeView(const char* view) {
    Object::find("Developer")->hide();
    // Made hidden, so that the caller can hand over its values before anything is enabled.
    return makeFrom(view, {.parent = ScreenParts::Instance()->dialogueParent, .hidden = true});
}
static const DeveloperPage interceptPage("Intercept",
                                         [](const std::string&) { return "Type how much gold the run has brought.\n"; },
                                         {{"Result",
                                           [](const std::string& typed) {
                                               ObjectRef view = makeView("InterceptOver");
                                               // 500 is the fallback for the typed gold; 12 stars
                                               // and the third challenge are fixed samples. The
                                               // callback holds the view in order to destroy it on
                                               // leaving.
                                               view->get<InterceptOver>()->OnShow(
                                                   12, readInt(typed, 500), 3, Action<>([view] { view->destroy(); }));
                                           }},
                                          {"Pages", [](const std::string&) { makeView("WMainPanel")->show(); }}});
