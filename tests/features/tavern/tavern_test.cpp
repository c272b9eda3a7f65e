
#include "state/tavern.h"

#include "config/lookups/entries.h"
#include "engine/Clock.h"
#include "features/tavern/CCTarvernDialog.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "net/messages/tavern.h"
#include "net/Until.h"
#include "state/Activity.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/GameConfig.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

constexpr uint32_t XunBai = 9, DianHu = 10;  // generals who have been reincarnated once and three times
constexpr int32_t GuanLie = 2;
// The first teaches one point of leadership, the second two points of strength.
constexpr int32_t LeadershipTeacher = 4, StrengthTeacher = 5;

struct TavernTest : PlayerTest {
    static constexpr CCPoint SpendPoint{400, 50};  // in the dialog in which the player raises a general's attributes
    static constexpr CCPoint Pupil{400, 290};      // one of the generals who can learn
    static constexpr const char* LanternMakerIsThere = "player.tavern.table = 4";
    // Returns a script that gives the player only these points for the attributes of his generals.
    static std::string hasPoints(int leadership, int strength) {
        return "local soldiers, leadership, strength, intellect = 7, 27, 28, 29 player.tavern.pool = { [soldiers] = 0, "
               "[intellect] = 0, [leadership] = " +
               to_str(leadership) + ", [strength] = " + to_str(strength) + " }";
    }

    void enter(const std::string& before = "") { open("CCTarvernDialog", before); }
    const SGeneralInfo& general(uint32_t id) const { return G::generalMap.at(id); }
};

TEST_F(TavernTest, TheInnkeeperPromises100SilverForEachLevelOfThePlayer) {
    G::buildings[0]->level = 40;
    enter();
    expect({"The dragon inn", "85/100", "6"});
    tap("Innkeeper");
    expect({"Have you heard of the red steed?", "Silver+4000"});
    tap("OK");
    EXPECT_FALSE(stage.shows("Innkeeper"));
    expect({"5"});
    tap("Shen Zhou");
    expect({"My sword is yours. Send for me."});
    EXPECT_EQ(stage.lastSent<Packet_C2S_TavernTalkWithNpc>().guest.kind, TavernNpcInfo::General);
}

TEST_F(TavernTest, AfterTheFreeTalksEachTalkCostsGold) {
    enter("player.tavern.talks = 6");
    tap("Innkeeper");
    expect({"This talk costs "});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, 4795u);
    tap("OK");
    G::charInfo.gold = 9;
    tap("Shen Zhou");
    tap("OK");
    expect({"You do not have enough gold", "Shen Zhou"});
}

TEST_F(TavernTest, ATeacherTrainsOnlyOneGeneral) {
    enter();
    tap("Sergeant");
    expect({"Leadership+1"});
    tap("OK");
    expect({"Who is to learn?", "Dian Hu", "Xun Bai"});
    EXPECT_FALSE(stage.shows("Cai Ying"));  // she has not been reincarnated, so she can't learn
    stage.tap(Pupil);
    tap("OK");
    tap("OK");
    EXPECT_EQ(general(DianHu).addLeader + general(XunBai).addLeader, 1);
    stage.run(1);
    EXPECT_FALSE(stage.shows("Who is to learn?"));
    EXPECT_FALSE(stage.shows("Sergeant"));
    expect({"5"});
    EXPECT_EQ(GlobelValue::charInfo.tavernCount, 1);
}

// A second finger rests on another general, and lifts while the question is open.
TEST_F(TavernTest, ATeacherTrainsTheGeneralInTheQuestionEvenIfAnotherIsSelectedBehindIt) {
    enter();
    tap("Sergeant");
    tap("OK");
    tap("Dian Hu");
    const CCPoint other = stage.placeOf("Xun Bai");
    stage.touchDown(other, 1);
    tap("OK");
    stage.touchUp(other, 1);
    tap("OK");
    EXPECT_EQ(std::pair(int(general(DianHu).addLeader), int(general(XunBai).addLeader)), std::pair(1, 0));
}

