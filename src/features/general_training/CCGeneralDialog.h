// The player's generals: who they are and which soldiers they lead. Their soldiers advance to the next rank, and they
// start their life anew.
#pragma once
#include "ui/CCDialogBase1.h"

class CCGeneralsPanel;
class CCNoticeLayer;
class GeneralSoldiersPanel;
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
    const Protocol::SGeneralInfo* chosen() const;  // null for none

    void askToTransfer(const Protocol::SGeneralInfo& general);
    void transfer();
    void transferred(uint32_t generalId);
    void askToReincarnate(const Protocol::SGeneralInfo& general);
    void reincarnate(uint8_t kind);
    void reincarnated(uint32_t generalId);
    void rebuildSoldiers(const Protocol::SGeneralInfo* general);

    CCGeneralsPanel* m_generalsPanel;
    GeneralSoldiersPanel* m_soldiersPanel;
    CCNoticeLayer* m_notices;
};
