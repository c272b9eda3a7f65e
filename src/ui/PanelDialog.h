// A dialog with a panel in the middle of the dimmed screen, and a close button at the panel's upper right corner:
//
//     GreetingDialog::GreetingDialog() {
//         addPanel("UI/a/a644.png", {30, 20});
//         addLabel(m_panel, game_str("greeting.title"), {200, 250}, Gold, 18);
//     }
#pragma once
#include "ui/Dialog.h"

class PanelDialog : public Dialog {
protected:
    using Dialog::Dialog;
    // `corner` is the distance of the close button's middle from the panel's upper right corner, to the left and
    // downwards.
    void addPanel(const std::string& picture, CCPoint corner = {10, 10}, const char* closeButton = "c272");

    CCSprite* m_panel = nullptr;
    CCMenu* m_menu = nullptr;  // for buttons on the panel
};

// Adds a button that shows a picture, the frame `caption`, instead of a text.
CCMenuItemSprite* addPictureBtn(CCMenu* menu, const Frames& frames, const char* caption, CCPoint at,
                                Callback<CCObject*> pressed);

// Two arrows that turn the pages of a dialog, and the page number, like "2/7".
class Pager : public CCNode {
public:
    // `turn` runs with the new page number, which is between 1 and the number of pages. It must call `show`.
    Pager(CCPoint left, CCPoint right, CCPoint plate, Callback<int> turn);
    void show(int page, int pageCount);

private:
    void turnBy(int step);

    CCLabel* m_label;
    Callback<int> m_turn;
    int m_page = 1, m_pageCount = 1;
};
