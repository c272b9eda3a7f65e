// The loading bar before the city. It fills from the left, and a small runner moves along at its end.
#pragma once
#include "ui/Widgets.h"

class CCEnterProgress : public CCLayer {
public:
    CCEnterProgress();  // invisible until the first `setStep`
    // Fills `percent` of the bar, but at most 99 %. If `reconnecting` is true, the limit is 100 %.
    void setStep(float percent, bool reconnecting);

private:
    CCSprite *m_bar, *m_runner;
    float m_fullWidth;
    CCLabel* m_caption;
};
