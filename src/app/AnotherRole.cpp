/*
 * Resets what the game remembers of a player when another role enters in the same process. Static
 * AnotherRole objects register one function per area while the program starts, and enters() runs
 * them all if the account, server or role differs from the last one. The object at the end does
 * this for plain members of G that belong to many areas.
 */
#include "app/AnotherRole.h"

#include <optional>
#include <tuple>
#include <utility>
#include <vector>

#include "app/GlobelValue.h"
#include "state/activities.h"
#include "state/activity_hub.h"
#include "state/arena.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/character.h"
#include "state/city_battle.h"
#include "state/cross_server.h"
#include "state/elite_campaign.h"
#include "state/epiphany.h"
#include "state/formations.h"
#include "state/growth.h"
#include "state/guides.h"
#include "state/legion.h"
#include "state/lucky_draws.h"
#include "state/market.h"
#include "state/overlay.h"
#include "state/plunder.h"
#include "state/politics.h"
#include "state/rider.h"
#include "state/tower_floors.h"
#include "state/training.h"
#include "state/warehouse.h"
#include "state/web.h"
#include "state/world_boss.h"

static std::vector<void (*)()>& areas() {
    // Made at the first call, because static objects in different source files register in no
    // fixed order. A plain static vector might not exist yet. For the same reason, no area may
    // rely on another having been reset before it.
    static std::vector<void (*)()> all;
    return all;
}
AnotherRole::AnotherRole(void (*forgetArea)()) { areas().push_back(forgetArea); }
void AnotherRole::forgetAll() {
    for (void (*forgetArea)() : areas()) forgetArea();
}
void AnotherRole::enters(const std::string& account, const std::string& serverId, uint64_t roleId) {
    static std::optional<std::tuple<std::string, std::string, uint64_t>> last;
    // `last` already holds the new role here, and `before` the old one. The first call finds
    // `before` empty and forgets nothing. Role 7 after role 7 keeps everything, role 8 after role
    // 7 forgets everything.
    const auto before = std::exchange(last, std::tuple(account, serverId, roleId));
    if (before && before != last) forgetAll();
}

// Plain members, of every area.
static const AnotherRole numbersAndTexts{[] {
    forget(G::broadMsgInterval, G::broadMsgTimeStamp, G::s_acitivityFestivalAdd, G::shareNodeMap);
    forget(G::spinStartTime, G::spinEndTime, G::spinReward, G::spinExpendNum, G::spinPayNum, G::s_sevenSpinReward);
    forget(G::saveReword, G::s_getRewardExt);
    forget(G::isPassCampagin, G::generalReinforcedSoliderInfo, G::s_isInstructor, G::s_isAthleticsNeedSave);
    forget(G::isBattleFailed, G::showBattleFailedGuide, G::timeCoff);
    G::isSeeReport = G::isOpenTX = true;  // or he would miss his first battle
    // What runs by itself must not go on at the next player's cost.
    forget(G::s_autoOpenBoxTimes, G::s_isAutoOpenBox, G::s_isAutoOpenSevenBox, G::s_autoRiderTimes, G::s_isAutoRider);
    forget(G::s_isAutoEnterCityBattle, G::s_isAutoStartCityBattleHangUp, G::s_isStartCityBattleHangUp,
           G::s_isStartCSBattleHangUp);
    // These spend without asking.
    forget(G::isHasCostNotice, G::s_selectBuySkill, G::s_selectWay, G::s_isSelectBosmReset, G::s_isSelectChildIdReset,
           G::currWorldDevStrength, G::currWorldDevType);
    // These start at -1, so forget() would be wrong here: it would set them to 0.
    G::s_firstBuy = G::s_selectCountry = G::s_selectMidCountry = G::curTowerLayerId = -1;
    G::curTowerPoint = {-1, -1};
    G::cropsMemberPage = G::cropsWorldPage = G::curEpiphqnyQualityType = 1;
    forget(G::resStorageIndex, G::currFoodNums, G::s_SuperCampaignSkipState, G::s_athleticsReportIdMap);
    // Hints that each player gets once.
    forget(G::s_isFoodNotice, G::s_isGesteNotice, G::s_isMoneyMaxNotice, G::s_isZozuDariFirstPlay);
    // Unlike the hints above, these are true as long as the hint is still to be shown.
    G::s_crossServerPlunderNeedShowTip = G::s_crossServerWorldBossNeedShowTip = G::isNeedToShowBattleFailedGuide = true;
    G::activityIsCanGet = true;
    // News that no screen has taken would be told to the next player.
    for (auto& [id, hasArrived] : G::s2c_msg) hasArrived = false;
}};
