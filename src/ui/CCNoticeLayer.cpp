/*
 * Floats short messages over the screen and counts the fight force up or down in a panel. A new
 * message gets its place from `makeRoom`, which lifts the whole layer by one line, so the older
 * messages need no moves of their own. Plain labels and rows then fade by `holdAndFade`, while
 * tappable ones stay in the menu. For the fight force, `followForce` starts a timer on
 * `tellForce`. If the number has changed, that opens a new panel, and a second timer on
 * `updateFightForce` counts. Both timers share `m_force`, the number on the panel.
 */
#include "ui/CCNoticeLayer.h"

#include <cstdlib>
#include <utility>

#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Clock.h"
#include "state/fightForce.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/Overlay.h"
#include "ui/tellForceChange.h"
#include "ui/TextLines.h"

static const Opens<CCNoticeLayer> NAMELESS{[] {
    CCNoticeLayer::sharedNoticeLayer()->showCostMsg("notice.delcdtime1", 20, {400, 300});
}};

CCNoticeLayer::CCNoticeLayer(bool swallowingMenu)
    : m_clickable(swallowingMenu ? make<MyMenuNotPass>() : make<CCMenu>()) {
    addChild(m_clickable);
}

// If `z` is 0, the tag also serves as the z order: 119891004 for the first layer and 119891005 for
// the second, which therefore lies above it. A hidden layer becomes visible again here.
static CCNoticeLayer* sharedLayer(int tag, int z, bool swallowingMenu) {
    auto* layer = openOverlay<CCNoticeLayer>(tag, z ? z : tag, nullptr, swallowingMenu);
    scaleToScreen(layer);
    layer->setVisible(true);
    return layer;
}
CCNoticeLayer* CCNoticeLayer::sharedNoticeLayer(int z, bool swallowingMenu) {
    return sharedLayer(SharedTag, z, swallowingMenu);
}
void CCNoticeLayer::carryOver(CCScene* next) {
    auto* layer = findOverlay<CCNoticeLayer>(SharedTag);
    if (!layer) return;
    const int z = layer->getZOrder();
    // False keeps the running actions and timers, so a message that has already waited two seconds
    // begins to fade one second later in the next scene. With true, it would stay there for good.
    layer->removeFromParent(false);
    next->addChild(layer, z, SharedTag);
}
CCNoticeLayer* CCNoticeLayer::sharedNoticeLayer1(int z, bool swallowingMenu) {
    return sharedLayer(119891005, z, swallowingMenu);
}

// For the first message at y = 240, the layer goes up by 24 and the result is 240 - 24 * 1 = 216
// inside the layer. The message thus appears at 240, and the earlier ones lie a line higher. Call
// this once per message, because each call lifts the layer.
CCPoint CCNoticeLayer::makeRoom(CCPoint at) {
    // The layer's position is in the units of its parent. Directly on a scene, one line is
    // therefore 24 * `G::scaleY`. `place` works inside this layer, so it needs no factor.
    const bool onScene = dynamic_cast<CCScene*>(getParent());
    setPosition(getPosition() + CCPoint{0, 24 * (onScene ? G::scaleY : 1)});
    ++m_count;
    return place(at);
}

// The node removes itself after 3 + 1 seconds, but its line isn't given back: `m_count` and the
// layer's position keep growing together, and `place` cancels them out.
static CCAction* holdAndFade() { return Do::sequence({Do::wait(3), Do::fadeOut(1), Do::remove()}); }

void CCNoticeLayer::showMsgCont(CCNode* label, CCPoint at) {
    label->setScale(1);
    add(this, label, makeRoom(at));
    label->runAction(holdAndFade());
}
void CCNoticeLayer::showMsgSCont(const std::string& text, const std::string& color, int fontSize, CCPoint at) {
    showMsgCont(makeLabel(text, float(fontSize), CCDataTools::getColorCCC3(color)), at);
}
void CCNoticeLayer::showMsgCont(const std::string& text, const std::string& color, CCPoint at) {
    showMsgSCont(text, color, 20, at);
}
void CCNoticeLayer::showMsg(const std::string& key, const std::string& color, CCPoint at) {
    showMsgCont(game_str(key), color, at);
}
void CCNoticeLayer::showCostMsg(const std::string& key, int64_t amount, CCPoint at) {
    showMsgCont(game_str(key) + std::to_string(amount) + game_str("sysset.notice.text11"), "0xf0f000", at);
}

