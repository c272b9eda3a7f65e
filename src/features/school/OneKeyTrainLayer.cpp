/*
 * Builds a small form around one text field, whose content is the only record of the chosen
 * number. The buttons read it through `count` and write it through `set`. Confirming passes the
 * number to `start` and removes the form.
 */
#include "features/school/OneKeyTrainLayer.h"

#include "features/school/School.h"
#include "ui/TextFieldTTFDefaultTest.h"
#include "ui/withIcon.h"

OneKeyTrainLayer::OneKeyTrainLayer(int limit, Callback<int> start) {
    CCSprite* panel = addSprite(this, "UI/a/a145.png", {400, 240}, Middle, 2);
    const CCPoint top{middle(panel).x, panel->getContentSize().height};
    addLabel(panel, game_str("wifeandson.onekeytrain"), top - CCPoint{0, 11}, White, 18);
    addLabel(panel, game_str("wifeandson.onekeytraintips"), top - CCPoint{0, 40}, White, 18);
    addMultiLineLabel(panel, game_str("wifeandson.onekeytrainCon"), {450, 0}, {top.x, 110}, White, AlignLeft);
    addSprite(panel, "UI/a/a318.png", {150, 180}, Middle, 200)->setScaleY(0.7f);
    auto* field = addTextField(panel,
                               {.at = {150, 180},
                                .touchArea = {66, 150, 281, 46},
                                .text = to_str(limit),
                                .placeholder = game_str("area.input.prompt"),
                                .size = 24,
                                .most = 3},
                               nullptr, 200);
    // An empty field or one without leading digits counts as 0.
    const auto count = [field] { return std::atoi(field->getText().c_str()); };
    const auto set = [field](int value) { field->setText(to_str(value)); };

    CCMenu* menu = add(panel, make<MyMenu>(), {}, 10);
    // With a limit of 30, 29 becomes 30, while 30, 45 and negative numbers all become 30 as well.
    withIcon(addTextBtn(menu, {0, "c63", "", {350, 180}},
                        [=] { set(count() >= 0 && count() < limit ? count() + 1 : limit); }),
             "d388.png");
    // Stops at 0, which the confirm button refuses.
    withIcon(addTextBtn(menu, {0, "c63", "", {420, 180}}, [=] { set(std::max(count() - 1, 0)); }), "d386.png");
    addTextBtn(menu, {0, "c62", "dialog.supercampaign.text20", {500, 180}, White}, [=] { set(limit); });
    addTextBtn(menu, Harem::button("c48", "seatrade.nosure", {400, 50}), [this] { menuCloseCallback(); });
    addTextBtn(menu, Harem::button("c47", "dialog.dynamic.text2", {180, 50}), [this, count, start] {
        // The form stays open after a refusal, so the player can correct the number.
        if (count() <= 0) return refuse("wifeandson.onekeytraintips");
        // Runs before the removal, because this callback and its copy of `start` belong to a
        // button of the form.
        start(count());
        removeFromParent();
    });
}
