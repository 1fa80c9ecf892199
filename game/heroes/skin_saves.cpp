#include "game/core/save_datas.h"
#include "game/heroes/role_data_manager.h"

static Rows<HeroData> allLooks() {
    Rows<HeroData> looks;
    for (int id = 5001; id < 5200; id++)
        if (auto look = RoleDataManager::Instance()->CreateRole(id)) looks.push_back(look);
    return looks;
}

void SaveDatas::SaveSkinList() {}
void SaveDatas::SaveSkinInfo() {}
Rows<HeroData> SaveDatas::ReadSkinLevelList() { return allLooks(); }
Rows<HeroData> SaveDatas::ReadSkinList() {
    Rows<HeroData> looks = allLooks();
    for (auto& look : looks) look->isOwn = look->RoleID < 5100;
    return looks;
}
Rows<HeroData> SaveDatas::ReadSkinInfoList() {
    Rows<HeroData> forms;
    for (int id : {5040, 5136, 5137, 5138, 5139, 5140})
        if (auto form = RoleDataManager::FindRole(id)) forms.push_back(form);
    return forms;
}
