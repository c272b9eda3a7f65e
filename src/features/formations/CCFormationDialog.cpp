/*
 * Lets the player arrange generals or confidants in formations, and bind confidants to generals.
 * `chooseMode` switches between these three modes and decides which panels are visible. What the
 * board shows comes from `formation`, which prefers the player's unanswered changes for confidants
 * to the server's data. The button, a double tap and a drag all lead to `place` or `takeOff`. For
 * generals, the board changes when the reply arrives, but for confidants at once. The generals and
 * formations load first, and `listGenerals` fills the lists when both are there.
 */
#include "features/formations/CCFormationDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "engine/Sound.h"
#include "features/formations/BosmFriendFormation.h"
#include "features/formations/FormationArrangement.h"
#include "features/formations/FormationList.h"
#include "features/general_panels/CCBosomFriendInfoPanel.h"
#include "features/general_panels/CCGeneralInfoPanelNew.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/family.h"
#include "state/bosom_formations.h"
#include "state/family.h"
#include "state/formations.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

static const DialogTab<CCFormationDialog> NAMELESS{Tab::Formations};
static constexpr const char* PlacedSound = "Sound/22-Pitch.mp3";
// The formation that the player last asked to make the current one. It is static, so it outlives
// the dialog while the request is under way.
static uint32_t s_requestedFormation = 0;

// Confidants can be arranged from level 120 on, and only if the player has at least one.
static bool hasFriendsToArrange() { return G::mainLevel() >= 120 && !G::bosomFriendInfo.friends.empty(); }

enum { OnOff = 1, ShowBindings, HideBindings, ShowGenerals, ShowFriends };

CCFormationDialog::CCFormationDialog() {
    m_generalsPanel = add(this, make<CCGeneralsPanel>(CCPoint{12, 11}), {12, 11});
    m_generalsPanel->follow({this, &CCFormationDialog::showDetails});
    m_formationList = add(this,
                          make<FormationList>(Callback<>(this, &CCFormationDialog::showFormation),
                                              Callback<>(this, &CCFormationDialog::menuListCallback)),
                          {660, 11});
    m_arrangement =
        add(this, make<FormationArrangement>(Callback<uint32_t>(this, &CCFormationDialog::showOccupant)), {302, 11});
    m_generalInfoPanel = add(this, make<CCGeneralInfoPanelNew>(this), {143, 59}, 5);
    m_bosomFriendInfoPanel = add(this, make<CCBosomFriendInfoPanel>(), {143, 140}, 5);
    m_tip = add(this, make<CCNode>(), {400, 417}, 6);
    m_tipBack = addSpriteFrame(m_tip, "d680.png", {});
    m_tipLabel = addLabel(m_tip, "", {}, Leaf, 18);
    m_tip->setVisible(false);

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    m_onOffItem = addTextBtn(menu, {OnOff, "c47", "dialog.formation.formation.on", {220, 35}, Cream});
    m_bindSetItem = addTextBtn(menu, {ShowBindings, "c47", "bosm.friend.formation.list.text02", {220, 85}, Cream});
    m_bindBackItem = addTextBtn(menu, {HideBindings, "c47", "bosm.friend.formation.list.text04", {400, 41}, Cream});
    const Frames tab{"c49_2.png", "c49_1.png", "c49_1.png"};
    auto* tabs = add(this, make<MyMenuNotPass>());  // not in `menu`, because `m_tip` must cover the tabs
    m_modeItems[Generals] =
        addTextBtn(tabs, {ShowGenerals, tab, "dialog.formation.formation.general.type", {350, 417}, Cream});
    m_modeItems[Friends] =
        addTextBtn(tabs, {ShowFriends, tab, "dialog.formation.formation.bosom.type", {460, 417}, Cream});

    // Sets only the visibility for now. No formation is chosen yet, so `chooseMode` returns before
    // it fills the lists.
    chooseMode(Generals);
    await({S_2_C_BOSOM_FRIEND_BATTLE}, &CCFormationDialog::friendsArranged, EachTime);
    if (!G::isloadGenerals) send(Packet_C2S_AllGeneralInfo());
    if (!G::isloadFormationInfo) send(Packet_C2S_AllFormationInfo());
    // Requests above are skipped for data that is already loaded, so this waits for the flags and
    // not for replies.
    when([] { return G::isloadGenerals && G::isloadFormationInfo; }, &CCFormationDialog::listGenerals, Quietly);
}
// Until the server has answered, `activeId` is still the former formation, so the requested one is
// returned.
uint32_t CCFormationDialog::lastChosenFormation() {
    return Replies::isUnderWay(S_2_C_SET_DEFAULTFORMATION_RES) ? s_requestedFormation : G::allFormationInfo.activeId;
}
void CCFormationDialog::onEnter() {
    CCDialogBase1::onEnter();
    Sound::preloadEffect(PlacedSound);
    // Loads the confidants' formations again, because `onExit` has marked them as not loaded.
    if (m_mode == Friends) chooseMode(Friends);
}
void CCFormationDialog::onExit() {
    CCDialogBase1::onExit();
    Sound::unloadEffect(PlacedSound);
    // Makes the next visit to the confidants load them again. Meanwhile, `formation` ignores the
    // old map.
    G::isloadBosomFormationInfo = false;
}

