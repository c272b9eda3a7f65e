/*
 * Builds the screen for the army in `G::army`: its portrait and talk, a table of merit, attacks,
 * gain and chance, the effects of the soul beasts, and the buttons. The constructor creates all
 * widgets once. Those that depend on the army's state start hidden or empty, and members keep most
 * of them for later updates. `OnClick` turns the tag of a button into an attack, a sweep, a reset
 * or another dialog.
 */
#include "features/campaign_battles/CCArmyDialog.h"

#include <algorithm>

#include "config/CCGameEntityManager.h"
#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "config/lookups/types.h"
#include "config/numberedKey.h"
#include "features/walkthroughs/CReportDialog.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/events.h"
#include "state/newDay.h"
#include "state/rewards.h"
#include "ui/CheckBox.h"
#include "ui/eachChange.h"
#include "web/CCReourceManager.h"

static constexpr ccColor3B Leek{204, 255, 153};

CCArmyDialog::CCArmyDialog(int campaignId, int mode, const CCXMLData& troops) : m_campaignId(campaignId), m_mode(mode) {
    addLabel(this, G::army.text("name"), {400, 442}, Straw, 18);
    if (G::g_HardArmyDoubleReward && mode == Hard) addSpriteFrame(this, "d1038.png", {100, 400}, Middle, 100);
    buildArmy();
    buildInfo(troops);
    buildButtons();
    // Comes after the build methods, because the pointers to most buttons have no value until
    // `buildButtons` has run.
    eachChange(this, countedDay, [this] { showStage(); });
}

void CCArmyDialog::buildArmy() {
    CCSprite* panel = addSprite(this, "UI/a/a160.png", {90, 300}, BottomLeft);
    CCSprite* frame = addSprite(panel, "UI/a/a168.png", {27, 6}, BottomLeft);
    const std::string portrait = "Image/" + G::army.text(m_mode == Elite ? "GeneralIcon" : "headIcon");
    add(frame, CCReourceManager::spriteWithFile(portrait, "d756.png"), middle(frame))->setScale(0.8f);
    addMultiLineLabel(panel, G::army.child("Talk").text("TextValue"), {300, 0}, {150, 90}, White, AlignLeft, 16,
                      TopLeft);
}

// The merit for beating this army. An army above the player's level brings more.
static int meritOf(const CCXMLData& army) {
    // The player's level counts as at least 1, so that the division below can't be by zero.
    const double level = army.decimal("lv"), own = std::max(1, G::mainLevel());
    // More than 10 levels above the player gives a fixed 1.5. Otherwise the quotient of the levels
    // counts, but at least 0.75. With a base merit of 100 and a player at level 20, an army at
    // level 31 brings 150, one at 25 brings 125 and one at 10 brings 75.
    const double ratio = level - own > 10 ? 1.5 : std::max(0.75, level / own);
    return int(ratio * army.decimal("baseMerit"));
}
// Takes the first band whose maximum reaches the rate, so the table must list its bands by rising
// maximum. A rate above all of them gives an empty text.
static std::string chanceOf(const CCXMLData& gain) {
    const double rate = gain.decimal("rate");
    for (const CCXMLData& band : CCDataTools::getDropRates())
        if (rate <= band.decimal("max")) return band.text("name");
    return "";
}
// The name of the first item or reward that the army may drop. Empty for most kinds of rewards.
static Widgets::Piece nameOf(const CCXMLData& drop, const CCXMLData& reward) {
    if (drop) {
        const CCXMLData item = CCDataTools::getItemInfo(drop.number("itemId"));
        const std::string color = CCDataTools::getQualityColor(item.number("qualityType"));
        return {item.text("name"), CCDataTools::getColorCCC3(color)};
    }
    const int type = reward.number("costType"), value = reward.number("value");
    if (type == Reward::Material || type == Reward::RareMaterial)
        return {CCDataTools::getMaterialInfo(value).text("name"), White};
    if (type == Reward::ShipMaterial) return {CCDataTools::getMaterialInfo(value).text("name"), Amber};
    if (type == Reward::SkillCard) return {CCDataTools::getSkillCardInfoById(value).text("name"), White};
    return {"", White};
}

