#pragma once
// What all guilds have in common: titles, help texts, shop, tasks and red packets.
#include "engine/core/describe.h"

struct GroupPrefixsData {
    int id = 0, level = 0;
    int contribution = 0;  // from which on a member has the title
    std::string prefix;
    DESCRIBED
};

struct GroupMsgData {
    int id = 0;
    std::string describe;  // lines with ';' between them
    DESCRIBED
};

struct GroupShop {
    int id = 0;
    int type = 0;  // 0 the gift, 1 always there, 2 one of the day's
    int itemid = 0, number = 0;
    int limit = 0;      // a day, the gift's a week; in a saved list what is left of it
    int cost_type = 0;  // 1 diamonds, else gold
    int cost = 0;
    DESCRIBED
};

// A daily task. What it is about follows from its place in the table.
struct GroupTaskData {
    int id = 0, task = 0;
    std::string name, describe;
    int task_type = 0, damage = 0, pass_time = 0;
    int day_time = 0;           // how often it gives its reward in a day
    int diamond = 0, gold = 0;  // what a donation costs
    int contribution = 0, money = 0;
    DESCRIBED
};

struct GrouptaskRewardData {
    int id = 0;
    int degree = 0;  // the day's contribution
    int item = 0, number = 0;
    DESCRIBED
};

struct GroupRedPacketData {
    int id = 0, chargemin = 0, chargemax = 0;
    std::string name;
    int diamond = 0, number = 0;  // diamonds in a share, and shares
    DESCRIBED
};
