#pragma once
// Parts of screens that differ on the builds of two carriers. Each changes its object once, when it is created.
#include "engine/screen/widget.h"

ENUM(ChannelIdEnum, 默认, 汇朗, 翔沅)

class CheckChannelObject : public Component {  // only there on that channel
public:
    ChannelIdEnum channelId = ChannelIdEnum::默认;
    void onCreated() override;
    DESCRIBED
};

// On either of the two the second entry shows, if there is one.
class CheckChannelImage : public Component {
public:
    std::vector<Sprite> imageContent;
    void onCreated() override;
    DESCRIBED
};
class CheckChannelRawImage : public Component {
public:
    std::vector<TextureId> textureContent;
    void onCreated() override;
    DESCRIBED
};
class CheckChannelText : public Component {
public:
    std::vector<std::string> textContent;
    void onCreated() override;
    DESCRIBED
};
