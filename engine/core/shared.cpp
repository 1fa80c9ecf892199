/*
 * Copies a held body once per running clone, so that holders of one record in the original share
 * one twin in the clone too.
 */
#include "engine/core/shared.h"

static thread_local void* cloning = nullptr;  // the innermost

SharedThing::Cloning::Cloning() : outer(static_cast<Cloning*>(std::exchange(cloning, this))) {}
SharedThing::Cloning::~Cloning() { cloning = outer; }

std::shared_ptr<SharedThing::Body> SharedThing::held(const std::shared_ptr<Body>& original) {
    if (!cloning || !original) return original;
    std::shared_ptr<Body>& twin = static_cast<Cloning*>(cloning)->twins[original.get()];
    if (!twin) twin = original->copy();
    return twin;
}
