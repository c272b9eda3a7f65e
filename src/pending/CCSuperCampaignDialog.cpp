/*
 * Hides itself and shows the notice, for any campaign.
 */
#include "features/campaign_battles/CCSuperCampaignDialog.h"

#include "pending/StillToCome.h"

CCSuperCampaignDialog::CCSuperCampaignDialog(int) {
    setVisible(false);
    sayStillToCome();
}
