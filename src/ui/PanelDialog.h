// A panel over the dimmed screen, with a close button at its upper right corner.
//
//     CCAthleticsRankDialog::CCAthleticsRankDialog() {
//         addPanel("UI/a/a644.png", {30, 20});
#pragma once
#include "ui/Dialog.h"

class PanelDialog : public Dialog {
protected:
    using Dialog::Dialog;
    // `corner` is how far inside its corner the button lies.
    void addPanel(const std::string& picture, CCPoint corner = {10, 10}, const char* closeButton = "c272");

    CCSprite* m_panel = nullptr;
    CCMenu* m_menu = nullptr;  // on the panel
};

// A button whose caption is a picture, too.
CCMenuItemSprite* addPictureBtn(CCMenu* menu, const Frames& frames, const char* caption, CCPoint at,
                                Callback<CCObject*> pressed);

// Turns the pages of a dialog: an arrow on either side, and "2/7" on a plate.
class Pager : public CCNode {
public:
    // `turn` gets the number of the page that the player asks for, which is always one that there is.
    Pager(CCPoint left, CCPoint right, CCPoint plate, Callback<int> turn);
    void show(int page, int pageCount);

private:
    void turnBy(int step);

    CCLabel* m_label;
    Callback<int> m_turn;
    int m_page = 1, m_pageCount = 1;
};
