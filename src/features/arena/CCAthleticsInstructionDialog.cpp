/*
 * Builds a fixed page in a single pass when the dialog is made. Helper functions turn ranks and
 * their rewards into lines of coloured pieces, and the constructor stacks these lines from the top
 * down, with a wrapped block of rules below them. The player's rank is read from
 * `G::s_loadAthleticsInfo` at that moment, so the arena's data must have arrived earlier, and
 * later changes don't show.
 */
#include "features/arena/CCAthleticsInstructionDialog.h"

#include "features/arena/Arena.h"
#include "state/arena.h"
#include "ui/ScrollPage.h"
#include "ui/TextLines.h"

static const Opens<CCAthleticsInstructionDialog> NAMELESS;

// Appends the first two rewards of this rank to a line of text.
static Widgets::Pieces withRewards(Widgets::Pieces line, uint32_t rank) {
    const std::vector<Reward> rewards = Arena::rewardsOf(rank);
    if (rewards.size() > 0) line.push_back({rewards[0].caption(), White});
    // The comma belongs to the second piece, so a single reward has none after it. A rank without
    // rewards leaves the line as it was.
    if (rewards.size() > 1) line.push_back({"," + rewards[1].caption(), Yellow});
    return line;
}

static std::vector<Widgets::Pieces> linesOfRanks() {
    constexpr ccColor3B blue{102, 204, 255};
    const uint32_t ownRank = G::s_loadAthleticsInfo.rank;
    std::vector<Widgets::Pieces> lines{withRewards({{game_str("athletics.instruction.text2"), White},
                                                    {to_str(ownRank), Yellow},
                                                    {game_str("athletics.instruction.text3"), White}},
                                                   ownRank),
                                       {{game_str("athletics.instruction.text12"), White}},
                                       {{game_str("athletics.instruction.text14"), White}},
                                       {{game_str("athletics.instruction.text9"), blue}}};
    for (uint32_t rank = 1; rank <= 7; ++rank)
        lines.push_back(withRewards({{game_str("athletics.instruction.text6", rank), White}}, rank));
    lines.push_back({{game_str("athletics.instruction.text7"), White}});
    lines.push_back({{game_str("athletics.instruction.text10"), blue}});
    return lines;
}

CCAthleticsInstructionDialog::CCAthleticsInstructionDialog() {
    addPanel("UI/a/a661.png");
    addPlate(this, "UI/a/a663.png", {400, 427}, game_str("athletics.instruction.text1"), Sand, 18, {0, -1});

    const auto lines = linesOfRanks();
    auto* rules = make<CCLabel>(game_str("athletics.instruction.text13"), 18.f, CCSize{560, 0}, AlignLeft);
    // The wrapped text's height isn't fixed, so the block hangs down from its top left corner.
    rules->setAnchorPoint(TopLeft);
    // Must match the steps of `y` below. 13 lines take 325, and the extra 15 covers the 10 above
    // the first line's middle plus 5 under the rules.
    const float height = 25 * float(lines.size()) + rules->getContentSize().height + 15;
    auto* list = make<ScrollPage>(CCRect{112, 50, 580, 360}, CCSize{0, height});
    addChild(list);
    float y = list->height() - 10;
    for (const Pieces& line : lines) {
        addLabelLine(list->page(), {8, y}, 18, LeftMiddle, line);
        y -= 25;
    }
    add(list->page(), rules, {8, y});
}
