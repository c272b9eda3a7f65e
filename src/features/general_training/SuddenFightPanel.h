// Gives a general who trains all that he lacks for his next level, for merit or for gold. As long as the finger stays
// on a button he goes on rising.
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

    // Whom the player was last asked to reincarnate instead. He is not asked again until somebody has been.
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
    int m_held = 0;  // the button under the finger
};
