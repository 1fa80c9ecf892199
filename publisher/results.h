#pragma once
// Results that must reach their player, and count once. The first request does the work. The same one again gets the
// same answer, until he has acknowledged it: acknowledgeT (text receipt, object).
//     request("getCDKeyT", asker, [=] { return keptResult("getCDKeyT", word, [&] { return accepted(rewards); }); });
#include <functional>
#include <string>

#include "engine/base/json.h"

// The answer with its "receipt". The subject tells the player's requests of that name apart. A refusal isn't kept.
Json keptResult(const std::string& request, const std::string& subject, const std::function<Json()>& work);
