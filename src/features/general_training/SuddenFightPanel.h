// Raises a general in training to his next level at once, for merit or gold.
#pragma once
#include "ui/Numbers.h"

class CCGeneralsPanel;
class MyTouchEventMenu;
namespace Protocol {
struct SGeneralInfo;
}

class SuddenFightPanel : public CCLayer, public Widgets {
public:
    explicit SuddenFightPanel(CCGeneralsPanel* column);

    // Id of the general about whose reincarnation this panel has asked the player. While the id isn't 0, the panel
    // doesn't ask again, not even about another general. A request for a reincarnation sets the id to 0.
    static inline uint32_t s_curGeneralInfo = 0;

private:
    enum { ForMerit = 2, ForGold };

    void OnClick(int tag) override;
    void flight(int payment);
    void send(uint32_t generalId, int payment);
    void waitRes();
    void showRestructionDlg(const Protocol::SGeneralInfo& general);

    CCGeneralsPanel* const m_column;
    MyTouchEventMenu* m_menu;
    int m_held = 0;  // the button that the player holds to raise the general level by level; 0 for none
};
