// Lists the players who have applied to join the player's legion.
#include <utility>

#include "config/CCDataTools.h"
#include "config/lookups/progress.h"
#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"
#include "features/legion/Legion.h"
#include "state/legion.h"
#include "ui/AmountInput.h"

using namespace Protocol;

// Shows the players who have applied to the legion, fifteen to a page, and lets one of them be
// accepted or refused. The ids come first: idsArrived opens page 1, loadPage asks for the records
// of that page, and showApplicants draws them. A click stores the applicant's id, which decide
// sends. New applications and the replies to decisions make the page ask for the ids again. Beside
// this runs the setting for automatic acceptance, a text with two numbers: CropAutoReceiveDialog
// collects them, sendSetting sends them, and showSetting reads the answer.
class CropAutoReceiveDialog : public Dialog {
public:
    // `confirmed` gets the level and the contribution that an applicant needs to be accepted automatically.
    explicit CropAutoReceiveDialog(Callback<int, int> confirmed);

private:
    AmountInput* addLine(CCMenu* menu, const char* key, float y, int32_t least, int32_t most);
    void UpdateExplain();

    // Both must start as null, because UpdateExplain tests for it while the constructor is still
    // building the lines.
    AmountInput *m_level = nullptr, *m_contribution = nullptr;
    CCLabel* m_explanation;
};

class CCCropApplyListDialog : public LegionPage {
public:
    CCCropApplyListDialog();

private:
    // The grid has three columns, so a full page has five rows, the lowest at y = 295 - 60 * 4 =
    // 55.
    static constexpr int PerPage = 15;

    void idsArrived();
    void loadPage(int page);
    void showApplicants();
    void OnClick(int index) override;
    template <class Decision, uint32_t Reply>
    void decide();
    void sendSetting(const std::string& setting);
    void showSetting();
    void switchSetting();
    // Joins the numbers in the form that showSetting splits again: level 30 and contribution 500
    // become "30,500".
    void onAutoReceiveConfirm(int level, int contribution) { sendSetting(to_str(level) + "," + to_str(contribution)); }

    CCMenu* m_rows;
    // Name, level, office, contribution and home of the chosen applicant, in the order in which
    // OnClick fills them.
    std::array<CCLabel*, 5> m_values;
    CCMenuItem *m_accept, *m_refuse, *m_automatic;
    std::array<CCMenuItem*, 2> m_arrows;
    CCLabelBMFont* m_pageLabel;
    int m_page = 1;
    // Empty while nobody is chosen. In that case decide sends nothing.
    std::optional<uint64_t> m_chosen;
    bool m_isAutomatic = false;
};

static const DialogTab<CCCropApplyListDialog> NAMELESS{Tab::LegionApplicants};

CCCropApplyListDialog::CCCropApplyListDialog() {
    using Self = CCCropApplyListDialog;
    CCNode *grid = add(this, make<CCNode>(), {15, 70}), *panel = add(this, make<CCNode>(), {565, 220});
    Legion::addTitled(this, grid, "UI/a/a173.png", "lk.cropapply.lab1", 11);
    m_rows = add(grid, make<MyMenu>());
    const float x = middle(Legion::addTitled(this, panel, "UI/a/a175.png", "lk.cropapply.player", 11)).x;
    for (size_t i = 0; i < m_values.size(); ++i)
        m_values[i] =
            Legion::addStrip(this, panel, numberedKey("lk.cropapply.name%d", int(i)), {x, 160 - 32 * float(i)});
    m_values[0]->setColor(Straw);
    auto* menu = add(this, make<MyMenu>(), {}, 1);
    m_accept = addTextBtn(menu, {0, Legion::PlainButton, "lk.cropapply.ratify", {560, 39}},
                          {this, &Self::decide<Packet_C2S_ConfirmApply, S_2_C_CONFIRM_APPLY>});
    m_refuse = addTextBtn(menu, {0, Legion::StrongButton, "lk.cropapply.refuse", {690, 39}},
                          {this, &Self::decide<Packet_C2S_RefuseApply, S_2_C_REFUSE_APPLY>});
    for (CCMenuItem* button : {m_accept, m_refuse}) {
        button->setVisible(Legion::isOfficer());
        button->setEnabled(leadsLegion());
    }
    m_automatic = addTextBtn(menu, {0, "c47", "lk.cropapply.autoreceive", {70, 39}}, {this, &Self::switchSetting});
    m_automatic->setVisible(false);
    m_arrows = Legion::addArrows(this, menu, {320, 39}, {440, 39}, [this](int step) { loadPage(m_page + step); });
    m_pageLabel = addNumber(this, {380, 39});

    // loadPage sends its packet without a callback, so this lasting wait draws the rows for every
    // page that arrives.
    await({S_2_C_LOAD_CROPS_APPLY_MEMBER_INFO_PER_PAGE}, &Self::showApplicants, EachTime);
    // The list can also change without a click on this page, so these messages have their own
    // lasting waits, apart from the requests in decide.
    for (const uint32_t change : {S_2_C_APPLY_JOIN_CROPS, S_2_C_CONFIRM_APPLY, S_2_C_REFUSE_APPLY})
        await(
            {change}, [] { send(Packet_C2S_LoadAllCropsApplyMemberId()); }, EachTime);
    // Has to stay active after the first answer, because the three waits above send the same
    // packet again and rely on idsArrived for the result.
    request(Packet_C2S_LoadAllCropsApplyMemberId(), {S_2_C_LOAD_ALL_CROPS_APPLY_MEMBER_ID}, &Self::idsArrived,
            EachTime);
    sendSetting("");
}

