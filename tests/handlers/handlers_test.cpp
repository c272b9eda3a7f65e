// Tests handlers of many parts of the game.
#include "features/city_battle/CityBattleMenuLayer.h"
#include "net/messages/events.h"
#include "net/messages/server.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "state/activities.h"
#include "state/area.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/character.h"
#include "state/chat.h"
#include "state/city.h"
#include "state/city_battle.h"
#include "state/cross_server.h"
#include "state/economy.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/general_growth.h"
#include "state/general_training.h"
#include "state/GlobelValue.h"
#include "state/hub_events.h"
#include "state/legion.h"
#include "state/lucky_draws.h"
#include "state/mail.h"
#include "state/multi_battle_room.h"
#include "state/nation.h"
#include "state/overlay.h"
#include "state/plunder.h"
#include "state/profile.h"
#include "state/recharge.h"
#include "state/recruiting.h"
#include "state/sea_trade.h"
#include "state/towers_prison.h"
#include "state/towers_rider.h"
#include "state/war_fight.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

struct MessageHandlers : ServerTest {};

TEST_F(MessageHandlers, ThePlayerIsListedFirstAndOnlyOnceInHisLegion) {
    // The first number is the player and the second the count of ids. 5, 7, 6, 7 becomes 7, 5, 6:
    // he goes to the front and is dropped from the rest. In the next message he is not among the
    // ids and is added.
    arrives("send(S_2_C_LOAD_ALL_CROPS_MEMBER_ID, u64(7), u32(4), u64(5), u64(7), u64(6), u64(7))");
    EXPECT_EQ(G::cropsMemberIds.memberIds, (std::vector<uint64_t>{7, 5, 6}));
    arrives("send(S_2_C_LOAD_ALL_CROPS_MEMBER_ID, u64(8), u32(1), u64(5))");
    EXPECT_EQ(G::cropsMemberIds.memberIds, (std::vector<uint64_t>{8, 5}));
    EXPECT_TRUE(G::isLoadCropsMemberIds);
}

TEST_F(MessageHandlers, TheStatusOfOneEventDoesNotChangeAnother) {
    G::activityUpLevelStatusInfo = {};
    G::activityIsCanGet = false;
    // The first number is the status and the second the event: 12 sets activityIsCanGet, 10 sets
    // activityUpLevelStatusInfo and 53 sets g_activityOrderConsume.
    arrives("send(S_2_C_ACTIVITY_STATUS_INFO, u32(5), u8(12))");
    EXPECT_TRUE(G::activityIsCanGet);
    EXPECT_EQ(G::activityUpLevelStatusInfo.value, 0u);
    arrives(
        "send(S_2_C_ACTIVITY_STATUS_INFO, u32(5), u8(10)) "
        "send(S_2_C_ACTIVITY_STATUS_INFO, u32(6), u8(53))");
    EXPECT_EQ(G::activityUpLevelStatusInfo.value, 5u);
    EXPECT_EQ(G::g_activityOrderConsume.status, 6u);
}

TEST_F(MessageHandlers, AfterAnOnlineRewardTheGameRequestsTheNextOne) {
    // Kind 0 still asks for another reward at 58 and stops at 59, kind 1 asks at 19 and stops at
    // 20, and kind 2 does not ask.
    const struct {
        int kind, value;
        bool asks;
    } cases[] = {{0, 58, true}, {0, 59, false}, {1, 19, true}, {1, 20, false}, {2, 1, false}};
    stage.server(
        "on(C_2_S_ONLINE_REWARD_INDEX, function() end) "
        "on(C_2_S_ONLINE_REWARD_BETA_INDEX, function() end)");
    // Both start at 7, so the end of the test shows which one is cleared: offlineReward is, and
    // loginReward is not.
    G::offlineReward.rewardId = G::loginReward.rewardId = 7;
    for (const auto& [kind, value, asks] : cases) {
        stage.sent.clear();
        arrives("send(S_2_C_ONLINE_REWARD_OK, u32(" + std::to_string(kind) + "), u32(" + std::to_string(value) + "))");
        EXPECT_EQ(stage.sent.size(), size_t(asks)) << kind << " " << value;
        if (!asks) continue;
        EXPECT_EQ(stage.hasSent<Protocol::Packet_C2S_OnlineRewardBetaIndex>(), kind == 0);
    }
    EXPECT_EQ(G::offlineReward.rewardId, 0u);
    EXPECT_EQ(G::loginReward.rewardId, 7u);
}

