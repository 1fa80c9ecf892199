#pragma once
// What the features do when a day or a week begins, and at a few other moments. Their order matters: the table in the
// source names them all in it. A feature enters its operation beside it:
//     static const AtReset day("ItemsManager::ClearData", ItemsManager::ClearData);
// An operation that isn't static is called on the manager's instance.
#include <functional>
#include <vector>

enum class Reset {
    SecondDay,  // a day begins: before the others, with a date of its own
    Week,
    Day,
    TimeSet,    // each time that a source delivers the time
    TimeKnown,  // once in a run
    VipKnown,   // each time that the server tells what the player has paid
    // Around saves: values that older games kept elsewhere, once for each save; then what every start reads; and after
    // a login or a download, when another save has taken the place of the one that was read
    OldSave,
    SaveRead,
    SaveReplaced
};

// It then runs wherever the table names it.
class AtReset {  // lives as long as the operation is to run
public:
    AtReset(const char* name, std::function<void()> run);  // throws if the table doesn't name it
    template <class T, class R>
    AtReset(const char* name, R (T::*operation)()) : AtReset(name, [operation] { (*T::Instance().*operation)(); }) {}
    ~AtReset();
    AtReset(const AtReset&) = delete;
    AtReset& operator=(const AtReset&) = delete;

private:
    std::vector<std::pair<struct ResetHandler*, std::function<void()>>> before;
};

struct ResetHandler {
    const char* name;
    std::function<void()> run;
};
const std::vector<ResetHandler>& resetHandlers(Reset when);
void runResets(Reset when);  // one that fails is logged, and the others run
