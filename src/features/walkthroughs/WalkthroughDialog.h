// Up to five players of one country who have beaten an opponent. Each row replays that battle.
#pragma once
#include <array>

#include "net/messages/walkthroughs.h"
#include "ui/CCDialogBase2.h"

class WalkthroughDialog : public CCDialogBase2 {
protected:
    WalkthroughDialog(const std::string& title, int country);
    void showGuides(const std::vector<Protocol::AncientCityGuide>& guides);

    virtual void openFor(int country) = 0;  // the dialog that takes this one's place
    virtual void replay(uint64_t reportKey);

private:
    std::array<CCMenuItem*, 5> m_rows{};
    std::array<uint64_t, 5> m_reportKeys{};
};
