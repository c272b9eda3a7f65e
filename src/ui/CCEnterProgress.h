// The bar of the loading scene: it fills from the left, and a runner rides on its end.
#pragma once
#include "ui/Widgets.h"

class CCEnterProgress : public CCLayer {
public:
    CCEnterProgress();  // hidden until the first step
    // All but a reconnection stop at 99 %, until the city is there.
    void setStep(float percent, bool reconnecting);

private:
    CCSprite *m_bar, *m_runner;
    float m_fullWidth;
    CCLabel* m_caption;
};
