// Tests the announcements at the top of the maps.
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "hud/CCPublicNoticeLayer.h"
#include "net/messages/chat.h"
#include "support/PlayerTest.h"

namespace {

struct Marquee : ServerTest {
    Marquee() : ServerTest({800, 480}) { enterMap(); }  // the marquee belongs to the scene, so nothing scales it
    void enterMap() {
        auto* map = make<CCScene>();
        add(map, make<CCPublicNoticeLayer>());
        CCDirector::shared().replaceScene(map);
        stage.frame();
    }
    // Both life and interval are in seconds. The text fills a field of 910 bytes.
    void announce(const std::string& text, uint32_t life, int interval) {
        arrives("send(S_2_C_BROAD_MSG, u32(0), u32(" + std::to_string(life) + "), u32(" + std::to_string(interval) +
                "), text(910, [[" + text + "]]))");
    }
    static float x(const char* text) { return Stage::find(text).anchor.x; }
};

// A turn takes about ten seconds, so a minute has six. B gets only one, since its 25 seconds are
// over before its next turn. The life of A is the largest 32-bit number: added to the time in 32
// bits, it would wrap around and end A at once.
TEST_F(Marquee, AnnouncementsTakeTurnsUntilTheyExpire) {
    announce("A", UINT32_MAX, 0);
    announce("B", 25, 0);
    announce("C", 1000, 0);
    std::string shown;
    for (int i = 0; i < 60; ++i) {
        stage.run(1);
        for (const char* text : {"A", "B", "C"})
            if (stage.shows(text) && (shown.empty() || shown.back() != *text)) shown += text;
    }
    EXPECT_EQ(shown, "ABCACA");
}

TEST_F(Marquee, AnAnnouncementIsRepeatedAfterItsInterval) {
    announce("A", 1000, 30);
    stage.run(2.1f);
    EXPECT_TRUE(stage.shows("A"));
    stage.run(20);
    EXPECT_FALSE(stage.shows("A"));
    // Between two showings the background has to vanish with the text.
    EXPECT_FALSE(stage.shows("f68.png"));
    stage.run(11);
    EXPECT_TRUE(stage.shows("A"));
}

TEST_F(Marquee, AnAnnouncementContinuesOnTheNextMap) {
    announce("A", 1000, 60);
    announce("B", 1000, 60);
    stage.run(5);
    // The text moves to the left, and the new layer has to take it up where the old one left it.
    const float left = x("A");
    EXPECT_LT(left, 500);
    EXPECT_GT(left, 300);
    enterMap();
    EXPECT_TRUE(stage.shows("A"));
    EXPECT_NEAR(x("A"), left, 2);
}

TEST_F(Marquee, AnExpiredAnnouncementDisappears) {
    announce("A", 5, 0);
    stage.run(4);
    EXPECT_TRUE(stage.shows("A"));
    stage.run(3);
    EXPECT_FALSE(stage.shows("A"));
}

TEST_F(Marquee, OnlyTheVisiblePartOfALinkCanBeTapped) {
    // After twelve seconds the start of this long link has left the visible strip on the left. It
    // still extends to x 150, but only the tap at 300 hits a visible part.
    announce("<a href='http://a.example'>" + std::string(60, 'm') + "</a>", 1000, 0);
    stage.run(12);
    const float y = 375 + 10;
    stage.tap(CCPoint{150, y});
    EXPECT_FALSE(stage.device.wasCalled("toPay(http://a.example)"));
    stage.tap(CCPoint{300, y});
    EXPECT_TRUE(stage.device.wasCalled("toPay(http://a.example)"));
}

TEST_F(Marquee, TheNextAnnouncementAppearsEvenIfAnotherSceneCoveredTheMap) {
    announce("A", 1000, 0);
    announce("B", 1000, 0);
    stage.run(5);
    // The covered map stands still meanwhile, but the turns of the announcements have to go on
    // afterwards.
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(1);
    CCDirector::shared().popScene();
    stage.run(1);
    EXPECT_TRUE(stage.shows("A"));
    stage.run(9);
    EXPECT_TRUE(stage.shows("B"));
}
TEST_F(Marquee, ANewAnnouncementStartsAtTheRightEdge) {
    announce("A", 7, 0);
    stage.run(5);
    // A expires after 7 seconds on a scene without a marquee. B must not start at the place where
    // A was last seen.
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.run(3);
    enterMap();
    announce("B", 1000, 0);
    stage.run(2.1f);
    EXPECT_GT(x("B"), 550);
}

}  // namespace
