// Shows the messages about a city that players who serve the same lord have written.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightCityMsgInfoDialog : public WarFight::Popup {
public:
    explicit WarFightCityMsgInfoDialog(uint32_t cityId);
};
