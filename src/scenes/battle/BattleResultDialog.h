// The dialog with the result of a replayed battle.
#pragma once
#include <memory>
#include <string>

#include "ui/Widgets.h"

class CCItemReportArea;
class CCPersonerBattleLayer;
struct PersonalBattleData;

class BattleResultDialog : public CCLayer, Widgets {
public:
    // With `isFromSharedList`, there is no share button, because the report comes from the forum.
    BattleResultDialog(CCPersonerBattleLayer* battle, bool isFromSharedList);

    static std::string effectOf(int backNum);  // name of the result's animation: "QT003" for grade 1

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
