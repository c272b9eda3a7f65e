/*
 * Opens campaign maps of each kind (normal, hard, elite, event and harbour) and checks which
 * armies, portals and arrows they offer as progress arrives. The fixture enters a map, waits until
 * it has settled and then finds its buttons by number. Small server scripts answer the requests or
 * push news, and the tests read the result from the buttons, from the texts on the screen and from
 * the last request sent. Much of the player's state is global, so a test sets what it needs before
 * it enters a map.
 */
#include "state/campaign.h"

#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/overlay.h"
#include "scenes/campaign/CCGameCampainLayer.h"
#include "scenes/CCGameCampainSence.h"
#include "state/chat.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/MyMenu.h"

namespace {

namespace G = GlobelValue;
using Scene = CCGameCampainSence;

struct CampaignMap : PlayerTest {
    CCLayerPanZoom* map = nullptr;

    // An openedArmy of -1 opens the map without a dialog.
    void enter(int campaign, int kind, int openedArmy = -1) {
        CCDirector::shared().replaceScene(make<Scene>(campaign, kind, openedArmy));
        look();
    }
    // Must be called again after each change of scene before the map is used, because the old
    // pointer belongs to the scene that was replaced. The 2.5 seconds leave time for the change
    // and for the first answer from the server.
    void look() {
        stage.run(2.5f);
        map = static_cast<CCLayerPanZoom*>(stage.scene()->getChildByTag(10)->getChildren().front());
    }
    // Armies and portals share one menu and one range of numbers; in campaign 2, for example, 5 is
    // an army and 6 a portal. Returns null for an unknown number, which the callers do not check.
    CCNode* button(int ident) {
        for (CCNode* child : map->getChildren())
            if (auto* menu = dynamic_cast<MyMenu*>(child)) return menu->getChildByTag(ident);
        return nullptr;
    }
    // Makes the server report the given armies as beaten, whichever campaign is asked for. For
    // campaign 1 and the text "1, 2" it sends the campaign 1, the count 2, and then 1 and 2.
    void passed(const char* stages) {
        stage.server(
            "on(C_2_S_ENTER_INSTANCE, function(message) message:u8() "
            "send(S_2_C_INSTANCE_INFO, u32(message:u32()), rows(u8, {" +
            std::string(stages) + "}, u32)) end)");
    }
    // Returns one character for each army: "." is hidden, "!" is open or will open next, "x" is beaten, "t" is beaten
    // and its general is now in the tavern, "-" has no sign.
    std::string signs(int count) {
        std::string all;
        for (int i = 1; i <= count; ++i) {
            const CCNode* one = button(i);
            const CCNode* badge = one->getChildByTag(886);
            const std::string picture = badge ? badge->pictureName() : "";
            // Visibility is checked first, so a hidden army gives a dot even if it has a badge.
            all += !one->isVisible()            ? '.'
                   : picture == "FBicon_06.png" ? '!'
                   : picture == "FBicon_07.png" ? 'x'
                   : picture == "FBicon_08.png" ? 't'
                                                : '-';
        }
        return all;
    }
    // Relies on the markers' node being the last child of the map. It holds one child for each
    // marked place.
    int markers() { return int(map->getChildren().back()->getChildren().size()); }
};

TEST_F(CampaignMap, BeatingAnArmyUnlocksTheNextOnes) {
    const struct {
        const char *passed, *signs;
        int open;
    } cases[] = {{"", "!!!..", 1}, {"1", "x!!!.", 2}, {"1, 2, 99", "xx!!!", 2}, {"1, 2, 3, 4, 5", "xxxtt", 1}};
    // Signs run ahead of markers: before the first victory three armies have a sign, but only one
    // has a marker. The number 99 belongs to no army here and must change nothing.
    for (const auto& one : cases) {
        passed(one.passed);
        enter(1, Scene::Normal);
        EXPECT_EQ(signs(5), one.signs) << one.passed;
        EXPECT_EQ(markers(), one.open) << one.passed;
    }
}

TEST_F(CampaignMap, LeavesNoGapAtTheSidesOrTheTopOfTheScreen) {
    passed("1, 2, 3, 4");
    enter(1, Scene::Normal);
    expect({"FBicon_01.png"});  // the next army is on the screen
    const CCRect bounds = map->boundingBox();
    EXPECT_LE(bounds.origin.x, 0);
    EXPECT_GE(bounds.right(), 800);
    EXPECT_GE(bounds.top(), 480);
}

TEST_F(CampaignMap, AnOpenPortalLeadsToTheNextCampaign) {
    passed("1, 2, 3, 4");
    enter(2, Scene::Normal);
    EXPECT_FALSE(button(6)->isVisible());
    stage.server("send(S_2_C_ADD_PASS_NPCID, u32(2), u32(5))");
    stage.settle();
    EXPECT_TRUE(button(6)->isVisible());
    // Activates the button directly, so it does not matter which part of the map is on the screen.
    static_cast<CCMenuItem*>(button(6))->activate();
    stage.run(1.5f);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EnterInstance>().campaignId, 3u);
}