// Display

void CCFormationDialog::listGenerals() {
    // Must come before `chooseMode`, which fills nothing while the chosen formation is 0.
    m_formationList->choose(G::allFormationInfo.activeId);
    chooseMode(m_mode);  // the player may have switched to his confidants meanwhile
    followReload();
    // Shows the formation again after each change, even if an earlier dialog has requested the change.
    const auto changed = [this] {
        // In the other modes the board doesn't show generals, so their changes don't matter there.
        if (m_mode == Generals) showFormation();
    };
    await({S_2_C_FORMATION_GENARAL_CHANGE_RES}, changed, EachTime);
}
// Shows the formations again whenever the game has reloaded them.
void CCFormationDialog::followReload() {
    const auto again = [this] {
        listFormations();
        followReload();
    };
    when([] { return !G::isloadFormationInfo; },
         [this, again] { when([] { return G::isloadFormationInfo; }, again, Quietly); }, Quietly);
}
// Every switch goes through here. It first sets the visibility, then removes what belongs to the
// bindings, and then loads or lists the data of the new mode.
void CCFormationDialog::chooseMode(Mode mode) {
    m_drag.drop();  // a second finger may have switched the mode during a drag
    const Mode former = std::exchange(m_mode, mode);
    const bool binds = mode == Bindings;
    for (CCNode* node : {static_cast<CCNode*>(m_formationList), static_cast<CCNode*>(m_arrangement)})
        node->setVisible(!binds);
    for (const Mode one : {Generals, Friends}) {
        // The tab of the confidants is visible even if the player can't use it yet, and `OnClick`
        // then tells him why. The tab of the generals appears only if there is a choice between
        // the two.
        show(m_modeItems[one], !binds && (one == Friends || hasFriendsToArrange()));
        m_modeItems[one]->setEnabled(mode != one);
    }
    show(m_onOffItem, !binds);
    show(m_bindSetItem, mode == Friends);
    show(m_bindBackItem, binds);
    m_generalInfoPanel->setVisible(mode == Generals);
    m_bosomFriendInfoPanel->setVisible(mode == Friends);

    // `drop` and `isOverTarget` treat an existing `m_bosmFriendFormation` as a sign of the
    // bindings, and `ccTouchBegan` asks the second column if it exists. So neither may remain in
    // another mode.
    if (former == Bindings) {
        discard(m_bosmFriendFormation);
        discard(m_bindGeneralsPanel);
    }
    if (binds) {
        m_bosmFriendFormation = add(this, make<BosmFriendFormation>(), {143, 11}, 5);
        // The bindings need both kinds of people. `m_generalsPanel` still lists the confidants,
        // because the button for the bindings is shown only in their mode, and this second column
        // lists the generals.
        m_bindGeneralsPanel = add(this, make<CCGeneralsPanel>(CCPoint{650, 11}, false), {650, 11});
        m_bindGeneralsPanel->updateGenerals(G::generalList);
        return;
    }
    if (mode == Friends) {
        // Coming back from the bindings, the column already lists the confidants.
        if (former == Generals) m_generalsPanel->updateBosomFriend();
        if (!G::isloadBosomFormationInfo) {
            send(Packet_C2S_LoadAllBosomFriendBattle());
            showFormation();  // an empty board, until the confidants' formations have arrived
        }
        return when([] { return bool(G::isloadBosomFormationInfo); }, &CCFormationDialog::listFormations, Quietly);
    }
    if (m_formationList->getFormationId() == 0) return;  // the generals or the formations have not arrived yet
    m_generalsPanel->updateGenerals(G::generalList);
    listFormations();
}
// Passes on the ids of the formations that exist in the current mode, so that the list can tell
// them from the others.
void CCFormationDialog::listFormations() {
    std::set<uint32_t> owned;
    if (m_mode == Generals)
        for (const auto& [id, formation] : G::formations) owned.insert(uint32_t(id));
    else
        for (const auto& [id, formation] : G::s_allBosomFriendBattleMap) owned.insert(uint32_t(id));
    m_formationList->updateFormationList(owned);
    showFormation();
}
// Redraws the board, the button below the list and the marks in the column from the current data.
// The button is switched off only for the generals' formation that is already in use, since
// choosing it again would change nothing.
void CCFormationDialog::showFormation() {
    const bool isOfGenerals = m_mode == Generals;
    m_arrangement->updateFormationArrangement(formation(), !isOfGenerals);
    m_formationList->setButton(
        game_str(isOfGenerals ? "dialog.formation.formation.default" : "dialog.formation.formation.auto.alloc"),
        !isOfGenerals || !isInUse());
    m_generalsPanel->updateGeneralInfo();
}
void CCFormationDialog::showDetails(uint32_t id) {
    if (m_mode == Generals) {
        m_generalInfoPanel->updateGeneralInfo(id, true, m_generalsPanel);
        m_generalsPanel->setGeneralInFormation();
    } else {
        m_bosomFriendInfoPanel->updateInfo(int(id));
    }
    // The same button puts the selected person on the board or takes him off, so its text follows
    // his place in the shown formation.
    const bool isOn = isPlaced(m_generalsPanel->getSelected());
    getTextBtnLabel(m_onOffItem)
        ->setString(game_str(isOn ? "dialog.formation.formation.off" : "dialog.formation.formation.on"));
}
// Shows a person selected on the board, unlike `showDetails`, which serves the column and also
// passes it on.
void CCFormationDialog::showOccupant(uint32_t id) {
    m_mode == Generals ? m_generalInfoPanel->updateGeneralInfo(id, false, nullptr)
                       : m_bosomFriendInfoPanel->updateInfo(int(id));
}

