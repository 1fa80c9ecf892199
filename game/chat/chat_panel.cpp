#include "game/chat/chat_panel.h"

#include <span>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/clock.h"
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"
#include "engine/screen/text_pictures.h"
#include "game/chat/chat_info_window.h"
#include "game/chat/filter_sensitive_words.h"
#include "game/chat/net/net_protocols.h"
#include "game/chat/net/requests.h"
#include "game/chat/new_chat_manager.h"
#include "game/chat/said_lines.h"
#include "game/chat/social_net.h"
#include "game/chat/socket_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_names.h"
#include "game/items/items_manager.h"
#include "game/sdk/qchannel_id.h"
#include "game/sdk/qkalvora.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/cells.h"
#include "game/ui/player_face.h"
#include "game/ui/price_button.h"
#include "game/ui/text/new_emoji_text.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(ChatBubble, fields(H, name, text, HornMark, widest))
DESCRIBE_TYPE(ChatElement, fields(looks, Other, Own, News), calls(ShowInfo))
DESCRIBE_TYPE(WChatPanel,
              fields(cd, isHorn, InputBox, labaInput, Cdshow, worldmsgcountTex, choseImage, choseText, m_scrollRect,
                     Connecting, Quiet, labaUI, EmojiUI, EmojiCells, BuyHorn, emojiTx),
              calls(SendMsg, LabaSendMsg, BuyWdmsg, EnterServer, EnterFamily, EnterSystem, ShowLaba, CloseLaba,
                    ShowEmoji, HideEmoji, InoutEmoji, Addmsg, SendInput, Test, LogMsg))

static constexpr const char* kHorns = "WorldMsgCount";
static constexpr int kHornPrice = 100;

// ---- Lines --------------------------------------------------------------------------------------------------------

void ChatBubble::show(const ChatMsgData& line) {
    H->show(line.icon, line.allyLevel, line.vip);
    name->text = line.allyName.empty() ? line.name : "<color=#5B72C9>" + line.allyName + "</color> " + line.name;
    text->text = line.text();
    HornMark->setActive(line.type == ChatMsg::Horn);
    fit();
}
// As wide as its longest line
void ChatBubble::fit() {
    text->object()->setSizing(Sizing::Fixed, Sizing::Content);
    text->object()->setGrow({std::ceil(text->contentSize(widest).x), 0});
}

void ChatElement::ScrollCellContent(const ChatMsgData& line) {
    const bool isNews = line.type == ChatMsg::System;
    id = textOf(line.otherId);
    const bool isOwn = id == QKalvora::UID();
    showOnly(looks, isNews ? 2 : isOwn ? 1 : 0);
    if (isNews) News->text = "<color=#FFCE2FFF>系统消息：" + line.text() + "</color>";
    else (isOwn ? Own : Other)->show(line);
}
void ChatElement::ShowInfo() {
    ChatInfoWindow::InfoUid = id;
    object()->above<WChatPanel>()->ShowPanel(PanelName::ChatInfo_Window);
}

// ---- Coming and going ---------------------------------------------------------------------------------------------

void WChatPanel::_OnPanelCreated() {
    ChatManager::Instance()->GetWorldMsgEvent.add(this, &WChatPanel::ShowWorldMsg);
    SocketManager::Instance()->OnGuildRefused.add(this, [this] { learnGuild(true); });
    BuyHorn->ask(AllItems::钻石, kHornPrice);
    makeEmoji();
    PlayerDataManager::Instance()->SavePlayerData();  // others look at his profile
}

void WChatPanel::_OnPanelShown() {
    learnGuild(false);
    choose(ChatType::Nono);
    tempcd = 10;
    auto session = SocketManager::Instance();
    if (!session->isCollect) session->SocketCollect();
    else EnterServer();
    stayConnected();
}
void WChatPanel::_OnPanelHidden() {
    HideEmoji();
    CloseLaba();
    show({});
}