void CCArmyDialog::buildInfo(const CCXMLData& troops) {
    const CCXMLData drop = G::army.child("DropItem"), reward = G::army.child("Reward");
    // If the army has both, the drop hides the reward.
    const CCXMLData& gain = drop ? drop : reward;
    // Hard mode shows the number of a reward instead of its chance.
    const bool isCounted = !drop && reward && m_mode == Hard;
    // In the order of the rows: merit, attacks left, name of the gain, and its number or chance.
    // The second stays empty here and is filled in later through `m_attacksLabel`.
    const Piece values[] = {{to_str(meritOf(G::army)), White},
                            {"", White},
                            nameOf(drop, reward),
                            {isCounted ? reward.text("num")
                             : gain    ? chanceOf(gain)
                                       : "",
                             White}};

    CCSprite* panel = addSprite(this, "UI/a/a159.png", {90, 37}, BottomLeft);
    // Returns the label of the value, not the row, so that the caller can change the text later.
    const auto addRow = [&](const char* picture, CCPoint at, const std::string& name, const Piece& value, float nameX,
                            float valueX, float nameSize, float valueSize) {
        CCSprite* row = addSprite(panel, picture, at, BottomLeft);
        const float y = middle(row).y;
        addLabel(row, name, {nameX, y}, Leek, nameSize);
        return addLabel(row, value.first, {valueX, y}, value.second, valueSize);
    };
    const auto nameOfRow = [&](int row) {
        return game_str(numberedKey("lk.army%d", row == 3 && m_mode == Hard ? 4 : row));
    };

    // Converts a share to hundredths of a percent. Without the small summand, 0.57 would become 5699, because 0.57 *
    // 10000 is a little less than 5700 in floating point.
    const auto shareOf = [&](const char* soul) { return int(troops.decimal(soul) * 10000 + 1e-6); };
    const int basalt = shareOf("basaltSoul"), dragon = shareOf("dragonSoul");
    const int rosefinch = troops.number("rosefinchSoul"), tiger = troops.number("tigerSoul"),
              roc = troops.number("rocSoul");
    // The effects are shown together or not at all. Basalt, dragon and rosefinch must all be above
    // 0, and so must tiger or roc.
    const bool hasSouls = basalt > 0 && dragon > 0 && rosefinch > 0 && (tiger > 0 || roc > 0);
    for (int i = 0; i < 4; ++i) {
        // With soul effects, the four rows shrink into two columns at heights 100 and 50, because
        // the effects take up 200 and 150. Without them, the rows form one column at 200, 140, 80
        // and 20.
        const CCPoint cell{40 + 215 * float(i % 2), 50 * float(i / 2)};
        CCLabel* label =
            hasSouls ? addRow("UI/a/a129.png", {cell.x, 100 - cell.y}, nameOfRow(i), values[i], 35, 125, 15, 18)
                     : addRow("UI/a/a169.png", {40, 200 - 60 * float(i)}, nameOfRow(i), values[i], 58, 255, 20, 20);
        if (i == 1) m_attacksLabel = label;
    }
    if (!hasSouls) return;
    // Divides by 100.0 to keep the hundredths: a share of 5725 gives 57.25, where a whole-number
    // division would give 57.
    const auto percent = [](int share) { return to_str(share / 100.0) + "%"; };
    // If both tiger and roc are set, the tiger is shown. The name and the number must follow the
    // same condition.
    const std::pair<const char*, std::string> souls[] = {
        {"lk.army5", "+" + percent(dragon)},
        {"lk.army6", "+" + to_str(rosefinch)},
        {tiger > 0 ? "lk.army7" : "lk.army9", "+" + to_str(tiger > 0 ? tiger : roc)},
        {"lk.army8", "-" + percent(basalt)}};
    for (int i = 0; i < 4; ++i)
        addRow("UI/a/a759.png", {40 + 215 * float(i % 2), 200 - 50 * float(i / 2)}, game_str(souls[i].first),
               {souls[i].second, {53, 255, 196}}, 35, 125, 15, 20);
}

