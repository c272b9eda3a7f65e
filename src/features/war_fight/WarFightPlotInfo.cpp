/*
 * Lists the plots that can be paid for with the chosen currency, shows details of the selected
 * one, and counts down those that are running. The page waits for its picture sheet before it
 * builds the list, so `m_list` is null for a while and the payment buttons have to allow for that.
 * Changing the currency rebuilds the list, because both the prices and the set of plots depend on
 * it. A timer refreshes the remaining uses and the countdowns, finding each label by plot id in
 * `m_timerLabels`.
 */
#include "features/war_fight/WarFightPlotInfo.h"

#include "config/lookups/worldMap.h"
#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightPlots.h"
#include "state/war_fight.h"
#include "state/WorldWar.h"
#include "ui/Countdown.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

using namespace Protocol;
using namespace WarFight;

static const DialogTab<WarFightPlotInfo> NAMELESS{Tab::WarPlots};

// The details beside the list. It is built empty and filled by `updateInfo` when a row is chosen.
class WarFightPlotInfoPanel : public CCNode, public Widgets {
public:
    WarFightPlotInfoPanel() {
        CCSprite* back = addSized(this, "UI/a/a551_5.png", {190, 349}, {}, BottomLeft);
        addLabel(back, game_str("worldfight.label.text113"), {95, 337}, Straw, 15);
        CCSprite* frame = addSpriteFrame(back, "d783.png", {95, 269});
        m_icon = add(frame, make<CCSprite>(), middle(frame));
        m_icon->setContentSize({96, 96});
        m_icon->setScale(0.85f);
        // The captions are the texts 114 to 116, and `updateInfo` fills the values by the same
        // index. The three rows lie at y = 200, 174 and 148.
        for (size_t i = 0; i < m_values.size(); ++i) {
            CCSprite* row = addSprite(back, "UI/a/a129.png", {95, 200 - 26 * float(i)});
            addLabel(row, numberedText(114 + int64_t(i)), {40, middle(row).y});
            m_values[i] = addLabel(row, "", {127, middle(row).y});
        }
        CCSprite* box = addSized(back, "UI/a/a551_6.png", {178, 128}, {95, 69});
        m_explainLabel = addMultiLineLabel(box, "", {160, 0}, {9, 120}, White, AlignLeft, 16, TopLeft);
    }
    void updateInfo(const CCXMLData& plot) {
        // Without a record the panel keeps the details of the previous plot.
        if (!plot) return;
        const std::string hours = plot.text("plotDuration"), gain = plot.text("gainContribution");
        CCReourceManager::spriteChangeFile(m_icon, "Image/" + plot.text("icon"), "d756.png");
        m_values[0]->setString(plot.text("name"));
        // The table's values are compared as text. A duration or gain of "0" is shown as a dash.
        m_values[1]->setString(hours == "0" ? "-" : game_str("worldfight.label.text117", hours));
        m_values[2]->setString(gain == "0" ? "-" : gain);
        m_explainLabel->setString(plot.text("plotExplain"));
    }

private:
    CCSprite* m_icon;
    std::array<CCLabel*, 3> m_values;
    CCLabel* m_explainLabel;
};

namespace {

class WarFightPlotIntro : public Dialog {
public:
    WarFightPlotIntro() {
        addSprite(this, "UI/a/a200.png", {400, 240});
        addLabel(this, game_str("worldfight.label.text125"), {400, 418}, Straw, 15);
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c52", "", {700, 420}}, {this, &Dialog::menuCloseCallback});
        std::string all;
        for (const CCXMLData& plot : CCDataTools::getWorldMapPlots())
            all += (all.empty() ? "" : "\n\n") + plot.text("name") + ":" + plot.text("plotExplain");
        ScrollList::addTo(this, {113, 60, 580, 340}, [&](ScrollList&, CCNode* top) {
            // The height comes from the finished label, since it depends on how the text wraps.
            return CCSize{
                580,
                addMultiLineLabel(top, all, {580, 0}, {5, 0}, Cream, AlignLeft, 18, TopLeft)->getContentSize().height};
        });
    }
};

CCSprite* makePlotRow(bool isOdd, bool isFramed) {
    CCSprite* row = makeSized(isOdd ? "UI/a/a551_1.png" : "UI/a/a551_2.png", {458, 59});
    if (isFramed) addSized(row, "UI/a/a551_4.png", {452, 56}, middle(row));
    return row;
}

}  // namespace

