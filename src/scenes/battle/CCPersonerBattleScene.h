// Replays a recorded battle of two armies. Push it over the running scene; it pops itself when the player leaves:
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

    static void leave();                     // pops the running scene
    static void showError(CCScene* viewer);  // shows that the record can't be loaded, with an exit button

    // `told` is called when this scene closes. It gets the battle's result, or -1 if no record was loaded.
    void setResultCallback(Callback<int> told) { m_told = std::move(told); }

    std::string fromSharedList;  // the report's number in the forum, empty if the report isn't from there

private:
    void downloaded(std::shared_ptr<PersonalBattleData> record);
    void build(std::shared_ptr<PersonalBattleData> record, bool withMusic);

    CCNode* m_waiting = nullptr;
    std::shared_ptr<PersonalBattleData> m_battleData;
    std::string m_backSheet, m_musicBelow;
    Callback<int> m_told;
};
