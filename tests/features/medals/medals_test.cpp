// Tests the medals against the answers in peer/answers/formations.lua. The player wears the silver crane and the golden
// wolf. He also has the copper hare, but not the jade turtle.
#include "net/messages/medals.h"

#include <gtest/gtest.h>

#include "config/game_str.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/formations.h"
#include "net/messages/items.h"
#include "state/chat.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "state/medals.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

// How the player holds a medal: the slot in which he wears it, or 0. Only the better medals have a level.
struct Held {
    int slot = 0, level = 0;
};

struct Medals : PlayerTest {
    enum Medal : uint32_t { SilverCrane = 2, JadeTurtle, CopperHare = 5, GoldenWolf = 1001, JadeCrane, IronHare };
    static constexpr char ListMedals[] = "Medals";  // this button opens the list of all medals
    static constexpr CCPoint ThirdSlot{80, 170}, FourthSlot{330, 350}, LockedSlot{330, 260}, LastSlot{580, 350};

    void openAtLevel(int level, const std::string& before = "") {
        GlobelValue::buildings[0]->level = uint16_t(level);
        open("CCMedalDialog", before);
    }
    // From level 100 on, the dialog has the button "Upgrade".
    void openMedals(const std::string& before = "") { openAtLevel(100, before); }
    // Returns a script that gives the player this medal.
    static std::string owns(Medal medal, const Held& as = {}) {
        return "player.ownMedals[" + to_str(int(medal)) + "] = { slot = " + to_str(as.slot) +
               (as.level ? ", level = " + to_str(as.level) : "") + " } ";
    }
    static uint32_t worn(int slot) { return GlobelValue::newMedalPos[slot - 1]; }
    long freeSlots() const { return std::ranges::count(stage.texts(), "Free"); }
};

TEST_F(Medals, TheDialogShowsTheWornMedalsAndTheirEffects) {
    openMedals(owns(JadeCrane, {.slot = 3, .level = 10}));
    expect({"Silver crane", "Defence", "+12"});
    expect({"Golden wolf", "Silver", "+10%"});
    expect({"Jade crane", "Lv10", "+81"});  // 8 for each level, and 1 more from level 10 on
}

TEST_F(Medals, AMedalCanBeWornInAFreeSlot) {
    openMedals();
    tap(ThirdSlot);
    expect({"Speed", "+6"});  // the effect of the copper hare
    tap("Copper hare");
    tap("Wear");
    EXPECT_EQ(worn(3), CopperHare);
    expect({"Speed"});  // the effect of this medal
}

TEST_F(Medals, AfterAMedalIsTakenOffAnotherCanBeChosen) {
    openMedals(owns(CopperHare, {.slot = 3}));
    tap(ThirdSlot);
    tap("Take off");
    EXPECT_EQ(worn(3), 0u);
    expect({"MedalListPanel", "Copper hare"});  // the list opens, and contains the medal again
}

TEST_F(Medals, ALockedSlotCanBeBought) {
    openMedals();
    GlobelValue::charInfo.gold = 999;
    tap(LockedSlot);
    expect({"1000 gold"});
    tap("OK");
    expect({"You do not have enough gold"});
    GlobelValue::charInfo.gold = 1000;
    EXPECT_EQ(freeSlots(), 2);  // four slots are open, and two of them have medals
    tap(LockedSlot), tap("OK");
    expect({"Bought"});
    EXPECT_EQ(freeSlots(), 3);
}

TEST_F(Medals, TheLastSlotIsLockedBelowLevel200) {
    openAtLevel(199);
    tap(LastSlot);
    expect({"The last place is sold to lords of level 200"});
    GlobelValue::buildings[0]->level = 200;
    tap(LastSlot);
    expect({"2000 gold"});
}

