/*
 * Puts layers over a scene that keep touches away from it, one invisible and one with a stop
 * button. The second inherits the blocking from the first, but has its own tag, so opening or
 * closing one doesn't affect the other. The state of an automatic run lies in `G`, and the stop
 * button clears it there.
 */
#include "ui/CNoTouchProgress.h"

#include "state/harem.h"
#include "state/school.h"
#include "ui/CCProgress.h"
#include "ui/Overlay.h"
#include "ui/Widgets.h"

static const Opens<CNoTouchProgress> NAMELESS{[] { CNoTouchProgress::openProgress(); }};

static constexpr int BlockerTag = 910912, BatchTag = 880706;

CNoTouchProgressExt::CNoTouchProgressExt() {
    scaleToScreen(this);
    setTouchEnabled(true);
}
void CNoTouchProgressExt::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, -128, true); }
void CNoTouchProgressExt::openProgress(CCScene* scene) {
    openOverlay<CNoTouchProgressExt>(BlockerTag, BlockerTag, scene);
}
void CNoTouchProgressExt::closeProgress(CCScene* scene) { closeOverlay(BlockerTag, scene); }
CNoTouchProgressExt* CNoTouchProgressExt::getProgress(CCScene* scene) {
    return findOverlay<CNoTouchProgressExt>(BlockerTag, scene);
}

CNoTouchProgress::CNoTouchProgress() {
    // The layer itself takes touches at priority -128, so the button's menu must be asked before
    // it.
    auto* menu = add(this, make<MyMenuHighProperty>(), {}, 10);
    add(menu,
        makeButton({"c48"}, game_str("wifeandson.onekeystop"), White, 20, {},
                   {this, &CNoTouchProgress::cancerCallback}),
        G::oneKeyTrainStatus == 1 ? CCPoint{568, 37} : CCPoint{630, 35}, 10);
}
void CNoTouchProgress::openProgress(CCScene* scene) { openOverlay<CNoTouchProgress>(BatchTag, BatchTag, scene); }
void CNoTouchProgress::closeProgress(CCScene* scene) { closeOverlay(BatchTag, scene); }
CNoTouchProgress* CNoTouchProgress::getProgress(CCScene* scene) {
    return findOverlay<CNoTouchProgress>(BatchTag, scene);
}

void CNoTouchProgress::cancerCallback() {
    G::oneKeyFindStatus = G::oneKeyTrainStatus = G::oneKeyFindTimes = 0;
    G::oneKeyIds.clear();
    G::oneKeyNeedtoTalkids.clear();
    // This removes the layer itself, so nothing after it may use a member. The wait indicator is
    // closed as well, since it would go on blocking touches.
    closeProgress();
    CCProgress::closeProgress();
}
