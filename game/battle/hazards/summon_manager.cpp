/*
 * Turns the boss's falling life into steps of a schedule and runs their tracks frame by frame.
 * onStarted loads the schedule, begin takes his attack and lets time run, getArgIndex moves the
 * step on, and bossInCenter frees the tracks that wait for him. A wave that is due goes from step
 * through fire to place, at once or after a sign and a coroutine. The tracks keep their own
 * progress inside levelsm.
 */
#include "game/battle/hazards/summon_manager.h"

#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/hazards/danger.h"
#include "game/battle/hazards/road_follower.h"
#include "game/battle/hazards/summon_base.h"
#include "game/battle/resource_pool.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"

DESCRIBE_TYPE(SumPoint, fields(points))
DESCRIBE_TYPE(SummonManager, fields(AllPoints), order(-2))  // after the level, before any boss

Global<Ref<SummonManager>> SummonManager::Instance;

void SummonManager::onStarted() {
    // Elsewhere levelsm stays empty; its type is then 0, so getArgIndex changes nothing and no
    // track runs.
    if (!LevelManger::Instance()->isSpeciaBoss) return;
    if (auto schedule = LevelSeriable::load(Play::now->stage, AllPoints)) levelsm = schedule->leveldata;
}

void SummonManager::begin(const Enemy& boss) {
    isStart = true;
    attack = boss.roleInfo->attckNum;
}

// Steps only go forward, also when he is healed.
void SummonManager::getArgIndex(int percent) {
    if (levelsm.summon.type != Summon::kByLife) return;
    // With steps at 100, 70 and 40, a blow that takes him from step 0 to 35 percent leads straight
    // to step 2. Of step 1 only the free tracks will then run.
    for (int i = argIndex + 1; i < int(levelsm.summon.num.size()); i++)
        if (levelsm.summon.num[size_t(i)].num >= percent) argIndex = i;
}

void SummonManager::bossInCenter() {
    if (argIndex < 0) return;
    // Marks the present step alone; the tracks of the next one need a new call.
    for (auto& track : levelsm.summon.num[size_t(argIndex)].smTs) track.isIncenter = true;
}

// ---- The schedule -------------------------------------------------------------------------------------------------

void SummonManager::onFrame() {
    if (GameManager::Instance()->gamestate != GameState::GameRun || !isStart) return;
    // Starts at 0 and not at argIndex, because free tracks of earlier steps still go on.
    for (int i = 0; i <= argIndex; i++)
        for (auto& track : levelsm.summon.num[size_t(i)].smTs)
            if (track.IsFreedom || (i == argIndex && track.isIncenter)) step(track);
}

void SummonManager::step(SummonTs& track) {
    if (track.curIndex >= track.waves.size()) return;
    // firstdel is used up once, curdely before each later wave. With firstdel 3 and delay 5 the
    // first wave comes after about 3 seconds and the second about 5 after that.
    for (float* wait : {&track.firstdel, &track.curdely})
        if (*wait > 0) return void(*wait -= Clock::delta());
    fire(track, track.curIndex++);
    // An endless track goes back to wave 0; another stays past its end, where the first check
    // stops it.
    if (track.isendless) track.curIndex %= track.waves.size();
    track.curdely = track.delay;
}

void SummonManager::fire(const SummonTs& track, size_t wave) {
    const SummonWave& w = track.waves[wave];
    for (auto& pt : getPoints(w.Point, w.count, w.ptType == PointType::Road)) {
        if (!track.isHaveWarning) {
            place(track, wave, pt);
            continue;
        }
        warn(track, pt);
        CreatSummons(track.warinlife, track, wave, pt);
    }
}

std::vector<ObjectRef> SummonManager::getPoints(int index, int count, bool isRoad) const {
    if (index < 0 || index >= int(AllPoints.size())) {
        logError("the arena has no places " + textOf(index));
        return {};
    }
    // A copy, so it can be swapped for the children or drawn from while AllPoints stays whole.
    auto group = AllPoints[size_t(index)].points;
    if (group.size() == 1 && !isRoad && group[0]->childCount()) group = group[0]->children();
    // A count of 5 with 3 places gives 3 summons, one at each.
    if (int(group.size()) <= count) return group;
    std::vector<ObjectRef> chosen;
    while (int(chosen.size()) < count) chosen.push_back(Random::take(group));
    return chosen;
}

// ---- One thing ----------------------------------------------------------------------------------------------------

// The sign on the ground shows just where it will hurt: a circle, or the stripe of a straight road.
void SummonManager::warn(const SummonTs& track, ObjectRef pt) {
    ObjectRef at = pt->childCount() ? pt->child(0) : pt;
    // The summon isn't there yet, so its reach is read from the template.
    ObjectRef what = templateRoot("Prefab/" + track.prefab);
    Danger danger{.seconds = track.warinlife};
    if (auto summon = what ? what->get<SummonBase>() : Ref<SummonBase>()) {
        danger.reach = summon->reach() * what->scale().x;
        danger.angle = summon->sector();
    }
    Quat turn = at->worldRotation();
    if (auto road = pt->get<Path>(); road && !road->closed) {
        // The width has to be taken before reach becomes the length of the road: a reach of 3
        // gives a lane 6 wide.
        danger.width = 2 * danger.reach;
        danger.reach = road->length();
        turn = Quat::look(road->direction(0));
    }
    danger.show(at->worldPosition(), turn, track.WnPrefab);
}

// The track comes by value, since the coroutine outlives the call that started it.
Routine SummonManager::WaitWarning(float delay, SummonTs st, size_t curindex, ObjectRef pt) {
    co_await seconds(delay);
    // If the game isn't running when the wait ends, this summon doesn't come.
    if (GameManager::Instance()->gamestate == GameState::GameRun) place(st, curindex, pt);
}

void SummonManager::place(const SummonTs& track, size_t wave, ObjectRef pt) {
    const SummonWave& w = track.waves[wave];
    ObjectRef made = ResourcePool::Instance()->Spawn(track.prefab, pt->worldPosition(), pt->worldRotation());
    if (!made) return;
    if (auto camera = CameraManager::getInstance()) camera->seeThrough(*made);
    // Percent become points here: a damage of 150 with an attack of 200 gives 150 * 200 / 100 =
    // 300.
    if (auto summon = made->get<SummonBase>())
        summon->Init(track.damage * attack / 100, track.RoteSpeed, track.AddBuff, track.BuffLife, track.BuffTarget,
                     track.NonlivingHp * attack / 100);
    auto follower = made->get<RoadFollower>();
    if (w.ptType != PointType::Road || !follower) return;
    follower->spline = pt->get<Path>();
    follower->speed = w.Speed;
    // In lengths of road: with Speed 0.25 and Life 2 it is gone after about 8 seconds.
    follower->life = w.Life;
    if (follower->spline && follower->spline->closed) follower->wrapMode = WrapMode::Loop;
}
