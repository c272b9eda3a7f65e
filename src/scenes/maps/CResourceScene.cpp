#include "scenes/maps/CResourceScene.h"

#include "net/messages/character.h"
#include "scenes/maps/CAreaScene.h"
#include "scenes/maps/CResourceLayer.h"
#include "scenes/maps/MapPages.h"
#include "state/fields.h"
#include "ui/CCProgress.h"

using namespace Protocol;

static const Opens<CResourceScene> NAMELESS{[] { CResourceScene::enter(G::charInfo.worldId); }};

// Requests a page. A page that has arrived before is shown again without a request.
static void load(int page) {
    const auto world = uint32_t(G::currWorldId), number = uint32_t(page);
    G::resourcePage = page;
    if (!G::resourceFlag[world][number]) return send(Packet_C2S_AreaResInfo{world, number});
    G::areaResInfo = G::resourceInfos[world][number];
    G::s2c_msg[S_2_C_AREA_RES_INFO] = true;
}

class CResourceMenuLayer : public MapPages {
public:
    explicit CResourceMenuLayer(CResourceLayer* fields) : MapPages("resource.area", 1), m_fields(fields) {}

private:
    void turnPage(int by) override;
    void openOtherMap() override { CAreaScene::enter(G::currWorldId, G::areaPage); }
    CResourceLayer* const m_fields;
};
void CResourceMenuLayer::turnPage(int by) {
    const int page = G::resourcePage + by;
    if (page < 1 || (by > 0 && page > G::getMaxResPage(G::currWorldId))) return;
    CCProgress::openProgress();
    m_fields->hidePlaces();
    load(page);
    showPage(page);
}

CResourceScene::CResourceScene() {
    auto* fields = make<CResourceLayer>(this);
    addChild(fields, 1, 1);
    addChild(make<CResourceMenuLayer>(fields), 2, 2);
    addOverlay();
}
void CResourceScene::enter(int worldId) {
    G::currWorldId = worldId;
    G::resourcePage = 1;
    enterScene(make<CResourceScene>());
    load(1);
}
