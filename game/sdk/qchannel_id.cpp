#include "game/sdk/qchannel_id.h"

#include "game/sdk/qkalvora.h"

std::string QChannelID::Current() { return QKalvora::getChannelID(); }
