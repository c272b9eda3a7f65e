// Shows the result of a harvest.
#pragma once
#include "state/city_life.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/ScreenMedia.h"

inline void showHarvest(CCNode* screen, const SoundInUse& sound,
                        CCNoticeLayer* notices = CCNoticeLayer::sharedNoticeLayer()) {
    // Only a `result` of 0 is a success. Otherwise the player sees just the red message, and this
    // returns before the animation, the sound and the amount, which belong to a successful
    // harvest.
    if (G::harvest.result != 0) return notices->showMsg("build.panel.text9", "0xff0000", {400, 240});
    CDialogButtonWidget::playAnimal(screen, {400, 240}, 10, "QT_SL_", 0.8f, 101)->setScale(1.2f);
    sound.play();
    notices->showMsgCont(game_str("build.panel.text7") + to_str(G::harvest.amount) + game_str("build.panel.text8"),
                         "0x33cc00", {400, 240});
}
