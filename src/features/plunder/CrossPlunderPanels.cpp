/*
 * Builds and refreshes the war's number panel and its list of fights. The first dialog creates its
 * labels and skill icons in OnInit; showNumbers then fills them and stores two end times, from
 * which OnTick works out the clocks. A press on a skill starts a timer: lifting the finger before
 * it fires hands the skill to m_release, lifting it later only closes the explanation. The second
 * dialog keeps a bounded list, which a scroll view draws with one replay button per fight.
 * showNumbers uses nodes made in OnInit, so it must run later.
 */
#include "features/plunder/CrossPlunderPanels.h"

#include "config/lookups/skills.h"
#include "engine/CCProgressBar.h"
#include "engine/liesOn.h"
#include "features/plunder/CrossPlunder.h"
#include "state/CCDataUitls.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Numbers.h"
#include "ui/TextLines.h"

void CCCrossPlunderInformationDialog::OnInit() {
    m_backdrop->setVisible(false);
    for (int i = 0; i < 3; ++i) {
        CCSprite* row = addSprite(this, "UI/a/a714.png", {125, 465 - 28 * float(i)});
        // Labels are stored row by row, left before right. showNumbers fills them by index, so its
        // texts must keep this order.
        for (float x : {390.f, 540.f}) m_numbers.push_back(addLabel(row, "", {x, middle(row).y}, White, AlignLeft, 13));
    }
    CCSprite* clocks = addSprite(this, "UI/a/a714.png", {125, 381});
    const auto addClock = [clocks](float x, const char* key) {
        CCNode* line = addLabelLine(clocks, {x, 18}, 13, LeftMiddle, {{game_str(key), White}, {" ", {102, 255, 255}}});
        // The last piece of the line is the clock itself; its blank is overwritten by OnTick.
        return static_cast<CCLabel*>(line->getChildren().back());
    };
    m_endTimeLabel = addClock(40, "crossplunder.battlefield10");
    m_coolDownLabel = addClock(190, "crossplunder.battlefield11");
    addLabel(this, game_str("crossplunder.battlefield3"), {440, 90}, Green, AlignRight, 13);

    const auto skills = CCDataTools::getPlunderSkillItems();
    // The row of icons ends at x = 770 however many skills there are. With three skills x starts
    // at 590, and the icons land at 650, 710 and 770.
    float x = 770 - 60 * float(skills.size());
    // m_pressed points into this vector, so nothing may be added to it once touches can arrive.
    for (const CCXMLData& skill : skills)
        m_skillItems.push_back({skill.number("ident"), skill.number("cost"), skill.text("name"), skill.text("explain"),
                                addSprite(this, "Image/" + skill.text("icon"), {x += 60, 55})});
    m_skillHighlight = addSpriteFrame(this, "c51.png", {});
    m_skillHighlight->setScale(0.75f);
    hideSkillHighlight();

    CCSprite* fury = addSpriteFrame(this, "b42_1.png", {660, 15});
    m_furyBar = add(fury, make<CCProgressBar>(makeSprite("b42_3.png")), middle(fury) + CCPoint{2, 3});
    m_furyLabel = addLabel(fury, "", middle(fury), White, 13);
}

void CCCrossPlunderInformationDialog::showNumbers(const Protocol::Packet_S2C_CrossServerPlunderWarSynCredit& credit,
                                                  int64_t endTime) {
    const std::string texts[] = {game_str("crossplunder.battlefield4", credit.hanRes, 100),
                                 game_str("crossplunder.battlefield5", credit.panRes, 100),
                                 game_str("crossplunder.battlefield6", credit.hanStreakNum),
                                 game_str("crossplunder.battlefield7", credit.panStreakNum),
                                 game_str("crossplunder.battlefield8", credit.streakNum),
                                 game_str("crossplunder.battlefield9", credit.integral)};
    for (size_t i = 0; i < m_numbers.size(); ++i) m_numbers[i]->setString(texts[i]);
    m_furyBar->setPercentage(float(credit.fury));
    m_furyLabel->setString(outOf(credit.fury, 100));
    m_endTime = endTime;
    m_coolDownEnd = credit.colddownTimestamp;
    // Refreshes the clocks at once instead of leaving the old times until the next tick.
    OnTick();
}
void CCCrossPlunderInformationDialog::OnTick() {
    using namespace CCDataUitls;
    // Times already past count as 0, and the upper bound keeps the cast to 32 bits from
    // overflowing.
    const auto until = [](int64_t time) { return int32_t(std::clamp<int64_t>(time - serverTime(), 0, INT32_MAX)); };
    const int32_t left = until(m_endTime), rest = until(m_coolDownEnd);
    m_endTimeLabel->setString(left < 3600 ? getTimeMiniteStr(left) : getTimeHourStr(left));
    // Unlike the end time, the cool-down is shown without its hours.
    m_coolDownLabel->setString(rest > 0 ? getTimeMiniteStr(rest % 3600) : game_str("crossplunder.battlefield15"));
}

