// The fields outside a city of the world map, with the names of the players who hold them.
#pragma once
#include "scenes/maps/PlacesLayer.h"

namespace Protocol {
struct AreaResInfo;
}

class CResourceLayer : public PlacesLayer {
public:
    explicit CResourceLayer(CCScene* scene);
    ~CResourceLayer() override;

private:
    void build(bool hasPictures);
    void loadInfo() override;
    void showKinds();
    void showField(CCMenuItemSprite* place, const Protocol::AreaResInfo& field);
    void plundered();
    void menuResourceItemCallback(CCObject* place);

    CCScene* const m_scene;
};
