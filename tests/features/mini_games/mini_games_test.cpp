#include "state/mini_games.h"

#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/mini_games.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/JarGame.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Jars : VeteranTest {
    static constexpr char Bomb[] = "c241_1.png", NewJars[] = "zbtx_2_01.png", Leave[] = "d667.png";
    static constexpr char WholeJar[] = "zbtx_5.png";

    Jars() {
        G::s_isDiscountActivity = false;
        G::s_activityIdAndDiscount.clear();
        stage.server("player.events[Activity.Discounts] = nil");
    }
    void begin(const std::string& before = "") {
        open("CCPlayJarDialog", before);
        stage.run(0.3f);
    }
    void hit(int jar) {
        stage.tap(CCPoint{320 + 83 * float(jar), 300});
        stage.run(0.5f);
    }
    void agree() { tap("OK"); }
};

TEST_F(Jars, HittingAJarCostsMoreAfterEachPaidHitUpToALimit) {
    // Each row has the free hits, the paid hits, the price in percent (0 means the full price), the number of whole
    // jars, the price of a hit and the price of the bomb.
    const int cases[][6] = {{0, 0, 0, 16, 10, 527},
                            {0, 0, 80, 16, 8, 421},
                            {0, 10, 100, 16, 50, 680},
                            {0, 0, 0, 1, 10, 8},
                            {3, 4, 0, 3, 30, 0}};
    for (const auto& [free, paid, percent, whole, hit, bomb] : cases) {
        G::jarInfo = {.freeHits = free, .paidHits = paid, .pricePercent = uint32_t(percent)};
        EXPECT_EQ(JarGame::hitPrice(), hit);
        EXPECT_EQ(JarGame::bombPrice(whole), bomb);
    }
}

TEST_F(Jars, AfterTheFreeHitsEachHitCostsGold) {
    begin("player.jars.free = 1");
    hit(0);
    hit(0);
    EXPECT_EQ(G::myJarRecords.size(), 1u);
    hit(1);
    G::charInfo.gold = 9;
    agree();
    expect({"Not enough gold for a hit"});
    agree();
    G::charInfo.gold = 5000;
    hit(1);
    agree();
    expect({"Costs 15 gold", "Costs 476 gold"});
    tap(Bomb);
    agree();
    stage.run(4);
    EXPECT_EQ(G::jarInfo.paidHits, 15);
    EXPECT_EQ(G::myJarRecords.size(), 5u);
    EXPECT_FALSE(stage.shows("zbtx_5_1_06.png"));  // the smoke of a broken jar
    expect({WholeJar, "Costs 680 gold"});
}

TEST_F(Jars, ABombBringsNewJarsEvenIfAllAreAlreadyBroken) {
    begin("for i = 1, 16 do player.jarDeals[1].broken[i] = true end");
    tap(Bomb);
    agree();
    stage.run(3);
    expect({WholeJar});
}

TEST_F(Jars, TheHighJarsGameUnlocksAtMainBuildingLevel170) {
    begin();
    hit(0);
    G::buildings[0]->level = 169;
    tap("High jars");
    expect({"The high jars open at level 170"});
    G::buildings[0]->level = 170;
    tap("High jars");
    stage.run(0.3f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PlayJarLeave>());
    const Packet_S2C_PlayJarHit unknownJar{.prizeIndex = 99, .jarIndex = 99, .gameType = 1};
    stage.server(on(C_2_S_PLAY_JAR_HIT, sends(S_2_C_PLAY_JAR_HIT, unknownJar)));
    hit(0);
    EXPECT_EQ(stage.lastSent<Packet_C2S_PlayJarHit>().gameType, 1u);
    tap(NewJars);
    EXPECT_EQ(stage.lastSent<Packet_C2S_PlayJarReset>().gameType, 1u);
}

TEST_F(Jars, NewJarsCanBeRequestedAgainIfTheReplyIsLost) {
    begin("unanswered(C_2_S_PLAY_JAR_RESET)");
    tap(NewJars);
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows(WholeJar));
    stage.server(on(C_2_S_PLAY_JAR_RESET, "send(S_2_C_PLAY_JAR_RESET, u32(0))"));
    tap(NewJars);
    stage.run(1);
    expect({WholeJar});
}

TEST_F(Jars, ReopeningTheGameDoesNotListOtherPlayersWinsTwice) {
    for (int visit = 0; visit < 2; ++visit) {
        begin();
        EXPECT_EQ(G::jarRecords.size(), 3u);
        tap(Leave);
    }
}

}  // namespace
