// Shows the data of an army that only a team can fight.
#pragma once
#include "ui/Widgets.h"

class ArmyGroupInfo : public CCLayer, Widgets {
public:
    ArmyGroupInfo();
};
