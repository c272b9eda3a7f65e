// Tests the medals against the answers in peer/answers/formations.lua. The player wears the silver crane and the golden
// wolf. He also has the copper hare, but not the jade turtle.
#include "net/messages/medals.h"

#include <gtest/gtest.h>

#include "config/lookups/fightForce.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/items.h"
#include "state/chat.h"
#include "state/GlobelValue.h"
#include "state/medals.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

struct Medals : PlayerTest {
    static constexpr CCPoint ThirdSlot{80, 170}, LockedSlot{330, 260}, LastSlot{580, 350};

    void enter(int level = 120, const std::string& changes = "") {
        GlobelValue::buildings[0]->level = uint16_t(level);
        open("CCMedalDialog", changes);
    }
    void touch(CCPoint at) {
        stage.tap(at);
        stage.run(0.3f);
    }
    void enterSeniors() {
        tap("Upgrade");
        stage.run(1);
    }
    static uint32_t worn(int slot) { return GlobelValue::newMedalPos[slot - 1]; }
};

TEST_F(Medals, AMedalCanBeWornInAFreeSlot) {
    enter();
    expect({"Silver crane", "+12", "Golden wolf", "+10%"});
    touch(ThirdSlot);
    tap("Copper hare");
    tap("Wear");
    EXPECT_EQ(worn(3), 5u);
    expect({"Speed"});
    tap("Take off");
    EXPECT_EQ(worn(3), 0u);
    expect({"Copper hare"});  // the list of medals for this slot opens again
}

TEST_F(Medals, ALockedSlotCanBeBought) {
    enter(199);
    touch(LastSlot);
    expect({"The last place is sold to lords of level 200"});
    touch(LockedSlot);
    tap("OK");
    EXPECT_EQ(GlobelValue::s_totalMedalNum, 5);
}

TEST_F(Medals, APlayerBelowAMedalsRequiredLevelIsToldThatLevel) {
    enter(19);
    tap("Medals");
    tap("Jade turtle");
    expect({"It is sold to lords of level 20"});
    tap("Buy");  // this button is disabled
    EXPECT_FALSE(stage.shows("Do you want to buy it?"));
    GlobelValue::buildings[0]->level = 20;
    tap("Jade turtle");
    tap("Buy");
    expect({"The Jade turtle costs 50 gold.", "Do you want to buy it?"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyMedal>().medalId, 3u);
    tap("Jade turtle");
    stage.sent.clear();
    tap("Buy");  // this button is disabled
    EXPECT_FALSE(stage.shows("Do you want to buy it?") || stage.hasSent<Packet_C2S_HandleMedal>());
}

TEST_F(Medals, ABoughtMedalIsOwnedEvenIfTheListClosesBeforeTheReply) {
    enter();
    tap("Medals");
    tap("Jade turtle");
    tap("Buy");
    stage.moveServer(1);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap({584, 450});
    stage.run(0.2f);
    stage.tap("Medals");
    stage.run(0.2f);
    stage.settle();
    tap("Jade turtle");
    stage.sent.clear();
    tap("Buy");
    EXPECT_FALSE(stage.shows("Do you want to buy it?"));
}

TEST_F(Medals, TheShowButtonSharesAMedalInTheChat) {
    enter();
    tap("Medals");
    tap("Show");
    tap("World");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowMedal>().medalId, 5u);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowMedal>().channel, 1u);
    ASSERT_FALSE(GlobelValue::chatMsgs.empty());
    EXPECT_NE(GlobelValue::chatMsgs.back().content.text.str().find("'event:25,5,1'"), std::string::npos);
}

