/*
 * Builds the pop-up windows of the board game. Each is a dialog that fills itself in its
 * constructor from the texts it is given, and gets its closing button from one shared helper. The
 * window for rules and battles puts its lines into a list, where the row number links a replay
 * button to the report of its line.
 */
#include "features/travel_board/TravelWindows.h"

#include "features/travel_board/Board.h"
#include "scenes/battle/ReportLink.h"
#include "ui/CCDialogViewUiExt.h"

// `at` is relative to `parent`, which may be a picture inside the window, but the click closes
// `window` itself.
static void addClosingButton(Dialog* window, CCNode* parent, const char* key, CCPoint at, float size = 18) {
    window->addTextBtn(add(parent, make<MyMenuNotPass>(), {}, 4),
                       {0, Board::ButtonFrames, key, at, Board::TextColor, size}, {window, &Dialog::menuCloseCallback});
}

showLayer2::showLayer2(const std::string& iconPath, const std::string& name, const std::string& words) {
    CCSprite* back = addSprite(this, "UI/a/a326.png", {400, 240}, Middle, 2);
    CCSprite* frame = add(back, Board::sizedSprite("UI/a/a113.png", {100, 100}), {80, 90});
    frame->setScale(1.1f);
    addPicture(frame, iconPath, {.scale = 0.8f});
    addLabel(back, name, {80, 23});
    back->reorderChild(addMultiLineLabel(back, words, {310, 0}, {150, 140}, White, AlignLeft, 16, TopLeft), 100);
    addClosingButton(this, back, "plunder.sure", {420, 50}, 15);
}

CTravelOverResult::CTravelOverResult(const std::vector<std::string>& lines) : Dialog(0, 3) {
    add(this, Board::sizedSprite("UI/a/a463.png", {552, 350}), {400, 240}, 1);
    addSpriteFrame(this, "d886.png", {400, 370}, Middle, 2);
    // The lines go down from 330 in steps of 30. The seventh lies at 150, still above the button
    // at 110.
    for (size_t i = 0; i < lines.size(); ++i) addLabel(this, lines[i], {400, 330 - 30 * float(i)}, Green, 18);
    addClosingButton(this, this, "plunder.sure", {400, 110});
}

namespace {
class ExplainInfoList : public CCDialogViewUiExt {
public:
    static constexpr CCSize View{505, 160};
    explicit ExplainInfoList(const std::vector<CTravelPromptLayer::Line>& lines)
        : CCDialogViewUiExt(0, 0), m_lines(lines) {}

    CCSize OnInit() override {
        const float height = 30 * float(m_lines.size());
        // With 3 lines, `height` is 90 and `top` is 117 - 70 = 47, so the rows lie at 47, 17 and
        // -13. From 6 lines on, `height` exceeds the view and `top` stays 117.
        const float top = 117 - std::max(0.f, View.height - height);  // a short list lies at the bottom of the view
        CCMenu* menu = add(m_content, make<MyMenu>());
        for (size_t i = 0; i < m_lines.size(); ++i) {
            const float y = top - 30 * float(i);
            // The fifth and sixth lines get twice the height if they have no report.
            const bool hasReport = !m_lines[i].reportId.empty(), isTall = !hasReport && (i == 4 || i == 5);
            addMultiLineLabel(m_content, m_lines[i].text, {View.width, isTall ? 40.f : 20.f}, {386.5f, y},
                              Board::TextColor, AlignLeft, 15);
            if (hasReport)
                addLabelBtn(menu, int(i), game_str("milleniumprison.attackboss4"), {589.5f, y - 5}, White, 15)
                    ->setAnchorPoint(BottomLeft);
        }
        return {0, height};
    }
    void OnClick(int row) override { ReportLink(m_lines[size_t(row)].reportId).play(ReportKind::Battle); }

private:
    // This is a copy, because clicks read it long after the constructor's argument may be gone.
    const std::vector<CTravelPromptLayer::Line> m_lines;
};
}  // namespace

CTravelPromptLayer::CTravelPromptLayer(const std::string& title, const std::vector<Line>& lines) : Dialog(0, 100) {
    add(this, Board::sizedSprite("UI/a/a327.png", {800, 480}), {400, 240});
    CCSprite* panel = add(this, Board::sizedSprite("UI/a/a145.png", {547, 266}), {400, 240});
    addLabel(this, title, {400, 360}, Board::TextColor, 15);
    addClosingButton(this, panel, "tower.enter.notice16", {260, 30});
    addList(make<ExplainInfoList>(lines), {155, 170}, ExplainInfoList::View);
}
