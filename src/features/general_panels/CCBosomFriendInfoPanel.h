// Shows one of the player's confidants, the women who fight beside his generals.
#pragma once
#include "ui/Widgets.h"

class CCBosomFriendInfoPanel : public CCLayer, Widgets {
public:
    CCBosomFriendInfoPanel();
    void updateInfo(int friendId);  // does nothing while the panel is hidden

private:
    CCLabel* addValue(const char* key, float offset, ccColor3B color, float right = 15);

    CCNode* m_frame;
    CCSprite* m_icon = nullptr;
    CCLabel *m_nameLabel, *m_levelLabel, *m_bonusLabel;
};
