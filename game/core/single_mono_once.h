#pragma once
#include "game/core/single_mono.h"
template <class T>
Ref<T> SingleMono<T>::Instance() {
    Ref<T>& known = instance.get();
    if (known) return known;
    known = findFirst<T>();
    if (known) return known;
    ObjectRef home = Object::make(std::string("(singleton) ") + typeOf<T>().name);
    home->surviveScenes();
    home->add<T>();  // its created hook may ask for it again, and finds it in the scene
    known = home->get<T>();
    return known;
}
template <class T>
bool SingleMono<T>::Exists() {
    return instance.get() || findFirst<T>();
}
