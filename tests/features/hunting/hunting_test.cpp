// Tests hunting against peer/answers/hunting.lua. Three hunts are left, and the player hasn't chosen a general as the
// hunter yet. The main building has level 30.
#include "state/hunting.h"

#include "engine/Screen.h"
#include "features/hunting/CCHuntingDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "net/messages/hunting.h"
#include "net/Until.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

struct Hunting : PlayerTest {
    Hunting() { forget(GlobelValue::huntingMoney, GlobelValue::huntingZG, GlobelValue::huntingJL); }

    void enter(const std::string& before = "") { open("CCHuntingDialog", before); }
    enum Animal : uint32_t { Stag = 2, Tiger, Unknown = 77 };
    static constexpr uint32_t MeiLan = 3;  // a general
    void hunt(std::initializer_list<uint32_t> animals) {
        const Packet_S2C_HuntingStart started{.animalIds = animals};
        enter(on(C_2_S_HUNTING_START, sends(S_2_C_HUNTING_START, started)));
        tap("Free");
        stage.run(1);
    }
    void shootAnimal() {
        stage.tap(Screen::find("CCAnimalSprite").middle);
        stage.run(0.3f);
    }
    // Takes away some of the 70 points that a hunt allows. Each shot costs one.
    static void losePoints(int points) { dialog()->reduceJS(points); }
    static CCHuntingDialog* dialog() { return static_cast<CCHuntingDialog*>(Screen::find("CCHuntingDialog").node); }
};

TEST_F(Hunting, DoubleAndTripleHuntsNeedAHigherVipLevel) {
    const struct {
        uint8_t vip;
        uint16_t level;
        bool hasDouble, hasTriple;
    } cases[] = {{0, 140, false, false}, {1, 140, true, false}, {3, 139, true, false}, {3, 140, true, true}};
    for (const auto& [vip, level, hasDouble, hasTriple] : cases) {
        GlobelValue::charInfo.vipLevel = vip;
        GlobelValue::buildings[0]->level = level;
        enter();
        expect({"Free", "Quick"});
        EXPECT_EQ(stage.shows("Double"), hasDouble) << int(vip) << " " << level;
        EXPECT_EQ(stage.shows("Triple"), hasTriple) << int(vip) << " " << level;
        tap(CloseDialog);
        EXPECT_FALSE(stage.shows("CCHuntingDialog"));
    }
}

TEST_F(Hunting, AnAnimalThatNeedsThreeHitsDiesAtTheThird) {
    hunt({Stag});
    EXPECT_FALSE(stage.shows("Free"));
    shootAnimal();
    expect({"69", "2/3"});
    shootAnimal();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HuntingAnimalKill>());
    shootAnimal();
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingAnimalKill>().animalId, Stag);
    expect({"67", "You get 600Silver", "You get 60Merit", "600", "60"});
    stage.run(9);
    EXPECT_FALSE(stage.shows("CCAnimalSprite"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HuntingAnimalGetAway>());
}
TEST_F(Hunting, AnEscapedAnimalCostsOnePointForEachHitItNeeded) {
    hunt({Unknown, Tiger});
    stage.run(11);
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingAnimalGetAway>().animalId, Tiger);
    expect({"64"});  // a hunt begins with 70 points, and a tiger needs six hits
}
TEST_F(Hunting, ASecondShotAtTheSameMomentIsIgnored) {
    hunt({});  // each shot costs a point, even if it hits nothing
    stage.tap({300, 300});
    stage.tap({500, 300});
    expect({"69"});
    stage.run(0.2f);
    stage.tap({500, 300});
    expect({"68"});
}

TEST_F(Hunting, EndsWhenAllPointsAreUsed) {
    hunt({Tiger});
    losePoints(69);
    shootAnimal();
    expect({"CCProgress"});
    losePoints(6);  // without effect, because the hunt is already ending
    stage.run(3);
    expect({"The hunt is over.", "Free", "2"});
    EXPECT_FALSE(stage.shows("CCHuntingAnimalLayer"));
    EXPECT_FALSE(stage.shows("CCProgress"));
}
TEST_F(Hunting, LeavingARunningHuntNeedsAConfirmation) {
    hunt({Tiger});
    tap(CloseDialog);
    expect({"Do you want to leave the hunt?"});
    tap("OK");
    EXPECT_FALSE(stage.shows("CCHuntingDialog"));
}

