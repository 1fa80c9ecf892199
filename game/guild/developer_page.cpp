// Many guilds for a fresh publisher, founded in any player's name.
#include "game/core/developer_page.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_panel.h"

static void foundFor(const std::string& uid, const std::string& name) {
    UnionManager::CreatUnion(name, "头像1", uid, Action<UnionJsonSingle>([name](const UnionJsonSingle& reply) {
                                 logInfo(name + ": " + (reply.isFine() ? textOf(reply.info.id) : reply.reason()));
                             }));
}
static void TestUnion() {
    auto number = [] { return textOf(Random::until(8000000, 8999999)); };
    foundFor(number(), number());
}
// `file` names a player in each line: one of the first thousand leads each guild.
static void Create100Union(const std::string& file) {
    constexpr size_t kPlayers = 1000;
    auto uids = splitNonEmpty(readFile(file), "\n");
    if (uids.empty()) return logError("no players in " + file);
    uids.resize(std::min(uids.size(), kPlayers));
    TestUnion();
    for (int i = 0; i < 100; i++) foundFor(trim(Random::of(uids)), "uniont_" + textOf(i));
    logInfo("finish");
}

static std::string LevelTest(const std::string&) {
    std::string text = "Founds guilds; for 100, type the file with the players' numbers.\nContribution and title:\n";
    for (int from = 0; from <= 5000; from += 1000)
        for (int contribution : {from - 1, from, from + 1})
            if (contribution >= 0)
                text += fillIn("{0}: {1}\n", contribution, UnionPanelManager::GetMyLevelByContribution(contribution));
    return text;
}

static const DeveloperPage guildsPage("Guilds", LevelTest,
                                      {{"Found one", [](const std::string&) { TestUnion(); }},
                                       {"Found 100", Create100Union}});
