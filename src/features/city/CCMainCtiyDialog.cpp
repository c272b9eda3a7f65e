/*
 * Builds the popup of one building from its configured entry: icon, title, description, cost and
 * time of the next level, and a button for each function that is open to the player. The
 * constructor creates the fixed parts once. After that, `showLevel` rewrites the texts that depend
 * on the level whenever the server reports a level-up, and `updateTimer` runs each second. A
 * button carries its item's position as its tag, and `menuCallback` uses that tag to find the item
 * again.
 */
#include "features/city/CCMainCtiyDialog.h"

#include "config/lookups/city.h"
#include "config/lookups/names.h"
#include "engine/CCLabelBMFont.h"
#include "state/campaign.h"
#include "state/CCDataUitls.h"
#include "ui/CCProgress.h"

static const Opens<CCMainCtiyDialog> NAMELESS{[] { addToScene(make<CCMainCtiyDialog>(Building::Main)); }};

// Tag of the level-up button. The function buttons get tags from 1 upwards in the same menu, so a
// building must have fewer than 100 items.
static constexpr int LevelUp = 100;
static constexpr float LineX = 230;

CCMainCtiyDialog::CCMainCtiyDialog(int building)
    : m_building(building),
      m_info(CCDataTools::getMainCityDialogInfo(building)),
      m_background(addSprite(this, "UI/a/a151.png", {400, 240})),
      m_buttonMenu(add(this, make<MyMenuNotPass>(), {}, 1)) {
    buildPanel();
    buildButtons();
    const auto addTimer = [this](CCPoint at) {
        auto* label = add(this, make<CCLabelBMFont>("", "fonts/arial16.fnt"), at);
        label->setColor({51, 204, 255});
        return label;
    };
    m_harvestTimerLabel = addTimer({310, 170});
    m_draftTimerLabel = addTimer({500, 170});
    // Called once directly, because the schedule fires for the first time after a second and the
    // labels would be empty until then.
    updateTimer();
    schedule(&CCMainCtiyDialog::updateTimer, 1);
    await(
        {S_2_C_CITY_LVLUP}, [this] { showLevel(); }, EachTime);
    // Only the main building has a lock, so the others need none of its widgets.
    if (building != Building::Main) return;
    setMainCityLockUi();
    CCProgress::closeProgress();  // closes the wait indicator of the running scene, if it is open
}

void CCMainCtiyDialog::buildPanel() {
    m_panel = addSprite(m_background, "UI/a/a155.png", {318, 255});
    addSprite(m_background, "UI/a/a156.png", {318, 85});
    const CCSize size = m_background->getContentSize();
    addSprite(m_panel, "UI/a/a157.png", {size.width / 2 + 60, 75});
    CCSprite* frame = addSpriteFrame(m_panel, "d464.png", {103, 125}, Middle, 1);
    // Without a configured entry the panel stays empty and the text labels stay null. `showLevel`
    // returns on the same condition, which keeps it from using them.
    if (!m_info) return;
    if (const std::string icon = m_info.text("icon"); !icon.empty())
        addSpriteFrame(frame, icon, middle(frame))->setScale(m_building == Building::Main ? 0.3f : 0.4f);
    addLabel(m_background, m_info.text("title"), {size.width / 2, size.height - 18}, Straw, 22);

    const auto lines = CCDataTools::getGameHyperText(m_info.text("desc")).children("String");
    for (size_t i = 0; i < lines.size(); ++i) {
        const std::string text = lines[i].text("TextValue");
        CCLabel* line = addLine(150 - 20 * float(i), i == 0 ? 18 : 15, i == 0 ? ccColor3B{156, 201, 176} : White);
        line->setString(i == 0 ? "<" + text + ">" : text);
        // Create the level label after `setString`: its x is the width of the finished heading, so
        // that the level follows directly behind it. A description without lines has no level
        // label.
        if (i == 0)
            m_levelLabel = addLabel(line, "", {line->getContentSize().width, middle(line).y}, White, AlignLeft, 18);
    }
    m_costLabel = addLine(50, 15, {51, 204, 255}, LeftMiddle);
    m_buildTimeLabel = addLine(25, 15, Green, LeftMiddle);
    // The start moves down by 20 for each line above it: after three lines at 150, 130 and 110
    // this text begins at 75.
    m_descriptionLabel = addLine(135 - 20 * float(lines.size()), 15);
    showLevel();
}
CCLabel* CCMainCtiyDialog::addLine(float y, float size, ccColor3B color, CCPoint anchor) {
    return addMultiLineLabel(m_panel, "", {}, {LineX, y}, color, AlignLeft, size, anchor);
}