TEST_F(Hunting, AQuickHuntCosts10GoldWithoutVip) {
    GlobelValue::charInfo.vipLevel = 0;
    enter("local meiLan = 3 player.hunts, player.hunter = 1, meiLan");
    tap("Quick");
    expect({"10 gold"});
    GlobelValue::charInfo.gold = 9;
    tap("OK");
    expect({"You have too little gold."});
    tap("OK");
    GlobelValue::charInfo.gold = 10;
    tap("Quick");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingStart>().mode, FastHunt);
    expect({"You bring home 4000 silver,300 merit,1 orders", "Mei Lan has learnt 50000 exp"});
    stage.run(2);
    expect({"There are no more hunts today."});
}
TEST_F(Hunting, AQuickHuntIsFreeAtVipLevel2) {
    GlobelValue::charInfo.vipLevel = 2;
    GlobelValue::charInfo.gold = 0;
    enter();
    GlobelValue::s_isDiscountActivity = true;
    GlobelValue::s_activityIdAndDiscount[int(Discount::Hunt)] = {true, 50};
    tap("Quick");
    expect({"Do you want to go on a quick hunt?"});
    GlobelValue::s_isDiscountActivity = false;  // the end of a discount must not repeat the question
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_HuntingStart>());
}

TEST_F(Hunting, TheSelectedGeneralBecomesTheHunter) {
    enter();
    expect({"Hunter"});
    tap("c295_1.png");  // chooses a hunter
    tap("Mei Lan");
    tap("Choose");
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingSelectHunter>().generalId, MeiLan);
    EXPECT_FALSE(stage.shows("CCAthleticsChooseDialog"));
    expect({"Mei Lan"});
}

TEST_F(Hunting, ShowsAnErrorAfter10SecondsWithoutAReply) {
    enter("on(C_2_S_HUNTING_START, function() end)");
    tap("Free");
    stage.run(10);
    expect({"The server does not answer.", "Free"});

    tap(CloseDialog);
    enter("on(C_2_S_HUNTING_COUNT_INFO, function() end)");
    expect({"CCProgress"});
    stage.run(10);
    EXPECT_FALSE(stage.shows("CCProgress"));
    EXPECT_FALSE(stage.shows("Free"));
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCHuntingDialog"));
}

TEST_F(Hunting, AHuntStartsEvenIfTheReplyIsLate) {
    const auto answersLate = [this](uint32_t request, const std::string& reply) {
        stage.server(on(request, "after(12, function() " + reply + " end)"));
    };
    answersLate(C_2_S_HUNTING_COUNT_INFO, sends(S_2_C_HUNTING_COUNT_INFO, Packet_S2C_HuntingCountInfo{.left = 1}));
    enter();
    stage.run(13);
    expect({"Free"});
    answersLate(C_2_S_HUNTING_START, sends(S_2_C_HUNTING_START, Packet_S2C_HuntingStart{.animalIds = {Tiger}}));
    tap("Free");
    stage.run(11);
    expect({"There are no more hunts today."});
    stage.run(2);
    expect({"CCHuntingAnimalLayer", "Bag:"});
    EXPECT_FALSE(stage.shows("There are no more hunts today."));
}
TEST_F(Hunting, LeavingAtTheEndOfAHuntRemovesTheWaitIndicator) {
    hunt({Tiger});
    tap(CloseDialog);
    losePoints(70);
    expect({"CCProgress"});
    tap("OK");
    EXPECT_FALSE(stage.shows("CCProgress"));
}
TEST_F(Hunting, ShowsTheHuntersNewLevel) {
    enter("player.hunter = " + to_str(MeiLan));
    arrives(sends(S_2_C_HUNTING_EXP, Packet_S2C_HuntingExp{.generalId = MeiLan, .exp = 500}));
    stage.run(0.1f);
    const Packet_S2C_UpdateGeneralInfo newLevel{
        .changes = {{.generalId = MeiLan, .kind = Packet_S2C_UpdateGeneralInfo::Level, .value = 77}}};
    arrives(sends(S_2_C_UPDATE_GENARALINFO, newLevel));
    stage.run(0.1f);
    expect({"Lv 77"});
}

}  // namespace
