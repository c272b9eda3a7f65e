// Shows the city `G::worldIndex` of the world map: who holds it, and what the player can do there.
#pragma once
#include "config/CCXMLData.h"
#include "net/messages/world.h"
#include "state/nation_politics.h"
#include "ui/CCDialogBase2.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/ScreenMedia.h"

// Keeps the state of the dialog for one world city. Server data goes into m_info, the rows and
// buttons are filled from it, and the touch methods show a row's tip while a finger is down.
class CCNoticeLayer;

class CWorldInfoDialog : public CCDialogBase2 {
public:
    CWorldInfoDialog();
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override { m_tip->setVisible(false); }
    void ccTouchCancelled(CCTouch* touch) override { ccTouchEnded(touch); }

private:
    void askForAll();
    bool isHeldByOwnLegion() const;
    void showInfo();
    void showYield(const CCXMLData& city);
    void showValues(const CCXMLData& city);
    void allowMoving();
    void allowDeveloping();
    void followCoolDowns(float);
    std::string tipOfRow(size_t row) const;
    void showBenefits();
    void developed();

    void moveIn();
    void attack();
    void gain();
    void abandon();
    void turnDoor();

    // Copied once, before the constructor's body runs, so G::worldIndex must be set before the
    // dialog is made. Later changes to the global don't affect which city is shown.
    const int m_cityId = G::worldIndex;
    Protocol::Packet_S2C_WorldAreaInfo m_info;  // the server's latest data about this city
    std::array<CDialogProPertyWidget, 10> m_rows;
    CCMenuItem *m_enter, *m_moveIn, *m_develop, *m_attack, *m_gain, *m_abandon, *m_door;
    CCNoticeLayer* m_notices;
    CCSprite* m_tip;
    CCLabel* m_tipText;
    // Becomes true with the first data about a city without a yield.
    bool m_isLoaded = false;
    const SoundInUse m_sound{"Sound/34-Develop.mp3"};
};
