/*
 * Puts the global copies of game data back to a starting state, group by group. Most variables go
 * through forget(), which assigns `{}`; those that need another value are assigned directly. Only
 * variables named here are reset, so new cached data needs an entry here or an `Until` row beside
 * the code that fills it.
 */
#include "net/forgetCachedState.h"

#include "app/AnotherRole.h"
#include "app/ChallengeCup.h"
#include "app/GameConfig.h"
#include "app/GlobelValue.h"
#include "net/commands.h"
#include "net/messages/campaign.h"
#include "net/messages/city.h"
#include "net/messages/events.h"
#include "state/activities.h"
#include "state/activity_hub.h"
#include "state/area.h"
#include "state/arena.h"
#include "state/assistant.h"
#include "state/challenge_cup.h"
#include "state/character.h"
#include "state/chat.h"
#include "state/city_battle.h"
#include "state/city_life.h"
#include "state/economy.h"
#include "state/equipment.h"
#include "state/equipment_draw.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/family.h"
#include "state/formations.h"
#include "state/generals.h"
#include "state/goal_rewards.h"
#include "state/harem.h"
#include "state/hunting.h"
#include "state/income_finder.h"
#include "state/items.h"
#include "state/jars.h"
#include "state/league.h"
#include "state/legion.h"
#include "state/lucky_draws.h"
#include "state/mail.h"
#include "state/nation.h"
#include "state/npc_team.h"
#include "state/overlay.h"
#include "state/patrol.h"
#include "state/politics.h"
#include "state/production.h"
#include "state/profile.h"
#include "state/recruiting.h"
#include "state/resources.h"
#include "state/school.h"
#include "state/sea.h"
#include "state/shops.h"
#include "state/tasks.h"
#include "state/tavern.h"
#include "state/team_battle.h"
#include "state/training.h"
#include "state/warehouse.h"
#include "state/web.h"
#include "state/world_war.h"

