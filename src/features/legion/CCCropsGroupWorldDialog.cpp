// Lists the legions of the server. The player can apply to one, found one, or leave his own.
#include <set>
#include <utility>

#include "config/CCDataTools.h"
#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"
#include "features/legion/Legion.h"
#include "features/legion/LegionTexts.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/isPlayer.h"
#include "state/legion.h"
#include "ui/CCProgress.h"
#include "ui/Countdown.h"
#include "ui/TextFieldTTFDefaultTest.h"

using namespace Protocol;

// Lists the legions as badges, with a panel for the selected one, a search, and buttons that
// depend on the player's membership. The names and ids come first; loadRecords then fetches
// missing records in portions and ends in refresh, which updates the buttons and the list.
// CropsGroupList remembers the selection and passes it to CropsGroupInfo, and join reads it from
// the list. A search replaces the ids that listed returns and has its own page number, so the rest
// of the page works the same way with or without it. Messages about membership redraw the page or
// open it anew.
class CropsGroupInfo : public CCNode, public Widgets {
public:
    CropsGroupInfo();
    void updateInfo(uint32_t legionId);  // shows no values if the legion's record is missing

private:
    LegionBadge* m_badge;
    CCNode* m_values;
    CCLabel *m_name, *m_leader, *m_country, *m_declaration;
    CCLabelBMFont *m_level, *m_members, *m_rank;
};

// The selection has three states: empty before a choice, so the first legion gets selected; an id;
// or 0 if the chosen legion is gone, so that nothing is selected.
class CropsGroupList : public CCNode, public Widgets {
public:
    explicit CropsGroupList(CropsGroupInfo* panel);
    void updateInfos(std::span<const uint32_t> legionIds);  // leaves out legions without a record
    void forgetChoice() { m_selected.reset(); }             // the next update chooses the first legion
    // Gives 0 for both states without a selection, so the caller must check that a record exists.
    uint32_t selected() const { return m_selected.value_or(0); }

private:
    void OnClick(int legionId) override;

    CropsGroupInfo* m_panel;
    CCMenu* m_menu;
    // A child of the list, not of the menu, so it survives when the menu is emptied.
    CCSprite* m_marker;
    std::optional<uint32_t> m_selected;  // 0 after the chosen legion has left the page
};

class CCCropsGroupWorldDialog : public LegionPage {
public:
    CCCropsGroupWorldDialog();

private:
    static constexpr int PerPage = 12;

    std::vector<uint32_t> listed() const;  // the legions that the search has found, or all legions
    // Returns a reference, so an assignment goes to whichever number is in use. The one for the
    // full list is global and keeps its value while the page is closed.
    int& page() { return m_found ? m_searchPage : G::cropsWorldPage; }
    void loadRecords(Waiting how);
    void refresh();
    void updatePageInfos();
    void showCountdowns(float = 0);
    void turn(int step);
    void search();
    void cancelSearch();

    void join();
    void withdraw();
    void leave();
    void membershipEnded() override;
    void create(std::string name, std::string declaration);
    void created();
    void accepted();
    void editDeclaration();
    void declare(std::string text);

    // The membership when the page was opened. It doesn't change later, so accepted can tell the
    // player's own admission from somebody else's.
    const bool m_wasMember = isInLegion();
    CropsGroupList* m_list;
    std::array<CCMenuItem*, 2> m_arrows;
    CCMenuItem *m_join, *m_withdraw, *m_cancelDisband, *m_leave, *m_create, *m_edit, *m_cancelSearch;
    CCLabelBMFont *m_pageLabel, *m_rejoinLabel;
    CCLabel* m_disbandLabel;
    TextFieldTTFDefaultTest* m_field;
    // Without a value there is no search. An empty vector is a search that has found nothing.
    std::optional<std::vector<uint32_t>> m_found;
    int m_searchPage = 1;
    // The legion's declaration as the player has changed it. If the legion's record was requested before the change, it
    // still contains the old declaration.
    std::optional<std::string> m_declared;
    // The server has already answered requests for these legions. Don't repeat them, even if a record is missing.
    std::set<uint32_t> m_answered;
};

