#pragma once
// Festivals, with activities of their own.

class FestivalActivity_CenterManager {
public:
    static bool HaveActivity() { return false; }  // there are none yet
};
