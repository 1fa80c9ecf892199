#pragma once
// What the standard library offers everywhere without being asked for: the build puts this before every source file.
#include <algorithm>
#include <cmath>
#include <coroutine>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>
