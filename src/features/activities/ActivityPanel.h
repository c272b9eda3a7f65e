// The background of an event in the activity hub: its banner, its time, its rules, and a box, mostly for the rewards.
#pragma once
#include <array>

#include "engine/CCLabelBMFont.h"
#include "features/activities/allActivityDialog.h"

class ActivityPanel : public CCLayer, public Widgets {
public:
    using Columns = std::array<const char*, 3>;
    static constexpr Columns RewardColumns{"allactivity.getcondition", "allactivity.bonuscontent",
                                           "allactivity.operation"};

    explicit ActivityPanel(const char* banner = "UI/a/a517.png", const char* box = "UI/a/a519.png",
                           float bannerY = 340);

    void addColumns(const Columns& keys);
    void addPeriod(const char* key, float x, int64_t start, int64_t end);
    // Adds the rules below the period. Returns the width of their caption.
    float addRules(const char* key, float x);

    CCSprite *m_frame, *m_box;

protected:
    static constexpr ccColor3B Cyan{0, 255, 255}, Heading{255, 200, 100};

    void addCountdown(CCNode* parent, CCPoint daysAt, CCPoint clockAt, float size);
    // Hides the countdown once the time is up.
    void showRemainTime(int64_t seconds);

    CCLabel* m_days = nullptr;

private:
    CCLabelBMFont* m_clock = nullptr;
    int64_t m_shownSeconds = -1;
};

CCNode* makeActivityContent(allActivityDialog& hub, size_t rows);
CCNode* makeFestivalPanel(allActivityDialog& hub);
CCNode* makeSingleRechargePanel();
CCNode* makeTotalRechargePanel();
CCNode* makeMoreLoginPanel();
