#pragma once
// Where this game's publisher keeps what he knows: in the player's folder, so that each game has a publisher of its
// own, or in the folder of the option "publisher", where games with player folders of their own meet.
//
// Who joins such a folder brings along what his own publisher knew, and stays: his saves bear the numbers from there.
#include "publisher/database.h"

struct OpenedPublisher : OpenedDatabase {
    std::string phone;  // which of the phones that share the database this is; "" where it lies in the player's folder
    std::string folder = "";  // where it lies
};
OpenedPublisher openPublisher();
