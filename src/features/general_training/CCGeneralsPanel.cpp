/*
 * Fills a scrolling column with the player's generals or his confidants and passes the chosen id
 * to the callbacks that `follow` has registered. Each refill goes through `list`, which replaces
 * the grid, and ends by choosing an entry, so that `choose` stores the selection and runs the
 * callbacks. The marks belong to the cells and disappear with the old grid. `updateGenerals`
 * therefore adds the equipment marks and the main general's mark again, while the status marks
 * start hidden. File-level variables carry selection and scroll position from one main column to
 * the next.
 */
#include "features/general_training/CCGeneralsPanel.h"

#include <algorithm>
#include <utility>

#include "config/lookups/entries.h"
#include "config/lookups/harem.h"
#include "net/messages/character.h"
#include "net/messages/family.h"
#include "net/messages/generals.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"
#include "state/family.h"
#include "state/generals.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"

// The two tags must differ, because a cell can carry both marks and `setGeneralEqNumIconStatus`
// removes one of them by its tag. `FirstExtraGenerals` is the value of `extraGenerals` at which
// the second purchase is offered; at 0 the first one is.
static constexpr int StatusTag = 520, WornTag = 521, FirstExtraGenerals = 20, ExtraGeneralsPrice = 1000;
static constexpr float NameY = -8;

static CCSprite* addRowMark(CCNode* cell, const char* frame, CCPoint at, int tag) {
    CCSprite* mark = addSpriteFrame(cell, frame, at, Middle, 56);
    mark->setScale(1.2f);
    mark->setTag(tag);
    return mark;
}

// A new column of generals starts with the selection and scroll position of the previous one, unless the player has
// closed the dialog. `forgetChoice` runs before the old column stores its scroll position. So resetting `s_scrolled`
// there would have no effect, and `forgetChoice` sets `s_startsAtTop` instead.
static int s_index = 0;
static float s_scrolled = 0;
// True at first, because the first column has no earlier scroll position to restore.
static bool s_startsAtTop = true;
void CCGeneralsPanel::forgetChoice() {
    s_index = 0;
    s_startsAtTop = true;
}
static const DialogClosed whenClosed{CCGeneralsPanel::forgetChoice};
// Another role has other generals, so the old index would point to an unrelated one.
static const Until whenAnotherEnters(AnotherRole, CCGeneralsPanel::forgetChoice);

// A column that isn't the main one also starts at `s_index`, but `choose` and `onExit` don't store
// its own selection and position.
CCGeneralsPanel::CCGeneralsPanel(CCPoint at, bool isMain) : m_at(at), m_isMain(isMain), m_selectedIndex(s_index) {
    if (isMain) pThis = this;
    const CCSprite* back = addSprite(this, "UI/a/a108.png", {}, BottomLeft);
    m_titleLabel = addLabel(this, "", {middle(back).x, 414}, Straw, 14);
    m_numsLabel = addNumber(this, {middle(back).x, 15});
    // The player may have opened this dialog before the server has confirmed that he has hired a general.
    for (const uint32_t change : {S_2_C_GENERAL_EPIPHANY, S_2_C_CRUITEGENERAL_RES})
        await({change}, &CCGeneralsPanel::listAgain, EachTime);
}
CCGeneralsPanel::~CCGeneralsPanel() {
    // A newer main column may already have registered itself in `pThis`. Its pointer must survive
    // the destruction of this one.
    if (pThis == this) pThis = nullptr;
}
void CCGeneralsPanel::onExit() {
    // While the confidants are listed, the grid's position isn't that of the generals, which
    // `updateBosomFriend` has already stored.
    if (m_grid && m_isMain && !m_listsFriends) s_scrolled = m_grid->scrolled();
    CCLayer::onExit();
}

