// Tests the edition for the Pelto platform: its recharge screen, and the player's friends.
#include <algorithm>

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

// The player has VIP level 9. He lacks 200 gold for the next one.
using PeltoRecharge = VeteranTest;

TEST_F(PeltoRecharge, TheScreenShowsTheGoldMissingForTheNextVipLevel) {
    open("CCChargeHanguo");
    expect({"You are VIP 9. Recharge 200 gold for VIP 10."});
    const std::string recharges50Gold = "did(Task.Recharge, 50) sendAccount()";
    arrives(recharges50Gold);
    stage.run(0.2f);
    expect({"You are VIP 9. Recharge 150 gold for VIP 10."});
}

TEST_F(PeltoRecharge, LargerAmountsBringExtraGold) {
    open("CCChargeHanguo");
    expect({"100 gold", "and 5 more"});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCChargeHanguo"));
}

TEST_F(PeltoRecharge, TheVipButtonReplacesTheScreenByTheVipLevels) {
    open("CCChargeHanguo");
    tap("VIP");
    expect({"CVIPPay"});
    EXPECT_FALSE(stage.shows("CCChargeHanguo"));
}

struct PeltoFriends : VeteranTest {
    static constexpr char SentGift[] = "d858_1.png";  // the grey sack beside a friend who has got today's gift
    // Buttons beside the friends, who are sorted by score. In his own row, the player turns gifts on and off.
    static constexpr CCPoint GiftForFirst{344, 325}, OwnSwitch{344, 185};

    PeltoFriends() {
        GameUserData::s_pelto_userid = "veteran";
        stage.device.answers["getFriendsJson"] = R"({"friends_info":[{"user_id":7,"nickname":"Lan"}]})";
        open("CCPeltoFriendDialog");
        stage.run(0.2f);
    }
    auto timesAsked(const char* path) {
        return std::ranges::count_if(stage.asked, [&](auto& one) { return one.url.find(path) != std::string::npos; });
    }
    // Before a gift, the platform sends the friend a message. `isDelivered` is "true", "false", or empty as long as the
    // platform hasn't answered.
    void sendGift(const char* isDelivered = "true") {
        stage.device.answers["getIsSendPeltoMsgSuc"] = isDelivered;
        stage.tap(GiftForFirst);
        tap("OK");
    }
    void inviteFriend() {
        tap("Invitations");
        tap("Invite");
        tap("OK");
    }
};

TEST_F(PeltoFriends, StoppingGiftsFromFriendsNeedsAConfirmation) {
    stage.tap(OwnSwitch);
    EXPECT_EQ(timesAsked("/message_block"), 0);  // this request would turn them off
    tap("OK");
    expect({"OFF"});
    stage.tap(OwnSwitch);
    expect({"ON"});
    EXPECT_EQ(timesAsked("/message_block"), 2);  // once for each change
}

TEST_F(PeltoFriends, AReceivedGiftBringsFoodAndDisappearsFromTheList) {
    const uint32_t food = G::charInfo.food;
    tap("Take");
    expect({"Peaches"});  // the sample server's name for 100 food
    EXPECT_EQ(G::charInfo.food, food + 100);
    tap("OK");
    EXPECT_FALSE(stage.shows("Take"));
}

TEST_F(PeltoFriends, AGiftIsSentOnlyIfThePlatformDeliversThePlayersMessage) {
    sendGift("false");  // not delivered
    EXPECT_EQ(timesAsked("/send_gift"), 0);
    EXPECT_FALSE(stage.shows(SentGift));
    tap("OK");  // closes the message that it has failed
    sendGift("true");
    EXPECT_EQ(timesAsked("/send_gift"), 1);
    expect({SentGift});
}

TEST_F(PeltoFriends, AGiftIsSentEvenIfThePlatformConfirmsItsMessageLate) {
    sendGift("");   // the platform hasn't confirmed the message yet
    stage.run(32);  // longer than the game waits for other replies
    stage.device.answers["getIsSendPeltoMsgSuc"] = "true";
    stage.run(0.5f);
    EXPECT_EQ(timesAsked("/send_gift"), 1);
}

TEST_F(PeltoFriends, AnInvitationBringsARewardAndIsCounted) {
    inviteFriend();
    expect({"Silver", "1/30"});  // the reward, and the first of today's 30 invitations
}

TEST_F(PeltoFriends, AFriendCannotBeInvitedTwice) {
    inviteFriend();
    tap("OK");  // closes the reward
    tap("Invite");
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the question that `inviteFriend` has confirmed
}

TEST_F(PeltoFriends, TheInvitationsAndGiftsOfTodayStartAgainOnTheNextDay) {
    sendGift();
    expect({SentGift});
    inviteFriend();
    tap("OK");  // closes the reward
    expect({"1/30"});
    Clock::advance(24 * 3600);
    tap("My friends");
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows(SentGift));
    expect({"0/30"});  // this page shows the number of invitations, too
}

TEST_F(PeltoFriends, QuickTapsPostAStoryOnlyOnce) {
    const CCPoint storyButton{655, 421};
    for (int i = 0; i < 4; ++i) stage.touchDown(storyButton), stage.touchUp(storyButton), stage.run(0.1f);
    EXPECT_EQ(std::ranges::count_if(stage.device.calls, [](auto& call) { return call.starts_with("peltoStory("); }), 1);
}

}  // namespace
