// The training of generals, and what else makes them stronger: insight, rewards, skills and bonds.
#include "net/messages/training.h"

#include "app/CCDataUitls.h"
#include "app/GlobelValue.h"
#include "features/general_training/SuddenFightPanel.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/items.h"
#include "net/messages/soldiers.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
using G = GlobelValue;

struct TrainDialog : PlayerTest {
    TrainDialog() { mainBuilding(100); }
    void mainBuilding(int level) { G::buildings[0]->level = uint16_t(level); }
    SGeneralInfo& first() { return *G::generalList.front(); }
    uint32_t secondsLeft(SGeneralInfo& general) { return trainingOf(general, LandTraining).secondsLeft(); }
};

TEST_F(TrainDialog, AGeneralTrainsForAsLongAsThePlayerChooses) {
    open("CCTrainDialog");
    expect({"8 hours", "500", "Easy", "0/4"});
    tap("8 hours");
    tap("Easy");
    expect({"12 hours", "1000", "Steady", "2000"});
    tap("Train");
    const auto sent = stage.lastSent<Packet_C2S_AddTrainGeneral>();
    EXPECT_EQ(sent.timeType, 4);
    EXPECT_EQ(sent.intensity, 2);
    EXPECT_NEAR(secondsLeft(first()), 12 * 3600, 1);
    stage.run(2);
    expect({CCDataUitls::getTimeHourStr(int32_t(secondsLeft(first()))).c_str(), "1/4"});
    tap("12 hours");  // not now
    EXPECT_FALSE(stage.shows("24 hours"));

    tap("Stop");
    tap("OK");
    EXPECT_EQ(secondsLeft(first()), 0u);
    expect({"Train"});
}

TEST_F(TrainDialog, ChoicesBeginAnewAfterTheLastThatIsOpen) {
    open("CCTrainDialog");  // VIP 3
    for (const char* time : {"8 hours", "12 hours", "24 hours"}) tap(time);
    for (const char* effort : {"Easy", "Steady", "Hard", "Harsh"}) tap(effort);
    expect({"8 hours", "Easy"});
}

TEST_F(TrainDialog, IsRefusedWhereSomethingIsMissing) {
    open("CCTrainDialog");
    const struct {
        std::function<void()> prepare;
        const char* answer;
    } cases[] = {
        {[&] { mainBuilding(first().level); }, "First the main building has to grow"},
        {[&] { G::charInfo.silver = 499; }, "You do not have enough silver"},
        {[&] { G::charInfo.trainSlots = 0; }, "All places are taken. Do you want one more?"},
        {[&] { G::charInfo.landTrainCount = G::charInfo.trainSlots = 30; }, "You have all places that there are"},
    };
    for (const auto& [prepare, answer] : cases) {
        const auto player = G::charInfo;
        prepare();
        tap("Train");
        expect({answer});
        if (stage.shows("Cancel")) tap("Cancel");
        G::charInfo = player;
        mainBuilding(100);
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AddTrainGeneral>());
}

TEST_F(TrainDialog, ManyTrainOneAfterTheOther) {
    open("CCTrainDialog");
    tap("Train many");
    tap("Confirm");
    expect({"Nobody is chosen"});
    stage.tap({92, 309});  // all
    tap("Confirm");
    expect({"Shall they train for 8 hours? Effort: Easy"});
    tap("OK");
    stage.run(1);
    EXPECT_EQ(G::charInfo.landTrainCount, 4);
    expect({"All places to train are taken.", "4/4"});
    for (size_t i = 0; i < 5; ++i) EXPECT_EQ(secondsLeft(*G::generalList[i]) > 0, i < 4) << i;
}

