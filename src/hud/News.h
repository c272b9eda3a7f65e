// Shows news from the server while a map is open, for example gifts, medals and new generals.
#pragma once
#include "ui/Widgets.h"

class CCGamePublicWidget;

class News : public CCNode, public Widgets {
public:
    explicit News(CCGamePublicWidget& hud);
    // Switches the notice about new generals on or off.
    void switchRecruitNotice(bool on);

private:
    void onEnterTransitionDidFinish() override;
    // Calls `tell` whenever the mark `G::s2c_msg[id]` is set, and clears the mark.
    template <uint32_t id>
    void hear(void (News::*tell)());

    void showGifts();
    void showLargess();
    void showCompensation();
    void showMedal();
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
    Weak<CCNode> m_medal;  // the notice about a new medal
    Weak<CCSprite> m_recruitNotice;
    CCLabel* m_recruitLabel = nullptr;  // the text of the notice
    std::string m_recruitText;
    int m_recruitTextShown = 0;
    bool m_showsRecruits = true;
};