TEST_F(Medals, AnUpgradeRaisesAMedalByOneLevel) {
    stage.server("changesLast = true");
    enter();
    enterSeniors();
    expect({"Golden wolf Lv3", "3000", "5200", "Defence +40"});
    tap("c206_1.png");
    tap({588, 39});
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().forGold, 1u);
    expect({"Golden wolf Lv4", "4000"});
    tap({588, 39});
    expect({"Golden wolf Lv5", "2400"});
    stage.tap({588, 39});
    expect({"You do not have enough feats"});
    GlobelValue::medalMap[1001]->level = 150;
    stage.tap({588, 39});
    expect({"It has reached the highest level"});
    tap("Back");
    expect({"Golden wolf"});
}

TEST_F(Medals, TwoMedalsCanBeCombinedIntoABetterOne) {
    enter(120, "player.ownMedals[3] = { slot = 0 }");
    enterSeniors();
    tap("Jade crane Lv1");
    tap("Combine");
    const uint32_t feats = std::exchange(GlobelValue::charInfo.feats, 999);
    tap({583, 51});
    expect({"You do not have enough feats"});
    GlobelValue::charInfo.feats = feats;
    stage.tap({583, 51});
    stage.run(0.1f);
    expect({"This takes 1000 feats and the 2 medals. Go on?"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_HandleMedal>().medalId, 2u);  // the player wore it, so it is taken off first
    stage.run(3);
    EXPECT_EQ(GlobelValue::medalMap.count(2), 0u);
    ASSERT_EQ(GlobelValue::medalMap.count(1002), 1u);
    EXPECT_EQ(GlobelValue::medalMap[1002]->level, 1u);
    EXPECT_FALSE(stage.shows("QT046_01.png"));
}

TEST_F(Medals, ATapOnTheRingAroundAMedalListsItsLevelBonuses) {
    enter(120, "player.ownMedals[1001].level = 25");
    enterSeniors();
    tap("UI/a/a541.png");
    stage.tap({440, 340});  // the ring around the medal
    expect({"Level 20: Lead +2", "Level 100: Lead +10", "UI/a/a541_02.png"});
    EXPECT_FALSE(stage.shows("UI/a/a541_03.png"));
    stage.tap({700, 240});
    EXPECT_FALSE(stage.shows("Level 20: Lead +2"));
}

TEST_F(Medals, TheMedalInTheConfirmationDialogIsBoughtEvenIfTheListReloads) {
    enter(120, "player.ownMedals[5] = nil player.medalsSince[5] = 5");
    tap("Medals");
    tap("Jade turtle");
    tap("Buy");
    stage.tap("OK");
    stage.tap("Copper hare");
    stage.tap("Buy");
    stage.settle();  // meanwhile, the list is loaded again
    expect({"The Copper hare costs 250 gold."});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyMedal>().medalId, 5u);
}

TEST_F(Medals, AMedalPutIntoASlotAppearsThereEvenIfTheListClosesBeforeTheReply) {
    enter();
    touch(ThirdSlot);
    tap("Copper hare");
    stage.tap("Wear");
    stage.tap("c272_1.png");
    stage.settle();
    expect({"Copper hare"});

    stage.tap("Take off");
    stage.tap(CCPoint{330, 350});  // the fourth slot, which is empty
    stage.settle();
    tap("c272_1.png");
    EXPECT_FALSE(stage.shows("MedalListPanel"));
}

TEST_F(Medals, RepeatedTapsOnTheUpgradeButtonOnlyOpenTheUpgradePage) {
    enter();
    stage.tap("Upgrade");
    for (const float pause : {0.15f, 0.3f, 0.3f}) {
        stage.run(pause);
        stage.tap(CCPoint{550, 35});
    }
    stage.settle();
    expect({"Golden wolf Lv3"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MedalIntensify>());
}

TEST_F(Medals, AnUpgradedMedalShowsItsNewLevelEvenIfThePageIsReopenedBeforeTheReply) {
    enter();
    enterSeniors();
    stage.moveServer(1);
    stage.tap({588, 39});
    stage.run(0.2f);
    stage.tap({769, 449});
    stage.run(0.2f);
    open("CSecondMedalDialog");
    expect({"Golden wolf Lv4"});
}

TEST_F(Medals, AnUpgradedMedalShowsItsNewLevelEvenIfTheReplyIsLost) {
    enter();
    enterSeniors();
    stage.server(
        "local once = send function send(id, ...) if id ~= S_2_C_MEDAL_INTENSIFY then return once(id, ...) end send = "
        "once end");
    stage.tap({588, 39});
    stage.run(31);
    stage.settle();
    expect({"Golden wolf Lv4"});
}

TEST_F(Medals, WithoutEnoughGoldAMedalCanStillBeUpgradedForFeatsAlone) {
    enter();
    enterSeniors();
    tap("c206_1.png");
    GlobelValue::charInfo.gold = 10;
    tap({588, 39});
    expect({"You do not have enough gold"});
    tap("c206_1.png");
    tap({588, 39});
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().forGold, 0u);
}