// The player could win the jade turtle by 80 victories. He already has 40, so it costs only half of its 100 gold.
TEST_F(Medals, AMedalCanBeBoughtInsteadOfWon) {
    openMedals();
    tap(ListMedals);
    tap("Jade turtle");
    expect({"40/80"});
    tap("Buy");
    expect({"The Jade turtle costs 50 gold.", "Do you want to buy it?"});
    GlobelValue::charInfo.gold = 49;
    tap("OK");
    expect({"You do not have enough gold"});
    GlobelValue::charInfo.gold = 50;
    tap("Buy"), tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyMedal>().medalId, JadeTurtle);
    EXPECT_EQ(GlobelValue::medalMap.at(JadeTurtle)->slot, 0);  // he has it, but doesn't wear it
    EXPECT_FALSE(stage.shows("40/80"));                        // the list shows it as owned
    EXPECT_FALSE(stage.shows("It was not sold to you"));
}

TEST_F(Medals, AMedalCannotBeBoughtBelowItsLevel) {
    openAtLevel(19);
    tap(ListMedals);
    tap("Jade turtle");
    expect({"It is sold to lords of level 20"});
    tap("Buy");
    EXPECT_FALSE(stage.shows("Do you want to buy it?"));
    GlobelValue::buildings[0]->level = 20;
    tap("Jade turtle");  // selected again, it is checked against the new level
    tap("Buy");
    expect({"Do you want to buy it?"});
}

TEST_F(Medals, AMedalThatThePlayerHasCannotBeBoughtAgain) {
    openMedals(owns(JadeTurtle));
    tap(ListMedals);
    tap("Jade turtle");
    tap("Buy");
    EXPECT_FALSE(stage.shows("Do you want to buy it?"));
    // In a list that was opened for a slot, the same button puts a medal on. Here, no slot is selected.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HandleMedal>());
}

TEST_F(Medals, ABoughtMedalIsOwnedEvenIfTheListClosesBeforeTheReply) {
    for (const float pause : {0.2f, 2.f}) {  // the list is reopened before and after the reply
        closeScreens();
        openMedals("player.ownMedals[" + to_str(int(JadeTurtle)) + "] = nil");
        tap(ListMedals);
        tap("Jade turtle");
        tap("Buy");
        stage.moveServer(1);
        stage.tap("OK");
        stage.run(0.4f);
        const CCPoint closesTheList{584, 450};
        stage.tap(closesTheList);
        stage.run(pause);
        stage.tap(ListMedals);
        stage.settle();
        tap("Jade turtle");
        tap("Buy");
        EXPECT_FALSE(stage.shows("Do you want to buy it?"));  // the player already has this medal
    }
}

TEST_F(Medals, TheShowButtonSharesAMedalInTheChat) {
    openMedals();
    tap(ListMedals);
    tap("Show");  // the copper hare is the first medal in the list
    tap("World");
    constexpr uint32_t worldChannel = 1;
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowMedal>().medalId, CopperHare);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowMedal>().channel, worldChannel);
    ASSERT_FALSE(GlobelValue::chatMsgs.empty());
    // In the link, 25 means "medal", and 1 is its level.
    const std::string linkToCopperHare = "'event:25," + to_str(int(CopperHare)) + ",1'";
    EXPECT_NE(GlobelValue::chatMsgs.back().content.text.str().find(linkToCopperHare), std::string::npos);
}

TEST_F(Medals, TheMedalInTheConfirmationDialogIsBoughtEvenIfTheListReloads) {
    // The player doesn't have the copper hare yet. It rewards lords who recruit generals, so the server ignores those
    // that he has already recruited. Otherwise it would give him the medal at once.
    openMedals(
        "local copperHare = 5 "
        "player.ownMedals[copperHare] = nil player.medalsSince[copperHare] = done(Task.Recruit)");
    tap(ListMedals);
    tap("Jade turtle");
    tap("Buy");
    stage.tap("OK");  // buys the turtle
    stage.tap("Copper hare");
    stage.tap("Buy");
    stage.settle();                      // the jade turtle arrives, and the list is loaded again
    expect({"Do you want to buy it?"});  // still asks about the hare
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_BuyMedal>().medalId, CopperHare);
}

TEST_F(Medals, AMedalWonWhileTheListIsOpenIsOwnedAtOnce) {
    openMedals();
    tap(ListMedals);
    const std::string announcesTurtle = "send(S_2_C_MEDAL_GET, u32(" + to_str(int(JadeTurtle)) + "))";
    arrives(owns(JadeTurtle) + announcesTurtle);
    EXPECT_EQ(GlobelValue::medalMap.at(JadeTurtle)->slot, 0);  // he has it, but doesn't wear it
}

