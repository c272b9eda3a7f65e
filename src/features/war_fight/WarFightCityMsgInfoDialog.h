// Shows the messages that the followers of the player's lord have written about a city.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightCityMsgInfoDialog : public WarFight::Popup {
public:
    explicit WarFightCityMsgInfoDialog(uint32_t cityId);
};
