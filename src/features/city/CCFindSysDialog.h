// The player buys more of a daily income that he has used up, like harvests.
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