WarFightPlotInfo::WarFightPlotInfo() : Page(false) {
    s_sharedPlotInfo = this;
    CCSprite* bar = addSized(this, "UI/a/a551.png", {458, 53}, {250, 408});
    addLabel(bar, game_str("worldfight.label.text112"), {229, 41}, Straw, 15);
    addTitles(bar, 108, {50, 115, 180, 265}, 18, 18);
    add(this, CCReourceManager::spriteWithFile("UI/a/a551_7.png"), {730, 270});
    m_infoPanel = add(this, make<WarFightPlotInfoPanel>(), {480, 87});
    m_freeTimesLabel = addLabel(this, "", {15, 60}, Green, AlignLeft, 18);
    m_vipTimesLabel = addLabel(this, "", {15, 40}, Yellow, AlignLeft, 18);
    // Fills both labels before the first tick. There are no rows yet, so no countdown is touched.
    plotTimer();
    auto* menu = add(this, make<MyMenu>());
    addPayment(menu);
    addTextBtn(menu, {1, "c48", "worldfight.label.text122", {610, 50}}, [this] { use(false); });
    addTextBtn(menu, {2, "c48", "worldfight.label.text123", {730, 50}}, [this] { use(true); });
    addTextBtn(menu, {3, "c47", "worldfight.label.text124", {730, 110}}, [] { addToScene(make<WarFightPlotIntro>()); });
    schedule(&WarFightPlotInfo::plotTimer, 0.2f);

    // Runs once the sheet is available, because the rows of hot plots take their animation from
    // it. If it can't be had, `giveUp` runs instead.
    const auto build = [this] {
        m_sheet.emplace("Image/WorldFight/QT068.plist");
        // Plot 0 stands for no wish, so the first row is chosen.
        showList(0, {});
        if (!CCNewBieGuide::takeFirstVisit("77", 22)) return;
        auto* guide = make<CCNewBieGuide>(true);
        for (int step : {22, 23}) guide->loadStep("77", 0, step);
        guide->showRect({350, 52}, 3, 0.5f, false);
        for (int step : {24, 25}) guide->loadStep("77", 0, step);
        guide->showRect({168, 455}, 1.2f, 0.5f, true);
        guide->showJT({168, 435}, 180);
        addToScene(guide, 10001)->beginShow();
    };
    buildWith({"Image/WorldFight/QT068.plist"}, build, [this] { giveUp(100); });
}
void WarFightPlotInfo::addPayment(CCMenu* menu) {
    // The last two frames are the same because the chosen button is disabled, and must look ticked
    // in that state.
    constexpr Frames radio{"d658_1.png", "d658_2.png", "d658_2.png"};
    // Returns the right edge of the caption. Each following element is placed from there, so the
    // line adapts to the length of the texts.
    const auto addCaption = [&](const char* key, float x, ccColor3B color) {
        return x + addLabel(this, game_str(key), {x, 50}, color, AlignLeft, 18)->getContentSize().width;
    };
    float x = addCaption("worldfight.label.text119", 180, Straw);
    m_foodRadio = addTextBtn(menu, {0, radio, "", {x, 50}}, [this] { choosePayment(false); });
    x = addCaption("worldfight.label.text120", x + m_foodRadio->getContentSize().width, Straw) + 20;
    m_goldRadio = addTextBtn(menu, {0, radio, "", {x, 50}}, [this] { choosePayment(true); });
    addCaption("worldfight.label.text121", x + m_goldRadio->getContentSize().width, Yellow);
    // `s_withGold` is static, so the last choice also holds for the next page. Both radio buttons
    // must exist before this call.
    choosePayment(s_withGold);
}
void WarFightPlotInfo::choosePayment(bool withGold) {
    s_withGold = withGold;
    // The button of the current currency is disabled, which marks it and keeps it from being
    // pressed again.
    m_foodRadio->setEnabled(withGold);
    m_goldRadio->setEnabled(!withGold);
    // There is no list yet when the constructor calls this. Later the plot and the scroll position
    // are carried over to the new list.
    if (m_list) showList(chosenPlot(), m_list->getContentOffset());
}
void WarFightPlotInfo::showUses() {
    // Uses beyond the free ones would make the difference negative, so it stops at 0: with 3 free
    // uses and 5 made, the label shows 0 of 3.
    m_freeTimesLabel->setString(game_str(
        "worldfight.label.text118", outOf(std::max<int64_t>(0, Plots::FreeUses - Plots::uses()), Plots::FreeUses)));
    // `usesLeft` can exceed the VIP uses while free ones remain, so the smaller number is shown.
    m_vipTimesLabel->setString(
        game_str("worldfight.label.text372", outOf(std::min(Plots::vipUses(), Plots::usesLeft()), Plots::vipUses())));
}

