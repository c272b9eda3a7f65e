// The cities on the area map, with the names and flags of their owners.
#pragma once
#include "scenes/maps/PlacesLayer.h"
#include "ui/ScreenMedia.h"

namespace Protocol {
struct AreaInfo_S2C;
}

class CAreaLayer : public PlacesLayer {
public:
    explicit CAreaLayer(CCScene* scene);

private:
    CAreaLayer(CCScene* scene, int picture);
    void build(bool hasPictures);
    void loadInfo() override;
    void showCity(CCMenuItemSprite* place, const Protocol::AreaInfo_S2C& city);
    void showLook(CCMenuItemSprite* place, const Protocol::AreaInfo_S2C& city);
    void menuAreaItemCallback(CCObject* place);

    const int m_area;  // the number of the map's picture, which decides where the cities lie
    const SheetInUse m_sheet{"Image/AreaMap/areaItems.plist"};
};
