// Shows the lords of the war, and lets a player without a lord choose one.
#pragma once
#include <map>

#include "features/war_fight/WarFight.h"

class WarFightMasterChooseLayer : public Dialog {
public:
    // `scene` is the war map. Without it the player can only look at the lords.
    explicit WarFightMasterChooseLayer(CCScene* scene = nullptr);

private:
    CCSize addLords(WarFight::ScrollList& list, CCNode* top);
    void select(uint32_t lordId);
    void updateInfo();
    void chooseAtRandom();
    void confirm();
    void chosen(uint32_t lordId);

    CCScene* const m_scene;
    std::map<uint32_t, CCMenuItem*> m_choosable;
    uint32_t m_lordId = 0;
    CCNode *m_info, *m_mark = nullptr;
};
