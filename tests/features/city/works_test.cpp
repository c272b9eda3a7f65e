/*
 * Checks the dialog of the city's works by tapping its cells and comparing the texts on the stage
 * with the values in GlobelValue. A test first opens the dialog, often with a script that changes
 * the sample player on the server, then taps a cell and confirms with "OK". Gold and counters
 * exist both on the server and in the game, so a test can change one side alone to see which of
 * them decides.
 */
#include <algorithm>

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "state/city.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

struct CityWorks : PlayerTest {
    // The cells of CCBuildingTeamDialog. The player has two builders, and can hire more.
    enum Cell { Levy, Research, Harvest, FirstBuilder, SecondBuilder, ThirdBuilder, FourthBuilder, FifthBuilder };
    // One builder is busy for 40 minutes. One gold pays for 4 minutes.
    static constexpr char FirstIsBusy[] = "player.builders = { now() + 2400, 0 } sendCity()",
                          SecondIsBusy[] = "player.builders = { 0, now() + 2400 } sendCity()";

    // Five cells fill a row, so the order of Cell must match the layout. FirstBuilder is 3 and
    // lies at (540, 360), while ThirdBuilder is 5 and starts the second row at (120, 232).
    void tapCell(int cell) { tap(CCPoint{float(120 + 140 * (cell % 5)), float(360 - 128 * (cell / 5))}); }
};

TEST_F(CityWorks, GoldFreesABusyBuilder) {
    open("CCBuildingTeamDialog", FirstIsBusy);
    const uint32_t gold = GlobelValue::charInfo.gold;
    expect({"00:40:00"});
    tapCell(FirstBuilder);
    expect({"10 gold"});
    // Changes only the game's copy. The last check expects the old amount less 10, not 0, so the
    // new amount must come from the server.
    GlobelValue::charInfo.gold = 10;  // just enough
    tap("OK");
    EXPECT_EQ(GlobelValue::buildTime.builders[0].left(), 0);
    EXPECT_FALSE(stage.shows("00:40:00"));
    EXPECT_EQ(std::ranges::count(stage.texts(), "Idle"), 2);  // both builders
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 10);
}

TEST_F(CityWorks, ABusyBuilderStaysBusyIfThePlayerHasTooLittleGold) {
    open("CCBuildingTeamDialog", SecondIsBusy);
    GlobelValue::charInfo.gold = 9;  // a builder who is busy for 40 minutes costs 10
    tapCell(SecondBuilder);
    tap("OK");
    expect({"You have too little gold."});
    EXPECT_GT(GlobelValue::buildTime.builders[1].left(), 0);
}

TEST_F(CityWorks, GoldEndsTheCoolDownOfTheResearch) {
    open("CCBuildingTeamDialog", "player.studyAgain = now() + 600 sendCharacter()");  // one gold pays for a minute
    tapCell(Research);
    // 600 seconds are 10 minutes. At the builders' rate of 4 minutes for one gold, the price would
    // be 3 at most.
    expect({"10 gold"});
    tap("OK");
    EXPECT_EQ(GlobelValue::charTimeInfo[Protocol::Packet_S2C_CharTimeInfo::Technology].left(), 0);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Ready"), 2);  // the research and the levy
}

TEST_F(CityWorks, LeviesAndHarvestsAreMarkedWhenTheLastOneOfTheDayIsUsedUp) {
    // The two counters run in opposite directions: levies are used up when they reach the allowed
    // number, harvests when none is left.
    GlobelValue::collectionInfo.leviesUsed = GlobelValue::collectionInfo.leviesAllowed = 6;
    GlobelValue::charInfo.harvestCount = 0;
    open("CCBuildingTeamDialog");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Used up"), 2);
    tapCell(Harvest);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_FramHarvest>());
}

TEST_F(CityWorks, APlayerOfVipLevel3CanHaveUpToFiveBuilders) {
    open("CCBuildingTeamDialog", "player.vip = 3 sendAccount()");
    const uint32_t gold = GlobelValue::charInfo.gold;
    // The order matters, because the price rises by 50 with each builder hired before.
    for (const auto& [cell, price] :
         {std::pair{ThirdBuilder, "50 gold"}, {FourthBuilder, "100 gold"}, {FifthBuilder, "150 gold"}}) {
        tapCell(cell);
        expect({price});
        tap("OK");
        expect({"You have another builder."});
    }
    EXPECT_EQ(GlobelValue::buildTime.count, 5);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 50 - 100 - 150);  // each builder costs more than the last one
    EXPECT_FALSE(stage.shows("For hire"));
}

TEST_F(CityWorks, HiringABuilderFailsWithTooLittleGold) {
    // Unlike the scripts above, this one sends nothing to the game after the change.
    open("CCBuildingTeamDialog", "player.gold = 49");  // the third builder costs 50
    tapCell(ThirdBuilder);
    tap("OK");
    expect({"The builder could not be hired."});
    EXPECT_EQ(GlobelValue::buildTime.count, 2);
}

TEST_F(CityWorks, ThereAreNeverMoreThanEightBuilders) {
    arrives(sends(S_2_C_BUY_BUILD_LIST_RES, Protocol::Packet_S2C_BuyBuildListNumsRes{.builders = 200}));
    EXPECT_EQ(GlobelValue::buildTime.count, 8);
}

TEST_F(CityWorks, TheHarvestAndHireButtonsIgnoreFurtherTapsBeforeTheReply) {
    open("CCBuildingTeamDialog", "unanswered({ C_2_S_BUY_BUILD_LIST, C_2_S_FRAM_HARVEST })");
    tapCell(Harvest);
    tapCell(ThirdBuilder);
    tap("OK");
    // Forgets the first harvest request, so that the check below sees only the second taps.
    stage.sent.clear();
    tapCell(Harvest);
    tapCell(ThirdBuilder);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_FramHarvest>());
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(CityWorks, TheNextHarvestIsPossibleAfterTheCoolDown) {
    const Protocol::Packet_S2C_FramHarvest harvest{.amount = 6900, .coolDown = 1800};
    open("CCBuildingTeamDialog", on(C_2_S_FRAM_HARVEST, sends(S_2_C_FRAM_HARVEST, harvest)));
    expect({"Ripe 3/5"});  // the harvests left today
    tapCell(Harvest);
    expect({"The harvest brought 6900 food.", "30:00 2/5"});
    stage.sent.clear();
    tapCell(Harvest);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_FramHarvest>());
    // 1800 seconds are the whole cool-down. The frames after the jump let the dialog notice it.
    Clock::advance(1800);
    stage.run(1);
    // The wait makes the field ripe but gives no harvest back, so 2 of 5 remain.
    expect({"Ripe 2/5"});
    tapCell(Harvest);
    EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_FramHarvest>());
}

}  // namespace
