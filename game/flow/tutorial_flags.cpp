// How far the player has come in each tutorial: named numbers in a slot of their own.
#include "engine/base/settings_store.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/flow/main_panel.h"

static Global<OrderedMap<std::string, int>> tutorialData;
static Global<bool> yetRead;
static const AtReset replacedTutorials("MainPanelManager::ResetData", MainPanelManager::ResetData);
static const AtReset oldTutorials("MainPanelManager::ReadTeachOldData", MainPanelManager::ReadTeachOldData);

void MainPanelManager::ReadData() {
    if (yetRead) return;
    yetRead = true;
    tutorialData->clear();
    std::string text = SaveDataManager::GetGameArchiveDic(SAVE_TEACH_DATA);
    readEntries(SAVE_TEACH_DATA, text, ",", [](const std::string& entry) {
        size_t line = entry.find('_');
        if (line == entry.npos) throw std::invalid_argument("a flag without a value");
        tutorialData.get()[entry.substr(0, line)] = parseInt(entry.substr(line + 1));
    });
}

void MainPanelManager::SaveData() {
    std::vector<std::string> entries;
    for (auto& [key, value] : *tutorialData) entries.push_back(key + "_" + std::to_string(value));
    SaveDataManager::SaveDataInCache(SAVE_TEACH_DATA, writeEntries(SAVE_TEACH_DATA, entries, ","));
}

void MainPanelManager::ResetData() { yetRead = false; }

int MainPanelManager::GetTutorial(const std::string& key) {
    ReadData();
    if (settings().has(key)) {  // where older games kept it
        tutorialData.get()[key] = settings().integer(key);
        SaveData();
        settings().remove(key);
    }
    return tutorialData.get()[key];
}

void MainPanelManager::SetTutorial(const std::string& key, int value) {
    ReadData();
    tutorialData.get()[key] = value;
    SaveData();
}

bool MainPanelManager::IsCompleteTutorial(const std::string& key) {
    ReadData();
    if (settings().has(key)) {
        SetTutorial(key, 1);
        settings().remove(key);
    }
    return tutorialData->contains(key);
}

void MainPanelManager::ReadTeachOldData() {
    for (const char* key : {"FirstCG", "teach22", "Teach18", "Teach20", "Teach12", "Teach11", "autoGet"})
        GetTutorial(key);
    SaveData();
}
