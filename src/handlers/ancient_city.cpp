#include "state/ancient_city.h"

#include "net/Handlers.h"
#include "state/income_finder.h"

using namespace Protocol;

static void ancient_city_enter(const Packet_S2C_EnterAncientCity&) { G::s_findInfoState[G::Findable::AncientCity] = 1; }
// Forgets the rewards of the previous run when the player enters the first stage.
static void enter_ancient_city_scene(const Packet_S2C_EnterAncientCityScene& scene) {
    if (scene.stage == 1) G::s_ancientCityMeetTreasure = {};
}

static const Handlers NAMELESS{
    keep<&G::s_enterAncientCity, ancient_city_enter>(S_2_C_ANCIENT_CITY_ENTER),
    keep<&G::s_ancientCityBuyTimes>(S_2_C_ANCIENT_CITY_BUY_TIMES),
    keep<&G::s_getFirstPassReward>(S_2_C_ANCIENT_CITY_GET_FIRST_PASS_REWARD),
    keep<&G::s_enterAncientCityScene, enter_ancient_city_scene>(S_2_C_ANCIENT_CITY_ENTER_SCENE),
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
static const Until NAMELESS(NewDay, G::s_enterAncientCity.used, G::s_enterAncientCity.bought);
