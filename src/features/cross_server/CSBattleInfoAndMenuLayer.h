// The buttons and values above the map of the battle between servers.
#pragma once
#include "features/cross_server/CSBattle.h"

class CCLabelBMFont;
class CCProgressBar;
class CSBattleFightLayer;

class CSBattleInfoAndMenuLayer : public CCLayer, public Widgets {
public:
    explicit CSBattleInfoAndMenuLayer(CSBattleFightLayer* fightLayer);

    void updateSkillStatus();
    void updateCountryCredit();
    void updateBuffLevel();
    void updateWarLifeNum(int mapNo);
    void updateCityIcon();

private:
    // The maps' buttons use the map numbers, 1 to 7, as their tags.
    enum Tag {
        OpenRank = 100,
        CloseRank,
        Draft,
        PrestigeInspire,
        GoldInspire,
        Generals,
        Tasks,
        ShowPanel,
        HidePanel,
        Reports,
        Chat,
        Leave,
        Automatic,
        BeforeSkills = 1313
    };

    void addStatus();
    void addPanel();
    void addBottomBar();
    void updateClocks(float = 0);
    void showPanel(bool isShown, bool withRanking = false);

    void OnClick(int tag) override;
    void menuItemSkillCallback(CSBattle::Skill skill);
    void closeRanking();
    void draft();
    bool closeInspireAtTop();
    void inspire(bool isByGold);

    CSBattleFightLayer* const m_fightLayer;
    CCMenu* m_menu;
    CCLabelBMFont *m_countryCreditLabel, *m_draftLabel, *m_cityLifeLabel, *m_battleTimeLabel, *m_moveCdLabel;
    CCLabel *m_buffLevelLabel, *m_moveReadyLabel, *m_cityNameLabel;
    CCProgressBar* m_cityLifeBar;
    CCSprite *m_smallMapPanel, *m_rankTitleStrip, *m_rankWideStrip;
    CCSprite *m_skillCoverSprites[5], *m_skillNameSprites[5], *m_cityIcons[CSBattle::Maps];
};
