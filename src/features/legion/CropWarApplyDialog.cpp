// Shows the battles for cities, and which members of the legion have signed up.
#include <tuple>
#include <utility>

#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"
#include "features/legion/CropApplyLimitDialog.h"
#include "features/legion/CropInfoPanel.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/CCDataUitls.h"
#include "state/event_states.h"
#include "state/isPlayer.h"
#include "state/legion.h"
#include "ui/disableUntilAnswered.h"

using namespace Protocol;

// Shows the members who have signed up for one battle, twelve to a page, and lets the player sign
// up or withdraw. updateWarApplyList chooses the battle and loads its members into m_members.
// After that, server messages add or remove single members, and membersChanged draws the page
// again. The selection is kept as a member id and not as an index, so it survives changes to the
// list.
class CropWarApplyList : public CCNode, public Widgets {
public:
    explicit CropWarApplyList(CropInfoPanel* panel);
    void updateWarApplyList(const CropsWarSlot& slot);

private:
    static constexpr int PerPage = 12;
    // The value of `m_chosen` after the chosen member has left the page. No other member gets selected, so the officer
    // can't remove the wrong one.
    static constexpr uint64_t Nobody = UINT64_MAX;

    void showPage(int page, uint64_t chosen = 0);  // selects the first member if `chosen` is 0
    void membersChanged();
    void OnClick(int index) override;
    bool isSignedUp() const;
    void signUpOrWithdraw();
    void sendAction(uint8_t action, const CropsWarSlot& slot);
    void removeChosen();
    void showCoolDown(float);

    CropInfoPanel* m_panel;
    CCMenu* m_names;
    CCNode* m_nameLabels;
    CCSprite* m_marker;
    CCMenuItem* m_signUp;
    CCLabel *m_title, *m_pageLabel, *m_countdown;
    // Empty until the dialog selects a city. Until then showPage and signUpOrWithdraw do nothing.
    std::optional<CropsWarSlot> m_slot;
    std::vector<PlayerInfo_T> m_members;
    int m_page = 1;
    // The id of the selected member. With 0, the next redraw selects the first member on the page.
    uint64_t m_chosen = 0;
    bool m_isCoolingDown = false;
};

// Shows up to six cities that have battles, and passes the selected battle on to the list of
// members. A click on a city goes through OnClick and choose to showSlot, which gives the list its
// new slot. The time button calls showSlot directly, because the city stays the same. When the
// server reports battles again, showBattles rebuilds the buttons and keeps the selected city.
class CropWarApplyDialog : public LegionPage {
public:
    CropWarApplyDialog();

private:
    void showBattles();
    void OnClick(int index) override;
    void choose(const Packet_S2C_MutiBattleMsg& city);
    void showSlot(size_t index);

    CCNode* m_battles;
    CCSprite* m_marker;
    CCLabel *m_kind, *m_date, *m_time;
    CropWarApplyList* m_list;
    // This is a copy, so showBattles can compare the battles shown so far with those that have
    // just arrived.
    std::optional<Packet_S2C_MutiBattleMsg> m_city;  // the chosen city
    size_t m_slot = 0;
};

static const DialogTab<CropWarApplyDialog> NAMELESS{Tab::LegionWar};

// Two battles count as the same if these four values are equal. showBattles uses this to notice
// changes, and choose uses it to find the selected time again.
static auto timeOf(const CropsBattle& battle) {
    return std::tuple(battle.year, battle.season, battle.hour, battle.minute);
}
// Three cities stand in a row. Index 4, for example, is in the second row at x 612, y 365. The
// buttons and the marker both use this function, so they stay aligned.
static CCPoint placeOfBattle(int index) { return {502 + 110 * float(index % 3), 410 - 45 * float(index / 3)}; }