// Others may have taken him into a guild since the game last heard of it, or sent him away.
void WChatPanel::learnGuild(bool isClosed) {
    UnionManager::GetUnionID({this, [this, isClosed](const UnionIDinfo& mine) {
                                  const int guild = UnionManager::MyUnionID();
                                  if (guild) UnionManager::GetSystemInfo(guild, {this, &WChatPanel::showNews});
                                  else forgetGuild();
                                  if (!isClosed || !mine.isFine() || chatType != ChatType::Family) return;
                                  choose(ChatType::Nono);
                                  EnterFamily();
                              }});
}
void WChatPanel::forgetGuild() {
    ChatManager::Instance()->eventInfoList.clear();
    ChatManager::Instance()->ForgetFamilyChat();
}
void WChatPanel::showNews(const EventInfoJson& news) {
    if (!news.isFine()) return;
    auto store = ChatManager::Instance();
    store->eventInfoList = news.SysInfos;
    if (chatType != ChatType::Family) return;
    for (const EventInfo& event : news.SysInfos) store->AddEventInfo(event);
    ShowWorldMsg();
}

void WChatPanel::onFrame() {
    const bool isWaiting = cd > tempcd;
    Cdshow->text = isWaiting ? "(" + textOf(int(std::ceil(cd - tempcd))) + " )" : "";
    if (isWaiting) tempcd += Clock::unscaledDelta();
    stayConnected();
}

// The server forgets who was in its rooms when the connection breaks: he comes in again, whatever he looks at.
void WChatPanel::stayConnected() {
    constexpr double kPatience = 1;
    auto session = SocketManager::Instance();
    const bool isIn = session->isLoggedIn() && session->EnterChatServer;
    Connecting->setActive(!isIn);
    Connecting->below("tips")->get<Label>()->text =
        session->isRefused ? "这里是别人家的聊天室，只有同一个服务器的玩家才进得去" : "正在连接服务器.......";
    Quiet->setActive(isIn && lines.empty());
    Quiet->below<Label>(Hidden::With)->text =
        isRoom() ? "这里还很安静。说句话，大家就都听见了！" : "还没有新的系统消息。";
    InputBox->on = isIn && isRoom();
    if (chatType == ChatType::Nono) return EnterServer();
    if (isIn || !session->isLoggedIn() || Clock::real() - enteredAt < kPatience) return;
    comeIn();
    if (chatType == ChatType::Family) NewChatManager::Instance()->EnterFamilyChat();
}

void WChatPanel::comeIn() {
    enteredAt = Clock::real();
    FmRequest::Send(NetProtocols::C_UI_ENTER_SERVER, "wii",
                    {Device::language(), SocialNet::serverId(), readInt(QChannelID::Current(), 0)});
}

// ---- Tabs ---------------------------------------------------------------------------------------------------------

void WChatPanel::choose(ChatType type) {
    static constexpr std::array kNames{"世界", "公会", "系统"};
    chatType = type;
    showOnly(choseImage, int(type));
    for (size_t i = 0; i < choseText.size(); i++)
        choseText[i]->text =
            std::string(i == size_t(type) ? "<color=#C7FB96FF>" : "<color=#64C9CCFF>") + kNames.at(i) + "</color>";
}

void WChatPanel::EnterServer() {
    if (!SocketManager::Instance()->isLoggedIn() || chatType == ChatType::World) return;
    choose(ChatType::World);
    comeIn();
    Rebuild(0);
}

void WChatPanel::EnterFamily() {
    if (!SocketManager::Instance()->isLoggedIn()) return;
    if (UnionManager::MyUnionID() < 1) {
        learnGuild(false);  // he may be in one when he tries again
        return sayTip("请加入公会");
    }
    if (chatType == ChatType::Family) return;
    choose(ChatType::Family);
    ChatManager::Instance()->ForgetFamilyChat();
    NewChatManager::Instance()->EnterFamilyChat();
    Rebuild(1);
}

