/*
 * Opens the map of the fields on page 1 and turns its pages. Both `enter` and `turnPage` request
 * data through `G::openResourcePage`, and the places stay hidden after a turn until CResourceLayer
 * draws them again.
 */
#include "scenes/maps/CResourceScene.h"

#include "net/messages/character.h"
#include "scenes/maps/CAreaScene.h"
#include "scenes/maps/CResourceLayer.h"
#include "scenes/maps/MapPages.h"
#include "state/fields.h"
#include "ui/CCProgress.h"

using namespace Protocol;

static const Opens<CResourceScene> NAMELESS{[] { CResourceScene::enter(G::charInfo.worldId); }};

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
    // A tap beyond either end is ignored. The maximum is checked only for a step forward.
    if (page < 1 || (by > 0 && page > G::getMaxResPage(G::currWorldId))) return;
    CCProgress::openProgress();
    m_fields->hidePlaces();
    G::openResourcePage(page);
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
    // Set before the scene is made, because CResourceLayer chooses the yields by this page.
    G::resourcePage = 1;
    enterScene(make<CResourceScene>());
    G::openResourcePage(1);
}
