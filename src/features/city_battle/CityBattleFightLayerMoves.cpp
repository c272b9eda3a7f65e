// The part of CityBattleFightLayer that sends the player's moves and reacts to the server's messages.
#include <algorithm>

#include "config/lookups/battleMaps.h"
#include "engine/CCAction.h"
#include "features/city_battle/CityBattleFightLayer.h"
#include "features/city_battle/CityBattleMenuLayer.h"
#include "features/city_battle/CityBattleResultDialog.h"
#include "features/tile_war/CCBattleHangUpLayer.h"
#include "net/messages/character.h"
#include "state/city_battle.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/Overlay.h"

using namespace Protocol;
using CityBattle::Grid;

// The tags must differ, because for other players' figures the walk and the legs run on the same
// sprite and have to be stopped separately.
static constexpr int WalkAction = 349, LegsAction = 350, FollowAction = 1010;

bool CityBattleFightLayer::refusesAsResting() const {
    if (CityBattle::moveCoolDownLeft() == 0) return false;
    toast(game_str("cities.battle.text15"), Yellow);
    return true;
}

// True if the player must wait for an answer before he can move again.
bool CityBattleFightLayer::isBusy() const {
    // The flag alone doesn't block the player; one of these answers must also be outstanding.
    // Attacks on gates are not in the list and don't set the flag.
    return m_isWaiting &&
           isAsking(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE,
                    S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE, S_2_C_CITY_DEFENSE_BATTLE_RETURN_CAMP_RES);
}

// Only tiles with an arrow react, and the step is the one found when the arrow was made. Gates and
// robbers are therefore looked up again before a request is sent: if the target has gone in the
// meantime, nothing is sent and the flag stays as it was.
void CityBattleFightLayer::testClick(Tile tile) {
    if (refusesAsResting()) return;
    const auto marker = std::ranges::find(m_markers, tile, &Marker::tile);
    const Step step = marker == std::end(m_markers) ? Step::None : marker->step;
    if ((step == Step::OnGate || step == Step::OnCamp) && G::charInfo.soldiers < CityBattle::SoldiersForAssault)
        return refuse("cities.battle.text81");
    if (isBusy()) return;
    const auto looted = [this] {
        tellCoinGain();
        answered();
    };
    switch (step) {
        case Step::None: return;
        case Step::Walk:
        case Step::OnEnemy:
            m_isWaiting = true;
            return request(Packet_C2S_CityDefenseBattleMove{uint8_t(tile.x), uint8_t(tile.y)},
                           {S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE}, &CityBattleFightLayer::answered, Quietly);
        case Step::OnRobber:
            if (const Robber* robber = robberOn(tile)) {
                m_isWaiting = true;
                // `tellCoinGain` waits for this value to differ from 0. An amount left from an
                // earlier move would be shown as the gain of this one.
                G::s_cityCoinUpdated.coinGain = 0;
                request(Packet_C2S_CityDefenseBattleMoveToRobber{uint8_t(robber->id)},
                        {S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE}, looted, Quietly);
            }
            return;
        case Step::OnGate:
            if (const Gate* gate = enemyGateOn(tile)) {
                G::s_cityCoinUpdated.coinGain = 0;
                request(Packet_C2S_CityDefenseBattleMoveToGate{uint8_t(gate->id)},
                        {S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE}, looted, Quietly);
            }
            return;
        // `attackCamp` doesn't set the flag itself, so it has to be set here.
        case Step::OnCamp: m_isWaiting = true; return attackCamp(tile);
    }
}
// Uses `m_menuLayer` without a check, so `setMenuLayer` must be called before an answer can
// arrive. The scene does this as soon as the menu exists.
void CityBattleFightLayer::answered() {
    m_isWaiting = false;
    m_menuLayer->updateTimer();
}

