/*
 * Opens the area map and turns its pages. `G::currWorldId` and `G::areaPage` say which page is
 * wanted; CAreaLayer drops messages that don't match them, so both are set before a request is
 * sent.
 */
#include "scenes/maps/CAreaScene.h"

#include "net/messages/character.h"
#include "net/messages/world.h"
#include "scenes/maps/CAreaLayer.h"
#include "scenes/maps/CResourceScene.h"
#include "scenes/maps/MapPages.h"
#include "state/area.h"

using namespace Protocol;

static const Opens<CAreaScene> NAMELESS{[] { CAreaScene::enter(G::charInfo.worldId, G::charInfo.areaPage); }};

class CAreaMenuLayer : public MapPages {
public:
    explicit CAreaMenuLayer(CAreaLayer* cities) : MapPages("area.resource", G::areaPage), m_cities(cities) {}

private:
    void turnPage(int by) override;
    void openOtherMap() override;
    CAreaLayer* const m_cities;
};

void CAreaMenuLayer::turnPage(int by) {
    int page = G::areaPage + by;
    // Only a step forward is compared with the last page, so the player can go back while that
    // number is still unknown.
    if (page < 1 || (by > 0 && uint32_t(page) > G::areaMaxSeqNo.lastPage)) {
        const bool hasCome = int(G::areaPartInfo.worldId) == G::currWorldId && int(G::areaPartInfo.page) == G::areaPage;
        if (hasCome) return;
        page = G::areaPage;  // request the same page again, as its answer may have been lost
    }
    G::areaPage = page;
    send(Packet_C2S_AreaGetMaxSeqNo{uint32_t(G::currWorldId)});
    m_cities->hidePlaces();
    showPage(page);
}
void CAreaMenuLayer::openOtherMap() { CResourceScene::enter(G::currWorldId); }

void CAreaScene::enter(int worldId, int page) {
    G::currWorldId = worldId;
    G::areaPage = page;
    // The last page stays known if the same area is opened again.
    if (int(G::areaMaxSeqNo.worldId) != worldId) G::areaMaxSeqNo = {};
    // Without this, cities from an earlier visit could count as the answer for this page.
    G::areaPartInfo = {};
    enterScene(make<CAreaScene>());
    send(Packet_C2S_AreaGetMaxSeqNo{uint32_t(worldId)});
}
CAreaScene::CAreaScene() {
    auto* cities = make<CAreaLayer>(this);
    addChild(cities, 1, 1);
    addChild(make<CAreaMenuLayer>(cities), 2, 2);
    addOverlay();
}
