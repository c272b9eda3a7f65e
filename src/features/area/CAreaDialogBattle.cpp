// How a city is attacked or conquered, and what comes of it.
#include "app/GlobelValue.h"
#include "config/numberedKey.h"
#include "engine/CCDirector.h"
#include "features/area/CAreaDialog.h"
#include "features/area/CCBattleFailedGuide.h"
#include "features/city/BeforeBattle.h"
#include "net/messages/battles.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/world.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "web/CCReourceManager.h"

using namespace Protocol;
using G = GlobelValue;

void CAreaDialog::menuAttackCallBack() {
    BeforeBattle::endCoolDown(this, [this] { prepare(Attack); });
}
// Who conquers a city of his own country has to wait.
void CAreaDialog::menuConquerCallBack() {
    if (G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].left() > 0) return toast(game_str("battle.inCoolTime"), Red);
    prepare(Conquer);
}
void CAreaDialog::prepare(Action battle) {
    constexpr int winter = 3;
    if (G::gameTime.season == winter) return toast(game_str("area.talk.canNotBattle"));
    const Callback<> next(
        [=, this] { BeforeBattle::checkSoldiers(this, battle == Attack, [=, this] { fight(battle); }); });
    if (G::charInfo.orders > 0) return next();
    BeforeBattle::buyOrder(this, battle == Conquer, next);
}

void CAreaDialog::fight(Action battle) {
    m_buttons[size_t(battle)]->setEnabled(false);
    await({S_2_C_BATTLE_RES}, &CAreaDialog::fought, Quietly);
    await({S_2_C_BATTLE_FAILED}, &CAreaDialog::refused, Quietly);
    if (battle == Attack) return send(Packet_C2S_RequestBattle_PVP{m_city.owner});
    request(Packet_C2S_Conquer{{uint32_t(G::currWorldId), uint32_t(G::areaPage), m_city.slot}, m_city.owner},
            {S_2_C_CONQUER_RES}, &CAreaDialog::conquered, Quietly);
}
void CAreaDialog::fought() {
    CCReourceManager::s_waitBattleTime = 0;
    CCBattleFailedGuide::mayFollow();
    removeFromParent();
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}
void CAreaDialog::refused() {
    tell(game_str(numberedKey("battle.failed.text%d", G::battleFailed.reason)), OneLine, 100);
    for (const Action battle : {Attack, Conquer}) m_buttons[size_t(battle)]->setEnabled(true);
}
void CAreaDialog::conquered() {
    if (G::conquerRes.result != 1) return;  // the battle follows
    toast(game_str("area.talk.canNotConquer"));
    m_buttons[Conquer]->setEnabled(true);
}