void CCGeneralsPanel::list(std::function<void(IconGrid&)> fill) {
    m_titleLabel->setString(game_str(m_listsFriends ? "dialog.formation.formation.bosom.type" : "general.generallist"));
    // The empty label tells that no number is shown. With a number, the view starts 20 higher and
    // is 20 shorter, so its top stays at 405 (7 + 398 = 27 + 378).
    const CCRect view = m_numsLabel->getString().empty() ? CCRect{{17, 7}, {100, 398}} : CCRect{{17, 27}, {100, 378}};
    m_grid = IconGrid::replace(m_grid, this,
                               {.panel = m_at,
                                .view = view,
                                .frame = "d385.png",
                                .iconScale = 0.75f,
                                .frameScale = 1.4f,
                                .anchor = TopLeft,
                                .first = CCPoint{9, view.origin.y - 46}},
                               std::move(fill), {this, &CCGeneralsPanel::choose});
}
// Sends the request only if the generals aren't loaded yet. Register the followers first, because
// filling the column already selects a general.
void CCGeneralsPanel::loadGenerals(Callback<> listed) {
    if (!G::isloadGenerals) send(Protocol::Packet_C2S_AllGeneralInfo());
    when([] { return G::isloadGenerals; },
         [this, listed] {
             updateGenerals(G::generalList);
             listed();
         });
}
void CCGeneralsPanel::updateGenerals(const std::vector<Protocol::SGeneralInfo*>& generals) {
    // Distinguishes three cases: the first list, the return from the confidants, and a refill of
    // the generals. Only the refill has a selected general to look for in the new list.
    const bool isFirst = !m_grid, isBack = std::exchange(m_listsFriends, false);
    if (isBack) {
        m_selectedIndex = s_index;
    } else if (!isFirst) {
        // Keep the selected general, who may have moved in the list. If he has turned into a stronger general
        // (`nextId`), select that one.
        const auto next = uint32_t(CCDataTools::getGeneralInfo(int(m_selected)).number("nextId"));
        // The loop doesn't stop at the first hit, so `m_selected` comes last and wins if both are
        // listed. If general 7 has `nextId` 8 and only 8 is in the list, 8 is selected. If neither
        // is there, the old index stays.
        for (const uint32_t id : {next, m_selected})
            if (const auto place = std::ranges::find(generals, id, &Protocol::SGeneralInfo::generalId);
                place != generals.end())
                m_selectedIndex = int(place - generals.begin());
    }
    list([&](IconGrid& grid) {
        for (const Protocol::SGeneralInfo* general : generals) addCell(grid, general->generalId);
        // Adds a button that buys more places for generals. The player can buy them only twice.
        // The button is visible from a prestige of 640,000 on, but the first purchase needs 1,000,000.
        const auto& player = G::charInfo;
        if (!(player.extraGenerals == 0 && player.prestige >= 640000) && player.extraGenerals != FirstExtraGenerals)
            return;
        CCMenuItem* more = grid.addCell(makeSprite("c210_1.png"), makeSprite("c210_2.png"));
        more->setScale(1);
        addSpriteFrame(more, "d446.png", middle(more));
        more->setCallback({this, &CCGeneralsPanel::addGeneralPos});
    });
    // The first list uses up `s_startsAtTop`, so that the next column restores the scroll position
    // again. A mere refill doesn't set the position here.
    if (isBack || (isFirst && !std::exchange(s_startsAtTop, false))) m_grid->scrollTo(s_scrolled);
    for (const Protocol::SGeneralInfo* general : generals) setGeneralEqNumIconStatus(general->generalId);
    markMainGeneral();
    // The list may have become shorter: with five generals, index 7 becomes 4. The limit also
    // excludes the purchase button, which comes after the last general.
    if (!generals.empty()) m_grid->choose(std::min(m_selectedIndex, int(generals.size()) - 1));
}
void CCGeneralsPanel::listAgain() {
    // Ignores messages that arrive before the first list, or while the confidants are shown,
    // because `updateGenerals` would switch back to the generals.
    if (m_grid && !m_listsFriends) updateGenerals(G::generalList);
}
void CCGeneralsPanel::updateBosomFriend() {
    // Only the switch from the generals stores the position. A second call would overwrite it with
    // that of the confidants.
    if (!std::exchange(m_listsFriends, true) && m_grid && m_isMain) s_scrolled = m_grid->scrolled();
    list([](IconGrid& grid) {
        for (const Protocol::BosomFriendInfo& woman : G::bosomFriendInfo.friends) {
            const CCXMLData row = CCDataTools::getGirlProperty(to_str(woman.womanId));
            const auto portrait = [&] { return makeIcon(row); };
            IconGrid::addName(grid.addCell(portrait(), portrait(), woman.womanId), row, NameY);
        }
    });
    // `m_listsFriends` is already true here, so `choose` leaves `s_index` at the general to return
    // to.
    m_grid->choose(0);
}
void CCGeneralsPanel::addCell(IconGrid& grid, uint32_t generalId) {
    const CCXMLData row = CCDataTools::getGeneralInfo(int(generalId));
    // Makes a new portrait for each of the cell's two states, because a node can have only one
    // parent.
    const auto portrait = [&] { return makeIcon(row); };
    CCMenuItem* cell = grid.addCell(portrait(), portrait(), generalId);
    IconGrid::addName(cell, row, NameY);
    if (CCNode* grade = CDialogButtonWidget::addGeneralTag(cell, row.number("qualityType"), 55)) grade->setScale(0.9f);
    // Each general gets this mark, hidden, because `setGeneralStatus` expects to find it and only
    // switches its visibility.
    addRowMark(cell, "d470.png", {85, 5}, StatusTag)->setVisible(false);
}