TEST_F(TrainDialog, PlacesAreSoldAsFarAsTheVipLevelAllows) {
    open("CCTrainDialog");
    G::charInfo.gold = 99;
    tap("More places");
    expect({"Another place to train costs"});
    tap("OK");
    expect({"You do not have enough gold"});
    tap("OK");
    G::charInfo.gold = 100;
    tap("More places");
    tap("OK");
    expect({"One more general can train now", "0/5"});

    const struct {
        int vip, slots;
        const char* answer;
    } refusals[] = {{0, 5, "Players of VIP1 can have more than your 5 places"},
                    {9, 25, "Players of VIP10 can have more than your 25 places"},
                    {16, 30, "You have all places that there are"}};
    for (const auto& [vip, slots, answer] : refusals) {
        G::charInfo.vipLevel = uint8_t(vip);
        G::charInfo.trainSlots = uint8_t(slots);
        tap("More places");
        expect({answer});
    }
}
TEST_F(TrainDialog, ARefusedPlaceIsNoSuccess) {
    open("CCTrainDialog", "on(198, function() send(2240, u8(1), u8(4)) end)");
    tap("More places");
    tap("OK");
    EXPECT_FALSE(stage.shows("One more general can train now"));
}

struct Insight : TrainDialog {
    void openFor(uint32_t exp = 0) {
        open("CCTrainDialog");
        tap("Train");
        first().exp = CCDataUitls::getGeneralLvlUpExp(first().level) - int32_t(exp);
        first().reincarnationLevel = 200;
        stage.run(1);
    }
    void press(const char* button, float seconds) {
        const CCPoint at = button == std::string("For merit") ? CCPoint{676, 131} : CCPoint{676, 61};
        stage.touchDown(at);
        stage.run(seconds);
        stage.touchUp(at);
        stage.run(0.2f);
    }
};

TEST_F(Insight, CostsOneMeritFor120Experience) {
    open("CCTrainDialog");
    press("For merit", 0);
    expect({"He is not in training"});
    tap("Train");
    first().reincarnationLevel = 200;
    first().exp = CCDataUitls::getGeneralLvlUpExp(first().level) - 1000;
    const int level = first().level;
    G::charInfo.merit = 7;
    press("For merit", 0);
    expect({"You do not have enough merit"});
    G::charInfo.merit = 8;
    press("For merit", 0);
    EXPECT_EQ(first().level, level + 1);
}

TEST_F(Insight, GoesOnAsLongAsTheFingerStays) {
    openFor();
    G::charInfo.merit = 1000000;
    stage.server("player.merit = 1000000");
    const int level = first().level;
    press("For merit", 0.3f);
    EXPECT_GT(first().level, level + 2);
    const int reached = first().level;
    stage.run(0.5f);
    EXPECT_EQ(first().level, reached);
}

TEST_F(Insight, CostsMoreGoldEachTimeUpToTen) {
    openFor();
    G::allGeneralInfo.goldFlightCount = 0;
    press("For gold", 0);
    expect({"This insight costs 1 gold. Do you want it?"});
    tap("Cancel");
    G::isHasCostNotice[100] = true;
    press("For gold", 0);
    expect({"Paid with 1 gold"});
    G::allGeneralInfo.goldFlightCount = 10;
    press("For gold", 0);
    EXPECT_EQ(G::allGeneralInfo.goldFlightCount, 10u);
    G::charInfo.gold = 9;
    press("For gold", 0);
    expect({"You do not have enough gold"});
}

TEST_F(Insight, ReincarnationIsProposedOnce) {
    openFor(240);
    first().reincarnationLevel = first().level;
    const std::string question =
        first().name.str() + " can be reincarnated now, and begins at level 1 again. Shall he?";
    press("For merit", 0);
    expect({question.c_str()});
    tap("Cancel");
    const int level = first().level;
    press("For merit", 0);
    EXPECT_EQ(first().level, level + 1);
    SuddenFightPanel::s_curGeneralInfo = 0;
    press("For merit", 0);
    tap("OK");
    EXPECT_EQ(first().reincarnationCount, 1);
    EXPECT_EQ(first().level, 1);
    EXPECT_EQ(SuddenFightPanel::s_curGeneralInfo, 0u);
}

}  // namespace
