#include "engine/core/global.h"

static std::vector<GlobalBase*>& all() {
    static std::vector<GlobalBase*> list;
    return list;
}

GlobalBase::GlobalBase() { all().push_back(this); }
GlobalBase::~GlobalBase() { std::erase(all(), this); }  // a comparison may make one for a moment

void GlobalBase::resetAll() {
    for (GlobalBase* global : all()) global->reset();
}
