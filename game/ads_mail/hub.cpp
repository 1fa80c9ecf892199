/*
 * Hands the town one window to offer, if AdsMainManager wants it, and two signs that depend on
 * whether their film is offered there.
 */
#include "game/ads_mail/film_gifts.h"
#include "game/core/panel_name.h"
#include "game/flow/hub_entries.h"

static const HubOffer openingFilmOffer(-1, PanelName::AdsMain_Window, AdsMainManager::isWanted, 1);

static const HubSign goldFilms("FreeGold", [] { return VideoPlayManager::isOfferedInTown(VideoPosEnum::免费金币); });
static const HubSign diamondFilms("FreeDiamonds",
                                  [] { return VideoPlayManager::isOfferedInTown(VideoPosEnum::免费钻石); });
