/*
 * Keeps two lists of functions that reset global state, and adds the resets for plain members of
 * GlobelValue. Static Relogin and AnotherRole objects put their function on a list when they are
 * constructed; nothing is reset at that moment. Relogin::forgetAll runs the whole first list,
 * whereas AnotherRole::enters runs the second one only if the account, server or role differs from
 * the previous call. Functions run in the order of their registration, which isn't fixed between
 * source files, so no reset may rely on one from another file.
 */
#include "app/Relogin.h"

#include <optional>
#include <tuple>
#include <utility>
#include <vector>

#include "app/GlobelValue.h"

// The list is a local static, made at its first use, because static objects in other source files
// may register before the statics of this file are constructed.
static std::vector<void (*)()>& areas() {
    static std::vector<void (*)()> all;
    return all;
}
Relogin::Relogin(void (*forgetArea)()) { areas().push_back(forgetArea); }
void Relogin::forgetAll() {
    for (void (*forgetArea)() : areas()) forgetArea();
}

static std::vector<void (*)()>& choices() {
    static std::vector<void (*)()> all;
    return all;
}
AnotherRole::AnotherRole(void (*forgetChoices)()) { choices().push_back(forgetChoices); }
// With the same account and server, role 5 followed by role 5 resets nothing. Role 7 after that
// runs the list, and so does a return to role 5, as only the latest entry is remembered.
void AnotherRole::enters(const std::string& account, const std::string& serverId, uint64_t roleId) {
    static std::optional<std::tuple<std::string, std::string, uint64_t>> last;
    const auto before = std::exchange(last, std::tuple(account, serverId, roleId));
    // On the first call `before` is empty: the role is noted, but nothing is forgotten. `last`
    // already holds the new role here, so the comparison is between old and new.
    if (!before || before == last) return;
    for (void (*forgetChoices)() : choices()) forgetChoices();
}

// Plain members, of every area.
static const Relogin numbersAndTexts{[] {
    using G = GlobelValue;
    // The members up to kingCupStatus need values other than the empty one that forget() assigns,
    // so they are set by hand.
    G::s_isFirstInGame = true;
    G::isFirstLoadShareNode = true;
    G::curRecruitPage = G::generaldefaultIndex = G::chatType = 1;
    G::kingCupStatus = 3;
    forget(G::storageIndex, G::intensifyIndex, G::shopIndex, G::mallIndex, G::techIndex, G::achievementIndex,
           G::trainGenerlIndex, G::transferRes, G::eqGenerlIndex, G::rebuildGeneralId, G::formationGenerlIndex);
    forget(G::isloadGenerals, G::isloadRecruitGenerals, G::isloadFormationInfo, G::recruitGeneralList);
    forget(G::isloadTech, G::bLoadShipTech, G::techIdList, G::shipTechIdList, G::shipMaterialMap);
    forget(G::isLoadCropsMemberIds, G::isLoadCrops, G::isLoadWorkShop, G::item_counts, G::force_item_counts);
    forget(G::broadPoint, G::broadMsgNums, G::broadMsgInterval, G::broadMsgTimeStamp);
    forget(G::disabledChatTypes, G::m_chatAutoJoinTeam, G::m_chatAutoJoinTeamStr);
    forget(G::areaFlag, G::resourceFlag, G::resYields, G::resTypes);
    forget(G::nativeCupBattle, G::nativeKingCupBattle, G::challengeCdTime, G::challengeCdTimeStamp,
           G::challengeKingCdTime, G::challengeKingCdTimeStamp);
    forget(G::animalIds, G::huntingMoney, G::huntingZG, G::huntingJL);
    forget(G::gameServerNames, G::gameServerAddress, G::switchMap, G::vec2, G::vec3);
    forget(G::spinRewardTextVector, G::saveReword, G::spinWinState, G::g_sevenSpinWinHaveShowExplain);
    forget(G::spinStartTime, G::spinEndTime, G::spinReward, G::spinExpendNum, G::spinPayNum, G::s_sevenSpinReward);
    forget(G::pay_activityState, G::activityIsOpen, G::s_acitivityFestivalAdd);
    forget(G::isPassCampagin, G::generalReinforcedSoliderInfo, G::s_isInstructor);
    // What runs by itself must not go on at the next player's cost.
    forget(G::s_autoOpenBoxTimes, G::s_isAutoOpenBox, G::s_isAutoOpenSevenBox, G::s_autoRiderTimes, G::s_isAutoRider);
    forget(G::s_isAutoEnterCityBattle, G::s_isAutoStartCityBattleHangUp, G::s_isStartCityBattleHangUp,
           G::s_isStartCSBattleHangUp);
    forget(G::g_AwardGenerlIndex, G::g_patrolAutoCount, G::g_patrolAutoTypes, G::s_autoPatrolConfig);
    forget(G::g_showTimes, G::g_showFirstTime, G::g_showCdTime, G::createId, G::m_cityBattleSceneEnterLvl);
    forget(G::s_isSendPoliticsMessage, G::s_refreshFriendPersonalInfo, G::s_isShowVipUPLvl, G::s_curFindInfoId,
           G::s_getRewardExt, G::s_isNeedShowTip, G::s_isNeedUpdateExp);
    forget(G::isBattleFailed, G::showBattleFailedGuide, G::shareNodeMap, G::gameServerCorpsBattleAddress);
    // News that no screen has taken would be told to the next player.
    for (auto& [id, hasArrived] : G::s2c_msg) hasArrived = false;
}};

static const AnotherRole plainChoices{[] {
    using G = GlobelValue;
    // These spend without asking.
    forget(G::isHasCostNotice, G::s_selectBuySkill, G::s_selectWay, G::s_isSelectBosmReset, G::s_isSelectChildIdReset,
           G::currWorldDevStrength, G::currWorldDevType);
    // Set by hand to -1 and 1, since forget() would leave 0, which is a different value for these
    // members.
    G::s_firstBuy = G::s_selectCountry = G::s_selectMidCountry = G::curTowerLayerId = -1;
    G::cropsMemberPage = G::cropsWorldPage = G::curEpiphqnyQualityType = 1;
    forget(G::resStorageIndex, G::currFoodNums, G::s_SuperCampaignSkipState, G::s_athleticsReportIdMap);
    // Hints that each player gets once.
    forget(G::s_isFoodNotice, G::s_isGesteNotice, G::s_isMoneyMaxNotice, G::s_isZozuDariFirstPlay);
    // Set to true by hand, since forget() would leave these flags false.
    G::s_crossServerPlunderNeedShowTip = G::s_crossServerWorldBossNeedShowTip = G::isNeedToShowBattleFailedGuide = true;
}};
