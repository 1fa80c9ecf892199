#include "game/legends/capsule_form.h"

#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/legends/legend_data.h"

Shared<HeroData> CapsuleForm::hero() const { return RoleDataManager::Instance()->FindRoleInRolelist(id); }
int CapsuleForm::place() const { return indexOf(hero()->skins, id); }
bool CapsuleForm::isForm() const { return hero()->hasForms(); }

Shared<CapsuleData> CapsuleForm::row() const {
    return DataManager::Instance()->capsuleInfo[RoleDataManager::FindRoleNotClone(id)->DebrisID];
}

bool CapsuleForm::isOwn() const {
    return id == hero()->heroID() ? hero()->isOwn : RoleDataManager::Instance()->FindSkin(id)->isOwn;
}
bool CapsuleForm::isOpen() const { return id == hero()->heroID() || hero()->isOwn; }
int CapsuleForm::stars() const {
    if (!isOwn()) return 0;
    if (!isForm()) return hero()->Quality;
    auto form = RoleDataManager::Instance()->FindSkinInfo(id);
    return form ? form->Quality : 0;
}

Shared<HeroData> CapsuleForm::shown() const {
    // He wears it: then it is he himself whose power grows.
    return hero()->RoleID == id ? hero() : RoleDataManager::Instance()->PreviewSkin(*hero(), place());
}

// ---- The price ----------------------------------------------------------------------------------------------------

std::array<CapsuleForm::Price, 2> CapsuleForm::price() const {
    const auto cost = row();
    const size_t step = size_t(stars());
    const bool isComplete = stars() >= HeroData::kTopQuality;
    return {Price{cost->CapsuleId.at(0), isComplete ? 0 : cost->Capsule1.at(step)},
            Price{cost->CapsuleId.at(1), isComplete ? 0 : cost->Capsule2.at(step)}};
}

bool CapsuleForm::canPay() const {
    return isOpen() && stars() < HeroData::kTopQuality && std::ranges::all_of(price(), [](const Price& one) {
               return ItemsManager::Instances()->GetItems(one.capsule) >= one.count;
           });
}
bool CapsuleForm::isAnyReady() {
    return std::ranges::any_of(DataManager::Instance()->capsuleInfo,
                               [](auto& row) { return CapsuleForm(row->HeroID).canPay(); });
}

bool CapsuleForm::pay(const std::function<void()>& give) const {
    const auto [first, second] = price();
    return ItemsManager::Instances()->UseItems({first.capsule, second.capsule}, {first.count, second.count},
                                               Action<>(give), Action<>([] {}), QPayReason::购买物品, id, 1);
}

bool CapsuleForm::Fuse() const {
    if (isOwn() || !isOpen()) return false;
    return pay([this] {
        auto heroes = RoleDataManager::Instance();
        if (id == hero()->heroID()) heroes->RoleActivation(*hero(), true);
        else heroes->BuySkin(*hero(), place());
    });
}

bool CapsuleForm::Raise() const {
    if (!isOwn() || stars() >= HeroData::kTopQuality) return false;
    return pay([this] {
        auto heroes = RoleDataManager::Instance();
        if (isForm()) heroes->SkinQualityUp(*hero(), place());
        else heroes->QualityUp(*hero());
    });
}
