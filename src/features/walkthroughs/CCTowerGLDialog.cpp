/*
 * Requests the guides for one tower floor and lets WalkthroughDialog list them.
 */
#include "features/walkthroughs/CCTowerGLDialog.h"

#include "state/walkthroughs.h"

static const Opens<CCTowerGLDialog> NAMELESS{[] { addToScene(make<CCTowerGLDialog>(1, 1)); }};

CCTowerGLDialog::CCTowerGLDialog(int floor, int country)
    : WalkthroughDialog(game_str("lk.gl") + "(" + game_str("tower.str1") + to_str(floor) + game_str("tower.str2") + ")",
                        country),
      m_floor(floor) {
    load(Protocol::Packet_C2S_TowerNpcGuide{uint32_t(floor), uint32_t(country)}, S_2_C_TOWER_NPC_GUIDE,
         G::towerNpcGuide.guides);
}

void CCTowerGLDialog::replay(uint64_t reportKey) {
    // Set before the base call, so that the flag is already true when the replay starts and this
    // dialog is removed.
    G::isFromTowerScene = true;
    WalkthroughDialog::replay(reportKey);
}
