// The duels of a battle of groups, two in a row. Each can be watched by itself.
#pragma once
#include "ui/Widgets.h"

struct GroupReplay;

class BattleReportLayer : public CCLayer, Widgets {
public:
    explicit BattleReportLayer(const GroupReplay& battle);

    bool isSlidIn() const { return m_isSlidIn; }
    void slide(Callback<CCNode*> done);  // in or out

private:
    void OnClick(int duel) override;

    const GroupReplay& m_battle;
    bool m_isSlidIn = false;
};
