/*
 * Takes an account name from a text field, hands it to the target and then removes itself.
 */
#include "login/older/DebugLogin.h"

#include "ui/TextFieldTTFDefaultTest.h"

DebugLogin::DebugLogin(OnDebugLoginOk* target, const std::string& button) : m_target(target) {
    scaleToScreen(this);
    addSprite(this, "UI/a/a328.png", {400, 290});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addLabel(this, game_str("dialog.gift.text1"), {280, 347}, Straw, 18);
    addSprite(this, "UI/a/a356.png", {400, 305});
    add(menu, makeButton("c48", button, White, 18, {}, {this, &DebugLogin::menuOkCallback}), {400, 250}, 2);
    m_account = add(this, make<TextFieldTTFDefaultTest>());
    m_account->place({259, 291}, BottomLeft, {259, 291, 270, 35});
}

void DebugLogin::menuOkCallback() {
    std::string account = m_account->getText();
    // Removes these characters everywhere, not just at the ends: "ab c" becomes "abc". If nothing
    // is left, the form stays open.
    std::erase_if(account, [](char letter) { return letter == ' ' || letter == '\n' || letter == '\r'; });
    if (account.empty()) return;
    // The target is held weakly, so it may be gone by now. The form closes in either case.
    if (m_target) m_target->onLoginOk(account);
    removeFromParent();
}
