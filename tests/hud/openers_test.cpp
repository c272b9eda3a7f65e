// Tests what the buttons of the overlay open.
#include <algorithm>

#include "engine/Screen.h"
#include "hud/EventIcons.h"
#include "HudTest.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/city_battle.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "net/messages/world.h"
#include "state/CCDataUitls.h"
#include "state/challenge_cup.h"
#include "state/cross_server.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/fields.h"
#include "state/GlobelValue.h"
#include "state/overlay.h"
#include "state/plunder.h"
#include "state/sea_trade.h"
#include "state/war_fight.h"
#include "state/web.h"
#include "ui/CCNoticeLayer.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct OverlayButtons : HudTest {
    // Confirms at most one box of each kind. A box left open could catch the taps meant for the
    // overlay in the next case.
    void closeBoxes() {
        for (const char* box : {"CCComfirmDialog", "CCOKDialog"})
            if (stage.shows(box)) tap("OK");
    }
};

// Each icon must open a dialog, another scene, a box, a toast or a web page.
TEST_F(OverlayButtons, EachEventIconOpensAScreenOrShowsAMessage) {
    setLevel(170);
    G::s_isSpecialVersion = true;
    for (const EventIcon& icon : eventIcons()) {
        enter<CCScene>();
        // Waits until the overlay has added what it shows by itself. The list of nodes taken
        // afterwards then lets isSeen tell new nodes from old ones.
        stage.run(1);
        const std::vector<CCNode*> before = stage.scene()->getChildren();
        // Accepts another scene, a toast, a new node or a web page. The download and progress
        // nodes don't count, so the test goes on waiting for what follows them.
        const auto isSeen = [&] {
            if (stage.scene() != hud->getParent() || !hud->m_noticeLayer->getChildren().empty()) return true;
            const auto isPage = [](const std::string& call) { return call.starts_with("toPay("); };
            const auto isNews = [&](CCNode* one) {
                const std::string name = Screen::className(typeid(*one));
                return !std::ranges::count(before, one) && name != "CCResourceDownload" && name != "CCProgress";
            };
            return std::ranges::any_of(stage.scene()->getChildren(), isNews) ||
                   std::ranges::any_of(stage.device.calls, isPage);
        };
        // A web page that an earlier icon opened must not count for this one.
        stage.device.calls.clear();
        icon.open(*hud);
        EXPECT_TRUE(stage.until(isSeen)) << icon.look.title.frame;
    }
}

TEST_F(OverlayButtons, OpeningTheArenaRequestsItemsAndFormations) {
    // With both flags cleared the arena can't use what is already loaded and has to ask the
    // server. The requests leave at once, while the dialog opens only later.
    G::isLoadItems = G::isloadFormationInfo = false;
    Openers::loadArenaRes(*hud);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EquipmentLoadAll>());
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AllFormationInfo>());
    EXPECT_TRUE(stage.until([&] { return stage.shows("CCAthleticsDialog"); }));
}

TEST_F(OverlayButtons, AnEventsDialogLoadsNewDetailsIfTheStoredOnesHaveExpired) {
    // The details are references to the game's own globals, so the loop can change them although
    // the table is constant.
    const struct {
        Openers::Opener* open;
        const char* screen;
        Packet_S2C_ActivityInfo& details;
        uint32_t type;
    } cases[] = {{Openers::loadEveryStepRes, "CCEveryStep", G::s_everyStepInfo, 28},
                 {Openers::menuLoginRewardCallback, "CCLoginRewardDialog", G::s_NewLoginActivityInfo, 42},
                 {Openers::menuDiscountShopCallback, "CCDiscountShopDialog", G::s_activityDiscountShopInfo, 61},
                 {Openers::loadInvestmentRes, "CCInvestmentDialog", G::s_investmentInfo, 27},
                 {Openers::loadSilverInvestmentRes, "CCInvestmentDialog", G::s_silverInvestmentInfo, 34}};
    for (const auto& [open, screen, details, type] : cases)
        for (const bool hasLast : {false, true}) {
            enter<CCScene>();
            // Lets late answers arrive first, which could otherwise overwrite the details that are
            // set below.
            stage.settle();
            if (hasLast)
                details.endTime = CCDataUitls::serverTime() - 60;  // details of the previous event, which has ended
            else
                details = {};
            open(*hud);
            EXPECT_TRUE(stage.until([&] { return stage.shows(screen); })) << screen;
            EXPECT_EQ(details.type, type);
            // The old details ended 60 seconds ago, so a limit of 30 seconds tells them from new
            // ones.
            EXPECT_GT(details.endTime, CCDataUitls::serverTime() - 30) << screen;
        }
}

