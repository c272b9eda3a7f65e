// A loading bar that fills from the left. An animation moves along at its end.
#pragma once
#include "ui/Widgets.h"

class CCEnterProgress : public CCLayer {
public:
    CCEnterProgress();  // invisible until the first `setStep`
    // `percent` is kept between 1 and 99, or between 1 and 100 if `reconnecting` is true.
    void setStep(float percent, bool reconnecting);

private:
    CCSprite *m_bar, *m_runner;
    float m_fullWidth;
    CCLabel* m_caption;
};
