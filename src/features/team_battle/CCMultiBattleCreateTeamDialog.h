// Founds a team, or changes the level and the power that new members need.
#pragma once
#include <optional>

#include "ui/CCDialogUiExt.h"

class AmountInput;

class CCMultiBattleCreateTeamDialog : public CCDialogUiExt<CCMultiBattleCreateTeamDialog> {
public:
    explicit CCMultiBattleCreateTeamDialog(std::optional<int32_t> editedTeam = {}) : m_editedTeam(editedTeam) {}

private:
    enum Tag { Create = 1, Cancel, Edit };

    void OnInit() override;
    void OnClick(int tag) override;

    const std::optional<int32_t> m_editedTeam;
    AmountInput *m_level = nullptr, *m_power = nullptr;
};
