#pragma once
// Characters that are pictures in every text, also while the player writes it. No font has those from here on:
//     drawAsPicture(FIRST_PICTURE + 7, findSprite("coin"));
#include "engine/screen/sprites.h"

constexpr char32_t FIRST_PICTURE = 0xF0000;
void drawAsPicture(char32_t character, Sprite picture);
