#include "state/mini_games.h"

#include <algorithm>

#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/mini_games.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/JarGame.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The player breaks 16 jars. When all are broken, he gets new ones.
struct Jars : VeteranTest {
    static constexpr char Bomb[] = "c241_1.png", NewJars[] = "zbtx_2_01.png", Leave[] = "d667.png";
    static constexpr char WholeJar[] = "zbtx_5.png";

    // Ends the discounts, which would change the prices.
    Jars() {
        G::s_isDiscountActivity = false;
        G::s_activityIdAndDiscount.clear();
        stage.server("player.events[Activity.Discounts] = nil");
    }
    void openJars(const std::string& before = "") {
        open("CCPlayJarDialog", before);
        stage.run(0.3f);
    }
    void hit(int jar) {  // one of the jars in the upper row
        stage.tap(CCPoint{320 + 83 * float(jar), 300});
        stage.run(0.5f);
    }
    static constexpr size_t MostListedPrizes = 5;  // the game forgets older ones
    static size_t listedPrizes() { return G::myJarRecords.size(); }
    static void setPlayersLevel(uint16_t level) { G::buildings[0]->level = level; }
};

// The first paid hit costs 10 gold, and each further one costs 5 more, but at most 50. The bomb costs 85% of the hits
// that it replaces.
TEST_F(Jars, HittingAJarCostsMoreAfterEachPaidHitUpToALimit) {
    const struct {
        int freeHits, paidHits, percentOfPrice, wholeJars, hitPrice, bombPrice;
    } cases[] = {{0, 0, 100, 16, 10, 527},   // 85% of 10 + 15 + … + 45 + 8 * 50
                 {0, 0, 80, 16, 8, 421},     // 80% of these prices
                 {0, 0, 0, 16, 10, 527},     // 0 stands for the full price
                 {0, 10, 100, 16, 50, 680},  // 85% of 16 * 50
                 {0, 0, 100, 1, 10, 8},      // 85% of 10
                 {3, 4, 100, 3, 30, 0}};     // three free hits for three jars
    for (const auto& one : cases) {
        G::jarInfo = {.freeHits = one.freeHits, .paidHits = one.paidHits, .pricePercent = uint32_t(one.percentOfPrice)};
        EXPECT_EQ(JarGame::hitPrice(), one.hitPrice);
        EXPECT_EQ(JarGame::bombPrice(one.wholeJars), one.bombPrice);
    }
}

TEST_F(Jars, ABrokenJarCannotBeHitAgain) {
    const char *const threeFreeHits = "d781_3.png", *const twoFreeHits = "d781_2.png";
    openJars();
    expect({threeFreeHits});
    for (int i = 0; i < 2; ++i) hit(0);
    EXPECT_EQ(stage.timesSent<Packet_C2S_PlayJarHit>(), 1);
    EXPECT_EQ(listedPrizes(), 1u);
    expect({twoFreeHits});
}

TEST_F(Jars, TheWonPrizeIsAnnouncedAndListed) {
    openJars("math.random = function() return 1 end");  // chooses the first prize
    hit(0);
    // The prize is 10 silver for each of the player's 200 levels.
    expect({"won: Silver*2000", "veteran won: Silver*2000"});
    hit(1);
    EXPECT_EQ(std::ranges::count(stage.texts(), "veteran won: Silver*2000"), 1);  // still in one line
    tap(Leave);
    openJars();
    expect({"veteran won: Silver*2000"});
}

TEST_F(Jars, AfterTheFreeHitsEachHitCostsGold) {
    openJars("player.jars.free = 1");
    EXPECT_FALSE(stage.shows("Costs 10 gold"));
    G::charInfo.gold = 0;  // The free hit needs no gold.
    hit(0);
    expect({"Costs 10 gold"});
    hit(1);
    G::charInfo.gold = 10;
    tap("OK");                  // pays the 10 gold
    expect({"Costs 15 gold"});  // the next hit
    stage.run(0.2f);
    expect({std::to_string(G::charInfo.gold).c_str()});  // what he has left
    EXPECT_EQ(listedPrizes(), 2u);
}

