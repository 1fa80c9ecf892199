#pragma once
// Brings the save archive of an account from the server into memory, before the game begins.
#include "engine/core/action.h"
#include "engine/core/global.h"

class GetAllArchive {
public:
    static void DownLoadArchive(int key, Action<std::string> onLoad) { DownLoadArchive(std::to_string(key), onLoad); }
    static void DownLoadArchive(const std::string& key, Action<std::string> onLoad);  // of one slot: gets the raw reply
    static void DownLoadArchive(Action<> act, Action<> fail);                         // all slots
    static void DealArchive(const std::string& archive);
    static Global<std::vector<std::string>> Damaged;  // slots that the server has lost or can't read whole
    static Global<bool> IsFromDevice;                 // the server had none
    static void TakeFromDevice();  // instead: all slots that the account's settings file holds, to be uploaded
    static void KeepOnDevice();    // the other way: that file holds the whole save, too
    static std::vector<std::string> SavedSlots();  // that make up a save

private:
    static Global<Action<>> downAct, failAct;
};
