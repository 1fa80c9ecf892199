#pragma once
#include "engine/core/global.h"

// The number of the page on top, for the logs.
class QLogPageManager {
public:
    static inline Global<int> curTopPage = -1;
    static int TopPageId() { return curTopPage; }
};