TEST_F(OverlayButtons, ASecondTapWhileAnEventLoadsDoesNotOpenASecondDialog) {
    G::s_silverInvestmentInfo = {};
    // Gives a moment in which the details are there but the dialog isn't open yet. The second tap
    // falls into it, where a check of the details alone would open the dialog again.
    stage.moveServer(0.5);
    Openers::loadSilverInvestmentRes(*hud);
    ASSERT_TRUE(stage.until([] { return G::s_silverInvestmentInfo.type == 34; }));
    stage.run(0.1f);
    Openers::loadSilverInvestmentRes(*hud);
    stage.run(4);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Roads"), 1);
    // One tap has to close the only dialog. A second one below it would still be found.
    stage.tap("c52_1.png");
    EXPECT_FALSE(stage.shows("CCInvestmentDialog"));
}

TEST_F(OverlayButtons, ButtonsOpenTheirDialogsAtTheRequiredZOrder) {
    const struct {
        Openers::Opener* open;
        const char* screen;
        int z;
    } cases[] = {
        {Openers::loadTavernRes, "CCTarvernDialog", 58},       {Openers::loadArenaRes, "CCAthleticsDialog", 50},
        {Openers::menuFindSysCallback, "CCFindSysDialog", 50}, {Openers::menuChatCallback, "CCChatDialog", 55},
        {Openers::menuLTCallback, "CCComfirmDialog", 60},      {Openers::menuGZCallback, "CCComfirmDialog", 55}};
    // At this level the last button shows only a box instead of entering its battle.
    setLevel(59);
    for (const auto& one : cases) {
        // A new scene for each case removes the dialog before it. The last two buttons open boxes
        // of the same class, and the search could otherwise find the wrong one.
        enter<CCScene>();
        one.open(*hud);
        ASSERT_TRUE(stage.until([&] { return stage.shows(one.screen); })) << one.screen;
        EXPECT_EQ(Screen::find(one.screen).node->getZOrder(), one.z) << one.screen;
    }
}

TEST_F(OverlayButtons, TheCourtSaysWhyThePlayerCannotEnter) {
    // The first three answers have their own texts. The number 255 stands for an answer without
    // one, which gets the general refusal.
    const struct {
        int standing;
        const char* text;
    } cases[] = {{1, "Your main building is too low for politics."},
                 {2, "Your country has no king yet."},
                 {3, "You hold no office."},
                 {255, "The court does not receive anybody now."}};
    for (const auto& [standing, text] : cases) {
        stage.server("on(C_2_S_LOAD_MAIN_INFO, function() send(S_2_C_LOAD_MAIN_INFO, u8(" + std::to_string(standing) +
                     "), u32(0), u8(0)) end)");
        press(Openers::menuPoliticsCallback);
        EXPECT_TRUE(stage.shows(text)) << standing;
        closeBoxes();
    }
}

TEST_F(OverlayButtons, ThePiratesIconOnlyShowsAMessageAfterTheirDefeat) {
    // Sets the answer to the overlay's question and sends the state of the pirates at once. The
    // frame lets that state arrive before the button is pressed.
    const auto pirates = [&](int state, int hangUp) {
        stage.server("on(C_2_S_SEA_AGGRESSION_HANG_UP_INFO, function() send(S_2_C_SEA_AGGRESSION_HANG_UP_INFO, u8(" +
                     std::to_string(hangUp) + "), u32(0), u32(0)) end)" + "send(S_2_C_SEA_AGGRESSION_STATE, u8(" +
                     std::to_string(state) + "))");
        stage.frame();
        press(Openers::menuKjhdCallback);
    };
    pirates(2, 1);
    expect({"The pirates have been driven off today."});
    closeBoxes();
    // The second option is active. The player switches it off by pressing it again.
    pirates(2, 0x42);
    expect({"Defence against the pirates", "d603.png"});
    // Tapping the active option sends 0, which means none. The row 40 units below it sends its own
    // number, 3.
    stage.tap(CCPoint{262, 240});
    EXPECT_EQ(stage.lastSent<Packet_C2S_SeaAggressionHangUp>().option, 0u);
    EXPECT_FALSE(stage.shows("d603.png"));
    stage.tap(CCPoint{262, 200});
    EXPECT_EQ(stage.lastSent<Packet_C2S_SeaAggressionHangUp>().option, 3u);
    tap("Close");
    EXPECT_FALSE(stage.shows("KjhdLayer"));
}

