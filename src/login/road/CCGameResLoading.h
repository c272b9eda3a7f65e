// The loading bar between the connect and the city.
#pragma once
#include "engine/CCDirector.h"
#include "ui/CCComfirmDialog.h"

class CCEnterProgress;

class CCGameResLoading : public CCLayer, public OnComfirm {
public:
    CCGameResLoading();
    void onComfirm() override { CCDirector::shared().end(); }

    void loadingStep(float);
    // Other editions: the way of payment on this server, and the tables of a new version, one in each run.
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
