/*
 * Lets the player arrange his generals while the countdown to a league battle runs. The board is
 * drawn from G::s_tournamentMyFormation, and dragging a general or choosing a formation changes
 * that data directly before redrawing. Board positions run from 1 to 9, while the tags of the
 * slots run from 0 to 8. Confirming sends the formation, and once the server accepts it, m_isReady
 * blocks further changes. The battle's result closes the dialog and starts the replay.
 */
#include "features/city_battle_league/NewCityBattleFormation.h"

#include <cmath>
#include <cstdio>

#include "config/lookups/entries.h"
#include "features/city_battle_league/League.h"
#include "features/city_battle_league/NewCityBattleOpponent.h"
#include "features/city_battle_league/NewCityGeneralView.h"
#include "net/messages/generals.h"
#include "scenes/battle/ReportLink.h"
#include "state/city_battle_league.h"
#include "state/formations.h"
#include "state/ItemStore.h"
#include "state/ownGeneral.h"
#include "ui/BlockTouchLayer.h"
#include "ui/CDialogButtonWidget.h"

using namespace Protocol;

static const Opens<NewCityBattleFormation> NAMELESS{[] { NewCityBattleFormation::addDialogToScene(); }};

namespace {

// ChoiceMarker and SlotFigure are tags of pictures that are added to buttons. The next redraw
// finds and removes the old pictures by them.
enum { LeaveWait = 520, ConfirmFormation, ChoiceMarker = 123, SlotFigure = 555, EquipmentQuestion = 744355998 };
// Given in design points, so touches must be converted before the comparison. It spans 55 to 175
// across and 116 to 446 upwards.
constexpr CCRect GeneralListArea{55, 116, 120, 330};
constexpr float SecondsOverdue = 10;

using Fighter = TournamentBattleResultGeneral;

// `fighterOn` and `fighterOf` return null if no general matches.
Fighter* fighterOn(int position) {
    // The result points into the stored list. Don't use it after the list has grown or been
    // sorted.
    auto& fighters = G::s_tournamentMyFormation.generals;
    const auto found = std::ranges::find(fighters, position, &Fighter::position);
    return found == fighters.end() ? nullptr : &*found;
}
Fighter* fighterOf(uint32_t generalId) {
    auto& fighters = G::s_tournamentMyFormation.generals;
    const auto found = std::ranges::find(fighters, generalId, &Fighter::generalId);
    return found == fighters.end() ? nullptr : &*found;
}

std::vector<CCXMLData> locationsOf(uint32_t formationId) {
    return CCDataTools::getGameFormation(int(formationId)).children("Location");
}

// Sorts the generals by the formation's locations, and removes those who don't stand on any.
void resettingFormationList() {
    auto& formation = G::s_tournamentMyFormation;
    const std::vector<CCXMLData> locations = locationsOf(formation.formationId);
    // Without this check, a formation with no known locations would lose all its generals.
    if (locations.empty()) return;
    decltype(formation.generals) ordered;
    // With locations 2, 5 and 8 and generals on 8 and 2, the new order is 2, 8. The choice of
    // another formation relies on this order. If two generals had the same position, the first
    // would stay.
    for (const CCXMLData& location : locations)
        if (const Fighter* fighter = fighterOn(location.number("index"))) ordered.push_back(*fighter);
    formation.generals = std::move(ordered);
}

// Gives an empty record for an unknown general, so callers can read the name and the level without
// a null check.
SGeneralRecord ownRecord(uint32_t generalId) {
    const SGeneralRecord* found = ownGeneral(generalId);
    return found ? *found : SGeneralRecord();
}
// The lower 32 bits hold the id of the item, and zero or a negative value means none. An item that
// isn't in the store counts as usable, so it is kept.
bool isAboveLevel(uint64_t equipment, int level) {
    const ItemData* item = int32_t(equipment) > 0 ? ItemStore::find(uint32_t(equipment)) : nullptr;
    return item && CCDataTools::getItemInfo(item->itemId).number("needLevel") > level;
}

}  // namespace

