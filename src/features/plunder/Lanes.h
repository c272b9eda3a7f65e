// The field of both plunder wars: five lanes of ten slots. Side 1 walks up to slot 9, side 2 down to slot 0.
#pragma once
#include "ui/ScreenMedia.h"
#include "ui/Widgets.h"

class CCAction;

namespace Lanes {
constexpr int Count = 5, LastSlot = 9;
enum Colour { GreenArmy = 1, RedArmy, BlueArmy };  // the same numbers as the countries
enum Pose { Standing = 1, Walking, Fighting, Falling };

constexpr int homeOf(int side) { return side == 2 ? LastSlot : 0; }
constexpr int goalOf(int side) { return side == 1 ? LastSlot : 0; }

struct Sheets {
    const SheetInUse blue{"Image/PlunderWar/LD_BLUE.plist"}, blue2{"Image/PlunderWar/LD_BLUE_2.plist"},
        red{"Image/PlunderWar/LD_RED.plist"}, red2{"Image/PlunderWar/LD_RED_2.plist"},
        green{"Image/PlunderWar/LD_GREEN.plist"}, green2{"Image/PlunderWar/LD_GREEN_2.plist"},
        circles{"Image/PlunderWar/LD_CSZ.plist"}, arrows{"Image/PlunderWar/LD_JT.plist"};
};

// Returns the prefix of a hero's frames, for example "LD_RED_2_4_".
std::string framesOf(int colour, int side, Pose pose);
CCSprite* addLoop(CCNode* parent, const std::string& prefix, int frames, float seconds, CCPoint at, int z = 0);

// Creates a standing hero with his name.
CCSprite* makeHero(int colour, int side, const std::string& name);
// Returns the place where a side's armies enter a lane.
CCPoint gateOf(int side, int lane);
// Adds arrows above the entrances of this side.
void addArrows(CCNode* field, int side, int z);
// Adds a round button, for example at the entrance of a lane.
void addCircle(CCMenu* menu, int tag, CCPoint at, int z, Callback<CCObject*> pressed);

void replay(const std::string& reportId);
}  // namespace Lanes
