// Shows how other players have cleared a floor of the trials tower.
#pragma once
#include "features/walkthroughs/WalkthroughDialog.h"

class CCTowerGLDialog : public WalkthroughDialog {
public:
    CCTowerGLDialog(int floor, int country);

private:
    void openFor(int country) override { addToScene(make<CCTowerGLDialog>(m_floor, country)); }
    void replay(uint64_t reportKey) override;

    const int m_floor;
};
