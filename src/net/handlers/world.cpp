/*
 * Stores what the server tells about the world map: its areas, city doors, and the owners and
 * yields of resources. Most messages just replace the global of their kind; an investment also
 * starts a timer.
 */
#include "net/messages/world.h"

#include "net/Handlers.h"
#include "net/messages/character.h"

using namespace Protocol;
using G = GlobelValue;

Packet_S2C_WorldArea_Opend G::worldInfos;
Packet_S2C_WorldAreaInfo G::worldAreaInfo;
Packet_S2C_CityDoor G::cityDoor;
Packet_S2C_InvestRes G::investRes;
Packet_S2C_GainWorldResBenefit G::gainWorldResBenefit;
Packet_S2C_LoadResBenefitInfo G::loadResBenefitInfo;
Packet_S2C_GiveupWorldRes G::giveUpWorldRes;
Packet_S2C_ConquerRes G::conquerRes;
Packet_S2C_ResOwnerInfo G::resOwnerInfo;
Packet_S2C_PLunderResTimeAdd G::s_plunderResTimeAdd;

static void invest_res(const Packet_S2C_InvestRes& investment) {
    // The wait runs from the message's arrival, so the timer starts here and not when a screen
    // reads investRes.
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Investment].start(investment.coolDown);
    G::investRes = investment;
}

static const Handlers world{
    keep<&G::cityDoor>(2170),       keep<&G::gainWorldResBenefit>(2178),
    keep<&G::giveUpWorldRes>(2179), keep<&G::loadResBenefitInfo>(2180),
    keep<&G::worldInfos>(2192),     keep<&G::worldAreaInfo>(2193),
    keep<&G::resOwnerInfo>(2198),   take<invest_res>(2199),
    keep<&G::conquerRes>(2200),     keep<&G::s_plunderResTimeAdd>(2201),
};