void CCArmyDialog::buildButtons() {
    auto* menu = add(this, make<MyMenu>(), {580, 260});
    const auto addButton = [&](Action tag, const char* key, float y, const Frames& frames) {
        CCMenuItemSprite* button = addTextBtn(menu, {tag, frames, key, {0, y}, Straw, 22});
        button->setAnchorPoint(BottomLeft);
        return button;
    };
    static constexpr Frames plain{"c57_1.png", "c57_2.png", "c72_3.png"};
    // Attack and reset lie in the same place, and so do the paid attack and the sweep. No more
    // than one button of each pair should be visible at a time, so three of them start hidden.
    m_attackButton = addButton(AttackNow, "lk.gj", 70, plain);
    m_resetButton = addButton(Reset, "lk.armydialog.cz", 70, plain);
    m_paidButton = addButton(AttackPaid, "lk.armydialog.text1", -70, plain);
    m_sweepButton = addButton(SweepNow, "lk.armydialog.sd", -70, plain);
    // An army of type `Gate` has no strategy button, so `m_strategyButton` stays null and must be
    // checked before use.
    if (G::army.number("type") != GameCampaginMapInfo::Gate)
        m_strategyButton = addButton(Strategy, "lk.gl", 0, {"c72", 3});
    std::vector<CCMenuItem*> hidden{m_resetButton, m_paidButton, m_sweepButton};
    // No member keeps this button. Its tag `Reports` is the way to find it again in the menu.
    if (G::s_isShare)
        hidden.push_back(
            addTextBtn(menu, {Reports, {"UI/a/share_gonglue.png", "UI/a/share_gonglue.png"}, "", {175, -33}}));
    for (CCMenuItem* button : hidden) {
        menu->reorderChild(button, 2);
        show(button, false);
    }

    m_seeReportToggle = addCheckBox(*this, menu, {0, "c206", "", {30, -205}}, {this, &CCArmyDialog::selectCallback});
    menu->reorderChild(m_seeReportToggle, 3);
    // The tick means the opposite of `G::isSeeReport`: the box is ticked while the flag is false.
    tick(m_seeReportToggle, !G::isSeeReport);
    m_seeReportLabel = addLabel(this, game_str("lk.campass.text3"), {675, 55}, Straw, 20);
    if (m_mode == Normal || m_mode == Hard) buildBuffs(menu);
}
// Flips the flag and the tick together. The box must still have its old tick on entry: if it was
// ticked, `G::isSeeReport` becomes true and the tick goes away.
void CCArmyDialog::selectCallback() {
    G::isSeeReport = isTicked(m_seeReportToggle);
    tick(m_seeReportToggle, !G::isSeeReport);
}

// Adds the icons of the campaign's buffs.
void CCArmyDialog::buildBuffs(MyMenu* menu) {
    float x = 15;
    for (const CCXMLData& buff : CCDataTools::getCampaginCfg(m_campaignId).child("Buffs").children("Buff")) {
        const int type = buff.number("buffType");
        // Moves `x` on before the buff is looked up, so an unknown buff leaves a gap and the
        // others keep their places at 15, 75, 135 and so on.
        const CCPoint at{std::exchange(x, x + 60), -130};
        const CCXMLData info = CCDataTools::getBuffInfoById(type);
        if (!info) continue;
        m_buffTips[type] = buff.text("tooltip");
        // The tag is the buff's type, which may equal an `Action`: type 1 would start an attack in
        // `OnClick`. Hence these buttons have their own callback.
        CCNode* button = addTextBtn(menu, {type, "c56", "", at}, {this, &CCArmyDialog::menuBuffCallback});
        menu->reorderChild(button, 0);
        addPicture(button, "Image/ResType/" + info.text("iconClass") + "_01.png",
                   {.size = {56, 56}, .z = 10, .placeholder = ""});
    }
}
void CCArmyDialog::menuBuffCallback(CCObject* buff) {
    // Buffs of the same type share one tip, the last one read. A buff without a tooltip shows
    // nothing.
    const std::string& tip = m_buffTips[static_cast<CCNode*>(buff)->getTag()];
    if (!tip.empty()) toast(tip);
}

// The check box and the buffs have callbacks of their own, so only the tags of `Action` matter
// here. Other tags do nothing.
void CCArmyDialog::OnClick(int button) {
    switch (button) {
        case AttackNow: return startAttack(Ordinary);
        case Strategy: return openStrategy();
        case AttackPaid: return startAttack(Paid);
        case Reset: return resetAttacks();
        case SweepNow: return startSweep();
        case Reports: CReportDialog::addDialogToScene(); return;
    }
}