TEST_F(Medals, AMedalPutIntoASlotAppearsThereEvenIfTheListClosesBeforeTheReply) {
    openMedals();
    tap(ThirdSlot);
    tap("Copper hare");
    stage.tap("Wear");
    stage.tap(ClosePanel);
    stage.settle();
    expect({"Copper hare"});
}

TEST_F(Medals, TheListOpensOnlyOnceIfAnotherSlotIsChosenWhileAMedalIsTakenOff) {
    openMedals(owns(CopperHare, {.slot = 3}));
    tap(ThirdSlot);
    stage.tap("Take off");
    stage.tap(FourthSlot);  // it is free, so this opens the list
    stage.settle();
    tap(ClosePanel);
    EXPECT_FALSE(stage.shows("MedalListPanel"));
}

TEST_F(Medals, AMedalThatIsTakenOffNoLongerAddsToTheFightForce) {
    openMedals();
    const auto forceWithWolfInSlot = [this](uint8_t slot) {
        arrives(sends(S_2_C_MEDAL_HANDLE, Packet_S2C_HandleMedal{.medalId = GoldenWolf, .slot = slot}));
        return CCDataTools::resetFormationPower();
    };
    constexpr uint8_t takenOff = 0;
    const int32_t without = forceWithWolfInSlot(takenOff);
    EXPECT_LT(without, forceWithWolfInSlot(2));
}

TEST_F(Medals, ACombinedMedalIsListedOnlyOnceEvenIfTheNewListArrivesBeforeTheReply) {
    openMedals();
    const Packet_S2C_MedalCombine reply{.usedId1 = SilverCrane, .usedId2 = JadeTurtle, .medalId = JadeCrane};
    const std::string sendsNewList =
        "player.ownMedals = {} " + owns(JadeCrane, {.level = 1}) + "asks(C_2_S_MEDAL_INFO) ";
    arrives(sendsNewList + sends(S_2_C_MEDAL_COMBINE, reply));
    EXPECT_EQ(std::ranges::count(GlobelValue::medalList, JadeCrane, &MedalInfo::id), 1);
}

// The page that upgrades or combines the better medals. The golden wolf has level 3. Its upgrade to level 4 costs 3000
// feats, the next one 4000, and so on. If the player also pays 30 gold, it costs only 40 percent of these feats.
struct MedalUpgrades : Medals {
    static constexpr CCPoint Ring{440, 340};
    static constexpr CCPoint UpgradeButton{588, 39}, CombineButton{583, 51};  // the tabs have the same texts

    void openUpgrades(const std::string& before = "") {
        openMedals(before);
        tap("Upgrade");
        stage.run(1);  // in the first second, the page ignores taps on its own button "Upgrade"
    }
    // Gives the player the jade turtle, and opens the tab that combines it with his silver crane into the jade crane.
    void openCombination() {
        openUpgrades(owns(JadeTurtle));
        tap("Jade crane Lv1");
        tap("Combine");
    }
    static int level(Medal medal) { return int(GlobelValue::medalMap.at(medal)->level); }
};

TEST_F(MedalUpgrades, ThePageShowsThePriceAndTheNextBonus) {
    openUpgrades("player.feats = 5200 sendStocks()");
    expect({"Golden wolf Lv3", "Defence +30", "Defence +40"});  // 10 for each level, now and at the next
    expect({"Takes", "3000", "Feats", "5200"});                 // the price, and the player's feats
    expect({"Gives: Silver +10%", "Now", "Silver +10%", "Next level"});
    expect({"30 gold: -1800 feats"});
    const CCPoint medal{503, 289};
    tap(medal);
    expect({"Silver +10% Defence +30"});
}

TEST_F(MedalUpgrades, AnUpgradeRaisesAMedalByOneLevel) {
    openUpgrades("player.feats = 3000 sendStocks()");
    tap(UpgradeButton);
    expect({"Golden wolf Lv4", "0"});  // the upgrade has cost all feats
    EXPECT_FALSE(stage.shows("Golden wolf Lv3"));
}