TEST_F(Jars, AJarCannotBeHitWithTooLittleGold) {
    openJars("player.jars.free = 0");
    G::charInfo.gold = 9;  // The hit costs 10.
    hit(0);
    tap("OK");
    expect({"Not enough gold for a hit"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PlayJarHit>());
}

TEST_F(Jars, ABombBreaksAllJarsAndBringsNewOnes) {
    G::charInfo.vipLevel = 6;  // just enough for a bomb
    openJars("player.jars.free = 0");
    // 85% of 16 hits, which would cost 10 gold, 15 and so on, up to 50
    constexpr uint32_t price = 527;
    G::charInfo.gold = price - 1;
    tap(Bomb);
    expect({"527 gold"});
    tap("OK");
    expect({"Not enough gold for the bomb"});
    tap("OK");
    G::charInfo.gold = price;
    tap(Bomb), tap("OK");
    stage.run(2);
    EXPECT_TRUE(stage.mentions("won:Silver*2000"));  // the first of the prizes
    stage.run(2);
    EXPECT_EQ(G::jarInfo.paidHits, 16);  // one for each jar
    EXPECT_EQ(listedPrizes(), MostListedPrizes);
    EXPECT_TRUE(stage.mentions("veteran won: "));
    const char* const brokenJar = "zbtx_5_1_06.png";
    EXPECT_FALSE(stage.shows(brokenJar));
    expect({WholeJar, "Costs 680 gold"});  // the next bomb: 85% of 16 hits for 50 gold each, the highest price
}

TEST_F(Jars, ABombBringsNewJarsEvenIfAllAreAlreadyBroken) {
    const std::string breaksAllJars =
        "local usualJars = player.jarDeals[1] for i = 1, 16 do usualJars.broken[i] = true end";
    openJars(breaksAllJars);
    EXPECT_FALSE(stage.shows(WholeJar));
    tap(Bomb);
    tap("OK");
    stage.run(3);
    expect({WholeJar});
    hit(0);
    EXPECT_EQ(listedPrizes(), 1u);  // The player can go on with the new jars.
}

// The game "High jars" has other prizes.

TEST_F(Jars, TheHighJarsOpenAtLevel170) {
    openJars();
    setPlayersLevel(169);
    tap("High jars");
    expect({"The high jars open at level 170"});
    setPlayersLevel(170);
    tap("High jars");
    expect({"CCPlayHighJarDialog"});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PlayJarLeave>());  // The player has left the usual jars.
}

TEST_F(Jars, TheHighJarsRequestHitsAndNewJarsForTheHighJars) {
    open("CCPlayHighJarDialog");
    stage.run(0.3f);
    hit(0);
    EXPECT_EQ(stage.lastSent<Packet_C2S_PlayJarHit>().gameType, JarGame::High);
    tap(NewJars);
    EXPECT_EQ(stage.lastSent<Packet_C2S_PlayJarReset>().gameType, JarGame::High);
}

// The dialogs that feed a general send the player to the jars for this food.
TEST_F(Jars, BothGamesContainFoodForGenerals) {
    const std::string eatsAll =
        "for _, food in ipairs { Bun, Meat, Wine, Amber, Sapphire, LangyaJade } do charge(food, owned(food)) end ";
    for (const std::string game : {"0", "1"}) {
        arrives(eatsAll + "asks(C_2_S_PLAY_JAR_BOMB, u32(" + game + "))");
        for (const std::string food : {"Bun", "Meat", "Wine", "Amber", "Sapphire", "LangyaJade"})
            EXPECT_NE(stage.atServer("owned(" + food + ")"), "0") << food << " in game " << game;
    }
}

TEST_F(Jars, AReplyForAnUnknownJarAndPrizeIsIgnored) {
    const Packet_S2C_PlayJarHit unknownJar{.prizeIndex = 99, .jarIndex = 99};
    openJars(on(C_2_S_PLAY_JAR_HIT, sends(S_2_C_PLAY_JAR_HIT, unknownJar)));
    hit(0);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PlayJarHit>());
    EXPECT_EQ(listedPrizes(), 0u);
}

TEST_F(Jars, NewJarsCanBeRequestedAgainIfTheReplyIsLost) {
    openJars();
    loseReply(stage, S_2_C_PLAY_JAR_RESET);
    tap(NewJars);
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows(WholeJar));  // the old jars are gone, but the new ones haven't arrived
    tap(NewJars);
    stage.run(1);
    expect({WholeJar});
}

TEST_F(Jars, ReopeningTheGameDoesNotListOtherPlayersWinsTwice) {
    for (int visit = 0; visit < 2; ++visit) {
        openJars();
        EXPECT_EQ(G::jarRecords.size(), 3u);  // the server sends three wins at each visit
        EXPECT_TRUE(stage.mentions(" won: Gold*10"));
        tap(Leave);
    }
}

}  // namespace
