// Tests what the overlay loads from web services and from the details of events.
#include "HudTest.h"
#include "net/messages/events.h"
#include "state/events.h"
#include "state/GameUserData.h"
#include "state/web.h"
#include "web/CCGameHttp.h"

namespace {

namespace G = GlobelValue;

// Checks how answers from the web and from event details decide what the overlay opens, stores or
// shows. Each test prepares an answer, calls one of the Openers directly, and then looks at the
// device's calls, the shared state or a button. The user data outlives a test, so the tests that
// change it reset it at the end.
struct OverlayWebServices : HudTest {};

TEST_F(OverlayWebServices, TheQuestionnaireOpensOnlyIfTheServiceAllowsIt) {
    GameUserData::s_quoltaId = "77";
    const std::string page = "toPay(http://127.0.0.1:8118/kep/zhuanti/wjdt/mobile.html?uid=77)";
    // Only the exact text "0" opens the page, not even "00". It comes last, because the check at
    // the start of each pass proves that the answers before it opened nothing.
    for (const char* answer : {"1", "", "00", "0"}) {
        stage.server("page('/Kepwjdc/submit', function() return '" + std::string(answer) + "' end)");
        EXPECT_FALSE(stage.device.wasCalled(page));
        Openers::gotoQuestionnare(*hud);
        const size_t asked = stage.asked.size();
        // Waits for the request as well as for the flag, since the flag alone could be 0 before
        // the service was asked.
        stage.until([&] { return stage.asked.size() > asked && G::s_isGetQuestionnareOpen == 0; });
        stage.run(0.2f);
    }
    EXPECT_TRUE(stage.device.wasCalled(page));
    GameUserData::s_quoltaId.clear();
}

TEST_F(OverlayWebServices, AnInvalidDiscountIsIgnored) {
    stage.settle();  // the overlay has also requested the discounts; wait for that answer
    // Entry 7 exists beforehand, so the test can tell that "much" leaves it unchanged while the
    // valid 50 for entry 3 is stored. The later answer, which is no object at all, must keep both
    // entries.
    G::s_activityIdAndDiscount = {{7, {false, 0}}};
    stage.server(R"(eventDetails[18] = '{"3": 50, "7": "much"}')");
    press(Openers::sendGetDiscountActivityInfoPackage, 0.5f);
    EXPECT_EQ(G::s_activityIdAndDiscount[3], (std::pair<bool, int32_t>{true, 50}));
    EXPECT_EQ(G::s_activityIdAndDiscount[7], (std::pair<bool, int32_t>{false, 0}));
    stage.server("eventDetails[18] = 'no object'");
    press(Openers::sendGetDiscountActivityInfoPackage, 0.5f);
    EXPECT_EQ(G::s_activityIdAndDiscount.size(), 2u);
}

TEST_F(OverlayWebServices, TheSpecialRewardsButtonAppearsOnlyIfTheWebServiceAllowsIt) {
    auto* button = make<CCMenuItem>();
    GameUserData::s_isLogined = true;
    const std::pair<int, bool> cases[] = {{4, true}, {0, false}, {8, true}, {-1, false}};
    for (const auto& [status, isShown] : cases) {
        CCGameHttp::s_rewardStatus = status;
        // The listener uses up this mark, so each pass has to set it again. Without it, the 4
        // after the loop leaves the button hidden, as -1 had made it.
        CCGameHttp::s_requestRewardStatusEnd = "true";
        Openers::jpSpecialRewardListener(*hud, button);
        EXPECT_EQ(button->isVisible(), isShown) << status;
    }
    CCGameHttp::s_rewardStatus = 4;  // ignored, because the web service has sent no new answer
    Openers::jpSpecialRewardListener(*hud, button);
    EXPECT_FALSE(button->isVisible());
    GameUserData::s_isLogined = false;
}

}  // namespace
