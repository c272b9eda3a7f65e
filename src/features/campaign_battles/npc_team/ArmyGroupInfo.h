// Shows the data of the army that the teams in the lobby fight.
#pragma once
#include "ui/Widgets.h"

class ArmyGroupInfo : public CCLayer, Widgets {
public:
    ArmyGroupInfo();
};