// If a beaten army and a portal lie in the same place, the portal must get the tap.
TEST_F(CampaignMap, ATapHitsThePortalEvenIfABeatenArmyIsThere) {
    passed("1, 2, 3, 4, 5");
    enter(2, Scene::Normal);
    button(5)->setPosition(button(6)->getPosition());
    // Moves the map until the portal lies in the middle of the screen. At scale 2, a portal at
    // (100, 50) needs the map at (200, 140), because 200 + 2 * 100 = 400 and 140 + 2 * 50 = 240.
    map->setPosition(CCPoint{400, 240} - button(6)->getPosition() * map->getScale());
    tap(Stage::toPoints(button(6)->convertToScreen(middle(button(6)))));
    stage.run(1.5f);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EnterInstance>().campaignId, 3u);
}

TEST_F(CampaignMap, EventAndEliteCampaignsRequestTheirOwnProgress) {
    // The request for an event map carries this type as the event's id, next to the campaign's own
    // number.
    G::camActivity.type = 34;
    stage.server(
        "on(C_2_S_ACTIVITY_INSTANCE_INFO, function() "
        "send(S_2_C_ACTIVITY_INSTANCE_INFO, u32(3), u8(1), u32(1)) end)");
    enter(3, Scene::Event);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_ActivityInstanceInfo>().eventId, 34u);
    EXPECT_TRUE(Scene::isInActivity);
    EXPECT_TRUE(button(3)->isVisible());

    G::charInfo.campaignId = 2;
    enter(4, Scene::Elite);
    EXPECT_FALSE(Scene::isInActivity);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EliteInstanceEnter>().layerId, 4u);
    EXPECT_EQ(G::charInfo.campaignId, 2u);
    EXPECT_TRUE(button(10)->isVisible());
    // An elite map shows its armies before they can be attacked. The second one is not open yet,
    // so its button does nothing, while the first one opens the dialog.
    static_cast<CCMenuItem*>(button(2))->activate();
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CCArmyDialog"));
    static_cast<CCMenuItem*>(button(1))->activate();
    stage.run(0.1f);
    expect({"CCArmyDialog", "Scouts", "+8%", "+120", "-5%"});
}

TEST_F(CampaignMap, TheEventOfTheSkillBooksHasItsOwnMap) {
    logIn("veteran");
    // For this event the status is passed as the campaign number, and the campaign that opens must
    // be 147.
    enter(int(G::skillBookCamActivity.status), Scene::Event);
    EXPECT_EQ(G::activity_cam_info.campaignId, 147u);
    static_cast<CCMenuItem*>(button(1))->activate();
    stage.run(0.1f);
    expect({"CCArmyDialog", "The book thieves"});
}

// Answers to requests from other maps may arrive first. The map must ignore them.
TEST_F(CampaignMap, IgnoresTheProgressOfOtherMaps) {
    // Leaves both requests unanswered, so the map knows only what the test sends by hand.
    stage.server("on({ C_2_S_ENTER_INSTANCE, C_2_S_ELITE_INSTANCE_ENTER }, function() end)");
    enter(2, Scene::Normal);
    arrives("send(S_2_C_INSTANCE_INFO, u32(1), u8(5), u32(1), u32(2), u32(3), u32(4), u32(5))");
    stage.frame();
    // Five beaten armies were reported, but for campaign 1. Campaign 2 still waits for its own
    // answer and hides all five.
    EXPECT_EQ(signs(5), ".....");
    arrives("send(S_2_C_INSTANCE_INFO, u32(2), u8(1), u32(1))");
    stage.frame();
    EXPECT_EQ(signs(5), "x!!!.");

    enter(4, Scene::Elite);
    // An answer for a normal campaign must not count as progress on the elite map, or the map
    // would mark its first army.
    arrives("send(S_2_C_INSTANCE_INFO, u32(2), u8(0))");
    stage.frame();
    EXPECT_EQ(markers(), 0);
    arrives("send(S_2_C_ELITE_INSTANCE_PROCESS, u32(4), u32(5))");
    stage.frame();
    // Five armies of layer 4 are beaten, so the sixth is the one that can be attacked.
    static_cast<CCMenuItem*>(button(6))->activate();
    stage.run(0.1f);
    expect({"CCArmyDialog"});
}

