// Tests the medals against the answers in peer/answers/formations.lua. The player wears the silver crane and the golden
// wolf. He also has the copper hare, but not the jade turtle.
#include "net/messages/medals.h"

#include <gtest/gtest.h>

#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/formations.h"
#include "net/messages/items.h"
#include "state/chat.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "state/medals.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

struct Medals : PlayerTest {
    enum Medal : uint32_t { SilverCrane = 2, JadeTurtle, CopperHare = 5, GoldenWolf = 1001, JadeCrane, IronHare };
    static constexpr CCPoint ThirdSlot{80, 170}, FourthSlot{330, 350}, LockedSlot{330, 260}, LastSlot{580, 350};
    // On the page for upgrades
    static constexpr CCPoint UpgradeMedal{588, 39}, CombineMedals{583, 51}, Ring{440, 340};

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
    EXPECT_EQ(worn(3), CopperHare);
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
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyMedal>().medalId, JadeTurtle);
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
    stage.tap({584, 450});  // closes the list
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
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowMedal>().medalId, CopperHare);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowMedal>().channel, 1u);
    ASSERT_FALSE(GlobelValue::chatMsgs.empty());
    const std::string linkToCopperHare = "'event:25,5,1'";
    EXPECT_NE(GlobelValue::chatMsgs.back().content.text.str().find(linkToCopperHare), std::string::npos);
}

TEST_F(Medals, AnUpgradeRaisesAMedalByOneLevel) {
    stage.server("changesLast = true");
    enter();
    enterSeniors();
    expect({"Golden wolf Lv3", "3000", "5200", "Defence +40"});
    tap(CheckBox);
    tap(UpgradeMedal);
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().forGold, 1u);
    expect({"Golden wolf Lv4", "4000"});
    tap(UpgradeMedal);
    expect({"Golden wolf Lv5", "2400"});
    stage.tap(UpgradeMedal);
    expect({"You do not have enough feats"});
    GlobelValue::medalMap[GoldenWolf]->level = 150;
    stage.tap(UpgradeMedal);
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
    tap(CombineMedals);
    expect({"You do not have enough feats"});
    GlobelValue::charInfo.feats = feats;
    stage.tap(CombineMedals);
    stage.run(0.1f);
    expect({"This takes 1000 feats and the 2 medals. Go on?"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_HandleMedal>().medalId,
              SilverCrane);  // the player wore it, so it is taken off first
    stage.run(3);
    EXPECT_EQ(GlobelValue::medalMap.count(SilverCrane), 0u);
    ASSERT_EQ(GlobelValue::medalMap.count(JadeCrane), 1u);
    EXPECT_EQ(GlobelValue::medalMap[JadeCrane]->level, 1u);
    EXPECT_FALSE(stage.shows("QT046_01.png"));  // the animation is over
}

TEST_F(Medals, ATapOnTheRingAroundAMedalListsItsLevelBonuses) {
    enter(120, "player.ownMedals[1001].level = 25");
    enterSeniors();
    tap("UI/a/a541.png");
    stage.tap(Ring);
    expect({"Level 20: Lead +2", "Level 100: Lead +10", "UI/a/a541_02.png"});
    EXPECT_FALSE(stage.shows("UI/a/a541_03.png"));  // at level 25, two of ten parts of the ring shine
    stage.tap({700, 240});                          // anywhere else
    EXPECT_FALSE(stage.shows("Level 20: Lead +2"));
}

TEST_F(Medals, TheMedalInTheConfirmationDialogIsBoughtEvenIfTheListReloads) {
    // The player doesn't have the copper hare, and can't get it for his earlier deeds.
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
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyMedal>().medalId, CopperHare);
}

TEST_F(Medals, AMedalPutIntoASlotAppearsThereEvenIfTheListClosesBeforeTheReply) {
    enter();
    touch(ThirdSlot);
    tap("Copper hare");
    stage.tap("Wear");
    stage.tap(ClosePanel);
    stage.settle();
    expect({"Copper hare"});

    stage.tap("Take off");
    stage.tap(FourthSlot);
    stage.settle();
    tap(ClosePanel);
    EXPECT_FALSE(stage.shows("MedalListPanel"));
}