void CCGeneralsPanel::choose(int index) {
    m_selectedIndex = index;
    // Store the id before the callbacks run, so that they can also read it with `getSelected`.
    m_selected = m_grid->idAt(index);
    if (m_isMain && !m_listsFriends) s_index = index;
    updateGeneralInfo();
}
void CCGeneralsPanel::updateGeneralInfo() {
    for (const auto& follower : m_followers) follower(m_selected);
}

void CCGeneralsPanel::setGeneralStatus(uint32_t generalId, bool isMarked) {
    if (CCNode* cell = m_grid ? m_grid->cellOf(generalId) : nullptr)
        cell->getChildByTag(StatusTag)->setVisible(isMarked);
}
void CCGeneralsPanel::setGeneralEqNumIconStatus(uint32_t generalId) {
    CCNode* cell = m_grid ? m_grid->cellOf(generalId) : nullptr;
    if (!cell) return;
    // Remove the old mark first, since the number may have changed or dropped to 0. One or two
    // pieces give the first picture, three to five the second, and six or more the third.
    cell->removeChildByTag(WornTag);
    const int worn = CCDataTools::getEquipmenNumByGeneralId(int(generalId));
    if (worn == 0) return;
    const char* mark = worn <= 2 ? "d1061_1.png" : worn <= 5 ? "d1061_2.png" : "d1061_3.png";
    addRowMark(cell, mark, {18, 15}, WornTag);
}
// Call it once after each refill. It doesn't look for an older mark, because the new cells have
// none.
void CCGeneralsPanel::markMainGeneral() {
    CCNode* cell = m_grid->cellOf(G::allGeneralInfo.mainGeneralId);
    if (!cell) return;
    CCNode* mark = addSpriteFrame(cell, "d303.png", {0, 80}, Middle, 56);
    mark->setScale(1.3f);
    addLabel(mark, game_str("general.main"), middle(mark) + CCPoint{1, 0}, White, 15);
}

void CCGeneralsPanel::setGeneralInFormation() {
    for (const Protocol::SGeneralInfo* general : G::generalList)
        setGeneralStatus(general->generalId, CCDataTools::isGeneralIdOnFormation(general->generalId));
}

void CCGeneralsPanel::showNums(size_t there, int most) { m_numsLabel->setString(to_str(there) + "/" + to_str(most)); }
void CCGeneralsPanel::updateGeneralNums() {
    // Remembers that the label counts generals, so that a purchase of places doesn't overwrite a
    // number of trainings.
    m_countsGenerals = true;
    showNums(G::generalList.size(), CCDataUitls::getGeneralLimit());
}
void CCGeneralsPanel::updateTrainNums() { showNums(G::charInfo.landTrainCount, G::charInfo.trainSlots); }
void CCGeneralsPanel::updateSeaTrainNums() { showNums(G::charInfo.seaTrainCount, G::charInfo.trainSlots); }

void CCGeneralsPanel::addGeneralPos(CCObject*) {
    // The button scrolls with the list, so a touch can hit it where it lies outside the visible
    // part.
    if (!m_grid->isTouchInView()) return;
    const auto& player = G::charInfo;
    // With 700,000 prestige, for example, the player sees the button but gets only this message.
    if (player.extraGenerals == 0 && player.prestige < 1000000)
        return tell(game_str("general.generallist.text4"), OneLine, 60);
    ask({this, &CCGeneralsPanel::buyGeneralPos}, 60)
        ->buyNotice(player.extraGenerals == 0 ? "general.generallist.text1" : "general.generallist.text5",
                    ExtraGeneralsPrice);
}
void CCGeneralsPanel::buyGeneralPos() {
    // The question appears whatever gold the player has. The amount is checked once he has agreed.
    if (G::charInfo.gold < ExtraGeneralsPrice) return tell(game_str("general.generallist.text2"), OneLine, 60);
    request(Protocol::Packet_C2S_AddGeneralNums(), {S_2_C_ADD_GENERAL_NUMS}, &CCGeneralsPanel::boughtGeneralPos);
}
void CCGeneralsPanel::boughtGeneralPos() {
    tell(game_str("general.generallist.text3"), OneLine, 60);
    if (m_countsGenerals) updateGeneralNums();
    // The refill decides anew whether the purchase button is still offered.
    updateGenerals(G::generalList);
}
