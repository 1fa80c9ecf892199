#pragma once
#include "engine/core/global.h"

// The number of the page on top, for the logs.
class QLogPageManager {
public:
    static Global<int> curTopPage;
    static int TopPageId() { return curTopPage; }
};
