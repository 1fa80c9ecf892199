// What the title tells: the publisher's notices, and that there is a saved game in the cloud.
#include "engine/base/cipher.h"
#include "engine/base/json.h"
#include "engine/base/settings_store.h"
#include "engine/screen/scroll.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/flow/cover.h"
#include "game/sdk/q812_cloud_archive_api.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/sdk_replies.h"
#include "game/ui/my_extend_script.h"
#include "game/ui/tips_window.h"

// ---- Notices ------------------------------------------------------------------------------------------------------

void CoverManager::askForNotices() {
    QCommonAPI::getGameNotice(true,
                              Action<std::string, std::vector<QGameNoticeItem>>(this, &CoverManager::listNotices));
}

// What the player has seen once doesn't open by itself again.
static constexpr const char* kNoticesSeen = "noticesSeen";
static std::string sumOf(const std::vector<QGameNoticeItem>& notices) {
    std::string text;
    for (auto& notice : notices) text += notice.title + "\n" + notice.value + "\n";
    return md5(text);
}

void CoverManager::listNotices(const std::string& reply, const std::vector<QGameNoticeItem>& list) {
    MDebug::Log("获取 公告:", reply, list.size());
    if (list.empty()) return;
    notices = list;
    noticeButton->show();
    std::vector<Ref<NoticeItem>> cells;
    UITools::AutoGenerateCell(noticeCells->child(0)->get<NoticeItem>(), noticeCells, cells, int(notices.size()));
    for (size_t i = 0; i < notices.size(); i++) {
        cells[i]->Id = int(i);
        cells[i]->NoticeTiletext->text = notices[i].title;
        cells[i]->object()->show();
    }
    if (settings().text(kNoticesSeen) != sumOf(notices))
        TipsWindow::whenIdle(PanelName::Cover, {this, &CoverManager::ReadNotices});
}

void CoverManager::ReadNotices() {
    settings().set(kNoticesSeen, sumOf(notices));
    NoticeWindow->show();
    ShowNotice(0);
}

void CoverManager::ShowNotice(int id) {
    for (auto& cell : noticeCells->allBelow<NoticeItem>()) cell->Choose(cell->Id == id);
    noticeText->text = notices.at(id).value;
    noticeContent->setPosition({0, 0});
}
void CoverManager::ExitNotice() { NoticeWindow->hide(); }

void NoticeItem::Choose(bool on) {
    chose->setActive(on);
    NoticeTiletext->colour = on ? black : white;
}
void NoticeItem::Click() { CoverManager::Instance()->ShowNotice(Id); }

// ---- The cloud archive --------------------------------------------------------------------------------------------

void CoverManager::BtnOfOpenArchivePanel() { ShowPanel(PanelName::GameArchive_Window); }

// The account is asked about it once in its life.
void CoverManager::checkCloudArchive() {
    bool isOpen = QBaseData::GetServerParamI("openArchive", 0) == 1;
    archiveButton->setActive(isOpen);
    if (!isOpen || MPlayerPrefs::HasKey(SAVE_YET_CHECK_ARCHIVE)) return;
    Q812CloudArchiveAPI::getArchiveStatus(0, Action<std::string>(this, &CoverManager::readArchiveStatus));
}

void CoverManager::readArchiveStatus(const std::string& reply) {
    MDebug::LogError(withoutSecrets(reply));
    const Json answer = Json::parse(reply);
    if (!answer.exists() || answer["busy"].truth()) return;  // that is no answer: it is asked again next time
    if (answer["status"].integer() == 1) TipsWindow::whenIdle(PanelName::Cover, {this, &CoverManager::offerArchive});
    else MPlayerPrefs::SetString(SAVE_YET_CHECK_ARCHIVE, "yet");
}

// Who was faster at the start button is asked the next time.
void CoverManager::offerArchive() {
    MPlayerPrefs::SetString(SAVE_YET_CHECK_ARCHIVE, "yet");
    TipsWindow::Instance()->CreatPopWindow(
        "发现云存档\n我们找到了一个已经和您的账户关联的存档.您是否想用既有的存档继续游戏,还是开始一个新游戏？",
        "恢复存档", "新游戏", Action<>(this, &CoverManager::BtnOfOpenArchivePanel), {});
}
