// Distributes the experience of the soul beasts anew. The player can choose one beast that keeps its experience.
#pragma once
#include "ui/CCDialogUiExt.h"

struct SoulModel;

class CCNewGeneralSoulResetDialog : public CCDialogUiExt<CCNewGeneralSoulResetDialog> {
    enum { Reset = 1, Cancel, FirstOption };

    void OnInit() override;
    void addOptions(CCMenu* menu, const SoulModel& model);
    void OnClick(int tag) override;
    // A new price arrives as soon as the server has answered an injection.
    struct Price {
        int64_t silver = 0, gold = 0;
        bool operator==(const Price&) const = default;
    };
    Price price() const;
    void reset();

    // The option that the player has chosen. 0 resets all beasts. Any other number is the ident of the only beast that
    // keeps its experience.
    std::optional<int> m_selected;
    CCMenuItem* m_reset = nullptr;
    Price m_shownPrice;
};
