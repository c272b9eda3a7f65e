/*
 * Defines the stored records of the account, the character and his times, and empties the city's
 * part of them before a new login.
 */
#include "net/messages/character.h"

#include "app/Relogin.h"
#include "net/Handlers.h"
#include "net/messages/city.h"
#include "net/messages/server.h"

Protocol::Packet_S2C_AccountInfo GlobelValue::accinfo;
Protocol::Packet_S2C_CharInfo GlobelValue::charInfo;
Protocol::Packet_S2C_CharTimeInfo GlobelValue::charTimeInfo;
Protocol::Packet_S2C_GameTimeUpdate GlobelValue::gameTime;
Protocol::Packet_S2C_IncomeFind GlobelValue::s_incomeFind;
Protocol::Packet_S2C_CitysInfo GlobelValue::citysInfo;
Protocol::Packet_S2C_CityBuildTime GlobelValue::buildTime;
Protocol::Packet_S2C_PeerLocalServerId GlobelValue::localServerId;

static const Relogin character{[] {
    forget(GlobelValue::citysInfo, GlobelValue::s_incomeFind);
    // The table points into the records of citysInfo, so it must be emptied together with them or
    // its pointers would dangle.
    std::fill(std::begin(GlobelValue::buildings), std::end(GlobelValue::buildings), nullptr);
}};
