// Shows the player's generals and their soldiers. The player can reincarnate the generals, and improve or exchange
// their soldiers.
#pragma once
#include "ui/CCDialogBase1.h"

class CCGeneralsPanel;
class CCNoticeLayer;
namespace Protocol {
struct SGeneralInfo;
}

class CCGeneralDialog : public CCDialogBase1 {
public:
    CCGeneralDialog();
    void onEnter() override;
    void onExit() override;

private:
    void OnClick(int tag) override;
    const Protocol::SGeneralInfo* chosen() const;  // null if no general is selected, or if `G::generalMap` lacks him

    void askToTransfer(const Protocol::SGeneralInfo& general);
    void transfer(uint32_t generalId);
    void transferred();
    void askToReincarnate(const Protocol::SGeneralInfo& general);
    void reincarnate(uint32_t generalId, uint8_t kind);
    void reincarnated();
    void loadAgain();
    void rebuildSoldiers(const Protocol::SGeneralInfo* general);

    CCGeneralsPanel* m_generalsPanel;
    CCNoticeLayer* m_notices;
};