TEST_F(MessageHandlers, APageOfTheAreaMapIsRequestedOnlyOncePerLogin) {
    G::currWorldId = 2;
    G::areaPage = 3;
    stage.server("on(C_2_S_AREA_PARTLOAD, function() send(S_2_C_AREA_PARTINFO, u8(2), u32(3), u8(0)) end)");
    arrives("send(S_2_C_AREA_MAXSEQNO, u8(2), u32(9))");
    EXPECT_EQ(stage.sent.size(), 1u);
    stage.frame();
    EXPECT_EQ(G::areaPartInfo.page, 3u);
    arrives("send(S_2_C_AREA_PARTINFO, u8(2), u32(4), u8(0))");
    // By now page 4 has replaced page 3 in areaPartInfo. The next message must bring back page 3
    // from what the game has kept, without a request, and set this flag as if the page had just
    // arrived.
    G::s2c_msg[S_2_C_AREA_PARTINFO] = false;
    arrives("send(S_2_C_AREA_MAXSEQNO, u8(2), u32(9))");
    EXPECT_EQ(stage.sent.size(), 1u);
    EXPECT_EQ(G::areaPartInfo.page, 3u);
    EXPECT_TRUE(G::s2c_msg[S_2_C_AREA_PARTINFO]);
    Until::reached(EachLogin);  // after another login, the page must be loaded again
    arrives("send(S_2_C_AREA_MAXSEQNO, u8(2), u32(9))");
    EXPECT_EQ(stage.sent.size(), 2u);
    G::currWorldId = 0;
    G::areaPage = 1;
}

// The server sends these messages only when something changes. It may have changed while the player was offline.
TEST_F(MessageHandlers, FarmsRewardsAndTheDesertedLordOfTheLastSessionAreForgottenAtTheNextLogin) {
    arrives(
        "send(S_2_C_UPDATE_RES_NUMS, u8(5), u8(4)) send(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_WEEK_REWARD, u32(900)) "
        "send(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATE, u8(1), text(60, '')) "
        "send(S_2_C_GlOBAL_COMPENSATION_INFO, u32(now() + 99))");
    G::s_worldCityBetrayalMaster.leftLord = 2;
    const auto remembered = [] {
        return std::array{G::updateResNums.farms != 0, G::s_crossServerPlunderWarSendWeekReward.reward != 0,
                          G::s_crossServerPlunderWarState.isOpen != 0, G::s_globalCompensationInfo.until != 0,
                          G::s_worldCityBetrayalMaster.leftLord != 0};
    };
    // Without this check the last one would also pass if the messages had set nothing.
    EXPECT_EQ(remembered(), (std::array{true, true, true, true, true}));
    Until::reached(EachLogin);
    EXPECT_EQ(remembered(), (std::array<bool, 5>{}));
}

TEST_F(MessageHandlers, AnotherRoleDoesNotInheritThePassedCampaignsOfThePreviousOne) {
    // The values here differ from those that AnotherRole is to restore. isSeeReport starts as
    // false because its restored value is true.
    G::s_autoOpenBoxTimes = G::s_autoRiderTimes = 9;
    G::s_isAutoEnterCityBattle = G::isPassCampagin[3] = true;
    G::generalReinforcedSoliderInfo[1] = {2};
    G::isSeeReport = false;
    Until::reached(AnotherRole);
    EXPECT_TRUE(G::isSeeReport);
    EXPECT_EQ(G::s_autoOpenBoxTimes, 0);
    EXPECT_EQ(G::s_autoRiderTimes, 0);
    EXPECT_FALSE(G::s_isAutoEnterCityBattle);
    EXPECT_TRUE(G::isPassCampagin.empty());
    EXPECT_TRUE(G::generalReinforcedSoliderInfo.empty());
}

TEST_F(MessageHandlers, DataThatTheServerDoesNotSendAgainSurvivesAReconnection) {
    constexpr int noRole = 0, oneRole = 1;
    // EachLogin is reached before the account, the server and the roles of the new login are
    // known, so the decision whether the data is kept must wait for the login result.
    const auto logIn = [&](const char* account, const char* server, int roles) {
        Until::reached(EachLogin);
        MyThread::username = account;
        MyThread::SERVER_ID = server;
        arrives("on(C_2_S_LOAD_CHAR_INFO, function() end) send(S_2_C_LOGIN_RESULT, u8(0), u8(" + std::to_string(roles) +
                "), chars(38))");
    };
    // Each value is true while its data is kept. activityIsCanGet is negated because the test sets
    // it to false, and forgetting it turns it back to true.
    const auto left = [&] {
        return std::array{G::s_monthCardInfo.endTime1 != 0,
                          bool(G::s2c_msg[S_2_C_MEDAL_GET]),
                          G::s_changeMasterHead != 0,
                          G::s_isPirate,
                          G::seaAggressionState.state != 0,
                          G::s_activityRedEnvelopeInfo.endTime != 0,
                          G::s_demoteState != 0,
                          G::s_isAutoRider,
                          G::isHasNewMail,
                          !G::activityIsCanGet,
                          G::isHasCostNotice[CostNotice::AppointingCoolDown]};
    };
    // The data survives only if the account and the server are the same and the account has a
    // role. Each of the other cases changes one of these three.
    const struct {
        const char *account, *server;
        int roles;
        bool isTheSame;
    } cases[] = {{"liu", "1", oneRole, true},
                 {"cao", "1", oneRole, false},
                 {"liu", "2", oneRole, false},
                 {"liu", "1", noRole, false}};
    for (const auto& [account, server, roles, isTheSame] : cases) {
        // Each round begins as liu on server 1, because the round before may have ended with
        // another login.
        logIn("liu", "1", oneRole);
        arrives(
            "send(S_2_C_MONTH_CARD_INFO, u32(0), u32(0), u32(now() + 600), u32(0)) send(S_2_C_MEDAL_GET, u32(4)) "
            "send(S_2_C_MASTER_SEND_IMG, u16(7), u16(7))"
            "send(S_2_C_SEA_AGGRESSION_STATE, u8(1)) send(S_2_C_KING_CUP_STATE, u8(1)) "
            "send(S_2_C_ACTIVITY_INFO, u32(50), u64(0), u64(now() + 600), text(1998, '{}'))"
            "send(S_2_C_NEW_MAIL, u64(5), u8(0))");
        G::s_demoteState = G::upLevel = G::s_isAutoRider = G::isHasCostNotice[CostNotice::AppointingCoolDown] = true;
        G::activityIsCanGet = false;
        logIn(account, server, roles);
        const auto kept = left();
        for (size_t i = 0; i < kept.size(); ++i)
            EXPECT_EQ(kept[i], isTheSame) << account << server << roles << ": " << i;
        // The king's cup and upLevel are reset even for the same account: the message has set the
        // cup to state 1, and 3 is expected.
        EXPECT_EQ(G::kingCupStatus, 3);
        EXPECT_FALSE(G::upLevel);
        EXPECT_EQ(G::s2c_msg[S_2_C_LOGIN_RESULT], roles == noRole);
    }
}

