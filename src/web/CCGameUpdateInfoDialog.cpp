/*
 * Lists the notes of the next version above two buttons, one to update and one to skip. The texts
 * come from `G::gameUpdateInfo`, which must be filled before the dialog opens. Updating replaces
 * the whole scene with `CCGameUpdate`, while skipping tells the opener and closes only the dialog.
 */
#include "web/CCGameUpdateInfoDialog.h"

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "state/UpdateInfo.h"
#include "state/web.h"
#include "ui/CCDialogViewUiExt.h"
#include "web/CCGameUpdate.h"

static const Opens<CCGameUpdateInfoDialog> NAMELESS{[] { addToScene(make<CCGameUpdateInfoDialog>(nullptr)); }};

class CCGameUpdateInfoScroll : public CCDialogViewUiExt {
    CCSize OnInit() override {
        const UpdateInfo& update = G::gameUpdateInfo;
        tell("pretext.updategame.updatecont", update.update_c, Straw);
        tell("pretext.updategame.fixedbug", update.correct_c, Cream);
        return {800, m_height};
    }
    void tell(const char* heading, const std::vector<std::string>& notes, ccColor3B color) {
        // Without notes, the heading is left out too.
        if (notes.empty()) return;
        tell(game_str(heading), color);
        for (const std::string& note : notes) tell(note, color);
    }
    // Places each text below the one before. If the first label is 40 high, the second one is
    // placed at 60 - 40 = 20. At the end, `m_height` is the sum of all heights, which `OnInit`
    // returns as the height of the content.
    void tell(const std::string& line, ccColor3B color) {
        constexpr float top = 60;
        m_height += addMultiLineLabel(m_content, line, {600, 0}, {90, top - m_height}, color, AlignLeft, 18, TopLeft)
                        ->getContentSize()
                        .height;
    }
    float m_height = 0;
};

CCGameUpdateInfoDialog::CCGameUpdateInfoDialog(onSkipUpdate* opener) : m_opener(opener) {
    addSprite(this, "UI/a/a136.png", {400, 240});
    addLabel(this, game_str("pretext.updategame.title"), {400, 440}, Cream, 18);
    addSprite(this, "UI/a/a161.png", {400, 245});
    addList(make<CCGameUpdateInfoScroll>(), {0, 100}, {800, 290});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {1, "c48", "pretext.updategame.updatenow", {250, 50}},
               {this, &CCGameUpdateInfoDialog::updateCallback});
    addTextBtn(menu, {2, "c47", "pretext.updategame.skip", {550, 50}},
               {this, &CCGameUpdateInfoDialog::menuCloseCallback});
}

void CCGameUpdateInfoDialog::updateCallback() {
    // Without Wi-Fi the dialog stays open behind the question, so the player can press the button
    // again later.
    if (!CCGameSysTools::isConnectWIFI()) {
        askOrQuit("pretext.updategame.wifistate", CCGameSysTools::gotoWIFISetting, 52);
        return;
    }
    debugLog("CCGameUpdateInfoDialog::updateCallback");
    CCGameSysTools::checkAddTime(uint32_t(G::gameUpdateInfo.addtime));
    removeFromParent();
    CCDirector::shared().replaceScene(make<CCGameUpdate>());
    TextureCache::shared().removeUnused();
}

void CCGameUpdateInfoDialog::menuCloseCallback(CCObject*) {
    // A forced update can't be skipped. OK has no callback here and Cancel quits the game, so the
    // dialog stays and the opener isn't told.
    if (G::gameUpdateInfo.is_force) {
        askOrQuit("pretext.updategame.skiperror", nullptr, 52);
        return;
    }
    if (m_opener) m_opener->onSkip();
    removeFromParent();
}
