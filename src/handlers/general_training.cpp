#include "state/general_training.h"

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/items.h"

using namespace Protocol;

namespace {

void add_trainsolt_res(const Packet_S2C_AddTrainSoltRes& message) {
    if (message.result == 0) G::charInfo.trainSlots = message.slots;
}
void suddlen_res(const Packet_S2C_SuddlenRes& message) {
    if (message.coolDown) G::charTimeInfo[Packet_S2C_CharTimeInfo::SuddenTraining].start(message.coolDown);
}
// The player has rewarded a general. Stores how many rewards of this kind the player has left. Silver has no place in
// `counts`, so its entry in `places` is -1.
void load_reward_general(const Packet_S2C_RewardGeneral& message) {
    static constexpr int places[] = {0, 1, 2, -1, 3};
    G::g_RewardGeneral = message;
    if (message.prop < std::size(places) && places[message.prop] >= 0)
        G::g_RewardGeneralResourceInfo.counts[size_t(places[message.prop])] = message.propsLeft;
}

const Handlers NAMELESS{
    take<add_trainsolt_res>(S_2_C_ADD_TRAINSOLT_RES), take<suddlen_res>(S_2_C_SUDDLEN_RES),
    take<load_reward_general>(S_2_C_REWARD_GENERAL),  keep<&G::battleDropedState>(S_2_C_BATTLE_DROPED_STATE),
    keep<&G::s_skillCardInfo>(S_2_C_SKILL_CARD_INFO),
};
const Until NAMELESS(EachLogin, G::rebuildGeneralId);
const Until NAMELESS(AnotherRole, G::g_RewardGeneral, G::generalReinforcedSoliderInfo);

}  // namespace