TEST_F(OverlayButtons, ThePanelOfBattlesShowsOnlyOpenBattles) {
    // Returns one digit for each battle, in this order: the challenge, the pirates, the fight for
    // the king and the battle between servers. A 1 means that its icon is visible.
    const auto shown = [&] {
        std::string all;
        for (const char* picture : {"95_1.png", "f159_1.png", "f131_1.png", "f200_1.png"})
            all += stage.shows(picture) ? '1' : '0';
        return all;
    };
    G::s_isChallenge = G::s_isPirate = G::s_isKingFight = G::s_isCrossServerBattle = true;
    G::s_activityCountriesJudegeBattleInfo.endTime = 5;
    G::gameTime.year = 190;
    G::s_isPirate = false;
    setLevel(100);
    press(Openers::menuOpenedActivityCallback);
    // The pirates are switched off, and level 100 is still too low for the battle between servers.
    EXPECT_EQ(shown(), "1010");
    // While the panel is open, the battle between servers can still appear in it, but the pirates can't.
    G::s_isPirate = true;
    setLevel(130);
    stage.run(1);
    EXPECT_EQ(shown(), "1011");
    tap("c52_1.png");
    press(Openers::menuOpenedActivityCallback);
    // The pirates appear only now, because the panel decides about them when it opens.
    EXPECT_EQ(shown(), "1111");
    setLevel(60);
    stage.run(1);
    // At level 60 only the challenge is left. The others disappear while the panel stays open.
    EXPECT_EQ(shown(), "1000");
    setLevel(130);
    G::s_isKingFight = false;
    stage.run(1);
    // The pirates return with the level, since the panel had them when it was opened. Only the
    // fight for the king is missing now.
    EXPECT_EQ(shown(), "1101");
    G::seaAggressionState.state = 2;  // the pirates haven't arrived yet, so their scene doesn't open
    tap("f159_1.png");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_SeaAggressionHangUpInfo>());
    // A year earlier, the pirates and the battle between servers are closed even at level 130.
    G::gameTime.year = 189;
    stage.run(1);
    EXPECT_EQ(shown(), "1000");
    G::s_isChallenge = G::s_isPirate = G::s_isCrossServerBattle = false;
}

TEST_F(OverlayButtons, TheAreaMapOpensOnThePageWithThePlayersOwnCity) {
    G::charInfo.worldId = 3;
    G::charInfo.areaPage = 7;
    // Page 50 is left over from earlier browsing. The area map has to go to page 7, the city's own
    // page, and the resource map has to ask for page 1.
    G::areaPage = G::resourcePage = 50;
    press(Openers::menuAreaCallback);
    EXPECT_EQ(G::areaPage, 7);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AreaGetMaxSeqNo>().worldId, 3u);
    stage.sent.clear();
    enter<CCScene>();
    press(Openers::menuResourceCallBack);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AreaResInfo>().page, 1u);
    // The game must not request a page again that it already knows.
    stage.server(
        "local fields = {} for i = 1, 20 do fields[i] = i end "
        "send(S_2_C_AREA_RES_INFO, u32(3), u32(1), rows(u8, fields, function(id) return "
        "u32(id), text(36, 'Zhao'), text(9), u8(0), u32(60) end))");
    stage.frame();
    // Empties what the screen shows, so the 20 fields can only come from the page that the game
    // has stored.
    G::areaResInfo = {};
    // The first visit sent the same request, which would otherwise still be found.
    stage.sent.clear();
    enter<CCScene>();
    press(Openers::menuResourceCallBack);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AreaResInfo>());
    EXPECT_EQ(G::areaResInfo.fields.size(), 20u);
}

TEST_F(OverlayButtons, TheWarForTheWorldShowsWhyItIsStillClosed) {
    G::s_worldCityPrepare = {};
    G::s_worldCityIsStart = {};
    // The two timers run side by side. After 60 seconds the first is over and the second has
    // almost 30 seconds left, so the second press meets the time between them.
    G::s_worldCityPrepare.start.start(60);
    G::s_worldCityIsStart.start.start(90);
    press(Openers::menuWarFight);
    expect({"The armies are still gathering."});
    closeBoxes();
    stage.run(60);
    press(Openers::menuWarFight);
    expect({"The war is about to begin."});
}