TEST_F(MessageHandlers, AFestivalIsOpenInState0AndClosedInState1) {
    // The game turns the server's state round, so 0 gives isOpen 1, but it passes on a number such
    // as 7. c1745.png begins like c174.png and still gets the same frames as an empty name, so the
    // whole name must match.
    const struct {
        int state, isOpen;
        const char *image, *frames;
    } cases[] = {{0, 1, "c174.png", "f158,f157"}, {1, 0, "c1745.png", "f147,f146"}, {7, 7, "", "f147,f146"}};
    for (const auto& [state, isOpen, image, frames] : cases) {
        arrives("send(S_2_C_FESTIVAL_ACTIVITY_STATE, u32(0), u32(0), u8(" + std::to_string(state) +
                "), text(30, 'New year'), text(99, '" + image + "'))");
        EXPECT_EQ(G::festivalActivityState.isOpen, isOpen);
        EXPECT_EQ(G::festivalActivityState.images.str(), frames);
    }
}

TEST_F(MessageHandlers, TheBonusesOfAFestivalApplyUntilItEnds) {
    arrives(
        "send(S_2_C_LOAD_FESTIVAL_INFO, text(99, 'F'), text(99, ''), u32(0), u32(0), u32(0), u16(10), f64(1.5), "
        "f64(0):rep(3), f64(1.5),"
        " f64(0):rep(3), f64(1.5), f64(0.125))");
    // The ten numbers of the message are the kinds 0 to 9. Kind 0 turns 1.5 into 100 * (1 + 1.5) =
    // 250, kind 8 into 100 * (1 - 1.5) = -50, and kind 9 turns 0.125 into 87.5, rounded to 88. A
    // percentage of 0 goes with false, so such a kind has no bonus.
    const std::map<int32_t, int32_t> percents{{0, 250}, {1, 0}, {4, 199}, {8, -50}, {9, 88}};
    for (const auto& [kind, percent] : percents)
        EXPECT_EQ(G::s_acitivityFestivalAdd[kind], std::pair(percent != 0, percent)) << kind;
    EXPECT_EQ(G::s_getFestivalAddValue(0, 100), 250);
    // the festival is over
    arrives("on(C_2_S_LOAD_FESTIVAL_INFO, function() end) send(S_2_C_FESTIVAL_STAT, u8(1), text(99, 'F'))");
    EXPECT_EQ(G::s_getFestivalAddValue(0, 100), 100);
}

TEST_F(MessageHandlers, ExchangingMeritForPrestigeStartsACoolDown) {
    const auto& timer = G::charTimeInfo[Protocol::Packet_S2C_CharTimeInfo::Timer(11)];
    arrives("send(S_2_C_GESTE_TO_PRESTIGE, u32(7), u32(600))");
    EXPECT_EQ(timer.value, 600u);
    EXPECT_TRUE(G::s2c_msg[S_2_C_GESTE_TO_PRESTIGE]);
    // This message counts the cool-downs differently: its 15 clears the timer 11.
    arrives("send(S_2_C_DELETE_CD_TIME, u8(0), u8(15), u8(0))");
    EXPECT_EQ(timer.value, 0u);
}