// The player wants to upgrade the iron hare, which he must take off first. Before the server has answered, he selects
// another medal. The upgrade must still be for the hare.
TEST_F(Medals, TheMedalInTheConfirmationDialogIsUpgradedEvenIfAnotherIsSelected) {
    enter(120, "player.ownMedals[1003] = { slot = 3, level = 1 }");
    enterSeniors();
    tap("Iron hare Lv1");
    stage.tap({588, 39});
    stage.run(0.4f);
    expect({"It has to be taken off first. Go on?"});
    stage.moveServer(35);
    stage.tap("OK");
    stage.run(32);
    stage.tap("Golden wolf Lv3");
    stage.run(0.4f);
    stage.settle();
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().medalId, 1003u);
}

TEST_F(Medals, AMedalThatIsTakenOffNoLongerAddsToTheFightForce) {
    enter();
    const auto powerAfter = [this](const std::string& message) {
        arrives(message);
        return CCDataTools::resetFormationPower();
    };
    const int32_t without = powerAfter("send(S_2_C_MEDAL_HANDLE, u32(1001), u32(0))");
    EXPECT_LT(without, powerAfter("send(S_2_C_MEDAL_HANDLE, u32(1001), u32(2))"));
}

TEST_F(Medals, TheListOfMedalsStaysScrolledAfterAnUpgrade) {
    enter(120, "for id = 1002, 1005 do player.ownMedals[id] = { slot = 0, level = 1 } end");
    enterSeniors();
    dragVia({200, 100}, {200, 200}, {200, 300});
    const CCPoint at{200, 60};  // the last row
    stage.tap(at);
    stage.settle();
    expect({"Golden wolf Lv3"});
    tap({588, 39});
    stage.tap(at);
    stage.settle();
    tap({588, 39});
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().medalId, 1001u);
}

TEST_F(Medals, AMedalReceivedWhileTheUpgradePageIsOpenAppearsThereWithItsLevel) {
    enter();
    enterSeniors();
    arrives("player.ownMedals[1002] = { slot = 0, level = 2 } received(player.link, u32(C_2_S_MEDAL_INFO))");
    expect({"Jade crane Lv2"});
}

TEST_F(Medals, AMedalWonWhileTheListIsOpenIsOwnedAtOnce) {
    enter();
    tap("Medals");
    tap("Jade turtle");
    arrives("player.ownMedals[3] = { slot = 0 } send(S_2_C_MEDAL_GET, u32(3))");
    EXPECT_EQ(GlobelValue::medalMap.at(3)->slot, 0);
}

TEST_F(Medals, ACombinedMedalIsListedOnlyOnceEvenIfTheNewListArrivesBeforeTheReply) {
    enter();
    arrives(
        "player.ownMedals = { [1002] = { slot = 0, level = 1 } } "
        "received(player.link, u32(C_2_S_MEDAL_INFO))"
        " send(S_2_C_MEDAL_COMBINE, u16(2), u16(3), u16(1002))");
    EXPECT_EQ(std::ranges::count(GlobelValue::medalList, 1002, &MedalInfo::id), 1);
}

}  // namespace
