/*
 * Keeps the state of a hunt: the animals on offer, the chosen hunter and the running totals of
 * silver, merit and orders. Each finished hunt adds to the totals, which last until the next
 * login.
 */
#include "state/hunting.h"

#include "net/Handlers.h"
#include "state/rewards.h"

using namespace Protocol;

namespace {

void hunting_start(const Packet_S2C_HuntingStart& message) {
    // Replaces the former list, so animals from an earlier hunt don't remain.
    G::animalIds.assign(message.animalIds.begin(), message.animalIds.end());
}

// An event that doubles merit also doubles the merit from hunting.
void hunting_finish(Packet_S2C_HuntingFinish message) {
    // The message is passed by value so that its merit can be changed. The total and
    // `huntingFinished` then both hold the adjusted amount.
    message.merit = uint32_t(CCDataTools::getBuildRewardValue(Reward::Merit, int(message.merit)));
    // Adds as unsigned numbers, because overflow of a signed sum is undefined, while an unsigned
    // one wraps around.
    const auto grow = [](int32_t& total, uint32_t by) { total = int32_t(uint32_t(total) + by); };
    grow(G::huntingMoney, message.silver);
    grow(G::huntingZG, message.merit);
    grow(G::huntingJL, message.orders);
    G::huntingFinished = message;
}

void hunting_select_hunter(const Packet_S2C_HuntingSelectHunter& message) { G::huntinghunterid = message.generalId; }

const Handlers NAMELESS{
    take<hunting_start>(S_2_C_HUNTING_START),
    keep<&G::huntingExp>(S_2_C_HUNTING_EXP),
    keep<&G::huntingCountInfo>(S_2_C_HUNTING_COUNT_INFO),
    take<hunting_finish>(S_2_C_HUNTING_FINISH),
    take<hunting_select_hunter>(S_2_C_HUNTING_SELECT_HUNTER),
};

}  // namespace

const Until NAMELESS(EachLogin, G::animalIds, G::huntingMoney, G::huntingZG, G::huntingJL);
const Until NAMELESS(AnotherRole, G::huntinghunterid);
