// Explains the sacrifice and the prayer, two buttons of CCGeneralSoulDialog.
#pragma once
#include "config/numberedKey.h"
#include "ui/Dialog.h"

class feteSoulNoticeDialog : public Dialog {
public:
    feteSoulNoticeDialog() {
        CCSprite* panel = addSprite(addSprite(this, "UI/a/a327.png", {400, 240}), "UI/a/a352.png", {400, 240});
        addLabel(panel, game_str("politics.fete"), {middle(panel).x, panel->getContentSize().height - 35}, Straw, 18);
        for (int line = 1; line <= 4; ++line)
            addLabel(panel, game_str(numberedKey("politics.fete.content%d", line)), {12, 153 - 20 * float(line)}, Cream,
                     18)
                ->setAnchorPoint(BottomLeft);
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c48", "politics.closebutton", {400, 168}, Cream});
    }

private:
    void OnClick(int) override { menuCloseCallback(); }
};
