// The cities of an area, each with its lord's name and his flag.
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

    const int m_area;  // whose places it shows
    const SheetInUse m_sheet{"Image/AreaMap/areaItems.plist"};
};