TEST_F(TavernTest, ATeacherStaysUntilHeHasTaughtAGeneral) {
    enter();
    tap("Sergeant");
    tap("OK");
    expect({"Who is to learn?"});
    tap(CloseDialog);  // closes the list without a choice
    tap("Leave");
    enter();
    for (const char* button : {"Sergeant", "OK", "OK", "OK"}) tap(button);
    EXPECT_EQ(general(DianHu).addLeader + general(XunBai).addLeader, 1);
    stage.run(1);
    tap("Leave");
    enter();
    EXPECT_FALSE(stage.shows("Sergeant"));
}

TEST_F(TavernTest, ATeacherLeavesAfterHisLessonEvenIfAnotherGuestIsTapped) {
    enter();
    tap("Sergeant");
    tap("OK");
    stage.tap(Pupil);
    tap("OK");
    stage.tap("OK");
    stage.frame();
    tap("Innkeeper");
    EXPECT_EQ(general(DianHu).addLeader + general(XunBai).addLeader, 1);
    stage.run(1);
    EXPECT_FALSE(stage.shows("Sergeant"));
    expect({"Shen Zhou"});
}

TEST_F(TavernTest, DuringAFeastAGuestBringsPresents) {
    stage.frame();  // waits for the details of the feast, which the game has requested at the login
    enter(LanternMakerIsThere);
    tap("Lantern maker");
    const std::string glaive = CCDataTools::getItemInfo(2).text("name");
    expect({(glaive + "*1  Leadership+2  Silver*500  ").c_str(), "5"});
    tap("OK");
    expect({"Leadership +2", "Dian Hu"});
    tap("OK");
    tap("OK");
    EXPECT_EQ(general(DianHu).addLeader, 2);
    expect({"5"});
}

TEST_F(TavernTest, AfterTheFeastAGuestGivesTheShownAmountOfSilver) {
    stage.server("local feast = Activity.TavernFeast player.events[feast][3] = 0 sendEvent(feast)");
    enter(LanternMakerIsThere);
    const uint32_t silver = G::charInfo.silver;
    tap("Lantern maker");
    const uint32_t brought = G::charInfo.silver - silver;
    EXPECT_GT(brought, 0u);
    expect({("Silver+" + std::to_string(brought)).c_str()});
}

TEST_F(TavernTest, MovingOnToAnotherTavernBringsTheImmortalGuestCloser) {
    enter("player.tavern.searches = 2");
    tap("Move on");
    expect({"Do you want to go on to the tavern of another city? It is free today."});
    tap("OK");
    expect({"A special guest sits here.\nDo you want to go on without a talk?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_lookForOtherCity>());
    tap("OK");
    expect({"The river inn", "Smith", "90/100", "The immortal comes closer: +5"});
    tap("Immortal");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TavernRequestImmortal>());
    tap("Move on");
    expect({"The way to another tavern costs "});
    tap("Cancel");
    tap("Drinks");
    tap("OK");
    tap("OK");
    expect({"100/100", "Recruiter"});
    tap("Immortal");
    expect({"5/100"});
    EXPECT_FALSE(stage.shows("Recruiter"));
}

TEST_F(TavernTest, TheThirdFreeRoundOfDrinksIsNotMarkedAsFree) {
    enter();
    G::buildings[0]->level = 290;
    G::s_tavernFreeExpireTime = {.searchesUsed = 6, .drinksUsed = 1};
    stage.run(1.1f);
    expect({"free"});
    G::s_tavernFreeExpireTime.drinksUsed = 2;
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("free"));
    tap("Drinks");
    expect({"Do you want to buy a round for new guests? It is free today."});
}

TEST_F(TavernTest, FreeActionsAreMarkedAsFreeEvenIfYesterdaysWereUsedUp) {
    // as if yesterday's searches and drinks were still counted
    G::s_tavernFreeExpireTime = {.searchesUsed = 6, .drinksUsed = 3};
    enter();
    stage.run(1.1f);
    expect({"free"});
}

