// How a replayed battle has ended: the losses, the reward, and the ways to see it again, to show it to others and to
// leave.
#pragma once
#include <memory>
#include <string>

#include "ui/Widgets.h"

class CCItemReportArea;
class CCPersonerBattleLayer;
struct PersonalBattleData;

class BattleResultDialog : public CCLayer, Widgets {
public:
    // A report that comes from the list of shared ones is not shared again.
    BattleResultDialog(CCPersonerBattleLayer* battle, bool isFromSharedList);

    static std::string effectOf(int backNum);  // "QT003", of the place where the battle was fought

private:
    enum Tag { Replay, Exit, Share, Report, ArenaReport };
    void OnClick(int tag) override;
    void addOutcome();
    void addReward();
    void addReportAreas();
    void runResultFiniteTimeTX();
    void menuExitCallback();
    static int pageOfGuide();

    CCPersonerBattleLayer* const m_battle;
    const std::shared_ptr<const PersonalBattleData> m_battleData;
    CCMenu* m_menu;
    CCMenuItem* m_shareItem = nullptr;
    CCItemReportArea *m_reportArea = nullptr, *m_athleticsReportArea = nullptr;
};
