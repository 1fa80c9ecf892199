#pragma once
#include "engine/core/component.h"

class Image;
class Label;
struct PlayerData;

// A player's picture, in the frame of his VIP level:  <PlayerFace name="Face"/>   Face->show(user.baseData);
class PlayerFace : public Component {
public:
    void show(const PlayerData& player);
    void show(const std::string& icon, int vip) { show(icon, vip, vip); }
    void show(const std::string& icon, int vip, int frame);  // in that of another level
    DESCRIBED

private:
    Ref<Image> HeadImage, headBox;
    Ref<Label> vipLevel;
};
