#include "login/creation/CCreateCharacterScene.h"

#include "login/creation/CCCreateCharacterNewLayer184.h"
#include "login/road/CCSocketErrorLayer.h"
#include "ui/BackKey.h"
#include "ui/Openable.h"
#include "web/CCResourceDownload.h"

static const Opens<CCreateCharacterScene> NAMELESS{
    [] { CCDirector::shared().replaceScene(CCreateCharacterScene::node()); }};

CCScene* CCreateCharacterScene::node() { return make<CCreateCharacterScene>(); }

// The package has none of these moving pictures.
CCreateCharacterScene::CCreateCharacterScene() {
    addChild(make<BackKey>([] { askToQuit("newlogin.kepexit"); }));
    addChild(make<CCSocketErrorLayer>());
    auto* download = CCResourceDownload::sharedResourceDownload(this, true);
    for (const std::string& sheet : CCCreateCharacterNewLayer184::movingSheets())
        for (const char* ending : {".plist", ".pvr.ccz"})
            download->addCheckFile(sheet + ending, false, "", false, false);
    download->beginCheck({this, &CCreateCharacterScene::resCheckResreateCharacter}, "");
}
void CCreateCharacterScene::resCheckResreateCharacter(bool areThere, int32_t) {
    if (areThere) addChild(make<CCCreateCharacterNewLayer184>());
}