void WChatPanel::EnterSystem() {
    if (!SocketManager::Instance()->isLoggedIn() || chatType == ChatType::System) return;
    choose(ChatType::System);
    show({});
}

// ---- The list -----------------------------------------------------------------------------------------------------

void WChatPanel::onLateFrame() {
    if (isNews && !m_scrollRect->isHeld()) showNewLines();
}

// Those of `now` that have come since the last one of `shown`
static std::span<const ChatMsgData> newSince(const std::vector<ChatMsgData>& shown,
                                             const std::vector<ChatMsgData>& now) {
    auto isLast = [&](const ChatMsgData& line) {
        const ChatMsgData& last = shown.back();
        return line.otherId == last.otherId && line.date == last.date && line.text() == last.text();
    };
    return {std::find_if(now.rbegin(), now.rend(), isLast).base(), now.end()};
}

// Who reads back isn't disturbed, unless he has said something himself: the new lines wait below, and none that he may
// be reading is dropped until he comes to the end.
void WChatPanel::showNewLines() {
    isNews = false;
    auto store = ChatManager::Instance();
    const bool isGuild = chatType != ChatType::World;
    const std::vector<ChatMsgData>& now = isGuild ? store->familyMsgDatas : store->worldMsgDatas;
    const bool isOwn = now.empty() || textOf(now.back().otherId) == QKalvora::UID();
    const bool isAtEnd = m_scrollRect->lastVisible() + 1 >= m_scrollRect->rows();
    if (isOwn || isAtEnd) return Rebuild(isGuild);
    std::vector<ChatMsgData> all = lines;
    std::ranges::copy(newSince(lines, now), std::back_inserter(all));
    show(std::move(all));
}

void WChatPanel::Rebuild(int type) {
    auto store = ChatManager::Instance();
    show(type ? store->familyMsgDatas : store->worldMsgDatas);
    m_scrollRect->jumpTo(int(lines.size()) - 1);
}
void WChatPanel::show(std::vector<ChatMsgData> all) {
    lines = std::move(all);
    isNews = false;
    if (!lines.empty()) Quiet->hide();
    m_scrollRect->setRows(int(lines.size()), {this, &WChatPanel::fill});
}
void WChatPanel::fill(int i, ObjectRef row) { row->get<ChatElement>()->ScrollCellContent(lines.at(size_t(i))); }

// ---- Speaking -----------------------------------------------------------------------------------------------------

bool WChatPanel::Say(ChatType channel, const std::string& text, int type) {
    const bool isHorn = type == ChatMsg::Horn;
    const int horns = MPlayerPrefs::GetInt(kHorns);
    if (isHorn && !horns) {
        sayTip("还没有喇叭，先买一个吧");
        return false;
    }
    const PlayerData& player = PlayerDataManager::Instance()->Player;
    ChatMsg& line = NewChatManager::Instance()->playerChatMsg();
    line.type = type;
    line.srcUserId = SocialNet::UserID;
    line.msg = FilterSensitiveWords::CheckSensitiveWords(text);
    line.srcIcon = player.icon;
    line.srcName = QKalvora::NickName();
    line.srcLevel = player.Level;
    line.allyLevel = VipTowerSys::VipLevel();
    line.allyName = settings().text(UnionNames::UNIONNAME);
    line.date = TimeDataManager::NowTime().text();
    const auto room = channel == ChatType::Family ? ChatManager::Family : ChatManager::World;
    const bool isSaid = SaidLines::Instance()->Say(room, line);
    if (isHorn && isSaid) MPlayerPrefs::SetInt(kHorns, horns - 1);
    else if (isHorn) sayTip("正在连接服务器，请稍等");
    return isSaid;
}

// While he writes, each picture is one character.
static std::string withTags(const std::string& written) {
    std::string text;
    for (char32_t c : toCharacters(written))
        text += c > FIRST_PICTURE ? NewEmojiText::iconTag(int(c - FIRST_PICTURE)) : toUtf8(std::u32string(1, c));
    return text;
}

