/*
 * Builds the feeding dialog on the wide table with three foods of its own, whose pictures are
 * separate image files instead of sprite frames.
 */
#include "features/epiphany/CCThirdEpiphqnyDialog.h"

static const Opens<CCThirdEpiphqnyDialog> NAMELESS{
    [] { addToScene(make<CCThirdEpiphqnyDialog>(112, true, nullptr, 3), 100); }};

CCThirdEpiphqnyDialog::CCThirdEpiphqnyDialog(uint32_t generalId, bool isOwned, CCGeneralsPanel* column, int quality)
    : EpiphanyDialog(generalId, isOwned, column, quality) {
    // The second entry names the pictures 09 to 11 that `addFoods` draws. Keep the two in step
    // when the foods change.
    buildWith(
        {"UI/a/a401_4.png", "Image/ResType/meiri{09-11}.jpg"}, [this] { build("UI/a/a401_4.png", WideTable); },
        [this] { giveUp(100); });
}

void CCThirdEpiphqnyDialog::addFoods() {
    static constexpr const char* pictures[] = {"Image/ResType/meiri09.jpg", "Image/ResType/meiri10.jpg",
                                               "Image/ResType/meiri11.jpg"};
    static constexpr const char* fills[] = {"b41_1.png", "b41_2.png", "b41_3.png"};
    for (size_t i = 0; i < 3; ++i) {
        const float y = 290 - 40 * float(i), stockX = 285 + 110 * float(i);
        addSprite(this, pictures[i], {140, y});
        // These foods are kinds 6 to 8, so the loop index is shifted by 6 for both the bar and the
        // stock. The pictures in the stock row stand at 285, 395 and 505, each with its amount 30
        // further right.
        addFood(6 + i, "b41.png", fills[i], {234, y}, 285 + 125 * float(i));
        addSprite(this, pictures[i], {stockX, 39});
        addStock(6 + i, {stockX + 30, 39});
    }
    addActions("dialog.epiphqny.text27", {415, 75}, 420);
    addAutomaticAndSwitch();
}
