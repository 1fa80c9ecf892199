// Players who look for faults. tools/random_player and tools/killed_player start them.
#include <cstdio>

#include "engine/base/options.h"

int playAtRandom();
int playUntilKilled();

static const Option help("help", "", "list these options");
static const Option ledger("ledger", "FILE", "");

int main(int count, char** words) {
    for (auto& problem : readOptions(count, words)) {
        std::fprintf(stderr, "%s\n", problem.c_str());
        return 2;
    }
    if (help) {
        std::fputs(optionHelp().c_str(), stdout);
        return 0;
    }
    return ledger ? playUntilKilled() : playAtRandom();
}
