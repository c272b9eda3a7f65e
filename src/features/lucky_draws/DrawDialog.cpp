/*
 * Runs what the lucky draws have in common: the stock of boxes, the chests along the gold bar,
 * purchases, automatic opening and the animations. A subclass calls addCommon before load, because
 * load reads the label that addCommon creates. A draw starts in dialBegin, which calls the
 * subclass's requestDraw; takeBox then marks it as running, and turnTo or openBox ends in arrived,
 * which announces the reward and permits the next draw. The state of an automatic run is global,
 * so it can outlast the dialog.
 */
#include "features/lucky_draws/DrawDialog.h"

#include "features/lucky_draws/BoxCounts.h"
#include "features/lucky_draws/TransDialog.h"
#include "net/messages/activities.h"
#include "net/messages/special_battle.h"
#include "state/event_details.h"
#include "state/lucky_draws.h"
#include "ui/FrameAnimation.h"

using namespace Protocol;

// Allows the map's overlay to continue the automatic opening of boxes.
DrawDialog::~DrawDialog() { G::s_isInLucyDialog = false; }

CCSprite* DrawDialog::addCommon(const char* background, const Places& places) {
    CCSprite* back = addSprite(this, background, {400, 240}, Middle, 2);
    m_menu = add(this, make<MyMenuNotPass>(), {}, 10);
    addTextBtn(m_menu, {0, "c52", "", {float(int(middle(back).x) + 350), float(int(middle(back).y) + 200)}},
               {this, &Dialog::menuCloseCallback});
    CCMenuItem* buy = addTextBtn(m_menu, {0, "c235", places.buyKey, places.buy, Yellow}, {this, &DrawDialog::buyBox});
    getTextBtnLabel(buy)->setPosition(65, 35);
    addSpriteFrame(this, places.boxIcon, places.buy + CCPoint{100, 0}, Middle, 4);
    m_boxCount = add(this, make<CCLabel>("", 16.f), places.buy + CCPoint{150, 0}, 4);
    m_autoCaption =
        getTextBtnLabel(addTextBtn(m_menu, {0, "c47", "lucydial.autoopenbox.open", places.automatic, White, 20},
                                   {this, &DrawDialog::autoOpenBox}));
    addSpriteFrame(this, "b27.png", {places.barX, 80}, Middle, 3);
    // Anchored at its left end, so that scaling the width makes the bar grow to the right.
    m_fill = addSpriteFrame(this, "b28.png", {places.barX - 270, 74}, BottomLeft, 3);
    m_fill->setScale(0, 1);
    m_firstChestX = places.barX - 180;
    for (int k = 0; k < int(Chests); ++k) {
        const CCPoint at{m_firstChestX + 105 * float(k), 80};
        Chest& chest = m_chests[size_t(k)];
        // The third frame is the look of a disabled button, so setEnabled(false) also shows the
        // chest as opened.
        chest.button =
            addTextBtn(m_menu, {100 + k, {"d632.png", "d632.png", "d633.png"}, "", at}, [this, k] { openChest(k); });
        chest.face = addSpriteFrame(this, "d63" + to_str(k + 4) + ".png", at, Middle, 4);
        // Spread chests stay hidden until showChests knows how many there are and places them. The
        // others are visible at once at their fixed places.
        chest.button->setVisible(!m_spreadsChests);
        chest.face->setVisible(!m_spreadsChests);
    }
    m_nextChest = add(this, make<CCNode>(), {225, 25}, 5);
    return back;
}

// Loads the counters and the description of the draw. They may arrive in any order, and the counters need the
// description.
void DrawDialog::load(Waiting how) {
    G::s_isInLucyDialog = true;
    // Several events share the flag `isAutomatic`. If another event has set it, clear it. Otherwise the automatic
    // run of the other event would go on and open this event's boxes.
    if (G::s_autoOpenEvent != m_draw.activity) m_draw.isAutomatic = false;
    // Wait for a new description. An old one of this event may be out of date.
    G::activityInfo.type = UINT32_MAX;
    const auto begin = [this] {
        readDescription();
        showCounters();
    };
    // If the counters come first, this waits for the description. If the description is already
    // there, `begin` can run without a further message.
    const auto counted = [this, how, begin] { when([this] { return isDescribed(); }, begin, how); };
    await({m_draw.countersId}, counted, how);
    if (!isLoaded()) requestCounters();
    schedule(&DrawDialog::autoOpenBoxListenner);
}
// True if the counters and the description have arrived.
bool DrawDialog::isLoaded() const { return !m_boxCount->getString().empty(); }
void DrawDialog::requestCounters() {
    request(Packet_C2S_ActivityInfo{m_draw.activity}, {S_2_C_ACTIVITY_INFO});
    request(Packet_C2S_ActivityRotaryDrawLoad{m_draw.activity}, {m_draw.countersId});
}
bool DrawDialog::isDescribed() const { return G::activityInfo.type == m_draw.activity; }

