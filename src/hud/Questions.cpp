// The overlay's questions to the player, and what happens after his answers.
#include "app/DebugLog.h"
#include "engine/Screen.h"
#include "hud/CCGamePublicWidget.h"
#include "login/road/LoginRoad.h"
#include "state/city_battle.h"
#include "state/plunder.h"
#include "state/world_boss.h"
#include "ui/BackKey.h"
#include "ui/CCOKDialog.h"

using Status = Protocol::Packet_S2C_CityDefenseBattleStatus;

void CCGamePublicWidget::keyBackClicked() {
    debugLog("CCGamePublicWidget::keyBackClicked");
    if (LoginRoad::hasStoreLogin()) LoginRoad::reportRole("4");
    pose(Quit);
}

void CCGamePublicWidget::pose(Question question) {
    Weak<CCNode>& call = m_calls[question];
    // Don't ask twice: `startEntryTasks` and a message from the server may remind the player of the same war.
    if (call) return;
    constexpr int warTag = 744355998;
    const CCOKDialog::Agreed agreed([this, question] { agree(question); });
    const auto callToWar = [&](const char* key, const char* ok, const char* cancel) {
        CCOKDialog* box = make<CCOKDialog>(agreed, "", game_str(ok), game_str(cancel))->setStr(game_str(key));
        call = addToScene(box);
        box->setTag(warTag);
        return box;
    };
    switch (question) {
        case Quit: return askToQuit("notice.end.game", 19891005, 1011);
        case WorldFight:
            call = addToScene(make<CCOKDialog>(agreed, false)->setStr(game_str("worldfight.label.text331")));
            return;
        case CityBattle:
            callToWar("cities.battle.text90", "cities.battle.text90_1", "cities.battle.text90_2")->withdrawWhen([] {
                return G::s_cityDefenseBattleStatus.state != Status::InBattle;
            });
            return;
        case CrossPlunder:
            callToWar("crossplunder.warn1", "comfirm", "cancel")->setOnCancel([] {
                G::s_crossServerPlunderNeedShowTip = false;
            });
            return;
        case WorldBoss:
            callToWar("world.boss.battle.text26", "comfirm", "cancel")->setOnCancel([] {
                G::s_crossServerWorldBossNeedShowTip = false;
            });
            return;
    }
}

void CCGamePublicWidget::agree(Question question) {
    switch (question) {
        case Quit: return CCDirector::shared().end();
        case CityBattle: return Openers::enterCityBattle(*this);
        case WorldFight: return Openers::enterWorldFight(*this);
        case CrossPlunder:
            G::s_crossServerPlunderNeedShowTip = false;
            if (!Screen::find("CCCrossPlunderDialog").node) Openers::loadCrossPlunderRes(*this);
            return;
        case WorldBoss: G::s_crossServerWorldBossNeedShowTip = false; return Openers::enterWorldBossBattle(*this);
    }
}
