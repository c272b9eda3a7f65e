// The part of CCMailInfoPanel that attacks the player whom a letter links to.
#include "engine/CCDirector.h"
#include "features/area/CCBattleFailedGuide.h"
#include "features/city/BeforeBattle.h"
#include "features/mail/CCMailInfoPanel.h"
#include "net/Mark.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/Season.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

void CCMailInfoPanel::attack(const std::string& name) {
    // In winter, refuse the attack before the player pays to end his cool-down.
    if (G::gameTime.season == Season::Winter) return toast(game_str("area.talk.canNotBattle"), Leaf, {400, 320});
    ask(game_str("dialog.mail.text9") + " " + name + "?", [this, name] {
        BeforeBattle::endCoolDown(this, [this, name] {
            const Callback<> next(
                [this, name] { BeforeBattle::checkSoldiers(this, false, [this, name] { fight(name); }); });
            if (int32_t(G::charInfo.orders) > 0) return next();
            BeforeBattle::buyOrder(this, false, next);
        });
    });
}

void CCMailInfoPanel::fight(const std::string& name) {
    request(Packet_C2S_RequestBattle_PVP{PlayerName(name)}, oneOf({S_2_C_BATTLE_RES, S_2_C_BATTLE_FAILED}),
            &CCMailInfoPanel::fought, Quietly);
}
void CCMailInfoPanel::fought() {
    if (!takeMark(S_2_C_BATTLE_RES)) return BeforeBattle::tellRefusal(this);
    CCReourceManager::s_waitBattleTime = 0;
    CCBattleFailedGuide::prepare();
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}