TEST_F(CampaignMap, AnInvitationOpensTheTeamDialogOnlyOnce) {
    G::m_chatAutoJoinTeam = true;
    G::m_chatAutoJoinTeamStr = {"18", "1", "", "7", "5"};
    stage.server("on(C_2_S_MUTI_NPC_BATTLE_SHOW, function() end)");
    enter(1, Scene::Normal);
    expect({"CCArmyGroupFightDialog"});
    tap("c52_1.png");
    // News of a beaten army updates the open map. Neither this nor a new map may open the dialog
    // again, since the invitation has been used up.
    arrives("send(S_2_C_ADD_PASS_NPCID, u32(1), u32(1))");
    stage.frame();
    EXPECT_FALSE(stage.shows("CCArmyGroupFightDialog"));
    enter(1, Scene::Normal);
    EXPECT_FALSE(stage.shows("CCArmyGroupFightDialog"));
}

// Campaigns at sea, event campaigns and elite maps must not change the player's current campaign on land.
TEST_F(CampaignMap, EliteAndEventMapsDoNotChangeTheCurrentCampaign) {
    G::charInfo.campaigns = {1, 2, 3, 100};
    G::charInfo.campaignId = 2;
    // The elite map must come last, because the steps after the loop need it to be open.
    for (const auto& [campaign, kind] : {std::pair(100, Scene::Harbour), {3, Scene::Event}, {2, Scene::Elite}}) {
        enter(campaign, kind);
        EXPECT_EQ(G::charInfo.campaignId, 2u) << kind;
    }
    EXPECT_EQ(G::charInfo.seaCampaignId, 100u);
    // The open elite map has the same number as the campaign "Burning ferry". The dialog must still open the campaign.
    open("CampaginDialog");
    stage.run(0.5f);
    tap("Burning ferry");
    stage.run(1.5f);
    // Both maps have the number 2, so only the kind shows that the scene was really replaced.
    EXPECT_EQ(dynamic_cast<Scene&>(*stage.scene()).m_kind, Scene::Normal);
    // If the player chooses the campaign that is already open, nothing changes.
    CCScene* shown = stage.scene();
    open("CampaginDialog");
    stage.run(0.5f);
    tap("Burning ferry");
    EXPECT_EQ(stage.scene(), shown);
}

TEST_F(CampaignMap, TheMapCanOpenTogetherWithTheDialogOfAnArmy) {
    enter(1, Scene::Normal, 3);
    expect({"CCArmyDialog", "Supply camp"});
}

TEST_F(CampaignMap, TheArrowToANewCampaignAppearsWhileTheMapIsOpen) {
    G::charInfo.campaigns = {1};
    enter(1, Scene::Normal);
    EXPECT_FALSE(stage.shows("d361.png"));
    // Two campaigns are added at once: 2, which the arrow leads to, and 10001, the hard version of
    // campaign 1.
    stage.server("send(S_2_C_ADD_NEW_INSTANCE, u8(2), u32(2), u32(10001))");
    stage.run(1.1f);
    tap("d361.png");
    stage.run(1.5f);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EnterInstance>().campaignId, 2u);
    look();
    tap("d360.png");
    stage.run(1.5f);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EnterInstance>().campaignId, 1u);
    // The second campaign is open, so the first one counts as passed, and the hard version of the first one is
    // available.
    tap("Hard");
    stage.run(1.5f);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EnterInstance>().campaignId, 10001u);
    look();
    tap("Ordinary");
    stage.run(1.5f);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EnterInstance>().campaignId, 1u);
}