// Returns a copy that the caller may change. For confidants, an unanswered arrangement comes
// first, then the loaded data. If nothing is found, the result has no places but keeps the id, so
// it still stands for the selected formation.
Formation_Info CCFormationDialog::formation() const {
    const uint32_t id = m_formationList->getFormationId();
    if (m_mode != Generals) {
        if (const auto own = m_arranged.find(id); own != m_arranged.end()) return own->second;
        const auto told = G::s_allBosomFriendBattleMap.find(int32_t(id));
        if (G::isloadBosomFormationInfo && told != G::s_allBosomFriendBattleMap.end()) return told->second;
    } else if (const auto found = G::formations.find(id); found != G::formations.end()) {
        return *found->second;
    }
    Formation_Info empty;
    empty.id = id;
    return empty;
}
bool CCFormationDialog::isPlaced(uint32_t id) const {
    return std::ranges::count(formation().places, id, &Formation_Info::Place::generalId) > 0;
}
bool CCFormationDialog::isInUse() const { return m_formationList->getFormationId() == G::allFormationInfo.activeId; }

// Changes by the player

void CCFormationDialog::OnClick(int tag) {
    switch (tag) {
        case OnOff: return switchOnOff();
        case ShowBindings: return chooseMode(Bindings);
        case ShowGenerals: return chooseMode(Generals);
        // Goes back to the confidants, because the bindings are opened from there.
        case HideBindings: return chooseMode(Friends);
        case ShowFriends:
            if (hasFriendsToArrange()) return chooseMode(Friends);
            return toast(game_str("dialog.formation.formation.bosom.error1"), Green, {400, 320});
    }
}

