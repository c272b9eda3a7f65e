/*
 * Requests the state of the board, pushes the scene once the reply has arrived, and builds that
 * scene from its sprite sheets and two layers.
 */
#include "features/travel_board/CTravelScene.h"

#include "features/travel_board/CTravelButtonLayer.h"
#include "features/travel_board/CTravelLayer.h"
#include "login/road/CCSocketErrorLayer.h"

namespace {
struct BoardEntrance : CCNode, Widgets {
    BoardEntrance() {
        request(Protocol::Packet_C2S_EnterTravelWorld(), {S_2_C_ENTER_TRAVEL_WORLD}, [this] {
            CCDirector::shared().pushScene(make<CTravelScene>());
            // The entrance node was only needed to wait for the reply, so it leaves the scene that
            // now lies below the board.
            removeFromParent();
        });
    }
};
}  // namespace
static const Opens<CTravelScene> NAMELESS{[] { addToScene(make<BoardEntrance>()); }};

CTravelScene::CTravelScene() {
    for (const char* sheet :
         {"Image/RichMan/richManItems.plist", "Image/RichMan/travelHeroMove.plist", "Image/RichMan/QT026027.plist",
          "Image/RichMan/QT028029.plist", "Image/RichMan/QT030-033.plist", "Image/RichMan/QT034-037.plist",
          "Image/RichMan/QT038-041.plist", "Image/RichMan/sj123456.plist", "Image/RichMan/sy123456.plist"})
        m_sheets.emplace_back(sheet);
    // `buttonLayer` is still null while CTravelLayer is being constructed, so that constructor
    // can't reach the buttons through the scene.
    travelLayer = add(this, make<CTravelLayer>(this));
    buttonLayer = add(this, make<CTravelButtonLayer>(this));
    addChild(make<CCSocketErrorLayer>());
}
