/*
 * Shows the pairs of confidants and generals as a scrolling list, and sends the player's changes
 * to the server. `BosmFriendFormationList` is a snapshot of `G::s_bosomFriendBindGeneral`, and
 * `BosmFriendFormation` replaces it after each reply instead of updating it. Pairs are made
 * through `bind` with a row from `rowAt`, and separated by a double tap in the list. Both ways end
 * in `ask`, which remembers the wanted pair until the server has answered.
 */
#include "features/formations/BosmFriendFormation.h"

#include <algorithm>

#include "engine/liesOn.h"
#include "features/formations/FormationArrangement.h"
#include "net/messages/character.h"
#include "state/bosom_formations.h"
#include "ui/CCOKDialog.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

// `Buy` is the tag of the button for a new row. It shares `OnClick` with the row numbers, so it
// must stay above them.
static constexpr int MostRows = 5, MostBought = 2, Buy = 1040;
static constexpr float RowHeight = 95;

BosmFriendFormationList::BosmFriendFormationList(Callback<int> parted, Callback<> offered)
    : m_parted(std::move(parted)), m_offered(std::move(offered)) {
    setInitInfo(true, {}, {150, 92}, {503, 315});
    InitUi();
}
// Returns the size of the content. Three rows take 3 * 95 = 285, or 380 with the offer of a new
// row below them.
CCSize BosmFriendFormationList::OnInit() {
    auto* menu = add(m_content, make<MyMenu>());
    const auto placeOf = [](size_t row) { return CCPoint{-12, -55 - RowHeight * float(row)}; };
    const auto& bindings = G::s_bosomFriendBindGeneral.rows;
    const size_t count = std::min<size_t>(bindings.size(), MostRows);
    for (size_t i = 0; i < count; ++i) {
        auto* row = make<CCMenuItemSprite>(makeSprite("UI/a/a828_1.png"), makeSprite("UI/a/a828_1.png"),
                                           Callback<CCObject*>(this, &BosmFriendFormationList::menuBtnCallback));
        // The tag is the index into `rows`. `rowAt` returns it, and `OnClick` receives it.
        row->setTag(int(i));
        row->setAnchorPoint(BottomLeft);
        m_rowItems.push_back(add(menu, row, placeOf(i)));
        m_marks.push_back(addSprite(row, "UI/a/a591.png", middle(row)));
        const auto addPortrait = [&](float x, uint32_t id, bool isFriend) {
            const CCPoint at{x, middle(row).y};
            addSprite(row, "UI/a/a659.png", at);
            const std::string icon = "Image/" + FormationArrangement::rowOf(id, isFriend).text("icon");
            // An id of 0 means that this side of the pair is empty, so only its frame is shown.
            if (id != 0) add(row, CCReourceManager::spriteWithFile(icon, "d756.png"), at)->setScale(0.75f);
        };
        addPortrait(70, bindings[i].womanId, true);
        addPortrait(row->getContentSize().width - 70, bindings[i].generalId, false);
    }
    if (G::s_bosomFriendBindGeneralNum.boughtRows >= MostBought) return {0, RowHeight * float(count)};

    CCSprite* offer = addSprite(m_content, "UI/a/a828_2.png", placeOf(count), BottomLeft);
    const CCPoint at{70, middle(offer).y};
    addSprite(offer, "UI/a/a659.png", at);
    addTextBtn(add(offer, make<MyMenu>()), {Buy, {"c354.png", "c354.png"}, "", at});
    add(offer, make<CCLabel>(game_str("bosm.friend.formation.list.text01"), 20.f), middle(offer))
        ->setColor({251, 251, 142});
    return {0, RowHeight * float(count + 1)};
}

// Also finds rows that are scrolled out of view, so the caller must check the visible area itself.
int BosmFriendFormationList::rowAt(CCPoint onScreen) const {
    for (const CCMenuItem* row : m_rowItems)
        if (liesOn(row, onScreen)) return row->getTag();
    return -1;
}

// Keeps the distance from the minimum offset, not the offset itself, because the new list may be
// longer. If the former list stood at -60 with a minimum of -100, a minimum of -195 gives -155.
void BosmFriendFormationList::scrollLike(const BosmFriendFormationList& former) {
    setContentOffset({0, minOffset().y + former.getContentOffset().y - former.minOffset().y});
}

