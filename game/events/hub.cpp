/*
 * Ties the festival and the anniversary to the town's screen. The static objects hand over
 * functions, not results, so whether an event is on or has something to show can be asked anew at
 * any time. Two small live pages choose the picture on the festival's button and switch the
 * decorations.
 */
#include "game/core/panel_name.h"
#include "game/core/single_mono.h"
#include "game/events/anniversary_center_manager.h"
#include "game/events/festival_center.h"
#include "game/flow/hub_entries.h"
#include "game/items/lookups.h"

static const HubButton festivalButton("Festival", PanelName::FestivalCenter_Window,
                                      FestivalActivity_CenterManager::CanShowRedDot);
static const HubSign festivalIsOn("Festival", FestivalActivity_CenterManager::HaveActivity);
static const HubButton anniversaryButton("Anniversary", PanelName::AnniversaryCelebration_Window,
                                         AnniversaryCenterManager::ShowAnniversaryTips);
static const HubSign anniversaryIsOn("Anniversary", AnniversaryCenterManager::HaveActivity);
static const HubOffer lateWish(0, PanelName::AnniversaryCelebration_Window, AnniversaryCenterManager::IsWishLate, 1);

// The button's picture says which festival it is.
class FestivalSign : public LivePage {
    void refresh() override {
        // A new festival in the enum needs its picture at the same place here, or at() throws.
        // Between two festivals CurActivity() gives the value 0, so the first picture is used.
        static constexpr std::array kSigns{"riceball", "parasol", "lantern",
                                           "pine",     "party",   "bloom"};  // by EnumFestival
        object()->get<Image>()->sprite =
            Lookups::GetSprite(kSigns.at(size_t(FestivalActivity_CenterManager::CurActivity())));
    }
    DESCRIBE(FestivalSign)
};

// What hangs in the town as long as a festival lasts.
class FestivalLights : public LivePage {
    void refresh() override {
        const bool isOn = FestivalActivity_CenterManager::HaveActivity();
        // The children are switched and not the object itself, which carries this page and has to
        // stay active to notice the next festival.
        for (auto& line : object()->children()) line->setActive(isOn);
    }
    DESCRIBE(FestivalLights)
};
