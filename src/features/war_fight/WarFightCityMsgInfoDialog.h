// Shows the messages about a city. Their writers serve the same lord as the player.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightCityMsgInfoDialog : public WarFight::Popup {
public:
    explicit WarFightCityMsgInfoDialog(uint32_t cityId);
};