// Starts again at page 1, so a page number that belonged to the old list isn't applied to the new
// one.
void CCCropApplyListDialog::idsArrived() {
    const size_t count = G::loadAllCropsApplyMemberId.ids.size();
    // With 15 applicants there is nothing to turn to; the arrows work from the 16th on.
    for (CCMenuItem* arrow : m_arrows) arrow->setEnabled(count > PerPage);
    for (CCMenuItem* button : {m_accept, m_refuse}) button->setEnabled(count > 0);
    loadPage(1);
}
// Stores and shows the page number at once, but the old rows stay until the records arrive and
// showApplicants replaces them.
void CCCropApplyListDialog::loadPage(int page) {
    const auto& all = G::loadAllCropsApplyMemberId.ids;
    const int pages = pageCount(all.size(), PerPage);
    // The arrows pass m_page plus a step without checking it. A step past either end stops here
    // and leaves m_page as it was.
    if (page < 1 || page > pages) return;
    m_page = page;
    m_pageLabel->setString(outOf(page, pages));
    const auto ids = pageOf(all, page, PerPage);
    send(Packet_C2S_LoadCropsApplyMemberInfoPerPage{{ids.begin(), ids.end()}});
}
void CCCropApplyListDialog::showApplicants() {
    // Forgets the choice before the rows are rebuilt. It comes back through OnClick if the
    // applicant is found below; otherwise decide has nobody to send.
    const std::optional<uint64_t> chosen = std::exchange(m_chosen, std::nullopt);
    m_rows->removeAllChildren();
    for (CCLabel* value : m_values) value->setString("");
    int place = 0;
    // The answer holds the records of one page, so its first 15 entries are taken whatever m_page
    // is.
    for (const CropsApplyMemberInfo& one : pageOf(G::loadCropsApplyMemberInfoPerPage.applicants, 1, PerPage)) {
        // Example: place 7 is in column 7 % 3 = 1 and row 7 / 3 = 2, so it goes to x = 270, y =
        // 175.
        const CCPoint at{100 + 170 * float(place % 3), 295 - 60 * float(place / 3)};
        // The tag is the applicant's index in the answer, which OnClick uses to find the record.
        CCMenuItem* row = addTextBtn(m_rows, {place++, {"c64_1.png", "c64_2.png", "c64_2.png"}, "", at});
        addLabel(row, one.name.str(), middle(row));
        // Select the same applicant as before if he is still on this page.
        if (one.id == chosen) OnClick(row->getTag());
    }
}
void CCCropApplyListDialog::OnClick(int index) {
    const auto& applicants = G::loadCropsApplyMemberInfoPerPage.applicants;
    // The cast turns a negative index into a huge one, so this single test rejects both kinds of
    // bad index.
    if (size_t(index) >= applicants.size()) return;
    const CropsApplyMemberInfo& one = applicants[size_t(index)];
    m_chosen = one.id;
    // Disables the chosen row and enables the others, so exactly one row is marked.
    for (CCNode* row : m_rows->getChildren()) static_cast<CCMenuItem*>(row)->setEnabled(row->getTag() != index);
    const CCXMLData office = CCDataTools::getPrestigeInfo(int(one.prestige));
    m_values[0]->setString(one.name.str());
    m_values[1]->setString(to_str(one.level));
    // The table may have no row for this prestige; a fixed text then stands in for the office.
    m_values[2]->setString(office ? office.text("name") : game_str("dialog.official.temp1"));
    m_values[3]->setString(to_str(one.contribution));
    m_values[4]->setString(CCDataTools::getWorldName(int(one.worldId)) + to_str(one.area) +
                           game_str("area.feudatory.locate"));
}
// Sends the id of the chosen applicant, not his place in the list: after a reload somebody else may have that place.
template <class Decision, uint32_t Reply>
void CCCropApplyListDialog::decide() {
    // The rows aren't touched here. The constructor's lasting wait for the same reply loads the
    // new list.
    if (m_chosen) request(Decision{*m_chosen}, {Reply});
}

