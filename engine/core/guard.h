#pragma once
// The border where the engine calls the game: an exception is logged with its origin, and the game goes on.
#include <exception>
#include <string>
#include <string_view>

class Thing;
void reportFailure(const Thing* thing, std::string_view doing);  // inside a catch block

template <class F>
bool guarded(const Thing* thing, std::string_view doing, F&& call) {
    try {
        call();
        return true;
    } catch (...) {
        reportFailure(thing, doing);
        return false;
    }
}
