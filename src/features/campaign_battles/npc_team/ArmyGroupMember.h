// Shows the settings for a new team. If the player is in a team, shows its members instead. The leader can drag the
// others into another order.
#pragma once
#include <array>

#include "ui/Widgets.h"

class CCLabelBMFont;
class MyMenu;

class ArmyGroupMember : public CCLayer, public Widgets {
public:
    ArmyGroupMember();
    void updateInfos();

    // The new place of a member who is dragged upwards by `dy` points.
    static int placeAfterDrag(int source, float dy, int members);

    int teamType;
    bool optionFlag = false;

private:
    enum Setting { Level, TeamType, Option };
    void OnClick(int setting) override;
    void showSettings();
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch*) override { endDrag(); }
    void endDrag();
    CCPoint rowPlace(int place) const { return {m_centre, float(325 - 42 * place)}; }

    float m_centre;
    MyMenu* m_menu;
    CCNode *m_settings, *m_team, *m_ghost;
    std::array<CCMenuItem*, 3> m_settingButtons;
    std::array<CCMenuItem*, 8> m_memberRows;
    CCLabelBMFont* m_count;
    CCLabel* m_ghostLabel;
    int m_members = 0;  // number of visible members
    // Places in the team. 0 stands for none: the leader always keeps place 0, so no drag begins or ends there.
    int m_dragSource = 0, m_dragTarget = 0;
    float m_dragStart = 0;
};