void NewCityBattleFormation::OnInit() {
    constexpr ccColor3B Hint{35, 255, 0};
    const bool isHidden = G::s_tournamentMatchNotify.hidden;
    CCSprite* back = addSprite(this, "UI/a/a865.png", {295, 250});
    const auto [width, height] = back->getContentSize();
    addSprite(back, "UI/a/a865_1.png", {width - 195, height / 2});
    CCSprite* plate = addSpriteFrame(back, "d1053.png", {-3, height - 60});
    addSpriteFrame(plate, isHidden ? "d1054.png" : "d1055.png", middle(plate) - CCPoint{6, 0});
    m_opponentPanel = add(this, make<NewCityBattleOpponent>(), {550, -5});
    CCSprite* list = addSprite(back, "UI/a/a865_2.png", {80, 290});
    addLabel(list, game_str("general.generallist"), {middle(list).x, list->getContentSize().height - 10}, Cream);
    // Darkens the list of generals when the opponent is hidden. OnDragBegin separately refuses to
    // take generals from the list in that case.
    if (isHidden) add(this, make<BlockTouchLayer>(ccColor4B{0, 0, 0, 125}, CCRect{54, 162, 120, 285}), {54, 162}, 1001);
    m_countdownLabel = addLabel(back, "", {80, 80}, Hint);
    addLabel(back, game_str("new.city.battle.wait.text12"), {width / 2, -5}, Hint);
    m_menu = add(this, make<MyMenu>());
    m_saveButton =
        addTextBtn(m_menu, {ConfirmFormation, "c48", "new.city.battle.wait.text01", {110, 65}, League::Ivory, 16});
    constexpr const char* captions[] = {"new.city.battle.wait.text03", "new.city.battle.wait.text04",
                                        "new.city.battle.wait.text05", "new.city.battle.wait.text06"};
    // The rows fill two columns: i = 3 stands at 402, 395. Their order must match the indexes that
    // updateFormation writes to.
    for (size_t i = 0; i < m_infoValueLabels.size(); ++i) {
        CCSprite* row = addSprite(back, "UI/a/a210.png", {float(242 + 160 * (i % 2)), float(425 - 30 * (i / 2))});
        addLabel(row, game_str(captions[i]), {35, middle(row).y}, League::Ivory);
        m_infoValueLabels[i] = addLabel(row, "0", {100, middle(row).y}, i == 2 ? League::Bright : White);
    }
    addBoard();

    // Also requests the formation for the first time, through updateCountTime. The board stays
    // empty until the answer arrives.
    beginCountdown();
    AddCmdIdObserver({S_2_C_TOURNAMENT_MATCH_NOTIFY, S_2_C_TOURNAMENT_MY_FORMATION, S_2_C_TOURNAMENT_BATTLE_RESULT,
                      S_2_C_TOURNAMENT_READY_NOTIFY});
}
void NewCityBattleFormation::OnInitScrollView(std::vector<InitViewStu>& views) {
    views.push_back({make<NewCityGeneralView>(), {54, 167}, {120, 275}});
}

// Slot i stands for position i + 1: i = 5 is position 6, at 450, 280. All slots start disabled,
// and updateFormation enables those that the formation uses and the player has unlocked.
void NewCityBattleFormation::addBoard() {
    CCMenu* slots = add(this, make<MyMenu>());
    for (int i = 0; i < 9; ++i) {
        CCMenuItem* slot =
            addTextBtn(slots, {i, {"c202", 3}, "", {float(270 + 90 * (i % 3)), float(365 - 85 * (i / 3))}});
        slot->setScale(0.9f);
        slot->setEnabled(false);
        m_slotButtons[size_t(i)] = slot;
    }
    CCMenu* formations = add(this, make<MyMenu>());
    // Button i stands for the formation with id i + 1. For example, i = 7 shows picture 8 at 355,
    // 70.
    for (int i = 0; i < 10; ++i) {
        const std::string picture = "UI/a/a211_" + to_str(i + 1) + ".png";
        // The normal and the pressed state need a sprite each, because a node can have only one
        // parent.
        auto* button =
            make<CCMenuItemSprite>(makeSprite(picture), makeSprite(picture),
                                   Callback<CCObject*>(this, &NewCityBattleFormation::FormationListCallBack));
        button->setTag(i);
        m_formationButtons[size_t(i)] =
            add(formations, button, {float(245 + 55 * (i % 5)), float(128 - 58 * (i / 5))}, i);
    }
}

