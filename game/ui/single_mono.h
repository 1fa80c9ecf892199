#pragma once
// The base of the managers that exist once: reached as `AudioManager::Instance()->...` from everywhere.
#include "engine/core/component.h"

template <class T>
class SingleMono : public Component {
public:
    // The one that is there, else the first live one in the loaded scenes (it goes with its scene), else a new one that
    // stays for the whole run.
    static Ref<T> Instance() {
        Ref<T>& known = instance.get();
        if (known) return known;
        known = findFirst<T>();
        if (known) return known;
        ObjectRef home = Object::make(std::string("(singleton) ") + typeOf<T>().name);
        home->surviveScenes();
        home->add<T>();  // its created hook may ask for it again, and finds it in the scene
        return known = home->get<T>();
    }
    static bool Exists() { return instance.get() || findFirst<T>(); }

private:
    static inline Global<Ref<T>> instance;
};
