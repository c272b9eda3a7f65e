// The player's own legion: its notice, its members and their posts.
#include "config/lookups/types.h"
#include "config/numberedKey.h"
#include "features/legion/CropInfoPanel.h"
#include "features/legion/LegionTexts.h"
#include "net/messages/character.h"
#include "state/isPlayer.h"
#include "state/legion.h"
#include "ui/disableUntilAnswered.h"

using namespace Protocol;

// The upper part of the page, with the legion's badge, data and notice.
class CropInfos : public CCNode, public Widgets {
public:
    CropInfos();
    // Can be called repeatedly and before the legion's record has arrived; the labels then keep
    // their text.
    void updateInfo();

private:
    void editNotice();
    void post(std::string text);

    LegionBadge* m_badge;
    CCLabel *m_name, *m_leader, *m_notice;
    CCLabelBMFont* m_level;
    CCMenuItem* m_edit;
    // The legion's notice as the player has changed it. If the legion's record was requested before the change, it
    // still contains the old notice.
    std::optional<std::string> m_posted;
};

// Works on two global tables: cropsMemberIds gives the order of the members, and
// cropsMemberInfoMap holds the records loaded so far. loadMembers requests what the current page
// lacks, showMembers draws the rows, and OnClick fills the panel and sets the buttons for the
// chosen member.
class CCCropInfoDialog : public LegionPage {
public:
    CCCropInfoDialog();

private:
    // Three columns and four rows; the lowest row is at y = 210 - 60 * 3 = 30.
    static constexpr int PerPage = 12;

    void loadLegion();
    void loadMembers();
    void turn(int step);
    void showMembers();
    void OnClick(int memberId) override;
    // Gets null unless the chosen member is the player himself.
    void showPromotion(const CropsMemberInfo* own);
    void showRights(const CropsMemberInfo& chosen, bool isOwn);
    void promote();
    void transfer();

    CropInfos* m_header;
    CropInfoPanel* m_panel;
    CCMenu* m_rows;
    CCMenuItem *m_dismiss, *m_promote, *m_transfer;
    std::array<CCMenuItem*, 2> m_arrows;
    CCLabel* m_rankCaption;
    CCLabelBMFont *m_pageLabel, *m_countLabel, *m_rankLabel;
    int32_t m_selected = -1;  // the lower 32 bits of the chosen member's id, -1 for nobody
    bool m_isNewPage = true;  // true until a member of the new page is selected
};

static const DialogTab<CCCropInfoDialog> NAMELESS{Tab::OwnLegion};

// The map's key is the lower half of the id. A full id and a row's tag therefore find the same
// record: 4294967301 and 5 both look up 5. Returns null while the record isn't loaded.
static const CropsMemberInfo* memberOf(uint64_t id) {
    const auto known = G::cropsMemberInfoMap.find(uint32_t(id));
    return known == G::cropsMemberInfoMap.end() ? nullptr : &known->second;
}

