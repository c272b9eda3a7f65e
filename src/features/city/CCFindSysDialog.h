// If the player has reached the daily limit of an activity, like harvests, he can buy more here.
#pragma once
#include "ui/Dialog.h"

class CCFindSysView;

class CCFindSysDialog : public Dialog {
public:
    CCFindSysDialog();

private:
    void updateSysView();
    void OnClick(int type) override;
    void find(int type);
    void found(int type);

    CCSprite *m_upMarker, *m_downMarker;
    CCFindSysView* m_view = nullptr;
};