void DrawDialog::showCounters() {
    showBoxes(m_draw.counters.unopened);
    showChests();
}
// `m_boxes` may lag behind `m_draw.counters.unopened`, and the difference matters: withNewBoxes
// and openChest use it to recognise newly gained boxes. Update it only when the new number is
// shown.
void DrawDialog::showBoxes(int32_t count) {
    m_boxes = count;
    // isLoaded takes any text in this label as the sign that loading is done, so even a count of 0
    // must put text here.
    m_boxCount->setString("X " + to_str(count));
}
void DrawDialog::buyBox() {
    if (!isLoaded()) return requestCounters();
    if (isCounting()) return;  // the price may not be known yet
    // The purchase box belongs to the scene and can outlive this dialog, hence the weak pointer.
    const auto buy = [dialog = Weak<DrawDialog>(this)](int count) {
        if (!dialog) return;
        dialog->request(
            Packet_C2S_ActivityRotaryDrawTimes{dialog->m_draw.activity, uint32_t(count)}, {dialog->m_draw.countersId},
            [dialog] {
                dialog->withNewBoxes({dialog.get(), &DrawDialog::showCounters});
            },
            Quietly);
    };
    addToScene(make<CCBuyBox>(m_draw.counters.bought, buy), 56);
}

// Waits until the number of boxes has grown, but at most a second. Counters without the new boxes may arrive first.
void DrawDialog::withNewBoxes(Callback<> then) {
    whenChanged([this] { return m_draw.counters.unopened > m_boxes; }, false, std::move(then));
}
bool DrawDialog::isCounting() const { return isAsking(m_draw.countersId); }

// The chests

void DrawDialog::showChests() {
    constexpr int glow = 198875;
    const auto threshold = [](size_t k) { return int64_t(numberAt(G::spinExpendNum[k], 1)); };
    const size_t count = std::min(G::spinExpendNum.size(), Chests);
    const int64_t total = m_mode == Paid ? m_draw.counters.paid : m_draw.counters.spent;
    // Bit k tells whether chest k can still be opened. The value 5 (binary 101) means that chests
    // 0 and 2 are full; chest 1 is disabled once its threshold is reached.
    const uint8_t full = m_mode == Paid ? m_draw.counters.paidChests : m_draw.counters.spentChests;
    for (size_t k = 0; m_spreadsChests && k < count; ++k)
        for (CCNode* node : std::initializer_list<CCNode*>{m_chests[k].button, m_chests[k].face}) {
            // Distributes the chests over 420 points: three stand at offsets 0, 210 and 420, five
            // are 105 apart. The test of k avoids a division by zero when there is only one chest.
            node->setPosition(m_firstChestX + float(k ? 420 / (count - 1) * k : 0), 80);
            node->setVisible(true);
        }
    size_t reached = 0;
    // Stops at the first threshold above the total, so the thresholds must be in ascending order.
    for (; reached < count && threshold(reached) <= total; ++reached) {
        CCMenuItemSprite* button = m_chests[reached].button;
        CCNode* closed = button->getLook(CCMenuItemSprite::Normal);
        if (!(full >> reached & 1)) {
            button->setEnabled(false);
            continue;
        }
        G::isHaveRewardSpinBox = true;
        // The counters are shown again and again, so the tag keeps a second glow from being added
        // to the same chest.
        if (!closed->getChildByTag(glow)) addSpriteFrame(closed, "d385.png", middle(closed), Middle, 100)->setTag(glow);
    }
    m_nextChest->removeAllChildren();
    if (count == 0) return;
    m_lastChest = std::max(int(reached) - 1, 0);
    if (reached == count) return m_fill->setScale(1, 1);
    const int64_t missing = threshold(reached) - total;
    // Each chest is one step of the bar, and the way to the next chest counts in part. With the
    // thresholds 100, 300, 600 and a total of 150, one is reached and 150 are missing: 1 + 1 - 150
    // / 200 = 1.25 steps, which fills 1.25 / 3 of a spread bar. The bar stays empty below the
    // first threshold. The divisor is positive, because the total lies between the two thresholds.
    const float steps =
        reached ? float(reached) + 1 - float(missing) / float(threshold(reached) - threshold(reached - 1)) : 0;
    m_fill->setScale(steps / float(m_spreadsChests ? count : Chests), 1);
    showNextChest(missing);
}
// Sets the pieces side by side: each label starts where the widths of the earlier ones end, since
// a label has a single colour.
void DrawDialog::showNextChest(int64_t missing) {
    float x = 0;
    for (const auto& [text, color] : Pieces{{game_str(m_mode == Paid ? "lucydial.next2" : "lucydial.next"), White},
                                            {to_str(missing), Yellow},
                                            {game_str("gold"), Yellow},
                                            {game_str("lucydial.getnext"), White},
                                            {game_str("lucydial.lucybox"), Yellow}}) {
        CCLabel* label = addLabel(m_nextChest, text, {x, 0}, color);
        label->setAnchorPoint(BottomLeft);
        x += label->getContentSize().width;
    }
}
void DrawDialog::openChest(int chest) {
    // `m_lastChest` is -1 until the counters are shown, so no chest reacts before that.
    if (chest > m_lastChest) return;
    const auto opened = [this, chest] {
        // The displayed number is still the old one here. If 3 boxes are shown and 5 have arrived,
        // the chest held 2. Without a gain the button stays enabled, so the player can try again.
        const int64_t gained = int64_t(m_draw.counters.unopened) - m_boxes;
        if (gained <= 0) return;
        m_chests[size_t(chest)].button->setEnabled(false);
        toast(game_str("lucydial.getreward") + to_str(gained) + game_str("lucydial.getreward2"));
        showCounters();
    };
    request(
        Packet_C2S_ActivityRotaryOpenChest{m_draw.activity, uint32_t(chest), m_mode == Paid}, {m_draw.countersId},
        [this, opened] { withNewBoxes(opened); }, Quietly);
}

