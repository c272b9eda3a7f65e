/*
 * Shows recorded tournament fights in pages of 14. The constructor registers InitUi for the
 * message that ends the records and then asks for them, so no control exists until that message
 * has come. From then on chooseTab copies the records out of G::s_competitionBattleRecords into
 * m_items and filters them. Both tabs, the two page buttons and the page field end in showPage,
 * which replaces the view with one built for the requested page.
 */
#include "features/cup_tournament/CCCompetitionBattleHistoryDialog.h"

#include "config/numberedKey.h"
#include "state/cup_tournament.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Numbers.h"
#include "ui/TextFieldTTFDefaultTest.h"

namespace {

constexpr int FightsPerPage = 14;

// Keeps its own copy of the page's fights, because chooseTab clears m_items while the previous
// view still exists.
class CCCompetitionBattleHistoryView : public CCDialogViewUiExt {
public:
    using Item = CCCompetitionBattleHistoryDialog::BattleHistoryRecord;
    CCCompetitionBattleHistoryView(std::span<const Item> items, int finalRound)
        : m_items(items.begin(), items.end()), m_finalRound(finalRound) {}

private:
    // Rows go downwards in steps of 45, and the returned height makes room for them: a full page
    // of 14 fights needs 630.
    CCSize OnInit() override {
        auto* menu = add(m_content, make<MyMenu>(), {}, 50);
        for (size_t i = 0; i < m_items.size(); ++i) {
            const float drop = 45 * float(i);
            addMultiLineLabel(m_content, lineOf(m_items[i]), {430, 45}, {130, 25 - drop}, White, AlignLeft, 16,
                              TopLeft);
            // The row index is the button's tag, with which OnClick finds the fight again. A fight
            // without a report gets no button, so replay is not called with number 0.
            if (m_items[i].record.reportNo)
                addLabelBtn(menu, int(i), game_str("dialog.competition.text54"), {600, 12 - drop}, Yellow);
        }
        return {0, 45 * float(m_items.size())};
    }
    std::string lineOf(const Item& item) const {
        const auto& fight = item.record;
        // The final has no following round, so `next` stays empty and no name is looked up for it.
        const bool isFinal = fight.round == m_finalRound;
        const std::string first = Competition::nameWithServer(fight.name1, fight.serverId1),
                          second = Competition::nameWithServer(fight.name2, fight.serverId2),
                          round = Competition::getCurrrentRoundName(fight.round, item.roundCount),
                          next = isFinal ? "" : Competition::getCurrrentRoundName(fight.round + 1, item.roundCount);
        // Without a report the line names just the first player and the next round. The second
        // player and isWin play no part.
        if (!fight.reportNo)
            return round + "," +
                   game_str(isFinal ? "dialog.competition.text89" : "dialog.competition.text85", first, next);
        // A loss is tested first, so a lost final gets the same text as any other loss. Only a win
        // distinguishes the final from earlier rounds.
        const char* key = !fight.isWin ? "dialog.competition.text83"
                          : isFinal    ? "dialog.competition.text86"
                                       : "dialog.competition.text84";
        // fightNo 1 gives text70, the key that CCCompetitionMyBattleDialog uses for its first game
        // column.
        return round + game_str(numberedKey("dialog.competition.text%d", 69 + fight.fightNo)) + "," +
               game_str(key, first, second, next);
    }
    void OnClick(int line) override { Competition::replay(m_items[size_t(line)].record.reportNo); }

    const std::vector<Item> m_items;
    const int m_finalRound;
};

}  // namespace

CCCompetitionBattleHistoryDialog::CCCompetitionBattleHistoryDialog(uint8_t lvlRangeType) {
    await({S_2_C_COMPETITION_BATTLE_RECORD_END}, &CCCompetitionBattleHistoryDialog::InitUi, Quietly);
    Competition::askForRecords(lvlRangeType);
}
void CCCompetitionBattleHistoryDialog::addOpener(Widgets& screen, CCMenu* menu, uint8_t lvlRangeType) {
    // The level range is captured by value, because the button is tapped long after this call has
    // returned.
    screen.addTextBtn(menu, {11, "c68", "dialog.competition.text46", {0, -200}, White, 16},
                      [lvlRangeType](CCObject*) { addToScene(make<CCCompetitionBattleHistoryDialog>(lvlRangeType)); });
}

