#pragma once
// Lays the colour of a screen's feature over its backdrop, so that heroes, shops and fights are told apart at a glance.
// The colours stand in content/texts/screens.xml.
#include "engine/core/component.h"

class FeatureTint : public Component {
public:
    void onEnabled() override;
    DESCRIBED
};
