/*
 * Books a place in a city battle, shows who is waiting, and leads the player into the fight. Once
 * the pictures are there, `build` lays out the slots and `join` decides whether to book, to show
 * an existing place or to go straight to a running battle. The waiting list in
 * `G::s_cityBattleWaitPlayerList` drives the display, and the battle status decides when to call
 * the player in. When the battle is over and the list is empty, the dialog closes.
 */
#include "features/city_battle/BattleTeamDialog.h"

#include "features/city_battle/CityBattle.h"
#include "features/city_battle/CityBattleFightScene.h"
#include "hud/openers/Pictures.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "state/city_battle.h"
#include "state/isPlayer.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"

using namespace Protocol;

static bool isInBattle() { return G::s_cityDefenseBattleStatus.state == Packet_S2C_CityDefenseBattleStatus::InBattle; }

BattleTeamDialog::BattleTeamDialog(int enterLevel) : m_enterLevel(enterLevel) {
    buildWith({"UI/a/a492.png", "UI/a/a318_1.png"}, {this, &BattleTeamDialog::build});
}

void BattleTeamDialog::build() {
    addSprite(this, "UI/a/a492.png", {400, 240});
    m_countLabel = addNumber(this, {400, 100}, Middle, Cream);
    m_countLabel->setString(outOf(1, CityBattle::Players));
    addSpriteFrame(this, "d864.png", {400, 380});
    addLabel(this, game_str("cities.battle.text8"), {265, 370}, CityBattle::Lemon, 18);
    addLabel(this, game_str("cities.battle.text9"), {535, 370}, CityBattle::Lemon, 18);
    for (size_t side : {0, 1})
        for (size_t i = 0; i < Slots; ++i) {
            // Each side has two columns of five. For side 1 and `i` = 7, x is 165 + 360 + 115 =
            // 640 and y is 320 - 2 * 57 = 206.
            CCSprite* slot =
                addSpriteFrame(this, "d866.png", {float(165 + 360 * side + i / 5 * 115), float(320 - i % 5 * 57)});
            CCSprite* mark = addSpriteFrame(slot, side ? "d866_2.png" : "d866_1.png", middle(slot));
            mark->setVisible(false);
            // The label is a child of the mark, so hiding the mark hides the name as well.
            m_names[side][i] = addLabel(mark, "", middle(mark), Straw);
        }
    join();
}

void BattleTeamDialog::join() {
    for (uint32_t id : {S_2_C_CITY_DEFENSE_BATTLE_PLAYER_ATTEND_NOTICE, S_2_C_CITY_DEFENSE_BATTLE_PLAYER_QUIT_NOTICE,
                        S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST})
        await({id}, &BattleTeamDialog::updateTeamInfos, EachTime);
    // The battle may already be running.
    if (isInBattle()) {
        // In a running battle, the message about the formation may have come already. So don't
        // wait for it here.
        updateTeamInfos();
        return battleBegins();
    }
    await({S_2_C_CITY_DEFENSE_BATTLE_FORMATION}, &BattleTeamDialog::battleBegins, Quietly);
    // A list with players means that the player has a place already, for example when he opens
    // this dialog again. A second booking would be wrong.
    if (!G::s_cityBattleWaitPlayerList.players.empty()) return updateTeamInfos();
    G::m_cityBattleSceneEnterLvl = m_enterLevel;
    book(WithIndicator);
}
// Books a place, and asks again if no answer comes. Otherwise the player would wait without a place.
void BattleTeamDialog::book(Waiting how) {
    // Checked again, because a retry may come after the battle has begun or the list has arrived.
    if (isInBattle() || !G::s_cityBattleWaitPlayerList.players.empty()) return;
    request(Packet_C2S_CityDefenseBattleAttend{uint8_t(m_enterLevel)},
            oneOf({S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE}),
            &BattleTeamDialog::answered, how);
    whenLost(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, [this] { book(Quietly); });
}
void BattleTeamDialog::answered() {
    // Either reply ends the request, and the mark tells which one came. After an error there is no
    // place to wait for, so the dialog closes.
    if (!takeMark(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE)) return updateTeamInfos();
    refuse("eq.errored");
    menuCloseCallback();
}

// Shows the player's name, and the others as numbered allies and enemies. Every second player is an ally.
void BattleTeamDialog::updateTeamInfos() {
    const auto& players = G::s_cityBattleWaitPlayerList.players;
    m_countLabel->setString(outOf(int64_t(players.size()), CityBattle::Players));
    // Places alternate between the sides. If the player is at place 3, `ownTurn` is 1, so 1, 3 and
    // 5 are allies, and place 4 is enemy number 3. If he isn't in the list, the even places count
    // as allies.
    size_t ownTurn = 0;
    for (size_t place = 0; place < players.size(); ++place)
        if (players[place].isOwn()) ownTurn = place % 2;
    // Goes through all slots, not only the taken ones, so that a player who quits disappears.
    for (size_t place = 0; place < 2 * Slots; ++place) {
        const bool isEnemy = place % 2 != ownTurn, isTaken = place < players.size();
        CCLabel* name = m_names[isEnemy][place / 2];
        name->getParent()->setVisible(isTaken);
        if (isTaken && !isEnemy && isPlayer(players[place].name))
            name->setString(G::accinfo.roleName.str());
        else
            name->setString(game_str(isEnemy ? "cities.battle.text13" : "cities.battle.text14") +
                            to_str(place / 2 + 1));
    }
}

void BattleTeamDialog::battleBegins() {
    G::s_isFirstInGame = false;
    // Both conditions are needed. The status alone could close the room while players are still
    // waiting in the list.
    const auto isOver = [] { return !isInBattle() && G::s_cityBattleWaitPlayerList.players.empty(); };
    when(
        isOver, [this] { menuCloseCallback(); }, Quietly);
    callToBattle();
}
void BattleTeamDialog::callToBattle(float) {
    // A player who has chosen automatic entry isn't asked.
    if (G::s_isAutoEnterCityBattle) return enterBattle();
    auto* box = make<CCOKDialog>(
        [dialog = Weak<BattleTeamDialog>(this)] {
            if (dialog) dialog->enterBattle();
        },
        "", game_str("cities.battle.text90_1"), game_str("cities.battle.text90_2"));
    // The question disappears with the battle, since there is nothing left to enter.
    const auto isOver = [] { return !isInBattle(); };
    addToScene(box->setStr(game_str("cities.battle.text90"))->withdrawWhen(isOver), 1038);
}
void BattleTeamDialog::enterBattle() {
    // Empties the list only if the battle has ended. That fulfils `isOver` in `battleBegins` and
    // closes this room. While the battle still runs, the list stays and the room remains open.
    const auto ended = [] {
        if (!isInBattle()) G::s_cityBattleWaitPlayerList.players.clear();
    };
    Openers::withPictures(*this, CityBattleFightScene::Pictures, [this, ended] {
        CityBattleFightScene::reEnter(*this, nullptr, ended);
        scheduleOnce(&BattleTeamDialog::callToBattle, 31);  // try again if the server hasn't answered
    });
}
