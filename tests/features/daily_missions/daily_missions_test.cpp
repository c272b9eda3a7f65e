#include "net/messages/daily_missions.h"

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/daily_missions/CCDailyMissionIcon.h"
#include "features/daily_missions/CCDailyMissionIconView.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/ancient_battle.h"
#include "net/messages/ancient_city.h"
#include "net/messages/city.h"
#include "net/messages/city_battle.h"
#include "net/messages/city_battle_league.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/city_battle.h"
#include "state/GlobelValue.h"
#include "state/world_boss.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

constexpr char ChallengeCupIcon[] = "d1019.png", CityDefenceIcon[] = "d1017.png", WorldBossIcon[] = "d1048.png",
               AncientCityIcon[] = "d1018.png", LeagueIcon[] = "d1058.png", AncientBattleIcon[] = "d1020.png",
               SuperCampaignIcon[] = "d1022.png";

// Says whether an ancient battle runs, and when it ends.
std::string sendsAncientBattle(int32_t isReady, int64_t end) {
    return sends(S_2_C_CROSS_INSTANCE_INFO, Packet_S2C_CrossInstanceInfo{.isReady = isReady, .endTime = int32_t(end)});
}

struct DailyMissions : VeteranTest {
    void openAt(int level, const std::string& before = "") {
        if (CCDailyMissionIcon::pThis) CCDailyMissionIcon::pThis->Close();
        stage.run(0.1f);
        G::buildings[0]->level = uint16_t(level);
        open("CCDailyMissionIcon", before);
        stage.run(0.2f);
    }
    bool isOpen() const { return stage.shows("CCDailyMissionIcon"); }
    static bool isLocked(const char* icon) {
        return !static_cast<CCMenuItem*>(Screen::find(icon).node->getParent())->isEnabled();
    }
    // Makes the game believe that the server's clock shows this hour of the day.
    static void setHour(int hour) {
        const time_t now = Arrived::now();
        G::s_serverTimeDeltaT = (hour - localtime(&now)->tm_hour) * 3600;
    }
};

TEST_F(DailyMissions, IconsAreLockedBelowTheirRequiredLevel) {
    const std::pair<const char*, int> icons[] = {{ChallengeCupIcon, 60}, {CityDefenceIcon, 81},
                                                 {WorldBossIcon, 125},   {AncientCityIcon, 140},
                                                 {LeagueIcon, 150},      {AncientBattleIcon, 150}};
    for (const auto& [icon, level] : icons) {
        const std::string caption = to_str(level) + "+ to enter";
        openAt(level - 1);
        EXPECT_TRUE(isLocked(icon) && stage.shows(caption)) << icon;
        openAt(level);
        EXPECT_FALSE(isLocked(icon) || stage.shows(caption)) << icon;
    }
}

TEST_F(DailyMissions, TheLastColumnOfIconsAppearsAfterScrolling) {
    for (const int level : {169, 170}) {  // the super campaign opens at level 170
        openAt(level);
        stage.tap({760, 310});  // on the icon, but outside the visible part of the list
        EXPECT_TRUE(isOpen());
        stage.touchDown({600, 225});
        for (float x = 590; x >= 390; x -= 10) stage.touchMove({x, 225}), stage.frame();
        stage.touchUp({390, 225});
        stage.run(2);
        tap(SuperCampaignIcon);
        EXPECT_EQ(isOpen(), level < 170);
    }
}

TEST_F(DailyMissions, RunningBattlesShowACountdown) {
    openAt(150, sendsAncientBattle(1, Clock::now() + 90000));
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    G::s_cityBattleField.end.start(3661);
    stage.run(0.2f);
    const auto showsTime = [&](const char* first, const char* later) {
        return stage.shows(first) || stage.shows(later);
    };
    EXPECT_TRUE(showsTime("01:01:01", "01:01:00"));
    EXPECT_TRUE(showsTime("25:00:00", "24:59:59"));
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::Open;
    arrives(sendsAncientBattle(1, Clock::now() - 1));
    stage.run(0.2f);
    EXPECT_FALSE(showsTime("01:01:01", "01:01:00") || showsTime("25:00:00", "24:59:59"));
}

TEST_F(DailyMissions, TheWorldBossIsStillClosedAtSixInTheMorning) {
    openAt(125);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerWorldBossLoad>());
    setHour(6);
    tap(WorldBossIcon);
    EXPECT_TRUE(isOpen() && stage.shows("The boss can be fought from 8:00 until midnight"));
    setHour(9);
    tap(WorldBossIcon);
    EXPECT_FALSE(isOpen());
}

