/*
 * Builds a grid of buttons for the entries that the player's level has unlocked, and opens the
 * matching tab when one is tapped. The enum value is the index into `entries`, the tag of the
 * button and the case in `OnClick`, so the enum and the table must keep the same order. Two of the
 * buttons carry a glow, which a timer switches on and off from the global state.
 */
#include "features/check_in/CCCheckInDialog.h"

#include "net/messages/events.h"
#include "state/event_states.h"
#include "state/mail.h"
#include "ui/CCDialogBase1.h"

static const Opens<CCCheckInDialog> NAMELESS;

enum { Vitality, Ranks, Achievements, Mail, Events, None };

CCCheckInDialog::CCCheckInDialog() {
    addSprite(this, "UI/a/a136.png", {400, 240});
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    // Tag 0 is also `Vitality`, so the close button brings its own callback.
    addTextBtn(menu, {0, "c52", "", {749, 449}}, {this, &CCCheckInDialog::menuCloseCallback});
    addLabel(this, game_str("maincity.checkin.title"), {400, 439}, Straw, 20);

    static constexpr struct {
        const char *picture, *caption;
        int levelNeeded;
    } entries[] = {{"d618.png", "maincity.checkin.text0", 1},  {"d619.png", "maincity.checkin.text1", 21},
                   {"d620.png", "maincity.checkin.text2", 1},  {"d621.png", "maincity.checkin.text3", 1},
                   {"d622.png", "maincity.checkin.text4", 22}, {"d623.png", "maincity.checkin.text5", 1000}};
    int shown = 0;
    for (int entry = Vitality; entry <= None; ++entry) {
        const auto& [picture, caption, levelNeeded] = entries[entry];
        if (G::mainLevel() < levelNeeded) continue;
        // Counts the shown entries only, so a locked one leaves no gap. The fourth button has
        // `shown` = 3 and lands at x = 200, y = 150, the start of the second row.
        const CCPoint at{200 * float(shown % 3 + 1), 300 - 150 * float(shown / 3)};
        ++shown;
        auto* button = addTextBtn(menu, {entry, "c55", caption, at, Straw, 20, {0, -25}});
        const CCPoint half = middle(button);
        if (entry == Mail || entry == Vitality)
            (entry == Mail ? m_mailGlow : m_vitalityGlow) =
                addAnimation(button, "Image/Anim/NewMail.plist", "yj_", 13, half + CCPoint{2, 0});
        addSpriteFrame(button, picture, half)->setScale(0.8f);
        // The picture is added after the caption, so the caption must be raised to stay readable.
        button->reorderChild(getTextBtnLabel(button), 1);
    }
    schedule(&CCCheckInDialog::checkNewMailListener, 0.5f);
    // The timer first fires after half a second. This call sets the glows before that.
    checkNewMailListener();
}

void CCCheckInDialog::checkNewMailListener(float) {
    // The pointer is null if the level check has skipped the entry.
    if (m_mailGlow) m_mailGlow->setVisible(G::isHasNewMail);
    if (m_vitalityGlow) m_vitalityGlow->setVisible(G::vitalityInfo.canCheckIn == 1);
}

void CCCheckInDialog::OnClick(int entry) {
    switch (entry) {
        case Vitality: return CCDialogBase1::openTab(Tab::Vitality);
        case Ranks: return CCDialogBase1::openTab(Tab::Ranks);
        case Achievements: return CCDialogBase1::openTab(Tab::Achievements);
        // Opening the letters counts as having seen them, so the glow goes out at the next check.
        case Mail: G::isHasNewMail = false; return CCDialogBase1::openTab(Tab::Mail);
        case Events: return CCDialogBase1::openTab(Tab::Events);
    }
}
