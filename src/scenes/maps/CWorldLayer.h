// The map of the world: its cities and the prison.
#pragma once
#include "scenes/maps/PlacesLayer.h"
#include "ui/ScreenMedia.h"

namespace Protocol {
struct WorldData;
}

class CWorldLayer : public PlacesLayer {
public:
    explicit CWorldLayer(CCScene* scene);

private:
    void build(bool);
    void loadInfo() override;
    void showCity(CCMenuItemSprite* place, const Protocol::WorldData& city);
    void menuWorldItemCallback(CCObject* place);

    // The prison's button opens a scene instead of a dialog.
    void millprisonCallback();
    void resWKGTCheck(bool hasPictures);
    void waitLoadTeamNumRes();

    const SheetInUse m_places{"Image/ZozuDari.plist"}, m_effects{"Image/WorldEffect.plist"};
};
