// What the server tells while a map is open: gifts, offers, medals, new generals, lost battles, wars that begin and
// end.
#pragma once
#include "ui/Widgets.h"

class CCGamePublicWidget;

class News : public CCNode, public Widgets {
public:
    explicit News(CCGamePublicWidget& hud);
    // The guides that speak of a new general themselves switch his notice off.
    void switchRecruitNotice(bool on);

private:
    void onEnterTransitionDidFinish() override;
    // Also what arrived between two maps.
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

    // The general comes in a notice that writes its text letter by letter.
    void showRecruit();
    void recruitTx(float);
    void closeRecuriteNotice();

    CCGamePublicWidget& m_hud;
    Weak<CCSprite> m_recruitNotice;
    CCLabel* m_recruitLabel = nullptr;  // on the notice
    std::string m_recruitText;
    int m_recruitTextShown = 0;
    bool m_showsRecruits = true;
};