TEST_F(TavernTest, HoldingTheOkButtonSpendsSeveralAttributePoints) {
    enter();
    tap("Soldiers 250");
    expect({"Soldiers +100", "Dian Hu"});
    const CCPoint attribute{393, 405};  // a tap switches to another attribute
    stage.touchDown(SpendPoint);
    stage.run(2);  // more points are spent while the finger holds the button
    stage.touchUp(SpendPoint);
    EXPECT_EQ(general(DianHu).addSoldiers, 200);
    EXPECT_EQ(G::s_mapGeneralAttAdd.at(TavernSoldiers), 50);
    stage.tap(attribute);
    while (!stage.shows("Leadership +1")) {
        stage.tap(attribute);
        stage.frame();
    }
    stage.tap(SpendPoint);
    stage.run(0.2f);
    EXPECT_EQ(general(DianHu).addLeader, 1);
    EXPECT_EQ(G::s_mapGeneralAttAdd.at(TavernLeader), 2);
    stage.tap(CloseDialog);
    stage.frame();
    expect({"Soldiers 50", "Leadership 2"});
}

TEST_F(TavernTest, AutomaticTalksNeedVipLevel8) {
    enter("player.vip = 7 sendCharacter()");
    tap("By itself");
    expect({"Only from VIP level 8 on does the tavern run by itself."});
    G::charInfo.vipLevel = 8;
    tap("By itself");
    EXPECT_TRUE(stage.shows("Choose"));
}

TEST_F(TavernTest, TheSettingsOfAutomaticTalksAreRememberedAfterTheNextLogin) {
    enter("player.vip = 8 sendCharacter()");
    tap("By itself");
    stage.tap({230, 237});  // selects the first teacher
    stage.frame();
    EXPECT_FALSE(stage.shows("Who is to learn?"));
    stage.tap({230, 267});  // selects all teachers
    tap("Choose");
    tap("Dian Hu");
    tap("Guan Lie");
    stage.tap({690, 340});  // Dian Hu, the first of the chosen generals
    tap("Remove");
    tap("OK");
    expect({"1.Guan Lie"});

    const CCPoint bottom{250, 120}, top{250, 400};  // scrolls down to the number of talks
    stage.touchDown(bottom);
    stage.touchMove(top);
    stage.touchUp(top);
    stage.run(2);
    tap("Confirm");
    expect({"Say how many talks there are to be."});
    tap("OK");
    for (const char* talks : {"1000", "0000000012"}) {
        const CCPoint numberOfTalks{400, 250};
        stage.tap(numberOfTalks);
        stage.type(talks);
        tap("Confirm");
        EXPECT_EQ(stage.shows("A number from 1 to 999, please."), talks == std::string("1000"));
        tap("OK");
    }
    const AutoTavernConfig& settings = G::s_autoTavernConfigInfo;
    EXPECT_EQ(settings.nNpc, (std::vector{3, 4, 5, 6, 7}));  // all teachers
    EXPECT_EQ(settings.gList, std::vector{GuanLie});
    // Guan Lie has not been reincarnated, so he can't learn.
    expect({"None of the chosen generals can learn more: Leadership", "By itself"});
    EXPECT_EQ(settings.count, 0);
    Until::reached(AnotherRole);
    EXPECT_TRUE(settings.gList.empty());
    stage.server("received(player.link, u32(C_2_S_LOAD_CHAR_INFO))");
    stage.settle();
    EXPECT_EQ(settings.gList, std::vector{GuanLie});
}

