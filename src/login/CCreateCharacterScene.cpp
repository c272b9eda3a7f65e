/*
 * Opens the creation of a character in two stages. The scene starts with just the back key and the
 * layer for connection errors, and has the download service check the sheets of the moving
 * pictures. The layer in which the player creates the character is added when that check reports
 * success.
 */
#include "login/CCreateCharacterScene.h"

#include "login/CCCreateCharacterNewLayer184.h"
#include "login/CCSocketErrorLayer.h"
#include "login/QuitLayer.h"
#include "ui/Openable.h"
#include "web/CCResourceDownload.h"

static const Opens<CCreateCharacterScene> opens{
    [] { CCDirector::shared().replaceScene(CCreateCharacterScene::node()); }};

namespace {
struct BackKey : QuitLayer {
    BackKey() : QuitLayer({"newlogin.kepexit", 19891005, 160}) {}
};
}  // namespace

CCScene* CCreateCharacterScene::node() { return make<CCreateCharacterScene>(); }

// The package has none of these moving pictures.
CCreateCharacterScene::CCreateCharacterScene() {
    addChild(make<BackKey>());
    addChild(make<CCSocketErrorLayer>());
    auto* download = CCResourceDownload::sharedResourceDownload(this, true);
    // Each sheet consists of two files, the frame list and the texture, and both are checked.
    for (const std::string& sheet : CCCreateCharacterNewLayer184::movingSheets())
        for (const char* ending : {".plist", ".pvr.ccz"})
            download->addCheckFile(sheet + ending, false, "", false, false);
    download->beginCheck({this, &CCreateCharacterScene::resCheckResreateCharacter}, "");
}
// If the files aren't there, the scene stays as it is, without the creation layer.
void CCreateCharacterScene::resCheckResreateCharacter(bool areThere, int32_t) {
    if (areThere) addChild(make<CCCreateCharacterNewLayer184>());
}
