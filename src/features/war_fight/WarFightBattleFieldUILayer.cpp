/*
 * Draws the texts over a city battle from the global state in `G`. The message with the battle's
 * start makes clockArrived fill in the city and refresh the countdown five times a second, until
 * stopClock ends that. A duel goes through showDuel, which renews the titles before it builds its
 * notice, because prefixOf depends on a flag that updateTitleLabel sets. Separately, watchWar
 * polls twice a second for the end of the war and the fall of a lord, and it can lead the player
 * out of the battlefield.
 */
#include "features/war_fight/WarFightBattleFieldUILayer.h"

#include "engine/CCDirector.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "features/war_fight/WarFightReward.h"
#include "net/Mark.h"
#include "scenes/battle/ReportLink.h"
#include "state/CCDataUitls.h"
#include "state/PlayerQueries.h"
#include "state/war_fight.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/Numbers.h"
#include "ui/PromptReader.h"

using namespace Protocol;
using namespace WarFight;

static void leaveBattlefield() { CCDirector::shared().popScene(); }

WarFightBattleFieldUILayer::WarFightBattleFieldUILayer() {
    scaleToScreen(this);
    // A map of the war clears the mark in `s2c_msg` when it has told the player about a lord's fall. In that case,
    // don't tell him again here.
    if (!G::s2c_msg[S_2_C_WORLD_CITY_MASTER_LOST]) G::s_isMasterLost = false;
    addSpriteFrame(this, "a125.png", {400, 440});
    auto* menu = add(this, make<MyMenuNotPass>());
    addChatButton(*this, menu);
    addTextBtn(menu, {1, {"c47", 3}, "battle.group.text11", {730, 30}}, leaveBattlefield);
    m_titles = {addLabel(this, "", {250, 455}, Straw, 15), addLabel(this, "", {550, 455}, Straw, 15)};
    m_clockLabel = addLabel(this, "", {400, 390}, White, 15);
    m_cityLabel = addLabel(this, "", {400, 410}, Green, 15);
    add(this, make<PromptReader>())
        ->hear(S_2_C_WORLD_CITY_BATTLE_START_CUR_TIME, {this, &WarFightBattleFieldUILayer::clockArrived});
    schedule(&WarFightBattleFieldUILayer::watchWar, 0.5f);
}

void WarFightBattleFieldUILayer::clockArrived() {
    m_cityLabel->setString(cityName(G::s_worldCityBattleStartCurTime.cityId));
    if (G::s_worldCityBattleStartCurTime.started) playEffect("TZTX001_");
    // Fills the label at once, so that it doesn't stay empty until the first scheduled tick.
    updateClock();
    schedule(&WarFightBattleFieldUILayer::updateClock, 0.2f);
}
void WarFightBattleFieldUILayer::updateClock(float) {
    const auto& clock = G::s_worldCityBattleStartCurTime;
    const auto left = int32_t(clock.time.left());
    m_clockLabel->setString(game_str(clock.phase ? "worldfight.label.text134" : "worldfight.label.text133") +
                            (left > 0 ? CCDataUitls::getTimeMiniteStr(left) : ""));
}
void WarFightBattleFieldUILayer::stopClock() {
    // The tick has to stop before the label is emptied, or the next one would write the caption
    // again.
    unschedule(&WarFightBattleFieldUILayer::updateClock);
    m_clockLabel->setString("");
}
void WarFightBattleFieldUILayer::playEffect(const char* prefix) {
    CDialogButtonWidget::playAnimal(this, {400, 240}, 10, prefix, 1.2f, 10);
}

// The neutral flag keeps the answer for the side passed last, while prefixOf applies it to side 1.
// So side 1 has to be the last one updated before names are built.
void WarFightBattleFieldUILayer::updateTitleLabel(const Packet_S2C_WorldCityBattlePlayer& side, int32_t current) {
    m_isNeutral = side.lordId == 0;
    const std::string name = (m_isNeutral ? game_str("worldfight.label.text132") : lordName(side.lordId)) +
                             game_str("worldfight.label.text8");
    const std::string counter = "[" + outOf(current, side.total) + "]";
    // Mirrors the two titles, so that both counters face the middle of the screen: side 0 reads
    // "name[3/10]", side 1 reads "[3/10]name".
    m_titles[side.side]->setString(side.side ? counter + name : name + counter);
}
std::string WarFightBattleFieldUILayer::prefixOf(size_t side, const Text<30>& serverId) const {
    return side == 1 && m_isNeutral ? "" : serverPrefix(serverId);
}
void WarFightBattleFieldUILayer::showDuel(const Packet_S2C_WorldCityBattleResult& duel) {
    for (const auto& [side, kept] : Packet_S2C_WorldCityBattlePlayer::s_bySide)
        updateTitleLabel(kept, duel.counts[side]);
    const auto nameOf = [&](size_t side) {
        return prefixOf(side, duel.sides[side].serverId) + duel.sides[side].name.str();
    };
    const std::string line =
        nameOf(0) + game_str("worldfight.battle.label.text2") + nameOf(1) +
        game_str(duel.attackerWon ? "worldfight.battle.label.text3" : "worldfight.battle.label.text4") +
        game_str("worldfight.battle.label.text5");
    // Copies the id and the server out of the packet, because the click comes later, when `duel`
    // may no longer exist. With an id of 0 the click does nothing.
    const auto replay = [id = duel.reportId, server = duel.reportServer.str()] {
        if (id != 0) replayBattle(id, hostOfServer(server));
    };
    CCNoticeLayer::sharedNoticeLayer(50, true)->showMsgContByClickLeftAlignment(line, "0x00ff00", {5, 352}, replay);
}

void WarFightBattleFieldUILayer::watchWar(float) {
    WarFightMapLayer::welcomeArmies();
    if (takeMark(S_2_C_WORLD_CITY_OVER)) {
        unschedule(&WarFightBattleFieldUILayer::watchWar);
        if (ownLord()) addToScene(make<WarFightReward>());
    }
    if (!std::exchange(G::s_isMasterLost, false)) return;
    // Another lord's fall is only reported, and the polling goes on. The fall of the player's own
    // lord ends the polling and leads him out of the battlefield through the dialog.
    if (G::s_worldCityMasterLost.lostLord != ownLord()) return tellLordFallen();
    unschedule(&WarFightBattleFieldUILayer::watchWar);
    tell(game_str("worldfight.label.text340"), Wrapped, 50, leaveBattlefield);
}
