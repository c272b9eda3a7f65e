// The league's main dialog: the player's standing, his latest battles, and the search for an opponent.
#pragma once
#include <array>
#include <optional>

#include "ui/CCDialogUiExt.h"
#include "ui/DoubleTap.h"
#include "ui/ScreenMedia.h"

class CCLabelAtlas;

class NewCityBattle : public CCDialogUiExt<NewCityBattle> {
public:
    bool getIsMatch() const;  // true while the player waits for an opponent, or an animation announces one

private:
    struct RewardRow {
        std::array<CCSprite*, 3> slots{};
        CCLabel* timeLabel = nullptr;
    };

    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void onEnter() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
    bool OnCmdIdObserverImmediately(int id) override;

    void addRewardPanel(CCNode* panel);
    RewardRow addRewardRow(CCNode* panel, const char* title, float y);
    void addCentre(CCNode* back);
    void addButtons(CCSize back);

    void updateInfo(float = 0);
    void updateCountTime(float);
    void showRewards(const RewardRow& row, const std::vector<CCXMLData>& rewards, bool ofBand);

    void toggleMatch();
    void enterMatch();
    void setIsMatch(bool isMatch);
    void searchBegun();
    void startMatching();
    void stopMatching();
    void searchGoesOn();
    void playEffect();
    void effectPlayed();
    void enterBattleWait();

    const SheetInUse m_sheets[4]{SheetInUse("Image/Anim/182_1.plist"), SheetInUse("Image/Anim/182_2.plist"),
                                 SheetInUse("Image/Anim/182_5.plist"), SheetInUse("Image/Anim/182_6.plist")};
    std::optional<SheetInUse> m_effectSheet;  // only needed when a match was found
    CCLabel *m_bandNameLabel = nullptr, *m_nextBandLabel = nullptr, *m_windowTimeLabel = nullptr,
            *m_gainLabel = nullptr;
    CCLabelAtlas* m_pointsLabel = nullptr;
    RewardRow m_bandRewards, m_rankRewards;
    CCMenuItem* m_matchButton = nullptr;
    CCSprite* m_matchAnimSprite = nullptr;
    Weak<CCNode> m_effect;  // the animation that announces an opponent
    bool m_isMatch = false;
    DoubleTap m_taps;
};
