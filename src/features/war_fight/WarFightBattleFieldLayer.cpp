/*
 * Runs the view of a battle for a city. The scene enters the battle on the server and leaves it
 * when destroyed, and the layer draws the armies once their pictures are loaded. Server messages
 * are stored in shared state, and a PromptReader calls the matching show method for each. These
 * methods change the line and audience of the two sides, then placeLines and placeAudience move
 * the armies to fit. Side 0 attacks and side 1 defends.
 */
#include "features/war_fight/WarFightBattleFieldLayer.h"

#include "config/lookups/entries.h"
#include "features/war_fight/WarFightBattleFieldArmy.h"
#include "features/war_fight/WarFightBattleFieldUILayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/Mark.h"
#include "state/isPlayer.h"
#include "state/war_fight.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/PromptReader.h"

using namespace Protocol;
using namespace WarFight;

namespace {

// The position of a cell on the path. Each side counts the cells from 1, beginning at its own end.
CCPoint pathCell(size_t side, int step) {
    // Side 1 reads the path backwards: step 3 is {360, 215} for side 0 and {650, 385} for side 1.
    // Steps outside 1 to 10 are clamped to the nearest end.
    constexpr CCPoint cells[] = {{270, 175}, {270, 225}, {360, 215}, {439, 270}, {550, 265},
                                 {595, 300}, {660, 325}, {650, 385}, {720, 375}, {740, 420}};
    step = std::clamp(step, 1, 10);
    return cells[side ? 10 - step : step - 1];
}
void removeFirst(std::deque<WarFightBattleFieldArmy*>& armies) {
    if (armies.empty()) return;
    // The map holds the army and the deque has only a plain pointer, so both must let go of it
    // together.
    armies.front()->removeFromParent();
    armies.pop_front();
}
void updateOwnArmy(const WorldCityDuellist& fighter) {
    WorldCityArmyInfo* own = army(fighter.generalId);
    // The lookup goes by general id alone. Name and server are compared as well, so that another
    // player's fighter with the same id doesn't change the player's own army.
    if (own && isPlayer(fighter.name, fighter.serverId)) own->setFightsLeft(fighter.fightsLeft);
}
// Makes the server send the state of the battle again.
void enterAnew(uint32_t cityId) {
    send(Packet_C2S_WorldCityBattleExit{cityId});
    send(Packet_C2S_WorldCityBattleEnter{cityId});
}

}  // namespace

WarFightBattleFieldScene::WarFightBattleFieldScene(uint32_t cityId) : m_cityId(cityId) {
    // Marks left from an earlier battle are dropped before the enter request. Afterwards, this
    // could throw away the answer to it.
    for (uint32_t id : {S_2_C_WORLD_CITY_BATTLE_PLAYER, S_2_C_WORLD_CITY_BATTLE_START_CUR_TIME}) takeMark(id);
    const WorldCityInfo* known = city(cityId);
    G::s_cityInfo = known ? *known : WorldCityInfo{};
    auto* overlay = make<WarFightBattleFieldUILayer>();
    send(Packet_C2S_WorldCityBattleEnter{cityId});
    addChild(make<WarFightBattleFieldLayer>(this, overlay, cityId));
    addChild(overlay);
    addChild(make<CCSocketErrorLayer>());
}
// The exit is sent here and not in onExit, because onExit also runs when another scene merely
// covers this one.
WarFightBattleFieldScene::~WarFightBattleFieldScene() { send(Packet_C2S_WorldCityBattleExit{m_cityId}); }
void WarFightBattleFieldScene::onEnter() {
    CCScene::onEnter();
    // If another scene has covered this one, the battle may have gone on. So load it again.
    if (std::exchange(m_wasLeft, false)) enterAnew(m_cityId);
}
void WarFightBattleFieldScene::onExit() {
    m_wasLeft = true;
    CCScene::onExit();
}

