// Distributes the experience of the soul beasts anew. The player can choose one beast that keeps its experience.
#pragma once
#include "ui/CCDialogUiExt.h"

struct SoulModel;

class CCNewGeneralSoulResetDialog : public CCDialogUiExt<CCNewGeneralSoulResetDialog> {
    enum { Reset = 1, Cancel, FirstOption };

    void OnInit() override;
    void addOptions(CCMenu* menu, const SoulModel& model);
    void OnClick(int tag) override;
    void reset();

    // The option that the player has chosen. 0 resets all beasts. Any other number is the ident of the only beast that
    // keeps its experience.
    std::optional<int> m_selected;
    CCMenuItem* m_reset = nullptr;
    int64_t m_costCoin = 0, m_costGold = 0;
};