static const DialogTab<CCCropsGroupWorldDialog> NAMELESS{Tab::Legions};

CCCropsGroupWorldDialog::CCCropsGroupWorldDialog() {
    using Self = CCCropsGroupWorldDialog;
    auto* panel = add(this, make<CropsGroupInfo>(), {13, 334});
    m_list = add(this, make<CropsGroupList>(panel), {13, 67});
    m_disbandLabel = addLabel(this, "", {600, 455}, {255, 51, 0}, 18);
    m_rejoinLabel = addNumber(this, {285, 39});
    m_rejoinLabel->setColor({51, 204, 255});
    m_pageLabel = addNumber(this, {430, 39});
    addSprite(this, "UI/a/a122.png", {10, 39}, LeftMiddle)->setScaleX(0.6f);
    m_field = addTextField(
        this, {.at = {10, 30}, .touchArea = {10, 20, 100, 35}, .anchor = BottomLeft, .size = 18, .most = 9});
    m_field->getField()->setColor({217, 217, 179});

    auto* menu = add(this, make<MyMenu>());
    // The buttons start hidden because several share a place: two at x = 560 and three at x = 690.
    // updatePageInfos shows one at each place.
    const auto addHidden = [&](const Frames& frames, const char* key, float x, Callback<CCObject*> pressed) {
        CCMenuItem* button = addTextBtn(menu, {0, frames, key, {x, 39}}, std::move(pressed));
        button->setVisible(false);
        return button;
    };
    CCMenuItem* searchButton =
        addTextBtn(menu, {0, Legion::PlainButton, "dialog.cg.search", {130, 39}}, {this, &Self::search});
    m_cancelSearch = addHidden(Legion::PlainButton, "dialog.cg.cancelSearch", 205, {this, &Self::cancelSearch});
    for (CCMenuItem* narrow : {searchButton, m_cancelSearch}) {
        narrow->setScaleX(0.7f);
        // Cancels the scale of the button, since 0.7 * (1 / 0.7) = 1, so the text isn't squeezed.
        getTextBtnLabel(narrow)->setScaleX(1 / 0.7f);
    }
    m_join = addHidden(Legion::PlainButton, "dialog.cg.join", 560, {this, &Self::join});
    m_withdraw = addHidden(Legion::PlainButton, "dialog.cg.text2", 560, {this, &Self::withdraw});
    m_cancelDisband = addHidden(Legion::PlainButton, "dialog.cg.text28", 690, [] {
        send(Packet_C2S_CancelDisbadnCrops());
        // Closed again when the message about the disbanding arrives.
        CCProgress::openProgress();
    });
    m_leave = addHidden(Legion::StrongButton, "dialog.cg.exit", 690, {this, &Self::leave});
    m_create = addHidden(Legion::StrongButton, "dialog.cg.text1", 690, [this] {
        openBox(make<CreateCropsDialog>(Callback<std::string, std::string>(this, &Self::create)));
    });
    m_edit = addHidden(Legion::StrongButton, "dialog.cg.text24", 300, {this, &Self::editDeclaration});
    // Unlike the other buttons, this one isn't touched by updatePageInfos. membershipEnded hides
    // it.
    m_edit->setVisible(Legion::isOfficer() && !G::s_isSpecialVersion);
    m_arrows = Legion::addArrows(this, menu, {380, 39}, {480, 39}, {this, &Self::turn});
    // Stay disabled until refresh has the first page to show.
    for (CCMenuItem* arrow : m_arrows) arrow->setEnabled(false);

    await(
        {S_2_C_UPDATE_DISBAND_INFO},
        [this] {
            CCProgress::closeProgress();
            updatePageInfos();
        },
        EachTime);
    // Update the buttons when the player's membership changes.
    await({S_2_C_LOAD_CROPS_PERSON_INFO}, &Self::updatePageInfos, EachTime);
    await({S_2_C_CONFIRM_APPLY}, &Self::accepted, EachTime);
    await({S_2_C_CREATE_CROPS}, &Self::created, EachTime);
    await(
        {S_2_C_DISBAND_CROPS},
        [this] {
            // The search result is a copy of the ids, so disbanded legions have to be taken out by
            // hand. The full list is read afresh each time.
            if (m_found) std::erase_if(*m_found, [](uint32_t id) { return !G::cropsIdNamesMap.contains(id); });
            loadRecords(Quietly);
        },
        EachTime);
    if (!G::isLoadCrops) send(Packet_C2S_LoadCrops());
    // listed reads the names' table, so no record can be requested before that table is there.
    when([] { return G::isLoadCrops; },
         [this] {
             loadRecords(WithIndicator);
             // Reload the record of the player's own legion, because its members may have changed.
             if (m_wasMember)
                 request(
                     Packet_C2S_LoadCropsInfoPerPage{{G::charInfo.legionId}}, {S_2_C_LOAD_CROPS_INFO_PER_PAGE_END},
                     [this] { loadRecords(Quietly); }, Quietly);
         });
    // Runs twice a second, so the seconds shown stay current and the join button comes alive soon
    // after the waiting time ends.
    schedule(&Self::showCountdowns, 0.5f);
}