// Both values are cleared so that `campAttacked` can't mistake an old fight or old coins for the
// result of this attack. The health is read when the request is sent, because the camp's new
// health may arrive before the answer.
void CityBattleFightLayer::attackCamp(Tile tile) {
    G::s_cityBattleFightRes.isAttacker = 0;
    G::s_cityCoinUpdated.coinGain = 0;
    request(
        Packet_C2S_CityDefenseBattleMoveToEnemyCamp{uint8_t(tile.x), uint8_t(tile.y)},
        {S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE},
        [this, before = campHealth()] { campAttacked(before); }, Quietly);
}
// The attack either damages the camp or leads to a fight. Wait for the message that tells which.
void CityBattleFightLayer::campAttacked(int64_t healthBefore) {
    // Comes before the check of the result, so that a refused attack also ends the waiting.
    answered();
    if (G::s_cityBattleMoveCampRes.result != 0) return;
    // Merges two possible messages into one value to watch. With 1500 before the attack, a change
    // to 1480 means damage, and -1 means a fight. After a fight nothing is shown here, since
    // `myBattleListener` reports it.
    const auto outcome = [this] { return G::s_cityBattleFightRes.isAttacker == 1 ? -1 : campHealth(); };
    whenChanged(outcome, healthBefore, [this] {
        if (std::exchange(G::s_cityBattleFightRes.isAttacker, 0) == 1) return;
        tellDamage();
        tellCoinGain();
    });
}
// The index is that of the other side: 1 if the player is on the first side, otherwise 0.
int64_t CityBattleFightLayer::campHealth() const { return G::s_cityBattleField.campHealth[m_isFirstSide ? 1 : 0]; }
// Shows how many coins the player has won. The message with the coins may arrive after the answer to his move.
void CityBattleFightLayer::tellCoinGain() {
    whenChanged([] { return G::s_cityCoinUpdated.coinGain; }, 0,
                [this] {
                    // The amount is taken out as it is shown. If two waits are open, the second
                    // finds 0 and shows nothing.
                    if (const int gain = std::exchange(G::s_cityCoinUpdated.coinGain, 0))
                        toast(game_str("cities.battle.text62", gain));
                });
}
void CityBattleFightLayer::tellDamage() {
    // The damage is worked out here, not read from a message: 20 plus the value of the soldier's
    // ability of type 5. A value of 30 would show 50.
    const CCXMLData soldier = CCDataTools::getCityBattleSoldier(m_self ? m_self->level : 0);
    toast(game_str("cities.battle.text61", 20 + soldier.lastChild("Ability", "type", 5).number("value")), Yellow);
}

void CityBattleFightLayer::moveBackHome() {
    if (refusesAsResting() || isBusy() || !m_self) return;
    if (CityBattle::isOnOwnHomeTile()) return toast(game_str("cities.battle.text38"), Yellow);
    // A lost fight also sends the army back. If that has happened while the question was open, the player mustn't pay.
    const auto agreed = [this, isReborn = CityBattle::isOnOwnRebornTile()] {
        if (CityBattle::isOnOwnRebornTile() == isReborn && !CityBattle::isOnOwnHomeTile()) returnToCamp();
    };
    ask(agreed, 50)->setStr(game_str("cities.battle.text39"));
}
void CityBattleFightLayer::returnToCamp() {
    // Checked only after the player has agreed, because his coins may have changed while the
    // question was open.
    if (CityBattle::currentBattleCoins() < CityBattle::CoinsForReturn)
        return tell(game_str("cities.battle.text40"), OneLine, 50);
    m_isWaiting = true;
    // `playerMoveListener` handles the answer: it walks the figure to its new place and clears
    // `m_isWaiting`.
    request(Packet_C2S_CityDefenseBattleReturnCamp(), {S_2_C_CITY_DEFENSE_BATTLE_RETURN_CAMP_RES},
            &CityBattleFightLayer::playerMoveListener);
}
void CityBattleFightLayer::upLvlSoilder() {
    request(Packet_C2S_CityDefenseBattleChangeShape(), {S_2_C_CITY_DEFENSE_BATTLE_CHANGE_SHAPE_RES},
            &CityBattleFightLayer::playerShapeChangeListener, Quietly);
}

