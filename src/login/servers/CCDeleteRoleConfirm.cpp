/*
 * Calls `m_agreed` and closes once the player has typed the word "delete" and pressed the first
 * button. After any other text the dialog stays open, so he can correct it, or leave with the
 * second button, which doesn't call `m_agreed`.
 */
#include "login/servers/CCDeleteRoleConfirm.h"

#include <algorithm>
#include <cctype>

#include "ui/TextFieldTTFDefaultTest.h"

static const Opens<CCDeleteRoleConfirm> NAMELESS{[] { addToScene(make<CCDeleteRoleConfirm>(nullptr)); }};

CCDeleteRoleConfirm::CCDeleteRoleConfirm(const CCOKDialog::Cancelled& agreed) : m_agreed(agreed) {
    dimScreen(180);
    addSprite(this, "UI/a/a317.png", {400, 240});
    addSprite(this, "UI/a/a138.png", {400, 240});
    addLabel(this, game_str("dialog.delete.role1"), {400, 332}, {195, 200, 122}, 16);
    addLabel(this, game_str("dialog.delete.role2"), {400, 292}, {194, 199, 161}, 18);
    m_word = addTextField(this, {.at = {247, 223}, .touchArea = {247, 223, 320, 42}, .anchor = BottomLeft, .size = 26},
                          nullptr, 2);
    m_word->getField()->setColor({198, 195, 117});
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c48", "seatrade.sure", {288, 180}, {198, 195, 117}},
               {this, &CCDeleteRoleConfirm::menuMenuItemCallback});
    addTextBtn(menu, {1, "c47", "seatrade.nosure", {518, 180}, {198, 195, 117}}, {this, &Dialog::menuCloseCallback});
}
void CCDeleteRoleConfirm::menuMenuItemCallback() {
    std::string word = m_word->getText();
    // Capitals are accepted too, so "Delete" also counts. The letter is taken as `unsigned char`,
    // because `std::tolower` is undefined for most negative values.
    std::ranges::transform(word, word.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    // Without a function to call, even the right word does nothing.
    if (word != "delete" || !m_agreed) return;
    m_agreed();
    removeFromParent();
}
