// Shows the field `G::resIndex` on the open page of the map: its yield, its owner, and what the player can do with it.
#pragma once
#include "net/messages/world.h"
#include "ui/CCDialogBase2.h"
#include "ui/CDialogButtonWidget.h"

class CCLabelBMFont;
class CCNoticeLayer;

class CResDialog : public CCDialogBase2 {
public:
    CResDialog();

private:
    void told();
    bool hasOwner() const { return m_field.owner.length != 0; }
    void showOwner();
    void showTimes(float = 0);
    void refuse(const char* key, const char* color);

    void occupy();
    bool refusesAnotherField();
    void march();
    void plunder();
    void awaitBattle();
    void fought();

    void doubleYield();
    void doubled();
    void patrol();
    void buyTime();
    void abandon();

    const Protocol::PlaceAddress m_place;  // the field that the player has touched
    const int m_yield;
    Protocol::Packet_S2C_ResOwnerInfo m_field;  // the server's latest data about this field
    std::array<CDialogProPertyWidget, 4> m_rows;
    CCLabelBMFont *m_occupation, *m_protection;
    CCMenu* m_menu;
    CCMenuItem *m_occupy, *m_abandon, *m_double, *m_patrol, *m_plunder, *m_moreTime, *m_owner = nullptr;
    CCNoticeLayer* m_notices;
};
