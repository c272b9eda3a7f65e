/*
 * Builds frame animations for the tower screens, picks the art of the displayed prison boss, and
 * clears the player's team when he leaves the prison.
 */
#include "features/towers/Towers.h"

#include "features/chat/CCChatDialog.h"
#include "features/towers/CCMilleniumPrisonLayer.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "net/messages/towers_prison.h"
#include "scenes/maps/CWorldScene.h"
#include "state/chat.h"
#include "state/towers_prison.h"
#include "ui/BackKey.h"

// With the prefix "slt_ts_" and 2 digits, frame 3 is "slt_ts_03.png". `digits` must be at least
// the length of the longest number. Otherwise the unsigned subtraction wraps around and building
// the string throws.
CCAction* Towers::play(const std::string& prefix, size_t digits, int last, float seconds, int step) {
    auto* animation = make<CCAnimation>();
    for (int frame = 1; frame <= last; frame += step) {
        const std::string number = to_str(frame);
        animation->add(
            SpriteFrameCache::shared().find(prefix + std::string(digits - number.size(), '0') + number + ".png"));
    }
    return Do::animate(animation, seconds);
}
void Towers::openChat() { addToScene(make<CCChatDialog>(false), 55); }

std::string Towers::bossArt() {
    const int64_t boss = CCMilleniumPrisonLayer::preBossIdent;
    // Bosses 0 to 8 give "BZ6021" to "BZ6029". Boss 9 gives "BZ6030" and boss 10 "BZ6031".
    return boss <= 8 ? "BZ602" + to_str(boss + 1) : "BZ603" + to_str((boss + 1) % 10);
}
std::string Towers::bossSheet() { return "Image/Anim/" + bossArt() + ".plist"; }

void Towers::addQuitKey(CCNode* screen) {
    add(screen, make<BackKey>([] { askToQuit("newlogin.kepexit", 19891005, 1005); }));
}
void Towers::addChatAndExit(Widgets& screen, CCMenu* menu, Callback<> leave) {
    screen.addTextBtn(menu, {0, "c210", "milleniumprison.chat", {45, 45}, Cream}, [] { openChat(); });
    screen.addTextBtn(menu, {0, "c210", "milleniumprison.exit", {755, 45}, Cream}, [leave] { leave(); });
}
void Towers::leavePrison() {
    // Clears the local state of the team as well as telling the server, so that nothing of it
    // survives into the next visit.
    G::m_chatAutoJoinTeam = false;
    G::knightTeamPlayerVec.clear();
    Protocol::send(Protocol::Packet_C2S_KnightTowerTeamLeave{});
    CWorldScene::enter();
}