// Runs no `holdAndFade`, so the item stays in the menu. The z order grows with `m_count`, so a
// newer message lies over an older one.
CCMenuItem* CCNoticeLayer::addClickable(const std::string& text, const std::string& color, float size, CCPoint at,
                                        Callback<CCObject*> pressed, int tag) {
    auto* item = make<CCMenuItemLabel>(makeLabel(text, size, CCDataTools::getColorCCC3(color)), std::move(pressed));
    item->setTag(tag);
    return add(m_clickable, item, makeRoom(at), m_count);
}
void CCNoticeLayer::showMsgContByClick(const std::string& text, const std::string& color, CCPoint at,
                                       Callback<CCObject*> pressed, int tag) {
    addClickable(text, color, 20, at, std::move(pressed), tag);
}
void CCNoticeLayer::showMsgByClick(const std::string& key, const std::string& color, CCPoint at,
                                   Callback<CCObject*> pressed, int tag) {
    addClickable(game_str(key), color, 20, at, std::move(pressed), tag);
}
void CCNoticeLayer::showMsgContByClickLeftAlignment(const std::string& text, const std::string& color, CCPoint at,
                                                    Callback<CCObject*> pressed, int tag) {
    addClickable(text, color, 15, at, std::move(pressed), tag)->setAnchorPoint(LeftMiddle);
}

// The labels must already have a parent, because this only lays them out and fades them. A row
// calls `makeRoom` once, so it takes a single line however many texts it has.
void CCNoticeLayer::showRow(const std::vector<CCNode*>& row, CCPoint at) {
    layRow(row, makeRoom(at));
    for (CCNode* label : row) label->runAction(holdAndFade());
}
void CCNoticeLayer::showExchangeOrangeMsg(const std::string& text1, const std::string& text2, const std::string& color1,
                                          const std::string& color2, CCPoint at) {
    showRow(addRow(this, {{text1, CCDataTools::getColorCCC3(color1)}, {text2, CCDataTools::getColorCCC3(color2)}}, at),
            at);
}
void CCNoticeLayer::showRoundMsg2(const std::string& text1, const std::string& text2, const std::string& middle,
                                  const std::string& color1, const std::string& color2, CCPoint at,
                                  const std::string& suffix) {
    const ccColor3B outer = CCDataTools::getColorCCC3(color1);
    showRow(addRow(this, {{text1, outer}, {middle, CCDataTools::getColorCCC3(color2)}, {text2 + suffix, outer}}, at),
            at);
}
void CCNoticeLayer::showRoundMsg(const std::string& key1, const std::string& key2, const std::string& middle,
                                 const std::string& color1, const std::string& color2, CCPoint at,
                                 const std::string& suffix) {
    showRoundMsg2(game_str(key1), game_str(key2), middle, color1, color2, at, suffix);
}

void CCNoticeLayer::showBattleReward(const std::string& text1, const std::string& text2, const std::string& text3,
                                     const std::string& color1, const std::string& color2, CCPoint at) {
    CCSprite* strip = addSpriteFrame(this, "f68.png", {}, BottomLeft);
    const ccColor3B outer = CCDataTools::getColorCCC3(color1);
    const auto row = addRow(strip, {{text1, outer}, {text3, CCDataTools::getColorCCC3(color2)}, {text2, outer}},
                            {5, middle(strip).y}, 20, 0);
    const CCRect last = row.back()->boundingBox();
    // The texts begin 5 units from the left edge, and this leaves about as much on the right. If
    // the last text ends at 105.6, the width is floor(100.6) + 10 = 110.
    const float width = std::floor(last.right() - 5) + 10;
    strip->setShownWidth(width);
    // The anchor is the bottom left corner, so half the width is taken off to centre the strip on
    // `at.x`. The integer division keeps that half whole: 111 gives 55.
    strip->setPosition(makeRoom({at.x - float(int(width) / 2), at.y}));
    strip->runAction(Do::sequence({Do::wait(3), Do::remove()}));
}

