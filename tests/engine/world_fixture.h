#pragma once
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/core/component.h"
#include "engine/core/frame.h"

// A fresh world for each test, with the log's errors at hand.
struct WorldTest : testing::Test {
    WorldTest() { restartWorld(); }
    ~WorldTest() override { restartWorld(); }
    void frames(int count, float seconds = 1 / 60.f) {
        while (count-- > 0) stepFrame(seconds);
    }
    std::vector<std::string> errors;
    LogListener listener{[this](LogLevel level, const std::string& text) {
        if (level == LogLevel::Error) errors.push_back(text);
    }};
};
