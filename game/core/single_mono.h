#pragma once
// The base of the managers that exist once: reached as `AudioManager::Instance()->...` from everywhere.
#include "engine/core/component.h"

template <class T>
class SingleMono : public Component {
public:
    // The one that is there, else the first live one in the loaded scenes (it goes with its scene), else a new one that
    // stays for the whole run.
    static Ref<T> Instance();
    static bool Exists();

private:
    static inline Global<Ref<T>> instance;
};
