#include "game/stages/dialogue_system.h"

#include "engine/base/text.h"
#include "engine/core/animator.h"
#include "engine/screen/widget.h"
#include "game/core/data_manager.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/single_mono_once.h"
#include "game/flow/models.h"
#include "game/flow/screen_parts.h"
#include "game/heroes/hero_data.h"
#include "game/stages/dialogue_data.h"
#include "game/stages/map_data.h"
#include "game/ui/base_panel.h"

Global<Ref<DialogueSystem>> DialogueSystem::Instance;
Global<bool> DialogueSystem::isPlayingDialogue;
template class SingleMono<DialogueDataManager>;

DESCRIBE_TYPE(DialogueDataManager)

DESCRIBE_TYPE(DialogueSystem, fields(ModelLeft, ModelRight, ModelName_Left, ModelName_Right, BG, DialogueContext),
              calls(BtnOfNextDialoge))

// ---- Who says what

Rows<DialogueData> DialogueDataManager::getDialogueData(const std::string& chapter, int point) {
    return filtered(DataManager::Instance()->Dialogues,
                    [&](auto& line) { return line->MapChapter == chapter && line->Point == point; });
}
Rows<DialogueData> DialogueDataManager::getDialogueData(int stage, int point) {
    auto map = DataManager::Instance()->MapDatas[stage];
    return map ? getDialogueData(map->MapChapter, point) : Rows<DialogueData>();
}
bool DialogueDataManager::tellsFirst(int stage, int point) {
    const std::string key = fillIn("told{0}_{1}", stage, point);
    if (stage <= PlayerData::MaxScene) return false;  // another mode has only borrowed its place
    if (getDialogueData(stage, point).empty() || MPlayerPrefs::HasKey(key)) return false;
    MPlayerPrefs::SetInt(key, 1);
    return true;
}
bool DialogueDataManager::goesOnAt(int stage) {
    auto player = PlayerDataManager::Instance();
    return player->Player.Scene == stage && player->LevelStars[textOf(stage)] == 0;
}

std::string DialogueSystem::getRoleName(const std::string& model) {
    static const std::map<std::string, std::string> names{
        {"xieyuedai", "獬钺黛"},    {"yidi", "翊镝星甲人"},  {"chipengxiu", "驰鹏貅星人"}, {"jianluan", "戬銮星人"},
        {"zhenglu1", "峥麓星甲人"}, {"yunting", "韫霆"},     {"lanhao", "澜颢星甲人"},     {"wenqiyisui", "雯颀熠燧"},
        {"chongdianjun", "崇巅骏"}, {"yezhang", "晔嶂琨鹭"}, {"qisu", "淇溯炽昕"},         {"jilan", "霁岚星甲人"}};
    if (auto found = names.find(model); found != names.end()) return found->second;
    for (auto& role : DataManager::Roles.get())
        if (role->RoleModel == model) return role->RoleName;
    return "";
}

// ---- One line after the other

void DialogueSystem::BeginDialogue(int ID, int Point, Action<> over) {
    diaList = DialogueDataManager::Instance()->getDialogueData(ID, Point);
    isPlayingDialogue = !diaList.empty();
    if (diaList.empty()) return over();
    DiaOver = over;
    CurrentDialogue = 0;
    ScreenParts::Instance()->isCanReturn = false;
    BG->show();
    StartDialogue();
}

void DialogueSystem::BtnOfNextDialoge() {
    if (CurrentDialogue >= diaList.size()) return;
    CurrentDialogue++;
    if (CurrentDialogue < diaList.size()) StartDialogue();
    else end();
}

void DialogueSystem::breakOff() {
    if (!std::exchange(isPlayingDialogue.get(), false)) return;
    ScreenParts::Instance()->isCanReturn = true;
    Instance->object()->destroy();
}

void DialogueSystem::StartDialogue() {
    const DialogueData& line = *diaList[CurrentDialogue];
    for (ObjectRef part : {ModelLeft, ModelName_Left}) part->setActive(line.Position == 1);
    for (ObjectRef part : {ModelRight, ModelName_Right}) part->setActive(line.Position == 2);
    if (line.Position == 1) showSpeaker(ModelLeft, ModelName_Left, line);
    if (line.Position == 2) showSpeaker(ModelRight, ModelName_Right, line);
    DialogueContext->text = line.Describe;
}

void DialogueSystem::showSpeaker(ObjectRef model, ObjectRef name, const DialogueData& line) {
    if (line.Model != "null") {
        name->below<Label>()->text = getRoleName(line.Model);
        AnyPanel::SetModel(model, Models::GetDRoleModel(line.Model));
    }
    if (auto animator = model->below<Animator>(); animator && line.Icon != "无") animator->play(line.Icon);
}

void DialogueSystem::end() {
    for (ObjectRef part : {ModelLeft, ModelRight, ModelName_Left, ModelName_Right, BG}) part->hide();
    struct Freed {
        ~Freed() {
            isPlayingDialogue = false;
            ScreenParts::Instance()->isCanReturn = true;
        }
    } whateverFollows;  // also if it fails: the back key would stay dead
    DiaOver();
}
