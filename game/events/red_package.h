#pragma once
// Red packets: one a day, whichever the player picks of those that his VIP level opens.
#include "engine/base/dates.h"
#include "game/events/festival_page.h"
#include "game/ui/goods_info.h"

class Image;
class Label;
struct ActivityWish;

class RedPackageAwardUI : public Component {
public:
    void show(const ActivityWish& packet, bool isOpenedToday);
    DESCRIBED

private:
    Ref<Label> rewardNumText, needVipText;
    Ref<Image> rewardIcon;
    ObjectRef receiveBtn, needVipMark, btnMask;
};

class FestivalActivity_RedPackage : public FestivalPage {
public:
    static constexpr const char* SaveKey = "RedPackageOpened";  // of the store itself, there until the day is over
    static bool RedPackageOpened();
    static void ClearData();
    static bool CanShowRedpoint() { return !RedPackageOpened(); }
    static std::vector<GoodsInfo> AddInGoodsInfo(int id, int num) { return {{id, num, 1}}; }
    static std::string ChangeToGeneral(TimeSpan left);
    void OpenRed(int buttonID);
    DESCRIBED

private:
    void refresh() override;
    std::vector<Ref<RedPackageAwardUI>> awardUIs;
    Ref<Label> remainTime;
};
