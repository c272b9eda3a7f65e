/*
 * Puts together the team's standing with its reward, a line for each reward tier and two more
 * texts, and shows them as help. The standing is read from the lobby's model while the dialog is
 * being built, so the text doesn't follow later changes by itself.
 */
#include "features/team_battle/CCMultiBattleInstructionDialog.h"

#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/team_battle/TeamBattle.h"
#include "ui/HelpText.h"

static const Opens<CCMultiBattleInstructionDialog> NAMELESS{[] { CCMultiBattleInstructionDialog::addDialogToScene(); }};

static std::string standingAndRewards() {
    const CCMultiBattleDialog* lobby = CCMultiBattleDialog::pThis;
    // Without a lobby or a signed-up team, a default `CorpsInfo` supplies the figures.
    const Protocol::CorpsInfo team =
        lobby && lobby->model().signedInfo ? *lobby->model().signedInfo : Protocol::CorpsInfo{};
    const auto own = TeamBattle::rewardOf(team.rank);
    std::string text = game_str("multibattle.instruction.text2", team.score, team.rank, own.teamMerit, own.teamFeats,
                                own.leaderMerit, own.leaderFeats);
    // Empty for the first tier and a line break from then on, so no break comes before the first
    // or after the last tier.
    const char* separator = "";
    for (const auto& tier : TeamBattle::rewardTiers()) {
        text += std::exchange(separator, "\n");
        text +=
            tier.rankFrom == tier.rankTo
                ? game_str("multibattle.instruction.text5", tier.rankFrom, tier.teamMerit, tier.teamFeats)
                : game_str("multibattle.instruction.text6", tier.rankFrom, tier.rankTo, tier.teamMerit, tier.teamFeats);
    }
    return text;
}

void CCMultiBattleInstructionDialog::OnInit() {
    PauseOpener();
    TeamBattle::darken(m_backdrop);
    addHelp(*this, {.titleKey = "multibattle.instruction.text1"},
            {.view = {40, 60, 725, 343},
             .paragraphs = {standingAndRewards(), game_str("multibattle.instruction.text3"),
                            game_str("multibattle.instruction.text4")},
             .gap = 35,
             .extra = 30});
}
