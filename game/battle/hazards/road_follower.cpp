/*
 * Moves its object along the road by the share of it travelled so far, and lets go of the road
 * when disabled.
 */
#include "game/battle/hazards/road_follower.h"

#include "game/flow/game_manager.h"

DESCRIBE_TYPE(RoadFollower, fields(wrapMode, speed, offSet, life))

static float wrapped(float part, WrapMode mode) {
    float rest = part - std::floor(part);
    if (mode == WrapMode::Loop) return rest;
    // 1.25 has an odd whole part: 1 - 0.25 = 0.75, on the way back.
    if (mode == WrapMode::PingPong) return int(std::floor(part)) % 2 ? 1 - rest : rest;
    return clamp01(part);
}

void RoadFollower::onFrame() {
    if (!spline || GameManager::Instance()->gamestate != GameState::GameRun) return;
    passedTime += Clock::delta() * speed;
    float part = wrapped(passedTime + offSet, wrapMode);
    object()->setWorldPosition(spline->at(part));
    object()->setWorldRotation(Quat::look(spline->direction(part)));
    // Counted in lengths of road, as passedTime has speed in it.
    if (life > 0 && passedTime > life) object()->hide();
}

void RoadFollower::onDisabled() {
    spline = {};
    passedTime = 0;
}
