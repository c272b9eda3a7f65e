// What the maps of the game have in common: a picture that the player moves and zooms, and buttons and markers on it.
// Positions are those of the picture.
#pragma once
#include "ui/Widgets.h"

class CCLayerPanZoom;

class MapLayer : public CCLayer, public Widgets {
public:
    explicit MapLayer(const char* music = "");  // without any, what plays goes on
    void onEnter() override;
    // The guide shows the player a place, at the scale in which the map opened.
    void moveCampagin(CCPoint position);
    void stopCentring();  // for good: the map stays where the guide has put it

    bool m_isReady = false;  // its buildings or opponents are there

protected:
    // Lets the map be moved, and zoomed from where it fills the screen up to the screen's own scale, or further. It
    // lies half way between the two.
    void unfold(CCSize size, float largestAtLeast = 0);
    CCPoint centreOn(CCPoint place, float seconds = 0.5f);  // answers where the map is going
    // Plays the frames that are named by a prefix and two digits for ever.
    static CCSprite* addMoving(CCNode* parent, CCPoint at, int frames, const std::string& prefix, float seconds,
                               int z = 0);

    CCLayerPanZoom* const m_map;

private:
    CCPoint aimedAt(CCPoint place) const;

    const std::string m_music;
    bool m_mayCentre = true;
};