// The list of legions, with its search, buttons and countdowns

std::vector<uint32_t> CCCropsGroupWorldDialog::listed() const {
    // Returns a copy, so a caller can keep it while the search or the global list changes.
    if (m_found) return *m_found;
    std::vector<uint32_t> all;
    for (const CropsIdName* legion : G::cropsIdNamesVector) all.push_back(legion->id);
    return all;
}
// Loads the missing records of the current page. If the player has no legion, loads those of the other pages, too.
void CCCropsGroupWorldDialog::loadRecords(Waiting how) {
    const std::vector<uint32_t> all = listed();
    // A search or a disbanding can shorten the list, so the page number is limited again on each
    // call.
    page() = std::clamp(page(), 1, pageCount(all.size(), PerPage));
    // Asks for at most 12 records at a time, and the callback calls this method again until none
    // is missing. With 30 unknown legions and a player without one, the requests contain 12, 12
    // and 6 ids.
    Packet_C2S_LoadCropsInfoPerPage missing;
    // The visible page isn't put first: without a legion, the ids are taken from the start of the
    // list.
    for (const uint32_t id : isInLegion() ? pageOf(all, page(), PerPage) : std::span(all))
        if (missing.legionIds.size() < PerPage && !Legion::record(id) && !m_answered.contains(id))
            missing.legionIds.push_back(id);
    // If a request is under way, its callback loads the remaining records.
    const bool isUnderWay = how == Quietly && isAsking(S_2_C_LOAD_CROPS_INFO_PER_PAGE_END);
    // Even while a request is under way, the records that are already there are shown.
    if (missing.legionIds.empty() || isUnderWay) return refresh();
    request(
        missing, {S_2_C_LOAD_CROPS_INFO_PER_PAGE_END},
        [this, how, asked = missing.legionIds] {
            // Must happen before the next call. A legion for which no record came would otherwise
            // be requested again without end.
            m_answered.insert(asked.begin(), asked.end());
            loadRecords(how);
        },
        how);
}
void CCCropsGroupWorldDialog::refresh() {
    // Done on each refresh, since a record that was requested earlier may have arrived in the
    // meantime.
    if (CropsInfo* own = Legion::ownRecord(); own && m_declared) own->declaration = *m_declared;
    for (CCMenuItem* arrow : m_arrows) arrow->setEnabled(true);
    updatePageInfos();
    // The temporary list lives until the end of this statement. updateInfos may use the span
    // during the call but must not keep it.
    m_list->updateInfos(pageOf(listed(), page(), PerPage));
}
void CCCropsGroupWorldDialog::updatePageInfos() {
    using Person = Packet_S2C_LoadCropsPersonInfo;
    const int state = G::charInfo.legionState;
    // In a higher state the buttons stay as they are.
    if (state <= Person::Member) {
        const bool isDisbanding = G::updateDisbandInfo.countdown.left() > 0;
        m_join->setVisible(state != Person::Applying);
        m_withdraw->setVisible(state == Person::Applying);
        m_cancelDisband->setVisible(state == Person::Member && isDisbanding);
        m_leave->setVisible(state == Person::Member && !isDisbanding);
        m_create->setVisible(state != Person::Member);
        // A player who has applied somewhere sees the button but can't use it until he withdraws.
        m_create->setEnabled(state == Person::None);
    }
    // Also decides whether the join button is enabled, which depends on the state as well as on
    // the waiting time.
    showCountdowns();
    m_pageLabel->setString(outOf(page(), pageCount(listed().size(), PerPage)));
}
// The timer passes the elapsed time, which isn't needed; the default lets updatePageInfos call
// this directly.
void CCCropsGroupWorldDialog::showCountdowns(float) {
    const auto rejoin = int32_t(G::charTimeInfo[Packet_S2C_CharTimeInfo::LegionRejoin].left());
    m_rejoinLabel->setString(countdownText(rejoin));
    // Both conditions count: a member still sees this button, but disabled.
    m_join->setEnabled(rejoin <= 0 && G::charInfo.legionState == Packet_S2C_LoadCropsPersonInfo::None);
    const auto disband = int32_t(G::updateDisbandInfo.countdown.left());
    // Clears the text once the time has run out.
    m_disbandLabel->setString(disband > 0 ? game_str("dialog.cg.text27") + CCDataUitls::getTimeHourStr(disband) : "");
}
void CCCropsGroupWorldDialog::turn(int step) {
    // Without this, the old choice would be missing on the new page, and nothing would be selected
    // there.
    m_list->forgetChoice();
    // A step of 0 is allowed and just loads the current page, as cancelSearch does.
    page() = std::clamp(page() + step, 1, pageCount(listed().size(), PerPage));
    loadRecords(WithIndicator);
}
void CCCropsGroupWorldDialog::search() {
    const std::string& sought = m_field->getText();
    // An empty field leaves the list, or an earlier search, as it is.
    if (sought.empty()) return;
    m_cancelSearch->setVisible(true);
    // Starts from an empty result, so a second search goes through all legions, not just those
    // found before.
    m_found.emplace();
    // Finds the text anywhere in the name, with upper and lower case kept apart: "on" finds "Lion"
    // but not "ONE".
    for (const CropsIdName* legion : G::cropsIdNamesVector)
        if (legion->name.str().find(sought) != std::string::npos) m_found->push_back(legion->id);
    if (m_found->empty()) tell(game_str("dialog.cg.text30"), WrappedInBox, 55);
    m_searchPage = 1;
    m_list->forgetChoice();
    loadRecords(WithIndicator);
}
void CCCropsGroupWorldDialog::cancelSearch() {
    m_cancelSearch->setVisible(false);
    m_field->setText("");
    // Must come before turn, which then works with the full list again and returns to the page
    // from before the search.
    m_found.reset();
    turn(0);
}

