/*
 * Keeps the trials tower's info and the latest results of attacking its NPCs and of inspiring. The
 * three are stored independently of one another.
 */
#include "state/tower_floors.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_LoadTrialsTowerInfo GlobelValue::loadTrialsTowerInfo;
Protocol::Packet_S2C_AttackTrialsTowerNpc GlobelValue::attackTrialsTowerNpc;
Protocol::Packet_S2C_TowerInspire GlobelValue::towerInspire;

static const Handlers towerFloors{
    keep<&GlobelValue::loadTrialsTowerInfo>(S_2_C_LOAD_TRIALS_TOWER_INFO),
    keep<&GlobelValue::attackTrialsTowerNpc>(S_2_C_ATTACK_TRIALS_TOWER_NPC),
    keep<&GlobelValue::towerInspire>(S_2_C_TOWER_INSPIRE),
};
