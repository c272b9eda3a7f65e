/*
 * Offers the battles of a fixed table as buttons, and hides or shows them while the dialog is
 * open. The constructor creates a button for each entry that passes `isListed`, and a listener
 * then applies the stricter `isOpen` to them every second. The index in `Entries` is used as the
 * button's tag. It leads the listener and `OnClick` back from a button to its entry.
 */
#include "hud/CCOpenedActivityDialog.h"

#include <algorithm>

#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Openers.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "state/challenge_cup.h"
#include "state/cross_server.h"
#include "state/events.h"
#include "state/sea_trade.h"

namespace {

struct OpenedActivity {
    Frames frames;
    const char* badge;
    int level;  // the button requires this level of the main building
    uint32_t year;
    // A reference, so that the constant table sees the flag's present value. Its address also
    // tells the entries apart in `isOpen` and `isListed`.
    const bool& isOpen;
    Openers::Opener& open;
};
const OpenedActivity Entries[] = {
    {{"95_1.png", "95_2.png"}, "f100.png", 60, 0, G::s_isChallenge, Openers::menuLTCallback},
    {"f159", "f160.png", 130, 190, G::s_isPirate, Openers::menuKjhdCallback},
    {"f131", "f132.png", 75, 0, G::s_isKingFight, Openers::menuGuoWangzhanCallback},
    {"f200", "f99.png", 110, 190, G::s_isCrossServerBattle, Openers::menuGZCallback},
};

bool isOpen(const OpenedActivity& entry) {
    // For this battle the flag isn't enough: its end time must have arrived, too.
    if (&entry.isOpen == &G::s_isCrossServerBattle && int32_t(G::s_activityCountriesJudegeBattleInfo.endTime) <= 0)
        return false;
    return entry.isOpen && G::mainLevel() >= entry.level && G::gameTime.year >= entry.year;
}
// True if the dialog creates a button for this battle. The button for the battle between servers can be hidden at
// first, so that it can appear while the dialog is open.
bool isListed(const OpenedActivity& entry) {
    if (&entry.isOpen != &G::s_isCrossServerBattle) return isOpen(entry);
    // These limits are lower than those in the table. At level 105 in the year 186, the button
    // exists but stays hidden until level 110 and the year 190 are reached.
    return entry.isOpen && G::mainLevel() >= 100 && G::gameTime.year >= 185;
}

}  // namespace

// Uses `isOpen` and not `isListed`, so a battle whose button would still be hidden doesn't count.
bool CCOpenedActivityDialog::isAnyOpen() { return std::ranges::any_of(Entries, isOpen); }

CCOpenedActivityDialog::CCOpenedActivityDialog() {
    CCSprite* panel = addSprite(this, "UI/a/a175.png", {400, 240});
    const CCSize size = panel->getContentSize();
    auto* menu = add(panel, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {size.width - 20, size.height - 20}},
               {this, &CCOpenedActivityDialog::menuCloseCallback});
    addLabel(panel, game_str("dialog.openedactivity.text1"), {size.width / 2, size.height - 10}, Straw, 20);
    for (int number = 0; number < int(std::size(Entries)); ++number) {
        const OpenedActivity& entry = Entries[number];
        if (!isListed(entry)) continue;
        auto* button = addTextBtn(menu, {number, entry.frames, "", {}});
        button->setAnchorPoint(TopLeft);
        // The place follows from the index in the table, so a battle that isn't listed leaves a
        // gap. Entries 0 and 1 form the upper row, 2 and 3 the lower one; odd entries stand one
        // button's width further right.
        button->setPosition(number % 2 ? 65 + button->getContentSize().width : 45, number < 2 ? 165 : 90);
        addSpriteFrame(button, entry.badge, {30, 5});
        m_entries.push_back(button);
    }
    // Run the check once now. Otherwise a button that is listed but not open would be visible
    // until the first tick.
    showOpenedActivityListener(0);
    schedule(&CCOpenedActivityDialog::showOpenedActivityListener, 1);
}

void CCOpenedActivityDialog::showOpenedActivityListener(float) {
    for (CCMenuItem* button : m_entries) show(button, isOpen(Entries[button->getTag()]));
}
void CCOpenedActivityDialog::OnClick(int entry) {
    if (auto* hud = CCGamePublicWidget::ofRunningScene()) Entries[entry].open(*hud);
}

static const Opens<CCOpenedActivityDialog> NAMELESS;
