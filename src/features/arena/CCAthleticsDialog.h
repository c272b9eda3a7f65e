// The arena: the player's rank, the general who defends it, and three opponents to challenge.
#pragma once
#include <optional>

#include "features/arena/Arena.h"
#include "state/arena.h"
#include "ui/Dialog.h"

class CCLabelAtlas;

class CCAthleticsDialog : public Dialog {
public:
    CCAthleticsDialog();

    // Shows this general as the defender, and his power. Only `saveDefence` sends the choice to the server.
    void setFightGeneralId(int generalId, int power);
    // Shows or hides the button of the battle history, and the mark on it.
    void showHistoryExpandBtn(bool shown, bool marked);

    void OnClick(int tag) override;
    void onExit() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override { removeTipsDlg(); }
    void ccTouchCancelled(CCTouch*) override { removeTipsDlg(); }

private:
    static inline Protocol::Packet_S2C_LoadAthleticsInfo& s_info = G::s_loadAthleticsInfo;

    enum Tag {
        Rewards = 1,
        Claim,
        Ranking,
        Defence,
        Rules,
        Change,
        ClearCoolDown,
        Challenge1,
        Challenge2,
        Challenge3,
        Close,
        History,
        Formation,
        Strengthen,
        Save = 17,
        Shop,
        Strategy
    };

    // An opponent as displayed. `s_info` may already contain the next opponents.
    struct Challenger {
        Protocol::AthleticsPlayer player;
        CCNode* frame;
        std::optional<Protocol::Packet_S2C_LoadAthleticsRankPlayerInfo> details{};
    };

    // Loads the player's rank, points and opponents, for example after each battle and at the start of each day.
    void enterFirstRequest();
    void load(Waiting how);
    void loadAgain(float) { load(Quietly); }
    void showAll();

    void loadRes();
    void addOwnRank();
    void addDefence();
    void addCounters();
    void addHistoryTab();
    void addBottomBar();
    void showThreeChallangers();
    void addChallenger(CCMenu* menu, int index);
    void showPowerBonus(CCPoint at);
    void removeTipsDlg();

    void refreshRemainChallengeTimes();
    void refreshMyRankInfo();
    void tickTime(float);
    void tickCoolDown();
    void tickPower();
    void tickRewardTime();

    void checkChallenge(int check, const Protocol::AthleticsPlayer& target);
    void startChallenge(const Protocol::AthleticsPlayer& target);
    void replayChallenge();
    template <class Request>
    void pay(const Request& message, uint32_t reply, Callback<> paid);
    void askToBuyTimes();
    void buyTimes(int cost);
    static bool isCooling() { return int32_t(s_info.coolDownEnd) >= Arena::now(); }
    void askToClearCoolDown(Callback<> then);
    void clearCoolDown(Callback<> then);
    void saveDefence();
    void changeChallengers();

    struct PendingReward {
        int number, points;
        std::vector<Reward> items;
    };
    static std::vector<PendingReward> readRewards(const std::string& text);
    void viewReward();
    void loadPoints();
    void askToClaim();
    void claim(const PendingReward& reward);

    std::vector<PendingReward> m_rewards;
    std::vector<Challenger> m_challengers;
    int m_defenceGeneralId = 0, m_strength = 0;  // the displayed general and his strength
    bool m_isLoaded = false;

    CCMenu* m_menu;
    CCNode *m_defenceFrame, *m_defencePortrait = nullptr, *m_challengerLayer, *m_tips = nullptr;
    CCLabelAtlas* m_rankLabel;
    CCLabel *m_pointsLabel, *m_accumulateLabel, *m_powerLabel, *m_remainTimesLabel, *m_coolDownLabel,
        *m_rewardTimeLabel;
    CCMenuItem *m_rewardButton, *m_claimButton, *m_clearCoolDownButton, *m_changeButton, *m_historyButton;
    CCNode *m_historyTab, *m_historyMark;
};