TEST_F(DailyMissions, StayOpenBehindTheScreensThatTheyOpen) {
    openAt(150);
    tap(LeagueIcon);
    stage.run(0.2f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_TournamentLoad>() && isOpen() && stage.shows("NewCityBattle"));
    EXPECT_FALSE(G::s2c_msg[S_2_C_TOURNAMENT_LOAD]);
    CCDirector::shared().replaceScene(make<CCScene>());
    openAt(150);
    stage.sent.clear();
    tap(AncientCityIcon);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AncientCityEnter>() && isOpen());
}

TEST_F(DailyMissions, AnAncientBattleCanBeEnteredOnlyWhileItRuns) {
    const struct {
        int32_t isReady;
        int64_t end;
        bool runs;
    } cases[] = {
        {0, Clock::now() + 60, false}, {2, -1, false}, {1, Clock::now() - 60, false}, {1, Clock::now() + 60, true}};
    for (const auto& [isReady, end, runs] : cases) {
        CCDirector::shared().replaceScene(make<CCScene>());
        const Packet_S2C_CrossInstancePlayerInfo battle{.endTime = int32_t(Clock::now() + 60)};
        openAt(150, on(C_2_S_CROSS_INSTANCE_ENTER, sends(S_2_C_CROSS_INSTANCE_PLAYER_INFO, battle)) +
                        sendsAncientBattle(isReady, end));
        tap(AncientBattleIcon);
        EXPECT_TRUE(stage.shows("CCAncientBattleDialog") || (!runs && stage.shows("CCEnterAncientBattleDialog")))
            << isReady;
        EXPECT_NE(isOpen(), runs) << isReady;
    }
}

TEST_F(DailyMissions, TheCountdownOfAnAncientBattleDisappearsIfItEndsEarly) {
    openAt(150, sendsAncientBattle(1, Clock::now() + 90000));
    arrives(sendsAncientBattle(0, -1));
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("25:00:00") || stage.shows("24:59:59"));
}

TEST_F(DailyMissions, IfTwoIconsAreTappedOnlyTheLastActivityOpens) {
    openAt(150);
    stage.moveServer(1);
    stage.tap(AncientCityIcon);
    stage.run(0.4f);
    stage.tap(LeagueIcon);
    stage.run(4);
    EXPECT_TRUE(stage.shows("NewCityBattle") && !stage.shows("CCAncientCityDialog"));
}

TEST_F(DailyMissions, ALateReplyDoesNotCloseTheScreenOpenedAfterwards) {
    openAt(150);
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    stage.moveServer(34);
    stage.tap(CityDefenceIcon);
    stage.run(Timeout);
    stage.tap(LeagueIcon);
    stage.run(10);
    EXPECT_TRUE(stage.shows("NewCityBattle"));
}

TEST_F(DailyMissions, TheInvitationToFightTheBossIsNotShownDuringTheBossBattle) {
    setHour(12);
    G::s_crossServerWorldBossNeedShowTip = false;
    CCDirector::shared().replaceScene(make<CCMainCtiyScene>());
    stage.run(2);
    G::s_crossServerWorldBossNeedShowTip = true;
    open("CCDailyMissionIcon");
    tap(WorldBossIcon);
    CCDirector::shared().pushScene(make<CCScene>());  // as if the player watched the replay of his attack
    stage.run(1);
    CCDirector::shared().popScene();
    stage.run(1);
    EXPECT_TRUE(stage.shows("WorldBossBattle") && !stage.shows("A giant threatens all servers. Fight it?"));
}

TEST_F(DailyMissions, ARefusedEntryToAnAncientBattleOpensTheWaitingRoom) {
    openAt(150, on(C_2_S_CROSS_INSTANCE_ENTER, "send(S_2_C_CROSS_INSTANCE_ENTER_ERROR)") +
                    sendsAncientBattle(1, Clock::now() + 60));
    tap(AncientBattleIcon);
    EXPECT_TRUE(isOpen() && stage.shows("CCEnterAncientBattleDialog"));
}

TEST_F(DailyMissions, ATapOnTheIconOfARunningCityDefenceAsksTheServerToReenterIt) {
    openAt(81, "unanswered(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER)");
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    stage.sent.clear();
    tap(CityDefenceIcon);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleReEnter>() && isOpen());
}

TEST_F(DailyMissions, ClosesWhenThePlayerTapsTheChallengeCup) {
    G::s_crossServerWorldBossNeedShowTip = false;
    auto* city = make<CCMainCtiyScene>();
    CCDirector::shared().replaceScene(city);
    static_cast<CCGamePublicWidget*>(city->getChildByTag(CCGamePublicWidget::Tag))->enterDailyMission();
    stage.run(0.5f);
    EXPECT_EQ(CCDailyMissionIcon::pThis->getParent(), city);
    tap(ChallengeCupIcon);
    EXPECT_FALSE(isOpen());
}

}  // namespace