// Grows with the square of the next level at first and almost linearly later, because of the
// division by `next + 100`. With coefficient 1, raising level 99 to 100 costs 1000 * 10000 / 200 =
// 50000 plus the base cost. The fraction is cut off.
int CCMainCtiyDialog::levelUpCost() const {
    const CCXMLData building = CCDataTools::getGameBuilding(m_building);
    const float next = float(G::buildingLevel(m_building) + 1);
    return int(1000 * float(building.decimal("coefficient")) * next * next / (next + 100) +
               float(building.number("cost")));
}
// Purely quadratic, unlike the cost: with coefficient 1, raising level 9 to 10 takes 4 * 100 = 400
// seconds plus the base time.
int CCMainCtiyDialog::levelUpSeconds() const {
    const CCXMLData building = CCDataTools::getGameBuilding(m_building);
    const float next = float(G::buildingLevel(m_building) + 1);
    return int(float(building.number("buildTime")) + 4 * float(building.decimal("coefficient")) * next * next);
}

// Three linear parts that meet at their borders: level 100 gives 400000, level 200 gives 2400000.
// From level 250 the limit stays at 12400000. If you change one slope, adapt the start value of
// the next part.
int CCMainCtiyDialog::getTradeFoodNum(int level) {
    if (level <= 100) return 4000 * level;
    if (level <= 200) return 400000 + 20000 * (level - 100);
    return 2400000 + 200000 * (std::min(level, 250) - 200);
}
static std::string buildDescription(int building, int level) {
    // `valueAt` is a plain function pointer, so a lambda passed here can't capture anything. The
    // level arrives as its argument.
    const auto nowAndNext = [level](const char* now, const char* next, int (*valueAt)(int)) {
        return game_str(now) + to_str(valueAt(level)) + "\n" + game_str(next) + to_str(valueAt(level + 1));
    };
    switch (building) {
        // Shows only the current value, cut to a whole number: level 10 gives 660.
        case Building::DrillGround: return game_str("intro.drillGround.text1") + to_str(int(60 * level * 1.1));
        case Building::Barracks:
            return nowAndNext("intro.barracks.text1", "intro.barracks.text2", [](int at) { return 1500 * at; });
        case Building::Market:
            return nowAndNext("intro.market.text2", "intro.market.text3", CCMainCtiyDialog::getTradeFoodNum);
        default: return "";
    }
}
void CCMainCtiyDialog::showLevel() {
    if (!m_info) return;
    const int level = G::buildingLevel(m_building);
    const auto captions = CCDataTools::getGameHyperText("castle.lvup.need");
    const auto caption = [&](int which) { return captions.childAt("String", which).text("TextValue"); };
    // The label is null if the description has no lines.
    if (m_levelLabel) m_levelLabel->setString("<" + to_str(level) + game_str("dialog.cg.text18") + ">");
    m_costLabel->setString(caption(0) + to_str(levelUpCost()));
    m_buildTimeLabel->setString(caption(1) + CCDataUitls::getTimeHourStr(levelUpSeconds()));
    m_descriptionLabel->setString(buildDescription(m_building, level));
}

void CCMainCtiyDialog::buildButtons() {
    const CCSize half{middle(m_background).x, middle(m_background).y};
    addTextBtn(m_buttonMenu, {0, "c52", "", {405 + half.width, 210 + half.height}},
               {this, &CCMainCtiyDialog::menuCloseCallback});
    addTextBtn(
        m_buttonMenu,
        {LevelUp, {"c48_1.png", "c48_2.png", "c47_3.png"}, "lvlup", {520 - half.width, 450 - half.height}, Cream},
        {this, &CCMainCtiyDialog::menuLvlupCallback});
    int tag = 0, place = 0;
    for (const CCXMLData& item : m_info.children("Item")) {
        // Count the tag for hidden items too, but `place` only for shown ones. If the second of
        // three items is locked, the third gets tag 3 and place 1: it moves up on the screen, yet
        // its tag still finds the right item.
        ++tag;
        const int campaign = item.number("passcam");
        const bool isOpen = G::mainLevel() >= item.number("lvlLimit");
        // Campaign 0 means that the item needs no campaign, so just the level of the main building
        // counts.
        if (isOpen && (campaign == 0 || G::isPassInstance(campaign))) getMenuItem(place++, tag, item.text("label"));
    }
}
void CCMainCtiyDialog::getMenuItem(int place, int tag, const std::string& caption) {
    // Three buttons to a row: place 4 is the middle of the second row, at x 393 and y 97.
    const CCPoint at{203 + 190 * float(place % 3), 167 - 70 * float(place / 3)};
    auto* button = makeButton({"c47", 3}, caption, White, 18, {}, {this, &CCMainCtiyDialog::menuCallback});
    add(m_buttonMenu, button, at, place)->setTag(tag);
}
