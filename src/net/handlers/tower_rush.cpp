/*
 * Keeps the latest answer to the automatic tower rush exchange.
 */
#include "state/tower_rush.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_AutoRushTowerExchange GlobelValue::autoRushTowerExchange;

static const Handlers towerRush{keep<&GlobelValue::autoRushTowerExchange>(S_2_C_AUTORUSH_TOWER_EXCHANGE)};