// Returns a pointer into m_skillItems, or null if the point is on no icon. OnSwallowsTouches
// relies on the null to let other touches through.
auto CCCrossPlunderInformationDialog::skillAt(CCPoint onScreen) const -> const stuSkillItem* {
    for (const stuSkillItem& skill : m_skillItems)
        if (liesOn(skill.iconSprite, onScreen)) return &skill;
    return nullptr;
}
// Returns 0 for a press beside the icons and leaves m_pressed as it was. OnDragEnd therefore
// checks the ident before it uses m_pressed.
int CCCrossPlunderInformationDialog::OnDragBegin(CCPoint at) {
    const stuSkillItem* skill = skillAt(at);
    if (!skill) return 0;
    m_pressed = skill;
    m_pressPos = convertToNodeSpace(at);
    scheduleOnce(&CCCrossPlunderInformationDialog::tickTimeShowLongPressTip, 0.7f);
    return skill->ident;
}
void CCCrossPlunderInformationDialog::tickTimeShowLongPressTip(float) {
    if (m_tipLayer) return;
    auto* text =
        make<CCLabel>(game_str("crossplunder.battlefield12", m_pressed->name, m_pressed->cost, m_pressed->explain), 16,
                      CCSize{420, 0}, AlignLeft);
    const float height = text->getContentSize().height;
    // The tip lies to the left of the finger, 430 wide and 10 higher than its wrapped text.
    m_tipLayer =
        add(this, make<CCLayerColor>(ccColor4B{0, 0, 0, 180}, 430.f, height + 10), m_pressPos - CCPoint{430, 0}, 100);
    add(m_tipLayer, text, {5, height + 5})->setAnchorPoint(TopLeft);
}
void CCCrossPlunderInformationDialog::OnDragEnd(int ident, CCPoint) {
    // Must come first, or a short tap would still open the tip after the finger has left.
    unschedule(&CCCrossPlunderInformationDialog::tickTimeShowLongPressTip);
    // An open tip means that this was a long press, which must not release the skill.
    if (m_tipLayer) return discard(m_tipLayer);
    if (ident < 1 || m_taps.noteHastyTap(ident)) return;  // a second tap could cancel the first
    m_skillHighlight->setPosition(m_pressed->iconSprite->getPosition());
    m_skillHighlight->setVisible(true);
    // Called last, so that a callback that hides the highlight has the final say.
    m_release(ident);
}

class CCCrossPlunderHistoryView : public CCDialogViewUiExt {
public:
    // Copies the list, so a button's tag keeps pointing to the fight it was drawn for even after
    // the dialog drops old records.
    explicit CCCrossPlunderHistoryView(const std::vector<CCCrossPlunderHistoryDialog::Record>& history)
        : m_history(history) {}

private:
    CCSize OnInit() override {
        auto* menu = add(m_content, make<MyMenu>(), {}, 50);
        for (size_t i = 0; i < m_history.size(); ++i) {
            const float y = 333 - 40 * float(i);
            addMultiLineLabel(m_content, game_str("crossplunder.history1", m_history[i].winner, m_history[i].loser),
                              {215, 0}, {570, y}, White, AlignLeft, 16, TopLeft);
            // Tags start at 1, so OnClick subtracts 1 to get the index.
            addLabelBtn(menu, int(i) + 1, game_str("crossplunder.history2"), {750, y - 24}, Yellow);
        }
        return {0, 40 * float(m_history.size())};
    }
    void OnClick(int tag) override {
        Lanes::replay(CCDataUitls::convertReportIdToStr(m_history[size_t(tag - 1)].battleId));
    }

    const std::vector<CCCrossPlunderHistoryDialog::Record> m_history;
};

void CCCrossPlunderHistoryDialog::OnInit() {
    m_backdrop->setVisible(false);
    m_frameSprite = addSprite(this, "UI/a/a715.png", {692, 426});
}
void CCCrossPlunderHistoryDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    views.push_back(
        {.view = make<CCCrossPlunderHistoryView>(m_history), .at = {586, 375}, .size = {215, 105}, .fromTop = false});
}
bool CCCrossPlunderHistoryDialog::OnSwallowsTouches(CCPoint at) { return liesOn(m_frameSprite, at); }
void CCCrossPlunderHistoryDialog::addHistoryRecord(Record record) {
    // A record counts as a duplicate only if both names and the battle id match.
    if (std::ranges::count(m_history, record)) return;
    m_history.push_back(std::move(record));
    // The oldest record is at the front: adding the 101st removes the first.
    if (m_history.size() > MostRecords) m_history.erase(m_history.begin());
    RefreshView(0);
}