void CCCompetitionBattleHistoryDialog::InitUi() {
    dimScreen();
    addMenu();
    addSprite(this, "UI/a/a152.png", {400, 245});
    CCSprite* box = addSpriteFrame(this, "d938.png", {400, 30});
    const CCSize size = box->getContentSize();
    // The touch area is larger than the box: 20 more to the left and right, 10 more above and
    // below.
    m_pageField = addTextField(
        box, {.at = middle(box), .touchArea = {-20, -10, size.width + 40, size.height + 20}, .digitsOnly = true},
        {this, &CCCompetitionBattleHistoryDialog::TextFieldDraftNumCallback});
    m_allBtn = addTextBtn(m_menu, {All, "c47", "dialog.competition.text75", {-200, 216}, White, 16});
    m_roundBtn = addTextBtn(m_menu, {Latest, "c47", "dialog.competition.text76", {-70, 216}, White, 16});
    addTextBtn(m_menu, {Previous, "c47", "dialog.competition.text77", {-140, -210}, White, 16});
    addTextBtn(m_menu, {Next, "c47", "dialog.competition.text78", {140, -210}, White, 16});
    addTextBtn(m_menu, {Close, "c48", "dialog.competition.text49", {345, 216}, White, 16});
    // Must come last: it colours the labels of both tab buttons and writes into the page field.
    chooseTab(true);
}

void CCCompetitionBattleHistoryDialog::OnClick(int tag) {
    const int pages = pageCount(m_items.size(), FightsPerPage);
    switch (tag) {
        case Close: return menuCloseCallback();
        case All:
        case Latest: return chooseTab(tag == All);
        // Both directions wrap round. With 3 pages, Previous on page 1 leads to 3, and Next on
        // page 3 gives 3 % 3 + 1 = 1. The page count is a divisor here, so it must be at least 1.
        case Previous: return showPage(m_page > 1 ? m_page - 1 : pages);
        case Next: return showPage(m_page % pages + 1);
    }
}
// Brings a typed number into range: with 3 pages, 0 becomes 1 and 99 becomes 3. The number of the
// open page changes nothing.
void CCCompetitionBattleHistoryDialog::TextFieldDraftNumCallback(int page) {
    if (page != m_page) showPage(std::clamp(page, 1, pageCount(m_items.size(), FightsPerPage)));
}

void CCCompetitionBattleHistoryDialog::chooseTab(bool isAll) {
    getTextBtnLabel(m_allBtn)->setColor(isAll ? Yellow : White);
    getTextBtnLabel(m_roundBtn)->setColor(isAll ? White : Yellow);
    m_items.clear();
    uint8_t latest = 0;
    for (const auto& part : G::s_competitionBattleRecords) {
        // Each item keeps the round count of its own part, while m_finalRound ends up with that of
        // the last part.
        m_finalRound = part.roundCount;
        for (const auto& fight : part.records) {
            m_items.push_back({part.roundCount, fight});
            latest = std::max(latest, fight.round);
        }
    }
    // The latest round is known only after all the records have been read, so the filter runs
    // afterwards. If the records reach round 7, only fights of round 7 stay.
    if (!isAll) std::erase_if(m_items, [latest](const auto& item) { return item.record.round != latest; });
    showPage(1);
}
// Expects a page within range, which the callers see to. m_page is set before the field's text, so
// a callback with that same number would stop at the comparison in TextFieldDraftNumCallback.
void CCCompetitionBattleHistoryDialog::showPage(int page) {
    m_page = page;
    m_pageField->setText(to_str(page));
    discard(m_view);
    m_view = addList(make<CCCompetitionBattleHistoryView>(pageOf(m_items, page, FightsPerPage), m_finalRound),
                     {134, 68}, {530, 355}, 50);
}
