/*
 * Plays through visits to the tavern by tapping labels or fixed points, then checks the texts on
 * the stage, the packets sent and the game's global state. Each test opens the dialog through
 * enter(), whose optional script sets up the player beforehand, so a test can start with used-up
 * talks or a higher VIP level.
 */
#include "net/messages/tavern.h"

#include "app/GameConfig.h"
#include "app/GlobelValue.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
using G = GlobelValue;

constexpr uint32_t XunBai = 9, DianHu = 10;  // reincarnated once and three times

struct Tavern : PlayerTest {
    void enter(const std::string& before = "") { open("CCTarvernDialog", before); }
    const SGeneralInfo& general(uint32_t id) const { return *G::generalMap.at(id); }
};

TEST_F(Tavern, TalksBringWhatTheGuestHas) {
    G::buildings[0]->level = 40;
    enter();
    expect({"The dragon inn", "85/100", "6"});
    tap("Innkeeper");
    expect({"Have you heard of the red steed?", "Silver+4000"});
    tap("OK");
    EXPECT_FALSE(stage.shows("Innkeeper"));
    expect({"5"});
    tap("Xun Bai");
    expect({"Ask me again when you hold a city."});
    EXPECT_EQ(stage.lastSent<Packet_C2S_TavernTalkWithNpc>().guest.kind, TavernNpcInfo::General);
}

TEST_F(Tavern, TalksCostGoldAfterTheFreeOnes) {
    // The first test goes from 6 to 5 with one talk, so 6 counted talks use up the free ones.
    enter("player.tavern.talks = 6");
    tap("Innkeeper");
    expect({"This talk costs"});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, 4795u);
    tap("OK");
    // Too little for another talk. The refusal must also leave the guest in place.
    G::charInfo.gold = 9;
    tap("Xun Bai");
    tap("OK");
    expect({"You do not have enough gold", "Xun Bai"});
}

TEST_F(Tavern, ATeachersLessonIsForOneGeneral) {
    enter();
    tap("Drill sergeant");
    expect({"Leadership+1"});
    tap("OK");
    expect({"Who is to learn?", "Dian Hu", "Xun Bai"});
    EXPECT_FALSE(stage.shows("Cai Ying"));  // in her first life
    stage.tap({400, 290});
    tap("OK");
    tap("OK");
    // The sum is checked because the tap picks one of the two by position, and either may be the
    // one who learns.
    EXPECT_EQ(general(DianHu).addLeader + general(XunBai).addLeader, 1);
    stage.run(1);
    EXPECT_FALSE(stage.shows("Who is to learn?"));
    EXPECT_FALSE(stage.shows("Drill sergeant"));
    expect({"5"});
}

TEST_F(Tavern, OtherCitiesAndDrinksBringNewGuestsAndAnImmortal) {
    // After 2 searches one more is free, and the next one costs gold.
    enter("player.tavern.searches = 2");
    tap("Move on");
    expect({"Do you want to go on to the tavern of another city? It is free today."});
    tap("OK");
    expect({"A special guest sits here.\nDo you want to go on without a talk?"});
    // The first OK only leads to the second question. The request must wait for that answer.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_lookForOtherCity>());
    tap("OK");
    expect({"The river inn", "Smith", "90/100", "The immortal comes closer: +5"});
    tap("Immortal");
    // The visit starts at 85, and 5 more make 90 of 100, too few to call the immortal.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TavernRequestImmortal>());
    tap("Move on");
    expect({"The way to another tavern costs"});
    tap("Cancel");
    tap("Drinks");
    tap("OK");
    tap("OK");
    expect({"100/100", "Recruiter"});
    tap("Immortal");
    expect({"5/100"});
    EXPECT_FALSE(stage.shows("Recruiter"));
}

TEST_F(Tavern, PointsOfTheSoulsAreGivenOutStepByStep) {
    enter();
    tap("Soldiers 250");
    expect({"Soldiers +100", "Dian Hu"});
    const CCPoint ok{400, 50}, kind{393, 405};
    stage.touchDown(ok);
    stage.run(2);  // goes on by itself while it is held
    stage.touchUp(ok);
    // Two steps of 100 leave 50 of the 250 points, too few for a third step, although the button
    // is still held.
    EXPECT_EQ(general(DianHu).addSoldiers, 200);
    EXPECT_EQ(G::s_mapGeneralAttAdd.at(TavernSoldiers), 50);
    stage.tap(kind);
    // Taps through the kinds until leadership comes up, so the test doesn't depend on their order.
    // The frame lets the label change before the next check.
    while (!stage.shows("Leadership +1")) {
        stage.tap(kind);
        stage.frame();
    }
    stage.tap(ok);
    stage.run(0.2f);
    EXPECT_EQ(general(DianHu).addLeader, 1);
    EXPECT_EQ(G::s_mapGeneralAttAdd.at(TavernLeader), 2);
    stage.tap({769, 449});
    stage.frame();
    expect({"Soldiers 50", "Leadership 2"});
}

TEST_F(Tavern, RunsByItself) {
    enter("player.vip = 8 sendCharacter()");
    tap("By itself");
    tap("Talk to generals");
    tap("Choose");
}

}  // namespace
