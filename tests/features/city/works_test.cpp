#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "state/city.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

struct CityWorks : PlayerTest {
    // The cells of CCBuildingTeamDialog. The player has two builders, and can hire more.
    enum Cell { Levy, Research, Harvest, FirstBuilder, SecondBuilder, ThirdBuilder, FourthBuilder, FifthBuilder };
    void press(int cell) { tap(CCPoint{float(120 + 140 * (cell % 5)), float(360 - 128 * (cell / 5))}); }
};

TEST_F(CityWorks, GoldFreesABusyBuilder) {
    open("CCBuildingTeamDialog", "player.builders = { 0, now() + 2400 } sendCity()");
    stage.run(1);
    const uint32_t gold = std::exchange(GlobelValue::charInfo.gold, 9);
    press(SecondBuilder);
    expect({"10 gold"});
    tap("OK");
    expect({"You have too little gold."});
    tap("OK");
    GlobelValue::charInfo.gold = gold;
    press(SecondBuilder);
    tap("OK");
    EXPECT_EQ(GlobelValue::buildTime.builders[1].left(), 0);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 10);
}

TEST_F(CityWorks, GoldEndsTheCoolDownOfTheResearch) {
    open("CCBuildingTeamDialog", "player.studyAgain = now() + 600 sendCharacter()");
    press(Research);
    expect({"10 gold"});
    tap("OK");
    EXPECT_EQ(GlobelValue::charTimeInfo[Protocol::Packet_S2C_CharTimeInfo::Technology].left(), 0);
}

TEST_F(CityWorks, APlayerOfVipLevel3CanHaveUpToFiveBuilders) {
    open("CCBuildingTeamDialog");
    const uint32_t gold = GlobelValue::charInfo.gold;
    for (const int cell : {ThirdBuilder, FourthBuilder, FifthBuilder}) {
        press(cell);
        tap("OK");
    }
    EXPECT_EQ(GlobelValue::buildTime.count, 5);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 50 - 100 - 150);
    EXPECT_FALSE(stage.shows("For hire"));
}

TEST_F(CityWorks, HiringABuilderFailsWithTooLittleGold) {
    open("CCBuildingTeamDialog", "player.gold = 49");
    press(ThirdBuilder);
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
    press(Harvest);
    press(ThirdBuilder);
    tap("OK");
    stage.sent.clear();
    press(Harvest);
    press(ThirdBuilder);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_FramHarvest>());
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(CityWorks, ASecondHarvestIsImpossibleDuringTheCoolDown) {
    open("CCBuildingTeamDialog");
    press(Harvest);
    expect({"The harvest brought 6900 food."});
    stage.sent.clear();
    press(Harvest);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_FramHarvest>());
}

}  // namespace
