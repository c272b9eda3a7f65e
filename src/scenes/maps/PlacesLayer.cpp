/*
 * Keeps the places of a map as menu items and finds them by their tags. The parts of a place, such
 * as its name and its flag, are tagged children of its menu item, and no pointers to them are
 * stored. So addName() must have run on a place before setName(), and addFlag() before setFlag().
 * The places lie at z-order 2 of the map and the markers above them at 3.
 */
#include "scenes/maps/PlacesLayer.h"

#include <utility>

#include "net/Mark.h"
#include "scenes/MapPicture.h"
#include "ui/CCLayerPanZoom.h"

// Tags of the children of a place. They must differ, because the setters find a part by nothing
// else.
enum Part { FlagText = 20, Flag = 30, Plate = 50, Name = 123 };

PlacesLayer::PlacesLayer(const char* music, MapPicture* picture, CCSize size, uint32_t news)
    : MapLayer(music),
      m_size(size),
      m_picture(add(m_map, picture)),
      m_places(add(m_map, make<MyMenu>(), {}, 2)),
      m_markers(add(m_map, make<CCNode>(), {}, 3)),
      m_news(news) {}

void PlacesLayer::open(float largestAtLeast) {
    m_picture->improve();
    unfold(m_size, largestAtLeast);
    when([news = m_news] { return takeMark(news); }, &PlacesLayer::loadInfo, EachTime);
}
// The markers are removed, but the places only become invisible. So placeOf() still finds them,
// and they can be shown again.
void PlacesLayer::hidePlaces() {
    m_markers->removeAllChildren();
    for (CCNode* place : m_places->getChildren()) place->setVisible(false);
}

CCMenuItemSprite* PlacesLayer::addPlace(const std::string& picture, const std::string& pressedPicture, CCPoint at,
                                        int ident, Callback<CCObject*> pressed) {
    auto* place = make<CCMenuItemSprite>(makeSprite(picture), makeSprite(pressedPicture), std::move(pressed));
    place->setTag(ident);
    return add(m_places, place, at);
}
CCMenuItemSprite* PlacesLayer::placeOf(int ident) const {
    return static_cast<CCMenuItemSprite*>(m_places->getChildByTag(ident));
}
void PlacesLayer::setPictures(CCMenuItemSprite* place, CCSprite* normal, CCSprite* selected) {
    place->setLook(CCMenuItemSprite::Normal, normal);
    place->setLook(CCMenuItemSprite::Selected, selected);
    place->setContentSize(normal->getContentSize());
}

void PlacesLayer::addName(CCNode* place, CCPoint offset, Orders z, ccColor3B color, float size) {
    const CCPoint at = middle(place) + offset;
    addSpriteFrame(place, "f92.png", at, Middle, z.picture)->setTag(Plate);
    CCLabel* label = addLabel(place, "", at, color, size);
    place->reorderChild(label, z.text);
    label->setTag(Name);
    // Hides the plate until the place gets a name.
    setName(place, "");
}
void PlacesLayer::setName(CCNode* place, const std::string& name) {
    auto* label = static_cast<CCLabel*>(place->getChildByTag(Name));
    auto* plate = static_cast<CCSprite*>(place->getChildByTag(Plate));
    label->setString(name);
    plate->setVisible(!name.empty());
    const CCSize text = label->getContentSize();
    // The text must be set before it is measured here. The plate is 4 points larger than the text
    // in both directions, so a text of 60×18 gets a plate of 64×22.
    plate->setTextureRect({plate->getTextureRect().origin, {text.width + 4, text.height + 4}});
}
void PlacesLayer::setName(CCNode* place, const std::string& name, ccColor3B color) {
    setName(place, name);
    place->getChildByTag(Name)->setColor(color);
}

void PlacesLayer::addFlag(CCNode* place, const char* picture, CCPoint offset, CCPoint textOffset, Orders z,
                          ccColor3B color) {
    addSpriteFrame(place, picture, middle(place) + offset, Middle, z.picture)->setTag(Flag);
    CCLabel* label = addLabel(place, "", middle(place) + textOffset, color, 15);
    place->reorderChild(label, z.text);
    label->setTag(FlagText);
    setFlag(place, "", false);
}
// `isRaised` affects only the picture. To clear a flag completely, pass an empty text too, as
// addFlag() does.
void PlacesLayer::setFlag(CCNode* place, const std::string& text, bool isRaised) {
    static_cast<CCLabel*>(place->getChildByTag(FlagText))->setString(text);
    place->getChildByTag(Flag)->setVisible(isRaised);
}
