#pragma once
// Plays what is said before and after the fights of a stage: one line at a time, with a speaker on either side.
#include "engine/core/component.h"
#include "game/core/single_mono.h"
#include "game/core/table_reader.h"

struct DialogueData;
class Label;

class DialogueDataManager : public SingleMono<DialogueDataManager> {
public:
    Rows<DialogueData> getDialogueData(const std::string& chapter, int point);
    Rows<DialogueData> getDialogueData(int stage, int point);  // those of its chapter
    // Stages outside the story of the islands tell theirs once. True the first time, if there is something to tell.
    bool tellsFirst(int stage, int point);
    // The story of the islands goes on there. The last stage stays the newest one when it is won.
    static bool goesOnAt(int stage);
    DESCRIBED
};

class DialogueSystem : public Component {
public:
    static Global<Ref<DialogueSystem>> Instance;
    static Global<bool> isPlayingDialogue;

    void BeginDialogue(int ID, int Point, Action<> DiaOver);  // runs DiaOver at once if there is nothing to say
    void BtnOfNextDialoge();
    static void breakOff();                                    // what it was to lead to doesn't take place
    static std::string getRoleName(const std::string& model);  // "" for strangers

    void onCreated() override { Instance = Ref<DialogueSystem>(this); }
    DESCRIBED

private:
    void StartDialogue();
    void showSpeaker(ObjectRef model, ObjectRef name, const DialogueData& line);
    void end();

    ObjectRef ModelLeft, ModelRight, ModelName_Left, ModelName_Right, BG;
    Ref<Label> DialogueContext;
    Rows<DialogueData> diaList;
    size_t CurrentDialogue = 0;
    Action<> DiaOver;
};
