/*
 * Requests one pair by its serial number and builds the frame and the pair panel only when the
 * answer arrives.
 */
#include "features/cup_tournament/CCCompetitionBattleViewDialog.h"

CCCompetitionBattleViewDialog::CCCompetitionBattleViewDialog(const CompetitionPairPanel::Setting& setting,
                                                             int serialNo) {
    Competition::request(*this, Protocol::Packet_C2S_CompetitionGetCheerPair{setting.lvlRangeType, serialNo},
                         S_2_C_COMPETITION_FIGHT_PAIR, [this, setting] { InitUi(setting); });
}

void CCCompetitionBattleViewDialog::InitUi(const CompetitionPairPanel::Setting& setting) {
    const char* title = CompetitionPairPanel::isOwnPair() ? "dialog.competition.text87" : "dialog.competition.text51";
    // A finished fight has its own title, which takes precedence over the one for the player's own
    // pair.
    addFrame(game_str(setting.isFinished ? "dialog.competition.text48" : title), -200);
    addSprite(this, "UI/a/a567.png", {400, 240});
    // s_rob is static, so each dialog of this class passes the same object to its panel.
    auto* panel = add(this, make<CompetitionPairPanel>(setting, s_rob));
    panel->createBattleInfo();
    await(
        {S_2_C_COMPETITION_ROB_ATTACK_SIDE_NOTICE}, [panel] { panel->attackSideTaken(); }, EachTime);
}
