#pragma once
// What the server has told all its games: parameters by name.
#include <map>
#include <string>

#include "engine/base/numbers.h"
#include "engine/core/global.h"

struct QBaseData {
    static inline Global<std::map<std::string, std::string>> serverDynamicData;
    static std::string GetServerParamS(const std::string& key, const std::string& otherwise) {
        auto found = serverDynamicData->find(key);
        return found == serverDynamicData->end() ? otherwise : found->second;
    }
    static int GetServerParamI(const std::string& key, int otherwise) {
        return readInt(GetServerParamS(key, ""), otherwise);
    }
};
