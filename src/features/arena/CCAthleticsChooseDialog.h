// Lets the player choose one of his generals, or none.
#pragma once
#include "ui/PanelDialog.h"

class CCAthleticsChooseDialog : public PanelDialog {
public:
    enum Use {
        Defence,  // chooses who defends the player's rank; the dialog stays open
        Once      // closes the dialog after the choice
    };
    // `chosen` gets the general's id and his power in the arena. The id is 0 if the player chose nobody.
    CCAthleticsChooseDialog(Use use, Callback<int, int> chosen);
    void OnClick(int generalId) override;

private:
    static constexpr int PerRow = 4, PerPage = 16;

    void InitUi();
    void refreshPage(int page);
    void addGeneral(int id, CCPoint at);
    void confirm();
    void takeOffFormation();

    const Use m_use;
    const Callback<int, int> m_chosen;
    std::vector<int> m_generalIds{0};
    int m_selectedId = 0, m_selectedPower = 0;

    CCMenu* m_generals = nullptr;
    Pager* m_pager = nullptr;
    CCNode *m_portraitFrame = nullptr, *m_portrait = nullptr;
    CCLabel *m_nameLabel = nullptr, *m_levelLabel = nullptr, *m_powerLabel = nullptr;
};
