// A map that the player can move and zoom. Its buttons and markers belong to `m_map`, so they move and scale with it.
#pragma once
#include "ui/Widgets.h"

class CCLayerPanZoom;

class MapLayer : public CCLayer, public Widgets {
public:
    static constexpr int Tag = 10;  // the tag of most maps on their scenes

    explicit MapLayer(const char* music = "");  // an empty name keeps the current music playing
    void onEnter() override;
    // Undoes the player's zoom, and moves the map to `position` on the screen, as far as the map's edges allow.
    void moveCampagin(CCPoint position);
    // Stops the movement that centreOn() has begun. From then on, centreOn() does nothing. Otherwise it could move the
    // map away from what the newbie guide shows.
    void stopCentring();

    bool m_isReady = false;  // true once buildings or opponents are shown; only the city, harbour and campaigns set it

protected:
    // Call it once the map's size is known. It limits how far the player can drag and zoom the map, so that the map
    // always covers the screen. The largest scale is at least `largestAtLeast`.
    void unfold(CCSize size, float largestAtLeast = 0);
    // Moves `place` to the middle of the screen, or as near to it as the map's edges allow. Returns the position that
    // the map will then have at its present scale.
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
