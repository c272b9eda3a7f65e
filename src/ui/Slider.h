// Lets the finger move a knob along a bar. The dialog lays both out, and the knob may be a button of a `MyMenu`:
//
//     m_slider = addSlider(this, {.knob = knob, .fill = fill, .from = 279, .to = 576, .cutOff = 343},
//                          {this, &CSysSettingDialog::setMusicVolume});
//     m_slider->setShare(volume);
#pragma once
#include "ui/Widgets.h"

class Slider : public CCLayer {
public:
    enum Grip {
        ByMoves,       // every move of the finger moves the knob, also on its way back from beyond an end
        WhereGrabbed,  // the knob keeps its distance from the finger
        UnderFinger,
    };
    struct Parts {
        CCNode* knob;
        CCSprite* fill;
        float from, to;  // the knob's x at either end
        // How much of the fill's picture is missing with the knob at `from`; it grows by the knob's way.
        float cutOff = 0;
        bool stretches = false;  // instead: the fill is scaled, from nothing to its width
        Grip grip = ByMoves;
    };
    // `moved` gets the share of the way, from 0 to 1.
    Slider(Parts parts, Callback<float> moved);

    float share() const;
    void setShare(float share);  // tells nobody

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;

private:
    float knobX() const { return m_parts.knob->getPosition().x; }
    float fingerX(const CCTouch* touch) const;
    void moveKnob(float x);

    const Parts m_parts;
    const Callback<float> m_moved;
    const float m_fillWidth;
    float m_hold = 0;  // from the finger to the knob
};

// The knob and the fill must stay as long as the parent.
Slider* addSlider(CCNode* parent, Slider::Parts parts, Callback<float> moved);
