#pragma once
#include <cstdint>

void writeLetters(int64_t uid);  // those that are due: whoever looks into a mailbox has them written first
