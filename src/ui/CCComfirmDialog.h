// The box that tells the player something and waits until he has read it.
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
    // With a title of its own; wait indicators and boxes of the usual kind lie above it.
    CCComfirmDialog(const Read& read, const std::string& title);

    CCComfirmDialog* setStr(const std::string& text);
    CCComfirmDialog* setStr1(const std::string& text);  // wrapped
    CCComfirmDialog* setStr2(const std::string& text) { return setStr3(text, 20); }
    CCComfirmDialog* setStr3(const std::string& text, float fontSize);
    // What the player has won in the group battle that was downloaded last.
    CCComfirmDialog* showGroupBattleReward();

private:
    CCComfirmDialog(const Read& read, const std::string& title, int priority, int buttonPriority);
};
