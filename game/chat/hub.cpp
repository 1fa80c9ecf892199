/*
 * Defines the hub's "Chat" button for the chat window's panel.
 */
#include "game/core/panel_name.h"
#include "game/flow/hub_entries.h"

static const HubButton chatButton("Chat", PanelName::Chat_Window);