TEST_F(MessageHandlers, ProducingAgainAtOnceInTheWorkshopCostsAtMost50Gold) {
    arrives("send(S_2_C_LOAD_WORKSHOP, u8(3), u32(80), u8(0), u8(0))");
    // The server's price of 80 is cut to 50 before the discount. The expected value comes from the
    // same discount function, so the test does not depend on the current rate.
    EXPECT_EQ(G::workShopInfo.forcedPrice, uint32_t(G::s_getDiscountedValue(Discount::Production, 50)));
}

TEST_F(MessageHandlers, APlayerWhoJoinsABattleRoomTwiceIsListedOnce) {
    G::accinfo.roleName = "Zhao";
    // Action 0 lets a player in, 1 takes him out and 2 changes his counters, which are the last
    // two numbers.
    const auto changes = [](int action, int side, const std::string& name) {
        return "send(S_2_C_MUTIL_BATTLER_PLAYER_CHANGE, u8(0), u8(" + std::to_string(action) + "), u8(" +
               std::to_string(side) + "), text(36, '" + name + "'), u8(4), u8(5))";
    };
    // The same players may arrive twice. The second time must not add anybody.
    for (int times = 0; times < 2; ++times) {
        // Guan is twice in this message and fills two entries. Zhao joins them, Mei goes to the
        // defense, and Qiu on side 3 is in neither list, which gives 3 and 1.
        arrives(
            "send(S_2_C_MUTIL_BATTLER_PVP_ATTACKER_DATA, u8(0), u8(1), u8(2), (text(36, 'Guan') .. u8(1) .. "
            "u8(2)):rep(2))");
        arrives(changes(0, 1, "Zhao") + changes(0, 2, "Mei") + changes(0, 3, "Qiu"));
    }
    ASSERT_EQ(G::attackTeams.size(), 3u);
    EXPECT_EQ(G::defenseTeams.size(), 1u);
    // Zhao is the player's own name, so his counters must reach mutiBattleInfo too.
    EXPECT_EQ(G::mutiBattleInfo.ownCounters[1], 5);
    arrives(changes(2, 1, "Guan"));
    EXPECT_EQ(G::attackTeams.front().counters[0], 4);
    // Both entries with the name Guan are removed, so 3 entries become 1.
    arrives(changes(1, 1, "Guan"));
    EXPECT_EQ(G::attackTeams.size(), 1u);
}

TEST_F(MessageHandlers, ATeamInTheTowerIsListedOnceEvenIfItsMembersChange) {
    const auto standing = [](int members) {
        return "send(S_2_C_KNIGHT_TOWER_TEAM_INFO, u32(1), text(30, 'S1'), text(36, 'Wu'), u64(7), u32(0):rep(3), "
               "u8(0), u32(" +
               std::to_string(members) + "), u32(0), u8(0), text(30, ''))";
    };
    // The two messages differ only in the number of members. The second must update the entry of
    // the first.
    for (const int members : {1, 2}) arrives(standing(members));
    ASSERT_EQ(G::knightTowerTeamVec.size(), 1u);
    EXPECT_EQ(G::knightTowerTeamVec[0].memberCount, 2);
}

TEST_F(MessageHandlers, APlayerWhoReconnectsInTheTowerIsListedOnce) {
    G::knightCurPrisonVec.clear();
    const std::string zhao = "text(36, 'Zhao'), text(30, 'S1')";
    // Name and server together identify a player. Zhao of S1 reconnects twice and is listed once,
    // while Zhao of S2 is another player and stays when the first one leaves.
    arrives("send(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE, " + zhao +
            ") send(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE, " + zhao +
            ") send(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT_NOTICE, text(36, 'Zhao'), text(30, 'S2'))");
    EXPECT_EQ(G::knightCurPrisonVec.size(), 2u);
    arrives("send(S_2_C_KNIGHT_TOWER_PLAYER_LEAVE_BATTLE, " + zhao + ")");
    ASSERT_EQ(G::knightCurPrisonVec.size(), 1u);
    EXPECT_EQ(G::knightCurPrisonVec[0].serverId.str(), "S2");
}

// In the war for the world, the player looks at city 3, which has the resource point 5. Lord 9 owns this city.
struct CityAtWar : MessageHandlers {
    CityAtWar() {
        // Two globals describe the same city, and both need its id and its lord, because a message
        // can change both of them.
        G::s_worldCityEnter = {.cityId = 3, .lordId = 9};
        // point() reads the first element, so the list must have one before the next line.
        G::s_worldCityEnter.points.resize(1);
        point().pointId = 5;
        G::s_worldCityInfo.cityId = 3;
        G::s_worldCityInfo.ownerLord = 9;
    }
    static Protocol::WorldCityResInfo& point() { return G::s_worldCityEnter.points[0]; }
};

TEST_F(CityAtWar, AResourcePointGetsItsNewHolder) {
    arrives("send(S_2_C_WORLD_CITY_UPDATE_RES, u32(9), u16(5), u32(60), u32(0), text(36, 'Zhao'), text(30, 'S1'))");
    EXPECT_EQ(point().holderName.str(), "Zhao");
}

