/*
 * Draws the participants from the cup's shared state, which both layers poll every half second
 * instead of being called on each reply. Marks left by network replies tell them what has arrived,
 * and `takeMark` consumes a mark, so the order of the checks around it matters. The first layer
 * passes its findings to `ChallengeList`, which switches from a grid of places to the names of the
 * remaining players. The second layer fills its bracket row by row and then keeps the stakes
 * current. Both keep the player's selection as an index, with -1 for none.
 */
#include "features/challenge_cup/CupViews.h"

#include "config/lookups/worldMap.h"
#include "engine/CCAction.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "state/challenge_cup.h"
#include "ui/CountryFlag.h"
#include "ui/Numbers.h"

using namespace Protocol;

CupScrollView::CupScrollView(float bottom) {
    setAnchorPoint(BottomLeft);
    setPosition(0, bottom * G::scaleY);
    setViewSize({800 * G::scaleX, 300 * G::scaleY});
    setDivisors(G::scaleX, G::scaleY);
    setDirection(Vertical);
    // Gives the content its minimum height, that of the view, so that `minOffset` has a valid size
    // to work with.
    setHeight(0);
    setContentOffset(minOffset());
}
// Content is never lower than the view. At a `scaleY` of 1.5, a height of 120 becomes 300 * 1.5 =
// 450.
void CupScrollView::setHeight(float height) { setContentSize({800 * G::scaleX, std::max(height, 300.f) * G::scaleY}); }

// Four places share a row of 80, and a started row counts as full: 13 places need 4 rows, thus
// 320, while 12 need 240 and get the minimum of 300.
static float heightOfPlaces(int count) { return std::max(300.f, 80 * float((count + 3) / 4)); }
static CCPoint cupPlaceAt(int index, float height) {
    // Counts rows from the top. Index 5 is in column 1 and row 1, so at scale 1 it lies at x 295
    // and 80 below the top.
    return {130 + 165 * float(index % 4), height - 80 * float(index / 4) - 90 * (G::scaleY - 1)};
}

ChallengeList::ChallengeList(const ChallengeCup& cup)
    : CupScrollView(110),
      m_cup(cup),
      m_menuChoose(add(this, make<MyMenu>())),
      m_menuTop64Players(add(this, make<MyMenu>())) {
    // Each place gets two buttons up front, one for either menu. Later updates only show, move or
    // rename them, except where `makePlace` replaces one.
    for (int place = 0; place < ChallengeCup::Places; ++place) {
        makePlace(place, false);
        CCMenuItem* plate = m_itemTop64Players[size_t(place)] = makeButton("c230", " ", Straw, 18);
        plate->setAnchorPoint(TopLeft);
        add(m_menuTop64Players, plate, {}, place)->setVisible(false);
    }
    m_menuChoose->setVisible(false);
    m_menuTop64Players->setVisible(false);
}

// Replaces the button of a place, because the player's own place has other pictures, his name and
// no callback. The new button is hidden and has no position yet; `updateList` sets both.
void ChallengeList::makePlace(int place, bool isOwn) {
    CCMenuItem*& button = m_itemChoose[size_t(place)];
    // The marker is a child of the old button, so the choice has to be dropped while that button
    // still exists.
    if (place == m_choosePos) dropChoice();
    discard(button);
    button = isOwn ? makeButton("c230", G::accinfo.roleName.str(), White, 18)
                   : makeButton({"c229_1.png", "c229_2.png", "d727.png"}, "", White, 18, {},
                                {this, &ChallengeList::menuBtnCallback});
    button->setTag(isOwn ? OwnPlace : place);
    button->setAnchorPoint(TopLeft);
    add(m_menuChoose, button, {}, place)->setVisible(false);
}

void ChallengeList::updateList() {
    m_menuChoose->setVisible(true);
    m_menuTop64Players->setVisible(false);
    const int count = std::min<int>(m_cup.top64.coolDowns.count, ChallengeCup::Places);
    const float height = heightOfPlaces(count);
    for (int place = 0; place < ChallengeCup::Places; ++place) {
        CCMenuItem*& button = m_itemChoose[size_t(place)];
        const bool isOwn = place == m_cup.top64.myPos;
        // The tag records which kind of button is there, so a button is rebuilt only when the
        // player has taken or left the place.
        if (isOwn != (button->getTag() == OwnPlace)) makePlace(place, isOwn);
        const bool isFree = m_cup.cdTime[place].left() == 0;
        if (isFree != button->isEnabled()) button->setEnabled(isFree);
        // A place that is cooling down can't stay chosen.
        if (!isFree && place == m_choosePos) dropChoice();
        button->setVisible(place < count);
        button->setPosition(cupPlaceAt(place, height - 20));
    }
    // Read before `setHeight`, which changes the minimum offset.
    const CCPoint offset = getContentOffset();
    const float formerTop = minOffset().y;
    setHeight(height);
    const float top = minOffset().y;
    // When the list grows, the distance from the top is kept: from height 320 to 400 at scale 1,
    // the top moves from -20 to -100, and an offset of -10 becomes -90. When it shrinks, it
    // returns to the top. A list that is being dragged is left alone.
    if (!isDragging() && top != formerTop)
        setContentOffset({offset.x, top < formerTop ? offset.y + top - formerTop : top});
}

