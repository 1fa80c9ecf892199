// What headers without a source of their own declare.
#include "game/chat/social_net.h"

Global<uint64_t> SocialNet::UserID;
Global<int> RequestStless::sModId;
