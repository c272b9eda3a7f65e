// What the dialogs of the plunder across servers share.
#pragma once
#include "features/plunder/Lanes.h"
#include "net/messages/plunder.h"

namespace CrossPlunder {
// Seconds after which a screen that has nothing to show without the server lets the player go.
constexpr float Patience = 10;

struct Sheets : Lanes::Sheets {
    const SheetInUse ground{"Image/PlunderWar/KFLD_01.plist"}, effects{"Image/PlunderWar/crossPlunderWar.plist"},
        robots{"Image/PlunderWar/LD_DCR_1.plist"}, robots2{"Image/PlunderWar/LD_DCR_2.plist"};
};

bool isOwn(const Protocol::PlunderWarId& who);
// Null, and an empty name, for one who does not take part.
const Protocol::PlunderWarPlayer* playerOf(const Protocol::PlunderWarId& who);
std::string nameOf(const Protocol::PlunderWarId& who);

ccColor3B colorOfRank(int rank);
// The button that opens the ranking of the week, and in the same place closes it.
void addWeekButton(Widgets& dialog, CCMenu* menu, int tag, const char* arrow);
}  // namespace CrossPlunder