CCCropInfoDialog::CCCropInfoDialog() {
    m_header = add(this, make<CropInfos>(), {13, 334});
    CCNode* grid = add(this, make<CCNode>(), {13, 70});
    Legion::addTitled(this, grid, "UI/a/a145.png", "dialog.ci.member");
    m_rows = add(grid, make<MyMenu>());
    m_panel = add(this, make<CropInfoPanel>(), {559, 70});
    auto* menu = add(this, make<MyMenu>());
    // The button stays hidden until a member is selected, so the -1 for nobody isn't sent.
    m_dismiss = addTextBtn(menu, {1, Legion::PlainButton, "dialog.ci.delete", {101, 39}},
                           [this] { request(Packet_C2S_FireMember{uint64_t(m_selected)}, {S_2_C_FIRE_MEMBER}); });
    m_promote =
        addTextBtn(menu, {2, Legion::StrongButton, "dialog.ci.advance", {700, 39}}, {this, &CCCropInfoDialog::promote});
    m_transfer =
        addTextBtn(menu, {3, Legion::StrongButton, "dialog.cg.text13", {550, 39}}, {this, &CCCropInfoDialog::transfer});
    for (CCMenuItem* button : {m_dismiss, m_promote, m_transfer}) show(button, false);
    m_arrows = Legion::addArrows(this, menu, {320, 39}, {440, 39}, {this, &CCCropInfoDialog::turn});
    m_pageLabel = addNumber(this, {380, 39});
    CCLabel* members = addLabel(this, game_str("dialog.ci.member"), {192, 39}, Straw, 17);
    m_countLabel = addNumber(this, {192 + middle(members).x, 39}, LeftMiddle);
    m_rankCaption = addLabel(this, game_str("dialog.ci.devote"), {530, 39}, Straw, 17);
    m_rankCaption->setVisible(false);
    m_rankLabel = addNumber(this, {535 + middle(m_rankCaption).x, 39}, LeftMiddle);

    loadLegion();
    if (!G::isLoadCrops) send(Packet_C2S_LoadCrops());  // loads the legions' names, which each login clears
    // The header may have been drawn before the names were there, so it is drawn again once they
    // are.
    when([] { return G::isLoadCrops; }, [this] { m_header->updateInfo(); }, Quietly);
    // loadMembers skips members whose record is in the map. Without this, records from an earlier
    // visit would be shown again instead of being requested.
    G::cropsMemberInfoMap.clear();
    // Must come before the wait below, which would otherwise be met at once and use the old ids.
    G::isLoadCropsMemberIds = false;  // members may have joined or left while this page was closed
    send(Packet_C2S_LoadAllCropsMemberId());
    when([] { return G::isLoadCropsMemberIds; }, &CCCropInfoDialog::loadMembers, Quietly);
    // A dismissal can leave the current page number too high. loadMembers corrects it before it
    // draws the rows.
    for (const uint32_t change : {S_2_C_CONFIRM_APPLY, S_2_C_DELETE_CROPS_MEMBER, S_2_C_FIRE_MEMBER})
        await({change}, &CCCropInfoDialog::loadMembers, EachTime);
    // Nothing is requested here. showMembers selects the chosen member again, and that
    // recalculates the promotion and the rights.
    await(
        {S_2_C_ADVANCE_POSITION},
        [this] {
            m_header->updateInfo();
            showMembers();
        },
        EachTime);
    // The leader's name is part of the legion's record, and showRights depends on it, so the
    // record is fetched again.
    await({S_2_C_TRANSFER_CROPS_POSITION}, &CCCropInfoDialog::loadLegion, EachTime);
}