TEST_F(MedalUpgrades, ForGoldAnUpgradeCostsFewerFeatsEvenIfTheirNumberArrivesLate) {
    const std::string repliesBeforeNewNumber = "changesLast = true";
    openUpgrades("player.feats, player.gold = 7200, 2 * 30 sendStocks() " + repliesBeforeNewNumber);
    tap(CheckBox);  // pays with gold, too
    tap(UpgradeButton);
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().forGold, 1u);
    expect({"Golden wolf Lv4", "6000"});  // 7200 - 40% of 3000
    tap(UpgradeButton);
    expect({"Golden wolf Lv5", "4400"});  // 6000 - 40% of 4000
}

TEST_F(MedalUpgrades, AnUpgradeIsRefusedIfThePlayerLacksFeats) {
    openUpgrades();
    GlobelValue::charInfo.feats = 2999;  // one less than the upgrade costs
    tap(UpgradeButton);
    expect({"You do not have enough feats"});
}

TEST_F(MedalUpgrades, AMedalOfLevel150CannotBeUpgraded) {
    openUpgrades();
    GlobelValue::medalMap[GoldenWolf]->level = 150;
    tap(UpgradeButton);
    expect({"It has reached the highest level"});
}

TEST_F(MedalUpgrades, TheBackButtonReturnsToTheWornMedals) {
    openUpgrades();
    EXPECT_FALSE(stage.shows("CCMedalDialog"));
    tap("Back");
    expect({"CCMedalDialog"});
}

TEST_F(MedalUpgrades, TwoMedalsCanBeCombinedIntoABetterOne) {
    openCombination();
    GlobelValue::charInfo.feats = 1000;  // just enough
    tap(CombineButton);
    expect({"This takes 1000 feats and the 2 medals. Go on?"});
    tap("OK");
    stage.run(3);  // until the animation has ended
    EXPECT_FALSE(GlobelValue::medalMap.contains(SilverCrane));
    ASSERT_TRUE(GlobelValue::medalMap.contains(JadeCrane));
    EXPECT_EQ(level(JadeCrane), 1);
    EXPECT_FALSE(stage.shows("QT046_01.png"));  // the first picture of the animation
    tap("Back");
    expect({"CCMedalDialog"});
}

TEST_F(MedalUpgrades, AMissingMedalForACombinationCanBeBoughtAtOnce) {
    openUpgrades();
    GlobelValue::buildings[0]->level = 20;  // just enough for this medal
    tap("Jade crane Lv1");
    tap("Combine");
    tap(CombineButton);
    EXPECT_FALSE(stage.shows("This takes 1000 feats and the 2 medals. Go on?"));
    const CCPoint jadeTurtle{659, 161};
    tap(jadeTurtle);
    expect({"Win 80 battles, or buy it for 50 gold. Do you want to?"});
    GlobelValue::charInfo.gold = 50;
    tap("OK");
    tap(CombineButton);
    expect({"This takes 1000 feats and the 2 medals. Go on?"});
}

TEST_F(MedalUpgrades, AWornMedalIsTakenOffBeforeItIsCombined) {
    openCombination();
    tap(CombineButton);  // uses up the silver crane, which the player wears
    tap("OK");
    const auto takenOff = stage.lastSent<Packet_C2S_HandleMedal>();
    EXPECT_EQ(takenOff.medalId, SilverCrane);
    EXPECT_EQ(takenOff.slot, 0u);
}

TEST_F(MedalUpgrades, MedalsCannotBeCombinedWithLessThan1000Feats) {
    openCombination();
    GlobelValue::charInfo.feats = 999;
    tap(CombineButton);
    expect({"You do not have enough feats"});
    tap("Upgrade");  // returns to the first tab
    expect({"Next level"});
}

TEST_F(MedalUpgrades, ATapOnTheRingAroundAMedalListsItsLevelBonuses) {
    openUpgrades();
    tap(Ring);
    expect({"Level 20: Lead +2", "Level 100: Lead +10"});
    tap({700, 240});  // anywhere else
    EXPECT_FALSE(stage.shows("Level 20: Lead +2"));
}

