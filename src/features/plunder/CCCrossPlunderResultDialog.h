// How a plunder across servers has ended, and its reward, which gold can raise.
#pragma once
#include "net/messages/plunder.h"
#include "ui/CCDialogUiExt.h"

class CCCrossPlunderResultDialog : public CCDialogUiExt<CCCrossPlunderResultDialog> {
public:
    // The last result that has arrived. A dialog that is open keeps its own.
    static void showResult(CCDialogUiExtTools* opener, uint32_t battleId);
    explicit CCCrossPlunderResultDialog(uint32_t battleId);

private:
    void OnInit() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserverImmediately(int id) override;

    void addReward();
    void raise(uint8_t changeType);

    const uint32_t m_battleId;
    Protocol::Packet_S2C_CrossServerPlunderWarFightResult m_result;
    double m_rate = 1;
    std::array<CCMenuItem*, 2> m_raises{};
};
