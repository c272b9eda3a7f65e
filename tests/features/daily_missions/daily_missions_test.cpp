#include "net/messages/daily_missions.h"

#include <cmath>

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/daily_missions/CCDailyMissionIcon.h"
#include "features/daily_missions/CCDailyMissionIconView.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/ancient_battle.h"
#include "net/messages/ancient_city.h"
#include "net/messages/city.h"
#include "net/messages/city_battle.h"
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
constexpr char LeagueScreen[] = "NewCityBattle";

// Tells whether the player's team takes part in an ancient battle, and when this battle ends.
constexpr int32_t NotReady = 0, Ready = 1;
std::string sendsAncientBattle(int32_t isReady, int64_t end) {
    return sends(S_2_C_CROSS_INSTANCE_INFO, Packet_S2C_CrossInstanceInfo{.isReady = isReady, .endTime = int32_t(end)});
}

// The dialog has an icon for each daily activity. At level 150, all of them are open, except the super campaign, which
// opens at level 170.
struct DailyMissions : VeteranTest {
    // Opens the dialog. `before` is a script that runs on the server first.
    void openAtLevel(int level, const std::string& before = "") {
        if (CCDailyMissionIcon::pThis) CCDailyMissionIcon::pThis->Close();
        stage.run(0.1f);
        G::buildings[0]->level = uint16_t(level);
        open("CCDailyMissionIcon", before);
        stage.run(0.2f);
    }
    // Opens the dialog at a level that unlocks all activities except the super campaign.
    void openUnlocked(const std::string& before = "") { openAtLevel(150, before); }
    // True if the dialog is open, also behind the screen of an activity.
    bool isOpen() const { return stage.shows("CCDailyMissionIcon"); }
    static bool isLocked(const char* icon) {
        return !static_cast<CCMenuItem*>(Screen::find(icon).node->getParent())->isEnabled();
    }
    void scrollToTheLastIcon() {
        stage.touchDown({600, 225});
        for (float x = 590; x >= 390; x -= 10) stage.touchMove({x, 225}), stage.frame();
        stage.touchUp({390, 225});
        stage.run(2);
    }
    // True if the countdown below this icon shows this time, or the second after it.
    bool countsDownFrom(const char* icon, const char* time, const char* oneSecondLater) const {
        const char* shown = stage.shows(time) ? time : oneSecondLater;
        return stage.shows(shown) && std::abs(stage.placeOf(shown).x - stage.placeOf(icon).x) < 1;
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
        openAtLevel(level - 1);
        EXPECT_TRUE(isLocked(icon) && stage.shows(caption)) << icon;
        openAtLevel(level);
        EXPECT_FALSE(isLocked(icon) || stage.shows(caption)) << icon;
    }
}

TEST_F(DailyMissions, TheLastIconCanBeTappedOnlyAfterScrolling) {
    openAtLevel(170);
    stage.tap({760, 310});  // on the icon, but outside the visible part of the list
    EXPECT_TRUE(isOpen());
    scrollToTheLastIcon();
    tap(SuperCampaignIcon);
    EXPECT_FALSE(isOpen());  // the super campaign has replaced the dialog
}

TEST_F(DailyMissions, TheSuperCampaignIsLockedBelowLevel170) {
    openAtLevel(169);
    scrollToTheLastIcon();
    tap(SuperCampaignIcon);
    EXPECT_TRUE(isOpen());  // the super campaign would replace the dialog
}

TEST_F(DailyMissions, TheCityDefenceShowsACountdownWhileItRuns) {
    openUnlocked();
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    G::s_cityBattleField.end.start(3600 + 60 + 1);
    stage.run(0.2f);
    EXPECT_TRUE(countsDownFrom(CityDefenceIcon, "01:01:01", "01:01:00"));
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::Open;  // but no battle is running
    stage.run(0.2f);
    EXPECT_FALSE(countsDownFrom(CityDefenceIcon, "01:01:01", "01:01:00"));
}

TEST_F(DailyMissions, AnAncientBattleShowsACountdownUntilItEnds) {
    openUnlocked();
    const int64_t ended = Clock::now() - 1, noBattle = -1;
    for (const int64_t end : {ended, noBattle}) {
        arrives(sendsAncientBattle(Ready, Clock::now() + 25 * 3600));
        stage.run(0.2f);
        EXPECT_TRUE(countsDownFrom(AncientBattleIcon, "25:00:00", "24:59:59"));
        arrives(sendsAncientBattle(NotReady, end));
        stage.run(0.2f);
        EXPECT_FALSE(countsDownFrom(AncientBattleIcon, "25:00:00", "24:59:59")) << end;
    }
}

TEST_F(DailyMissions, TheWorldBossIsStillClosedAtSixInTheMorning) {
    openUnlocked();
    setHour(6);
    tap(WorldBossIcon);
    expect({"The boss can be fought from 8:00 until midnight"});
    EXPECT_TRUE(isOpen());
    setHour(9);
    tap(WorldBossIcon);
    EXPECT_FALSE(isOpen());  // the boss has replaced the dialog
}

TEST_F(DailyMissions, TheDialogRequestsTheStateOfTheWorldBoss) {
    openUnlocked();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerWorldBossLoad>());
}

