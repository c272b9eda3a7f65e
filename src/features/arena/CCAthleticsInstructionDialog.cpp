#include "features/arena/CCAthleticsInstructionDialog.h"

#include "features/arena/Arena.h"
#include "state/arena.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/TextLines.h"

static const Opens<CCAthleticsInstructionDialog> NAMELESS;

class CCAthleticsInstructionInfoView : public CCDialogViewUiExt {
    CCSize OnInit() override {
        constexpr ccColor3B blue{102, 204, 255};
        const uint32_t ownRank = G::s_loadAthleticsInfo.rank;
        addLine({{game_str("athletics.instruction.text2"), White},
                 {to_str(ownRank), Yellow},
                 {game_str("athletics.instruction.text3"), White}},
                ownRank);
        addLine({{game_str("athletics.instruction.text12"), White}});
        addLine({{game_str("athletics.instruction.text14"), White}});
        addLine({{game_str("athletics.instruction.text9"), blue}});
        for (uint32_t rank = 1; rank <= 7; ++rank)
            addLine({{game_str("athletics.instruction.text6", rank), White}}, rank);
        addLine({{game_str("athletics.instruction.text7"), White}});
        addLine({{game_str("athletics.instruction.text10"), blue}});
        CCLabel* rules = addMultiLineLabel(m_content, game_str("athletics.instruction.text13"), {560, 0}, {100, m_y},
                                           White, AlignLeft, 18, TopLeft);
        return {0, rules->getContentSize().height + 15 - m_y};
    }

    // Adds a line of text. If `rank` is given, its first two rewards follow the text.
    void addLine(Pieces pieces, std::optional<uint32_t> rank = {}) {
        const auto rewards = rank ? Arena::rewardsOf(*rank) : std::vector<Reward>();
        if (rewards.size() > 0) pieces.push_back({rewards[0].caption(), White});
        if (rewards.size() > 1) pieces.push_back({"," + rewards[1].caption(), Yellow});
        addLabelLine(m_content, {100, m_y}, 18, LeftMiddle, pieces);
        m_y -= 25;
    }

    float m_y = 0;
};

CCAthleticsInstructionDialog::CCAthleticsInstructionDialog() {
    addPanel("UI/a/a661.png");
    addPlate(this, "UI/a/a663.png", {400, 427}, game_str("athletics.instruction.text1"), Sand, 18, {0, -1});
    addList(make<CCAthleticsInstructionInfoView>(), {112, 50}, {580, 360});
}
