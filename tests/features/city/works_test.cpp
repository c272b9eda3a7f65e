#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "state/city.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

// `cell` is the number of a cell in CCBuildingTeamDialog: 0 for the levy, 1 for the research, 2 for the harvest, and
// then the builders.
struct CityWorks : PlayerTest {
    void press(int cell) { tap(CCPoint{float(120 + 140 * (cell % 5)), float(360 - 128 * (cell / 5))}); }
};

TEST_F(CityWorks, GoldFreesABusyBuilder) {
    open("CCBuildingTeamDialog", "player.builders = { 0, now() + 2400 } sendCity()");
    stage.run(1);
    const uint32_t gold = std::exchange(GlobelValue::charInfo.gold, 9);
    press(4);
    expect({"10 gold"});
    tap("OK");
    expect({"You have too little gold."});
    tap("OK");
    GlobelValue::charInfo.gold = gold;
    press(4);
    tap("OK");
    EXPECT_EQ(GlobelValue::buildTime.builders[1].left(), 0);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 10);
}

TEST_F(CityWorks, GoldEndsTheCoolDownOfTheResearch) {
    open("CCBuildingTeamDialog", "player.studyAgain = now() + 600 sendCharacter()");
    press(1);
    expect({"10 gold"});
    tap("OK");
    EXPECT_EQ(GlobelValue::charTimeInfo[Protocol::Packet_S2C_CharTimeInfo::Technology].left(), 0);
}

TEST_F(CityWorks, APlayerOfVipLevel3CanHaveUpToFiveBuilders) {
    open("CCBuildingTeamDialog");
    const uint32_t gold = GlobelValue::charInfo.gold;
    for (const int cell : {5, 6, 7}) {
        press(cell);
        tap("OK");
    }
    EXPECT_EQ(GlobelValue::buildTime.count, 5);
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 50 - 100 - 150);
    EXPECT_FALSE(stage.shows("For hire"));
}

TEST_F(CityWorks, HiringABuilderFailsWithTooLittleGold) {
    open("CCBuildingTeamDialog", "player.gold = 49");
    press(5);
    tap("OK");
    expect({"The builder could not be hired."});
    EXPECT_EQ(GlobelValue::buildTime.count, 2);
}

TEST_F(CityWorks, ThereAreNeverMoreThanEightBuilders) {
    arrives("send(S_2_C_BUY_BUILD_LIST_RES, u8(0), u8(200))");
    EXPECT_EQ(GlobelValue::buildTime.count, 8);
}

TEST_F(CityWorks, TheHarvestAndHireButtonsIgnoreFurtherTapsBeforeTheReply) {
    open("CCBuildingTeamDialog", "unanswered({ C_2_S_BUY_BUILD_LIST, C_2_S_FRAM_HARVEST })");
    press(2);
    press(5);
    tap("OK");
    stage.sent.clear();
    press(2);
    press(5);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_FramHarvest>());
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(CityWorks, ASecondHarvestIsImpossibleDuringTheCoolDown) {
    open("CCBuildingTeamDialog");
    press(2);
    expect({"The harvest brought 6900 food."});
    stage.sent.clear();
    press(2);
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_FramHarvest>());
}

}  // namespace