TEST_F(CityAtWar, AResourcePointIsGuardedForTheTimeThatTheServerNames) {
    arrives("send(S_2_C_WORLD_CITY_RES_GUARD_TIME, u32(9), u32(3), u32(5), u32(90), chars(70))");
    EXPECT_EQ(point().guard.left(), 90);
}

TEST_F(CityAtWar, TheNumberOfAnotherLordsBasesIsIgnored) {
    // Both messages are about city 3, but the second names lord 8. Its 13 must not replace the 12
    // of lord 9.
    arrives(
        "send(S_2_C_WORLD_CITY_COMMON_BASE_NUM_NOTIFY, u32(9), u32(3), u32(12)) "
        "send(S_2_C_WORLD_CITY_COMMON_BASE_NUM_NOTIFY, u32(8), u32(3), u32(13))");
    EXPECT_EQ(G::s_worldCityEnter.baseCount, 12u);
    EXPECT_EQ(G::s_worldCityInfo.baseCount, 12u);
}

TEST_F(MessageHandlers, WhenTheWarForTheWorldBeginsTheGameRequestsItsRewards) {
    stage.server("on(C_2_S_WORLD_CITY_REWARD_REQUEST, function() end)");
    arrives("send(S_2_C_WORLD_CITY_IS_START, u32(60))");
    EXPECT_EQ(stage.timesSent<Protocol::Packet_C2S_WorldCityRewardRquest>(), 1);
}

TEST_F(MessageHandlers, ARewardOfAnUnknownKindOfWarIsIgnored) {
    // A kind of -1 marks a reward that has not arrived, so the last check can tell which ones were
    // left alone.
    G::s_worldCityLHReward = G::s_worldCityTYReward = G::s_worldCitySLReward = {};
    const auto rewards = [](int kind) {
        return "send(S_2_C_WORLD_CITY_REWARD_INDEX, u32(" + std::to_string(kind) + "), u32(4), u32(0), u32(0)) ";
    };
    arrives(rewards(1) + rewards(3));  // there are the kinds 0 to 2
    EXPECT_EQ(G::s_worldCityTYReward.rank, 4u);
    for (const auto& other : {G::s_worldCityLHReward, G::s_worldCitySLReward}) EXPECT_EQ(other.kind, -1);
}

TEST_F(MessageHandlers, TheGameRequestsToReenterARunningCityBattle) {
    stage.server("on(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER, function() end)");
    // The state without a request comes first, as the sent requests are not cleared between the
    // cases.
    for (const auto& [state, requests] : {std::pair(1, 0), {0, 1}}) {  // 0 means that the player is in a battle
        arrives("send(S_2_C_CITY_DEFENSE_BATTLE_STATUS, u8(" + std::to_string(state) + "), chars(12))");
        EXPECT_EQ(stage.timesSent<Protocol::Packet_C2S_CityDefenseBattleReEnter>(), requests) << state;
    }
}

TEST_F(MessageHandlers, InACityBattleThePlayerAndBothAlliancesHaveTheirOwnCredit) {
    arrives(
        "send(S_2_C_CITY_DEFENSE_BATTLE_CREDIT_COIN_UPDATED, u32(70), u32(80), u16(0)) "
        "send(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED, u8(1), u32(5)) "
        "send(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED, u8(2), u32(6))");
    EXPECT_EQ(G::s_cityBattleField.credit, 70u);
    EXPECT_EQ(G::s_cityBattleField.coins, 80u);
    // The messages call the alliances 1 and 2, and their credit is stored at the indexes 0 and 1.
    EXPECT_EQ(G::s_cityBattleField.allianceCredit, (std::array<uint32_t, 2>{5, 6}));
}

TEST_F(MessageHandlers, APirateAttackIsAnnouncedInTheChat) {
    // State 1 starts the attack, 3 leaves it running and 2 ends it. The 500 and the 2 of the
    // second message are shown as 500 autumn.
    arrives("send(S_2_C_SEA_AGGRESSION_STATE, u8(1)) send(S_2_C_KING_LARGESS, u32(500), u8(2))");
    EXPECT_TRUE(G::s_isPirate);
    EXPECT_EQ(G::chatMsgs.front().content.text.str(), "Pirates are off the coast!");
    EXPECT_EQ(G::chatMsgs.back().content.text.str(), "500 autumn: the king's largess");
    arrives("send(S_2_C_SEA_AGGRESSION_STATE, u8(3))");
    EXPECT_TRUE(G::s_isPirate);
    arrives("send(S_2_C_SEA_AGGRESSION_STATE, u8(2))");
    EXPECT_FALSE(G::s_isPirate);
}