// Drawing a reward

void DrawDialog::dialBegin() {
    if (!isLoaded()) return requestCounters();
    // With no boxes left but new counters on their way, the click is ignored without a message,
    // because bought boxes may be about to arrive.
    if (isDrawing() || (m_boxes <= 0 && isCounting())) return;
    if (m_boxes <= 0) return refuse("lucydial.notenoughtimes");
    requestDraw();
}
void DrawDialog::autoOpenBox() {
    if (!isLoaded()) return requestCounters();
    if (m_boxes <= 0) return refuse("lucydial.notenoughtimes");
    // Copies the draw and not `this`. Its members `counters` and `isAutomatic` are references, so
    // the copy still changes the shared flag, even if this dialog has gone.
    const auto start = [draw = m_draw](int count) {
        G::s_autoOpenBoxTimes = count;
        // Stops the automatic run of any other draw, because all runs use the same counter.
        G::s_isAutoOpenBox = G::s_isAutoOpenSevenBox = false;
        // Must follow the line above, since `isAutomatic` may refer to one of the flags cleared
        // there.
        draw.isAutomatic = true;
        G::s_autoOpenEvent = draw.activity;
    };
    if (m_draw.isAutomatic)
        m_draw.isAutomatic = false;
    else
        addToScene(make<CCAutoOpenBox>(m_boxes, start), 56);
}
void DrawDialog::autoOpenBoxListenner(float) {
    const bool isCounted = !m_boxCount->getString().empty();
    // Before the counters are shown, `m_boxes` is 0 without meaning that no boxes are left, so it
    // may not end the run yet.
    if (G::s_autoOpenBoxTimes <= 0 || (isCounted && m_boxes <= 0)) m_draw.isAutomatic = false;
    if (m_showsStop != m_draw.isAutomatic) {
        m_showsStop = m_draw.isAutomatic;
        m_autoCaption->setString(game_str(m_showsStop ? "lucydial.autoopenbox.close" : "lucydial.autoopenbox.open"));
    }
    if (!m_draw.isAutomatic || !isCounted || !G::s_isInLucyDialog || isDrawing()) return;
    // At this point the dialog is loaded, boxes are left and no draw is running, so dialBegin goes
    // on to requestDraw and each count taken off stands for one draw.
    --G::s_autoOpenBoxTimes;
    dialBegin();
}
// The request covers the time until the answer, and `m_isTurning` the animation after it.
bool DrawDialog::isDrawing() const {
    return m_isTurning || isAsking(S_2_C_ACTIVITY_ROTARY_DRAW, S_2_C_ACTIVITY_ROTARY_DRAW_THIRD);
}
void DrawDialog::takeBox() {
    m_isTurning = true;
    // Lowers the stored and the displayed number together. Otherwise withNewBoxes would compare
    // against a wrong number after the next purchase.
    showBoxes(m_draw.counters.unopened = m_boxes - 1);
}
void DrawDialog::arrived() {
    announce();
    m_isTurning = false;
}
void DrawDialog::addWin(const Reward& won, const char* captionKey) {
    m_talk->addText(game_str(captionKey), winText(won));
}

