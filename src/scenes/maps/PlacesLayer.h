// The maps of places that players hold: of an area, of its fields, and of the world. The server tells who holds them,
// and every change of it.
#pragma once
#include "scenes/MapLayer.h"

class MapPicture;
class MyMenu;

class PlacesLayer : public MapLayer {
public:
    void hidePlaces();  // until the next page is there

protected:
    // `news` is the message that tells who holds the places.
    PlacesLayer(const char* music, MapPicture* picture, CCSize size, uint32_t news);
    virtual void loadInfo() = 0;
    // Once the places are there: the map can be moved, and shows the news.
    void open(float largestAtLeast = 0);

    CCMenuItemSprite* addPlace(const std::string& picture, const std::string& pressedPicture, CCPoint at, int ident,
                               Callback<CCObject*> pressed);
    CCMenuItemSprite* placeOf(int ident) const;  // null where the map has none
    static void setPictures(CCMenuItemSprite* place, CCSprite* normal, CCSprite* selected);
    // A name on a plate that is as large as it, and a few letters on a flag. Both lie beside the middle of the place.
    struct Orders {
        int picture, text;
    };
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
    bool m_isFocusPending = true;  // the map has not yet moved to the player's own place

private:
    const uint32_t m_news;
};