TEST_F(MessageHandlers, TheServerCanSetAllResourcesOfThePlayerAtOnce) {
    // The old prestige must be saved before the message overwrites it: afterwards prePrestige is 7
    // and prestige is 4.
    G::charInfo.prestige = 7;
    arrives(
        "send(S_2_C_UPDATE_BENEFIT, u32(1), u32(2), u32(3), u32(4), u32(5), u32(6), u32(7), u32(8), u32(9), u32(10), "
        "u32(11), "
        "u32(12))");
    const auto& player = G::charInfo;
    EXPECT_EQ((std::array{player.silver, player.gold, player.merit, player.prestige, player.orders, player.food,
                          player.soldiers, player.towerOrders, player.souls, player.feats, player.investment}),
              (std::array{1u, 2u, 3u, 4u, 5u, 6u, 7u, 8u, 9u, 10u, 11u}));
    EXPECT_EQ(G::prePrestige, 7);
}

TEST_F(MessageHandlers, ARefusedPurchaseOfMilitaryOrdersIsNotCounted) {
    G::charInfo.ordersBought = 2;
    // The refused purchase comes first and leaves 2, and the next one raises this to 3.
    for (const auto& [result, bought] : {std::pair(1, 2), {0, 3}}) {  // the result 0 means success
        arrives("send(S_2_C_BUY_MILITYORDER_RES, u8(" + std::to_string(result) + "), u32(0))");
        EXPECT_EQ(G::charInfo.ordersBought, uint32_t(bought)) << result;
    }
}

TEST_F(MessageHandlers, PrestigeChangesTheBonusOnTheFightForceOnlyAtANewRank) {
    const auto rateAt = [this](int prestige) {
        arrives("send(S_2_C_UPDATE_BENEFIT, u32(0):rep(3), u32(" + std::to_string(prestige) + "), u32(0):rep(8))");
        return float(G::rankPowerAtriInfo.bonusRate);
    };
    G::charInfo.prestige = 1000;
    G::rankPowerAtriInfo.bonusRate = 0.3;  // must stay until the rank changes
    // 1000 and 1001 belong to the same rank, so the rate is not looked up again. 5000 is another
    // rank, and its own rate of 0.05 replaces the 0.3.
    EXPECT_FLOAT_EQ(rateAt(1001), 0.3f);
    EXPECT_FLOAT_EQ(rateAt(5000), 0.05f);
}

TEST_F(MessageHandlers, AVipLevelAboveTheLastAnnouncedOneIsAnnounced) {
    G::charInfo.vipLevel = 5;
    // The number before the semicolon is the last announced level. The player's 5 is above 3 and
    // is announced, but later his 3 is not above 3.
    arrives("send(S_2_C_PROMPT_INFO, counted('3;more'))");
    EXPECT_EQ(G::s_lastVipLvl, 3);
    EXPECT_TRUE(G::s_isShowVipUPLvl);
    G::charInfo.vipLevel = 3;
    arrives("send(S_2_C_PROMPT_INFO, counted('3'))");
    EXPECT_FALSE(G::s_isShowVipUPLvl);
}

TEST_F(MessageHandlers, ABuildingReachesTheNextLevelOnlyIfTheServerAgrees) {
    const auto rises = [](int type, int level, int result) {
        return "send(S_2_C_CITY_LVLUP, u8(0), u16(" + std::to_string(level) + "), u16(0), u32(" + std::to_string(type) +
               "), u8(" + std::to_string(result) + "))";
    };
    arrives("send(S_2_C_CITY_INFOS, u16(0), u8(1), u32(0), u16(0), u16(10))");
    // Cleared so that the refused message would be noticed if it set the flag.
    G::s2c_msg[S_2_C_CITY_LVLUP] = false;
    arrives(rises(0, 11, 1));
    EXPECT_EQ(G::mainLevel(), 10);
    EXPECT_FALSE(G::s2c_msg[S_2_C_CITY_LVLUP]);
    // The messages for the types 77 and 5 come after the one for the main building and must leave
    // its level at 11.
    arrives(rises(0, 11, 0) + rises(77, 4, 0) + rises(5, 4, 0));
    EXPECT_EQ(G::mainLevel(), 11);
    EXPECT_EQ(G::buildingLevel(Building::Treasury), 11);  // the treasury rises with the main building
    EXPECT_TRUE(G::s2c_msg[S_2_C_CITY_LVLUP]);
}

TEST_F(MessageHandlers, ARefusedPurchaseOfBuildersDoesNotChangeTheirNumber) {
    // The result comes first. The refusal is stored in buyBuildTeamRes, but its 9 does not replace
    // the 4 builders.
    arrives("send(S_2_C_BUY_BUILD_LIST_RES, u8(0), u8(4)) send(S_2_C_BUY_BUILD_LIST_RES, u8(1), u8(9))");
    EXPECT_EQ(G::buildTime.count, 4);
    EXPECT_EQ(G::buyBuildTeamRes, 1);
}

