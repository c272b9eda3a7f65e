// The dialog of the two challenge cups: the arena ring (`Ring`) and the battle for the throne (`Throne`).
#pragma once
#include "ui/Dialog.h"

class CCLabelBMFont;
class Challenge64Layer;
class Challenge8Layer;
struct ChallengeCup;

class CCChallengeCupDialog : public Dialog {
public:
    // The values agree with the cup types that `CCChallengeBattleDialog::replay` distinguishes, 0
    // for the ring and 1 for the throne, so reordering them would break that match.
    enum Mode { Ring, Throne };
    explicit CCChallengeCupDialog(int mode);

    void onEnter() override;
    void onExit() override;
    void menuCloseCallback(CCObject* sender = nullptr) override;

private:
    // Numbered from 1 up to `Reward` = 7, with `AutoStake` apart at 10. `OnClick` receives the tag
    // as a plain int, so each value must stay unique.
    enum Tag { Chat = 1, Reports, Join, Stake, Rules, Dare, Reward, AutoStake = 10 };

    void build();
    CCMenuItem* addAction(Tag tag, const char* caption, float x);
    void addRingParts();
    void entered();
    // The unnamed float is the elapsed time that a cocos2d scheduler hands to its callbacks.
    void giveUpEntering(float);
    void loadFights();
    void updateField();
    void updateStatus();
    void updateTimer(float);
    void updatePlayerStatus();

    void OnClick(int tag) override;
    void join();
    void dare();
    void dared();
    void waitPersonBattle(float);
    void offerStake();
    void stake();
    void offerReward();
    void showReward();
    void showOutcome(const std::string& text, ccColor3B color, float size);

    const uint8_t m_mode;
    // A reference, not a copy: the cup must outlive the dialog, and later changes to its state are
    // visible here at once.
    const ChallengeCup& m_cup;
    Challenge64Layer* m_bracket64 = nullptr;
    Challenge8Layer* m_bracket8 = nullptr;
    CCMenu* m_menu = nullptr;
    CCMenuItem *m_joinButton = nullptr, *m_dareButton = nullptr, *m_stakeButton = nullptr, *m_rewardButton = nullptr,
               *m_autoStakeBox = nullptr;
    CCSprite *m_titlePanel = nullptr, *m_statusPicture = nullptr, *m_joinPicture = nullptr;
    CCNode* m_outcome = nullptr;
    CCLabel *m_headlineNameLabel = nullptr, *m_headlineCountLabel = nullptr, *m_stageLabel = nullptr;
    CCLabelBMFont *m_cupTimer = nullptr, *m_dareTimer = nullptr;
};
