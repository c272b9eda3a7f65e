// A screen for combining etchings. Only its close button does anything.
#include "ui/CCDialogUiExt.h"

class CCEtchSysthesisDialog : public CCDialogUiExt<CCEtchSysthesisDialog> {
    // Each row takes three tags in succession, because `addKind` uses `tag`, `tag + 1` and `tag +
    // 2`: 2 to 4 for the upper row and 5 to 7 for the lower one. A further row would have to start
    // at FirstOfRows + 6.
    enum { Leave = 1, FirstOfRows };

    void OnInit() override {
        buildWith({"UI/a/a794.png"}, {this, &CCEtchSysthesisDialog::OnInitUi},
                  [] { addConfirmDialogToScene(1, game_str("download.texttext1"), 16); });
    }
    // The answer doesn't matter: the dialog closes in either case.
    void OnConfirmDialog(int) override { Close(); }
    void OnClick(int tag) override {
        if (tag == Leave) Close();
    }
    void OnInitUi() {
        CCSprite* back = addSprite(this, "UI/a/a794.png", {400, 240});
        // Children are placed from the lower left corner of `back`, so the heading sits 15 below
        // its top edge and the close button near its upper right corner.
        const CCSize size = back->getContentSize();
        auto* menu = add(back, make<MyMenuNotPass>(), {}, 50);
        addLabel(back, game_str("etch.synthesis.text1"), {size.width / 2, size.height - 15}, Yellow, 20);
        const auto addKind = [&](const char* name, const char* choice, int tag, float y) {
            addLabel(back, game_str(name), {400, y}, Yellow, AlignLeft, 20);
            addTextBtn(menu, {tag, "c72", choice, {210, y}, Yellow, 16});
            addLabel(back, game_str("etch.synthesis.text4"), {600, y}, Yellow, AlignLeft, 20);
            addTextBtn(menu, {tag + 1, "c72", "etch.synthesis.text5", {450, y}, Yellow, 16});
            addTextBtn(menu, {tag + 2, "c72", "etch.synthesis.text6", {600, y}, Yellow, 16});
        };
        addKind("etch.synthesis.text2", "etch.synthesis.text9", FirstOfRows, 300);
        addKind("etch.synthesis.text3", "etch.synthesis.text10", FirstOfRows + 3, 200);
        addLabel(back, game_str("etch.synthesis.text7"), {size.width / 2, 100}, Yellow, 20);
        addTextBtn(menu, {Leave, "c52", "", {size.width - 10, size.height - 10}});
    }
};
// The lambda lets code that can't name the class open the dialog.
static const Opens<CCEtchSysthesisDialog> NAMELESS{[] { CCEtchSysthesisDialog::addDialogToScene(); }};
