// Shows the elite maps, one at a time. The player attacks them to win cards.
#pragma once
#include "features/battle_activities/elite_campaign/CCMaxDailog.h"

class CCSuperCampaignDialog : public Dialog, public OnBuyOk {
public:
    explicit CCSuperCampaignDialog(int requestedId);  // 0 for the map that was shown last

    // The number of cards for the current map, read from a text of the server.
    static std::string getLeftNumStr(const std::string& cardInfo);

    static inline int s_mapId = 1;
    static constexpr int s_mapMinId = 1;
    static inline int s_mapMaxId = 5;  // the highest map that the constructor accepts

private:
    enum Tag { Leave = 1, Enter, Automatic, Rules, Cards = 6, Previous, Next };

    void OnClick(int tag) override;
    void load();
    void askForMap();
    void setSuperCampaignState();
    void turnBy(int step);
    void showUnlocked();
    void showCards(int count);
    void showMaterial();
    void updateCardNums(float);
    bool refusesAttack();  // if the player only lacks orders, tells him so, but returns false

    void buy(int quantity) override;
    void attack();
    void attacked();

    CCMenu* m_menu;
    CCNode *m_background = nullptr, *m_mapButton = nullptr, *m_materialPicture = nullptr;
    CCLabel *m_cardLabel, *m_materialLabel, *m_titleLabel;
    CCMenuItem *m_enterButton, *m_automaticButton, *m_leftArrow, *m_rightArrow;
    int m_attacksLeft = 0, m_attackMap = 0;  // remaining automatic attacks, including the current one, and their map
    int m_shownCards = 0, m_lastStock = 0;
};
