/*
 * Applies the answers about levies, harvests, drafts, purses and removed waiting times to the
 * shared state. Several of them start a timer in `G::charTimeInfo`, and `delete_cd_time` clears
 * such timers again. Both kinds of levy share `levied` for what they have in common. A draft also
 * affects running battles, which are told about the new soldiers.
 */
#include "state/city_life.h"

#include <map>

#include "net/Handlers.h"
#include "net/messages/generals.h"
#include "net/send.h"
#include "state/CCDataUitls.h"
#include "state/city.h"
#include "state/city_battle.h"
#include "state/cross_server.h"
#include "state/GlobelValue.h"

using namespace Protocol;
using Timers = Packet_S2C_CharTimeInfo;

namespace {

void delete_cd_time(const Packet_S2C_DeleteCDTime& message) {
    // Translates the numbers of the message into timers. A kind that is neither listed here nor
    // `Building` changes nothing.
    static const std::map<int, Timers::Timer> timers{
        {1, Timers::Levy},           {2, Timers::Strengthening}, {3, Timers::Appointment},
        {4, Timers::SuddenTraining}, {5, Timers::Technology},    {6, Timers::Battle},
        {7, Timers::Workshop},       {9, Timers::CityMove},      {10, Timers::LegionRejoin},
        {11, Timers::FreeDraft},     {14, Timers::Timer(10)},    {15, Timers::PrestigeExchange},
        {16, Timers::Harvest},       {30, Timers::FindPerson},   {32, Timers::Dice}};
    if (message.result != 0) return;
    if (message.kind == Packet_C2S_DeleteCDTime::Building) {
        // Building times don't belong to the character's timers. They are held per builder, so the
        // message also names the slot, which must exist.
        if (message.builder < G::buildTime.builders.size()) G::buildTime.builders[message.builder] = {};
    } else if (const auto timer = timers.find(message.kind); timer != timers.end()) {
        G::charTimeInfo[timer->second] = {};
    }
}

void levied(const CollectionResult& result, uint32_t eventId) {
    auto& levy = G::collectionInfo;
    // An id of 0 means that the levy brought no event.
    if (eventId) levy.events.push_back(eventId);
    levy.trust = result.trust;
    levy.taxes = result.taxes;
    // The message tells what is lacking, while these flags tell what is there, hence the negation.
    G::isHaveContribute = !result.lacksDevotion;
    G::isHaveGoldenCoins = !result.lacksGold;
}
void collection(const Packet_S2C_Collection& message) {
    levied(message, message.eventId);
    // Only the ordinary levy is counted and starts a wait. The forced one updates its price
    // instead.
    ++G::collectionInfo.leviesUsed;
    G::charTimeInfo[Timers::Levy].start(message.coolDown);
}
void force_collection(const Packet_S2C_ForceCollection& message) {
    levied(message, message.eventId);
    G::collectionInfo.forcedPrice = message.price;
}
void fram_harvest(const Packet_S2C_FramHarvest& message) {
    if (message.result != 0) return;
    G::charTimeInfo[Timers::Harvest].start(message.coolDown);
    // The check keeps the count from falling below zero.
    if (G::charInfo.harvestCount > 0) --G::charInfo.harvestCount;
}

void draft_info(const Packet_S2C_DraftInfo& message) { G::freeDraftTimes = message.freeDrafts; }
void draft_free_soldier(const Packet_S2C_DraftFreeSoldierRes& message) {
    G::maxDraftNum = CCDataUitls::getMaxDraft(message.soldiers, G::charInfo.food);
    G::charTimeInfo[Timers::FreeDraft].start(message.coolDown);
    // A smaller number than the known one means that a free draft has been used: 2 after 3 shows
    // the tip, 3 after 3 doesn't. The comparison must come before the new number is stored below.
    if (message.freeDrafts < G::freeDraftTimes) G::s_isShowFreeSoldierTip = true;
    G::freeDraftTimes = message.freeDrafts;
}
void draft_res(const Packet_S2C_DraftRes& message) {
    // The food comes from the message here, because the draft has just changed it.
    G::maxDraftNum = CCDataUitls::getMaxDraft(message.soldiers, message.food);
    G::curfoodNum = int32_t(message.food);
    // Tell running battles that the player has new soldiers.
    if (G::s_cityDefenseBattleStatus.state == Packet_S2C_CityDefenseBattleStatus::InBattle && canDraftInCityBattle())
        send(Packet_C2S_CityDefenseBattleDraftNotice{});
    if (G::s_isInCSBattle && G::s_isCSDraft) send(Packet_C2S_CrossServerBattleDraftNOTICE{});
}

// Marks the purse as taken even if the player has left the city meanwhile.
void get_wallet_reward(const Packet_S2C_GetWalletReward& reward) {
    // The time serves as the key of a purse, as the reward names no other.
    for (Wallet& wallet : G::s_loadWalletInfo.wallets)
        if (wallet.time == reward.time) wallet.isTaken = 1;
}

const Handlers NAMELESS{
    take<draft_res>(S_2_C_DRAFT_RES),
    take<draft_info>(S_2_C_DRAFT_INFO),
    keep<&G::freeDraft, draft_free_soldier>(S_2_C_DRAFT_FREE_SOLDIER),
    take<delete_cd_time>(S_2_C_DELETE_CD_TIME),
    take<collection>(S_2_C_COLLECTION),
    take<force_collection>(S_2_C_FORCE_COLLECTION),
    keep<&G::harvest, fram_harvest>(S_2_C_FRAM_HARVEST),
    keep<&G::patrolReward>(S_2_C_PATROL_REWARD),
    keep<&G::getTradeRet>(S_2_C_SEA_TRADE_ENTER_PORT),
    keep<&G::s_loadWalletInfo>(S_2_C_LOAD_WALLET_INFO),
    keep<&G::s_getWalletReward, get_wallet_reward>(S_2_C_GET_WALLET_REWARD),
};
const Until NAMELESS(EachLogin, G::levyAnswers);
const Until NAMELESS(AnotherRole, G::draftNum, G::maxDraftNum, G::s_isShowFreeSoldierTip);
const Until NAMELESS(NewDay, [] { send(Packet_C2S_DraftInfo()); });

}  // namespace
