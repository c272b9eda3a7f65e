// Shows the result of a plunder across servers, and the reward. The player can pay gold to raise the reward.
#pragma once
#include "net/messages/plunder.h"
#include "ui/CCDialogUiExt.h"

class CCCrossPlunderResultDialog : public CCDialogUiExt<CCCrossPlunderResultDialog> {
public:
    static void showResult(CCDialogUiExtTools* opener, uint32_t battleId);
    explicit CCCrossPlunderResultDialog(uint32_t battleId) : m_battleId(battleId) {}

private:
    void OnInit() override;
    void OnClick(int tag) override;

    void addReward();
    void raise(uint8_t changeType);

    const uint32_t m_battleId;
    std::array<CCMenuItem*, 2> m_raises{};
};
