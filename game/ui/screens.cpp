#include "game/ui/screens.h"

#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "engine/core/values.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"

DESCRIBE_TYPE(ScreenRow, fields(name, colour, opensAt, notice, toast, freeJumps, needsTeam, needsServer, untilVip,
                                announced, music, musicOver, keepsMusic))

static const std::map<PanelName, ScreenRow>& screenRows() {
    static const auto all = [] {
        std::map<PanelName, ScreenRow> rows;
        auto file = XmlDocument::load(contentPath("texts/screens.xml"));
        for (XmlNode list : file.root())
            for (XmlNode screen : list) {
                auto id = enumValue<PanelName>(screen.attribute("id"));
                if (!id) screen.fail("there is no such screen");
                if (rows.contains(*id)) screen.fail("this screen has a row already");
                ScreenRow& row = rows[*id];
                readRecord(typeOf<ScreenRow>(), &row, screen, "id");
                row.reported = std::string_view(list.name()) == "reported";
            }
        return rows;
    }();
    return all;
}

const ScreenRow& screenRow(PanelName id) {
    auto row = screenRows().find(id);
    if (row == screenRows().end()) throw AuthoringError("content/texts/screens.xml has no row for " + enumName(id));
    return row->second;
}

bool isUnlocked(PanelName id) { return PlayerDataManager::Instance()->Player.Scene >= screenRow(id).opensAt; }

const ScreenRow* announcedScreen(int progress) {
    for (auto& [id, row] : screenRows())
        if (row.announced >= 0 && row.opensAt == progress) return &row;
    return nullptr;
}

std::string screenTitle(PanelName id) {
    constexpr std::string_view kEnding = "界面";
    std::string title = screenRow(id).name;
    if (title.ends_with(kEnding) && id != PanelName::MainPanel) title.resize(title.size() - kEnding.size());
    return title;
}
