// Functions that open activities from the overlay and from other screens. `screen` waits for the downloads and replies.
// If it closes, nothing opens.
#pragma once
#include "engine/Callback.h"

class Widgets;

namespace Openers {
void enterAncientCity(
    Widgets& screen, Callback<> entered = [] {});
// `resumed` runs when the player has entered a running battle.
void enterAncientBattle(
    Widgets& screen, Callback<> resumed = [] {});
// In the classic edition, opens the shop of the city battles. In others, enters the running city battle, or the scene
// in which the player waits for the next one.
void enterCityDefence(
    Widgets& screen, Callback<> entered = [] {});
void enterTravelBoard(
    Widgets& screen, Callback<> entered = [] {});
void enterTavern(
    Widgets& screen, Callback<> entered = [] {}, int z = 58);
// `page` is the page that the family's scene opens: 1 for the search for beauties, 2 for the family's rooms, or 0.
void enterHome(Widgets& screen, int page = 0);
void enterPirateDefence(
    Widgets& screen, Callback<> entered = [] {});
void enterDailyHub(Widgets& screen);
void enterSuperCampaign(Widgets& screen);

// True if the main building is below this level.
bool refusesBelow(int level);
// Open dialogs in which the player can strengthen his army, unless they are still locked. `opened` only runs if the
// dialog opens.
void openSmithy(Callback<> opened = [] {});
void openSouls();
void openEtching(Widgets& screen);
}  // namespace Openers