// Figures
void CityBattleFightLayer::playerMoveListener() {
    const auto& players = G::s_cityBattleFormation.players;
    for (size_t i = 0; i < std::min(players.size(), m_figures.size()); ++i)
        if (const Tile to = CityBattle::tileOf(players[i]); to != m_figures[i].tile && Grid.has(to)) walk(i, to);
    m_isWaiting = false;
}
void CityBattleFightLayer::walk(size_t index, Tile to) {
    Figure& figure = m_figures[index];
    // The figure counts as being on the new tile at once, although the picture needs half a second
    // to get there. Sight and steps go by this tile.
    const Tile from = std::exchange(figure.tile, to);
    const int dx = to.x - from.x, dy = to.y - from.y;
    // The order of the tests settles the cases in which both parts differ from 0. From (5,5), a
    // step to (5,4) gives 3, to (6,5) gives 1, to (4,6) gives 4 and to (4,5) gives 2.
    figure.facing = dx >= 0 && dy < 0 ? 3 : dx > 0 ? 1 : dy > 0 ? 4 : 2;
    // On the way to a water tile the figure keeps the picture it has; `walkEnded` then shows the
    // boat.
    if (!ground(to).isWater) dress(figure, true);
    // Stops an unfinished walk together with its call of `walkEnded`, which would otherwise end
    // the leg animation of the new walk too early. The new walk starts from wherever the figure is
    // now.
    figure.node->stopActionByTag(WalkAction);
    figure.node
        ->runAction(
            Do::sequence({Do::moveTo(0.5f, Grid.positionOf(to)), Do::call([this, index] { walkEnded(index); })}))
        ->setTag(WalkAction);
    // Must come before `showWhatIsSeen`, which reads the changed counts.
    if (isOwnSide(figure.side)) {
        changeSight(from, -1);
        changeSight(to, 1);
    }
    showWhatIsSeen();
    if (&figure != m_self) return;
    removeMyPosDirect();
    m_panZoom->stopActionByTag(FollowAction);
    m_panZoom->runAction(followOnMap(m_panZoom, figure.node))->setTag(FollowAction);
    m_menuLayer->showDraftButton();
}
void CityBattleFightLayer::walkEnded(size_t index) {
    dress(m_figures[index], false);
    // Needed after every figure's walk, not just the player's: an enemy who arrives at or leaves a
    // neighbouring tile changes the arrow there.
    addMyPosDirect();
    if (&m_figures[index] == m_self) m_panZoom->stopActionByTag(FollowAction);
}
// Builds the picture's name from side, level and facing. Side 1, level 3 and facing 2 give frames
// starting with `ZD103_yd_2_` for walking, and `ZD103_dj_2_01.png` for standing. On water a
// standing figure becomes a boat that depends only on its side. If the frame isn't found, the old
// picture stays.
void CityBattleFightLayer::dress(const Figure& figure, bool walks) {
    const int level = std::clamp(figure.level, 1, CityBattle::TopSoldierLevel);
    const std::string stem = "ZD" + to_str(figure.side) + "0" + to_str(level), facing = to_str(figure.facing);
    // Also needed for a standing figure, as a running animation would soon replace the frame set
    // below.
    figure.picture->stopActionByTag(LegsAction);
    if (walks) {
        CCAnimation* legs = CDialogButtonWidget::createAnimal(8, stem + "_yd_" + facing + "_");
        return figure.picture->runAction(Do::forever(Do::animate(legs, 0.5f)))->setTag(LegsAction);
    }
    const std::string boat = figure.side == 1 ? "d815_2.png" : "d815_1.png";
    if (auto* frame =
            SpriteFrameCache::shared().find(ground(figure.tile).isWater ? boat : stem + "_dj_" + facing + "_01.png"))
        figure.picture->setDisplayFrame(frame);
}
void CityBattleFightLayer::playerShapeChangeListener() {
    const auto& players = G::s_cityBattleFormation.players;
    for (size_t i = 0; i < std::min(players.size(), m_figures.size()); ++i) {
        Figure& figure = m_figures[i];
        // `std::exchange` returns the old level, so only figures whose level has changed are
        // dressed again. A walking figure continues its walk with the legs of the new level.
        if (std::exchange(figure.level, players[i].soldierLevel) != players[i].soldierLevel)
            dress(figure, figure.picture->getActionByTag(LegsAction));
    }
}

// Notices from the server
void CityBattleFightLayer::myBattleListener() {
    const auto& fight = G::s_cityBattleFightRes;
    const bool attacked = fight.isAttacker == 1 || fight.opponentServer.str().empty();
    // A defender wins if the attacker didn't. By this rule a draw also counts as won for him, so
    // the colour below must test for a draw first.
    const bool isWon = attacked == (fight.outcome == fight.AttackerWon);
    if (const std::string text = CityBattle::describe(fight); !text.empty())
        toast(text, fight.outcome == fight.Drawn ? Yellow : isWon ? Green : Red);
}
void CityBattleFightLayer::gameGateListener() {
    const Player* own = CityBattle::own();
    const auto& hit = G::s_cityBattleGateUpdate;
    if (own && own->id == hit.attackerId && own->serverId == hit.attackerServer) tellDamage();
    // Counted before `showGates`, which marks fallen gates. Since gates only ever fall, an equal
    // count afterwards means that just a number has changed, and sight and arrows can stay.
    const auto standing = std::ranges::count(m_gates, true, &Gate::stands);
    showGates();
    if (std::ranges::count(m_gates, true, &Gate::stands) == standing) return;
    showWhatIsSeen();
    addMyPosDirect();
    m_menuLayer->showDraftButton();
}
// The order matters: the arrows depend on which robbers are visible.
void CityBattleFightLayer::robberStatusListener() {
    showWhatIsSeen();
    addMyPosDirect();
}
// Updates the whole map when the server sends the battle again.
void CityBattleFightLayer::toldAnew() {
    playerMoveListener();
    playerShapeChangeListener();
    showGates();
    showCamps();
    robberStatusListener();
    m_menuLayer->toldAnew();
}
// Hanging up is switched off and its overlay closed before the result appears.
void CityBattleFightLayer::battleEnded() {
    G::s_isStartCityBattleHangUp = false;
    closeOverlay(CCBattleHangUpLayer::Tag);
    addToScene(make<CityBattleResultDialog>(false));
}