TEST_F(OverlayButtons, TheGuideAtTheWarsIconStaysUntilThePlayerTapsTheIcon) {
    const CCPoint icon{300, 300};
    hud->addButton(hud->m_topMenu, {0, "f184", "", icon}, Openers::menuWarFight);
    // The guide appears after a delay, so the test waits before it taps. A tap far from the icon
    // must neither reach the icon nor close the guide.
    hud->m_iconMenu->delayFirstWarFightDialog(icon);
    stage.run(2);
    stage.tap(CCPoint{500, 300});
    EXPECT_TRUE(stage.shows("UI/QT012_2.png"));
    stage.tap(CCPoint{347, 292});  // taps the upper right part of the circle around the icon
    EXPECT_FALSE(stage.shows("UI/QT012_2.png"));
}

TEST_F(OverlayButtons, TappingTheIconOfAWarRewardShowsHowMuchSilverThePlayerReceives) {
    // The reward depends on the rank and on the value. At rank 2 the value 120 brings 300
    // contribution, but 10 brings nothing. With the value 49 it falls from 190 at rank 60 to 70 at
    // rank 100, and rank 101 gets no less than that.
    const struct {
        int kind, rank, value;
        const char* text;
    } cases[] = {
        {0, 2, 120, "300 contribution and 20000 silver"}, {0, 2, 10, "0 contribution and 0 silver"},
        {0, 60, 49, "190 contribution and 10600 silver"}, {0, 100, 49, "70 contribution and 5000 silver"},
        {0, 101, 49, "70 contribution and 5000 silver"},
    };
    for (const auto& [kind, rank, value, text] : cases) {
        arrives("send(S_2_C_WORLD_CITY_REWARD_INDEX, u32(" + std::to_string(kind) + "), u32(" + std::to_string(rank) +
                "), u32(1), u32(" + std::to_string(value) + "))");
        Openers::menuWarFightReward(*hud, kind);
        stage.run(0.4f);  // until the player has seen the box
        EXPECT_TRUE(stage.shows(text)) << text;
        // The claim is sent when the player confirms the box, so the request is checked only after
        // this.
        closeBoxes();
        EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityRewardGain>().kind, uint32_t(kind));
    }
    // A kind of -1 means that no reward is waiting. It can't be 0, because 0 is a kind of its own.
    EXPECT_EQ(G::s_worldCityLHReward.kind, -1);
}

TEST_F(OverlayButtons, TheServerIsAskedTwiceWhetherThePlayerMayJoinABattleBetweenServers) {
    setLevel(99);
    press(Openers::menuGZCallback);
    // Below level 100 the game refuses by itself and doesn't trouble the server.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleAttend>());
    closeBoxes();
    setLevel(100);
    // The first request gets 0 and the next one 2, which leads to the message. The request to
    // leave gets no answer, so the game mustn't wait for one.
    stage.server(
        "attends = 0 on(C_2_S_CROSS_SERVER_BATTLE_LEAVE, function() end) "
        "on(C_2_S_CROSS_SERVER_BATTLE_ATTEND, function() attends = attends + 1 "
        "send(S_2_C_CROSS_SERVER_BATTLE_ATTEND_RESPONSE, u8(attends == 1 and 0 or 2), chars(19)) end)");
    Openers::menuGZCallback(*hud);
    EXPECT_TRUE(stage.until([&] { return stage.shows("You have left the battle a moment ago."); }));
    std::vector<uint32_t> ids;
    for (const auto& message : stage.sent) {
        uint32_t id;
        // The number of a message is in its first four bytes. They are copied because the
        // characters needn't be aligned for an integer.
        memcpy(&id, message.data.data(), 4);
        if (id == 569 || id == 573) ids.push_back(id);
    }
    // The game asks to join (569), leaves the old battle (573) and asks again.
    EXPECT_EQ(ids, (std::vector<uint32_t>{569, 573, 569}));
}

TEST_F(OverlayButtons, EachPartOfACompensationIsAnnounced) {
    // The answer consists of 24 amounts without names: the place decides what each one is. The
    // first is silver and the twentieth travel dice.
    stage.server(
        "on(C_2_S_GLOBAL_COMPENSATION_DRAW, function() local all = {} for i = 1, 24 do all[i] = i32(i == 1 and 5 or i "
        "== 20 and 7 or 0) end "
        "send(S_2_C_GlOBAL_COMPENSATION_DRAW, table.concat(all)) end)");
    G::s_globalCompensationInfo.until = 9;
    press(Openers::menuGolbaleRewardCallback);
    expect({"For the interruption: Silver*5", "For the interruption: Travel dice*7"});
    // The end time falls from 9 to 0 with the answer, so the compensation can't be taken again.
    EXPECT_EQ(G::s_globalCompensationInfo.until, 0u);

    G::s_crossServerPlunderWarSendWeekReward.reward = 12;
    press(Openers::menuCrossPlunderBattleRewardCallback);
    expect({"This week's plunder has brought you 12 points."});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerPlunderWarTakeReward>());
}

