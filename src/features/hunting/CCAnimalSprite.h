// An animal on its way across the hunting field.
#pragma once
#include "config/CCXMLData.h"
#include "engine/CCSprite.h"

class CCHuntingDialog;
class CCLabelBMFont;

class CCAnimalSprite : public CCSprite {
public:
    CCAnimalSprite(uint32_t id, CCHuntingDialog* dialog);
    void hit();

private:
    void buildBar();
    void showHitPoints();
    void runPath();
    void escape();
    void die();
    void reward();
    CCAction* play(const char* look, float frameSeconds) const;

    const uint32_t m_id;
    const CCXMLData m_info;
    const int m_maxHitPoints;
    // Starts full. The order of declaration matters here: `m_info` must be set before
    // `m_maxHitPoints`, and that before this field.
    int m_hitPoints = m_maxHitPoints;
    CCHuntingDialog* const m_dialog;
    CCSprite *m_bar, *m_fill;
    // Width of the fill at full hit points, from which showHitPoints() works out each shorter one.
    float m_fillWidth;
    CCLabelBMFont* m_hitPointLabel;
};