WarFightBattleFieldLayer::WarFightBattleFieldLayer(CCScene* scene, WarFightBattleFieldUILayer* overlay, uint32_t cityId)
    : m_overlay(overlay), m_cityId(cityId), m_isNavy(CCDataTools::getWorldMapCityItem(int(cityId)).number("isNavy")) {
    const std::vector<const char*> sheets{"Image/Anim/BattleGroupBegin.plist",
                                          "Image/Anim/BattleGroupRes1.plist",
                                          "Image/Anim/BattleGroupRes2.plist",
                                          m_isNavy ? "Image/WarBg/tz_d_12.plist" : "Image/WarBg/tz_d_11.plist",
                                          m_isNavy ? "Image/GroupBattle/TZ07.plist" : "Image/GroupBattle/TZ01.plist",
                                          m_isNavy ? "Image/GroupBattle/TZ08.plist" : "Image/GroupBattle/TZ02.plist"};
    // The message handlers are registered in build, so no army is drawn before its sprite sheets
    // are available.
    needPictures(sheets, scene, [this, sheets] { build(sheets); });
}
void WarFightBattleFieldLayer::build(const std::vector<const char*>& sheets) {
    // The sheets must be loaded before the first sprite frame is taken from them, which happens
    // two lines further down.
    for (const char* sheet : sheets) m_sheets.emplace_back(sheet);
    unfold({960, 640}, 1);
    addSpriteFrame(m_map, m_isNavy ? "tz_d_12.png" : "tz_d_11.png", {}, BottomLeft);
    // Changes that arrived before the map existed have no armies to act on, so their marks are
    // dropped. The mark of the full state isn't in this list, because it is checked below and then
    // read by showSides.
    for (uint32_t id :
         {S_2_C_WORLD_CITY_BATTLE_PLAYER_ALTERNATE, S_2_C_WORLD_CITY_BATTLE_STEP_SYNC, S_2_C_WORLD_CITY_BATTLE_RESULT,
          S_2_C_WORLD_CITY_BATTLE_ATTACK_WALL, S_2_C_WORLD_CITY_BATTLE_OVER})
        takeMark(id);
    // If the state of the battle arrived during the download of the pictures, the loop above may have dropped newer
    // messages. So load the battle again.
    if (G::s2c_msg[S_2_C_WORLD_CITY_BATTLE_PLAYER]) enterAnew(m_cityId);
    auto* reader = add(this, make<PromptReader>());
    reader->hear(S_2_C_WORLD_CITY_BATTLE_PLAYER, {this, &WarFightBattleFieldLayer::showSides});
    reader->hear(S_2_C_WORLD_CITY_BATTLE_PLAYER_ALTERNATE, {this, &WarFightBattleFieldLayer::showJoins});
    reader->hear(S_2_C_WORLD_CITY_BATTLE_STEP_SYNC, {this, &WarFightBattleFieldLayer::showStep});
    reader->hear(S_2_C_WORLD_CITY_BATTLE_RESULT, {this, &WarFightBattleFieldLayer::showDuel});
    reader->hear(S_2_C_WORLD_CITY_BATTLE_ATTACK_WALL, {this, &WarFightBattleFieldLayer::showWallStrike});
    reader->hear(S_2_C_WORLD_CITY_BATTLE_OVER, {this, &WarFightBattleFieldLayer::showOutcome});
}

void WarFightBattleFieldLayer::showSides() {
    // This message carries the complete state, so both sides are emptied first. Otherwise a second
    // message, as after enterAnew, would show the armies twice.
    for (Side& side : m_sides)
        for (Armies* armies : {&side.line, &side.audience})
            while (!armies->empty()) removeFirst(*armies);
    for (const auto& [side, state] : Packet_S2C_WorldCityBattlePlayer::s_bySide) {
        m_overlay->updateTitleLabel(state, state.current);
        for (const WorldCityPlayer& player : state.audience) addToAudience(side, player);
        for (const WorldCityBattlePlayer& player : state.line) addToLine(side, player);
    }
    placeAudience();
}
void WarFightBattleFieldLayer::showJoins() {
    const auto& joins = G::s_worldCityBattlePlayerAlternate;
    // Each bit stands for a side: 1 names side 0, 2 names side 1 and 3 names both. Values above 3
    // name none.
    const auto names = [](uint8_t mask, size_t side) { return mask <= 3 && mask >> side & 1; };
    for (size_t side : {0, 1}) {
        if (names(joins.lineMask, side)) {
            addToLine(side, joins.line[side])->join();
            // The army that joins the line leaves the front of the audience. This comes before the
            // newcomer is added, since in an empty audience the newcomer itself would be removed.
            removeFirst(m_sides[side].audience);
        }
        if (names(joins.audienceMask, side)) addToAudience(side, joins.audience[side]);
    }
    placeAudience();
}
void WarFightBattleFieldLayer::showStep() {
    // A step of 0 is replaced by the last known step, so it doesn't send the armies back.
    if (G::s_worldBattlePlayerStep == 0) G::s_worldBattlePlayerStep = uint32_t(m_step);
    const int step = int(std::min(G::s_worldBattlePlayerStep, 10u));
    // Both sides are set moving only when the step grows. From step 4, a 5 does so, while another
    // 4 or a 3 leaves the flags as they were.
    if (std::exchange(m_step, step) < step) m_sides[0].moves = m_sides[1].moves = true;
    placeLines();
}
void WarFightBattleFieldLayer::showDuel() {
    const auto& duel = G::s_worldCityBattleResult;
    m_overlay->showDuel(duel);
    for (size_t i : {0, 1}) {
        Side& side = m_sides[i];
        const WorldCityDuellist& fighter = duel.sides[i];
        // Stands before the check for an empty line, so the player's own army is updated even if
        // no fighter is on the map.
        updateOwnArmy(fighter);
        if (side.line.empty()) continue;
        side.line.front()->playAttackAction();
        const auto hurt =
            std::ranges::find(side.line, fighter.generalId, [](const auto* one) { return one->record.generalId; });
        // The position is read before removeFirst below, which may take this very army off the
        // map.
        if (hurt != side.line.end()) playHeartEffect(to_str(duel.losses[i]), (*hurt)->getPosition());
        // The winner stays only if it has fights left. If side 0 wins with 0 left, both front
        // armies are removed.
        const bool stays = (i == 0) == (duel.attackerWon != 0) && fighter.fightsLeft >= 1;
        if (stays)
            side.line.front()->record.battleNum = uint8_t(fighter.fightsLeft);
        else
            removeFirst(side.line);
        // A side advances only when its front army has left and others stand behind it. A winner
        // that stays holds its place.
        side.moves = !stays && !side.line.empty();
    }
    placeLines();
}
void WarFightBattleFieldLayer::showWallStrike() {
    const auto& strike = G::s_worldCityBattleAttackWall;
    m_sides[0].moves = true;
    m_sides[1].moves = false;
    if (Armies& line = m_sides[0].line; !line.empty()) {
        // The strike uses up one fight, so 3 becomes 2, and 0 stays 0. The count comes from the
        // front army's record and must be read before that army is removed.
        updateOwnArmy(
            {strike.name, strike.serverId, strike.generalId, std::max(0, line.front()->record.battleNum - 1)});
        removeFirst(line);
    }
    placeLines();
    playHeartEffect(game_str("worldfight.battle.label.text6") + to_str(strike.damage), {750, 470});
}
void WarFightBattleFieldLayer::showOutcome() {
    const auto& over = G::s_worldCityBattleOver;
    // A result for another city must not stop the clock of this battle.
    if (over.cityId != m_cityId) return;
    m_overlay->stopClock();
    // Other outcomes stop the clock but play no effect.
    if (over.outcome <= over.DefendersWon)
        m_overlay->playEffect(over.outcome == over.AttackersWon ? "TZTX002_" : "TZTX003_");
}

