/*
 * Asks the server for the battle and changes to its scene when both the field and the formation
 * have arrived. The request hangs on a small tagged node under the calling screen, so removing
 * that node also ends the waiting and the delayed giving up. The scene then joins the map and the
 * menu, which need each other, and both read the battle's shared state in `G`.
 */
#include "features/city_battle/CityBattleFightScene.h"

#include "engine/CCAction.h"
#include "features/chat/CCPublicChatLayer.h"
#include "features/city_battle/CityBattleFightLayer.h"
#include "features/city_battle/CityBattleMenuLayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "state/city_battle.h"
#include "ui/Dialog.h"

static const Opens<CityBattleFightScene> NAMELESS{[] { CityBattleFightScene::reEnter(*addToScene(make<Dialog>())); }};

const std::initializer_list<const char*> CityBattleFightScene::Pictures{
    "UI/f/{CCZDZ,CCZDZ_2}.jpg", "UI/a/a497.png", "Image/CityBattle/ZD06_{1-4}_01.png", CityBattleFightLayer::Sheets};

struct BattleQuestion : CCNode, Widgets {};

static constexpr int BattleQuestionTag = 1000923;

// Neither `entered` nor `ended` is called in this case. The screen must also be a `CCNode`, or the
// cast throws.
void CityBattleFightScene::stopWaiting(Widgets& screen) {
    dynamic_cast<CCNode&>(screen).removeChildByTag(BattleQuestionTag);
}
void CityBattleFightScene::reEnter(Widgets& screen, Callback<> entered, Callback<> ended) {
    stopWaiting(screen);  // forgets an earlier request that is still unanswered
    auto* question = add(dynamic_cast<CCNode*>(&screen), make<BattleQuestion>());
    question->setTag(BattleQuestionTag);
    question->request(Protocol::Packet_C2S_CityDefenseBattleReEnter(),
                      {S_2_C_CITY_DEFENSE_BATTLE_FIELD, S_2_C_CITY_DEFENSE_BATTLE_FORMATION}, [question, entered] {
                          question->removeFromParent();
                          CityBattle::changeScene(make<CityBattleFightScene>());
                          entered();
                      });
    // If the battle has ended, the server sends only its status, not the field. But the status may also be older than
    // the request. So wait two more seconds for the field before giving up.
    const auto giveUp = [question, ended] {
        question->removeFromParent();
        ended();
    };
    const auto stateTold = [question, giveUp] {
        if (G::s_cityDefenseBattleStatus.state == Protocol::Packet_S2C_CityDefenseBattleStatus::InBattle) return;
        // The delay runs on the question itself. If the field and the formation arrive within the
        // two seconds, the node is removed, its actions stop, and `ended` isn't called.
        question->runAction(Do::sequence({Do::wait(2), Do::call(giveUp)}));
    };
    question->await({S_2_C_CITY_DEFENSE_BATTLE_STATUS}, stateTold, EachTime);
}

CityBattleFightScene::CityBattleFightScene() {
    auto* map = add(this, make<CityBattleFightLayer>());
    map->setMenuLayer(add(this, make<CityBattleMenuLayer>(map)));
    addChild(make<CCSocketErrorLayer>());
    addChild(make<CCPublicChatLayer>(false, true), 48, 30);
    // The wish to start hanging up is used up here, so it applies to one entry only.
    if (std::exchange(G::s_isAutoStartCityBattleHangUp, false)) G::s_isStartCityBattleHangUp = true;
}
