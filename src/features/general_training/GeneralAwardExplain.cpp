/*
 * Shows five lines of text, the first 50 units below the top edge of the background and each
 * further one 30 units lower, above a button that closes the dialog.
 */
#include "features/general_training/GeneralAwardExplain.h"

GeneralAwardExplain::GeneralAwardExplain() {
    CCSprite* back = addSprite(this, "UI/a/a173.png", {400, 240});
    const CCSize size = back->getContentSize();
    float y = size.height - 50;
    for (const char* key : {"dialog.award.text11", "dialog.award.text12", "dialog.award.text13", "dialog.award.text16",
                            "dialog.award.text15"}) {
        addLabel(back, game_str(key), {20, y}, Straw, 22)->setAnchorPoint(LeftMiddle);
        y -= 30;
    }
    addTextBtn(add(back, make<MyMenuNotPass>()), {0, "c47", "plunder.sure", {size.width / 2, size.height / 2 - 150}});
}
