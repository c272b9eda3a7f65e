// A message box with one button. `tell` (ui/Widgets.h) is the shortest way to open one.
#pragma once
#include "ui/BoxLayer.h"

class OnComfirm {
public:
    virtual ~OnComfirm() = default;
    virtual void onComfirm() {}
};

class CCComfirmDialog : public BoxLayer {
public:
    using Read = Answer<OnComfirm, &OnComfirm::onComfirm>;

    explicit CCComfirmDialog(const Read& read = nullptr);
    // A box with its own title. The wait indicator and most other boxes get touches before this box.
    CCComfirmDialog(const Read& read, const std::string& title);

    CCComfirmDialog* setStr(const std::string& text);
    CCComfirmDialog* setStr1(const std::string& text);  // wraps the text in an area of 445×100 points
    CCComfirmDialog* setStr2(const std::string& text) { return setStr3(text, 20); }
    CCComfirmDialog* setStr3(const std::string& text, float fontSize);
    // Adds the player's reward from the group battle in `G::groupBattleData`.
    CCComfirmDialog* showGroupBattleReward();

private:
    CCComfirmDialog(const Read& read, const std::string& title, int priority, int buttonPriority);
};
