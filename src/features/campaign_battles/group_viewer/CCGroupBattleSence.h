// Replays a battle of two groups, whose teams fight duels on several lanes.
//
//     chooseReport(id, host);
//     CCDirector::shared().pushScene(make<CCGroupBattleSence>(true), CCGroupBattleSence::Fade);
#pragma once
#include <array>
#include <list>
#include <optional>

#include "features/campaign_battles/group_viewer/GroupReplay.h"
#include "ui/ScreenMedia.h"
#include "ui/Widgets.h"

class battleMenuLayer;
class CCGroupBattleFight;
class CCGroupBattleLayer;

class CCGroupBattleSence : public CCScene, public Widgets {
public:
    static constexpr float Fade = 1.2f;

    // Without `download`, replays the record in `G::groupBattleData`.
    explicit CCGroupBattleSence(bool download) : CCGroupBattleSence(download, false) {}
    ~CCGroupBattleSence() override;

    GroupReplay& battle() { return *m_battle; }
    battleMenuLayer* menuLayer() const { return m_menuLayer; }

    void startLanes();
    void duelEnded(int lane);
    void endBattle();
    void replay();

protected:
    CCGroupBattleSence(bool download, bool isNewer);

private:
    template <class Record>
    void takeRecord(std::shared_ptr<Record> record, bool isWhole);
    void waitFor(const bool& isSo, void (CCGroupBattleSence::*then)());
    void check(std::vector<const char*> sheets, const char* titleKey, void (CCGroupBattleSence::*then)());
    void loadGroupData();
    void showBackground();
    void loadDatas();
    void buildField();
    void loadBattle(int lane);
    void updateTeams();
    void checkEnd(float);

    std::optional<GroupReplay> m_battle;
    // `m_hasBegun`: the teams are known. `m_hasEnded`: the downloads of the fights have ended, though some fights may
    // be missing. Both are true after a failed download.
    bool m_hasBegun = false, m_hasEnded = false;
    std::list<SheetInUse> m_sheets;

    struct Lane {
        std::vector<int> duels;
        size_t next = 0, ended = 0;
        CCGroupBattleFight* shown = nullptr;
    };
    std::array<Lane, GroupReplay::Lanes> m_lanes;
    CCNode* m_field = nullptr;
    std::array<CCGroupBattleLayer*, 2> m_teamLists{};
    battleMenuLayer* m_menuLayer = nullptr;
};

// Replays battles that are recorded in the newer format. They have five lanes instead of three, and a board of the best
// teams.
class CCGroupBattleSenceNew : public CCGroupBattleSence {
public:
    explicit CCGroupBattleSenceNew(bool download) : CCGroupBattleSence(download, true) {}
};