void WarFightBattleFieldLayer::addToAudience(size_t side, const WorldCityPlayer& player) {
    const WarFightBattleFieldArmy::Look look{side, m_isNavy, m_overlay->prefixOf(side, player.serverId)};
    // The army starts at the map's origin, so callers have to finish with placeAudience to give it
    // a slot.
    m_sides[side].audience.push_back(add(m_map, make<WarFightBattleFieldArmy>(player, look), {}, 10));
}
WarFightBattleFieldArmy* WarFightBattleFieldLayer::addToLine(size_t side, const WorldCityBattlePlayer& player) {
    const WarFightBattleFieldArmy::Look look{side, m_isNavy, m_overlay->prefixOf(side, player.serverId)};
    m_sides[side].moves = true;
    // Stands the army on the cell of its own step. Its first moveTo is ignored, so it begins to
    // walk only with a later call of placeLines.
    return m_sides[side].line.emplace_back(
        add(m_map, make<WarFightBattleFieldArmy>(player, look), pathCell(side, player.step), 10));
}
void WarFightBattleFieldLayer::placeAudience() {
    constexpr CCPoint slots[2][9] = {
        {{30, 175}, {90, 145}, {150, 115}, {210, 85}, {270, 55}, {30, 125}, {90, 95}, {150, 65}, {210, 35}},
        {{910, 440}, {850, 470}, {790, 500}, {730, 530}, {670, 560}, {950, 490}, {890, 520}, {830, 550}, {770, 580}}};
    for (size_t side : {0, 1})
        for (size_t i = 0; WarFightBattleFieldArmy * waiting : m_sides[side].audience) {
            // Only nine slots exist. With twelve waiting, the last three stay hidden until armies
            // ahead of them leave.
            waiting->setVisible(i < 9);
            if (i < 9) waiting->setPosition(slots[side][i++]);
        }
}
void WarFightBattleFieldLayer::placeLines() {
    if (m_step == 0) return;  // the server hasn't sent the step yet, so the armies stay where they are
    for (size_t side : {0, 1}) {
        if (!m_sides[side].moves) continue;
        // The front army takes the current step and each one behind it a step less. At step 5,
        // three armies go to cells 5, 4 and 3. At step 2, the third would get 0, which pathCell
        // turns into 1, so it shares a cell with the second.
        for (int step = m_step; WarFightBattleFieldArmy * one : m_sides[side].line) one->moveTo(pathCell(side, step--));
    }
}
void WarFightBattleFieldLayer::playHeartEffect(const std::string& text, CCPoint at) {
    CCLabel* label = addLabel(m_map, text, at, {255, 10, 10});
    // Layer 20 keeps the text above the armies, which are on 10, or 11 while touched. The label
    // removes itself after half a second.
    m_map->reorderChild(label, 20);
    label->setScale(1.5f);
    label->runAction(Do::sequence({Do::scaleTo(0.2f, 1), Do::moveTo(0.3f, at + CCPoint{10, 50}), Do::remove()}));
}
