// What the maps of the game have in common: a picture that the player moves and zooms, and buttons and markers on it.
// The positions of buttons and markers are points of the picture, whatever its scale.
#pragma once
#include "ui/Widgets.h"

class CCLayerPanZoom;

class MapLayer : public CCLayer, public Widgets {
public:
    explicit MapLayer(const char* music = "");  // an empty name keeps the current music playing
    void onEnter() override;
    // Moves the map to `position` on the screen, and resets the scale to the one with which the map opened. The newbie
    // guide shows the player a place this way.
    void moveCampagin(CCPoint position);
    // Stops centreOn() for good. Otherwise the map would leave the place that the guide is showing.
    void stopCentring();

    bool m_isReady = false;  // true once buildings or opponents are shown; only the city, harbour and campaigns set it

protected:
    // Call it once the map's size is known. The player can then drag and zoom the map. At the smallest scale, it just
    // fills the screen. The largest is the scale of the 800×480 design, or `largestAtLeast` if that is more.
    void unfold(CCSize size, float largestAtLeast = 0);
    // Moves the map until `place` is as near to the middle of the screen as the map's edges allow. Returns the map's
    // position at the end of the move.
    CCPoint centreOn(CCPoint place, float seconds = 0.5f);
    // Loops an animation of `frames` frames, which are named `prefix` and two digits.
    static CCSprite* addMoving(CCNode* parent, CCPoint at, int frames, const std::string& prefix, float seconds,
                               int z = 0);

    CCLayerPanZoom* const m_map;

private:
    CCPoint aimedAt(CCPoint place) const;

    const std::string m_music;
    bool m_mayCentre = true;
};
