#pragma once
// An advertisement above a page's list, on the copies of one store; elsewhere its place isn't there. The page makes
// room, the publisher's SDK says what stands in it, and both go with the page.
//     <NativeAd name="NativeAd16" place="16"/>
#include "engine/screen/widget.h"

class NativeAd : public Component {
public:
    int place = 0;                // by the publisher's number
    void Draw(std::string card);  // from the SDK: {"title": .., "text": .., "icon": .., "colours": [..]}

    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED

private:
    Routine show();

    ObjectRef AdRoom, AdCard;  // the room stays empty until the card comes
    Ref<Box> AdBack;
    Ref<Image> AdSign;
    Ref<Label> AdTitle, AdText;
};
