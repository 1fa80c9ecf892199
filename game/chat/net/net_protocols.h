#pragma once
// The numbers by which the game and the chat server know each other's messages.
#include <cstdint>

namespace NetProtocols {
// A message's first byte: what kind of header it begins with
constexpr uint8_t MESSAGE_PROTOCOL = 1, P2P_MESSAGE_PROTOCOL = 2, STATELESS_MESSAGE_PROTOCOL = 3,
                  REDIRECT_PROTOCOL = 255;  // from the gateway: where the chat server is

// Message ids
constexpr uint32_t LOGIN_GAME_REQ = 2, LOGIN_GAME_RESP = 3, SERVER_INFO_RESPONSE = 10, CHAT_REQUEST = 204,
                   CHAT_RESPONSE = 221, CHAT_BROARDCAST_REQUEST = 238, CHAT_BROARDCAST_RESPONSE = 255,
                   GAME_NETLOGIC_REQ = 1111, GAME_NETLOGIC_RESP = 1111;  // most messages: they carry one of these codes

constexpr uint32_t C_CONNECT_SERVER = 0x10000001;  // "i": the chat server's number, after the login
constexpr uint32_t C_EXIT_SERVER = 0x10100001;
constexpr uint32_t C_HEART_BEAT = 0x10050014;
constexpr uint32_t C_UI_ENTER_SERVER = 0x1A0207;     // enter the rooms
constexpr uint32_t C_UI_CHAT_GROUP_ENTER = 0xA0607;  // "i", 1: the world's room
constexpr uint32_t C_UI_ALLY_CHAT_OPEN = 0xA080B;    // "ii", the chat server's number and the guild's: its room
constexpr uint32_t C_UI_CHAT = 0x100A0504;           // a line for the world
constexpr uint32_t C_UI_ALLY_CHAT = 0xA0809;         // a line for the guild
constexpr uint32_t C_UI_ALLY_INFORMATION_VIEW = 0xA0806, C_UI_ALLY_DISSOLVE = 0xA081E, C_UI_CHEAT_PLAYER = 0xA0818;

// What such a reply consists of: modules for the screen, each of one of these types
constexpr int DMC_UI = 50;
constexpr int UI_TYPE_CHANGESCENE = 1, UI_TYPE_CHANNELINFO = 2, UI_TYPE_CONNECT_SERVER = 10, UI_TYPE_CHAT = 43,
              UI_TYPE_MESSAGE = 47, UI_TYPE_CHAT_CACHE = 754, UI_TYPE_VIEW_ALLY_CHAT = 804;
}