// Actions of the player, and messages from the server

void CCCropsGroupWorldDialog::join() {
    // With nothing selected the id is 0 and no record is found, so no application is sent.
    const CropsInfo* legion = Legion::record(m_list->selected());
    if (!legion) return;
    // The player can apply only to a legion of his own country.
    if (legion->country != G::charInfo.country) return say("dialog.cg.error1");
    request(
        Packet_C2S_ApplyJoinCrops{legion->id}, {S_2_C_LOAD_CROPS_PERSON_INFO},
        [this] {
            // The reply reports the player's state, whatever it is, so success is announced only
            // if he is now an applicant.
            if (G::charInfo.legionState == Packet_S2C_LoadCropsPersonInfo::Applying) say("dialog.cg.text22");
            updatePageInfos();
        },
        Quietly);
}
void CCCropsGroupWorldDialog::withdraw() {
    request(
        Packet_C2S_ApplyExitCrops(), {S_2_C_APPLY_EXIT_CROPS},
        [this] {
            // As in join, the new state decides whether the success is announced.
            if (G::charInfo.legionState == Packet_S2C_LoadCropsPersonInfo::None) say("dialog.cg.text23");
            updatePageInfos();
        },
        Quietly);
}
void CCCropsGroupWorldDialog::leave() {
    const CropsInfo* own = Legion::ownRecord();
    const bool leads = own && isPlayer(own->leader);
    // A leader can leave only when he is the last member and the legion is at level 29 or below.
    // At level 30 he gets a message instead. Other members skip both checks.
    if (leads && own->members > 1) return say("dialog.cg.error2");
    if (leads && own->level > 29) return say("dialog.cg.text29");
    ask(
        game_str(leads ? "dialog.cg.text12" : "dialog.cg.text11"),
        [] {
            send(Packet_C2S_ExitCrops());
            // Closed by membershipEnded.
            CCProgress::openProgress();
        },
        60);
}
void CCCropsGroupWorldDialog::membershipEnded() {
    CCProgress::closeProgress();
    // The button belongs to officers, so it goes when the player has no legion any more.
    if (!isInLegion()) m_edit->setVisible(false);
    LegionPage::membershipEnded();
}

