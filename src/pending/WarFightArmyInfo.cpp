/*
 * Leaves the army's status as it is when asked to update it.
 */
#include "features/war_fight/WarFightArmyInfo.h"

void WarFightArmyInfo::updateArmyStatus() {}
