// What headers without a source of their own declare.
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/ads_mail/ads_relive_manager.h"
#include "game/ads_mail/ads_skin_manager.h"

Global<bool> AdsEgySupManager::IsShowCoin;
Global<bool> AdsEgySupManager::IsShowDia;
Global<bool> AdsEgySupManager::IsShowHor;
Global<bool> AdsReliveManager::IsPlayRelive;
Global<bool> AdsSkinManager::IsTryRole_Ads;
Global<Action<>> AdsSkinManager::PlayEndFunction_2;
Global<Shared<HeroData>> AdsSkinManager::DemoRole;
