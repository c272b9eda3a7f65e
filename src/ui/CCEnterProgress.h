// The loading bar before the city. It fills from the left, and a small runner moves along at its end.
#pragma once
#include "ui/Widgets.h"

class CCEnterProgress : public CCLayer {
public:
    CCEnterProgress();  // invisible until the first `setStep`
    // Fills the bar up to 99 %, or up to 100 % if `reconnecting` is true.
    void setStep(float percent, bool reconnecting);

private:
    CCSprite *m_bar, *m_runner;
    float m_fullWidth;
    CCLabel* m_caption;
};
