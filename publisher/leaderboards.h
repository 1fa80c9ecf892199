#pragma once
void settleBoards();  // who has a place on them when a week ends gets a letter
