#pragma once
// The hub: the town that the player comes back to, with the ways to everything else around it. Features add theirs by
// hub_entries.h.
#include "engine/base/dates.h"
#include "engine/base/ordered_map.h"
#include "engine/world/camera.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/core/goods_ids.h"
#include "game/core/save_keys.h"
#include "game/flow/hub_entries.h"
#include "game/ui/base_panel.h"

class Label;
class Image;
class Box;
class Button;

class MainPanelManager : public BasePanel<MainPanelManager> {
public:
    static Global<bool> IsExistence, IsFromGetHeroPanel;
    bool isTest = false;  // everything is open

    // ---- The player, upper left
    void SetHeadImage();
    void SetPlayerName();
    void RefreshVipLevel();
    void UpdatePlayerExp();
    void UpdatePlayerLevel();
    void SetRedPoint() override;

    // ---- Tutorial flags (tutorial_flags.cpp)
    static constexpr auto& SAVE_TEACH_DATA = SaveKey::SAVE_TEACH_DATA;
    static int GetTutorial(const std::string& key);  // 0 if it was never set
    static void SetTutorial(const std::string& key, int value);
    static bool IsCompleteTutorial(const std::string& key);
    static void ReadData();
    static void SaveData();
    static void ResetData();  // reads the slot again at the next call
    static void ReadTeachOldData();

    // ---- Buttons (main_panel_buttons.cpp)
    void ClickChioceHeadImg();
    void BtnOfRename();
    static bool isNameReviewed();  // then it can't be changed
    void BtnGoHeroMapPanel();
    void BtnGoShopPanel();
    void BtnOfOpenGiftCenter();
    void BtnOfOpenWelfareCenter();
    void BtnOfOpenDailyTask();
    void BtnOfOpenZhengLuMain();
    void BtnOfOpenInfinityChallenge();
    void BtnOfShowRankList();
    static void BtnOfShowActivity();  // the publisher's page on the player's day
    void BtnOfToVexa();               // to the game centre of the store that this copy comes from
    void ShowChatwindow();
    void EnterPVPModle();
    void GotoPVP();
    void GotoPlot();
    void BtnOfOpenUnionScene();
    void BtnOfHomeEnter();
    void OpenHomeScene();
    void BtnOfRunMode();  // once a day
    void BtnOfFreeGold();
    void BtnOfFreeDiamond();
    void ThisReturn();

    // ---- Free videos: seconds until the next one; -1: none was watched
    static Global<float> videoCD1, videoCD2;
    static void SetCd(int slot, float seconds);

    // ---- The window that opens by itself, at most one on each visit (main_panel_popups.cpp)
    void OpenNextActivityWindow();
    bool ShowJourenyHint();  // whether the hero's journey has opened: a step is reached
    void OpneHerosHeroTourism();

    void FoldUp();  // puts away what has been laid out

    // ---- The town behind it (main_panel_town.cpp)
    void TouchDown(bool down);
    void TouchDrag(Vec2 way);
    void OpenNewFunction(int id, Sprite picture);
    void LookAt(const std::string& building);  // the camera flies to it
    void LookOn(int way);                      // to the next one beyond the left (-1) or right edge
    void CloseEffect();

    // ---- A pillar of light at the summoning gate (main_panel_light.cpp)
    void LightVariation();  // decides whether it stands there this time
    void OnLightVariationAppear();
    void OnLightVariationDisappera();
    void SetShowFreeCallHero();
    static bool isQuiet();  // in the first stages nothing is offered, and no button calls

    void onFrame() override;
    DESCRIBED

protected:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    PanelName CheckCondition(PanelName target) override;

private:
    struct Building;
    static const std::vector<Building>& buildings();
    void showSigns();
    void tellNews();
    // ---- What the town shows to whom (main_panel_calls.cpp)
    struct Call {
        std::string name;
        ObjectRef dot;
        const HubCheck* waits;
    };
    static bool isDot(const std::string& sign) { return sign.starts_with("Dot_"); }
    std::vector<Call> calls();
    bool holds(const std::string& name, const HubCheck& check);
    void showCalls();
    void showWays();
    void greetNewWays();
    static bool isAnswered(const std::string& call);            // today
    static void answer(const std::string& call, int days = 1);  // it stays quiet for so long
    void showVideoTime(Global<float>& left, Ref<Label> text);
    void playFreeVideo(int slot, VideoPosEnum film, AllItems goods, int count);
    bool openOffer();
    void bindButtons();
    void leadTo(PanelName target);
    bool canEnter(PanelName target);  // tells the player if he hasn't come far enough
    static bool isArenaOnline();      // tells the player if it isn't

    void GetScene();
    void ClickModel();
    void showPress(ObjectRef house);
    void openBuilding(const std::string& name);
    void SwapModel();
    void CameraEffect();
    void nameBuildings();
    void layCamera();
    void showEdges();
    std::vector<ObjectRef> signsBeyond(int way) const;  // the nearest first
    ObjectRef buildingAt(Vec2 point) const;
    ObjectRef callHeroName() const;
    void showLight(bool on);

    std::vector<std::string> CallsFirst;  // what has a red dot, in the order of its worth
    Ref<Image> HeadImage, headBoxBG;
    Ref<Label> Name, Level, vipLevel, cdText1, cdText2;
    Ref<Box> EXP;
    Ref<Button> HeadBox;
    ObjectRef SensitivityObj, ToLeft, ToRight;
    ObjectRef Signs, FreeForSigns;  // below Signs hang the pattern and the names over the buildings

    bool hasCome = false, hasJustStarted = false;  // into town, and nothing was offered since; and before, the game

    Ref<Camera> Camera3D;
    ObjectRef ModelParent;
    static Vec3 JudegeCamreaPos();  // where it starts (town_camera.cpp)
    Vec3 CameraPos = JudegeCamreaPos(), CameraRot{2.8f, 159.2f, 0};
    float POS_X = 13, TouchPositionX = 0;
    bool dragging = false, isClick = false, apperaLightVariation = false;
    ObjectRef hit1;
};