void CCFormationDialog::switchOnOff() {
    const uint32_t id = m_generalsPanel->getSelected();
    const int slot = m_arrangement->getSelectedSlot();
    // Taking a person off needs no slot, but placing him does. With no slot selected, the button
    // works only for someone who is already placed.
    if (id == 0 || (slot == 0 && !isPlaced(id))) return;
    // Until the reply, `formation` still shows the generals' former places, so a second press
    // would decide on outdated data. Confidants don't need this, because `m_arranged` already
    // contains their change.
    if (m_mode == Generals && isAsking(S_2_C_FORMATION_GENARAL_CHANGE_RES)) return;
    isPlaced(id) ? takeOff(id) : place(id, slot);
}
// Sends a change of the generals' places and plays the sound when the reply arrives. The board is
// redrawn by the handler that `listGenerals` has set up.
void CCFormationDialog::change(const auto& message) {
    request(
        message, {S_2_C_FORMATION_GENARAL_CHANGE_RES}, [] { Sound::playEffect(PlacedSound); }, Quietly);
    tellForceChange();
}
void CCFormationDialog::place(uint32_t id, int slot) {
    const uint32_t formationId = m_formationList->getFormationId();
    // Slot 0 means no slot, for example when a person from the column is dropped beside the board.
    if (slot == 0) return;
    // For generals, only the wish is sent, and the server works out what happens to an occupant.
    // For confidants, the new arrangement is worked out below.
    if (m_mode == Generals) return change(Packet_C2S_FormationGenaralBattle{formationId, id, uint8_t(slot)});
    // If confidant 7 stands in slot 2 and is put into slot 5, where 9 stands, the two change
    // places. If 7 comes from the column, she replaces 9. On an empty slot she moves, or is added
    // while fewer than five are placed. With five, a new one changes nothing.
    arrangeFriends([id, slot](Places& places) {
        const auto own = std::ranges::find(places, id, &Formation_Info::Place::generalId);
        const auto there = std::ranges::find(places, slot, &Formation_Info::Place::position);
        if (own != places.end() && there != places.end())
            std::swap(own->generalId, there->generalId);
        else if (there != places.end())
            there->generalId = id;
        else if (own != places.end())
            own->position = uint8_t(slot);
        else if (places.size() < 5)
            places.push_back({uint8_t(slot), id});
    });
}
// Removes the person from the selected formation, whichever slot he is in.
void CCFormationDialog::takeOff(uint32_t id) {
    const uint32_t formationId = m_formationList->getFormationId();
    if (m_mode == Generals) return change(Packet_C2S_FormationRemoveGenaral{formationId, id});
    arrangeFriends([id](Places& places) {
        std::erase_if(places, [id](const Formation_Info::Place& place) { return place.generalId == id; });
    });
}
// Applies a change to the confidants' formation, shows it and sends the complete list of places.
// It starts from `formation`, so that quick changes add up instead of replacing each other.
void CCFormationDialog::arrangeFriends(const std::function<void(Places&)>& change) {
    Formation_Info friends = formation();
    // Without loaded data, the starting point would be an empty board, and sending it would
    // overwrite the real arrangement.
    if (!G::isloadBosomFormationInfo || !G::s_allBosomFriendBattleMap.contains(int32_t(friends.id))) return;
    // This calls the parameter, which hides the method of the same name.
    change(friends.places);
    // Must come before `showFormation`, which reads it to show the change without waiting for the
    // reply.
    m_arranged[friends.id] = friends;
    request(Packet_C2S_BosomFriendBattle{friends.id, friends.places}, {S_2_C_BOSOM_FRIEND_BATTLE});
    showFormation();
}
void CCFormationDialog::friendsArranged() {
    // While a later request is unanswered, the server's data lacks that change, and clearing the
    // map would make the board jump back for a moment.
    if (!isAsking(S_2_C_BOSOM_FRIEND_BATTLE)) m_arranged.clear();
    if (m_mode != Generals) showFormation();
}

// The button below the list makes the selected formation the current one, or arranges the confidants in it
// automatically.
void CCFormationDialog::menuListCallback() {
    const uint32_t id = m_formationList->getFormationId();
    if (id == 0) return;  // the generals or the formations have not arrived yet
    if (m_mode == Generals) {
        // Set before the request, because `lastChosenFormation` returns it as soon as the request
        // is under way.
        s_requestedFormation = id;
        request(
            Packet_C2S_SetDafaultFormation{id}, {S_2_C_SET_DEFAULTFORMATION_RES}, [this, id] { defaultChanged(id); },
            Quietly);
        tellForceChange();
    } else {
        // The player's own arrangement would otherwise hide the automatic one, because `formation`
        // prefers it.
        m_arranged.erase(id);
        request(Packet_C2S_AutoBosomFriendBattle{id}, {S_2_C_BOSOM_FRIEND_BATTLE});
    }
}
void CCFormationDialog::defaultChanged(uint32_t formationId) {
    if (m_mode == Generals) {
        // If the player has selected another formation meanwhile, keep his selection.
        if (m_formationList->getFormationId() == formationId) m_formationList->choose(G::allFormationInfo.activeId);
        showFormation();
    }
}

// Touches. In a column, a finger that moves up or down scrolls the column, and a finger that moves sideways drags a
// person out of it.