void WarFightPlotInfo::showList(int plotId, CCPoint offset) {
    // Let go of the old row and labels before `discard` removes the list that they belong to.
    // `offset` is a copy and survives that.
    m_choice.choose(nullptr);
    m_timerLabels.clear();
    discard(m_list);
    m_list = ScrollList::addTo(this, {0, 84, 800, 300}, [&](ScrollList& list, CCNode* top) {
        auto* menu = add(top, make<MyMenu>());
        const auto pressed = list.inView([this](CCObject* row) { choose(static_cast<CCMenuItem*>(row)); });
        int rows = 0;
        for (const CCXMLData& plot : CCDataTools::getWorldMapPlots()) {
            const int id = plot.number("ident");
            // Skipped plots don't advance `rows`, so the visible rows have no gaps and their
            // stripes alternate.
            if (id == Plots::Unlisted || !plot.number(s_withGold ? "costGoldEnable" : "costFoodEnable")) continue;
            const bool isOdd = rows % 2;
            // The third picture is for the disabled state, which marks the chosen row, so it has
            // the frame too.
            auto* row = make<CCMenuItemSprite>(makePlotRow(isOdd, false), makePlotRow(isOdd, true),
                                               makePlotRow(false, true), pressed);
            // The rows hang down from the top at steps of 59, so the third one lies at y = -145.
            // `addPlot` sets the tag that `choose` reads, and so has to come first.
            addPlot(plot, add(menu, row, {250, -27 - 59 * float(rows)}));
            // If `plotId` can't be bought with this currency, no row is chosen and the panel keeps
            // its content.
            if (plotId ? plotId == id : rows == 0) choose(row);
            ++rows;
        }
        return CCSize{800, 59 * float(rows)};
    });
    // An offset of 0 counts as none. The new list may be shorter than the old one: if its
    // `minOffset().y` is -113, an old offset of -100 is restored but -200 is dropped.
    if (offset.y != 0 && offset.y > m_list->minOffset().y) m_list->setContentOffset(offset);
    // Brings the countdowns up to date at once, because the new labels start out hidden.
    plotTimer();
}
void WarFightPlotInfo::addPlot(const CCXMLData& plot, CCMenuItem* row) {
    const int id = plot.number("ident");
    row->setTag(id);
    addCells(row, {plot.text("name"), CCDataTools::getWorldFightPlotType(plot.number("type")).text("name")}, 50, 65,
             18);
    // The currency decides both the column of the table and the colour, so a row is right only
    // until the currency changes.
    addLabel(row, plot.text(s_withGold ? "costGold" : "costFood"), {180, 29.5f}, s_withGold ? Yellow : White, 18);
    // Plots that can run in several cities at once have no countdown here, because each city has its own end time.
    if (id != Plots::Harvest && (id < Plots::Blockade || id > Plots::Unrest))
        (m_timerLabels[uint32_t(id)] = addNumber(row, {265, 29.5f}, Middle, Green))->setVisible(false);
    if (plot.number("isHot") == 1) addLoop(row, "QT068_00", 12, 0.8f, {395, 29.5f});
}
void WarFightPlotInfo::choose(CCMenuItem* row) {
    m_choice.choose(row);
    // The tag is the plot's id, which leads back to its record.
    m_infoPanel->updateInfo(Plots::record(row->getTag()));
}
void WarFightPlotInfo::plotTimer(float) {
    showUses();
    for (const WorldCityPlotInfo& plot : G::s_worldCityPlotlist.plots) {
        // The server's list can contain plots without a label, such as those with one end time per
        // city or those hidden by the currency.
        const auto label = m_timerLabels.find(plot.plotId);
        if (label == m_timerLabels.end()) continue;
        // Measured against the server's time, so the clock of the device doesn't matter. An end
        // time of 1000 at server time 940 leaves 60.
        showCountdown(label->second, plot.endTime - CCDataUitls::serverTime());
    }
}