// Redraws the members as well as the header, because the member count and the rights of the player
// come from the same record.
void CCCropInfoDialog::loadLegion() {
    request(
        Packet_C2S_LoadCropsInfoPerPage{{G::charInfo.legionId}}, {S_2_C_LOAD_CROPS_INFO_PER_PAGE_END},
        [this] {
            m_header->updateInfo();
            showMembers();
        },
        Quietly);
}
void CCCropInfoDialog::loadMembers() {
    const auto& all = G::cropsMemberIds.memberIds;
    // The page number is global and outlives this dialog, and turn changes it without a check.
    // Both cases are put right here.
    G::cropsMemberPage = std::clamp(G::cropsMemberPage, 1, pageCount(all.size(), PerPage));
    Packet_C2S_LoadCropsMemberInfoPerPage missing;
    // The ids are sent in the same form as those of the buttons: the lower 32 bits, extended with
    // their sign.
    for (const uint64_t id : pageOf(all, G::cropsMemberPage, PerPage))
        if (!memberOf(id)) missing.memberIds.push_back(uint64_t(int32_t(id)));
    // A page seen before is drawn at once from the map, without a request.
    if (missing.memberIds.empty()) return showMembers();
    request(missing, {S_2_C_LOAD_CROPS_MEMBER_INFO_PER_PAGE}, &CCCropInfoDialog::showMembers, Quietly);
    // Keeps the player from turning further while records are on their way.
    for (CCMenuItem* arrow : m_arrows) disableUntilAnswered(arrow, S_2_C_LOAD_CROPS_MEMBER_INFO_PER_PAGE);
}
// May step to page 0 or past the end, as loadMembers limits the number before it is used.
void CCCropInfoDialog::turn(int step) {
    G::cropsMemberPage += step;
    m_isNewPage = true;
    loadMembers();
}
void CCCropInfoDialog::showMembers() {
    for (CCMenuItem* arrow : m_arrows) arrow->setEnabled(true);
    const auto& all = G::cropsMemberIds.memberIds;
    m_pageLabel->setString(outOf(G::cropsMemberPage, pageCount(all.size(), PerPage)));
    if (const CropsInfo* own = Legion::ownRecord()) m_countLabel->setString(outOf(own->members, own->mostMembers));
    m_rows->removeAllChildren();
    // If the chosen member isn't on this page any more, hide the buttons that dismiss a member or make him the leader.
    // Otherwise the player could dismiss somebody whom he doesn't see.
    const auto page = pageOf(all, G::cropsMemberPage, PerPage);
    // OnClick changes both fields inside the loop below, so the loop has to work with the values
    // from before.
    const int32_t chosen = m_selected;
    const bool isNewPage = m_isNewPage;
    if (std::ranges::none_of(page, [=](uint64_t id) { return int32_t(id) == chosen; })) {
        for (CCMenuItem* button : {m_dismiss, m_transfer}) show(button, false);
        m_panel->clear();
    }
    int place = 0;
    for (const uint64_t id : page) {
        const CropsMemberInfo* member = memberOf(id);
        // A member without a record takes no place, so the following rows move up and leave no
        // gap.
        if (!member) continue;
        // Example: place 5 is in column 2 and row 1, so it goes to x = 440, y = 150.
        const CCPoint at{100 + 170 * float(place % 3), 210 - 60 * float(place / 3)};
        CCMenuItem* row = addTextBtn(m_rows, {int32_t(id), {"c203_1.png", "c203_2.png", "c203_2.png"}, "", at});
        addLabel(row, member->name.str(), middle(row), Legion::postColor(member->post), 15);
        const bool isFirst = place++ == 0;
        // The first row is selected on a new page, or if it is the player's own. If the chosen
        // member is further down the same page, his OnClick comes later and wins. This happens
        // when the player tries to turn past the last page.
        if (int32_t(id) == chosen || (isFirst && (isNewPage || id == G::cropsMemberIds.ownId))) OnClick(int32_t(id));
    }
}

void CCCropInfoDialog::OnClick(int memberId) {
    const CropsMemberInfo* member = memberOf(uint64_t(memberId));
    if (!member) return;
    m_selected = memberId;
    m_isNewPage = false;
    // The disabled row marks the selection. The tags are the lower 32 bits of the ids, like
    // memberId.
    for (CCNode* row : m_rows->getChildren()) static_cast<CCMenuItem*>(row)->setEnabled(row->getTag() != memberId);
    m_panel->updateMemberInfo(*member);
    const bool isOwn = uint64_t(memberId) == G::cropsMemberIds.ownId;
    showPromotion(isOwn ? member : nullptr);
    showRights(*member, isOwn);
}
// Posts count downwards: 0 is the highest, and a member of post 3 would rise to post 2. Nobody
// rises from 0, so no row is looked up for -1.
void CCCropInfoDialog::showPromotion(const CropsMemberInfo* own) {
    const bool canRise = own && own->post > 0;
    const CCXMLData next = canRise ? CCDataTools::getPositionTypeXml(own->post - 1) : CCXMLData();
    m_promote->setVisible(own);
    // A smaller rank is better. If the next post has a lowRank of 10, rank 10 is enough and rank
    // 11 isn't.
    m_promote->setEnabled(canRise && own->rank <= uint32_t(next.number("lowRank")));
    m_rankCaption->setVisible(canRise);
    m_rankLabel->setString(next.text("lowRank"));
}
void CCCropInfoDialog::showRights(const CropsMemberInfo& chosen, bool isOwn) {
    const CropsInfo* legion = Legion::ownRecord();
    // Without the legion's record the leader is unknown, and the player isn't treated as the
    // leader.
    const std::string leader = legion ? legion->leader.str() : "", name = chosen.name.str();
    const bool leads = legion && isPlayer(leader);
    // Post 1 is the deputy's. This searches the loaded records of all pages, not just the visible
    // one.
    const auto deputy =
        std::ranges::find_if(G::cropsMemberInfoMap, [](const auto& one) { return one.second.post == 1; });
    const bool hasDeputy = deputy != G::cropsMemberInfoMap.end();
    const bool isProtected = hasDeputy && (name == deputy->second.name.str() || name == leader);
    // The deputy's record may be on a page that isn't loaded yet. In that case, check the player's own post.
    const bool isDeputy =
        hasDeputy ? isPlayer(deputy->second.name) : Legion::isOfficer() && G::loadCropsPersonInfo.post == 1;
    m_dismiss->setVisible(leads || isProtected || isDeputy);
    // The leader can dismiss everybody but himself. The deputy can dismiss neither the leader nor
    // himself. For other players the button is disabled.
    m_dismiss->setEnabled(leads ? !isOwn : isDeputy && !isProtected && name != leader);
    m_transfer->setVisible(leads);
    // The leader can't hand the post to himself.
    m_transfer->setEnabled(leads && !isOwn);
}
void CCCropInfoDialog::promote() {
    // Sends the player's own id, not the selected one; the button is visible only while his own
    // row is selected.
    request(Packet_C2S_AdvancePosition{G::charInfo.legionId, G::cropsMemberIds.ownId}, {S_2_C_ADVANCE_POSITION});
}
void CCCropInfoDialog::transfer() {
    // Stops the -1 for nobody before it is turned into an unsigned id.
    if (m_selected < 1) return;
    request(Packet_C2S_TransferCropsPosition{uint64_t(m_selected)}, {S_2_C_TRANSFER_CROPS_POSITION});
}

