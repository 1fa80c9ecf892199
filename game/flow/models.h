#pragma once
// What moves on screens: heroes, and effects over cards. Each is made once and then copied.
#include <string>

#include "engine/core/object.h"

class Models {
public:
    static ObjectRef GetRoleModel(const std::string& ModelName);   // to be copied, for example by SetModel
    static ObjectRef GetDRoleModel(const std::string& ModelName);  // the same one, speaking
    static ObjectRef GetSRoleModel(const std::string& ModelName);  // in a victor's pose
    static ObjectRef GetLightBox();                                // the chest that comes with a pillar of light
    static ObjectRef GetCardEffect(const std::string& cardIcon);   // what moves over a card; none if nothing does
    static void SetCardEffect(ObjectRef parent, const std::string& cardIcon);  // in place of the one that is there
};
