// Tests the edition for the Pelto platform: its recharge screen, and the player's friends.
#include <algorithm>

#include "engine/Clock.h"
#include "net/messages/character.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

struct PeltoEdition : VeteranTest {
    static constexpr char SentGift[] = "d858_1.png";  // the grey sack beside a friend who has got today's gift
    // Buttons beside the friends, who are sorted by score. In his own row, the player turns gifts on and off.
    static constexpr CCPoint GiftForFirst{344, 325}, OwnSwitch{344, 185};

    auto timesAsked(const char* path) {
        return std::ranges::count_if(stage.asked, [&](auto& one) { return one.url.find(path) != std::string::npos; });
    }
};

TEST_F(PeltoEdition, TheRechargeScreenShowsTheGoldMissingForTheNextVipLevel) {
    open("CCChargeHanguo");
    expect({"You are VIP 9. Recharge 200 gold for VIP 10.", "and 5 more"});
    arrives("did(Task.Recharge, 50) sendAccount()");
    stage.run(0.2f);
    expect({"You are VIP 9. Recharge 150 gold for VIP 10."});
}

TEST_F(PeltoEdition, StoppingGiftsFromFriendsNeedsAConfirmation) {
    GameUserData::s_pelto_userid = "veteran";
    open("CCPeltoFriendDialog");
    stage.run(0.2f);
    stage.tap(OwnSwitch);
    EXPECT_EQ(timesAsked("/message_block"), 0);
    tap("OK");
    expect({"OFF"});
    stage.tap(OwnSwitch);
    expect({"ON"});
    EXPECT_EQ(timesAsked("/message_block"), 2);
}

TEST_F(PeltoEdition, AGiftIsSentOnlyIfThePlatformDeliversThePlayersMessage) {
    stage.device.answers["getFriendsJson"] = R"({"friends_info":[{"user_id":7,"nickname":"Lan"}]})";
    open("CCPeltoFriendDialog");
    stage.run(0.2f);
    const uint32_t food = G::charInfo.food;
    tap("Take");
    expect({"Peaches"});
    EXPECT_EQ(G::charInfo.food, food + 100);
    tap("OK");
    EXPECT_FALSE(stage.shows("Take"));

    for (const char* outcome : {"false", "true"}) {
        stage.device.answers["getIsSendPeltoMsgSuc"] = outcome;
        stage.tap(GiftForFirst);
        tap("OK");
        if (stage.shows("CCComfirmDialog")) tap("OK");
    }
    EXPECT_EQ(timesAsked("/send_gift"), 1);
    expect({SentGift});

    tap("Invitations");
    tap("Invite");
    tap("OK");
    expect({"Silver", "1/30"});
    tap("OK");
    tap("Invite");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(PeltoEdition, TheInvitationsAndGiftsOfTodayStartAgainOnTheNextDay) {
    stage.device.answers["getFriendsJson"] = R"({"friends_info":[{"user_id":7,"nickname":"Lan"}]})";
    open("CCPeltoFriendDialog");
    stage.run(0.2f);
    stage.tap(GiftForFirst);
    tap("OK");
    expect({SentGift});
    tap("Invitations");
    tap("Invite");
    tap("OK");
    tap("OK");
    expect({"1/30"});
    Clock::advance(86400);
    tap("My friends");
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows(SentGift));
    tap("Invitations");
    expect({"0/30"});
}

TEST_F(PeltoEdition, QuickTapsPostAStoryOnlyOnce) {
    open("CCPeltoFriendDialog");
    stage.run(0.2f);
    const CCPoint storyButton{655, 421};
    for (int i = 0; i < 4; ++i) stage.touchDown(storyButton), stage.touchUp(storyButton), stage.run(0.1f);
    EXPECT_EQ(std::ranges::count_if(stage.device.calls, [](auto& call) { return call.starts_with("peltoStory("); }), 1);
}

TEST_F(PeltoEdition, AGiftIsSentEvenIfThePlatformConfirmsItsMessageLate) {
    open("CCPeltoFriendDialog");
    stage.run(0.2f);
    stage.device.answers["getIsSendPeltoMsgSuc"] = "";
    stage.tap(GiftForFirst);
    tap("OK");
    stage.run(32);
    stage.device.answers["getIsSendPeltoMsgSuc"] = "true";
    stage.run(0.5f);
    EXPECT_EQ(timesAsked("/send_gift"), 1);
}

}  // namespace
