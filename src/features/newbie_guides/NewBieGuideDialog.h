// Watches the player's progress, and opens guides when they are due. It draws nothing itself.
#pragma once
#include <functional>

#include "engine/CCLayer.h"

class NewBieGuideDialog : public CCLayer {
public:
    // Pass the scene that is being built if another scene is still running.
    explicit NewBieGuideDialog(CCScene* scene = nullptr);
    // Opens a lesson if its guide belongs to the chain of guides for beginners (see `Guides::isOfChain`).
    static void groups1Step(int guide, int lesson);

private:
    // Calls `isDone` regularly until it returns true. A later `poll` with the same name replaces the earlier one.
    void poll(int name, float period, std::function<bool()> isDone);
    void watchLevel(int level, float period);
    void watchSeaTradeLevel(int level, float period);
    void watchCampaign(float period);

    // `poll` calls these functions. They open a guide when it is due, and return true if their timer can stop.
    bool openDueLevelGuide(int level);
    bool openDueTradeGuide(int level);
    bool campainSchedule();
};