TEST_F(MedalUpgrades, OneTenthOfTheRingShinesForTenLevels) {
    openUpgrades(owns(GoldenWolf, {.slot = 2, .level = 20}));
    const char *const secondTenth = "UI/a/a541_02.png", *const thirdTenth = "UI/a/a541_03.png";
    expect({secondTenth});
    EXPECT_FALSE(stage.shows(thirdTenth));
    expect({"Lead +3", "Defence +203"});  // the bonuses for the levels 10 and 20 are 1 and 2
}

TEST_F(MedalUpgrades, RepeatedTapsOnTheUpgradeButtonOnlyOpenTheUpgradePage) {
    openMedals();
    const CCPoint onBothButtons{550, 35};  // the next page has its own button "Upgrade" in nearly the same place
    stage.tap("Upgrade");
    for (const float pause : {0.15f, 0.3f, 0.3f}) {
        stage.run(pause);
        stage.tap(onBothButtons);
    }
    stage.settle();
    expect({"Golden wolf Lv3"});  // the page is open, and the medal still has its old level
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MedalIntensify>());
}

TEST_F(MedalUpgrades, TheNewLevelIsShownEvenIfThePageIsReopenedBeforeTheReply) {
    openUpgrades();
    stage.moveServer(1);
    stage.tap(UpgradeButton);
    stage.run(0.2f);
    stage.tap(CloseDialog);
    stage.run(0.2f);
    open("CSecondMedalDialog");
    expect({"Golden wolf Lv4"});  // it had level 3
}

TEST_F(MedalUpgrades, TheNewLevelIsShownEvenIfTheReplyIsLost) {
    openUpgrades();
    loseReply(stage, S_2_C_MEDAL_INTENSIFY);
    stage.tap(UpgradeButton);
    stage.run(Timeout);
    stage.settle();
    expect({"Golden wolf Lv4"});  // it had level 3
}

TEST_F(MedalUpgrades, WithoutEnoughGoldAMedalCanStillBeUpgradedForFeatsAlone) {
    openUpgrades();
    GlobelValue::charInfo.gold = 30;
    tap(CheckBox);  // pays with gold, too
    expect({Tick});
    GlobelValue::charInfo.gold = 29;  // one less than the upgrade costs
    tap(UpgradeButton);
    expect({"You do not have enough gold"});
    tap(CheckBox);
    tap(UpgradeButton);
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().forGold, 0u);
}

// The player wants to upgrade the iron hare, which he must take off first. Before the server has answered, he selects
// another medal. The upgrade must still be for the hare.
TEST_F(MedalUpgrades, TheMedalInTheConfirmationDialogIsUpgradedEvenIfAnotherIsSelected) {
    openUpgrades(owns(IronHare, {.slot = 3, .level = 1}));
    tap("Iron hare Lv1");
    stage.tap(UpgradeButton);
    stage.run(0.4f);
    expect({"It has to be taken off first. Go on?"});
    stage.moveServer(Timeout + 4);  // so the player can tap again before the reply arrives
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap("Golden wolf Lv3");
    stage.run(0.4f);
    stage.settle();  // until the hare is taken off, and the game requests its upgrade
    EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().medalId, IronHare);
}

TEST_F(MedalUpgrades, TheListOfMedalsStaysScrolledAfterAnUpgrade) {
    openUpgrades("for id = 1002, 1005 do player.ownMedals[id] = { slot = 0, level = 1 } end");  // four more medals
    dragVia({200, 100}, {200, 200}, {200, 300});
    const CCPoint lastRow{200, 60};  // with the golden wolf
    for (int upgrade = 0; upgrade < 2; ++upgrade) {
        tap(lastRow);
        tap(UpgradeButton);
        EXPECT_EQ(stage.lastSent<Packet_C2S_MedalIntensify>().medalId, GoldenWolf);
    }
}

TEST_F(MedalUpgrades, AMedalReceivedWhileThePageIsOpenAppearsThereWithItsLevel) {
    openUpgrades();
    arrives(owns(JadeCrane, {.level = 2}) + "asks(C_2_S_MEDAL_INFO)");
    expect({"Jade crane Lv2"});
}

}  // namespace