TEST_F(Medals, RepeatedTapsOnTheUpgradeButtonOnlyOpenTheUpgradePage) {
    enter();
    stage.tap("Upgrade");
    for (const float pause : {0.15f, 0.3f, 0.3f}) {
        stage.run(pause);
        stage.tap(CCPoint{550, 35});  // here, the page has the button that upgrades a medal
    }
    stage.settle();
    expect({"Golden wolf Lv3"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MedalIntensify>());
}

TEST_F(Medals, AnUpgradedMedalShowsItsNewLevelEvenIfThePageIsReopenedBeforeTheReply) {
    enter();
    enterSeniors();
    stage.moveServer(1);
    stage.tap(UpgradeMedal);
    stage.run(0.2f);
    stage.tap(CloseDialog);
    stage.run(0.2f);
    open("CSecondMedalDialog");
    expect({"Golden wolf Lv4"});
}

TEST_F(Medals, AnUpgradedMedalShowsItsNewLevelEvenIfTheReplyIsLost) {
    enter();
    enterSeniors();
    // The server's next reply to an upgrade gets lost.
    stage.server(R"(
        local once = send
        function send(id, ...)
            if id ~= S_2_C_MEDAL_INTENSIFY then return once(id, ...) end
            send = once
        end)");
    stage.tap(UpgradeMedal);
    stage.run(Timeout);
    stage.settle();
    expect({"Golden wolf Lv4"});
}

TEST_F(Medals, WithoutEnoughGoldAMedalCanStillBeUpgradedForFeatsAlone) {
    enter();
    enterSeniors();
    tap(CheckBox);
    GlobelValue::charInfo.gold = 10;
    tap(UpgradeMedal);
    expect({"You do not have enough gold"});
    tap(CheckBox);
    tap(UpgradeMedal);
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().forGold, 0u);
}

// The player wants to upgrade the iron hare, which he must take off first. Before the server has answered, he selects
// another medal. The upgrade must still be for the hare.
TEST_F(Medals, TheMedalInTheConfirmationDialogIsUpgradedEvenIfAnotherIsSelected) {
    enter(120, "player.ownMedals[1003] = { slot = 3, level = 1 }");
    enterSeniors();
    tap("Iron hare Lv1");
    stage.tap(UpgradeMedal);
    stage.run(0.4f);
    expect({"It has to be taken off first. Go on?"});
    stage.moveServer(35);
    stage.tap("OK");
    stage.run(Timeout + 1);
    stage.tap("Golden wolf Lv3");
    stage.run(0.4f);
    stage.settle();
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().medalId, IronHare);
}

TEST_F(Medals, AMedalThatIsTakenOffNoLongerAddsToTheFightForce) {
    enter();
    const auto powerWithWolfIn = [this](uint8_t slot) {
        arrives(sends(S_2_C_MEDAL_HANDLE, Packet_S2C_HandleMedal{.medalId = GoldenWolf, .slot = slot}));
        return CCDataTools::resetFormationPower();
    };
    const int32_t without = powerWithWolfIn(0);
    EXPECT_LT(without, powerWithWolfIn(2));
}

TEST_F(Medals, TheListOfMedalsStaysScrolledAfterAnUpgrade) {
    enter(120, "for id = 1002, 1005 do player.ownMedals[id] = { slot = 0, level = 1 } end");
    enterSeniors();
    dragVia({200, 100}, {200, 200}, {200, 300});
    const CCPoint at{200, 60};  // the last row
    stage.tap(at);
    stage.settle();
    expect({"Golden wolf Lv3"});
    tap(UpgradeMedal);
    stage.tap(at);
    stage.settle();
    tap(UpgradeMedal);
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().medalId, GoldenWolf);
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
    EXPECT_EQ(GlobelValue::medalMap.at(JadeTurtle)->slot, 0);
}

TEST_F(Medals, ACombinedMedalIsListedOnlyOnceEvenIfTheNewListArrivesBeforeTheReply) {
    enter();
    const Packet_S2C_MedalCombine reply{.usedId1 = SilverCrane, .usedId2 = JadeTurtle, .medalId = JadeCrane};
    arrives("player.ownMedals = { [1002] = { slot = 0, level = 1 } } received(player.link, u32(C_2_S_MEDAL_INFO)) " +
            sends(S_2_C_MEDAL_COMBINE, reply));
    EXPECT_EQ(std::ranges::count(GlobelValue::medalList, JadeCrane, &MedalInfo::id), 1);
}

}  // namespace