CropInfos::CropInfos() {
    addSprite(this, "UI/a/a143.png", {}, BottomLeft);
    m_badge = add(this, make<LegionBadge>(), {50, 50});
    for (int i = 0; i < 3; ++i) {
        CCSprite* strip = addSprite(this, "UI/a/a223.png", {203, 74 - 26 * float(i)});
        addLabel(strip, game_str(numberedKey("dialog.ci.info%d", i)), {38, middle(strip).y}, Legion::Leek, 15);
    }
    m_name = addLabel(this, "", {240, 72}, White, 15);
    m_level = addNumber(this, {240, 47});
    m_leader = addLabel(this, "", {240, 22}, White, 15);
    addLabel(this, game_str("dialog.ci.declaration"), {489, 74}, Legion::Leek, 15);
    m_notice = addMultiLineLabel(this, "", {325, 50}, {330, 60}, White, AlignLeft, 15, TopLeft);
    m_notice->setVisible(!G::s_isSpecialVersion);
    m_edit = addTextBtn(add(this, make<MyMenu>()), {0, "c62", "dialog.ci.updata", {714, 36}},
                        {this, &CropInfos::editNotice});
    // Comes last, because it writes to the labels and the button created above.
    updateInfo();
}
void CropInfos::updateInfo() {
    show(m_edit, Legion::isOfficer() && !G::s_isSpecialVersion);
    CropsInfo* own = Legion::ownRecord();
    if (!own) return;
    // Repeated on each update, because a record that arrives late would bring back the old notice.
    if (m_posted) own->notice = *m_posted;
    m_badge->showLegion(own->id);
    m_name->setString(Legion::nameOf(own->id));
    m_level->setString(to_str(own->level));
    m_leader->setString(own->leader.str());
    m_notice->setString(own->notice.str());
}
void CropInfos::editNotice() {
    // Without a record there is no text to start from, so the box doesn't open.
    if (const CropsInfo* own = Legion::ownRecord())
        addToScene(
            make<ModifyMsgDialog>("dialog.cg.text26", own->notice.str(), Callback<std::string>(this, &CropInfos::post)),
            60);
}
void CropInfos::post(std::string text) {
    // The fitted text is kept as well as sent, so the header shows at once what the server gets.
    m_posted = Legion::fitted(text, 135);
    send(Packet_C2S_UpdateBoardMessage{*m_posted});
    updateInfo();
}
