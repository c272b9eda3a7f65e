// Watches what a new player has reached, and opens the guide that comes next. Draws nothing itself.
#pragma once
#include <functional>

#include "engine/CCLayer.h"

class NewBieGuideDialog : public CCLayer {
public:
    // The scene that is being built, where the running one is still another.
    explicit NewBieGuideDialog(CCScene* scene = nullptr);
    // Opens a lesson, if its guide is one of the main chain.
    static void groups1Step(int guide, int lesson);

private:
    // Asks again and again until the answer is true. Of each name there is one at most.
    void poll(int name, float period, std::function<bool()> isDone);
    void watchLevel(int level, float period);
    void watchSeaTradeLevel(int level, float period);
    void watchCampaign(float period);

    bool lvlSchedule(int level);
    bool seaTradeLvlSchedule(int level);
    bool campainSchedule();
};