TEST_F(CampaignMap, TheListOfCampaignsOpensAtThePageOfTheCurrentOne) {
    G::charInfo.campaigns = {1, 2, 10001, 999};
    // These entries only make the list long enough for a second page.
    for (int i = 0; i < 15; ++i) G::charInfo.campaigns.push_back(3);
    G::charInfo.campaignId = 3;
    open("CampaginDialog");
    tap("c52_1.png");            // ignored, because the dialog is still opening
    expect({"The empty city"});  // the dialog has opened its second page
    // The first page has moved out to the left, so its campaign may still exist but must not lie
    // at a positive x.
    EXPECT_FALSE(Stage::find("The border fort").middle.x > 0);
    tap("d358_1.png");
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("Fort at night"));
    tap("Burning ferry");
    stage.run(1.5f);
    EXPECT_EQ(stage.lastSent<Protocol::Packet_C2S_EnterInstance>().campaignId, 2u);
}

TEST_F(CampaignMap, BeatingTheLastArmyShowsTheReward) {
    enter(1, Scene::Normal);
    // The reward belongs to army 83 alone, so beating 82 must not show it.
    stage.server("send(S_2_C_ADD_PASS_NPCID, u32(1), u32(82))");
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("[Steel glaive]"));
    stage.server("send(S_2_C_ADD_PASS_NPCID, u32(1), u32(83))");
    stage.run(0.5f);
    expect({"[Steel glaive]"});
    stage.run(4);
    EXPECT_FALSE(stage.shows("[Steel glaive]"));
    // In this campaign, a portal follows the last army. The reward comes as soon as the army is beaten.
    enter(2, Scene::Normal);
    stage.server("send(S_2_C_ADD_PASS_NPCID, u32(2), u32(5))");
    stage.run(0.5f);
    expect({"[Purple jade*150]"});
}

TEST_F(CampaignMap, TheProgressIsRequestedAgainIfNoReplyArrives) {
    stage.server(
        "local asked = 0 on(C_2_S_ENTER_INSTANCE, function(message) message:u8() asked = asked + 1 "
        // Leaves the first two requests unanswered: one from the map's overlay, and one from the map itself.
        "if asked > 2 then send(S_2_C_INSTANCE_INFO, u32(message:u32()), u8(0)) end end)");
    enter(2, Scene::Normal);
    EXPECT_FALSE(button(1)->isVisible());
    // The first requests have gone unanswered, so the armies stay hidden until the map asks again,
    // which must happen within these 30 seconds.
    stage.run(30);
    EXPECT_TRUE(button(1)->isVisible());
}

TEST_F(CampaignMap, BeatingAnEliteArmyRaisesTheProgressByOne) {
    logIn("veteran");
    G::isHasCostNotice[CostNotice::BareGenerals] = true;
    enter(4, Scene::Elite);
    static_cast<CCMenuItem*>(button(1))->activate();
    stage.run(0.4f);
    tap("Attack");
    EXPECT_EQ(G::s_eliteInstacenProcess.passed, 1u);
}

TEST_F(CampaignMap, AShipChangesItsPictureOnceItCanBeAttacked) {
    logIn("veteran");
    // Without any victory in campaign 100 the second ship cannot be attacked yet. Beating the
    // first one later opens it.
    stage.server("player.passed[100] = {}");
    enter(100, Scene::Harbour);
    // Looks the button up again on each call, so it also works if the map has replaced the button
    // in the meantime.
    const auto corsair = [&] {
        return static_cast<CCMenuItemSprite*>(button(2))->getLook(CCMenuItemSprite::Normal)->pictureName();
    };
    EXPECT_EQ(corsair(), "FBbd09_1.png");
    stage.server("passArmy(100, 1)");
    stage.run(0.2f);
    EXPECT_EQ(corsair(), "FBbd11_1.png");
}

TEST_F(CampaignMap, TheHarbourLeadsToABattleAtSea) {
    logIn("veteran");
    G::isHasCostNotice[CostNotice::BareGenerals] = true;
    open("CCSeaCityScene");
    look();
    const CCSize screen = CCDirector::shared().getWinSize();
    // Brings the point (700, 350) of the map to the middle of the screen, so that the tap below
    // can reach its target. On a screen of 800 by 480 and at scale 1, the map moves to (-300,
    // -110).
    map->setPosition(CCPoint{screen.width / 2, screen.height / 2} - CCPoint{700, 350} * map->getScale());
    tap("f197_1.png");  // hides the event icons, which cover the map
    stage.run(1);
    tap("Open sea");
    look();
    tap("FBbd12_1.png");
    stage.run(2);
    tap("Attack");
    // The battle takes a while to open, so this waits for its background instead of running for a
    // fixed time.
    EXPECT_TRUE(stage.until([&] { return stage.shows("zc020.png"); }));
}

}  // namespace
