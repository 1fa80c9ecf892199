// What headers without a source of their own declare.
#include "game/cards_skins/card_cells.h"

DESCRIBE_TYPE(CardGameObject,
              fields(cradImage, qualityBox, addTip, selectBox, starParent, sellBg, sellMark, effectParent))