TEST_F(MessageHandlers, MovingToAnotherCityStartsACoolDown) {
    using Timers = Protocol::Packet_S2C_CharTimeInfo;
    // Each message brings the length of its own cool-down, 60 for the move and 90 for the
    // investment.
    arrives(
        "send(S_2_C_MOVEIN_RES, u8(1), u32(3), u32(4), u8(0), u32(60)) "
        "send(S_2_C_INVEST_RES, u32(0), u32(90), chars(88))");
    EXPECT_EQ(G::charTimeInfo[Timers::CityMove].left(), 60);
    EXPECT_EQ(G::charTimeInfo[Timers::Investment].left(), 90);
    EXPECT_EQ(G::moveInRes.page, 4u);
}

TEST_F(MessageHandlers, NewlyOpenedCampaignsAreListedOnlyOnce) {
    G::charInfo.campaigns.clear();
    arrives("send(S_2_C_ADD_NEW_INSTANCE, u8(2), u32(3), u32(4))");
    EXPECT_EQ(G::charInfo.campaigns, (std::vector<uint16_t>{3, 4}));
    G::charInfo.campaigns = {1, 3};  // the player's record has already arrived, with these campaigns
    // 3 is already in the list, so only 4 is added.
    arrives("send(S_2_C_ADD_NEW_INSTANCE, u8(2), u32(3), u32(4))");
    EXPECT_EQ(G::charInfo.campaigns, (std::vector<uint16_t>{1, 3, 4}));
}

TEST_F(MessageHandlers, InACityBattleSoldiersCanBeDraftedOnlyInTheCampOrAtIntactGates) {
    G::accinfo.roleName = "Zhao";
    G::localServerId.serverName = "s1";
    // Two players called Zhao are in the battle. The one of s1 is the player, so the game has to
    // compare the server as well as the name. The one of s2 stays at 0, 2 on side 2.
    const auto standsOn = [&](int x, int y, int side) {
        const std::string tile = "u8(" + std::to_string(x) + "), u8(" + std::to_string(y) + ")";
        arrives(
            "send(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, u8(0), u32(77), u8(2), u64(5), text(36, 'Zhao'), u8(0), u8(2), "
            "text(48, 's2'), u8(2), u8(1), "
            "u64(6), text(36, 'Zhao'), " +
            tile + ", text(48, 's1'), u8(" + std::to_string(side) + "), u8(1))");
        return CityBattleMenuLayer::isCanZB();
    };
    // The gates 1 and 7 are intact.
    arrives(
        "send(S_2_C_CITY_DEFENSE_BATTLE_FIELD, u32(0), u32(0), u8(0), u8(0), u32(9), u32(9), u32(0), u32(0), u8(2), "
        "u8(1), u32(5), u8(7), u32(5), "
        "u8(0), u8(0), u32(60))");
    // The camps depend on the side: 1, 8 works for side 1 but not for side 2, which can draft at
    // 26, 7. The tile 5, 7 belongs to gate 1 and must be tried last, because the messages below
    // start from there.
    EXPECT_TRUE(standsOn(1, 8, 1));
    EXPECT_FALSE(standsOn(1, 8, 2));
    EXPECT_TRUE(standsOn(26, 7, 2));
    EXPECT_FALSE(standsOn(4, 1, 1));
    EXPECT_FALSE(standsOn(17, 7, 1));
    EXPECT_TRUE(standsOn(5, 7, 1));
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED, u32(1), u32(0), u64(5), text(48, 's2'))");  // gate 1 falls
    EXPECT_FALSE(CityBattleMenuLayer::isCanZB());
    // Player 6 is the Zhao of s1. He moves to 0, 5, where he can draft although gate 1 has fallen.
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, u64(6), text(48, 's1'), u32(0), u32(5))");
    EXPECT_TRUE(CityBattleMenuLayer::isCanZB());
}

TEST_F(MessageHandlers, TheFallOfAnotherLordIsAnnouncedInTheChat) {
    G::s_worldCityPlayerInfo.lordId = 3;
    G::s_worldCityBetrayalMaster.leftLord = 2;
    // The first number is the lord who wins and the second the one who falls: 3 is Dong and 2 is
    // Xi. The player serves lord 3, so it is another lord who falls here.
    arrives("send(S_2_C_WORLD_CITY_MASTER_LOST, u32(3), u32(2))");
    EXPECT_EQ(G::chatMsg.content.text,
              "<font color='#FFFF00'>Xi</font> has fallen to "
              "<font color='#FFFF00'>Dong</font>");
    EXPECT_EQ(G::chatMsg.channel, 10);
    EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_WorldCityRewardRquest>());
    EXPECT_EQ(G::s_worldCityBetrayalMaster.leftLord, 2u);

    stage.sent.clear();
    G::chatMsgs.clear();
    // Now the player's own lord falls, and the game neither announces it nor asks for rewards. The
    // lists were cleared above so that the first message cannot disturb these checks.
    arrives("send(S_2_C_WORLD_CITY_MASTER_LOST, u32(2), u32(3))");
    EXPECT_TRUE(G::chatMsgs.empty());
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_WorldCityRewardRquest>());
    EXPECT_EQ(G::s_worldCityBetrayalMaster.leftLord, 0u);  // the player may return to the lord whom he left

    // With 0 as the winner there is no lord to name, and nothing is announced.
    arrives("send(S_2_C_WORLD_CITY_OVER, u32(0), u32(0), u32(0), u32(40))");
    EXPECT_TRUE(G::chatMsgs.empty());
    arrives("send(S_2_C_WORLD_CITY_OVER, u32(3), u32(0), u32(0), u32(40))");
    EXPECT_EQ(G::chatMsg.content.text, "<font color='#FFFF00'>Dong</font> has won the war for the world");
    EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_WorldCityRewardRquest>());
}

