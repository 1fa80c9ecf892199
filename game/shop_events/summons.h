#pragma once
// Summons: light stones call fragments of heroes through the gate, shining ones those of better heroes. The first
// single one of a day is free, and the first shining one of a week.
//     if (auto prizes = AllChectManager::Summon(4011); !prizes.empty()) SummonShow::Play(prizes);
#include <optional>
#include <vector>

#include "engine/base/dates.h"
#include "engine/core/global.h"
#include "game/core/goods_ids.h"
#include "game/core/save_keys.h"
#include "game/ui/goods_info.h"

class AllChectManager {
public:
    enum Box { One = 4011, Ten, ShiningOne, ShiningTen };  // of the table with gift boxes
    static AllItems stoneOf(int box) { return box < ShiningOne ? AllItems::光之石 : AllItems::闪耀光之石; }
    static int stonesFor(int box) { return box == Ten || box == ShiningTen ? 10 : 1; }

    static bool areFreeOnesOpen();  // not at the beginning of the story
    static bool HaveFreeCall();     // today
    static bool HaveSuperFree();    // this week
    static bool CanShowRedpoint() { return HaveFreeCall() || HaveSuperFree(); }
    static bool IsTutorialAward();  // the next shining one is a gift for a new player
    static bool isFree(int box);
    static int remaining();  // today
    static bool canSummon() { return remaining() > 0 || IsTutorialAward(); }
    static std::string GetTodayTenCall();  // "1|0": how many were ten at once, usual and shining ones

    // Gives what comes through the gate. Nothing does if there are too few stones, or none is left today.
    static std::vector<GoodsInfo> Summon(int box);

    static void ResetTeach();  // for the guide: the weekly free one is there, the daily one is used
    static void ResetData();  // reads it again at the next question

private:
    static constexpr const char* SAVE_CALL_DATA = SaveKey::SAVE_CALL_DATA;
    struct Record {
        DateTime currentDate;
        bool isFreeUsed = false;
        DateTime lastSFreeDate;  // the beginning of all time: never
        int normalNum = 0;       // summons that were paid, today
        std::array<int, 2> tenCallNum{};
    };
    static Record& today();
    static Record read();
    static void save();
    static std::vector<GoodsInfo> draw(int box);
    static Global<std::optional<Record>> kept;
};