// Takes no lock itself, so no other thread may use these variables during the call.
void forgetCachedState() {
    // Both must become true, and forget() would make them false.
    G::s_isFirstInGame = G::isFirstLoadShareNode = true;
    // Clears the entry of this one message. The other entries of s2c_msg stay as they are.
    G::s2c_msg[S_2_C_SEVEN_DAYS_LOGIN_REWARD_INFO] = false;
    // These begin at 1, not at the 0 that forget() gives a number.
    G::curRecruitPage = G::generaldefaultIndex = G::chatType = 1;
    // `{}` means 0 for a number, false for a flag and empty for a container. Arrays are reset
    // element by element.
    forget(G::storageIndex, G::intensifyIndex, G::shopIndex, G::mallIndex, G::techIndex, G::achievementIndex,
           G::trainGenerlIndex, G::transferRes, G::eqGenerlIndex, G::rebuildGeneralId, G::formationGenerlIndex,
           G::g_AwardGenerlIndex);

    // What he owns
    forget(G::citysInfo, G::buildings, G::workShopInfo, G::isLoadWorkShop, G::item_counts, G::force_item_counts,
           G::levyAnswers);
    // The flag is reset along with the containers, so it can't stay set while they are empty.
    forget(G::isLoadItems, G::itemMap, G::itemList, G::itemEquipmentInfoMap, G::itemEquipmentBindInfoMap);
    // The list and the map are emptied in one call, so neither keeps an entry that the other has
    // lost. The recruits have a flag and a list of their own.
    forget(G::isloadGenerals, G::allGeneralInfo, G::generalList, G::generalMap, G::isloadRecruitGenerals,
           G::recruitGeneralList);
    forget(G::isloadFormationInfo, G::allFormationInfo, G::formations);
    // Two separate sets, each with its own flag, id list and map. Whoever adds a container to one
    // set should reset it beside that set's flag.
    forget(G::isloadTech, G::techIdList, G::techMap, G::bLoadShipTech, G::shipTechIdList, G::shipTechMap,
           G::shipMaterialMap);
    forget(G::s_idBosomFriendPersonalInfo, G::s_refreshFriendPersonalInfo);

    // Legion, country and maps
    forget(G::isLoadCrops, G::cropsInfos, G::cropsIdNamesVector, G::cropsIdNamesMap, G::isLoadCropsMemberIds,
           G::cropsMemberIds, G::cropsMemberInfoMap, G::cropsTech, G::updateDisbandInfo);
    forget(G::kingLargess, G::officerVec, G::superMemberVec, G::plunderWars, G::s_isSendPoliticsMessage);
    forget(G::areaFlag, G::areaPartInfos, G::resourceFlag, G::resourceInfos, G::resYields, G::resTypes);
    // Names and addresses go together, so no old address remains beside a new name.
    forget(G::gameServerNames, G::gameServerAddress);

    // Mail, chat and news
    forget(G::mailIdTypes, G::mailIdTypesMap, G::mailInfoMap, G::mailInfo);
    // Besides the messages, this drops the disabled chat types and the values for joining teams
    // automatically, so none of these carries over.
    forget(G::chatMsgs, G::disabledChatTypes, G::m_chatAutoJoinTeam, G::m_chatAutoJoinTeamStr, G::mutiBattleMsgs);
    // The other two are reset with broadMsgs, so they keep no value from the time before it was
    // emptied.
    forget(G::broadMsgs, G::broadPoint, G::broadMsgNums);
    forget(G::s_isShowVipUPLvl, G::s_isNeedShowTip, G::s_isNeedUpdateExp, G::s_incomeFind, G::s_curFindInfoId);

    // Battles and contests
    forget(G::teamInfoList, G::createId, G::attackTeams, G::defenseTeams, G::s_eliteInstanceInfo,
           G::s_crossInstanceInfo);
    forget(G::s_cityBattleWaitPlayerList, G::m_cityBattleSceneEnterLvl, G::s_tournamentLoad);
    forget(G::s_worldCityPrepare, G::s_worldCityPlayerInfo, G::s_worldCityLHReward, G::s_worldCityTYReward,
           G::s_worldCitySLReward);
    // Each entry gets 0, 1 and an empty third field. forget() would leave the second field to the
    // type's defaults.
    for (auto& status : G::s_athleticsStatus) status = {0, 1, {}};
    // Assigned directly, because `{}` would not give 3.
    G::kingCupStatus = 3;
    // Each time is cleared with its time stamp, so an old stamp never stands beside a new time.
    forget(G::challengeCupInfo, G::nativeCupBattle, G::nativeKingCupBattle, G::challengeCdTime, G::challengeCdTimeStamp,
           G::challengeKingCdTime, G::challengeKingCdTimeStamp);
    // Covers both cups. `cup` points to const, so forget() could not assign top64 and stakes if
    // they were ordinary members.
    for (const ChallengeCup* cup : {ChallengeCup::of(0), ChallengeCup::of(1)}) {
        cup->forgetField();
        cup->forgetFights();
        forget(cup->top64, cup->stakes);
    }

    // Tasks, rewards and games
    forget(G::taskInfos, G::taskInfoMap, G::vitalityInfo, G::vitalityOnDo, G::giftPay);
    // `{}` replaces the whole value, so no single field of an old reward remains.
    forget(G::offlineReward, G::onlineReward, G::onceReward, G::loginReward);
    forget(G::jarRecords, G::myJarRecords, G::animalIds, G::huntingMoney, G::huntingZG, G::huntingJL);
    forget(G::spinRewardTextVector, G::g_sevenSpinWinHaveShowExplain, G::drawPayment);
    // The g_show values are reset with the NPCs, so none of them outlasts the entries.
    forget(G::patrolNpcInfos, G::g_showTimes, G::g_showFirstTime, G::g_showCdTime);

    // Events
    forget(G::festivalStat, G::s_acitivityFestivalAdd, G::festivalActivityState, G::camActivity, G::s_firstPay,
           G::s_supperFirstPay);
    // Each state is a variable of its own. The state of a new activity must be added by name.
    forget(G::activityIsOpen, G::pay_activityState, G::upLevel, G::advancement, G::bubugaosheng, G::shilianta,
           G::loadreward, G::spinWinState, G::g_sevenSpinWinState, G::g_sevenSpinWinExchangeState,
           G::g_NewLoginActivityState, G::g_signInActivityState, G::g_everyDayRechargeState, G::s_RiderState,
           G::s_investmentState, G::s_silverInvestmentState, G::s_everyStepState);
    // The news of the event empties its discounts, so they are asked for again.
    forget(G::s_isGetDiscountInfo);

    // Chores
    forget(G::switchMap, G::vec2, G::vec3, G::assistantSetting_sendData, G::assistantSetting_sendData_Temp,
           G::s_tempSwitchFlag, G::s_tempVec2, G::s_tempVec3);
    // The patrol's count and types are reset together with its configuration, so a later patrol
    // doesn't continue an old count.
    forget(G::s_autoPatrolConfig, G::g_patrolAutoCount, G::g_patrolAutoTypes, G::s_confidantConfig);
    // These runs have ended with their screens.
    forget(G::g_autoTalking, G::g_autoTalkingCount, G::oneKeyFindStatus, G::oneKeyTrainStatus);
}
