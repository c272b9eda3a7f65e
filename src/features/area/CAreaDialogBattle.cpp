// The part of CAreaDialog that attacks or conquers the city.
#include "engine/CCDirector.h"
#include "features/area/CAreaDialog.h"
#include "features/area/CCBattleFailedGuide.h"
#include "features/city/BeforeBattle.h"
#include "net/Mark.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/Season.h"
#include "state/world.h"
#include "ui/CCNoticeLayer.h"
#include "ui/disableUntilAnswered.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static bool isWinter() { return G::gameTime.season == Season::Winter; }

void CAreaDialog::menuAttackCallBack() {
    // In winter, `prepare` refuses the attack. Call it before the player pays to end his cool-down.
    if (isWinter()) return prepare(Attack);
    BeforeBattle::endCoolDown(this, [this] { prepare(Attack); });
}
// Unlike an attack, a conquest doesn't offer to end the cool-down for gold.
void CAreaDialog::menuConquerCallBack() {
    if (G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].left() > 0)
        return m_notices->showMsg("battle.inCoolTime", "0xff0000", {400, 240});
    prepare(Conquer);
}
void CAreaDialog::prepare(Action battle) {
    if (isWinter()) return m_notices->showMsg("area.talk.canNotBattle", "0x00ff00", {400, 240});
    const Callback<> next(
        [=, this] { BeforeBattle::checkSoldiers(this, battle == Attack, [=, this] { fight(battle); }); });
    if (G::charInfo.orders > 0) return next();
    if (battle == Conquer && !G::isCanBuyOrder())
        return m_notices->showMsg("playerinfo.buyorder.error4", "0xff0000", {400, 240});
    BeforeBattle::buyOrder(this, battle == Conquer, next, {.hurriesUnasked = true});
}

void CAreaDialog::fight(Action battle) {
    if (battle == Attack) {
        request(Packet_C2S_RequestBattle_PVP{m_city.owner}, oneOf({S_2_C_BATTLE_RES, S_2_C_BATTLE_FAILED}));
        disableUntilAnswered(m_buttons[Attack], S_2_C_BATTLE_RES);
    } else {
        request(Packet_C2S_Conquer{m_place, m_city.owner}, oneOf({S_2_C_CONQUER_RES, S_2_C_BATTLE_FAILED}),
                &CAreaDialog::conquered, Quietly);
        disableUntilAnswered(m_buttons[Conquer], S_2_C_CONQUER_RES);
    }
    // Register these callbacks last, so that they also run last. If the battle's message arrives in the same frame as
    // the reply to the conquest, the battle's message then decides which buttons are enabled.
    await({S_2_C_BATTLE_RES}, &CAreaDialog::fought, Quietly);
    await({S_2_C_BATTLE_FAILED}, &CAreaDialog::refused, Quietly);
}
void CAreaDialog::fought() {
    CCReourceManager::s_waitBattleTime = 0;
    CCBattleFailedGuide::prepare();
    removeFromParent();
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}
void CAreaDialog::refused() {
    BeforeBattle::tellRefusal(this);
    for (const Action battle : {Attack, Conquer}) m_buttons[size_t(battle)]->setEnabled(true);
}
void CAreaDialog::conquered() {
    if (!takeMark(S_2_C_CONQUER_RES)) return;  // only `S_2_C_BATTLE_FAILED` has arrived, which `refused` handles
    // Any result except 1 means that the server has accepted. Keep the button disabled until the battle follows.
    if (G::conquerRes.result != 1) return m_buttons[Conquer]->setEnabled(false);
    m_notices->showMsg("area.talk.canNotConquer", "0x00ff00", {400, 240});
}
