/*
 * Builds one text from the JSON with which the dialog was opened, and shows it on a panel above a
 * button that closes the dialog.
 */
#include "features/team_battle/CCMultiBattleRewardDialog.h"

#include "engine/Json.h"
#include "features/team_battle/TeamBattle.h"

static const Opens<CCMultiBattleRewardDialog> NAMELESS{[] {
    CCMultiBattleRewardDialog::addDialogToScene(nullptr, readJson(R"({"is_leader": true, "rank": 2, "score": 24})"));
}};

void CCMultiBattleRewardDialog::OnInit() {
    m_backdrop->setVisible(false);
    CCSprite* panel = addSprite(this, "UI/a/a141.png", {400, 240});
    addLabel(panel, game_str("multibattle.reward4"), {middle(panel).x, panel->getContentSize().height - 20});

    const int32_t score = jsonNumber(m_json["score"]), rank = jsonNumber(m_json["rank"]);
    // The amounts aren't part of the JSON but follow from the rank. The score is only displayed.
    const auto won = TeamBattle::rewardOf(rank);
    // Only the leader's text also gets the leader's own amounts, so the two texts take six and
    // four values.
    const std::string text = m_json["is_leader"].asBool()
                                 ? game_str("multibattle.reward1", score, rank, won.teamMerit, won.teamFeats,
                                            won.leaderMerit, won.leaderFeats)
                                 : game_str("multibattle.reward2", score, rank, won.teamMerit, won.teamFeats);
    addMultiLineLabel(this, text, {400, 0}, {200, 270}, White, AlignCentre, 16, TopLeft);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 50), {1, "c232", "multibattle.reward3", {400, 140}, Sand, 16});
}
