// Shows how other players have beaten the army in `G::army`, an elite campaign, or the ancient city.
#pragma once
#include "features/walkthroughs/WalkthroughDialog.h"

class CCStrategyDialog : public WalkthroughDialog {
public:
    enum Mode { Army = 1, Elite = 100, AncientCity = 1024 };

    // For `Elite`, `campaignId` is the number of an elite map. For `Army`, 0 means the player's current campaign on
    // land.
    CCStrategyDialog(int campaignId, int country, int mode);
    explicit CCStrategyDialog(int country) : CCStrategyDialog(AncientCity, country, AncientCity) {}

private:
    void openFor(int country) override;

    const int m_campaignId, m_mode;
};
