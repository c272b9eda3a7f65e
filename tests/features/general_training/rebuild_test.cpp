/*
 * Plays through exchanging a general's two types of soldiers for a pair that the server offers, by
 * tapping buttons and then comparing the texts shown, the packets sent and the state in
 * GlobelValue. An offer is requested first, for free or for gold, and accepting it is a second
 * request. Many tests delay or lose one of the two replies, so the delay or loss has to be set up
 * before the tap that sends the request. The last test sets the counters and the gold directly to
 * check the prices.
 */
#include <algorithm>

#include "engine/Clock.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/soldiers.h"
#include "state/general_training.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct RebuildSoldiersDialog : PlayerTest {
    enum Soldiers : uint32_t { HeavyRiders = 5, Vanguard = 12, Lancers, Trebuchets = 17 };
    // General 3 has lancers and heavy riders, and leads the lancers.
    RebuildSoldiersDialog() {
        arrives(
            "local one, lancers, heavyRiders = player.generals[3], 13, 5 "
            "one.kind, one.second, one.leads = lancers, heavyRiders, lancers sendGeneral(3)");
    }
    const uint32_t id = 3;
    const SGeneralInfo& general() const { return G::generalMap.at(id); }
    // Default initializers run before the constructor's body, so this is the gold from before the
    // script there arrives.
    const uint32_t goldBefore = G::charInfo.gold;  // before the player has paid for an offer
    void openRebuild(const std::string& before = "") {
        // Tells the dialog whose soldiers to show, so it is set before the dialog opens. It stays
        // set, which is why tests can reopen the dialog with a plain `open`.
        G::rebuildGeneralId = int32_t(id);
        open("CCRebuildDialog", before);
    }
    // The general can lead lancers or heavy riders. The server offers trebuchets and the vanguard instead.
    void requestOffer() {
        // Relies on the question appearing. After `dontAskAgain`, tests tap "Ask anew" alone,
        // because there is no "OK" to tap.
        tap("Ask anew");
        tap("OK");
    }
    void leaveBeforeTheOfferArrives() {
        openRebuild();
        tap("Ask anew");
        // The reply takes 2 seconds, but only 0.4 + 0.4 = 0.8 pass here, so the caller continues
        // with the offer still outstanding.
        stage.moveServer(2);
        stage.tap("OK");
        stage.run(0.4f);
        stage.tap("Back");
        stage.run(0.4f);
    }
};

TEST_F(RebuildSoldiersDialog, TheFirstOfferOfADayIsFree) {
    openRebuild();
    expect({"Lancers", "Heavy riders"});
    tap("Ask anew");
    expect({"Today's first offer is free. See it?"});
    tap("OK");
    expect({"Trebuchets", "Vanguard"});
    EXPECT_EQ(G::charInfo.gold, goldBefore);
}

TEST_F(RebuildSoldiersDialog, AcceptingAnOfferReplacesTheGeneralsSoldiers) {
    openRebuild();
    requestOffer();
    tap("Take them");
    EXPECT_EQ(general().soldierType1, Trebuchets);
    EXPECT_EQ(general().soldierType2, Vanguard);
    EXPECT_FALSE(stage.shows("Lancers"));
}

TEST_F(RebuildSoldiersDialog, AGeneralWhoLeadsHisSecondTypeOfSoldiersStillLeadsTheSecondTypeAfterwards) {
    openRebuild("player.generals[3].leads = player.generals[3].second asks(C_2_S_ALLGENERAL_INFO)");
    // The constructor made him lead the lancers. If the script hadn't changed that, the check at
    // the end would test the wrong case.
    ASSERT_EQ(general().battleSoldierType, HeavyRiders);
    requestOffer();
    tap("Take them");
    EXPECT_EQ(general().battleSoldierType, Vanguard);  // the second of the offered types
}

TEST_F(RebuildSoldiersDialog, AcceptingAnOfferTwiceLeavesTheGeneralHisNewSoldiers) {
    openRebuild();
    requestOffer();
    tap("Take them");
    // No new offer came in between, so this tap must not bring back the old soldiers or clear the
    // new ones.
    tap("Take them");
    EXPECT_EQ(general().soldierType1, Trebuchets);
    EXPECT_EQ(general().battleSoldierType, Trebuchets);
}

TEST_F(RebuildSoldiersDialog, ADoubleTapPaysForOnlyOneOffer) {
    openRebuild();
    requestOffer();  // the free one
    dontAskAgain(CostNotice::SoldierRebuilding);
    stage.tap("Ask anew");
    tap("Ask anew");
    // A second paid offer would cost another 10, leaving `goldBefore - 15`.
    EXPECT_EQ(G::charInfo.gold, goldBefore - 5);  // the price of the second offer of the day
}

TEST_F(RebuildSoldiersDialog, TheBackButtonReturnsToTheGeneralsDialog) {
    openRebuild();
    tap("Back");
    expect({"CCGeneralDialog"});
    EXPECT_FALSE(stage.shows("CCRebuildDialog"));
}

TEST_F(RebuildSoldiersDialog, AnOfferCannotBeAcceptedWhileTheNextOneIsOnItsWay) {
    openRebuild();
    requestOffer();
    // Makes sure that there is an offer to accept. Otherwise the missing packet below would prove
    // nothing.
    expect({"Trebuchets", "Vanguard"});
    dontAskAgain(CostNotice::SoldierRebuilding);
    stage.tap("Ask anew");
    tap("Take them");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildSoldier_Res>());
}