void ChallengeList::dropChoice() {
    if (m_choosePos < 0) return;
    // Resets the choice and uses its former value as the index in one step.
    CCNode* button = m_itemChoose[size_t(std::exchange(m_choosePos, -1))];
    button->removeChild(button->getChildByTag(Marker));
}

void ChallengeList::OnClick(int place) {
    if (!isTouchInView()) return;
    dropChoice();
    m_choosePos = place;
    CCNode* button = m_itemChoose[size_t(place)];
    addSpriteFrame(button, "c229_2.png", middle(button), Middle, 4)->setTag(Marker);
}

void ChallengeList::updateTop64to8(bool placeAtOnce) {
    // Stored in a member because `updateStatus` may run only after the blinking, as an action
    // without arguments.
    m_placeAtOnce = placeAtOnce;
    if (!m_menuChoose->isVisible()) return updateStatus();
    m_menuChoose->stopAllActions();
    m_menuChoose->runAction(Do::sequence({Do::blink(1, 2), Do::call(this, &ChallengeList::updateStatus)}));
}

void ChallengeList::updateStatus() {
    // Also ends a pending blink when called directly. Otherwise the blink could show this menu
    // again and call this method a second time.
    m_menuChoose->stopAllActions();
    m_menuChoose->setVisible(false);
    m_menuTop64Players->setVisible(true);
    const float height = heightOfPlaces(
        int(std::ranges::count_if(m_cup.players, [](const auto& entry) { return entry.second.has_value(); })));
    // Counts only places that still have a holder, so the names close up. If places 0, 3 and 5 are
    // held, they appear at positions 0, 1 and 2.
    int shown = 0;
    for (int place = 0; place < ChallengeCup::Places; ++place) {
        CCMenuItem* plate = m_itemTop64Players[size_t(place)];
        const CCPoint target = cupPlaceAt(shown, height);
        const bool wasShown = plate->isVisible();
        plate->stopAllActions();
        if (const auto& holder = m_cup.players[place]) {
            getTextBtnLabel(plate)->setString(holder->name.str());
            plate->setVisible(true);
            ++shown;
        } else if (wasShown) {
            plate->runAction(Do::sequence({Do::blink(1, 2), Do::hide()}));
        }
        if (m_placeAtOnce || !wasShown)
            plate->setPosition(target);
        else
            plate->runAction(Do::sequence({Do::wait(1), Do::moveTo(0.5f, target)}));
    }
    setHeight(height);
    if (!isDragging()) setContentOffset(minOffset());
}

Challenge64Layer::Challenge64Layer(const ChallengeCup& cup) : m_cup(cup) {
    addSprite(this, "UI/a/a373.png", {400, 240});
    // Clears marks of earlier replies, so that the list isn't shown before a new reply to the
    // request has come.
    G::s2c_msg[S_2_C_REQUEST_TOP64] = G::s2c_msg[S_2_C_CHALLENGE_COUNT] = false;
    addChild(m_list = make<ChallengeList>(cup));
    schedule(&Challenge64Layer::msgListener, 0.5f);
}

void Challenge64Layer::msgListener(float) {
    const auto& info = G::challengeCupInfo;
    if (info.status >= info.LastEight) return;
    // Reads the mark without consuming it, so the list is refreshed on every call while
    // applications are open, which keeps the cooldowns current. The early return leaves the marks
    // below for later.
    if (G::s2c_msg[S_2_C_REQUEST_TOP64] && info.applyTime.left() > 0) return m_list->updateList();
    if (takeMark(S_2_C_CHALLENGE_NAME_END) && !m_cup.players.empty()) m_list->updateTop64to8(true);
    if (takeMark(S_2_C_CUP_BATTLE_INFO_END) && !m_cup.players.empty()) m_list->updateTop64to8(false);
}

Challenge8Layer::Challenge8Layer(const ChallengeCup& cup) : m_cup(cup) {
    addSprite(this, "UI/a/a365.png", {400, 220});
    m_menu = add(this, make<MyMenuNotPass>());
    // Slots 2n and 2n + 1 form a pair, one above the other. Slot 5 is at x 494 and y 150, and the
    // slot of the next row has the same x as its pair.
    for (int i = 0; i < 8; ++i)
        addSlot(0, {"c225_1.png", "c225_2.png", "c225_2.png"}, {122 + 186 * float(i / 2), i % 2 ? 150.f : 200.f}, 3);
    for (int i = 0; i < 4; ++i) addSlot(1, "c226", {122 + 186 * float(i), 263}, 4);
    for (int i = 0; i < 2; ++i) addSlot(2, "c227", {280 + 235 * float(i), 318}, 5);
    addSlot(3, "c227", {400, 377}, 5);
    schedule(&Challenge8Layer::updateInfo, 0.5f);
}

