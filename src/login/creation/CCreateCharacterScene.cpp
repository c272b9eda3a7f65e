/*
 * Hosts the country choice and checks first that its animation sheets are there. The constructor
 * starts `fetchPictures`, whose result goes to `resCheckResreateCharacter`. That adds either the
 * country layer, which loads those sheets, or a dialog.
 */
#include "login/creation/CCreateCharacterScene.h"

#include "login/creation/CCCreateCharacterNewLayer184.h"
#include "login/road/CCSocketErrorLayer.h"
#include "ui/BackKey.h"
#include "ui/CCComfirmDialog.h"
#include "web/CCResourceDownload.h"

static const Opens<CCreateCharacterScene> NAMELESS{
    [] { CCDirector::shared().replaceScene(CCreateCharacterScene::node()); }};

CCScene* CCreateCharacterScene::node() { return make<CCreateCharacterScene>(); }

CCreateCharacterScene::CCreateCharacterScene() {
    addChild(make<BackKey>([] { askToQuit("newlogin.kepexit"); }));
    addChild(make<CCSocketErrorLayer>());
    fetchPictures();
}
void CCreateCharacterScene::fetchPictures() {
    CCResourceDownload::need({CCCreateCharacterNewLayer184::MovingSheets},
                             {this, &CCreateCharacterScene::resCheckResreateCharacter}, this);
}
void CCreateCharacterScene::resCheckResreateCharacter(bool areThere) {
    if (areThere) return addChild(make<CCCreateCharacterNewLayer184>());
    // The dialog is given `fetchPictures` as its action, so a failed check can be repeated without
    // leaving the scene.
    const CCComfirmDialog::Read again(this, &CCreateCharacterScene::fetchPictures);
    addChild(make<CCComfirmDialog>(again)->setStr(game_str("download.texttext1")), 160);
}
