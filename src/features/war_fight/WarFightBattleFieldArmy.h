// An army in the battle for a city. On land it is a group of soldiers, at sea a single ship.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightBattleFieldArmy : public CCLayer, public Widgets {
public:
    struct Look {
        size_t side;
        bool isNavy;
        // The owner's server, like "[name]". Empty for neutral defenders, and for owners from the player's own server.
        std::string prefix;
    };
    WarFightBattleFieldArmy(const Protocol::WorldCityPlayer& waiting, const Look& look);
    WarFightBattleFieldArmy(const Protocol::WorldCityBattlePlayer& player, const Look& look);

    void join();  // shows the army after two seconds, with a bubble that announces it
    // Walks to this point in four seconds. The first call is ignored, so a new army first stands still.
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

    static inline Weak<WarFightBattleFieldArmy> s_touched;  // the last touched army. Only this one can show its details
    const Look m_look;
    CCNode *m_group, *m_popup = nullptr;
    std::vector<CCSprite*> m_soldiers;
    bool m_moveArmed = false;
};
