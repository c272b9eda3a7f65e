/*
 * Follows the player's progress through the campaigns and what his battles there bring. The server
 * sends the state of one campaign as a whole, and then each newly passed stage. Both paths update
 * `G::instanceinfo` and then let `judgeCampaign` decide whether the campaign is complete. They
 * also set `G::passNPCId` and `G::instanceId`, which tell the guides which victory came last.
 */
#include "state/campaign.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "config/CCGameEntityManager.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"

using namespace Protocol;

namespace {

// Judges the campaign in `G::instanceinfo`, so call it after each change there. The campaign is
// passed once the number of passed stages reaches the number that its map asks for. Without a map
// it counts as not passed.
void judgeCampaign() {
    const int campaign = int(G::instanceinfo.campaignId);
    const GameCampaginMapInfo map = CCGameEntityManager::getCampaignMap(campaign);
    G::isPassCampagin[campaign] = map.map && int(G::instanceinfo.passed.size()) >= map.getPassCounts();
}
// True if the player has also passed a later campaign. The hard version doesn't count, because it opens together with
// the next campaign.
bool isLongPassed(uint32_t campaign) {
    // Looks only at the campaigns in the player's record whose parent is this one, so it goes one
    // step ahead and not down the whole chain.
    return std::ranges::any_of(G::charInfo.campaigns, [campaign](uint16_t id) {
        const CCXMLData later = CCDataTools::getCampaginCfg(id);
        return later.number("parentId") == int(campaign) && later.number("type") != CampaignType::Hard &&
               G::isPassInstance(id);
    });
}
void instance_info(const Packet_S2C_InstanceInfo& progress) {
    G::instanceinfo = progress;
    // Campaigns at sea and on land have separate current ids, so entering one kind leaves the
    // other's id alone.
    const bool isAtSea = CCDataTools::getCampaginCfg(int(progress.campaignId)).number("type") == CampaignType::AtSea;
    (isAtSea ? G::charInfo.seaCampaignId : G::charInfo.campaignId) = progress.campaignId;
    judgeCampaign();
    // If the app ended during the replay of a victory, the player hasn't seen the guide that follows this victory.
    if (G::passNPCId != 0 || progress.passed.empty() || isLongPassed(progress.campaignId)) return;
    // The list isn't empty here, and its last entry is taken as the latest victory: 3 for {1, 2,
    // 3}.
    G::passNPCId = int(progress.passed.back());
    G::instanceId = int(progress.campaignId);
}

void add_pass_npcid(const Packet_S2C_AddPassNpcId& passed) {
    constexpr uint32_t stageOfTheGuide = 67;
    constexpr size_t mostOfAnEvent = 64;
    G::passNpcId = passed;
    G::passNPCId = int(passed.stageId);
    G::instanceId = int(passed.campaignId);
    // This stage has a guide of its own, which starts whatever campaign the message names.
    if (passed.stageId == stageOfTheGuide) G::guideId5lesson1 = 1;
    auto& ofEvent = G::activity_cam_info;
    if (passed.campaignId == G::instanceinfo.campaignId) {
        auto& stages = G::instanceinfo.passed;
        // `judgeCampaign` compares only the number of entries. If three stages are needed, a
        // repeated one would turn {1, 2} into {1, 2, 2} and complete the campaign too early.
        if (!std::ranges::count(stages, passed.stageId)) stages.push_back(passed.stageId);
        judgeCampaign();
    } else if (passed.campaignId == ofEvent.campaignId && ofEvent.passed.size() < mostOfAnEvent) {
        // The list for an event holds at most 64 stages. Further ones are dropped.
        ofEvent.passed.push_back(passed.stageId);
    }
}

void elite_instance_attack(const Packet_S2C_EliteInstanceAttack& attack) {
    // The attack brings only what has been added, so 4 passed and 1 new give 5. The process
    // message replaces the total.
    G::s_eliteInstacenProcess.passed += attack.passed;
}

void battle_failed(const Packet_S2C_BattleFaield& failure) {
    static constexpr const char* reasons[] = {"NOT_ENOUGH_SOLDIER", "NO_GENARAL",  "BATTLE_START",
                                              "NUMS_OVER",          "IN_BATTLING", "PLUNDER_RES_IN_BATTLING",
                                              "IN_PROTECTTIME"};
    G::battleFailed = failure;
    // The names belong to the reasons 0 to 6. A higher reason is still stored, but not logged.
    if (failure.reason < std::size(reasons)) debugLog("%s", reasons[failure.reason]);
}
// The drops pile up here until another role logs in or a reader removes them.
void battle_droped_info(const Packet_S2C_BattleDropedInfo& drop) { G::battleDropedInfo.push_back(drop); }

const Handlers NAMELESS{
    take<battle_failed>(S_2_C_BATTLE_FAILED),
    take<battle_droped_info>(S_2_C_BATTLE_DROPED_INFO),
    take<instance_info>(S_2_C_INSTANCE_INFO),
    keep<&G::npcInfo>(S_2_C_INSTANCE_NPCINFO),
    take<add_pass_npcid>(S_2_C_ADD_PASS_NPCID),
    keep<&G::s_eliteInstacenProcess>(S_2_C_ELITE_INSTANCE_PROCESS),
    keep<&G::s_eliteAttckRes, elite_instance_attack>(S_2_C_ELITE_INSTANCE_ATTACK),
};
const Until NAMELESS(AnotherRole, G::instanceinfo, G::battleDropedInfo, G::passNPCId, G::instanceId, G::isPassCampagin,
                     G::isBattleFailed, G::showBattleFailedGuide, G::isNeedToShowBattleFailedGuide);

}  // namespace
