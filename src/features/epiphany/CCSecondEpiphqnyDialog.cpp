/*
 * Builds the feeding dialog on the wide table, with a layout that depends on the general's
 * quality. The stock of six foods is shown for every quality, but the number and place of the
 * feeding bars vary.
 */
#include "features/epiphany/CCSecondEpiphqnyDialog.h"

#include "state/ownGeneral.h"

static const Opens<CCSecondEpiphqnyDialog> NAMELESS{
    [] { addToScene(make<CCSecondEpiphqnyDialog>(11, ownGeneral(11), nullptr, 1), 100); }};

CCSecondEpiphqnyDialog::CCSecondEpiphqnyDialog(uint32_t generalId, bool isOwned, CCGeneralsPanel* column, int quality)
    : EpiphanyDialog(generalId, isOwned, column, quality) {
    buildWith(
        {"UI/a/a401_3.png"}, [this] { build("UI/a/a401_3.png", WideTable); }, [this] { giveUp(100); });
}

void CCSecondEpiphqnyDialog::addFoods() {
    static constexpr float stockX[] = {125, 235, 340, 450, 555, 660};
    const bool isCentred = m_quality == 1;
    for (size_t kind = 0; kind < 6; ++kind) {
        addStock(kind, {stockX[kind], 39});
        // Kinds 3 to 5 get a bar only at quality 2. Their stock has already been added above.
        if (kind >= 3 && m_quality != 2) continue;
        const std::string number = to_str(kind + 1);
        // The remainder puts kinds 3 to 5 in a second column beside 0 to 2. Kind 4 gets height 250
        // like kind 1, but its bar is at 320 instead of 140. At quality 1 the single column is
        // centred.
        const float y = 290 - 40 * float(kind % 3);
        const float iconX = isCentred ? 140 : kind < 3 ? 46 : 235, barX = isCentred ? 234 : kind < 3 ? 140 : 320;
        addSpriteFrame(this, "d910_" + number + ".png", {iconX, y});
        addFood(kind, "b41.png", ("b41_" + number + ".png").c_str(), {barX, y},
                (isCentred ? 285 : 100) + 125 * float(kind));
    }
    addActions("dialog.epiphqny.text8", {170, 75}, 170);
    addAutomaticAndSwitch();
}