CropWarApplyDialog::CropWarApplyDialog() {
    constexpr ccColor3B Grass{0, 204, 51};
    addPicture(this, "UI/a/a143_2.png", {.size = {778, 106}, .at = {{402, 383}}, .placeholder = ""});
    m_battles = add(this, make<CCNode>(), {}, 10);
    auto* panel = make<CropInfoPanel>();
    m_list = add(this, make<CropWarApplyList>(panel), {13, 70});
    add(this, panel, {559, 70});
    CCSprite *upper = addSprite(this, "UI/a/a169.png", {238, 410}),
             *lower = addSprite(this, "UI/a/a169.png", {238, 365});
    m_kind = addLabel(upper, "", {54, 20}, Cream, 18);
    addLabel(upper, game_str("dialog.crop.apply.text1"), {190, 20}, Cream, 18);
    m_date = addLabel(upper, "", {240, 20}, Grass, AlignLeft, 18);
    addLabel(lower, game_str("dialog.crop.apply.text2"), {54, 20}, Cream, 18);
    CCMenuItem* time = addTextBtn(add(lower, make<MyMenuNotPass>()), {0, "c203", "", {236, 19}}, [this] {
        // Goes round through the times of the city: with three battles, index 2 is followed by 0.
        // With a single battle there is nothing to switch to.
        if (m_city && m_city->battles.size() > 1) showSlot((m_slot + 1) % m_city->battles.size());
    });
    m_time = addLabel(time, "", middle(time), Grass, 18);

    // This must come before OnClick, which moves the marker that showBattles creates.
    showBattles();
    OnClick(0);
    await({S_2_C_MUTIL_BATTLE_MSG}, &CropWarApplyDialog::showBattles, EachTime);
    send(Packet_C2S_GetCropsName());
}
void CropWarApplyDialog::showBattles() {
    // This also removes the old marker, so a new one has to be created before anything uses
    // m_marker.
    m_battles->removeAllChildren();
    m_marker = addSpriteFrame(m_battles, "c48_1.png", {}, Middle, 1);
    m_marker->setVisible(false);
    auto* menu = add(m_battles, make<MyMenuNotPass>());
    int index = 0;
    for (const Packet_S2C_MutiBattleMsg& city : pageOf(G::mutiBattleMsgs, 1, 6)) {
        const CCPoint at = placeOfBattle(index);
        addTextBtn(menu, {index++, "c47", "", at});
        add(m_battles, make<CCLabel>(CCDataTools::getWorldName(int(city.worldId)), 20.f), at, 2)->setColor(Straw);
        if (!m_city || city.worldId != m_city->worldId) continue;
        m_marker->setPosition(at);
        m_marker->setVisible(true);
        // If the times are unchanged, the list of members is left alone. Calling choose here each
        // time would load it again for every message.
        if (!std::ranges::equal(city.battles, m_city->battles, {}, timeOf, timeOf)) choose(city);
    }
}
void CropWarApplyDialog::OnClick(int index) {
    // The cast turns a negative index into a huge number, so this one test rejects both ends.
    if (size_t(index) >= G::mutiBattleMsgs.size()) return;
    const Packet_S2C_MutiBattleMsg& city = G::mutiBattleMsgs[size_t(index)];
    // A city without battles can't be selected, because choose reads its last battle. A click on
    // the city that is already selected changes nothing.
    if (city.battles.empty() || (m_city && city.worldId == m_city->worldId)) return;
    m_marker->setPosition(placeOfBattle(index));
    m_marker->setVisible(true);
    choose(city);
}
void CropWarApplyDialog::choose(const Packet_S2C_MutiBattleMsg& city) {
    size_t slot = 0;
    // If the server has changed the battles of the selected city, keep the selected time. If no battle has this time
    // any more, select the first battle.
    if (m_city && city.worldId == m_city->worldId) {
        // For example, if 20:00 was selected at index 1 and the new battles are 20:00 and 21:00 on
        // the same date, the selection moves to index 0.
        const auto same = std::ranges::find(city.battles, timeOf(m_city->battles[m_slot]), timeOf);
        if (same != city.battles.end()) slot = size_t(same - city.battles.begin());
    }
    // Replace the old city only now, because the search above needs its battles and m_slot.
    m_city = city;
    // The date comes from the last battle, whichever time is selected.
    const CropsBattle& last = city.battles.back();
    m_date->setString(to_str(last.year) + game_str(numberedKey("playerinfo.year.season%d", last.season)));
    const std::string kind = CCDataTools::getCropType(int(city.worldId));
    if (kind == "1" || kind == "2")
        m_kind->setString(game_str(kind == "1" ? "dialog.crop.apply.text3" : "dialog.crop.apply.text4"));
    showSlot(slot);
}
// The index must be valid for m_city. The time button ensures this with the remainder, and choose
// passes either 0 or a position that it has found.
void CropWarApplyDialog::showSlot(size_t index) {
    const CropsBattle& battle = m_city->battles[m_slot = index];
    m_time->setString(numberedKey("%02d:", battle.hour) + numberedKey("%02d", battle.minute));
    m_list->updateWarApplyList({G::charInfo.legionId, m_city->worldId, battle.hour, battle.minute});
}

// The list of members who have signed up

static int32_t signUpCoolDown() {
    return int32_t(G::charTimeInfo[Packet_S2C_CharTimeInfo::LegionWarApplication].left());
}