TEST_F(RebuildSoldiersDialog, AReopenedDialogShowsTheOfferWhenTheReplyArrives) {
    leaveBeforeTheOfferArrives();
    open("CCRebuildDialog");
    stage.settle();
    expect({"Trebuchets", "Vanguard"});
}

// The offer is still on its way. Until it arrives, the player can neither accept it nor ask for another one.
TEST_F(RebuildSoldiersDialog, AReopenedDialogRequestsNoSecondOfferBeforeTheFirstArrives) {
    leaveBeforeTheOfferArrives();
    ASSERT_TRUE(Openable::open("CCRebuildDialog"));  // doesn't wait for the offer
    stage.run(0.4f);
    // About 1.2 of the 2 seconds have passed here, and about 1.6 at "Take them", so both taps come
    // before the offer.
    stage.tap("Ask anew");
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("Today's first offer is free. See it?"));
    stage.tap("Take them");
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildSoldier_Res>());
    expect({"Trebuchets", "Vanguard"});
}

TEST_F(RebuildSoldiersDialog, TheOfferIsShownEvenIfTheReplyIsLost) {
    openRebuild();
    loseReply(stage, S_2_C_REBUILD_SOLDIER_IDS);
    requestOffer();
    stage.run(Timeout);
    expect({"Trebuchets", "Vanguard"});
    tap("Ask anew");
    EXPECT_FALSE(stage.shows("Today's first offer is free. See it?"));  // this was the free one
}

TEST_F(RebuildSoldiersDialog, AReopenedDialogShowsTheOfferEvenIfTheReplyIsLost) {
    // Has to come first, because the helper already sends the request whose reply is to be lost.
    loseReply(stage, S_2_C_REBUILD_SOLDIER_IDS);
    leaveBeforeTheOfferArrives();
    open("CCRebuildDialog");
    stage.run(Timeout);
    expect({"Trebuchets", "Vanguard"});
}

TEST_F(RebuildSoldiersDialog, TheFirstOfferOfTheNextDayIsFree) {
    openRebuild();
    requestOffer();
    tap("Ask anew");
    // Shows that today's free offer is used up, so the free one below can only come from the
    // change of day.
    EXPECT_FALSE(stage.shows("Today's first offer is free. See it?"));
    tap("Cancel");
    // This is less than 24 hours: what counts is the new day, not a full day since the last free
    // offer.
    Clock::advance(20 * 3600);  // into the next day
    stage.run(1);
    tap("Ask anew");
    expect({"Today's first offer is free. See it?"});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, goldBefore);
}

TEST_F(RebuildSoldiersDialog, TheGeneralsDialogShowsTheNewKindOfSoldiersWhenTheReplyArrives) {
    open("CCGeneralDialog");
    // Compares addresses, as the list holds pointers to the same objects as the map. The
    // difference is the index that `select` takes.
    const auto placeInTheList = std::ranges::find(G::generalList, &general()) - G::generalList.begin();
    CCGeneralsPanel::pThis->select(int(placeInTheList));
    tap("Rebuild");
    requestOffer();
    // Set only after the offer has arrived, so just the reply to "Take them" is late. "Back" is
    // tapped after 0.4 of its 1 second.
    stage.moveServer(1);
    stage.tap("Take them");
    stage.run(0.4f);
    stage.tap("Back");
    stage.settle();
    EXPECT_EQ(general().soldierType1, Trebuchets);
    expect({"CCGeneralDialog", "Trebuchets"});
}

TEST_F(RebuildSoldiersDialog, TheGeneralLeadsTheNewKindOfSoldiersEvenIfTheDialogIsClosedAtOnce) {
    openRebuild();
    requestOffer();
    stage.tap("Take them");
    tap("Back");
    EXPECT_EQ(general().soldierType1, Trebuchets);
    EXPECT_EQ(general().battleSoldierType, Trebuchets);
}

TEST_F(RebuildSoldiersDialog, ThePriceOfFurtherOffersRisesFrom5To20Gold) {
    openRebuild();
    const struct {
        uint32_t paidToday;  // how many offers the player has already paid for
        uint32_t price;
        const char* shownPrice;
    } cases[] = {{0, 5, "5 gold"}, {1, 10, "10 gold"}, {3, 20, "20 gold"}, {7, 20, "20 gold"}};
    // Without this, the first question would be about the free offer and show no price.
    G::allGeneralInfo.freeRebuildUsed = 1;
    for (const auto& [paidToday, price, shownPrice] : cases) {
        G::allGeneralInfo.paidRebuildCount = paidToday;
        // Forgets the request from the previous round, which would otherwise make the check for a
        // refusal fail.
        stage.sent.clear();
        // One gold too little must be refused, and the exact price must do: with 4 gold nothing is
        // sent for a price of 5, with 5 gold the request goes out.
        G::charInfo.gold = price - 1;
        tap("Ask anew");
        expect({"Another offer costs ", shownPrice});
        tap("OK");
        EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildSoldier>()) << price;
        tap("OK");  // closes the refusal
        G::charInfo.gold = price;
        tap("Ask anew"), tap("OK");
        EXPECT_TRUE(stage.hasSent<Packet_C2S_RebuildSoldier>()) << price;
    }
}

}  // namespace
