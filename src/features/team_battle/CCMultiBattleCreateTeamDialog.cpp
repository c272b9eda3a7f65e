/*
 * Asks for the level and the power that new members need, then founds a team with them or changes
 * an existing one. The team id from the constructor picks the mode: without an id the dialog
 * offers the button that creates a team, with an id the button that edits it. `OnInit` builds both
 * inputs, and `OnClick` reads them and closes the dialog.
 */
#include "features/team_battle/CCMultiBattleCreateTeamDialog.h"

#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/team_battle/TeamBattle.h"
#include "net/messages/team_battle.h"
#include "ui/AmountInput.h"

using namespace Protocol;

// This opener passes no team id, so the dialog opens ready to create a team.
static const Opens<CCMultiBattleCreateTeamDialog> NAMELESS{[] { CCMultiBattleCreateTeamDialog::addDialogToScene(); }};

void CCMultiBattleCreateTeamDialog::OnInit() {
    PauseOpener();
    TeamBattle::darken(m_backdrop);
    CCSprite* panel = addSprite(this, "UI/a/a141.png", {400, 240});
    const CCPoint top{middle(panel).x, panel->getContentSize().height};
    addLabel(panel, game_str("multibattle.createteam.text1"), top + CCPoint{0, -20});
    addLabel(panel, game_str("multibattle.createteam.text2"), top + CCPoint{0, -55});
    addLabel(panel, game_str("multibattle.createteam.text3"), top + CCPoint{-165, -90});
    addLabel(panel, game_str("multibattle.createteam.text4"), top + CCPoint{75, -90});
    const auto addInput = [&](float x, int32_t most) {
        AmountInput* input =
            addAmountInput(this, {.most = most, .check = AmountInput::AfterTyping, .keepsTyped = true});
        auto* field = input->addField(addSpriteFrame(panel, "d938.png", {x, 192}),
                                      {.at = {43, 15}, .touchArea = {0, 0, 108, 35}, .text = "0", .most = 500});
        // If typing ends with a value of 0, write the 0 back, so that the field shows the number
        // that a click would send.
        field->setTextFieldDetachCallback([input](int) {
            if (input->value() == 0) input->set(0);
        });
        return input;
    };
    m_level = addInput(142, 203);  // a team can demand level 203, not just 200
    m_power = addInput(383, 999999);

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    if (m_editedTeam) {
        addTextBtn(menu, {Edit, "c232", "multibattle.createteam.text8", {300, 140}, Sand, 16});
    } else {
        addMultiLineLabel(panel, game_str("multibattle.createteam.text5"), {430, 0}, {35, 160}, White, AlignLeft, 16,
                          TopLeft);
        addTextBtn(menu, {Create, "c232", "multibattle.createteam.text6", {300, 140}, Sand, 16});
    }
    addTextBtn(menu, {Cancel, "c232", "multibattle.createteam.text7", {500, 140}, Sand, 16});
}

void CCMultiBattleCreateTeamDialog::OnClick(int tag) {
    // Let the lobby send the request, because this dialog closes at once. Otherwise the player could reopen the dialog
    // and send the same request again before the answer arrives.
    Widgets* lobby = CCMultiBattleDialog::pThis;
    if (tag == Create)
        (lobby ? lobby : this)
            ->request(Packet_C2S_CrossServerCorpsCreate{m_level->value(), m_power->value()},
                      oneOf({S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, S_2_C_CROSS_SERVER_CORPS_CD_INFO}));
    // `OnInit` adds the Edit button only if there is a team id, so `m_editedTeam` has a value
    // here.
    if (tag == Edit) send(Packet_C2S_CrossServerCorpsEdit{*m_editedTeam, m_level->value(), m_power->value()});
    // Each button closes the dialog, and Cancel does nothing else.
    Close();
}
