/*
 * Draws the list, the two panels and the popups of the senior medal dialog. `SeniorMedalTexts`
 * turns a table entry and a level into the texts that list and panels share. The panel methods
 * fill `m_panel` and `m_panelMenu` from the current selection; they keep nothing up to date except
 * the player's feats, so another change of state needs a rebuild. Buttons carry tags by which
 * `OnClick`, `showTip` and the synthesis animation find them.
 */
#include <algorithm>

#include "app/wholePercent.h"
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "features/medals/CSecondMedalDialog.h"
#include "net/messages/character.h"
#include "ui/CTipsNoticeLayer.h"
#include "ui/keepText.h"
#include "ui/NumberTexts.h"

static constexpr ccColor3B Lemon{255, 247, 28};
// `Ring` is the place of the medal icon in the strengthening panel; `TipOffset` shifts popups to
// the right of their button.
static constexpr CCPoint Ring{125, 278}, TipOffset{247, 0};

static std::string bonusName(const CCXMLData& medal) {
    return CCDataTools::getEffectType(medal.number("actType")).text("name");
}

SeniorMedalTexts::SeniorMedalTexts(const CCXMLData& medal, int level, bool addsBonus) {
    // An unowned medal has a level below 0 and is described as at level 1.
    level = std::max(1, level);
    // One bonus number counts per full ten levels: level 35 gives 35 / 10 = 3, so the first three
    // are added up.
    const int sum = int(Medals::sumOfFirst(medal.text("actAttr"), level / 10));
    const int value = int(Medals::valueAt(medal.text("effectValue2"), level)) + (addsBonus ? sum : 0);
    title = game_str("secondMedal.label.medalInfo", medal.text("name"), level);
    // The first effect does not depend on the level; the second is looked up by it.
    first = CCDataTools::getEffectType(medal.number("attrType")).text("display") +
            game_str("secondMedal.label.addInfo", wholePercent(medal.decimal("effectValue")));
    second = CCDataTools::getEffectType(medal.number("attrType2")).text("name") +
             game_str("secondMedal.label.addInfo2", value);
    if (level >= 10) bonus = bonusName(medal) + game_str("secondMedal.label.addInfo2", sum);
}

// The medals that the player owns come first, in the reverse order of the table.
CMedalList::CMedalList(Callback<int> chosen) : m_chosen(std::move(chosen)) {
    for (const CCXMLData& medal : CCDataTools::getXMLRootData(XML_NAME::SeniorMedal).children()) {
        const int id = medal.number("ident");
        // Owned medals go to the front and others to the end: if 1 and 3 of the medals 1 to 4 are
        // owned, the order is 3, 1, 2, 4.
        m_medals.insert(Medals::levelOf(id) < 0 ? m_medals.end() : m_medals.begin(), id);
    }
}
CCSize CMedalList::OnInit() {
    constexpr float rowHeight = 95;
    m_menu = add(m_content, make<MyMenu>());
    const float height = rowHeight * float(m_medals.size());
    // Rows run downward from the origin of the content: -85, -180, -275.
    float y = -85;
    for (const int id : m_medals) {
        const CCXMLData medal = CCDataTools::getSeniorMedalById(id);
        const int level = Medals::levelOf(id);
        // The rows have no line for the bonus, so the second effect includes it.
        const SeniorMedalTexts texts(medal, level, true);
        auto* row = make<CCMenuItemSprite>(makeSprite("UI/a/a219.png"), makeSprite("UI/a/a219.png"),
                                           Callback<CCObject*>(this, &CMedalList::menuBtnCallback));
        row->setTag(id);
        add(m_menu, row, {160, y});
        CCSprite* icon = addSpriteFrame(row, Medals::frameOf(medal), {54, 41});
        addMultiLineLabel(row, game_str("secondMedal.label.name", texts.title), {170, 20}, {177, 68}, White, AlignLeft,
                          15);
        addMultiLineLabel(row, game_str("secondMedal.label.effect", texts.first), {220, 20}, {203, 48}, Cream,
                          AlignLeft, 15);
        addMultiLineLabel(row, texts.second, {220, 20}, {248, 31}, Cream, AlignLeft, 15);
        if (level < 0)
            icon->setOpacity(100);
        else
            addSprite(row, "UI/a/a220.png", {250, 70});
        y -= rowHeight;
    }
    return {0, height};
}
void CMedalList::mark(int medalId) {
    // Finds the row by its tag, so `OnInit` must have built the menu.
    CCNode* row = m_menu->getChildByTag(medalId);
    discard(m_frame);
    if (row) m_frame = addSpriteFrame(row, "d601.png", {136, 45}, Middle, 1);
}