TEST_F(OverlayButtons, OneTapTakesTheVipGiftsOfAllNewLevels) {
    stage.server("on(C_2_S_DRAW_VIP_REWARD, function() send(S_2_C_DRAW_VIP_REWARD, u32(0)) end)");
    G::charInfo.vipLevel = 5;
    // The gifts up to level 2 have been taken, so a single tap covers levels 3, 4 and 5.
    G::charInfo.levelGift = 2;
    press(Openers::vipLvlGiftCallback);
    expect({"Your VIP gifts are here!"});
    EXPECT_EQ(G::charInfo.levelGift, 5u);
}

TEST_F(OverlayButtons, TheRechargeButtonOpensThePaymentThatFitsTheEdition) {
    G::s_isUserOurPay_to_OtherSDKState = 1;
    // The mode comes from the device. In the mode for web payment the channel decides as well, so
    // the last two cases differ only in the channel.
    const struct {
        const char *mode, *channel, *call;
    } cases[] = {
        {"other_sdk", "tamselSdk", "pay_tamselSdk"},
        {"webpay", "zarvotg", "openPaySdk"},
        {"webpay", "kepmorl", "toPay"},
    };
    for (const auto& [mode, channel, call] : cases) {
        // Calls of the previous case must not be counted, since exactly one payment has to start.
        stage.device.calls.clear();
        stage.device.answers["getChanelPlatFormPay"] = mode;
        G::current_chanel_flag = channel;
        press(Openers::menuChargeCallback);
        tap("OK");
        // Only the beginning of a call is compared, because its arguments follow the name.
        const auto names = [&](const std::string& one) { return one.starts_with(call); };
        EXPECT_EQ(std::ranges::count_if(stage.device.calls, names), 1) << channel;
    }
    G::s_isUserOurPay_to_OtherSDKState = 0;
}

TEST_F(OverlayButtons, GiftsArriveEvenIfThePlayerEntersAnotherMapBeforeTheReply) {
    setLevel(20);
    G::charInfo.vipLevel = 5;
    G::charInfo.levelGift = 2;
    G::charInfo.battleReward = 1;
    stage.server(R"(
        on(C_2_S_DRAW_VIP_REWARD, function() after(2, function() send(S_2_C_DRAW_VIP_REWARD, u32(0)) end) end)
        on(C_2_S_CITY_DEFENSE_BATTLE_TAKE_REWARD, function() after(2, function()
            send(S_2_C_CITY_DEFENSE_BATTLE_TAKE_REWARD_RES, u8(0), u32(8000), u32(120)) end) end))");
    press(Openers::vipLvlGiftCallback);
    press(Openers::menuCityBattleReward);
    // Both answers take two seconds, so they reach a new overlay. The gifts and the reward have to
    // be booked all the same.
    enter<CCScene>();
    stage.run(3);
    expect({"Your VIP gifts are here!"});
    EXPECT_EQ(G::charInfo.levelGift, 5u);
    EXPECT_EQ(G::charInfo.battleReward, 0);
}

TEST_F(OverlayButtons, TheCompensationIsAnnouncedEvenIfItsIconIsTappedTwice) {
    stage.settle();
    stage.moveServer(0);
    stage.sent.clear();
    // Both taps come before the stage runs again, so the second one finds the first still without
    // an answer. It must not suppress the announcement.
    Openers::menuGolbaleRewardCallback(*hud);
    Openers::menuGolbaleRewardCallback(*hud);
    stage.run(0.3f);
    expect({"For the interruption: Silver*1000"});
}

// If the scene changes while the player reads what he has won, he must be able to claim the reward later.
TEST_F(OverlayButtons, AWarRewardStaysAvailableUntilItIsClaimed) {
    setLevel(20);
    arrives("send(S_2_C_WORLD_CITY_REWARD_INDEX, u32(1), u32(5), u32(0), u32(0))");
    stage.run(0.6f);
    tap("f196.png");
    EXPECT_TRUE(stage.shows("CCComfirmDialog"));
    // The box is gone with its scene, and nothing has been confirmed. The new overlay has to offer
    // the icon again.
    enter<CCScene>();
    stage.run(0.6f);
    tap("f196.png");
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_WorldCityRewardGain>());
    // After the claim the icon must not return, even when the overlay has had as much time as it
    // needed to show it before.
    stage.run(0.6f);
    EXPECT_FALSE(stage.shows("f196.png"));
}

}  // namespace