void DrawDialog::addPointer(CCSprite* wheel, const char* frame, const char* button) {
    m_pointer = addSpriteFrame(wheel, frame, middle(wheel), Middle, 4);
    // Starts at the globally stored angle. The button is a child of the pointer and turns with it.
    m_pointer->setRotation(float(G::spinWinRotate));
    addTextBtn(add(m_pointer, make<MyMenu>(), {}, 10), {0, button, "", middle(m_pointer)},
               {this, &DrawDialog::dialBegin});
}
void DrawDialog::addLights(CCSprite* wheel, CCPoint at, std::string (*frame)(int, bool)) {
    m_lightFrame = frame;
    for (int slot = 0; slot < int(Slots); ++slot)
        m_lights.push_back(addSpriteFrame(wheel, frame(slot, false), at, Middle, 3));
}
void DrawDialog::turnTo(uint32_t slot) {
    const auto stop = [this] {
        // Lights the final slot before the updates end, as the last scheduled call may have come
        // before the pointer reached its target.
        getLight(0);
        unschedule(&DrawDialog::getLight);
        arrived();
    };
    // 3960 degrees are eleven full turns, so only 36 * slot decides where the pointer stops: slot
    // 3 ends at 4068, which is 108 degrees. The easing spans both parts, six seconds in all.
    CCAction* turns = Do::sequence({Do::rotateTo(1, 2160), Do::rotateTo(5, 3960 + 36 * float(slot % Slots))});
    m_pointer->runAction(Do::sequence({Do::exponentialInOut(turns), Do::call(stop)}));
    schedule(&DrawDialog::getLight);
}
void DrawDialog::getLight(float) {
    // Brings the angle into 0 to 359, even if it is negative, and then finds the nearest slot. 108
    // gives 128 / 36 = 3; 350 gives 370 / 36 = 10, which wraps to slot 0.
    const int angle = (int(m_pointer->getRotation()) % 360 + 360) % 360, slot = (angle + 20) / 36 % int(Slots);
    if (m_litSlot >= 0) showFrame(m_lights[size_t(m_litSlot)], m_lightFrame(m_litSlot, false));
    showFrame(m_lights[size_t(slot)], m_lightFrame(slot, true));
    m_litSlot = slot;
}

void DrawDialog::addBox(CCNode* parent, CCPoint at, int z) {
    // The sheets are kept in a member because the animations need their frames as long as the
    // dialog exists.
    for (int sheet = 1; sheet <= 3; ++sheet) m_sheets.emplace_back("Image/Activity/QT080_" + to_str(sheet) + ".plist");
    m_box = addSpriteFrame(parent, "QT080_1_0001.png", at, Middle, z);
    playBoxCommonAni();
}
void DrawDialog::playBoxCommonAni() { m_box->runAction(Do::forever(playFrames("QT080_1_00", 12, 1))); }
void DrawDialog::openBox() {
    const auto opened = [this] {
        arrived();
        // During an automatic run the box skips the closing frames, as the next draw follows at
        // once. The listener clears the flag soon after it has started the last draw, so the box
        // closes after that one.
        if (!m_draw.isAutomatic)
            m_box->runAction(
                Do::sequence({playFrames("QT080_3_00", 12, 1), Do::call(this, &DrawDialog::playBoxCommonAni)}));
    };
    // Ends the endless idle animation, which would otherwise keep changing the frame during the
    // opening.
    m_box->stopAllActions();
    m_box->runAction(Do::sequence({playFrames("QT080_2_00", 3, 0.5f), Do::call(opened)}));
}
