// For silver, the experience of all beasts is distributed anew. If the player also pays gold, one beast keeps its own.
#pragma once
#include "ui/CCDialogUiExt.h"

struct SoulModel;

class CCNewGeneralSoulResetDialog : public CCDialogUiExt<CCNewGeneralSoulResetDialog> {
    enum { Reset = 1, Cancel, FirstOption };

    void OnInit() override;
    void addOptions(CCMenu* menu, const SoulModel& model);
    void OnClick(int tag) override;
    void reset();

    std::optional<int> m_selected;  // 0 for all beasts, otherwise the ident of the beast that keeps its experience
    CCMenuItem* m_reset = nullptr;
    int64_t m_costCoin = 0, m_costGold = 0;
};