// Runs again when the announcement arrives after the dialog has opened, so an exit button that is
// still due for the old countdown is called off first. The timer must be scheduled before
// updateCountTime is called, because at zero that method stops the timer again.
void NewCityBattleFormation::beginCountdown() {
    unschedule(&NewCityBattleFormation::addWayOut);
    schedule(&NewCityBattleFormation::updateCountTime, 1);
    updateCountTime(0);
    // Covers a countdown that is already at zero, for which updateCountTime sets no text.
    m_countdownLabel->setString(game_str("new.city.battle.wait.text11", G::s_tournamentMatchNotify.countdown.left()));
}
void NewCityBattleFormation::updateCountTime(float) {
    // Repeats the request with every tick until the formation has arrived, since nothing can be
    // arranged without it.
    if (!m_isLoaded) request(Packet_C2S_TournamentMyFormation(), {S_2_C_TOURNAMENT_MY_FORMATION});
    const int64_t left = G::s_tournamentMatchNotify.countdown.left();
    if (left) return m_countdownLabel->setString(game_str("new.city.battle.wait.text11", left));
    unschedule(&NewCityBattleFormation::updateCountTime);
    scheduleOnce(&NewCityBattleFormation::addWayOut, SecondsOverdue);
}
// Adds a button to close the dialog. Usually the battle's result closes it, but that message may have been lost.
void NewCityBattleFormation::addWayOut(float) { addTextBtn(m_menu, {LeaveWait, "c272", "", {775, 455}}); }

void NewCityBattleFormation::OnClick(int tag) {
    if (tag == LeaveWait) return Close();
    if (tag == ConfirmFormation && !m_isReady) save();
}
void NewCityBattleFormation::save() {
    // Takes a copy, because the player can go on moving generals until the answer arrives. The
    // copy is what the server was sent, and saved restores exactly that.
    const auto formation = G::s_tournamentMyFormation;
    Packet_C2S_TournamentUpdateFormation message{formation.formationId};
    // Copies no more generals than the message has room for.
    std::copy_n(formation.generals.begin(), std::min(formation.generals.size(), message.generals.size()),
                message.generals.begin());
    request(message, {S_2_C_TOURNAMENT_UPDATE_FORMATION}, [this, formation] { saved(formation); });
}
void NewCityBattleFormation::saved(const Packet_S2C_TournamentMyFormation& formation) {
    // Two taps on the button can bring two answers, and the second is ignored. After a refusal the
    // dialog stays open for changes, and the player can confirm again.
    if (m_isReady || G::s_tournamentUpdateFormation.result) return;
    m_isReady = true;
    G::s_tournamentMyFormation = formation;  // undoes what the player has changed since the request
    updateFormation();
    m_saveButton->setEnabled(false);
    getTextBtnLabel(m_saveButton)->setString(game_str("new.city.battle.wait.text02"));
    // Reported only now, after the server has accepted the formation.
    send(Packet_C2S_TournamentReadyNotift());
}

bool NewCityBattleFormation::OnCmdIdObserver(int id) {
    G::s2c_msg[uint32_t(id)] = false;
    switch (id) {
        case S_2_C_TOURNAMENT_MATCH_NOTIFY:  // may arrive after the dialog has opened
            m_opponentPanel->updateOpponet();
            beginCountdown();
            break;
        case S_2_C_TOURNAMENT_MY_FORMATION:
            // Ends the repeated requests of updateCountTime.
            m_isLoaded = true;
            resettingFormationList();
            updateFormation();
            break;
        case S_2_C_TOURNAMENT_READY_NOTIFY: m_opponentPanel->setReadyState(); break;
        case S_2_C_TOURNAMENT_BATTLE_RESULT:
            // An open question would call back into this dialog, so it goes first. The replay
            // takes its data from the global result and needs nothing from the dialog after it has
            // closed.
            discard(m_question);
            Close();
            replayBattle(G::s_tournamentBattleResult.reportId, G::s_tournamentBattleResult.reportHost.str());
            break;
    }
    return true;
}

