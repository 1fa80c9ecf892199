// The developers' page on gear and cards: fills the bags, and dresses the fight team.
#include "game/core/developer_page.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/save_datas.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"

namespace {
// Heroes who stand in the fight team, empty places left out. Before the data are loaded the list
// is empty, so the buttons that loop over it do nothing then.
Rows<HeroData> team() {
    Rows<HeroData> heroes;
    if (DataManager::LoadOver)
        for (auto& hero : FightTeam::Instance()->ToPlayRole)
            if (hero) heroes.push_back(hero);
    return heroes;
}

std::string line(const Shared<EquipmentData>& piece) {
    // A piece is itself a FightAttribute, so it is handed over as its own values: what shows is
    // what it gives now, extra attributes included, and not what its row says at level 1.
    auto [first, second] = piece->mainOf(*piece);
    return fillIn("{0} {1}  part {2}, quality {3}, level {4}: {5} and {6}, {7} extra attributes", piece->ID,
                  piece->Name, piece->Part, piece->Quality, piece->Level, first, second,
                  piece->changeAttributeID.size());
}
std::string line(const Shared<RunesData>& rune) {
    auto [name, value] = RuneDataManager::getRuneAttribute(*rune);
    return fillIn("{0} {1}  quality {2}, level {3}, experience {4}: {5} {6}", rune->ID, rune->Name, rune->Quality,
                  rune->Level, rune->TotalExp, name, value);
}
std::string line(const Shared<KyvexsData>& device) {
    std::string text =
        fillIn("{0} {1}  quality {2}, experience {3}:", device->ID, device->Name, device->Quality, device->TotalExp);
    for (auto& attribute : device->Attribute) text += fillIn(" {0} {1}", attribute.Attribute, attribute.Value);
    return text;
}
std::string line(const Shared<SkinPowerGemData>& gem) {
    std::string text =
        fillIn("{0} {1}  level {2}:", gem->ID, PowerGemDataManager::PowerGemRarityName(gem->Rarity), gem->Level);
    for (auto& [id, value] : gem->Attribute)
        text += fillIn(" {0} {1}%", PowerGemDataManager::powGemAttributeName(id), value);
    return text;
}
std::string line(const Shared<CardData>& card) {
    return fillIn("{0} {1}  quality {2}", card->id, card->name, card->Quality);
}
// Adds an indented row under the heading for each entry that isn't null, so it takes a bag as well
// as a hero's places, where gaps are normal. The overloads of line have to stand above this
// template, as they are looked up from here.
std::string lines(std::string text, const auto& list) {
    for (auto& piece : list)
        if (piece) text += "  " + line(piece) + "\n";
    return text;
}

std::string text(const std::string&) {
    if (!DataManager::LoadOver) return "Still loading";
    std::string text;
    // What heroes wear comes first, then the bags. The name heads the equipment, and runes and
    // device follow under empty headings. The device is a single pointer, so it is wrapped in an
    // array to go through lines as well.
    for (auto& hero : team())
        text +=
            lines(hero->RoleName + "\n", hero->Equipments) + lines("", hero->Rune) + lines("", std::array{hero->Kyvex});
    return text + lines("Equipment\n", EquipmentDataManager::Instance()->EquipmentList) +
           lines("Runes\n", RuneDataManager::Instance()->RuneList) +
           lines("Devices\n", KyvexDataManager::Instance()->KyvexList) +
           lines("Power gems\n", PowerGemDataManager::Instance()->SkinPowerGemList) +
           lines("Cards\n", cards()->CardList);
}

// A count of zero or less adds nothing. The kind is drawn anew for each card, from 3001 up to
// lastKind.
void addCards(int count, int quality, int lastKind = 3014) {
    while (count-- > 0)
        cards()->AddCardToPackage(CardDataManager::CreateCard(Random::through(3001, lastKind), quality, true));
}
// "30": so many new ones instead of all in the bag
void changeCards(const std::string& typed) {
    // Emptied first, so that the cards made next, of quality 1 and of the kinds up to 3014, are
    // the whole bag.
    cards()->CardList.clear();
    addCards(readInt(typed, 10), 1);
}

void addGem(const std::string&) {
    auto gems = PowerGemDataManager::Instance();
    gems->AddPowerGemToPackage(gems->CreateNewPowerGem(Random::of(gems->GetSameLevelID(1))));
}
void dropGems(const std::string&) {
    PowerGemDataManager::Instance()->SkinPowerGemList.clear();
    // The list was emptied directly and not through a method of the manager, so the save has to be
    // asked for here.
    SaveDatas::SaveSkinPowerGemList();
}

void fillBags(const std::string&) {
    addCards(5, 4);
    // The cards of quality 5 are drawn from a wider range of kinds than those of quality 4 above.
    addCards(5, 5, 3020);
    auto gear = EquipmentDataManager::Instance();
    // Ten rounds with two pieces, one device and one gem each: 20 pieces, 10 devices and 10 gems.
    for (int i = 0; i < 10; i++) {
        // The row is drawn again for each of the two levels, so they are seldom the same piece.
        // Level 30 is accepted whatever the player's own level is, because CreateEquipment checks
        // against kTopLevel alone. The last argument has the achievements count them.
        for (int level : {1, EquipmentData::kTopLevel})
            gear->AddToPackage(gear->CreateEquipment(Random::of(DataManager::Instance()->Equipments)->ID, level, true));
        KyvexDataManager::Instance()->Add(KyvexDataManager::CreateKyvexRandom(Random::through(1, 5)));
        addGem("");
    }
    for (auto& rune : RuneDataManager::TestCreatRune()) RuneDataManager::Instance()->AddToPackage(rune);
}

void dress(const std::string&) {
    auto gear = EquipmentDataManager::Instance();
    auto runes = RuneDataManager::Instance();
    auto devices = KyvexDataManager::Instance();
    for (auto& hero : team()) {
        // Place 0 takes part 1, and so on. A better piece in the bag means that the screened list
        // isn't empty, and as the bag is sorted by quality and then level, its first entry is the
        // best of that part. What the hero wore goes back to the bag, where the next hero may pick
        // it up.
        for (int place = 0; place < 4; place++)
            if (gear->HaveBetterPartEquip(place + 1, hero->Equipments[place]))
                gear->PutOnEquipment(*hero, gear->ScreenEquipments(AttributeEnum::EquipmentPart, place + 1)[0], place);
        // Only open holes that are still empty are filled; runes already inlaid stay. The list is
        // checked again for each hole, since it may run out midway.
        for (int place = 0; place < RoleDataManager::getOpenRuneHole(*hero); place++)
            if (!hero->Rune[place] && !runes->RuneList.empty()) runes->InlayRune(*hero, runes->RuneList[0], place);
        if (!hero->Kyvex && !devices->KyvexList.empty()) devices->PutOn(*hero, devices->KyvexList[0]);
    }
}
void undress(const std::string&) {
    for (auto& hero : team()) {
        // TakeOffEquipment logs an error for an empty place, hence the check before it. The eight
        // rune places and the device are passed on without one.
        for (int place = 0; place < 4; place++)
            if (hero->Equipments[place]) EquipmentDataManager::Instance()->TakeOffEquipment(*hero, place);
        for (int place = 0; place < 8; place++) RuneDataManager::Instance()->TakeOffRune(*hero, place);
        KyvexDataManager::Instance()->TakeOff(*hero);
    }
}
void raise(const std::string&) {
    // With true the player's level is no limit, so pieces can be raised up to kTopLevel. One that
    // is there already stays as it is and leaves an error in the log.
    for (auto& hero : team())
        for (auto& piece : hero->Equipments)
            if (piece) EquipmentDataManager::Instance()->EquipmentLevleUp(piece, true);
}

// The functions share one signature because the page hands them the typed text; changeCards is the
// one that reads it.
const DeveloperPage page("Gear", text,
                         {{"Fill the bags", fillBags},
                          {"+1 gem", addGem},
                          {"No gems", dropGems},
                          {"Cards anew", changeCards},
                          {"Dress the team", dress},
                          {"Undress it", undress},
                          {"+1 level", raise}});
}