// An empty piece `{}` has no key and stands for the amount, so a sentence can contain the number
// anywhere, or twice as in `showCollectionRes3`.
void CCNoticeLayer::showLevy(int amount, std::initializer_list<LevyPiece> pieces) {
    std::vector<CCNode*> row;
    for (const auto& [key, extra] : pieces) {
        if (key)
            row.push_back(make<CCLabel>(game_str(key), 16));
        else
            row.push_back(make<CCLabelBMFont>(std::to_string(amount), "fonts/arial16.fnt"));
        row.back()->setColor(extra ? Yellow : Lime);
        addChild(row.back());
    }
    showRow(row, {550, 380});
}
void CCNoticeLayer::showCollectionRes1(int amount) {
    showLevy(amount, {{"dialog.collection.levymoney1"}, {}, {"dialog.collection.levymoney2"}});
}
void CCNoticeLayer::showCollectionRes2(int amount) {
    showLevy(amount, {{"dialog.collection.levygoldmoney1"},
                      {},
                      {"dialog.collection.levygoldmoney2"},
                      {"dialog.collection.levygoldmoney3", true}});
}
void CCNoticeLayer::showCollectionRes3(int amount) {
    showLevy(amount, {{"dialog.collection.levydevotemoney1"},
                      {},
                      {"dialog.collection.levydevotemoney2"},
                      {},
                      {"dialog.collection.levydevotemoney3"}});
}
void CCNoticeLayer::showCollectionRes4(int amount) {
    showLevy(amount, {{"dialog.collection.levyall1"},
                      {},
                      {"dialog.collection.levyall2"},
                      {"dialog.collection.levyall3", true},
                      {"dialog.collection.levyall4"},
                      {},
                      {"dialog.collection.levyall5"}});
}

static constexpr ccColor3B RewardGreen{89, 255, 89};

// Returns nothing if the tables don't contain the reward.
static Widgets::Pieces rewardTexts(const Reward& reward) {
    constexpr int olderItem = 23;
    if (reward.type == Reward::Item || reward.type == olderItem) {
        const CCXMLData item = CCDataTools::getItemInfo(reward.value);
        return item ? Widgets::Pieces{nameInBrackets(item)} : Widgets::Pieces();
    }
    if (reward.name.empty()) return {};
    if (reward.type == Reward::FamousPerson) return {{"[" + reward.name + "]", Green}};
    if (Reward::isThing(reward.type)) return {{reward.caption(), Green}};
    const std::string color = CCDataTools::getRewardInfo(reward.type).text("color");
    // `counted` must put the name at the end, because the part before it is cut off by length to
    // get its own colour. For "50 silver" and the name "silver", 9 - 6 leaves the three characters
    // "50 ".
    const std::string whole = CCDataTools::counted(reward.count, reward.name);
    return {{whole.substr(0, whole.size() - reward.name.size()), RewardGreen},
            {reward.name, color.empty() ? RewardGreen : CCDataTools::getColorCCC3(color)}};
}
// The parameter `count` matters only for things, which get at least 1. For other types, `value` is
// the amount itself: with `ByLevel`, 100 at main level 7 becomes 700 if the type grows.
void CCNoticeLayer::showReward(int type, int value, CCPoint at, Growth growth, int count) {
    if (Reward::isThing(type))
        count = std::max(count, 1);
    else
        count = growth == ByLevel && Reward::grows(type) ? value * G::mainLevel() : value;
    showRewardTexts(rewardTexts(CCDataTools::getRewardIconPathAndNameAndCount(type, value, count)), at);
}
void CCNoticeLayer::showReward(const CCXMLData& row, CCPoint at) { showRewardTexts(rewardTexts(Reward::of(row)), at); }
void CCNoticeLayer::showRewardTexts(Pieces texts, CCPoint at) {
    texts.insert(texts.begin(), {game_str("dialog.active.text15"), RewardGreen});
    showRow(addRow(this, texts, at), at);
}

