/*
 * Shows a form with one text field and a button, and neither reads the field nor sends anything.
 */
#include "login/older/DForgetPw.h"

#include "app/DebugLog.h"

static const Opens<DForgetPw> NAMELESS;

DForgetPw::DForgetPw() {
    addForm();
    const CCPoint centre = middle(m_panel);
    addSpriteFrame(m_panel, "d397.png", at(centre.x, 45));
    addText("UI/a/a187.png", {393, centre.y});
    addSpriteFrame(m_panel, "d441.png", {186, centre.y});
    addPictureBtn(m_menu, "c57", "d425.png", at(centre.x, 328), [] { debugLog("btOK"); });
}