// Moves the generals to the locations of the chosen formation, in the same order. Some may land on a location that the
// player hasn't unlocked.
void NewCityBattleFormation::FormationListCallBack(CCObject* button) {
    auto& formation = G::s_tournamentMyFormation;
    const uint32_t chosen = uint32_t(static_cast<CCNode*>(button)->getTag() + 1);
    const std::vector<CCXMLData> locations = locationsOf(chosen);
    // Each general needs a location of his own, so a formation with fewer locations than generals
    // is refused. Otherwise the loop below would read past the end of the locations.
    if (m_isReady || chosen == formation.formationId || locations.empty() ||
        locations.size() < formation.generals.size())
        return;
    formation.formationId = chosen;
    for (size_t i = 0; i < formation.generals.size(); ++i)
        formation.generals[i].position = int16_t(locations[i].number("index"));
    updateFormation();
}

// Redraws everything that depends on the formation. A formation that the player doesn't own counts
// as level 0.
void NewCityBattleFormation::updateFormation() {
    const uint32_t id = G::s_tournamentMyFormation.formationId;
    const auto own = G::formations.find(id);
    const int level = own == G::formations.end() ? 0 : own->second->level;
    const CCXMLData technology = CCDataTools::getGameTech(CCDataTools::getGameFormation(int(id)).number("techId"));
    const CCXMLData effect = technology.child("Effect");
    char value[48];
    // The effect is level * increase + baseValue with three decimals: level 5 with 0.02 and 0.1
    // gives 0.200.
    std::snprintf(value, sizeof value, "%1.3f",
                  double(float(level) * float(effect.decimal("increase")) + float(effect.decimal("baseValue"))));
    m_infoValueLabels[0]->setString(technology.text("name"));
    m_infoValueLabels[1]->setString(to_str(level));
    m_infoValueLabels[2]->setString(value);
    m_infoValueLabels[3]->setString(to_str(G::s_tournamentMyFormation.generals.size()));

    // Starts from a board with all slots disabled, so slots of the previous formation don't stay
    // open. The index of a location begins at 1, and an index of 0 wraps to a huge number and
    // fails the range check.
    for (CCMenuItem* slot : m_slotButtons) slot->setEnabled(false);
    for (const CCXMLData& location : locationsOf(id))
        if (const size_t slot = size_t(location.number("index") - 1); slot < m_slotButtons.size())
            m_slotButtons[slot]->setEnabled(level >= location.number("level"));
    for (CCMenuItem* button : m_formationButtons) {
        show(button, G::formations.contains(uint32_t(button->getTag() + 1)));
        button->removeChildByTag(ChoiceMarker);
        if (uint32_t(button->getTag() + 1) == id)
            addSpriteFrame(button, "d600.png", middle(button))->setTag(ChoiceMarker);
    }
    // Must follow the loop over the locations, because figures are drawn only on enabled slots.
    updateFormationItem();
}
void NewCityBattleFormation::updateFormationItem() {
    for (CCMenuItem* slot : m_slotButtons) {
        slot->removeChildByTag(SlotFigure);
        // A general on a locked location isn't drawn, but he remains in the formation.
        const Fighter* fighter = slot->isEnabled() ? fighterOn(slot->getTag() + 1) : nullptr;
        const CCXMLData entry = fighter ? CCDataTools::getGeneralInfo(int(fighter->generalId)) : CCXMLData();
        if (!entry) continue;
        CCSprite* figure = addPicture(slot, "Image/" + entry.text("icon"), {.scale = 0.68f});
        figure->setTag(SlotFigure);
        CDialogButtonWidget::addGeneralTag(figure, entry.number("qualityType"));
    }
}

// A slot reacts to touches in the full size of its picture, although it is drawn smaller.
int NewCityBattleFormation::slotAt(CCPoint onScreen) const {
    // Returns a position from 1 to 9, or 0 if the finger is on no enabled slot. Locked slots
    // therefore neither give up a general nor accept one.
    for (const CCMenuItem* slot : m_slotButtons)
        if (slot->isEnabled() &&
            CCRect(slot->getPosition() - middle(slot), slot->getContentSize()).contains(inDesignPoints(onScreen)))
            return slot->getTag() + 1;
    return 0;
}

