/*
 * Asks the server for the cheer history and lists it in a scrolling table. The constructor empties
 * the shared history and waits for the message that ends the answer. `InitUi` then joins the parts
 * into one list and hands it to the view, which draws one row per cheer.
 */
#include "features/cup_tournament/CCCompetitionMyCheerDialog.h"

#include "state/cup_tournament.h"
#include "ui/CCDialogViewUiExt.h"

namespace {

class CCCompetitionMyCheerView : public CCDialogViewUiExt {
public:
    using Cheer = Protocol::Packet_S2C_CompetitionCheerHistory::CheerRecord;
    explicit CCCompetitionMyCheerView(std::vector<Cheer> cheers) : m_cheers(std::move(cheers)) {}

private:
    CCSize OnInit() override {
        float height = 0;
        for (size_t i = 0; i < m_cheers.size(); ++i) {
            const Cheer& cheer = m_cheers[i];
            CCSprite* row = addCompetitionRow(m_content, int(i));
            const auto [x, y] = middle(row);
            addLabel(row, Competition::getCurrrentRoundName(cheer.round, cheer.roundCount), {x - 300, y});
            addLabel(row, lineOf(cheer), {x + 160, y}, {255, 255, 210}, AlignLeft);
            // Each pass overwrites the height, so the last row decides: 64 for each row above it,
            // plus its own full height. Without cheers it stays 0.
            height = 64 * float(i) + 2 * y;
        }
        return {0, height};
    }
    static std::string lineOf(const Cheer& cheer) {
        const std::string name = Competition::nameWithServer(cheer.name.str(), cheer.serverId.str());
        switch (cheer.visible) {
            // Kind 1 names just the player, kind 2 also tells what the cheer cost. `InitUi` has
            // already dropped the records with 0.
            case 1: return game_str("dialog.competition.text82", name);
            case 2:
                return game_str("dialog.competition.text91", name,
                                Competition::cheerCostText(cheer.round, cheer.roundCount));
            default: return "";
        }
    }

    const std::vector<Cheer> m_cheers;
};

}  // namespace

CCCompetitionMyCheerDialog::CCCompetitionMyCheerDialog() {
    // Parts left from an earlier answer would be listed again.
    G::s_competitionCheerHistory.clear();
    await({S_2_C_COMPETITION_CHEER_HISTORY_END}, &CCCompetitionMyCheerDialog::InitUi);
    Competition::send(Protocol::Packet_C2S_CompetitionGetCheerHistory{});
}

void CCCompetitionMyCheerDialog::InitUi() {
    std::vector<CCCompetitionMyCheerView::Cheer> cheers;
    for (const auto& part : G::s_competitionCheerHistory)
        for (const auto& cheer : part.records)
            if (cheer.visible) cheers.push_back(cheer);
    // Read the size here, before the list is moved into the view below.
    addTableFrame(game_str("dialog.competition.text8"),
                  cheers.empty() ? "" : game_str("dialog.competition.text63", cheers.size(), 0), Green);
    addColumnHead("dialog.competition.text62", 370);
    addList(make<CCCompetitionMyCheerView>(std::move(cheers)), {16, 112}, {768, 280}, 50);
}
