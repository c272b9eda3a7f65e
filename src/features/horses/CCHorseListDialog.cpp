/*
 * Lists the bloodlines as buttons in a scrolling view inside the dialog. A tap on a button writes
 * the matching horse to `G::s_horseId`, the selection shared with the stable, and closes the
 * dialog through the pointer that the view keeps. A tap outside the panel closes it without a
 * change.
 */
#include "features/horses/CCHorseListDialog.h"

#include "engine/liesOn.h"
#include "features/horses/Horses.h"
#include "state/horses.h"
#include "ui/CCDialogViewUiExt.h"

static const Opens<CCHorseListDialog> NAMELESS{[] { CCHorseListDialog::addDialogToScene(); }};

namespace {

class CCHorseView : public CCDialogViewUiExt {
public:
    explicit CCHorseView(CCHorseListDialog* dialog) : m_dialog(dialog) {}

private:
    CCSize OnInit() override {
        CCMenu* menu = add(m_content, make<MyMenu>(), {}, 8);
        float height = 0;
        // Rows are 50 high and run downwards from y = -30, so the first three lie at -30, -80 and
        // -130. The returned height for three rows is 150.
        for (const CCXMLData& blood : Horses::shownBloods()) {
            const int ident = blood.number("ident"), horse = CCDataTools::getHorseIdentByBlood(ident);
            const bool isShown = horse == G::s_horseId;
            const ccColor3B color = isShown ? White : Horses::colorOf(blood);
            CCMenuItem* button =
                addTextBtn(menu, {Horses::BloodTag + ident, {"c334", 3}, "", {380, -30 - height}, color, 14});
            getTextBtnLabel(button)->setString(blood.text("name"));
            // The horse already on show can't be selected again.
            button->setEnabled(!isShown);
            addMarks(button, horse);
            height += 50;
        }
        return {0, height};
    }
    // A horse that the player doesn't own gets one mark only. The marks for training and for the
    // top level apply to owned horses and can appear together, because they sit on different
    // sides.
    static void addMarks(CCNode* button, int horse) {
        const auto [width, height] = button->getContentSize();
        if (!CCDataTools::isHaveHorse(horse)) {
            addSpriteFrame(button, "d998.png", {width - 20, height / 2});
            return;
        }
        if (Horses::isTrainHorse(horse)) addSpriteFrame(button, "d471.png", {width - 20, height / 2});
        if (Horses::Stars(horse).isTop()) addSpriteFrame(button, "d1015.png", {width / 4 - 16, height / 2});
    }
    void OnClick(int tag) override {
        // Subtracting `BloodTag` undoes the sum used for the button's tag. If no horse is found
        // for the bloodline, the selection stays as it was, but the dialog still closes.
        if (const int horse = CCDataTools::getHorseIdentByBlood(tag - Horses::BloodTag)) G::s_horseId = horse;
        m_dialog->Close();
    }

    CCHorseListDialog* const m_dialog;
};

}  // namespace

void CCHorseListDialog::OnInit() { m_panel = addSprite(this, "UI/a/a785.png", {400, 240}); }
void CCHorseListDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    views.push_back({make<CCHorseView>(this), {325, 42}, {150, 400}});
}
void CCHorseListDialog::OnDragEnd(int, CCPoint at) {
    if (!liesOn(m_panel, at)) Close();
}
