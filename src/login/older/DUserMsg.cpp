/*
 * Draws the account panels and starts a login from one of them. Both panels inherit two buttons
 * from `AccountPanel`: one replaces the panel with the server list, the other opens `DExitAlert`
 * while the panel stays. `DUserMsg` requests a role in its constructor and draws it in `showRole`
 * when the answer comes. `DUserMsg2` requests nothing, and both of its buttons lead to `enter`.
 */
#include "login/older/DUserMsg.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "login/older/DExitAlert.h"
#include "login/older/DLogin.h"
#include "login/older/DServer.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"

static const Opens<DUserMsg> NAMELESS{DLogin::showAccount};
static const Opens<DUserMsg2> NAMELESS;

AccountPanel::AccountPanel() {
    addForm();
    const CCPoint centre = middle(m_panel);
    addSpriteFrame(m_panel, "d399.png", at(centre.x, 45));
    addPictureBtn(m_menu, "c61", "d427.png", {centre.x - 150, 50}, [this] {
        addToScene(make<DServer>());
        removeFromParent();
    });
    addPictureBtn(m_menu, "c61", "d430.png", {centre.x + 150, 50}, [] { addToScene(make<DExitAlert>()); });
}

DUserMsg::DUserMsg() {
    const auto isHere = [](const ServerData& one) {
        return one.login_name == DLogin::curLoginId && one.server_id == DLogin::curServerId;
    };
    const auto& all = DLogin::vServerData;
    const auto here = std::ranges::find_if(all, isHere);
    // The list must not be empty here, because `front()` is the fallback when no entry matches
    // both the login name and the server id.
    const ServerData& server = here == all.end() ? all.front() : *here;
    UserHttp::getPlayerData(server.address, server.login_name, {this, &DUserMsg::showRole});
}
void DUserMsg::showRole(const PlayerData* role) {
    const CCPoint centre = middle(m_panel);
    CCSprite* frame = addSpriteFrame(m_panel, "c54_1.png", centre - CCPoint{70, 0});
    addSpriteFrame(frame, LoginRoad::emblemOf(role ? role->country_id : ""), middle(frame));
    // Without a role, the frame shows the emblem for an empty country id, and there is no text to
    // add.
    if (!role) return;
    const std::string level = game_str("user.lv1") + role->level + game_str("user.lv2");
    // Both labels have the same position. Their anchors put the level above it and the name below.
    addLabel(m_panel, level, centre + CCPoint{50, 0}, Straw, 20)->setAnchorPoint(BottomMiddle);
    addLabel(m_panel, role->acc_name, centre + CCPoint{50, 0}, Straw, 20)->setAnchorPoint(TopMiddle);
}

DUserMsg2::DUserMsg2() {
    const CCPoint centre = middle(m_panel);
    addPictureBtn(m_menu, "c54", "d446.png", centre - CCPoint{60, 0}, [this] { enter(); });
    addTextBtn(m_menu, {0, {"d431.png", "d431.png"}, "", centre + CCPoint{60, 0}}, [this] { enter(); });
}
void DUserMsg2::enter() {
    // The stored login name isn't known to belong to an account, so both flags are cleared before
    // the new login.
    DLogin::islogined = DLogin::isBindRight = false;
    MyThread::username = CCGameSysTools::getInfo("getAccountInfo");
    LoginRoad::showRelogin();
}
