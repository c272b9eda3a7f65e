// Offers a reset of all beasts for silver, or one that names a beast for gold on top.
#pragma once
#include "ui/CCDialogUiExt.h"

struct SoulModel;

class CCNewGeneralSoulResetDialog : public CCDialogUiExt<CCNewGeneralSoulResetDialog> {
    enum { Reset = 1, Cancel, FirstOption };

    void OnInit() override;
    void addOptions(CCMenu* menu, const SoulModel& model);
    void OnClick(int tag) override;
    void reset();

    std::optional<int> m_selected;  // 0 for all, else the ident of a beast
    CCMenuItem* m_reset = nullptr;
    int64_t m_costCoin = 0, m_costGold = 0;
};
