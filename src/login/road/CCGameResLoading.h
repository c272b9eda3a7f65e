// The scene with the loading bar. It waits for the login to end.
#pragma once
#include "engine/CCDirector.h"
#include "ui/CCComfirmDialog.h"

class CCEnterProgress;

class CCGameResLoading : public CCLayer, public OnComfirm {
public:
    CCGameResLoading();
    void onComfirm() override { CCDirector::shared().end(); }

    void loadingStep(float);
    // These two functions are for other editions. `fileCheck` checks one table at a time.
    void waitGetPayType(float);
    void fileCheck(float);

private:
    static void keyBackClicked();
    void showProgress();

    CCEnterProgress* m_progress;
    float m_shownStep = 0;
    bool m_isWatched = false;
    size_t m_file = 0;
};
