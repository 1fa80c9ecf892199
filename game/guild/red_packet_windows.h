/*
 * Declares the window that lists the guild's red packets, the cell for one packet, and the window
 * that shows the result of pressing one. The first hands its packet and the guild's reply to the
 * last through OnShow.
 */
#pragma once
// The guild's red packets, and what came out of one.
#include "engine/base/dates.h"
#include "engine/screen/scroll.h"
#include "game/guild/guild_changes.h"
#include "game/guild/union_records.h"
#include "game/ui/base_panel.h"

class RedPacketInfo : public Component {  // one of them
public:
    void show(const PackInfo& pack);
    void onFrame() override;
    DESCRIBED

private:
    DateTime end;
    ObjectRef Looks;                      // of each kind
    ObjectRef Veil, recived, qiangguang;  // nothing to take; he has had it; there is none left
    Ref<Label> descript, playerName, time;
};

class UnionRedPacketWindow : public BasePanel<UnionRedPacketWindow> {
public:
    void RefreshUI();
    DESCRIBED

private:
    // Asks anew on every showing, as the guild's other members take shares in the meantime.
    void _OnPanelShown() override { RefreshUI(); }
    void _OnPanelHidden() override { refreshGuild(); }
    void GetRedPackInfo(const RedPackJson& reply);
    void showPack(int index, ObjectRef cell);
    void showGiver(int place, ObjectRef row);
    void ReciveRedPack(const PackInfo& pack);
    void GetClickRedPackInfo(const PackInfo& pack, const GetRedPackJson& reply);
    Ref<RecyclingList> Packets, Givers;
    ObjectRef NoPackets, NoGivers;
    // The rows look up both lists by index, so a change to either needs a new setRows, as
    // GetRedPackInfo does.
    std::vector<PackInfo> RedPackList;
    std::vector<PackRank> redPacketRankList;
};

class GrabRedEnvelopes_Window : public BasePanel<GrabRedEnvelopes_Window> {
public:
    static const PanelName kPanel;
    // Must run before _OnPanelShown, which reads what is stored here.
    static void OnShow(const PackInfo& pack, const GetRedPackJson& reply);
    void BtnOfThank();
    DESCRIBED

private:
    static Global<PackInfo> redpack;
    static Global<GetRedPackJson> redPackJson;
    void _OnPanelShown() override;
    void showGrabber(int place, ObjectRef row);
    ObjectRef Won, selloutTxt, thankBtn;
    Ref<Label> title, getDiamondTxt, totalDiamondTxt, RedPacketNum;
    Ref<RecyclingList> Grabbers;
};
