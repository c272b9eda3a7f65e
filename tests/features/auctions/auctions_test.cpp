#include "net/messages/auctions.h"

#include <algorithm>

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "state/event_details.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// Each player can bid once on a lot. Until the lot ends, nobody sees the bids of others. Each lot has one other bidder.
struct Auction : VeteranTest {
    static constexpr uint32_t FirstFee = 100, SecondFee = 50;  // a bid on the first or second lot also costs this much
    static constexpr const char *FirstRivalsBid = "900g", *SecondRivalsBid = "20g";
    static constexpr CCPoint Amount{343, 210}, Bid{463, 210};  // the field and the button of the first lot
    static constexpr CCPoint Outside{400, 440};                // a tap closes the keyboard

    Auction() { open("CPariteBusinessDialogNew"); }
    // Enters a bid on lot 0 or 1. The game then asks for a confirmation.
    void bid(int lot, const char* gold) {
        const CCPoint toLot{255 * float(lot), 0};
        stage.tap(Amount + toLot);
        stage.type(gold);
        stage.tap(Outside);
        stage.tap(Bid + toLot);
    }
    void endAuction() {
        Clock::advance(200);  // the first two lots end after three minutes
        stage.run(2);
    }
    void agree() {
        tap("OK");
        stage.run(0.5f);
    }
};

TEST_F(Auction, TheLotsShowThePlayersBidsInPlaceOfTheButtons) {
    bid(0, "500");
    EXPECT_TRUE(stage.mentions("Bid 500 gold, with a fee of 100, on "));
    agree();
    bid(1, "30");
    agree();
    expect({"Your bid: 500", "Your bid: 30"});
    EXPECT_FALSE(stage.shows("Bid"));
}

TEST_F(Auction, TheLotsShowWhenTheyBeginAndEnd) {
    G::s_activitycrossServerShopAuctionInfo.endTime = uint32_t(Clock::now() + 7200);
    stage.run(1.1f);
    const auto showsTime = [&](const char* begin, const char* end) {
        return std::ranges::any_of(
            stage.texts(), [=](const std::string& text) { return text.starts_with(begin) && text.ends_with(end); });
    };
    EXPECT_TRUE(stage.mentions("0 d 1 h 59 min"));  // until the whole auction ends
    EXPECT_TRUE(showsTime("00:02:5", ""));          // the first lot ends after three minutes
    EXPECT_TRUE(showsTime("00:01:5", " off"));      // the third one begins after two minutes
    EXPECT_TRUE(showsTime("00:03:5", " off"));      // the fourth one begins after four minutes
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CPariteBusinessDialogNew"));
}

TEST_F(Auction, AnOutbidPlayerGetsHisGoldBack) {
    const uint32_t gold = G::charInfo.gold;
    bid(0, "500");
    agree();
    EXPECT_EQ(G::charInfo.gold, gold - 500 - FirstFee);
    endAuction();
    expect({"Ended", FirstRivalsBid});
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(Auction, TheHighestBidderGetsTheLot) {
    const uint32_t gold = G::charInfo.gold, storedItems = G::charInfo.storageUsed;
    bid(1, "30");
    agree();
    endAuction();
    expect({"Ended", "30g"});
    EXPECT_TRUE(stage.mentions("Won by ") && stage.mentions("]veteran"));
    EXPECT_EQ(G::charInfo.gold, gold - 30 - SecondFee);
    EXPECT_GT(G::charInfo.storageUsed, storedItems);
}

TEST_F(Auction, BiddingNeedsVipLevel2) {
    G::charInfo.vipLevel = 1;
    bid(0, "950");
    expect({"Bids are taken from VIP 2 on"});
}

TEST_F(Auction, ABidIsReducedSoThatTheFeeCanBePaid) {
    G::charInfo.gold = 1000;
    bid(0, "950");
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerShopAuction>().gold, 1000 - FirstFee);
}

TEST_F(Auction, APlayerWhoCannotPayTheFeeCannotBid) {
    G::charInfo.gold = FirstFee - 1;
    bid(0, "950");
    expect({"0", "Enter your bid first"});  // the bid has been reduced to 0
}

TEST_F(Auction, ABidIsNotSentIfThePlayerHasSpentTheGoldBeforeHeConfirms) {
    G::charInfo.gold = 900 + FirstFee;
    bid(0, "900");
    --G::charInfo.gold;
    agree();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerShopAuction>());
}

TEST_F(Auction, NoSecondBidIsSentBeforeTheFirstIsShown) {
    stage.moveServer(1);
    bid(0, "70");
    stage.run(0.4f);  // until the game asks for a confirmation
    stage.tap("OK");
    stage.run(1.4f);  // the bid is accepted, but the new list of bids has not arrived yet
    stage.tap(Bid);
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the game doesn't ask for a confirmation again
    EXPECT_EQ(stage.timesSent<Packet_C2S_CrossServerShopAuction>(), 1);
}

TEST_F(Auction, TheWinningBidsAreShownAtTheEnd) {
    endAuction();
    expect({"Price", FirstRivalsBid, SecondRivalsBid});
}

TEST_F(Auction, NewLotsAppearAfterTheAuctionEnds) {
    bid(0, "1");  // the lowest possible bid
    agree();
    expect({"Your bid: 1"});
    Clock::advance(590);  // ten seconds before the next auction
    stage.run(2);
    EXPECT_FALSE(stage.shows("Bid"));  // the lots have ended
    stage.run(12);                     // the next auction has begun
    expect({"Bid", "100g"});           // the price is the fee again, and no longer the highest bid
    EXPECT_FALSE(stage.shows("Your bid: 1"));
}

TEST_F(Auction, OtherPlayersBidsDoNotInterruptTypingOrConfirmingABid) {
    const auto othersBid = [this] {
        arrives(sends(S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER, Packet_S2C_CrossServerShopAuctionOther{}));
        stage.run(0.5f);
    };
    stage.tap(Amount);
    stage.type("70");
    othersBid();
    expect({"70"});
    stage.tap(Outside);
    stage.tap(Bid);
    othersBid();
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_CrossServerShopAuction>().gold, 70u);
    expect({"Your bid: 70"});
}

}  // namespace
