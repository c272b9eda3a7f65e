/*
 * Keeps the latest answers to entering the trials tower, continuing a rush and passing a layer. A
 * new answer replaces the one before it.
 */
#include "state/tower_entry.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_EnterTrialsTower GlobelValue::enterTrialsTower;
Protocol::Packet_S2C_ContinueRushTower GlobelValue::continueRushTower;
Protocol::Packet_S2C_PassTrialsTowerLayer GlobelValue::passTrialsTowerLayer;

static const Handlers towerEntry{
    keep<&GlobelValue::enterTrialsTower>(S_2_C_ENTER_TRIALS_TOWER),
    keep<&GlobelValue::continueRushTower>(S_2_C_CONTINUE_RUSH_TOWER),
    keep<&GlobelValue::passTrialsTowerLayer>(S_2_C_PASS_TRIALS_TOWER_LAYER),
};