TEST_F(TavernTest, AutomaticTalksShowWhyTheyStop) {
    // `count` is the number of talks, `gList` has the generals who learn, and `nNpc` the teachers.
    const AutoTavernConfig learn{.count = 3, .gList = {XunBai, DianHu}, .nNpc = {LeadershipTeacher, StrengthTeacher}},
        talk{.isGeneral = 1, .count = 2, .gList = {DianHu}}, drink{.isDrink = 1, .count = 1, .gList = {DianHu}},
        onlyXunBai{.count = 9, .gList = {XunBai}, .nNpc = {StrengthTeacher}};
    const struct {
        const AutoTavernConfig& settings;
        uint32_t gold;
        const char* end;
        int leader, strength;
    } cases[] = {
        {learn, 500, "All talks are over.", 2, 2},
        {talk, 500, "All talks are over.", 0, 0},
        {drink, 40, "You do not have enough gold", 0, 0},
        {onlyXunBai, 500, "None of the chosen generals can learn more: Strength", 0, 2},
    };
    for (const auto& [settings, gold, end, leader, strength] : cases) {
        stage.server(
            "player.tavern.table, player.tavern.talks, player.tavern.guests = 1, 0, nil for _, one in "
            "pairs(player.generals) do one.leaderLearnt, one.strengthLearnt = 0, 0 end player.gold = " +
            std::to_string(gold) + " sendCharacter() received(player.link, u32(C_2_S_ALLGENERAL_INFO))");
        stage.settle();
        auto* tavern = addToScene(make<CCTarvernDialog>());
        stage.settle();
        G::s_autoTavernConfigInfo = settings;
        tavern->autoTalkWithNPCExt();
        if (G::s_autoTavernConfigInfo.count) tavern->menuCloseCallback();  // is refused during the automatic talks
        for (int i = 0; i < 300 && G::s_autoTavernConfigInfo.count; ++i) stage.run(0.1f);
        stage.run(1);
        expect({end});
        EXPECT_EQ(general(XunBai).addLeader + general(DianHu).addLeader, leader) << end;
        EXPECT_EQ(general(XunBai).addStrength + general(DianHu).addStrength, strength) << end;
        tavern->menuCloseCallback();
        stage.run(4);
        EXPECT_FALSE(stage.shows("Drinks"));
    }
}

TEST_F(TavernTest, TheSmallTavernPanelLetsThePlayerCallTheNextGuest) {
    open("TavernTalk");
    expect({"Shen Zhou", "Free talks: 6"});
    tap("Talk");
    expect({"My sword is yours. Send for me.", "Free talks: 5"});
    tap("OK");
    tap("Next guest");
    expect({"[Shen Zhou]"});
    tap("OK");
    expect({"The next guest costs "});
    tap("OK");
    EXPECT_FALSE(stage.shows("Shen Zhou"));
    tap("Talk");
    expect({"Wait for the next guest."});
    stage.run(1.5f);
    expect({"Smith"});
}

struct SecondGuest : TavernTest {
    // Talks to the first guest, and calls the next one.
    SecondGuest() {
        open("TavernTalk");
        for (const char* button : {"Talk", "OK", "Next guest", "OK", "OK"}) tap(button);
        stage.run(1.5f);
        expect({"Smith"});
    }
};

TEST_F(SecondGuest, TheNextGuestCanBeCalledAgainIfTheServerDoesNotReply) {
    // If the player can't pay for the next guest, the server doesn't answer.
    stage.server("purse, player.gold = player.gold, 0");
    tap("Next guest");
    expect({"The next guest costs "});
    tap("OK");
    stage.run(Timeout);
    stage.server("player.gold = purse");
    tap("Next guest");
    expect({"The next guest costs "});
}

TEST_F(SecondGuest, AutomaticTalksEndWhenTheChosenNumberIsReached) {
    G::charInfo.gold = 25;
    tap("By itself");
    tap("Most");
    expect({"20", "2"});  // 20 gold for two guests
    tap("OK");
    EXPECT_TRUE(G::g_autoTalking);
    stage.run(5);
    expect({"Send for me, and we ride together.", "Singer", "By itself"});
    EXPECT_FALSE(G::g_autoTalking);
}

TEST_F(TavernTest, AnAttributePointIsSpentEvenIfTheDialogClosesBeforeTheReply) {
    enter(hasPoints(9, 0));
    tap("Leadership 9");
    stage.tap(SpendPoint);
    stage.tap("Xun Bai");
    tap(SpendPoint);
    EXPECT_EQ(general(DianHu).addLeader + general(XunBai).addLeader, 2);
    expect({"86(+1)", "82(+1)"});
    stage.tap(SpendPoint);
    stage.tap(CloseDialog);
    stage.settle();
    expect({"Leadership 6"});
}

TEST_F(TavernTest, ADoubleTapOnTheLastPointOfAnAttributeSpendsNoOtherPoint) {
    enter(hasPoints(1, 3));
    tap("Leadership 1");
    stage.tap(SpendPoint);
    stage.run(0.2f);
    tap(SpendPoint);
    EXPECT_EQ(G::s_mapGeneralAttAdd, (std::map<int32_t, int32_t>{{TavernStrength, 3}}));
    stage.run(0.3f);
    tap(SpendPoint);
    EXPECT_EQ(G::s_mapGeneralAttAdd[TavernStrength], 2);
}

