/*
 * Provides what the nation screens share: checks of the player's post, button builders, the
 * largess and city-move requests, and a line that counts down. The requests run on the screen
 * passed in, and their callbacks read the answer from globals. CoolDownLine asks its function for
 * the remaining seconds at each update, so it keeps no time of its own.
 */
#include "features/nation/Nation.h"

#include "config/CCDataTools.h"
#include "config/lookups/progress.h"
#include "net/messages/city_life.h"
#include "net/messages/nation.h"
#include "scenes/maps/CAreaScene.h"
#include "state/city.h"
#include "state/nation.h"
#include "state/nation_politics.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCProgress.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/NumberTexts.h"
#include "ui/withIcon.h"

using namespace Protocol;

namespace Nation {

int ownPost() { return int(G::loadmainInfo.officer); }
// Post 0 means no office, so it grants nothing and the table isn't consulted.
bool may(Right right) { return ownPost() != 0 && (CCDataTools::getOfficerRight(ownPost()) & right); }
ccColor3B colorOfPost(int post) { return CCDataTools::getColorCCC3(CCDataTools::getOfficerColor(post), White); }
std::string clock(int64_t seconds) { return seconds > 0 ? clockText(seconds) : ""; }

CCMenuItem* addCornerButton(CCMenu* menu, const Frames& frames, const std::string& key, CCPoint at,
                            Callback<CCObject*> pressed, int z) {
    CCMenuItem* button = CDialogButtonWidget::getButtonItem(frames, key.empty() ? "" : game_str(key), 0, 0, 22);
    button->setCallback(std::move(pressed));
    return add(menu, button, at, z);
}
void addArrows(Widgets* screen, CCMenu* menu, Callback<int> turn) {
    // The steps -1 and 1 serve both as the argument for turn and as the side: x is 195 or 361.
    for (const int step : {-1, 1}) {
        withIcon(screen->addTextBtn(menu, {0, "c56", "", {278 + 83 * float(step), 41}}, [turn, step] { turn(step); }),
                 step < 0 ? "d724.png" : "d725.png");
    }
}
void giveLargess(Widgets* screen, CCNoticeLayer* notices, Callback<> given) {
    screen->request(
        Packet_C2S_LargessPlayers(), {S_2_C_LARGESS_PLAYERS},
        [=] {
            const char* const keys[] = {"politics.largarsssuccess", "politics.havegivenlargerss",
                                        "politics.lackresource", "politics.waring", "politics.largarssfail"};
            // Results above 4 share the last, general failure text: a result of 7 uses keys[4].
            notices->showMsg(keys[std::min<int>(G::largerssRet, 4)], G::largerssRet == 0 ? "0xffff99" : "0xff0000",
                             {400, 240});
            if (G::largerssRet == 0) given();
        },
        Quietly);
}
// Takes the target from G::worldIndex at the moment of the call, so callers must have set it.
void moveCity(Widgets* screen) {
    screen->request(
        Packet_C2S_AreaMoveCity{G::charInfo.worldId, uint32_t(G::worldIndex)}, {S_2_C_MOVEIN_RES},
        [] {
            // Comes before both outcomes, so a cover opened by the caller doesn't stay up after a
            // failure. World id 0 in the answer means that the move failed.
            CCProgress::closeProgress();
            if (!G::moveInRes.worldId) return refuse("politics.failth");
            CAreaScene::enter(int(G::moveInRes.worldId), int(G::moveInRes.page));
        },
        Quietly);
}

}  // namespace Nation

CoolDownLine::CoolDownLine(const char* key, float y, std::function<int64_t()> left) : m_left(std::move(left)) {
    addLabel(this, game_str(key), {617, y}, Nation::Ice, 15);
    m_time = addNumber(this, {675, y}, Middle, Nation::Ice);
    // Fills the line at once instead of leaving it blank until the first scheduled update.
    showLeft();
    schedule(&CoolDownLine::showLeft, 0.1f);
}
void CoolDownLine::showLeft(float) {
    const int64_t left = m_left();
    // The schedule keeps running while the line is hidden, so it reappears by itself when a new
    // cool-down starts.
    setVisible(left > 0);
    m_time->setString(Nation::clock(left));
}
