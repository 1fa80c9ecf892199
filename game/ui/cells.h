#pragma once
// The cells of a short list, all alike: the first one is authored, the others are its copies.
//     for (ObjectRef row : cellsIn(Rows, 3)) ...
#include <vector>

#include "engine/core/object.h"

std::vector<ObjectRef> cellsIn(ObjectRef parent, int count);  // so many are shown

// Of pages, looks or marks: the others are hidden, and all of them if there is no such one.
void showOnly(const std::vector<ObjectRef>& objects, int chosen);
