#pragma once
// Several files as one, as an account keeps them in the cloud: a header with their lengths and names, then their bytes.
#include <string>
#include <string_view>

#include "engine/base/ordered_map.h"

struct QUtil {
    using Files = OrderedMap<std::string, std::string>;  // their bytes, by name
    static std::string zipFile(const Files& files);
    static Files unZipFile(std::string_view container);  // throws a std::invalid_argument unless all of it is there
};
