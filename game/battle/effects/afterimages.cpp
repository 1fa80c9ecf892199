/*
 * Counts time in sixtieths of a second and has each active figure leave an image whenever Frame of
 * them have passed; the figures are gathered once, at the start.
 */
#include "game/battle/effects/afterimages.h"

#include "game/flow/game_manager.h"

DESCRIBE_TYPE(BladeEffect, fields(Frame, colour))
DESCRIBE_TYPE(BladeControll, fields(blade))

void BladeEffect::onStarted() { figures = object()->allBelow<Figure>(); }

// Starting with a full count makes the first image come at once instead of after Frame sixtieths.
void BladeEffect::onEnabled() { since = float(Frame); }
void BladeEffect::onFrame() {
    constexpr float kLasts = .2f;
    auto game = GameManager::Instance();
    // Nothing is counted meanwhile, so a pause doesn't bring the next image nearer.
    if (game->gamestate != GameState::GameRun || game->Quilty == GameQuilty::Low) return;
    since += Clock::delta() * 60;
    if (since < float(Frame)) return;
    since = 0;
    for (auto& figure : figures)
        if (figure && figure->active()) figure->leaveImage(kLasts, colour);
}
