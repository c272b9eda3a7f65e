// An army on the battlefield of a city: in the line it shows its formation, beside the field it is a block of soldiers.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightBattleFieldArmy : public CCLayer, public Widgets {
public:
    struct Look {
        size_t side;
        bool isNavy;
        std::string prefix;  // its server, where that is another
    };
    WarFightBattleFieldArmy(const Protocol::WorldCityPlayer& waiting, const Look& look);
    WarFightBattleFieldArmy(const Protocol::WorldCityBattlePlayer& player, const Look& look);

    void join();  // it appears after a moment, and says so
    // The first call only makes it ready to walk.
    void moveTo(CCPoint to);
    void playAttackAction();

    Protocol::WorldCityBattlePlayer record;

    void registerWithTouchDispatcher() override { TouchDispatcher::shared().addTargeted(this, 0, false); }
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override;
    void ccTouchCancelled(CCTouch* touch) override { ccTouchEnded(touch); }

private:
    WarFightBattleFieldArmy(const std::string& name, const Look& look);
    void addSoldier(CCPoint at, float rotation);
    void addPopup();
    void play(const char* action, int frames, float seconds, bool loops);

    static inline Weak<WarFightBattleFieldArmy> s_touched;  // only one shows its details
    const Look m_look;
    CCNode *m_group, *m_popup = nullptr;
    std::vector<CCSprite*> m_soldiers;
    bool m_moveArmed = false;
};
