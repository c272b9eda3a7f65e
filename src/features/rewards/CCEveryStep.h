// The step challenges. The player pays gold for a draw, which wins one of the rewards that are left. `CCEveryStep`
// shows the rewards in a ring. In `CCNewEveryStep`, the player beats an army for each reward.
#pragma once
#include "net/messages/activities.h"
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class StepChallenge : public Dialog {
protected:
    struct Edition {
        const Protocol::Packet_S2C_ActivityInfo& info;
        const Protocol::Packet_S2C_ActivityDay& day;  // in its status, the bit of each won step is set
        const char *question, *wonNotice;
        bool asksInBox;
        int cardOrder;
        CCPoint cardAt, tipAt;
    };
    struct Step {
        std::vector<int> reward;
        bool isWon = false;
        CCNode *item = nullptr, *icon = nullptr;  // null if the step has no reward
    };
    explicit StepChallenge(const Edition& edition);

    CCNode* createRewardItem(size_t step, CCPoint at);  // returns the reward's frame
    void challengeButtonCallBack();
    void menuPanelCloseCallBack();
    virtual void playDraw(size_t step) = 0;  // must play an animation with the step as its tag
    virtual void showWon(size_t step) = 0;

    std::vector<Step> m_steps;
    int m_cost = 0, m_vipLimit = 1;
    CCSprite* m_back;
    CCMenu* m_menu;
    CCLabel* m_countdown = nullptr;

private:
    bool ccTouchBegan(CCTouch* touch) override;
    void OnClick(int step) override;
    void OnAnimationEnd(int step) override;
    void onOk();
    bool hasNewSteps() const;
    void revActivityDrawRewardMsg();
    void updateTimer(float);

    const Edition m_edition;
    bool m_isPlaying = false;
    CCNode* m_card = nullptr;
};

class CCEveryStep : public StepChallenge {
public:
    CCEveryStep();

private:
    void playDraw(size_t step) override;
    void showWon(size_t step) override;
};

class CCNewEveryStep : public StepChallenge {
public:
    CCNewEveryStep();

private:
    void playDraw(size_t step) override;
    void showWon(size_t step) override;
    CCNode* createArmy(CCPoint at, bool isBeaten, CCPoint markOffset);
    void addCheckMark(size_t step);
    void updateLeftNum();

    const SheetInUse m_armySheet{"Image/CampaignIcon.plist"};
    CCSprite* m_field;
    CCLabel* m_leftLabel;
    std::vector<CCNode*> m_armies;
};
