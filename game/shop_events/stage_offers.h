#pragma once
// Offers that may show up at a point of a stage; 1: before it is entered again. The table Charging says which and how
// often.
bool JudgeOpenGift(int map, int point);  // whether one did
