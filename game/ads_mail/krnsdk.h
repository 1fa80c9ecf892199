#pragma once
// Advertisements between screens, by their places. There are none yet.

class KRNSDK {
public:
    static void ShowAdAndVideo(int /*place*/) {}
};
