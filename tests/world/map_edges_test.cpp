/*
 * Opens scenes on a wide and a narrow screen and checks frame by frame whether double taps and
 * pinches leave a gap beside the map. Each pair of screen and scene gets its own Zoomed player.
 * showOnlyMap must run first, because it finds the map that expectNoGap and pinch use. After the
 * double taps and the first pinch, the scale must equal a limit that the map itself reports.
 */
#include "engine/Screen.h"
#include "support/PlayerTest.h"
#include "ui/CCLayerPanZoom.h"

namespace {

// A player moves and zooms the map of a scene near the edges of his screen.
struct Zoomed : PlayerTest {
    CCLayerPanZoom* map = nullptr;

    explicit Zoomed(CCSize screen) : PlayerTest("veteran", screen) {}
    // The base class of all tests leaves this method abstract. The empty body lets a test create a
    // Zoomed as a plain object, once for each scene.
    void TestBody() override {}

    // Finds the map, and hides everything else, because a finger could press a button.
    void showOnlyMap() {
        for (const Screen::Item& item : Screen::items())
            if (auto* found = dynamic_cast<CCLayerPanZoom*>(item.node)) map = found;
        ASSERT_TRUE(map);
        for (CCNode* child : map->getChildren()) child->setVisible(false);
        // Climbs from the map to the root and hides the siblings at each level. The nodes on this
        // path stay visible, or the map would vanish with them.
        for (CCNode* node = map; node->getParent(); node = node->getParent())
            for (CCNode* other : node->getParent()->getChildren()) other->setVisible(other == node);
    }
    void expectNoGap(float seconds) {
        for (float end = seconds * stage.framesPerSecond; end > 0; --end) {
            stage.frame();
            ASSERT_EQ(map->leftEdgeDistance() + map->rightEdgeDistance(), 0);
            ASSERT_EQ(map->topEdgeDistance() + map->bottomEdgeDistance(), 0);
        }
    }
    // The fingers start twice `from` apart and end twice `to` apart. They move one after the
    // other, so 100 and 10 give distances of 200, 110 and 20, with a check for gaps after each
    // move.
    void pinch(CCPoint at, float from, float to) {
        stage.touchDown(at - CCPoint{from, 0}, 0);
        stage.touchDown(at + CCPoint{from, 0}, 1);
        stage.touchMove(at - CCPoint{to, 0}, 0);
        expectNoGap(0.1f);
        stage.touchMove(at + CCPoint{to, 0}, 1);
        expectNoGap(0.1f);
        for (const int finger : {0, 1}) stage.touchUp(at, finger);
        expectNoGap(1);
    }
};

TEST(ZoomableMaps, CoverEveryScreenAfterDoubleTapsAndPinches) {
    const char* const scenes[] = {"CCMainCtiyScene", "CCSeaCityScene",      "CAreaScene",   "CResourceScene",
                                  "CWorldScene",     "CCGameCampainSence",  "CTravelScene", "CSBattleEnterScene",
                                  "WarFightScene",   "CityBattleFightScene"};
    // The shapes are 20:9 and 4:3.
    for (const CCSize screen : {CCSize{2400, 1080}, CCSize{2160, 1620}})
        for (const char* scene : scenes) {
            SCOPED_TRACE(scene + std::to_string(int(screen.width)));
            Zoomed player(screen);
            player.open(scene);
            player.stage.run(3);
            player.showOnlyMap();
            // A failed ASSERT in showOnlyMap leaves only that method, so the null map must be
            // skipped here.
            if (!player.map) continue;
            for (const CCPoint finger : {CCPoint{30, 20}, CCPoint{770, 40}, CCPoint{400, 460}}) {
                const float smallest = player.map->minScale(), largest = player.map->maxScale();
                player.stage.tapTwice(finger);
                player.expectNoGap(1);
                EXPECT_FLOAT_EQ(player.map->getScale(), smallest);
                player.stage.tapTwice(finger);
                player.expectNoGap(1);
                EXPECT_FLOAT_EQ(player.map->getScale(), largest);
                player.pinch(finger, 100, 10);
                EXPECT_FLOAT_EQ(player.map->getScale(), smallest);
                // The scale after this pinch is not checked. The next finger position starts from
                // whatever scale it leaves.
                player.pinch(finger, 30, 50);
            }
        }
}

}  // namespace
