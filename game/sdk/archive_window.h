#pragma once
// The player's cloud archive: he logs in to it, sends his whole save up, and fetches it back, also on another device.
// One of the window's pages is shown at a time.
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"

class Json;

ENUM(WINDOW_NAME, 登录成功, 登录失败, 主界面, 上传, 上传成功, 上传失败, 下载, 下载成功, 下载失败, 等待)

class GameArchiveManager : public BasePanel<GameArchiveManager> {
public:
    static constexpr const char* SAVE_USED_DATA = "gau";  // uploads of today
    static Global<bool> toDownload;                       // the next time, it begins with what there is to fetch
    static Global<bool> returnUpdate;                     // a save is being fetched: the hub stands still
    static void OnShow(bool download) { toDownload = download; }
    static void ClearData();

    void ControlWindow(WINDOW_NAME window);  // instead of the page that is shown

    void BtnOfLoginSuccess();
    void BtnOfExitArchivePanel() { HidePanelSelf(); }
    void BtnOfGiveUp();  // no longer waits for an answer that changes nothing

    void BtnOfShowUploadWindow();
    void BtnOfCancelUpload() { ControlWindow(WINDOW_NAME::主界面); }
    void BtnOfUploadGameData();
    void BtnOfReUpload();
    void BtnOfCloseUploadSuccessWindow() { HidePanelSelf(); }
    void BtnOfCloseUploadFailWindow() { HidePanelSelf(); }

    void BtnOfShowDownloadWindow();
    void BtnOfCancelDownload() { ControlWindow(WINDOW_NAME::主界面); }
    void BtnOfDownloadGameData();
    void BntOfClosedloadSuccess();
    void BtnOfClosedloadFail() { HidePanelSelf(); }

    static std::string WhyNot(const Json& reason);  // a download that failed
    void onFrame() override;

    DESCRIBED

protected:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

private:
    Action<std::string> waitFor(void (GameArchiveManager::*read)(const std::string& reply));
    void readLogin(const std::string& reply);
    void showMain();
    void askCloud();
    void upload();
    void sendArchive();
    void readUpload(const std::string& reply);
    void showCloud(const std::string& text);
    void offerDownload(const std::string& reply);
    void readKey(const std::string& reply);
    void readDownload(bool isRestored, const std::string& reply);
    void failDownload(const Json& reason);

    std::vector<ObjectRef> windows;  // by WINDOW_NAME
    ObjectRef Close, Up, Down;
    Ref<Label> Here, There, loginFail, uploadTips, uploadSuccess, uploadFail, archiveInfo, downloadFail;
    Ref<Label> Patience;
    Ref<Button> Fetch, GiveUp;
    double waitsSince = 0;   // by the real clock
    int question = 0;        // the last one; answers to older ones come too late
    bool canGiveUp = false;  // nothing that changes a save is on its way
};
