// Shows what the server announces while a map is open: gifts, offers, medals, new generals, and wars that begin or end.
// After a lost battle, it can open a dialog in which the player becomes stronger.
#pragma once
#include "ui/Widgets.h"

class CCGamePublicWidget;

class News : public CCNode, public Widgets {
public:
    explicit News(CCGamePublicWidget& hud);
    // Switches the notice about new generals on or off. Some guides for new players switch it off.
    void switchRecruitNotice(bool on);

private:
    void onEnterTransitionDidFinish() override;
    // Calls `tell` each time the message with this id arrives, and also if it has arrived before this call.
    template <uint32_t id>
    void hear(void (News::*tell)());

    void showGifts();
    void showLargess();
    void showCompensation();
    void showMedals();
    void showVipGifts();
    void offerPlunder();
    void offerSuperFirstPay();
    void showWarReward();
    void guideAfterDefeat();

    // A notice that the player may now recruit another general. Its text appears letter by letter.
    void showRecruit();
    void recruitTx(float);
    void closeRecuriteNotice();

    CCGamePublicWidget& m_hud;
    Weak<CCSprite> m_recruitNotice;
    CCLabel* m_recruitLabel = nullptr;  // the text of the notice
    std::string m_recruitText;
    int m_recruitTextShown = 0;
    bool m_showsRecruits = true;
};