TEST_F(MessageHandlers, TheKingsGiftIsAnnouncedInTheChat) {
    G::kingLargess.amount = 5;
    // The message has the order silver, gold, food and merit, while the text begins with gold. The
    // amount of the king's gift must be cleared as well.
    arrives("send(S_2_C_LARGESS_BENIFIT, u32(10), u32(20), u32(30), u32(40))");
    EXPECT_EQ(G::kingLargess.amount, 0u);
    EXPECT_EQ(G::chatMsgs.back().content.text.str(), "You received Gold*20,Silver*10,Food*30,Merit*40");
}

TEST_F(MessageHandlers, ThePlayersLevelIsAnnouncedOnlyWhenItRises) {
    // The cases follow one another. The first 5 is no news, and neither is the same level again or
    // a fall from 6 to 4, but the experience is stored in each case.
    const struct {
        int level;
        bool isNews;
    } cases[] = {{5, false}, {5, false}, {6, true}, {4, false}};
    for (const auto& [level, isNews] : cases) {
        G::s_isNeedShowTip = false;
        arrives("send(S_2_C_MASTER_LOAD_EXP, u16(" + std::to_string(level) + "), u32(77))");
        EXPECT_EQ(G::s_isNeedShowTip, isNews) << level;
        EXPECT_EQ(G::s_loadMasterExp.experience, 77u);
    }
}

TEST_F(MessageHandlers, AGeneralForHireIsIgnoredIfTheGamesTablesLackHim) {
    G::s2c_msg[S_2_C_ADD_GENARAL_CRUITED] = false;
    arrives("send(S_2_C_ADD_GENARAL_CRUITED, u32(999999))");
    EXPECT_FALSE(G::s2c_msg[S_2_C_ADD_GENARAL_CRUITED]);
    arrives("send(S_2_C_ADD_GENARAL_CRUITED, u32(1))");
    EXPECT_TRUE(G::s2c_msg[S_2_C_ADD_GENARAL_CRUITED]);
    EXPECT_EQ(G::addres.generalId, 1u);
}

TEST_F(MessageHandlers, ALuckyWheelNamesTheRewardItStopsAt) {
    G::spinRewardTextVector.clear();
    const auto reward = [](const char* name, int count) {
        Reward one;
        one.name = name, one.count = count;
        return one;
    };
    // Slot 1 of the first wheel is Food, because the slots count from 0. The other wheel gives the
    // extra Jade before its own Gold, which is why Jade comes second in the expected text.
    G::saveReword = {reward("Silver", 100), reward("Food", 5)};
    G::s_sevenSpinReward = {{reward("Gold", 7)}};
    G::s_getRewardExt = {reward("Jade", 2)};
    arrives(
        "send(S_2_C_ACTIVITY_ROTARY_DRAW, u32(0), u32(1)) "
        "send(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, u32(0), u32(0), u32(0))");
    std::string won;
    for (const Reward& one : G::spinRewardTextVector) won += one.caption() + ";";
    EXPECT_EQ(won, "Food*5;Jade*2;Gold*7;");
    // The server names slots that the wheels don't have. The game must ignore these slots, and only add the extra
    // reward.
    arrives(
        "send(S_2_C_ACTIVITY_ROTARY_DRAW, u32(0), u32(4000000000)) "
        "send(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, u32(0), u32(9), u32(0))");
    // There were 3 rewards, and only the extra Jade is added. 4000000000 would be negative as a
    // signed 32-bit number, so comparing it that way with the size would let it through.
    EXPECT_EQ(G::spinRewardTextVector.size(), 4u);
}

TEST_F(MessageHandlers, ABattleBetweenServersOffersOnlyTheSkillsInTheServersReply) {
    arrives(
        "send(S_2_C_CROSS_SERVER_BATTLE_ATTEND_RESPONSE, u8(0), u8(3), u8(1), u8(2), u32(4), u32(50), u32(0), u8(0), "
        "u8(0), u8(0), u8(3), u8(1), u8(5), "
        "u8(9))");
    // Skill n is at index n - 1. The reply names 3 skills, 1, 5 and 9, and 9 is ignored because
    // there are five places.
    EXPECT_EQ(G::cs_curSkills, (std::vector<bool>{true, false, false, false, true}));
    EXPECT_EQ(G::s_csSelfCountryCredit, 50);
    EXPECT_EQ(G::s_csAttendResponse.mapId, 3);
}

}  // namespace
