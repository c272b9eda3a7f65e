// Lists the duels of a group battle in two columns. A tap on a duel replays it.
#pragma once
#include "ui/Widgets.h"

struct GroupReplay;

class BattleReportLayer : public CCLayer, Widgets {
public:
    explicit BattleReportLayer(const GroupReplay& battle);

    bool isSlidIn() const { return m_isSlidIn; }
    void slide(Callback<CCNode*> done);  // shows the list if it is hidden, otherwise hides it

private:
    void OnClick(int duel) override;

    const GroupReplay& m_battle;
    bool m_isSlidIn = false;
};