CropWarApplyList::CropWarApplyList(CropInfoPanel* panel) : m_panel(panel) {
    constexpr ccColor3B Olive{191, 195, 119};
    CCSprite* back = addSprite(this, "UI/a/a145.png", {}, BottomLeft);
    m_title = addLabel(this, "", {middle(back).x, back->getContentSize().height - 12}, Straw, 14);
    m_pageLabel = addLabel(this, "", {285, -30}, {172, 177, 142}, 13);
    m_countdown = addLabel(this, "", {720, -30}, {51, 255, 255}, AlignLeft, 18);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    m_names = add(this, make<MyMenuNotPass>(), {}, 1);
    m_marker = addSpriteFrame(this, "c59_2.png", {}, Middle, 2);
    m_marker->setVisible(false);
    m_nameLabels = add(this, make<CCNode>(), {}, 3);
    // The arrows don't check the range, because showPage ignores pages that don't exist. No member
    // is passed on, so the first one on the new page gets selected.
    Legion::addArrows(this, menu, {215, -30}, {350, -30}, [this](int step) { showPage(m_page + step); });
    m_signUp = addTextBtn(menu, {103, "c47", "dialog.crop.apply.text6", {485, -30}, Olive},
                          {this, &CropWarApplyList::signUpOrWithdraw});
    if (Legion::isOfficer()) {
        addTextBtn(menu, {102, "c47", "dialog.crop.apply.text5", {75, -30}, Olive},
                   {this, &CropWarApplyList::removeChosen});
        addTextBtn(menu, {104, "c47", "dialog.crop.apply.text7", {665, -30}, Olive}, [] {
            if (!G::mutiBattleMsgs.empty()) addToScene(make<CropApplyLimitDialog>(), 100);
        });
    }

    await(
        {S_2_C_ADD_MEMBER_MUTI_BATTLE},
        [this] {
            const auto& added = G::g_addMemberMutilBattle;
            // A list that has just been loaded may already contain this member. Without this test
            // he would appear twice.
            if (!std::ranges::count(m_members, added.id, &PlayerInfo_T::id))
                m_members.push_back({added.id, added.post, added.name, 0});
            membersChanged();
        },
        EachTime);
    await(
        {S_2_C_DEL_MEMBER_MUTI_BATTLE},
        [this] {
            // If the selected member is the one removed, showPage finds him no longer and sets
            // m_chosen to Nobody.
            std::erase_if(m_members,
                          [](const PlayerInfo_T& one) { return one.id == G::g_delMemberMutiBattle.memberId; });
            membersChanged();
        },
        EachTime);
    schedule(&CropWarApplyList::showCoolDown, 0.1f);
}
void CropWarApplyList::updateWarApplyList(const CropsWarSlot& slot) {
    // Clear the list first. Otherwise the officer could try to remove members of the previous battle.
    if (std::exchange(m_slot, slot) != slot) {
        m_members.clear();
        // This also resets m_chosen to 0, so the first member gets selected once the new list has
        // been loaded.
        showPage(1);
    }
    request(
        Packet_C2S_LoadAllMemberInfoFromMutilBattle{slot}, {S_2_C_LOAD_MEMBER_INFO_FROM_MUTI_BATTLE},
        [this, slot] {
            // The player may have selected another battle since the request. A late reply must not
            // fill the list of that battle.
            if (slot != m_slot) return;
            m_members = G::g_loadMemberInfoFromMuilBattle.members;
            membersChanged();
        },
        Quietly);
    // The list decides whether the button signs the player up or withdraws him. Disable the button while the list is
    // being loaded.
    disableUntilAnswered(m_signUp, S_2_C_LOAD_MEMBER_INFO_FROM_MUTI_BATTLE);
}
// Stays on the current page if it still exists. If the list shrinks from 24 members to 23, the
// pages drop from 3 to 2, and page 3 becomes page 2.
void CropWarApplyList::membersChanged() { showPage(std::min(m_page, int(m_members.size()) / PerPage + 1), m_chosen); }
void CropWarApplyList::showPage(int page, uint64_t chosen) {
    // The added 1 gives an empty list a page to show. With 25 members there are 3 pages.
    const int pages = int(m_members.size()) / PerPage + 1;
    if (!m_slot || page < 1 || page > pages) return;
    m_page = page;
    m_pageLabel->setString(outOf(page, pages));
    m_title->setString(CCDataTools::getWorldName(int(m_slot->worldId)) + "(" + outOf(int(m_members.size()), 50) + ")");
    // signUpOrWithdraw makes the same test, so the button does what its label says.
    getTextBtnLabel(m_signUp)->setString(
        game_str(isSignedUp() ? "dialog.crop.apply.text14" : "dialog.crop.apply.text6"));
    m_names->removeAllChildren();
    m_nameLabels->removeAllChildren();
    m_marker->setVisible(false);
    const int first = (page - 1) * PerPage;
    int place = 0;
    for (const PlayerInfo_T& one : pageOf(m_members, page, PerPage)) {
        const CCPoint at{110 + 175 * float(place % 3), 200 - 55 * float(place / 3)};
        // The tag is the index in m_members and not the place on the page: the fourth name on page
        // 2 has tag 15. OnClick relies on this.
        addTextBtn(m_names, {first + place, "c59", "", at});
        addLabel(m_nameLabels, one.name.str(), at, Legion::postColor(one.post), 18);
        // OnClick looks up the button by its tag, so the button must have been added before this.
        if (chosen ? one.id == chosen : place == 0) OnClick(first + place);
        ++place;
    }
    // The marker was hidden above and only OnClick shows it, so a hidden marker means that no
    // member was selected. An empty list keeps 0, so the next member to sign up gets selected.
    // Nobody lasts until the officer clicks a name, turns the page or changes the battle. The
    // comma puts both actions under the condition.
    if (!m_marker->isVisible()) m_chosen = chosen ? Nobody : 0, m_panel->clear();
}
// The index must belong to the visible page, because only its buttons exist.
void CropWarApplyList::OnClick(int index) {
    m_marker->setPosition(m_names->getChildByTag(index)->getPosition());
    m_marker->setVisible(true);
    const uint64_t id = m_members[size_t(index)].id;
    // A redraw calls this again for the same member. The panel already belongs to him, so no
    // second request is needed.
    if (std::exchange(m_chosen, id) == id) return;
    request(
        Packet_C2S_LoadSingleMemberFromMutilBattle{id, *m_slot}, {S_2_C_LOAD_SINGLE_MEMBER_FROM_MUTI_BATTLE},
        [this, id] {
            // If the selection has changed meanwhile, this reply is about another member and is
            // ignored.
            if (id == m_chosen) m_panel->updateMemberInfo(G::g_cropsMemberInfo);
        },
        Quietly);
}
bool CropWarApplyList::isSignedUp() const {
    return std::ranges::any_of(m_members, [](const PlayerInfo_T& one) { return isPlayer(one.name); });
}
// Withdrawing sends the request at once, while signing up first asks the server and sends the
// request when the answer arrives. The cool-down blocks both.
void CropWarApplyList::signUpOrWithdraw() {
    using Request = Packet_C2S_RequestJoinOrQuitMutilBattle;
    if (!m_slot || G::mutiBattleMsgs.empty()) return;
    if (signUpCoolDown() > 0) return toast(game_str("dialog.crop.apply.text35"));
    if (isSignedUp()) return sendAction(Request::Quit, *m_slot);
    request(
        Packet_C2S_HasJoinedMutiBattle{*m_slot}, {S_2_C_HAS_APPLYED_MUTI_BATTLE},
        [this, slot = *m_slot] { sendAction(Request::Join, slot); }, Quietly);
    disableUntilAnswered(m_signUp, S_2_C_HAS_APPLYED_MUTI_BATTLE);
}
void CropWarApplyList::sendAction(uint8_t action, const CropsWarSlot& slot) {
    request(
        Packet_C2S_RequestJoinOrQuitMutilBattle{action, slot}, {S_2_C_HANDLE_JOIN_OR_QUIT_RES},
        [this, slot] {
            // The server also reports the member who has joined or left, and the game adds him to the visible list or
            // removes him from it. If the player has selected another battle meanwhile, this changes the wrong list. So
            // load the visible list again.
            if (slot != m_slot) updateWarApplyList(*m_slot);
            const auto [kind, result] = G::g_handleJoinOrQuitRes;
            // The two kinds of action have separate ranges of texts. Result 2 gives text17 for
            // kind 1 and text27 otherwise.
            toast(game_str(numberedKey("dialog.crop.apply.text%d", (kind == 1 ? 15 : 25) + result)));
        },
        Quietly);
    disableUntilAnswered(m_signUp, S_2_C_HANDLE_JOIN_OR_QUIT_RES);
}
void CropWarApplyList::removeChosen() {
    const auto chosen = std::ranges::find(m_members, m_chosen, &PlayerInfo_T::id);
    // The values 0 and Nobody stand for no selection, so the search normally ends without a match.
    // The officer can't remove himself here; he withdraws with the other button.
    if (chosen == m_members.end() || G::mutiBattleMsgs.empty() || isPlayer(chosen->name)) return;
    // The member isn't taken off the list here. The handler in the constructor waits for the same
    // message and does that.
    request(Packet_C2S_RemoveMemberFromMutilBattle{m_chosen, *m_slot}, {S_2_C_DEL_MEMBER_MUTI_BATTLE});
}
void CropWarApplyList::showCoolDown(float) {
    const int32_t left = signUpCoolDown();
    // The flag still holds the state of the previous call, so the message appears once when a
    // cool-down starts and not ten times a second.
    if (left > 0 && !m_isCoolingDown) toast(game_str("dialog.crop.apply.text36"), Yellow);
    m_isCoolingDown = left > 0;
    m_countdown->setString(left > 0 ? CCDataUitls::getTimeMiniteStr(left) : "");
}
