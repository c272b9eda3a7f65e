#include "state/character.h"

#include <algorithm>

#include "config/lookups/progress.h"
#include "net/Handlers.h"
#include "net/messages/city_life.h"
#include "net/messages/generals.h"
#include "net/messages/server.h"
#include "state/challenge_cup.h"
#include "state/economy.h"
#include "state/income_finder.h"
#include "state/newbie_guides.h"
#include "state/overlay.h"
#include "state/PlayerQueries.h"

using namespace Protocol;

namespace {

void account_info(const Packet_S2C_AccountInfo& account) {
    G::accinfo = account;
    uint8_t& vipLevel = G::charInfo.vipLevel;
    if (account.vipLevel > vipLevel) {
        G::s_lastVipLvl = vipLevel;
        G::s_isShowVipUPLvl = true;
    }
    vipLevel = account.vipLevel;
}

void char_info(const Packet_S2C_CharInfo& character) {
    G::charInfo = character;
    G::tutorialMap.clear();
    const auto number = [](uint8_t byte) { return byte == 255 ? -1 : byte; };
    for (const auto& [value, guideId] : character.guides) {
        if (guideId == 0) break;
        G::tutorialMap[number(guideId)] = number(value);
    }
    G::s_incomeFind.seen = character.incomeFind;
    G::s_findInfoState[G::Findable::Harvest] = G::s_findInfoState[G::Findable::Tavern] = 1;
}

// Prestige gives a bonus on the fight force. Updates the bonus after the prestige has changed.
void countPrestige(int former, int now) {
    const auto rateOf = [](int prestige) { return CCDataTools::getPrestigeInfo(prestige).decimal("atkDamageRate"); };
    if (CCDataTools::getPrestigeInfo(now) && rateOf(now) != rateOf(former))
        G::rankPowerAtriInfo.bonusRate = rateOf(now) * 0.5;
}
void update_benefit(const Packet_S2C_UpdateBenefit& now) {
    auto& character = G::charInfo;
    G::prePrestige = int32_t(character.prestige);
    countPrestige(G::prePrestige, int(now.prestige));
    static_cast<CharStocks&>(character) = {
        now.silver,   now.gold,  now.food,   now.soldiers,           now.merit,
        now.prestige, now.souls, now.orders, character.ordersBought, now.towerOrders};
    character.feats = now.feats;
    character.investment = now.investment;
    G::benefit = now;
}

void buy_milityorder_res(const Packet_S2C_BuyMilityOrderRes& bought) {
    if (bought.result == 0) ++G::charInfo.ordersBought;
    G::buyOrderRes = bought;
}

void prompt_info(const Packet_S2C_PromptInfo& prompt) {
    G::s_lastVipLvl = std::atoi(prompt.items.c_str());
    G::s_isShowVipUPLvl = G::s_lastVipLvl < G::charInfo.vipLevel;
}

void extra_orders_change(const decltype(Packet_S2C_CharInfo::extraOrders)& orders) { G::charInfo.extraOrders = orders; }

// The player has bought extra harvests, or extra uses of another activity with a daily limit. Store the purchase here
// and not in the dialog, because he may have closed the dialog.
void income_find(const int32_t& type) {
    using Find = Packet_C2S_IncomeFind;
    G::s_curFindInfoId = type;
    G::setInComeFindState(type);
    if (type == Find::Harvest) G::charInfo.harvestCount = 5;
    if (type == Find::Workshop) G::isLoadWorkShop = false;
    if (type == Find::Tavern) G::charInfo.tavernCount = 0;
}

void get_cd_time(const std::array<uint32_t, 2>& message) {
    G::charTimeInfo[Packet_S2C_CharTimeInfo::LegionWarApplication].start(message[1]);
}

void update_challenger_cdtime(const Packet_S2C_UpdateChallengerCDTime& message) {
    if (message.kind > 1) return;
    (message.kind ? G::challengeKingCdTime : G::challengeCdTime)[message.key] = message.coolDown;
}

void patrol_npc_add(const PatrolNpcInfo& npc) { G::patrolNpcInfos.push_back(npc); }
void patrol_npc_info(const Packet_S2C_PatrolNPCInfo& message) { std::ranges::for_each(message.npcs, patrol_npc_add); }

// Stores the player's answer to a person who walks through his city. The list can contain the same person several
// times, so look for the entry without an answer.
void patrol_npc_choose(const Packet_S2C_PatrolNPCChoose& message) {
    auto& npcs = G::patrolNpcInfos;
    const auto asking = std::ranges::find_if(
        npcs, [&](const PatrolNpcInfo& npc) { return npc.npcId == message.npcId && npc.choice == 0; });
    if (asking != npcs.end()) asking->choice = message.choice;
}

// Add only new campaigns, because the player's record may already contain the others.
void add_new_instance(const List<uint32_t, uint8_t>& passed) {
    auto& campaigns = G::charInfo.campaigns;
    for (const uint32_t id : passed)
        if (!std::ranges::count(campaigns, id)) campaigns.push_back(uint16_t(id));
}

void instructor(const uint8_t& is) { G::s_isInstructor = is; }

const Handlers NAMELESS{
    unmarked(take<account_info>(S_2_C_ACCOUNT_INFO)),
    unmarked(take<char_info>(S_2_C_CHAR_INFO)),
    unmarked(keep<&G::charTimeInfo>(S_2_C_CHAR_TIMELIST_INFO)),
    take<income_find>(S_2_C_INCOME_FIND),
    unmarked(take<instructor>(S_2_C_INSTRUCTOR)),
    take<prompt_info>(S_2_C_PROMPT_INFO),
    take<update_benefit>(S_2_C_UPDATE_BENEFIT),
    take<buy_milityorder_res>(S_2_C_BUY_MILITYORDER_RES),
    unmarked(take<extra_orders_change>(S_2_C_EXTRA_ORDERS_CHANGE)),
    unmarked(ofAllRoles(keep<&G::gameTime>(S_2_C_UPDATE_GAMETIME))),
    unmarked(take<add_new_instance>(S_2_C_ADD_NEW_INSTANCE)),
    unmarked(take<get_cd_time>(S_2_C_GET_CD_TIME)),
    unmarked(take<patrol_npc_info>(S_2_C_PATROL_NPC_INFO)),
    unmarked(take<patrol_npc_choose>(S_2_C_PATROL_NPC_CHOOSE)),
    take<patrol_npc_add>(S_2_C_PATROL_NPC_ADD),
    unmarked(take<update_challenger_cdtime>(S_2_C_UPDATE_CHALLENGER_CDTIME)),
    unmarked(ofAllRoles(keep<&G::localServerId>(S_2_C_PEER_LOCAL_SERVERID))),
};
const Until NAMELESS(EachLogin, G::s_incomeFind, G::s_curFindInfoId, G::patrolNpcInfos);
const Until NAMELESS(AnotherRole, G::s_findInfoState, G::s_findInfoShowState);
const Until NAMELESS(AnotherRole, G::s_isInstructor);
const Until NAMELESS(NewDay, G::charInfo.tavernCount, G::charInfo.plundersUsed, G::charInfo.ordersBought);
const Until NAMELESS(NewDay, [] { G::charInfo.harvestCount = harvestsOfADay(); });
// The income finder sells extra uses of activities with a daily limit. On a new day, it can offer all of them again.
const Until NAMELESS(NewDay, [] { G::s_incomeFind.seen &= 1; });
// On a new day, the income finder leaves out the elite campaigns until their new numbers of attacks have arrived.
const Until NAMELESS(NewDay, G::s_findInfoState[G::Findable::EliteMaps],
                     G::s_findInfoState[G::Findable::SecondEliteMap]);

}  // namespace
