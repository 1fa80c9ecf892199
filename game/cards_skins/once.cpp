// What headers without a source of their own declare.
#include "game/cards_skins/card_cells.h"
#include "game/cards_skins/skin_mail_manager.h"
#include "game/cards_skins/test_skin_end_manager.h"

DESCRIBE_TYPE(CardGameObject,
              fields(cradImage, qualityBox, addTip, selectBox, starParent, sellBg, sellMark, effectParent))
Global<Shared<HeroData>> TestSkinEndManager::hero;
Global<Action<>> TestSkinEndManager::onClose;
Global<Shared<HeroData>> SkinMailManager::ShowSkinRole;
Global<int> SkinMailManager::CurSkin;
