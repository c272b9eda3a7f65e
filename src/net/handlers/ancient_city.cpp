/*
 * Holds the latest answer of each kind for the ancient city and ties each to its message number.
 * An answer replaces the former one whole, so a reader sees the last state and no history.
 * Entering a scene is the one case with logic of its own, since it can also clear the treasure
 * kept from an earlier run.
 */
#include "state/ancient_city.h"

#include "app/AnotherRole.h"
#include "net/Handlers.h"

using namespace Protocol;
namespace G = GlobelValue;

Packet_S2C_AncientCityBuyTimes G::s_ancientCityBuyTimes;
Packet_S2C_GetFirstPassReward G::s_getFirstPassReward;
Packet_S2C_EnterAncientCityScene G::s_enterAncientCityScene;
Packet_S2C_GetLoseJade G::s_getLoseJade;
Packet_S2C_AncientCityMeetNpc G::s_ancientCityMeetNpc;
Packet_S2C_AncientCityMeetPlayer G::s_ancientCityMeetPlayer;
Packet_S2C_AncientCityMeetSecretRoom G::s_ancientCityMeetSecretRoom;
Packet_S2C_AncientCityMeetTreasure G::s_ancientCityMeetTreasure;
Packet_S2C_AncientCityInspire G::s_ancientCityInspire;
Packet_S2C_AncientCityBattleRes G::s_ancientCityBattleRes;
Packet_S2C_AncientCityExchange G::s_ancientCityExchange;
Packet_S2C_AncientCityChangeReward G::s_ancientCityChangeReward;
Packet_S2C_AncientCityGetReward G::s_ancientCityGetReward;

// A run begins with nothing found.
static void enter_ancient_city_scene(const Packet_S2C_EnterAncientCityScene& scene) {
    G::s_enterAncientCityScene = scene;
    // Stage 1 opens a run, so the treasure of the last one goes. Entering stage 2 or later leaves
    // it, as it then belongs to the run in progress.
    if (scene.stage == 1) G::s_ancientCityMeetTreasure = {};
}

// Only the scene is emptied for another role; the other answers here stay until a message of their
// kind replaces them.
static const AnotherRole NAMELESS{[] { forget(G::s_enterAncientCityScene); }};

// The entries with mark store no content; those with keep overwrite the variable they name.
static const Handlers ancientCity{
    keep<&G::s_ancientCityBuyTimes>(S_2_C_ANCIENT_CITY_BUY_TIMES),
    keep<&G::s_getFirstPassReward>(S_2_C_ANCIENT_CITY_GET_FIRST_PASS_REWARD),
    take<enter_ancient_city_scene>(S_2_C_ANCIENT_CITY_ENTER_SCENE),
    keep<&G::s_getLoseJade>(S_2_C_ANCIENT_CITY_GET_LOSE_JADE),
    keep<&G::s_ancientCityMeetNpc>(S_2_C_ANCIENT_CITY_MEET_NPC),
    keep<&G::s_ancientCityMeetPlayer>(S_2_C_ANCIENT_CITY_MEET_PLAYER),
    keep<&G::s_ancientCityMeetSecretRoom>(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM),
    keep<&G::s_ancientCityMeetTreasure>(S_2_C_ANCIENT_CITY_MEET_TREASURE),
    keep<&G::s_ancientCityInspire>(S_2_C_ANCIENT_CITY_INSPIRE),
    keep<&G::s_ancientCityBattleRes>(S_2_C_ANCIENT_CITY_BATTLE_RES),
    keep<&G::s_ancientCityExchange>(S_2_C_ANCIENT_CITY_EXCHANGE),
    keep<&G::s_ancientCityChangeReward>(S_2_C_ANCIENT_CITY_CHANGE_REWARD),
    keep<&G::s_ancientCityGetReward>(S_2_C_ANCIENT_CITY_GET_REWARD),
    mark(S_2_C_ANCIENT_CITY_MEET_MERCHANT),
    mark(S_2_C_ANCIENT_CITY_MEET_GOLD_MERCHANT),
    mark(S_2_C_ANCIENT_CITY_FIND_REWARD),
    mark(S_2_C_ANCIENT_CITY_REPAIR_SECERT_ROOM),
    mark(S_2_C_ANCIENT_CITY_GOLD_MERCHANT_BUY_ALL),
    mark(S_2_C_ANCIENT_CITY_SWEEP),
};