int NewCityBattleFormation::OnDragBegin(CCPoint at) {
    // Clears what an unfinished drag may have left. This method only notes the general and the
    // starting point, and OnDraging creates the figure once the finger has moved far enough.
    endDrag();
    if (m_isReady) return 0;
    if (GeneralListArea.contains(inDesignPoints(at)) && G::s_tournamentMatchNotify.hidden != 1) {
        if (const uint32_t general = viewOf<NewCityGeneralView>(0)->getFingerOnGeneral()) m_drag = {general, true, at};
    } else if (const int position = slotAt(at)) {
        if (const Fighter* fighter = fighterOn(position)) m_drag = {fighter->generalId, false, at};
    }
    return 0;
}
void NewCityBattleFormation::OnDraging(int, CCPoint at) {
    if (!m_drag) return;
    // Once the figure exists, the distances below no longer matter, and the finger may move in any
    // direction.
    if (m_dragFigure) {
        m_dragFigure->setPosition(inDesignPoints(at));
        return m_dragFigure->setScale(slotAt(at) ? 0.75f : 1.2f);
    }
    const int across = std::abs(int(at.x - m_drag->began.x)), along = std::abs(int(at.y - m_drag->began.y));
    if (m_drag->isFromList && along > 30) return endDrag();  // the finger moves up or down, as if to scroll
    // A general from the list needs more than 20 across, so that scrolling doesn't pick him up.
    // One on the board needs more than 6 in either direction. From the list, 25 across and 10
    // along starts the drag, while 10 across and 31 along has already ended it above.
    if (m_drag->isFromList ? across <= 20 : std::max(across, along) <= 6) return;
    const CCXMLData entry = CCDataTools::getGeneralInfo(int(m_drag->generalId));
    if (!entry) return;
    m_dragFigure = addPicture(this, "Image/" + entry.text("icon"),
                              {.scale = 1.2f, .at = inDesignPoints(m_drag->began), .z = 1001});
    m_dragFigure->setOpacity(210);
}
void NewCityBattleFormation::OnDragEnd(int, CCPoint at) {
    // Must come before endDrag, which clears the id of the general. A mere tap on a figure also
    // gets here and drops the general on his own position, which changes nothing.
    if (const int position = m_drag ? slotAt(at) : 0) drop(m_drag->generalId, position);
    endDrag();
}
void NewCityBattleFormation::endDrag() {
    m_drag.reset();
    discard(m_dragFigure);
}

// If a general from outside the formation replaces another one, he takes over the other's equipment. If he couldn't use
// some of it, asks the player first.
void NewCityBattleFormation::drop(uint32_t generalId, int position) {
    const SGeneralRecord general = ownRecord(generalId);
    // A general who is already in the formation only changes places, and both keep their
    // equipment. So no one counts as replaced then.
    const Fighter* replaced = fighterOf(generalId) ? nullptr : fighterOn(position);
    const auto isLost = [&](uint64_t equipment) { return isAboveLevel(equipment, general.level); };
    if (!replaced || std::ranges::none_of(replaced->items, isLost)) return replaceFormation(generalId, position);
    // The callback keeps ids and no pointers, because the formation may change while the question
    // is open. The method it calls looks up both generals anew.
    m_question = ask([this, generalId, position] { replaceFormation(generalId, position); }, 50)
                     ->setStr(game_str("new.city.battle.wait.text15", general.name.str(),
                                       ownRecord(replaced->generalId).name.str()));
    m_question->setTag(EquipmentQuestion);
}
void NewCityBattleFormation::replaceFormation(uint32_t generalId, int position) {
    if (m_isReady) return;  // the formation was confirmed after the drag had begun
    Fighter* there = fighterOn(position);
    if (Fighter* moved = fighterOf(generalId)) {
        // The other general must get the old position before it is overwritten. If A on 2 is
        // dropped on B at 5, B moves to 2 and then A to 5.
        if (there) there->position = moved->position;
        moved->position = int16_t(position);
    } else if (there) {
        // The newcomer takes over the entry with its position and items. Items above his level are
        // then set to 0.
        there->generalId = generalId;
        for (uint64_t& equipment : there->items)
            if (isAboveLevel(equipment, ownRecord(generalId).level)) equipment = 0;
    } else {
        // A general on a free slot starts without the equipment of another. Adding him may move
        // the list in memory, so the pointer from above is no longer valid.
        G::s_tournamentMyFormation.generals.push_back({generalId, int16_t(position)});
    }
    // A new general was added at the end, and a moved one kept his old place in the list, so the
    // order of the locations has to be restored.
    resettingFormationList();
    updateFormationItem();
}
