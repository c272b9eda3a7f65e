/*
 * Shows up to three declared wars and refreshes them each second from G::plunderWars. A row counts
 * down to the start of its war, and from then on a tap asks the server to open the battlefield.
 * While that request runs, m_opening holds the sponsor, so that closing the dialog can cancel it.
 * When the answer is good and the war is still listed, the war is stored in G::plunderCurrent, the
 * scene changes and the dialog closes.
 */
#include "features/nation/CCPlunderWarDialog.h"

#include "config/lookups/worldMap.h"
#include "features/plunder/CCPlunderSence.h"
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "state/event_states.h"
#include "state/nation_politics.h"
#include "ui/Countdown.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<CCPlunderWarDialog> NAMELESS;

CCPlunderWarDialog::CCPlunderWarDialog() {
    addSprite(this, "UI/a/a340.png", {400, 240});
    addLabel(this, game_str("dialog.plunder.text1"), {400, 365}, Straw, 20);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {659, 389}}, {this, &CCPlunderWarDialog::menuCloseCallback});
    for (size_t i = 0; i < m_rows.size(); ++i) {
        CCMenuItem* button = withIcon(addTextBtn(menu, {0, "c55", "", {250 + 150 * float(i), 250}}), "d785.png");
        const float x = middle(button).x;
        // Status and countdown stand in the same place. showWars makes the status visible only
        // when nothing is left to count down.
        m_rows[i] = {button, addLabel(button, "", {x, -5}, Straw, 18),
                     addLabel(button, game_str("dialog.plunder.text2"), {x, -25}, Yellow, 18),
                     addNumber(button, {x, -25}, Middle, {66, 204, 0})};
    }
    // Called directly as well, because the scheduled calls begin only after a second.
    showWars();
    schedule(&CCPlunderWarDialog::showWars, 1);
}
void CCPlunderWarDialog::showWars(float) {
    auto row = m_rows.begin();
    for (const Packet_S2C_PlunderWarStart& war : pageOf(G::plunderWars, 1, 3)) {
        const auto start = int32_t(war.preparation.left());
        // Both times at zero mean the war is over. The row doesn't advance, so no gap appears: if
        // the second of three wars is over, the third takes the second row and the last row is
        // hidden.
        if (start == 0 && war.dare.left() == 0) continue;
        row->name->setString(CCDataTools::getCountryType(war.sponsor) + " " + game_str("dialog.plunder.text3") + " " +
                             CCDataTools::getCountryType(war.target));
        row->countdown->setString(countdownText(start));
        row->status->setVisible(start == 0);
        row->button->setTag(start > 0 ? 0 : war.sponsor);
        show(row++->button, true);
    }
    for (; row != m_rows.end(); ++row) show(row->button, false);
}

void CCPlunderWarDialog::OnClick(int sponsor) {
    // Ignores further taps while an answer is awaited, so m_opening keeps naming the battlefield
    // that was asked for.
    if (isAsking(S_2_C_OPEN_WAR_WINDOW) || sponsor > 3) return;
    if (sponsor == 0) return tell(game_str("dialog.plunder.text7"), OneLine, 60);
    m_opening = uint8_t(sponsor);
    G::s2c_msg[S_2_C_LOAD_PLUNDER_WAR_INFO] = false;  // drop a late message about the previous battlefield
    request(Packet_C2S_OpenWarWindow{m_opening}, {S_2_C_OPEN_WAR_WINDOW}, &CCPlunderWarDialog::opened, Quietly);
}
// Cancels a battlefield that the server is still opening. Otherwise it would stay open on the server.
void CCPlunderWarDialog::menuCloseCallback(CCObject*) {
    if (m_opening) send(Packet_C2S_CloseWarWindow{m_opening});
    Dialog::menuCloseCallback();
}
void CCPlunderWarDialog::opened() {
    // Cleared first. Otherwise the menuCloseCallback at the end would tell the server to close the
    // battlefield just entered.
    m_opening = 0;
    const Packet_S2C_OpenWarWindow& window = G::plunderOpenWarWindow;
    if (window.ret != 0) return tell(game_str("dialog.plunder.text8"), OneLine, 60);
    // The list may have changed while the server was answering. If the war is gone, the window
    // that the server has just opened is closed again.
    const auto war = std::ranges::find(G::plunderWars, window.sponsorCountryId, &Packet_S2C_PlunderWarStart::sponsor);
    if (war == G::plunderWars.end()) {
        tell(game_str("dialog.plunder.text9"), OneLine, 60);
        send(Packet_C2S_CloseWarWindow{window.sponsorCountryId});
    } else {
        G::plunderCurrent = *war;
        enterScene(CCPlunderSence::scene());
    }
    menuCloseCallback();
}
