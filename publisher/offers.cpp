/*
 * Serves what is authored in one XML file: forbidden words, gift codes, notices and pages. Its
 * elements are of several kinds, so each loop picks its own by name. Nothing is written back to
 * it; what a player has redeemed goes into a database table. The game's calls enter through the
 * operations registered near the end, and texts to be shown leave through showPage as a message.
 */
#include "publisher/offers.h"

#include <set>

#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/results.h"
#include "publisher/server.h"

XmlNode offers() {
    // Loaded at the first call and kept until the program ends, so that nodes handed out stay
    // valid. A change to the file shows after a restart.
    static const XmlDocument document = XmlDocument::load(contentPath("publisher/offers.xml"));
    return document.root();
}

// Latin words only stand alone: who is called Wolfgang means no harm by the m that follows.
static bool isIn(const std::string& text, const std::string& word) {
    // For a word at 0, at - 1 wraps to the largest size_t, which is past the end, so the start of
    // the text counts as no letter.
    auto isLetter = [&](size_t at) { return at < text.size() && std::isalpha(static_cast<unsigned char>(text[at])); };
    // A hit inside a longer word is passed over and the search goes on one byte later. With "gm"
    // as the word, "gangmeister" passes and "gm01" is caught, as a digit is no letter.
    for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1))
        if (!isLetter(at) || !(isLetter(at - 1) || isLetter(at + word.size()))) return true;
    return false;
}
bool isForbidden(const std::string& text) {
    // Only the text is put in lower case, so Latin words in the file must be written that way to
    // match.
    const std::string lower = lowerCase(text);
    return std::ranges::any_of(splitNonEmpty(offers().child("Forbidden").attribute("words"), " "),
                               [&](auto& word) { return isIn(lower, word); });
}

namespace {
const Table usedCodes("used_codes", "uid INTEGER, word TEXT, date TEXT, PRIMARY KEY (uid, word)");

Json redeem(const std::string& typed) {
    int64_t uid = player();
    for (XmlNode code : offers()) {
        std::string word = code.attribute("word");
        if (code.name() != std::string_view("Code") || !equalIgnoringCase(word, trim(typed))) continue;
        // The word is kept in the file's spelling, not as typed, so " abc" and "ABC" count as one
        // code.
        return keptResult("getCDKeyT", word, [&] {
            if (!database().run("SELECT 1 FROM used_codes WHERE uid = ? AND word = ?", uid, word).empty())
                throw Refusal{0, "兑换码已经使用过"};
            database().run("INSERT INTO used_codes VALUES (?, ?, ?)", uid, word, serverTime().text());
            Json rewards = Json::list();
            for (const std::string& reward : splitNonEmpty(code.attribute("rewards"), " ")) rewards.add(reward);
            return accepted(rewards);
        });
    }
    throw Refusal{0, "兑换码不存在"};
}

Json notice(int id, const std::string& title, const std::string& text, bool isSystem) {
    Json item;
    item["id"] = id;
    item["title"] = title;
    item["type"] = 1;
    item["image"] = "";
    item["value"] = text;
    item["notice_type"] = isSystem ? 1 : 2;
    return item;
}

Json notices(bool isSystem) {
    Json list = Json::list();
    int id = 0;
    const OpenedPublisher& state = databaseState();
    if (isSystem && state.isTemporary)
        list.add(notice(id, "磁盘无法写入",
                        "账号数据暂时无法写入磁盘，现在只能以游客身份游戏。\n\n请清理出一些空间，或检查文件夹的权限，再"
                        "重新启动游戏。",
                        true));
    if (isSystem && !state.damaged.empty())
        list.add(notice(id, "账号数据曾经损坏",
                        "保存账号的文件损坏了。还能读取的账号都已恢复，其余的需要重新开始。游客的进度不受影响。\n\n损坏"
                        "的文件保留在：\n" +
                            state.damaged,
                        true));
    for (XmlNode entry : offers()) {
        if (entry.name() != std::string_view("Notice")) continue;
        // Counted before the filter, so an entry's id doesn't depend on the list asked for: of
        // system, other, system the first list gets 1 and 3, the second 2. The notices above take
        // 0 and shift nothing.
        id++;
        // Only 0 and 1 work here: an entry with system 2 would be in neither list.
        if (readInt(entry.attribute("system"), 0) != int(isSystem)) continue;
        list.add(notice(id, entry.attribute("title"), entry.text(), isSystem));
    }
    return accepted(list);
}

const BridgeClass sdk(kSdkClass,
                      {
                          {"getCDKeyT",
                           [](std::string code, std::string operation) {
                               request("getCDKeyT", facade(operation, code), redeem, code);
                           }},
                          forListener("getNotice", [](std::string type) { return notices(readBool(type, false)); }),
                          {"jumpUserServerPage", [] { showPage("agreement"); }},
                          {"jumpUserprivacyPage", [] { showPage("privacy"); }},
                          {"showKefu", [] { showPage("service"); }},
                          {"getMailPage", [] { showPage("none"); }},
                          {"showWebPage", [](std::string) { showPage("none"); }},
                          {"jumpPraise", [] { showPage("store"); }},
                          {"goToMarket", [](std::string) { showPage("store"); }},
                          {"getAdPage", [] {}},  // there is no promotion
                      });
}

void showPage(const std::string& title, const std::string& text) {
    Json page;
    page["title"] = title;
    page["text"] = text;
    sendToGame("ShowPage", page.write());
}
void showPage(const std::string& name) {
    // Goes through to the end: pages that share a name are all sent, and an unknown name sends
    // nothing.
    for (XmlNode page : offers())
        if (page.name() == std::string_view("Page") && name == page.attribute("name"))
            showPage(page.attribute("title"), page.text());
}