bool CCFormationDialog::ccTouchBegan(CCTouch* touch) {
    m_source = Nowhere;
    m_drag.drop();
    const uint32_t formationId = m_mode == Bindings ? 0 : m_formationList->getOnTouchFomationId();
    m_tip->setVisible(formationId != 0);
    if (formationId != 0) {
        const int techId = CCDataTools::getGameFormation(int(formationId)).number("techId");
        m_tipLabel->setString(CCDataTools::getGameTech(techId).text("desc"));
        // Stretches the background to the width of the text, so the text must be set first.
        m_tipBack->setScale(m_tipLabel->getContentSize().width / m_tipBack->getContentSize().width, 0.5f);
        return true;
    }

    // Remembered so that `drop` can tell whether the person has left his slot.
    m_sourceSlot = m_mode == Bindings ? 0 : m_arrangement->slotAt(touch->getLocation());
    uint32_t id = m_generalsPanel->getFingerOnGeneral();
    if (id != 0) {
        m_source = Column;
    } else if (m_sourceSlot != 0) {
        m_source = Board;
        id = m_arrangement->occupantOf(m_sourceSlot);
    } else if (m_bindGeneralsPanel) {
        m_source = SecondColumn;
        id = m_bindGeneralsPanel->getFingerOnGeneral();
    }
    if (id == 0) return true;

    const int slot = m_arrangement->getSelectedSlot();
    // The key differs for the same person in the column and on the board: id 7 gives 14 and 15. So
    // one tap in each place doesn't make a double tap. In the bindings, no taps are counted,
    // because pairs are made there by dragging.
    if (m_mode == Bindings || !m_taps.noteSecondTap(int64_t(id) * 2 + (m_source == Board)))
        take(touch, id);
    else if (m_source == Board)
        takeOff(id);
    else if (m_arrangement->occupantOf(slot) != id)
        place(id, slot);
    return true;
}
// The two kinds of people have separate tables, so the picture depends on where the person comes
// from. In the bindings, the first column holds confidants and the second one generals.
void CCFormationDialog::take(const CCTouch* touch, uint32_t id) {
    const bool isFriend = m_mode == Friends || (m_mode == Bindings && m_source == Column);
    m_drag.take(this, touch, id, "Image/" + FormationArrangement::rowOf(id, isFriend).text("icon"));
    if (m_source == Board) m_drag.loosen(6);
}

void CCFormationDialog::ccTouchMoved(CCTouch* touch) {
    const bool starts = m_drag.move(touch, isOverTarget(touch->getLocation()));
    // A finger that scrolls must not count as the first half of a double tap.
    if (m_drag.taken() == 0) m_taps = DoubleTap();
    if (!starts) return;
    // The drag has taken over the finger, so the column must no longer treat it as its own touch.
    if (m_source == Column) m_generalsPanel->forgetTouch();
    if (m_source == SecondColumn) m_bindGeneralsPanel->forgetTouch();
}
bool CCFormationDialog::isOverTarget(CCPoint onScreen) const {
    // Covers x from 158 to 658 and y from 92 to 402 in the dialog, which is the area where the
    // rows of the bindings accept a person.
    constexpr CCRect rows{{158, 92}, {500, 310}};
    return m_bosmFriendFormation ? rows.contains(convertToNodeSpace(onScreen)) : m_arrangement->slotAt(onScreen) != 0;
}

void CCFormationDialog::ccTouchEnded(CCTouch* touch) {
    m_tip->setVisible(false);
    // `drop` of the drag returns 0 if nobody was being dragged, as after a tap or while scrolling.
    if (const uint32_t id = m_drag.drop()) drop(id, touch->getLocation());
}
void CCFormationDialog::ccTouchCancelled(CCTouch*) {
    m_tip->setVisible(false);
    m_drag.drop();
    m_taps = DoubleTap();  // this touch was no tap, so it must not count as the first half of a double tap
}
void CCFormationDialog::drop(uint32_t id, CCPoint onScreen) {
    if (m_bosmFriendFormation) {
        // Ignore rows that are scrolled out of view.
        const int row = isOverTarget(onScreen) ? m_bosmFriendFormation->rowAt(onScreen) : -1;
        // A row of -1 is harmless, because `bind` ignores it. The source tells which side of the
        // pair to change, since the first column holds the confidants.
        return m_bosmFriendFormation->bind(row, id, m_source == Column);
    }
    const int slot = m_arrangement->slotAt(onScreen);
    if (m_source == Board && slot == m_sourceSlot) return;  // the finger may have moved a little during a tap
    // A completed drag isn't a tap, so the next touch on the same person must not count as the
    // second one.
    m_taps = DoubleTap();
    // Dropping a person from the board beside it takes him off. From the column, slot 0 reaches
    // `place`, which does nothing.
    if (m_source == Board && slot == 0)
        takeOff(id);
    else
        place(id, slot);
}
