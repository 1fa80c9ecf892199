#pragma once
// The page of the honour battle: who leads, how the player stands, and a way to his next opponent. From Monday to
// Friday a day is over with the tenth victory or the third defeat, and its victories open boxes. The weekend is one
// long contest.
#include "engine/screen/scroll.h"
#include "game/pvp/rivals.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"

class LineUpFaces;
class PlayerFace;

class MultiPvPCell : public Component {
public:
    void show(const UserData& user);
    DESCRIBED

private:
    Ref<Label> Name, Rank, winCount;
    Ref<PlayerFace> HeadImage;
    Ref<Image> rankTag, BG;
    Ref<LineUpFaces> roles;
    ObjectRef FirstTag;
};

class MultiPvpPanel : public BasePanel<MultiPvpPanel> {
public:
    // Of today, or of the whole weekend. None until the service has told it
    static Global<std::optional<MyInfo>> MyRankData;
    static bool hasFightsLeft();

    // ---- The boxes of a working day
    static constexpr const char *SAVE_GET_AWARD = "mgad", *str = "MultiBox";
    static constexpr int kBoxes = 4;
    struct Reward {
        int wins;  // that open its box
        std::vector<GoodsInfo> goods;
    };
    static const std::array<Reward, kBoxes>& rewards();
    static int boxesOpenedBy(int wins);
    static Sprite signOf(int wins);
    static Global<std::array<int, kBoxes>> getInfo;  // 1: its goods were taken
    static void ReadGet();
    static void SaveGet(int index);
    static void ClearData();    // a day begins
    static void ReadOldData();  // that older games kept on the device
    void GetBoxItem(int num);

    // ---- What the player presses
    void RankInfoBtn(int i);
    void PressBox(int num);
    void BtnFamous();
    void BtnStepWiseInfo();
    void BtnDetails();
    void BtnHonorMall();
    void BtnReady();
    void BtnOfEnter();    // asks for an opponent at once, though the day may be over
    void BtnTsetReady();  // the line-up, without one
    void ShowDetail() { detailUI->show(); }
    void CloseDetail() { detailUI->hide(); }
    void ShowAward();
    void CloseAward() { awardUI->hide(); }
    void CloseRongyaoAward() { rongyaoAward->hide(); }

    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void begin();
    static void OpenWattingWindow(bool open);
    void RequestServerRankList();
    void DealServerRankList(const std::string& reply);
    void InitPlayerListInfo(std::vector<UserData> list);
    void InitMyRankInfo();
    void showBox(int num, bool isOpen);
    void DealServerUserData(const std::string& reply);

    Ref<RecyclingList> Ranking;
    Ref<Label> TimeCountDown, RankTitle, weekWin, Record;
    ObjectRef NormalUI, RongyaoUI, detailUI, awardUI, rongyaoAward;
    Ref<Box> MyWinSlider;
    Ref<Image> rankSign;
    std::vector<ObjectRef> failImage, BoxImage, Contents;
};
