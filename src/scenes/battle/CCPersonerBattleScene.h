// Plays the recorded battle of two armies. Pushed over the running scene; it pops itself:
//
//     chooseReport(id, host);
//     CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
#pragma once
#include <memory>
#include <string>

#include "engine/Callback.h"
#include "engine/CCLayer.h"

struct PersonalBattleData;

class CCPersonerBattleScene : public CCScene {
public:
    CCPersonerBattleScene();  // downloads the record that `G::reportId` names
    explicit CCPersonerBattleScene(std::shared_ptr<PersonalBattleData> record, bool withMusic = false);
    ~CCPersonerBattleScene() override;

    static void leave();                     // for the scene below
    static void showError(CCScene* viewer);  // that the record cannot be had, with a way back

    // Called when the viewer has gone: with the battle's result, or -1 where there was no record.
    void setResultCallback(Callback<int> told) { m_told = std::move(told); }

    std::string fromSharedList;  // the number in the forum of a report that players have shared, empty for any other

private:
    void downloaded(std::shared_ptr<PersonalBattleData> record);
    void build(std::shared_ptr<PersonalBattleData> record, bool withMusic);

    CCNode* m_waiting = nullptr;
    std::shared_ptr<PersonalBattleData> m_battleData;
    std::string m_backSheet, m_musicBelow;
    Callback<int> m_told;
};
