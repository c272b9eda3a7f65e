// Lets the player move a knob along a bar. Create the knob and the bar first. The knob can be a button of a `MyMenu`:
//
//     m_slider = addSlider(this, {.knob = knob, .fill = fill, .from = 279, .to = 576, .cutOff = 343},
//                          Sound::setMusicVolume);
//     m_slider->setShare(volume);
#pragma once
#include "ui/Widgets.h"

class Slider : public CCLayer {
public:
    enum Grip {
        // The knob moves as far as the finger. If the finger has gone beyond an end of the bar, the knob follows as
        // soon as the finger turns back.
        ByMoves,
        WhereGrabbed,  // the knob keeps its distance from the finger, except at the ends of the bar
        UnderFinger,
    };
    struct Parts {
        CCNode* knob;
        CCSprite* fill;
        float from, to;  // the knob's x at the two ends
        // How much of the fill's width is hidden while the knob is at `from`.
        float cutOff = 0;
        bool stretches = false;  // instead of `cutOff`: stretch the fill from nothing to its full width
        Grip grip = ByMoves;
    };
    // `moved` runs with the position of the knob, from 0 to 1.
    Slider(Parts parts, Callback<float> moved);

    float share() const;
    void setShare(float share);  // doesn't call `moved`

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
    float m_hold = 0;  // distance from the finger to the knob
};

// The knob and the fill must exist as long as the slider.
Slider* addSlider(CCNode* parent, Slider::Parts parts, Callback<float> moved);