// The button follows the server's answer, not the text that was sent, because showSetting reads
// the stored reply.
void CCCropApplyListDialog::sendSetting(const std::string& setting) {
    request(Packet_C2S_CropsAutoJionSetting{setting}, {S_2_C_CROPS_AUTO_JION_SETTING},
            &CCCropApplyListDialog::showSetting, Quietly);
}
void CCCropApplyListDialog::showSetting() {
    const std::string& setting = G::g_cropsAutoJionSetting.setting;
    const std::vector<std::string> fields = CCDataTools::mySplit(setting, ',');
    // "30,500" gives two fields and means on. "-1,-1" also gives two fields, but its first one
    // means off.
    m_isAutomatic = fields.size() >= 2 && fields[0] != "-1";
    m_automatic->setVisible(fields.size() >= 2 || setting.empty());
    getTextBtnLabel(m_automatic)
        ->setString(game_str(m_isAutomatic ? "lk.cropapply.closeauto" : "lk.cropapply.autoreceive"));
}
void CCCropApplyListDialog::switchSetting() {
    // Switching off needs no input. Switching on sends nothing until the player confirms the
    // numbers in the dialog.
    if (m_isAutomatic) return sendSetting("-1,-1");
    addToScene(make<CropAutoReceiveDialog>(Callback<int, int>(this, &CCCropApplyListDialog::onAutoReceiveConfirm)),
               1000);
}

CropAutoReceiveDialog::CropAutoReceiveDialog(Callback<int, int> confirmed) {
    addSprite(this, "UI/a/a145.png", {400, 240});
    addLabel(this, game_str("lk.cropapply.autoreceive"), {400, 362}, {241, 242, 146}, 13);
    m_explanation = addLabel(this, "", {140, 190}, {194, 199, 161}, AlignLeft);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    m_level = addLine(menu, "lk.cropapply.level", 300, 10, 999);
    m_contribution = addLine(menu, "lk.cropapply.contribute", 240, 0, 999'999'999);
    // The values are read before the dialog closes, because the inputs belong to it.
    addTextBtn(menu, {0, "c48", "seatrade.sure", {288, 145}, Khaki}, [this, confirmed] {
        confirmed(m_level->value(), m_contribution->value());
        menuCloseCallback();
    });
    addTextBtn(menu, {0, "c47", "seatrade.nosure", {518, 145}, Khaki}, {this, &Dialog::menuCloseCallback});
    // Both inputs exist now, so this writes the first explanation, with the least values 10 and 0.
    UpdateExplain();
}
AmountInput* CropAutoReceiveDialog::addLine(CCMenu* menu, const char* key, float y, int32_t least, int32_t most) {
    addLabel(this, game_str(key), {168, y}, Khaki);
    addSprite(this, "UI/a/a318.png", {340, y});
    AmountInput* input = addAmountInput(this, {.least = least, .most = most, .keepsShort = true},
                                        {this, &CropAutoReceiveDialog::UpdateExplain});
    input->addField(this, {.at = {218, y - 15}, .touchArea = {218, y - 15, 250, 35}, .anchor = BottomLeft, .size = 26},
                    Khaki, 2);
    input->addSteps(menu, {514, y}, {592, y});
    // Starts at the lower limit, so the value is within its range before the player types
    // anything.
    input->set(least);
    return input;
}
void CropAutoReceiveDialog::UpdateExplain() {
    // The contribution is assigned last, so if it is set, the level is set too, and one test
    // covers both pointers.
    if (!m_contribution) return;
    m_explanation->setString(game_str("lk.autocropapply.text1") + to_str(m_level->value()) +
                             game_str("lk.autocropapply.text2") + to_str(m_contribution->value()) +
                             game_str("lk.autocropapply.text3"));
}
