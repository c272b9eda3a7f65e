// The base of the maps of the area, the fields and the world. They have buttons for places, such as cities or fields.
#pragma once
#include "scenes/MapLayer.h"

class MapPicture;
class MyMenu;

class PlacesLayer : public MapLayer {
public:
    void hidePlaces();  // hides all places and their markers

protected:
    // `news` is the id of the message that contains the owners of the places.
    PlacesLayer(const char* music, MapPicture* picture, CCSize size, uint32_t news);
    virtual void loadInfo() = 0;
    // Call it when all places have been added. From then on, loadInfo() runs whenever the places must be updated, for
    // example after the server has sent their owners.
    void open(float largestAtLeast = 0);

    CCMenuItemSprite* addPlace(const std::string& picture, const std::string& pressedPicture, CCPoint at, int ident,
                               Callback<CCObject*> pressed);
    CCMenuItemSprite* placeOf(int ident) const;  // null if the map has no place with this number
    static void setPictures(CCMenuItemSprite* place, CCSprite* normal, CCSprite* selected);
    // The z-orders of a plate or a flag, and of the text on it.
    struct Orders {
        int picture, text;
    };
    // Offsets are measured from the middle of the place.
    void addName(CCNode* place, CCPoint offset, Orders z, ccColor3B color, float size);
    static void setName(CCNode* place, const std::string& name);
    static void setName(CCNode* place, const std::string& name, ccColor3B color);
    void addFlag(CCNode* place, const char* picture, CCPoint offset, CCPoint textOffset, Orders z,
                 ccColor3B color = White);
    static void setFlag(CCNode* place, const std::string& text, bool isRaised);

    const CCSize m_size;
    MapPicture* const m_picture;
    MyMenu* const m_places;
    CCNode* const m_markers;
    bool m_isFocusPending = true;  // true until the map has moved to the player's own place; unused by the world map

private:
    const uint32_t m_news;
};