// A popup that lists the bonus of every tenth level up to 100. A touch beside the popup closes it.
class CTipsNoticeLayerExt : public CCLayer, Widgets {
public:
    CTipsNoticeLayerExt(const std::vector<std::string>& lines, CCPoint at, int level) {
        CCSize line;
        for (size_t i = 0; i < lines.size(); ++i) {
            CCLabel* label =
                addLabel(this, lines[i], at + CCPoint{5, 75 - 16 * float(i)}, int(i) < level / 10 ? Lime : Cream, 15);
            reorderChild(label, 2);
            // The first line's size stands for the rest when the plate is scaled.
            if (i == 0) line = label->getContentSize();
        }
        // Being a menu item without a callback, the plate takes touches on itself and does nothing
        // with them.
        auto* plate = make<CCMenuItemSprite>(makeSprite("d679.png"), makeSprite("d679.png"), nullptr);
        const CCSize size = plate->getContentSize();
        // The extra 0.1 leaves a margin around the text: a line twice as wide as the plate gives a
        // scale of 2.1.
        plate->setScale(line.width / size.width + 0.1f, float(lines.size()) * line.height / size.height + 0.1f);
        add(add(this, make<MyMenuNotPass>(), {}, 1), plate, at);
        setTouchEnabled(true);
    }
    void registerWithTouchDispatcher() override { TouchDispatcher::shared().addTargeted(this, 0, false); }
    bool ccTouchBegan(CCTouch*) override {
        removeFromParent();
        // False declines the touch, which is not swallowed either, so a button beneath can still
        // react to it.
        return false;
    }
};

CCMenuItem* CSecondMedalDialog::addIcon(CCMenu* menu, int tag, const CCXMLData& medal, CCPoint at, bool isPale) {
    const std::string frame = Medals::frameOf(medal);
    auto* icon = make<CCMenuItemSprite>(makeSprite(frame), makeSprite(frame),
                                        Callback<CCObject*>(this, &CSecondMedalDialog::menuBtnCallback));
    icon->setTag(tag);
    icon->setOpacity(isPale ? 100 : 255);
    return add(menu, icon, at, 2);
}

