/*
 * Shows a question with one button that ends the game and one that closes the panel. The two other
 * methods pass a login name on, to the account panel or to a new login.
 */
#include "login/older/DExitAlert.h"

#include "engine/CCDirector.h"
#include "login/older/DLogin.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"

static const Opens<DExitAlert> NAMELESS;

DExitAlert::DExitAlert() {
    CCSprite* panel = addSprite(this, "UI/a/a149.png", {400, 240});
    const CCPoint centre = middle(panel);
    addSpriteFrame(panel, "d426.png", centre + CCPoint{0, 10}, BottomMiddle);
    auto* menu = add(panel, make<MyMenuNotPass>());
    addPictureBtn(menu, "c57", "d425.png", {centre.x - 80, 40}, [] { CCDirector::shared().end(); });
    addPictureBtn(menu, "c57", "d428.png", {centre.x + 80, 40}, {this, &Dialog::menuCloseCallback});
}

void DExitAlert::loginOk(const std::string& name) {
    // The servers may have to be fetched first, and the alert may be gone by then, so the callback
    // holds a weak reference.
    DLogin::loginSingleAcc(name, MyThread::SERVER_ID, [alert = Weak<DExitAlert>(this)] {
        if (alert) alert->removeFromParent();
    });
}
void DExitAlert::registOk(const std::string& name) {
    MyThread::username = name;
    LoginRoad::showRelogin();
}