void BosmFriendFormationList::OnClick(int row) { row == Buy ? m_offered() : menuTagCallback(row); }
// The first tap enlarges the marks of the row and shows a hint, and a second tap on the same row
// separates the pair. A row without a general has nothing to separate.
void BosmFriendFormationList::menuTagCallback(int row) {
    for (CCNode* mark : m_marks) mark->setScale(mark == m_marks[size_t(row)] ? 1.25f : 1.f);
    if (G::s_bosomFriendBindGeneral.rows[size_t(row)].generalId == 0) return;
    if (m_taps.noteSecondTap(row))
        m_parted(row);
    else
        toast(game_str("bosm.friend.formation.list.text07"), Red);
}

BosmFriendFormation::BosmFriendFormation() : m_back(addSprite(this, "UI/a/a827.png", {}, BottomLeft)) {
    addLabel(m_back, game_str("bosm.friend.formation.list.text05"), {middle(m_back).x, 64}, {216, 216, 200}, 18);
    // Both handlers are set up before `load` sends the first request, whose reply creates the
    // list.
    await({S_2_C_BOSOM_FRIEND_BIND_GENERAL}, &BosmFriendFormation::bound, EachTime);
    await({S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM}, &BosmFriendFormation::updateBosmInfo, EachTime);
    load();
}
void BosmFriendFormation::load() { send(Packet_C2S_BosomFriendBindNumInfo()); }
void BosmFriendFormation::updateBosmInfo() {
    auto* list = make<BosmFriendFormationList>([this](int row) { ask(row, {}); },
                                               Callback<>(this, &BosmFriendFormation::offerPair));
    if (m_rowList) {
        // The former list must still exist here, because its scroll position is read.
        list->scrollLike(*m_rowList);
        m_rowList->removeFromParent();
    }
    addChild(m_rowList = list);
}

// Changes one side of a pair and keeps the other. Rows outside the list, such as -1 from `rowAt`,
// are ignored.
void BosmFriendFormation::bind(int row, uint32_t id, bool isFriend) {
    const auto& told = G::s_bosomFriendBindGeneral.rows;
    if (row < 0 || size_t(row) >= told.size()) return;
    const auto asked = m_asked.find(row);
    // Suppose the player puts general 7 into an empty row, and then a confidant before the reply.
    // The server's row still has general 0, so starting from it would refuse her. The remembered
    // pair already contains 7.
    BosomFriendBinding pair = asked == m_asked.end() ? told[size_t(row)] : asked->second;
    if (isFriend && pair.generalId == 0) return refuse("bosm.friend.formation.list.text06");
    (isFriend ? pair.womanId : pair.generalId) = id;
    ask(row, pair);
}
void BosmFriendFormation::ask(int row, const BosomFriendBinding& pair) {
    m_asked[row] = pair;
    request(Packet_C2S_BosomFriendBindGeneral{pair.generalId, pair.womanId, uint32_t(row)},
            {S_2_C_BOSOM_FRIEND_BIND_GENERAL});
}
void BosmFriendFormation::bound() {
    // Earlier replies must not clear the map, because a later change may still be unanswered.
    if (!isAsking(S_2_C_BOSOM_FRIEND_BIND_GENERAL)) m_asked.clear();
    updateBosmInfo();
}

// The first additional row costs 200, the second 400.
static uint32_t priceOfNextPair() { return G::s_bosomFriendBindGeneralNum.boughtRows == 0 ? 200 : 400; }
void BosmFriendFormation::offerPair() {
    if (G::s_bosomFriendBindGeneralNum.boughtRows >= MostBought) return;
    const auto agreed = [this] {
        // The price is computed again here, because the number of rows may have changed while the
        // box was open.
        if (G::charInfo.gold < priceOfNextPair()) return refuse("horse.error.text01");
        // The reply doesn't contain the new row. So load the rows again.
        request(Packet_C2S_BosomFriendBindNumAdd(), {S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM}, &BosmFriendFormation::load,
                Quietly);
    };
    // The price depends on `boughtRows`, so the box gets this number to watch, together with
    // `offerPair`, which makes an offer at the current price.
    addToScene(make<CCOKDialog>(agreed, "", game_str("comfirm"), game_str("cancel")), 1005)
        ->setAsker(this)
        ->setStr2(game_str("bosm.friend.formation.list.text03", priceOfNextPair()))
        ->whilePriced([] { return G::s_bosomFriendBindGeneralNum.boughtRows; },
                      {this, &BosmFriendFormation::offerPair});
}
