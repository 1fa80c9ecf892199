#pragma once
// How lists show a card.
#include "engine/screen/controls.h"

struct _CardData {
    ObjectRef cardGo;
    Ref<Image> cardIcon, cardQuality;
    std::vector<ObjectRef> cardStarts;
    Ref<Toggle> sellSelect;
};

class CardGameObject : public Component {
public:
    Ref<Image> cradImage, qualityBox;
    ObjectRef addTip, selectBox, starParent, sellBg, sellMark, effectParent;
    DESCRIBED
};