void CCCropsGroupWorldDialog::create(std::string name, std::string declaration) {
    // The cheapest check comes first; each failed check shows its own message and sends nothing.
    if (G::charInfo.silver < CreateCropsDialog::Cost) return say("dialog.cg.text19");
    if (name.starts_with(' ')) name.erase(0, 1);  // the text field starts with a blank
    for (const CropsIdName* legion : G::cropsIdNamesVector)
        if (legion->name.str() == name) return say("dialog.cg.text21");
    name = CCDataTools::trim(name);
    declaration = CCDataTools::trim(declaration);
    // Tested after trimming, so a name made of blanks counts as empty.
    if (name.empty()) return say("dialog.cg.error3");
    if (declaration.empty()) return say("dialog.cg.error5");
    request(Packet_C2S_CreateCrops{Legion::fitted(name, 30), Legion::fitted(declaration, 108)}, {S_2_C_CREATE_CROPS});
}
// If the player has founded a legion, reopens this page with more tabs. His legion now comes first, so the list starts
// at page 1.
void CCCropsGroupWorldDialog::created() {
    // The message also arrives when somebody else founds a legion. The list then just gets longer.
    if (!G::isCreateCrops) return loadRecords(Quietly);
    // Sets the buttons for a member now, because the page isn't reopened until the message box
    // calls back.
    updatePageInfos();
    G::cropsWorldPage = 1;
    tell(game_str("dialog.cg.text20"), WrappedInBox, 60, {this, &CCCropsGroupWorldDialog::reopenWorld});
}
// If the player was accepted into a legion, reopens this page with more tabs. If he was already a member, the message
// is about somebody else who was accepted.
void CCCropsGroupWorldDialog::accepted() { m_wasMember ? loadRecords(Quietly) : reopenWorld(); }
void CCCropsGroupWorldDialog::editDeclaration() {
    // The box starts with the current declaration, so it needs the record.
    if (const CropsInfo* own = Legion::ownRecord())
        openBox(make<ModifyMsgDialog>("dialog.cg.text25", own->declaration.str(),
                                      Callback<std::string>(this, &CCCropsGroupWorldDialog::declare)));
}
void CCCropsGroupWorldDialog::declare(std::string text) {
    // Must be set before refresh, which copies it into the legion's record and then redraws the
    // panel from there.
    m_declared = Legion::fitted(text, 108);
    send(Packet_C2S_DeclareMessage{*m_declared});
    refresh();
}

// The list of badges, and the panel for the selected legion

