/*
 * Shows a notice on a panel with one button, which calls `CCGameSysTools` and then removes the
 * layer.
 */
#include "login/servers/ServerInCheck.h"

#include <sstream>

#include "app/CCGameSysTools.h"

static const Opens<ServerInCheck> NAMELESS{
    [] { addToScene(make<ServerInCheck>("The servers are closed,until noon")); }};

ServerInCheck::ServerInCheck(const std::string& text) {
    scaleToScreen(this);
    addSprite(this, "JP_a002.png", {}, BottomLeft);
    CCSprite* panel = addSprite(this, "JP_d002.png", {530, 180});
    std::istringstream lines(text);
    // The first line stands at 90 and each further one 30 lower: "The servers are closed,until
    // noon" puts "The servers are closed" at 90 and "until noon" at 60.
    float y = 90;
    for (std::string line; std::getline(lines, line, ','); y -= 30)
        addLabel(panel, line, {20, y}, White, AlignLeft, 22);
    auto* button = make<CCMenuItemSprite>(CCSprite::fromFile("JP_c004_1.png"), CCSprite::fromFile("JP_c004_2.png"),
                                          Callback<CCObject*>(this, &ServerInCheck::menuCallback));
    add(add(this, make<MyMenuNotPass>()), button, {530, 60});
}
void ServerInCheck::menuCallback() {
    CCGameSysTools::setInfo("openDocument", "__");
    removeFromParent();
}
