// Ways into the activities that more than the overlay leads to. Downloads and replies are waited for by `screen`, and
// no longer when it has gone.
#pragma once
#include "engine/Callback.h"

class Widgets;

namespace Openers {
void enterAncientCity(
    Widgets& screen, Callback<> entered = [] {});
// Who is in the middle of it goes on there, and only then `resumed` is called.
void enterAncientBattle(
    Widgets& screen, Callback<> resumed = [] {});
// The shop in the classic edition, else the battle that runs or the place where the next is waited for. `done` is
// called when nothing more is to come, but not after a failed download.
void enterCityDefence(
    Widgets& screen, Callback<> done = [] {});
void enterTravelBoard(
    Widgets& screen, Callback<> entered = [] {});
void enterTavern(
    Widgets& screen, Callback<> entered = [] {}, int z = 58);
void enterHome(Widgets& screen);
void enterPirateDefence(
    Widgets& screen, Callback<> entered = [] {});
void enterDailyHub(Widgets& screen);
void enterSuperCampaign(Widgets& screen);
}  // namespace Openers
