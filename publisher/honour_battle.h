#pragma once
// The 3v3 honour battle: from Monday to Friday each day counts by itself, Saturday and Sunday together.
#include "publisher/ranking.h"

Ranking weekendRanking();  // by victories, of this weekend, or else of the last one