void CSecondMedalDialog::createStrengthenPanel() {
    const CCXMLData senior = medal();
    const int level = std::max(1, Medals::levelOf(m_medalId));
    const CCXMLData step = CCDataTools::getJunYinEXPById(level);
    m_panel = addSprite(this, "UI/a/a542.png", {378, 11}, BottomLeft, 1);
    CCMenu* menu = m_panelMenu = add(m_panel, make<MyMenuNotPass>(), {}, 2);
    auto* ring = make<CCMenuItemSprite>(
        makeSprite("UI/a/a541.png"), makeSprite("UI/a/a541.png"), Callback<CCObject*>([this, senior, level](CCObject*) {
            std::vector<std::string> lines;
            // Each line shows the bonus of its own step, not the sum up to it.
            for (int tens = 1; tens <= 10; ++tens)
                lines.push_back(game_str("secondMedal.label.medalInfo1", 10 * tens, bonusName(senior),
                                         int(Medals::valueAt(senior.text("actAttr"), tens))));
            addChild(make<CTipsNoticeLayerExt>(lines, Ring + TipOffset, level), 200);
        }));
    add(menu, ring, Ring, 1);
    addIcon(menu, Icon, senior, Ring, false);
    // One ring part per full ten levels, capped at 10 because there are ten pictures: level 35
    // shows three, level 150 ten.
    for (int tens = 1; tens <= std::min(level / 10, 10); ++tens)
        addSprite(m_panel, "UI/a/a541_" + twoDigits(tens) + ".png", Ring, Middle, 3);
    addMultiLineLabel(m_panel, SeniorMedalTexts(senior, level).title, {200, 20}, {125, 180}, {51, 204, 255},
                      AlignCentre, 18);

    // Returns the label with the number, so that `keepText` can update the player's feats.
    const auto addFeats = [&](const char* key, uint32_t feats, float y) {
        CCSprite* row = addSprite(m_panel, "UI/a/a542_01.png", {130, y});
        addMultiLineLabel(row, game_str(key), {91, 25}, {43, 12}, Cream, AlignCentre, 18);
        return addMultiLineLabel(row, to_str(feats), {121, 20}, {155, 12}, Lemon, AlignCentre, 18);
    };
    if (step) addFeats("secondMedal.label.needFeat", uint32_t(step.number("exp")), 150);
    keepText(addFeats("secondMedal.label.curFeat", G::charInfo.feats, 120), [] { return to_str(G::charInfo.feats); });
    if (step)
        addMultiLineLabel(m_panel, game_str("secondMedal.label.discountTips", 30, step.number("retrn")), {250, 20},
                          {148, 80}, Lemon, AlignCentre, 18);
    // No gold option at the highest level, where `strengthenMenuCallback` refuses anyway.
    if (level != 150) {
        CCMenuItem* box = addTextBtn(menu, {SpendGold, "c206", "", {30, 80}});
        if (m_spendsGold) addSpriteFrame(box, "d603.png", {27, 28});
    }
    addTextBtn(
        menu,
        {Strengthen, {"c47_1.png", "c47_2.png", "c47_2.png"}, "secondMedal.label.strengthening", {210, 28}, Cream});
    addEffects(level);
}
// Lists the effects of the medal at this level and, below level 120, at the next.
void CSecondMedalDialog::addEffects(int level) {
    const auto addLine = [this](const std::string& text, CCPoint at, ccColor3B color = White, float size = 15) {
        addMultiLineLabel(m_panel, text, {150, 20}, at, color, AlignLeft, size);
    };
    // A heading at `y` with two effects below it: 240, 220 and 200 for the first block.
    const auto addBlock = [&](const char* key, const SeniorMedalTexts& texts, float y) {
        addLine(game_str(key), {323, y}, Lemon, 18);
        addLine(texts.first, {348, y - 20});
        addLine(texts.second, {348, y - 40});
    };
    const SeniorMedalTexts now(medal(), level);
    addLine(now.title, {323, 310});
    addLine(game_str("secondMedal.label.effect2"), {323, 290});
    // The bonus has its own line here, so `now` is made without adding it to the second effect.
    addLine(now.bonus, {348, 270});
    addBlock("secondMedal.label.curInfo", now, 240);
    if (level < 120) addBlock("secondMedal.label.nextInfo", {medal(), level + 1}, 170);
}

void CSecondMedalDialog::createSynthesisPanel() {
    const CCXMLData senior = medal();
    constexpr CCSize socket{92, 92};
    const int parts[] = {senior.number("mm1"), senior.number("mm2")};
    const bool isOwned = Medals::isOwned(m_medalId);
    m_panel = addSprite(this, "UI/a/a543.png", {378, 11}, BottomLeft, 1);
    CCMenu* menu = m_panelMenu = add(m_panel, make<MyMenuNotPass>(), {}, 2);
    // A menu item's content size decides its touch area, so the icons get the size of the socket
    // whatever their picture.
    addIcon(menu, Icon, senior, {214, 294}, !isOwned)->setContentSize(socket);
    bool hasAll = true;
    for (int i = 0; i < 2; ++i) {
        const bool isThere = Medals::isOwned(parts[i]);
        // The loop index picks the tag, and the icons stand at x 147 and 281. A tap on a pale one
        // leads to the question in `showMedalInfo1`.
        addIcon(menu, FirstIngredient + i, CCDataTools::getMedalInfoById(parts[i]), {147 + 134 * float(i), 150},
                !isThere)
            ->setContentSize(socket);
        hasAll &= isThere;
    }
    // This is the check that `synthesisMenuCallback` relies on.
    addTextBtn(menu, {Synthesize, {"c47", 3}, "secondMedal.label.synthesis", {205, 40}, Cream, 21})
        ->setEnabled(hasAll && !isOwned);
}

void CSecondMedalDialog::showTip(int button, const std::string& text) {
    // The tag must belong to a button of the current panel, whose position places the tip.
    addChild(make<CTipsNoticeLayer>(text, m_panelMenu->getChildByTag(button)->getPosition() + TipOffset), 200);
}