void WChatPanel::SendMsg() {
    if (!SocketManager::Instance()->isLoggedIn()) return;
    if (cd > tempcd) return sayTip("您输入太过频繁,请先休息一会儿!");
    if (!isRoom()) return sayTip("这里只有系统消息");
    if (InputBox->text.empty()) return sayTip("发送内容为空");
    if (!Say(chatType, withTags(InputBox->text), isHorn)) return;  // the connection is gone: the text stays
    InputBox->set("");
    tempcd = 0;
    HideEmoji();
}

void WChatPanel::ShowEmoji() { EmojiUI->setActive(!EmojiUI->shown()); }
void WChatPanel::HideEmoji() { EmojiUI->hide(); }
void WChatPanel::InoutEmoji(const std::string& emoji) {
    InputBox->set(InputBox->text + toUtf8(std::u32string(1, FIRST_PICTURE + char32_t(readInt(emoji, 0)))));
    InputBox->leave();
    InputBox->write();  // he goes on behind it
}
void WChatPanel::makeEmoji() {
    const std::vector<int>& all = NewEmojiText::icons();
    const std::vector<ObjectRef> cells = cellsIn(EmojiCells, int(all.size()));
    for (size_t i = 0; i < all.size(); i++) {
        const Sprite picture = NewEmojiText::icon(all[i]);
        cells[i]->below<Image>(Hidden::With)->sprite = picture;
        drawAsPicture(FIRST_PICTURE + char32_t(all[i]), picture);
        cells[i]->get<Button>()->click.add(this, [this, emoji = textOf(all[i])] { InoutEmoji(emoji); });
    }
}

// ---- Horns --------------------------------------------------------------------------------------------------------

void WChatPanel::showHorns() { worldmsgcountTex->text = textOf(MPlayerPrefs::GetInt(kHorns)); }
void WChatPanel::ShowLaba() {
    HideEmoji();
    showHorns();
    labaUI->show();
}
void WChatPanel::CloseLaba() { labaUI->hide(); }

// The guild service keeps what horns say, too.
void WChatPanel::LabaSendMsg() {
    const std::string text = FilterSensitiveWords::CheckSensitiveWords(labaInput->text);
    if (!text.empty() && !Say(ChatType::World, text, ChatMsg::Horn)) return;
    CloseLaba();
    labaInput->set("");
    UnionManager::AddWorldMsg(QKalvora::NickName(), text);
}

void WChatPanel::BuyWdmsg() {
    auto give = [this] {
        MPlayerPrefs::SetInt(kHorns, MPlayerPrefs::GetInt(kHorns) + 1);
        showHorns();
    };
    ItemsManager::Instance()->UseItem(AllItems::钻石, kHornPrice, {this, give}, Action<>([] { sayTip("钻石不够"); }),
                                      QPayReason::购买物品, 0, 1);
}

// ---- For developers -----------------------------------------------------------------------------------------------

void WChatPanel::addOwnLine(const std::string& text) {
    ChatManager::Instance()->AddWorldChat({.srcUserId = SocialNet::UserID,
                                           .srcIcon = PlayerDataManager::Instance()->Player.icon,
                                           .srcName = QKalvora::NickName(),
                                           .msg = text,
                                           .date = TimeDataManager::NowTime().text()},
                                          true, false);
    Rebuild(0);
}
void WChatPanel::Addmsg() {
    std::string text;
    for (int i = 0; i < 12; i++) text += "这是一句很长的测试消息，";
    addOwnLine(text);
}
void WChatPanel::SendInput() {
    if (SocketManager::Instance()->isLoggedIn())
        addOwnLine(FilterSensitiveWords::CheckSensitiveWords(withTags(InputBox->text)));
}
void WChatPanel::Test() {
    emojiTx->text = "表情<t=1,1>在文字<t=1,2>中间<t=1,3>";
    emojiTx->object()->show();
    EmojiUI->show();
}
void WChatPanel::LogMsg() { logDebug("Input"); }