void CCNoticeLayer::closeFightForce() { discard(m_forcePanel); }
void tellForceChange(int32_t before) { CCNoticeLayer::sharedNoticeLayer()->followForce(before); }
void CCNoticeLayer::followForce(int32_t before) {
    constexpr double patience = 5;  // in seconds; on a bad connection, the server's answer can take that long
    // An earlier call is still being followed. Tell its latest change now, because the next line
    // overwrites `m_toldForce` and the change could get lost.
    if (Clock::steady() < m_followsForceUntil) tellForce(0);
    m_toldForce = before;
    m_followsForceUntil = Clock::steady() + patience;
    schedule(&CCNoticeLayer::tellForce, 0.1f);
}
void CCNoticeLayer::tellForce(float) {
    const int32_t now = CCDataTools::resetFormationPower(), told = std::exchange(m_toldForce, now);
    if (now != told) {
        // The fight force may change in several steps, so continue from the visible number.
        const int32_t shown = m_forcePanel ? m_force : told;
        // Suppose the panel counts from 1000 to 1200 and shows 1050 when the force drops to 1180.
        // Then a new panel starts at 1050 and counts up by 130, although the last change was a
        // fall of 20.
        showFightForceIncrease(now > shown ? 1 : 2, shown, std::abs(now - shown));
    }
    if (Clock::steady() >= m_followsForceUntil) unschedule(&CCNoticeLayer::tellForce);
}
void CCNoticeLayer::showFightForceIncrease(int direction, int start, int change) {
    closeFightForce();
    m_force = start;
    m_forceLeft = change;
    // A change of 100 gives steps of 12, so eight ticks count 96 and a ninth counts the last 4.
    // For a change below 8 the step is 0, and the first tick counts everything.
    m_forceStep = change / 8;
    m_forceDirection = direction;

    // `place` without `makeRoom` puts the panel at 240 without lifting the messages. Later
    // messages lift it along with the layer.
    CCSprite* panel = addSprite(this, "UI/a/a636.png", place({400, 240}), Middle, 1);
    m_forcePanel = panel;
    const float y = middle(panel).y - 10;
    if (direction == 1 || direction == 2)
        addSpriteFrame(panel, direction == 1 ? "d922_1.png" : "d922_2.png", {245, y}, Middle, 1);
    auto text = [&](const std::string& words, float x) {
        CCLabel* label = addMultiLineLabel(panel, words, {200, 26}, {x, y}, Yellow, AlignLeft, 25);
        panel->reorderChild(label, 3);
        return label;
    };
    text(game_str("dialog.general.fightForce"), 165);
    m_forceLabel = text(std::to_string(start), 255);
    schedule(&CCNoticeLayer::updateFightForce, 0.1f);
}
void CCNoticeLayer::updateFightForce(float) {
    // The timer stops first, so the fade starts only once. Until the fade ends, `tellForce` can
    // still continue from this panel's number.
    if (m_forceLeft <= 0) {
        unschedule(&CCNoticeLayer::updateFightForce);
        m_forcePanel->runAction(Do::sequence({Do::fadeOut(1), Do::call(this, &CCNoticeLayer::closeFightForce)}));
        return;
    }
    const int counted = m_forceStep > 0 && m_forceStep < m_forceLeft ? m_forceStep : m_forceLeft;
    m_forceLeft -= counted;
    if (m_forceDirection == 1) m_force += counted;
    if (m_forceDirection == 2) m_force -= counted;
    m_forceLabel->setString(std::to_string(m_force));
}