TEST_F(DailyMissions, TheDialogStaysOpenBehindTheLeagueAndTheAncientCity) {
    const std::pair<const char*, const char*> cases[] = {{LeagueIcon, LeagueScreen},
                                                         {AncientCityIcon, "CCAncientCityDialog"}};
    for (const auto& [icon, screen] : cases) {
        closeScreens();
        openUnlocked();
        tap(icon);
        stage.run(0.2f);
        expect({screen});
        EXPECT_TRUE(isOpen()) << screen;
    }
}

TEST_F(DailyMissions, ARunningAncientBattleOpensAtOnce) {
    openUnlocked(sendsAncientBattle(Ready, Clock::now() + 60));
    tap(AncientBattleIcon);
    expect({"CCAncientBattleDialog"});
    EXPECT_FALSE(isOpen());  // the battle has replaced the dialog
}

TEST_F(DailyMissions, WithoutARunningAncientBattleTheWaitingRoomOpens) {
    const std::string notReady = sendsAncientBattle(NotReady, Clock::now() + 60),
                      hasEnded = sendsAncientBattle(Ready, Clock::now() - 60);
    for (const std::string& battle : {notReady, hasEnded}) {
        closeScreens();
        openUnlocked(battle);
        tap(AncientBattleIcon);
        expect({"CCEnterAncientBattleDialog"});
        EXPECT_TRUE(isOpen());  // behind the waiting room
        EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceEnter>());
    }
}

// The waiting room opens first, and then lets the player in. So the dialog stays open behind it.
TEST_F(DailyMissions, AnAncientBattleWithoutAnEndIsEnteredThroughTheWaitingRoom) {
    constexpr int64_t noEnd = -1;
    openUnlocked(sendsAncientBattle(Ready, noEnd));
    tap(AncientBattleIcon);
    expect({"CCAncientBattleDialog"});
    EXPECT_TRUE(isOpen());
}

TEST_F(DailyMissions, IfTwoIconsAreTappedOnlyTheLastActivityOpens) {
    openUnlocked();
    stage.moveServer(1);
    stage.tap(AncientCityIcon);
    stage.run(0.4f);
    stage.tap(LeagueIcon);
    stage.run(4);
    expect({LeagueScreen});
    EXPECT_FALSE(stage.shows("CCAncientCityDialog"));
}

TEST_F(DailyMissions, ALateReplyDoesNotCloseTheScreenOpenedAfterwards) {
    openUnlocked();
    // While the city defence runs, a tap on its icon asks the server to re-enter it.
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    stage.moveServer(Timeout + 3);  // longer than the game waits for a reply
    stage.tap(CityDefenceIcon);
    stage.run(Timeout);
    stage.tap(LeagueIcon);
    stage.run(10);  // The reply about the city defence arrives.
    expect({LeagueScreen});
}

TEST_F(DailyMissions, TheInvitationToFightTheBossIsNotShownDuringTheBossBattle) {
    G::s_crossServerWorldBossNeedShowTip = false;  // The city doesn't invite the player yet.
    CCDirector::shared().replaceScene(make<CCMainCtiyScene>());
    stage.run(2);
    G::s_crossServerWorldBossNeedShowTip = true;  // The next time that the city appears, it invites him.
    open("CCDailyMissionIcon");
    tap(WorldBossIcon);
    CCDirector::shared().pushScene(make<CCScene>());  // The player watches the replay of his attack.
    stage.run(1);
    CCDirector::shared().popScene();
    stage.run(1);
    expect({"WorldBossBattle"});
    EXPECT_FALSE(stage.shows("A giant threatens all servers. Fight it?"));
}

TEST_F(DailyMissions, ARefusedEntryToAnAncientBattleOpensTheWaitingRoom) {
    openUnlocked(on(C_2_S_CROSS_INSTANCE_ENTER, "send(S_2_C_CROSS_INSTANCE_ENTER_ERROR)") +
                 sendsAncientBattle(Ready, Clock::now() + 60));
    tap(AncientBattleIcon);
    expect({"CCEnterAncientBattleDialog"});
    EXPECT_TRUE(isOpen());  // behind the waiting room
}

TEST_F(DailyMissions, ATapOnTheIconOfARunningCityDefenceAsksTheServerToReenterIt) {
    openUnlocked("unanswered(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER)");
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    tap(CityDefenceIcon);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleReEnter>());
    EXPECT_TRUE(isOpen());  // while the game waits for the reply
}

TEST_F(DailyMissions, TheDialogClosesWhenThePlayerOpensTheChallengeCup) {
    openUnlocked();
    tap(ChallengeCupIcon);
    expect({"CCChallengeCupDialog"});
    EXPECT_FALSE(isOpen());
}

// When the player leaves the lobby of the city defence, the game opens the city, and then the dialog in it.
TEST_F(DailyMissions, TheDialogAppearsInTheCityAfterTheCityDefence) {
    auto* city = make<CCMainCtiyScene>();
    CCDirector::shared().replaceScene(city);
    static_cast<CCGamePublicWidget*>(city->getChildByTag(CCGamePublicWidget::Tag))->enterDailyMission();
    stage.run(0.5f);
    EXPECT_EQ(CCDailyMissionIcon::pThis->getParent(), city);
}

}  // namespace