void Challenge8Layer::addSlot(int row, const Frames& frames, CCPoint at, int z) {
    std::vector<Slot>& slots = m_rows[size_t(row)];
    CCMenuItemSprite* button =
        add(m_menu, makeButton(frames, "", White, 18, {}, {this, &Challenge8Layer::menuBtnCallback}), at, z);
    // The tag is the index within the row, so tags repeat between rows. `OnClick` can still rely
    // on them because only the first row is enabled.
    button->setTag(int(slots.size()));
    button->setEnabled(row == 0);
    // Groups both pictures so that `fillRow` can hide them together.
    CCNode* vacancy = add(button, make<CCNode>());
    addSpriteFrame(vacancy, "d708.png", middle(button));
    addSpriteFrame(vacancy, "d708_1.png", middle(button));
    slots.push_back({button, vacancy});
}

void Challenge8Layer::updateInfo(float) {
    // `takeMark` returns true only once for each reply, and the list of the 64 places may have called it before this
    // bracket opened. So the first update also fills the bracket if the fights are already loaded.
    const bool isLoaded = !std::exchange(m_hasLooked, true) && !G::isFirstInKingReport;
    // The status is tested first, so a reply that comes too early keeps its mark until the last
    // eight are reached.
    if (G::challengeCupInfo.status >= G::challengeCupInfo.LastEight &&
        (takeMark(S_2_C_CUP_BATTLE_INFO_END) || isLoaded))
        for (int row = 0; row < std::ssize(m_rows); ++row) fillRow(row);
    if (&m_cup == ChallengeCup::of(0)) updateCount();
}

// Highlights the slot of the participant on whom the player has bet. `selected` doesn't change the look of a disabled
// slot, so switch the pictures directly.
static void showAsStaked(CCMenuItemSprite* slot) {
    slot->selected();
    slot->getLook(CCMenuItemSprite::Normal)->setVisible(false);
    slot->getLook(CCMenuItemSprite::Selected)->setVisible(true);
}

void Challenge8Layer::fillRow(int row) {
    std::vector<Slot>& slots = m_rows[size_t(row)];
    // A number in the first slot means that the row is filled, and filling it again would stack a
    // second set of labels. A row without fights stays unmarked and is tried again after the next
    // reply.
    if (slots[0].stakes) return;
    const ChallengeCup::Fights fights = m_cup.fightsOf(FirstRound + row);
    const auto& info = G::challengeCupInfo;
    // Capped at 4, so the champion's row blinks in the same two stages as the row of the last two,
    // at status 4 or 5.
    const int round = std::min(FirstRound + row, 4);
    for (size_t i = 0; i < slots.size() && i < fights.size(); ++i) {
        Slot& slot = slots[i];
        const CCPoint centre = middle(slot.button);
        const int country = fights[i].winnerCountry;
        slot.name = fights[i].winnerName;
        slot.vacancy->setVisible(false);
        const CountryFlag* known = CountryFlag::of(country);
        CCSprite* flag = addSpriteFrame(slot.button, known ? known->flag : "d696.png", {29, centre.y + 2});
        addLabel(flag, CCDataTools::getCountryTypeXml(country).text("shortName"), {middle(flag).x, middle(flag).y + 8},
                 Straw, 15);
        addLabel(slot.button, slot.name.str(), {centre.x + (row == 2 ? 0 : 5), centre.y}, Straw, 18);
        slot.stakes = addNumber(slot.button, {27, centre.y - 4});
        slot.stakes->setScale(0.9f);
        if (info.status == round || info.status == round + 1) slot.button->runAction(Do::blink(1, 2));
        // Only the champion's slot is handled here, because `updateCount` covers just the first
        // three rows.
        if (row == 3 && slot.name == info.stakedName) showAsStaked(slot.button);
    }
}

void Challenge8Layer::updateCount() {
    for (size_t row = 0; row < 3; ++row)
        for (const Slot& slot : m_rows[row]) {
            if (!slot.stakes) continue;
            // Stakes are looked up by name and counted separately for each row. A player without
            // an entry shows 0.
            const auto stakes = m_cup.stakes.find(slot.name.str());
            slot.stakes->setString(to_str(stakes == m_cup.stakes.end() ? 0 : stakes->second.counts[row]));
            if (slot.name == G::challengeCupInfo.stakedName) showAsStaked(slot.button);
        }
}

void Challenge8Layer::OnClick(int index) {
    const auto& info = G::challengeCupInfo;
    const std::vector<Slot>& slots = m_rows[0];
    // A slot can be chosen only if it has a player, during the stage of the last eight, and before
    // a stake is placed or sent. `m_isStaking` must be set by then, since calling an empty
    // `std::function` throws.
    if (!slots[size_t(index)].stakes || info.status != info.LastEight || info.staked || m_isStaking()) return;
    if (m_choosePos >= 0) {
        slots[size_t(m_choosePos)].button->setEnabled(true);
        slots[size_t(m_choosePos)].button->unselected();
    }
    // The chosen slot is disabled, so it can't be tapped again until another choice enables it.
    slots[size_t(m_choosePos = index)].button->setEnabled(false);
}