CropsGroupList::CropsGroupList(CropsGroupInfo* panel) : m_panel(panel) {
    Legion::addTitled(this, this, "UI/a/a172.png", "dialog.cg.list");
    m_menu = add(this, make<MyMenu>());
    m_marker = addSpriteFrame(this, "d473.png", {});
    // Visible only while a legion is selected; updateInfos relies on that at its end.
    m_marker->setVisible(false);
}
void CropsGroupList::updateInfos(std::span<const uint32_t> legionIds) {
    m_menu->removeAllChildren();
    m_marker->setVisible(false);
    // If the chosen legion is disbanded or moves to another page, nothing is selected. Otherwise "Apply" would go to a
    // legion that the player hasn't chosen.
    const std::optional<uint32_t> chosen = m_selected;
    // OnClick sets the id again if the legion is found below. Without an earlier choice the field
    // stays empty, so the first legion can still be chosen once records arrive.
    if (chosen) m_selected = 0;
    int place = 0;
    for (const uint32_t id : legionIds) {
        const CropsInfo* legion = Legion::record(id);
        // Takes no place, so the following badges move up.
        if (!legion) continue;
        const std::string badge = Legion::badgeOf(legion->level);
        // Six badges to a row: place 7 is in column 1 and row 1, so it goes to x = 203, y = 70.
        const CCPoint at{82 + 121 * float(place % 6), 186 - 116 * float(place / 6)};
        CCMenuItem* row = addTextBtn(m_menu, {int(id), {badge.c_str(), badge.c_str()}, "", at});
        addLabel(row, Legion::letterOf(id), middle(row), White, 28);
        // The place is counted first in the condition, so it goes up for every badge, selected or
        // not.
        if ((place++ == 0 && !chosen) || id == chosen) OnClick(int(id));
    }
    // The marker is still hidden if no badge was selected, so the panel must not go on showing the
    // previous legion.
    if (!m_marker->isVisible()) m_panel->updateInfo(0);
}
void CropsGroupList::OnClick(int legionId) {
    m_selected = uint32_t(legionId);
    // The badge must exist, because its position is read without a check. The menu's rows are
    // therefore added before OnClick is called.
    m_marker->setPosition(m_menu->getChildByTag(legionId)->getPosition());
    m_marker->setVisible(true);
    m_panel->updateInfo(*m_selected);
}

CropsGroupInfo::CropsGroupInfo() {
    addSprite(this, "UI/a/a180.png", {}, BottomLeft);
    m_badge = add(this, make<LegionBadge>(), {50, 50});
    // The texts go into the badge's first child, so the badge must have created it by now, and the
    // positions below count from its corner.
    CCNode* frame = m_badge->getChildren().front();
    for (int i = 0; i < 7; ++i) {
        // Six captions in two rows of three, and the seventh alone below them. Caption 4 goes to x
        // = 128 + 220 = 348, y = 66 - 27 = 39.
        const CCPoint at = i < 6 ? CCPoint{128 + 220 * float(i % 3), 66 - 27 * float(i / 3)} : CCPoint{128, 14};
        addLabel(frame, game_str(numberedKey("dialog.cg.info%d", i)), at, Legion::Leek, 14);
    }
    // A node of their own, so updateInfo can hide the values together while the captions stay.
    m_values = add(frame, make<CCNode>());
    m_name = addLabel(m_values, "", {237, 66}, White, 15);
    m_leader = addLabel(m_values, "", {460, 66}, White, 15);
    m_level = addNumber(m_values, {680, 65});
    m_country = addLabel(m_values, "", {237, 38}, White, 15);
    m_members = addNumber(m_values, {460, 38});
    m_rank = addNumber(m_values, {680, 38});
    m_declaration = addLabel(m_values, "", {450, 13.5f}, White, 15);
    m_declaration->setVisible(!G::s_isSpecialVersion);
}
void CropsGroupInfo::updateInfo(uint32_t legionId) {
    // Comes before the check for a record, so the badge is also updated for 0, when nothing is
    // selected.
    m_badge->showLegion(legionId);
    const CropsInfo* legion = Legion::record(legionId);
    m_values->setVisible(legion);
    if (!legion) return;
    m_name->setString(Legion::nameOf(legionId));
    m_leader->setString(legion->leader.str());
    m_level->setString(to_str(legion->level));
    m_country->setString(CCDataTools::getCountryTypeXml(int(legion->country)).text("name"));
    m_members->setString(outOf(legion->members, legion->mostMembers));
    m_rank->setString(to_str(legion->rank));
    m_declaration->setString(legion->declaration.str());
}
