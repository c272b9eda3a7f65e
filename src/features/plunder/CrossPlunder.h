// Code that the dialogs of the plunder across servers share.
#pragma once
#include "features/plunder/Lanes.h"
#include "net/messages/plunder.h"

namespace CrossPlunder {
// After this many seconds without a reply, the empty lobby closes, and the empty battlefield gets a button to leave.
constexpr float Patience = 10;

struct Sheets : Lanes::Sheets {
    const SheetInUse ground{"Image/PlunderWar/KFLD_01.plist"}, effects{"Image/PlunderWar/crossPlunderWar.plist"},
        robots{"Image/PlunderWar/LD_DCR_1.plist"}, robots2{"Image/PlunderWar/LD_DCR_2.plist"};
};

// Return null or an empty name if the server's list of the war's players doesn't contain this id.
const Protocol::PlunderWarPlayer* playerOf(const Protocol::PlunderWarId& who);
std::string nameOf(const Protocol::PlunderWarId& who);

ccColor3B colorOfRank(int rank);
// Adds the button that opens the weekly ranking. The ranking has the same button in the same place, to close it.
void addWeekButton(Widgets& dialog, CCMenu* menu, int tag, const char* arrow);
}  // namespace CrossPlunder
