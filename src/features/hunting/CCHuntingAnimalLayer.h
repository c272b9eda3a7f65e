// The field of a hunt. The animals run across it, and the player shoots at them.
#pragma once
#include "engine/CCLayer.h"

class CCHuntingDialog;
class CCSprite;

class CCHuntingAnimalLayer : public CCLayer {
public:
    explicit CCHuntingAnimalLayer(CCHuntingDialog* dialog);
    // Does nothing while the previous shot is still visible.
    void shoot(CCPoint at);

private:
    void beginHunting(float);
    void addAnimal(float = 0);

    CCHuntingDialog* const m_dialog;
    CCSprite* m_sight;  // hidden during a shot
};