TEST_F(TavernTest, NoTalkStartsWithAGuestWhoIsAboutToLeave) {
    enter("player.tavern.progress = 100");  // the immortal can be called. Then the other guests leave
    stage.tap("Immortal");
    stage.tap("Innkeeper");
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TavernTalkWithNpc>());
}

TEST_F(TavernTest, IfTwoGuestsAreAlikeTheOneWhoTalkedLeaves) {
    enter("local innkeeper = { 1, 1 } player.tavern.guests = { innkeeper, innkeeper }");
    const CCPoint second{200, 360};
    tap(second);
    tap("OK");
    expect({"Innkeeper"});
    stage.sent.clear();
    tap(second);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TavernTalkWithNpc>());
}

TEST_F(TavernTest, ThePlayerCannotMoveOnToAnotherTavernBeforeTheGuestsLoad) {
    stage.moveServer(2);
    dontAskAgain(CostNotice::GuestSearch);
    G::s_tavernFreeExpireTime = {.searchesUsed = 3};
    stage.server("player.tavern.searches = 3");
    auto* tavern = addToScene(make<CCTarvernDialog>());
    stage.run(0.1f);
    stage.tap("Move on");
    G::s_autoTavernConfigInfo = {.isGeneral = 1, .count = 1, .gList = {DianHu}};
    tavern->autoTalkWithNPCExt();
    stage.settle();
    stage.run(1);
    stage.settle();
    expect({"My sword is yours. Send for me."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_lookForOtherCity>());
}

TEST_F(TavernTest, ThePlayerIsAskedAgainIfAVisitToAnotherTavernIsNoLongerFree) {
    const Packet_S2C_TavernFreeExpireTime noFreeVisitLeft{.searchesUsed = 3};
    const Packet_S2C_TavernLookForOtherCity otherTavern{
        .progress = 90, .cityId = 2, .guests = {{.kind = TavernNpcInfo::Townsman, .id = 2}}};
    enter("player.tavern.searches = 2 " +
          on(C_2_S_TAVERN_LOOK_FOR_OTHER_CITY, "after(1, function() " +
                                                   sends(S_2_C_TAVERN_FREE_EXPIRE_TIME, noFreeVisitLeft) + " end) " +
                                                   sends(S_2_C_TAVERN_LOOK_FOR_OTHER_CITY, otherTavern)));
    tap("Move on");
    tap("OK");
    stage.tap("OK");
    while (!stage.shows("The river inn")) stage.frame();
    stage.run(0.4f);
    stage.tap("Move on");
    stage.settle();
    stage.run(1);
    stage.sent.clear();
    dontAskAgain(CostNotice::GuestSearch);  // he has agreed to a free visit, so this must not matter
    tap("OK");
    EXPECT_TRUE(G::isHasCostNotice[CostNotice::GuestSearch]);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_lookForOtherCity>());
    expect({"The way to another tavern costs "});
}

TEST_F(TavernTest, TheOpenTavernShowsNewAttributePoints) {
    enter();
    arrives("grant(FirstTavernPoint, 2)");
    expect({"Leadership 5"});
}

TEST_F(TavernTest, AFeastThatBeginsWhileTheTavernIsOpenBringsPresents) {
    enter(LanternMakerIsThere);
    G::g_tavernActivityState = false;
    G::s_travelActivityInfo.endTime = 1;  // the last feast ended long ago
    stage.moveServer(1.2);
    const uint32_t tomorrow = uint32_t(Clock::now() + 86400);
    stage.server(sends(S_2_C_ACTIVITY_DAY,
                       Packet_S2C_ActivityDay{
                           .type = Activity::TavernFeast, .name = "Tavern feast", .status = 1, .endTime = tomorrow}));
    stage.settle();
    stage.run(1.1f);
    expect({"Guests in a feast dress bring presents."});
    tap("Lantern maker");
    expect({"OK"});
    tap("OK");
    expect({"Leadership +2"});
}

}  // namespace
