#pragma once
// Offers that may show up around a stage. They open by themselves, when nobody presses anything.
struct Play;

// At a point of it; 1: on its page, before it is entered again. The table Charging says which and how often.
void JudgeOpenGift(int map, int point);

// After some victories: where the player goes from his prizes.
void offerAfterWin(const Play& won);
