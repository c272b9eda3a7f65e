#include "net/newDay.h"

#include "app/AnotherRole.h"
#include "app/gameDay.h"
#include "app/PlayerQueries.h"
#include "engine/CCDirector.h"
#include "net/messages/ancient_city.h"
#include "net/messages/city.h"
#include "net/messages/family.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "net/messages/jars.h"
#include "net/messages/legion.h"
#include "net/messages/nation.h"
#include "net/messages/overlay.h"
#include "net/messages/patrol.h"
#include "net/messages/production.h"
#include "net/messages/sea.h"
#include "net/messages/tasks.h"
#include "net/send.h"
#include "state/arena.h"
#include "state/assistant.h"
#include "state/character.h"
#include "state/city_battle.h"
#include "state/economy.h"
#include "state/horses.h"
#include "state/income_finder.h"
#include "state/knight_tower.h"
#include "state/recharge.h"
#include "state/school.h"
#include "state/sea.h"
#include "state/tavern.h"
#include "state/travel_board.h"

using namespace Protocol;

static int s_day = 0;  // none before the player is in

// The server's clock is known to the second, and it may take a moment itself.
static int today() {
    constexpr int moment = 5;
    return gameDay(CCDataUitls::serverTime() - moment);
}

static void beginDay() {
    auto& player = G::charInfo;
    player.harvestCount = harvestsOfADay();
    player.tavernCount = 0;
    player.plundersUsed = player.ordersBought = 0;
    G::allGeneralInfo.freeRebuildUsed = 0;
    G::allGeneralInfo.paidRebuildCount = G::allGeneralInfo.goldFlightCount = 0;
    G::assistantInfo.isOfficerSelectDay = 0;
    G::s_monthCardInfo.drawState1 = G::s_monthCardInfo.drawState2 = 0;
    G::s_worldCityPlayerInfo.plotUses = 0;
    G::s_enterAncientCity.used = G::s_enterAncientCity.bought = 0;
    G::s_tavernFreeExpireTime = {};
    G::KnightTowerNumInfo.attacks = 0;
    G::generalSchoolProjectInfo.trainedToday = G::generalSchoolProjectInfo.refreshes = 0;
    G::s_athleticsGetIntegral.exchangeCount = 0;
    constexpr int16_t throwsOfADay = 36;
    G::s_enterTravelWorld.leftTimes = throwsOfADay;
    G::s_enterTravelWorld.buyDiceTimes = G::s_enterTravelWorld.forceDiceTimes = 0;
    // The finder offers all its entries again, those of the elite campaigns once he has looked at them.
    G::s_incomeFind.seen &= 1;
    G::s_findInfoState[11] = G::s_findInfoState[12] = 0;

    send(Packet_C2S_LoadAppointInfo());
    send(Packet_C2S_DraftInfo());
    send(Packet_C2S_LoadCollectionInfo());
    send(Packet_C2S_LoadVitality());
    send(Packet_C2S_GeneralSchoolChildrenInfo());
    send(Packet_C2S_BosomFriendInfo());
    send(Packet_C2S_PlayJarInfo());
    send(Packet_C2S_CityDefenseBattleLoadChallengeNum());
    send(Packet_C2S_LoadDayTask());
    send(Packet_C2S_WorkShopInfo());
    send(Packet_C2S_LoadSmeltInfo());
    send(Packet_C2S_LoadPatrolInfo());
    send(Packet_C2S_EtchedHouseCaravanDispatchInfo());
    send(Packet_C2S_LoadOfficialPosition());
    send(Packet_C2S_HorseInfo());
    send(Packet_C2S_SeaTradeLoadSelfInfo{uint16_t(G::portId)});
    constexpr uint8_t member = 2;
    if (player.legionState == member) send(Packet_C2S_PerDayContribute());
}

int countedDay() { return s_day; }
void countFromNow() { s_day = today(); }

static void watchDay() {
    if (s_day == 0 || s_day == today()) return;
    countFromNow();
    beginDay();
}
static const bool isWatching = (CCDirector::shared().onFrameStart(watchDay), true);
static const AnotherRole NAMELESS{[] { s_day = 0; }};
