// Lists the officers of the country with their feats and salaries, and the player's own line below them.
#include "config/lookups/progress.h"
#include "features/nation/CCPoliticsDialog.h"
#include "net/messages/nation.h"
#include "state/nation_politics.h"

using namespace Protocol;

class CCCountryOfficer : public CCPoliticsDialog {
public:
    CCCountryOfficer();

private:
    static constexpr int PerPage = 6;
    struct Pay {
        std::string feat;  // feats so far, and the feats that the next salary level needs
        std::optional<int> salary;
    };
    struct Row {
        CCLabel *post, *name;
        CCLabelBMFont *rank, *feat;
        CCLabel* salary;
        void show(const OfficerInfo* officer, const Pay& pay) const;
    };

    static Pay payOf(const OfficerInfo& officer);
    Row addOfficerRow(float y);
    void showOwn();
    void showPage(int page);
    void salaryDrawn();

    std::array<Row, PerPage> m_rows;
    Row m_own;
    CCLabel* m_pageLabel;
    CCMenuItem* m_draw;
    int m_page = 1, m_salary = 0;
};

static const Opens<CCCountryOfficer> NAMELESS;
CCPoliticsDialog* makeCountryOfficer() { return make<CCCountryOfficer>(); }

CCCountryOfficer::CCCountryOfficer() : CCPoliticsDialog(Officers) {
    CCSprite* back = addSprite(this, "UI/a/a196.png", {400, 253});
    addMultiLineLabel(back, game_str("politics.getmoneyNotice"), {200, 0}, {485, -39}, White, AlignLeft, 18);
    CCSprite* header = addSprite(this, "UI/a/a388.png", {400, 409});
    for (const auto& [key, x] : {std::pair{"politics.officer", 45.f},
                                 {"politics.name", 200},
                                 {"politics.rank", 348},
                                 {"politics.rankneed", 530},
                                 {"politics.ownmoney", 710}})
        addLabel(header, game_str(key), {x, middle(header).y}, Cream, 18);
    for (size_t i = 0; i < m_rows.size(); ++i) m_rows[i] = addOfficerRow(369 - 43 * float(i));
    m_own = addOfficerRow(104);
    m_pageLabel = addLabel(this, "", {260, 28}, Straw, 18);
    m_pageLabel->setAnchorPoint(BottomLeft);
    auto* menu = add(this, make<MyMenu>());
    Nation::addArrows(this, menu, [this](int step) { showPage(m_page + step); });
    m_draw = addTextBtn(menu, {2, {"c68", 3}, "politics.getmoney", {666, 41}}, [this] {
        request(Packet_C2S_GetSalary(), {S_2_C_GET_SALARY}, &CCCountryOfficer::salaryDrawn, Quietly);
    });
    m_draw->setVisible(Nation::may(Nation::Salary));
    m_draw->setEnabled(false);

    request(
        Packet_C2S_LoadKingOfficerInfo(), {S_2_C_LOAD_KING_OFFICER_INFO_BEGIN, S_2_C_LOAD_KING_OFFICER_INFO_END},
        [this] {
            showOwn();
            showPage(m_page);
            // The automatic assistant may draw the salary, too.
            when([] { return G::isDrawSalary; }, [this] { m_draw->setEnabled(false); }, Quietly);
        },
        EachTime);
}
CCCountryOfficer::Row CCCountryOfficer::addOfficerRow(float y) {
    CCSprite* strip = addSprite(this, "UI/a/a389.png", {400, y});
    const float line = middle(strip).y;
    return {addLabel(strip, "", {45, line}, White, 18), addLabel(strip, "", {200, line}, White, 18),
            addNumber(strip, {348, line}), addNumber(strip, {530, line}), addLabel(strip, "", {710, line}, Straw, 18)};
}

CCCountryOfficer::Pay CCCountryOfficer::payOf(const OfficerInfo& officer) {
    const int cap = CCDataTools::getOfficerMaxSalary(officer.officer);
    if (officer.feat >= cap) return {to_str(officer.feat) + "/-", CCDataTools::getMaxSalary1(cap)};
    for (int level = 2; level <= 13; ++level)
        if (const int needed = CCDataTools::getOfficerSalary(level); needed > officer.feat)
            return {outOf(officer.feat, needed), CCDataTools::getMaxSalary(level - 1)};
    return {};
}
void CCCountryOfficer::Row::show(const OfficerInfo* officer, const Pay& pay) const {
    post->setString(officer && officer->officer ? CCDataTools::getOfficerName(officer->officer) : "");
    if (officer) post->setColor(Nation::colorOfPost(officer->officer));
    name->setString(officer ? officer->name.str() : "");
    rank->setString(officer ? to_str(officer->rank) : "");
    feat->setString(pay.feat);
    salary->setString(pay.salary ? game_str("politics.wealth.goal") + to_str(*pay.salary) : "");
}
void CCCountryOfficer::showOwn() {
    const OfficerInfo own{G::accinfo.roleName.str(), Nation::ownPost(), G::politicsSelfFeat, G::selfFeatRank};
    const bool earnsNothing = own.feat <= 99 && own.feat < CCDataTools::getOfficerMaxSalary(own.officer);
    const Pay pay = own.officer == 0 ? Pay{to_str(own.feat) + "/-", 0}
                    : earnsNothing   ? Pay{outOf(own.feat, CCDataTools::getOfficerSalary(1)), 0}
                                     : payOf(own);
    m_own.show(&own, pay);
    m_salary = pay.salary.value_or(0);
    m_draw->setEnabled(!G::isDrawSalary && !earnsNothing);
}
void CCCountryOfficer::showPage(int page) {
    const int pages = pageCount(G::officerVec.size(), PerPage);
    m_page = std::clamp(page, 1, pages);
    m_pageLabel->setString(outOf(m_page, pages));
    for (const Row& row : m_rows) row.show(nullptr, {});
    auto row = m_rows.begin();
    for (const OfficerInfo& officer : pageOf(G::officerVec, m_page, PerPage)) {
        Pay pay = payOf(officer);
        // Only this list includes the bonus of the three highest posts. The player's own row shows his salary without
        // it.
        if (pay.salary) *pay.salary += officer.officer == 1 ? 10 : officer.officer == 2 || officer.officer == 3 ? 5 : 0;
        row++->show(&officer, pay);
    }
}
void CCCountryOfficer::salaryDrawn() {
    if (G::getSalaryRet != 0) return m_notices->showMsg("politics.getmoneyfail", "0xff0000", {666, 70});
    m_notices->showMsgCont(game_str("politics.getmoneysucess") + to_str(m_salary), "0xffff66", {666, 70});
}
