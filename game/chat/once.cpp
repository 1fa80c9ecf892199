// What headers without a source of their own declare.
#include "game/chat/social_net.h"

Global<uint64_t> SocialNet::UserID;
Global<uint32_t> SocialNet::cid, SocialNet::eid;
