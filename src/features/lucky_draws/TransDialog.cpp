/*
 * Shows the rules of a draw and a scrolling list of wins. TransDialog takes the dates and chest
 * rows from G while it is constructed, so the description must have been read before. TalkList
 * starts with the wins stored in G::spinRewardTextVector and grows through addText(). Its lines
 * are placed by their distance from the newest one, so adding a line moves the others, and
 * showEnd() then fits the size and scrolls to the bottom.
 */
#include "features/lucky_draws/TransDialog.h"

#include <algorithm>

#include "engine/CCAction.h"
#include "state/CCDataUitls.h"
#include "state/lucky_draws.h"

TransDialog::TransDialog(bool countsPaid, const char* titleKey) {
    m_background = addSprite(this, "UI/a/a413.png", {400, 240}, Middle, 101);
    const auto [w, h] = m_background->getContentSize();
    addSprite(m_background, "UI/a/a471.png", {w / 2, h / 2 - 60}, Middle, 99);
    addTextBtn(add(this, make<MyMenu>(), {}, 102), {0, "c52", "", {730, 440}}, {this, &Dialog::menuCloseCallback});
    m_texts = add(m_background, make<CCNode>(), {}, 100);
    addLabel(m_texts, game_str(titleKey), {w / 2, h - 20}, {255, 255, 51}, 24);
    // The pieces form one line. Each starts where the one before it ends, as their widths depend
    // on the text.
    float x = 30;
    for (const auto& [text, color] : Pieces{{game_str("lucydial.time"), White},
                                            {CCDataUitls::getTimeYearStr(int32_t(G::spinStartTime)), Green},
                                            {game_str("chaegereward.to"), Green},
                                            {CCDataUitls::getTimeYearStr(int32_t(G::spinEndTime)), Green}}) {
        CCLabel* label = addLabel(m_texts, text, {x, 390}, color, 18);
        label->setAnchorPoint(TopLeft);
        x += label->getContentSize().width;
    }
    // Kept in a member because addExtLable() replaces its text.
    m_contentLabel =
        addMultiLineLabel(m_texts, game_str("lucydial.content"), {w - 70, 0}, {30, 360}, White, AlignLeft, 18, TopLeft);
    addMultiLineLabel(m_texts, game_str(countsPaid ? "lucydial.content3" : "lucydial.content2"), {w - 70, 0}, {30, 310},
                      White, AlignLeft, 18, TopLeft);
    addMultiLineLabel(m_texts, game_str("lucydial.tips"), {w - 200, 0}, {w / 2, 50}, Red, AlignLeft, 18);
    constexpr ccColor3B bright{255, 255, 53};
    float y = 245;
    // In a chest row, place 1 is the gold needed and place 0 is what the player gets for it. y is
    // lowered before use, so the rows are at 220, 195 and so on.
    for (const auto& chest : G::spinExpendNum)
        addRow(m_texts,
               {{game_str(countsPaid ? "lucydial.chongzhi" : "lucydial.xiaofei"), White},
                {to_str(numberAt(chest, 1)) + game_str("gold"), bright},
                {game_str("lucydial.willget"), White},
                {to_str(numberAt(chest, 0)) + game_str("lucydial.timessss"), bright},
                {game_str("lucydial.nomoneyget"), White}},
               {160, y -= 25}, 18);
}
void TransDialog::addExtLable(const std::string& text) {
    // This text fits between the paragraph at 310 and the first chest row at 220.
    addMultiLineLabel(m_texts, text, {600, 50}, {30, 280}, Red, AlignLeft, 15, TopLeft);
    m_contentLabel->setString(game_str("lucydial.content11"));
}

TalkList::TalkList(CCPoint at, int visibleLines) : m_at(at) {
    setDirection(Vertical);
    setAnchorPoint(BottomLeft);
    setPosition(at.x * G::scaleX, at.y * G::scaleY);
    // A line takes 25 units and the margin 10, so 4 lines need a height of 110 before scaling.
    setViewSize({270 * G::scaleX, float(25 * visibleLines + 10) * G::scaleY});
    setDivisors(G::scaleX, G::scaleY);
    for (const Reward& win : G::spinRewardTextVector) {
        const std::string won = win.caption();
        // A stored win doesn't say whether it was an extra reward, so its caption is compared with
        // those of the current extra rewards.
        const bool isExtra = std::ranges::count(G::s_getRewardExt, won, &Reward::caption) > 0;
        addLine(game_str(isExtra ? "lucydial.getreward" : "lucydial.newseven.text4"), won);
    }
    // Needs a separate loop after all lines are added, because placeOf() counts from the end of
    // the list.
    for (size_t line = 0; line < m_lines.size(); ++line) m_lines[line]->setPosition(placeOf(line));
    showEnd();
}
void TalkList::addText(const std::string& caption, const std::string& reward) {
    addLine(caption, reward);
    // With the index one past the end, placeOf() gives a y of -20 at scale 1, one line below the
    // newest place. From there the new line slides in while the others move up by 25.
    m_lines.back()->setPosition(placeOf(m_lines.size()));
    for (size_t line = 0; line < m_lines.size(); ++line) {
        // Several wins can be added in quick succession. Stopping the old move and aiming at an
        // absolute place lets each line end up right even if it was interrupted.
        m_lines[line]->stopAllActions();
        m_lines[line]->runAction(Do::moveTo(0.1f, placeOf(line)));
    }
    showEnd();
}
void TalkList::addLine(const std::string& caption, const std::string& reward) {
    m_lines.push_back(addLabel(this, caption, {}, White, AlignLeft));
    // The reward is a child of the caption, so moving the caption moves both.
    addLabel(m_lines.back(), reward, {120, 10}, Yellow, AlignLeft);
}
CCPoint TalkList::placeOf(size_t line) const {
    // The newest line is at the bottom: three lines have y 55, 30 and 5 at scale 1, where the
    // terms with m_at are zero.
    return {15 + m_at.x * (1 - G::scaleX), 25 * (float(m_lines.size()) - float(line)) - 20 + m_at.y * (1 - G::scaleY)};
}
void TalkList::showEnd() {
    setContentSize({270 * G::scaleX, (25 * float(m_lines.size()) + 15) * G::scaleY});
    setDraggable(m_lines.size() > 5);
    // A zero offset shows the bottom of the content, where the newest win is.
    setContentOffset({});
}
