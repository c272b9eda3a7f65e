/*
 * Files the server's answers about the world map in globals of `G`, where the screens can read
 * them. Most messages are just kept as they arrive.
 */
#include "state/world.h"

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"

using namespace Protocol;

// `take` names no global to fill, unlike `keep`, so this handler stores the message itself besides
// starting the cooldown of the investment.
static void invest_res(const Packet_S2C_InvestRes& investment) {
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Investment].start(investment.coolDown);
    G::investRes = investment;
}

static const Handlers NAMELESS{
    keep<&G::cityDoor>(S_2_C_CITY_DOOR),
    keep<&G::gainWorldResBenefit>(S_2_C_GAIN_WORLD_RES_BENEFIT),
    keep<&G::giveUpWorldRes>(S_2_C_GIVEUP_WORLD_RES),
    keep<&G::loadResBenefitInfo>(S_2_C_LOAD_RES_BENEFIT_INFO),
    keep<&G::worldInfos>(S_2_C_WORLD_AREA_OPENED),
    keep<&G::worldAreaInfo>(S_2_C_WORLD_AREA_INFO),
    keep<&G::resOwnerInfo>(S_2_C_RES_OWNER_INFO),
    take<invest_res>(S_2_C_INVEST_RES),
    keep<&G::conquerRes>(S_2_C_CONQUER_RES),
    keep<&G::s_plunderResTimeAdd>(S_2_C_PLUNDER_RES_TIME_ADD),
};
