/*
 * Builds sprites, labels and buttons, and puts dialogs and boxes on the running scene at a height
 * where the player sees them. Free functions make a node and pass it to `add`; the members of
 * `Widgets` add tags, callbacks and the label settings of the screen. Requests and waits go on to
 * `Replies` together with the screen, which a cast finds from the `Widgets` part of the object. A
 * message box first gets a z-order above its asker, then `addChildToScene` compares it with the
 * other children of the scene. Questions that were switched off are remembered in
 * `G::isHasCostNotice`, shared by all screens.
 */
#include "ui/Widgets.h"

#include <algorithm>

#include "engine/CCAction.h"
#include "engine/CCDirector.h"
#include "engine/Clock.h"
#include "engine/lastTouch.h"
#include "engine/Log.h"
#include "net/messages/character.h"
#include "net/Until.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"
#include "ui/Dialog.h"
#include "ui/FrameAnimation.h"
#include "web/CCReourceManager.h"

// True for visible layers that take touches, except boxes and the wait indicator.
static bool takesTouches(const CCNode* node) {
    const auto* layer = dynamic_cast<const CCLayer*>(node);
    return layer && layer->isVisible() && layer->isTouchEnabled() && !dynamic_cast<const BoxLayer*>(node) &&
           !dynamic_cast<const CCProgress*>(node);
}
// Returns `z`, or a higher z-order if an open dialog would otherwise hide the new dialog or box. For example, a late
// answer can open a box while the player is already in another dialog. But a new dialog isn't raised above an open
// dialog that gets touches first.
static int orderInSight(const CCScene* scene, const CCNode* node, int z) {
    const auto* dialog = dynamic_cast<const Dialog*>(node);
    if (!dialog && !dynamic_cast<const BoxLayer*>(node)) return z;
    for (const CCNode* child : scene->getChildren()) {
        const auto* open = dynamic_cast<const Dialog*>(child);
        // A smaller touch priority gets touches first. A new dialog with -10 is therefore raised
        // to an open one with -5, but not to one with -20. A box is raised to whatever takes
        // touches.
        const bool isAskedLater = !dialog || (open && dialog->touchPriority() <= open->touchPriority());
        // The same z-order is enough, because the later child lies on top among equals.
        if (isAskedLater && takesTouches(child)) z = std::max(z, child->getZOrder());
    }
    return z;
}
// Moves open boxes above the new node, so that it doesn't hide them. If the new node is a dialog, also moves up the
// open dialogs that get touches before it.
static void raiseWhatIsAskedFirst(CCScene* scene, const CCNode* node) {
    const auto* dialog = dynamic_cast<const Dialog*>(node);
    // Works on a copy, because `reorderChild` changes the list of children during the loop.
    for (CCNode* child : std::vector(scene->getChildren())) {
        // Children after the new node already lie above it, so the loop can end here.
        if (child == node) return;
        const auto* open = dynamic_cast<const Dialog*>(child);
        // Giving a child the z-order of the new node places it behind that node in the list, and
        // so above it on the screen.
        if (dynamic_cast<const BoxLayer*>(child) || (dialog && open && open->touchPriority() < dialog->touchPriority()))
            scene->reorderChild(child, node->getZOrder());
    }
}
// Without a running scene the node isn't added, yet `addToScene` still returns it. The node must
// be in the scene before the others are raised, because they take over its final z-order. Hidden
// nodes, nodes without touches and boxes leave the others where they are.
void addChildToScene(CCNode* node, int z) {
    CCScene* scene = CCDirector::shared().getRunningScene();
    if (!scene) return;
    scene->addChild(node, orderInSight(scene, node, z));
    if (takesTouches(node)) raiseWhatIsAskedFirst(scene, node);
}

CCLabel* makeLabel(const std::string& text, float size, ccColor3B color) {
    auto* label = make<CCLabel>(text, size);
    label->setColor(color);
    return label;
}
void toast(const std::string& text, ccColor3B color, CCPoint at) {
    CCNoticeLayer::sharedNoticeLayer()->showMsgCont(makeLabel(text, 20, color), at);
}

// Never returns null: callers set the anchor and add the result without a check, so a missing
// picture ends in an empty sprite and a line in the log.
static CCSprite* spriteOf(const std::string& name, bool isFile) {
    if (CCSprite* sprite = isFile ? CCSprite::fromFile(name) : CCSprite::fromFrame(name)) return sprite;
    // In the small package, some frames are single files instead of parts of a sprite sheet.
    if (!isFile && G::s_gameIsSamll == "true")
        if (CCSprite* sprite = CCSprite::fromFile(name)) return sprite;
    const std::string sheet = isFile ? "" : SpriteFrameCache::shared().missingTextureOf(name);
    if (name.empty())
        logLine("picture without a name: in a table, its column or value is missing");
    else
        logLine("%s %s%s is missing", isFile ? "picture" : "frame", name.c_str(),
                sheet.empty() ? "" : (" of " + sheet).c_str());
    return make<CCSprite>();
}
CCSprite* makeSprite(const std::string& name) { return spriteOf(name, name.find('/') != std::string::npos); }
static CCSprite* put(CCNode* parent, CCSprite* sprite, CCPoint at, CCPoint anchor, int z) {
    sprite->setAnchorPoint(anchor);
    return add(parent, sprite, at, z);
}
CCSprite* addSprite(CCNode* parent, const std::string& file, CCPoint at, CCPoint anchor, int z) {
    return put(parent, spriteOf(file, true), at, anchor, z);
}
CCSprite* addSpriteFrame(CCNode* parent, const std::string& frame, CCPoint at, CCPoint anchor, int z) {
    return put(parent, spriteOf(frame, false), at, anchor, z);
}
CCSprite* addPicture(CCNode* frame, const std::string& file, float side) {
    return addPicture(frame, file, {.size = {side, side}});
}
CCSprite* addPicture(CCNode* parent, const std::string& file, const Fit& fit) {
    CCSprite* picture =
        add(parent, CCReourceManager::spriteWithFile(file, fit.placeholder), fit.at.value_or(middle(parent)), fit.z);
    // Only the width is looked at. A size with the width 0 counts as not given, whatever its
    // height.
    if (fit.size.width > 0) return CCReourceManager::stretch(picture, fit.size);
    picture->setScale(fit.scale);
    return picture;
}
void scaleToScreen(CCNode* node) {
    // A new layer has the size of the window in pixels. Scaled, it would be larger than the screen, and `Screen::find`
    // wouldn't find it, because its middle would lie outside.
    if (dynamic_cast<CCLayer*>(node)) node->setContentSize({800, 480});
    node->setAnchorPoint(BottomLeft);
    node->setScale(G::scaleX, G::scaleY);
}
// The reverse of `scaleToScreen`: with both scales at 2, the window's point {800, 300} becomes
// {400, 150}.
CCPoint inDesignPoints(CCPoint onScreen) { return {onScreen.x / G::scaleX, onScreen.y / G::scaleY}; }

// `number` is 1 for normal, 2 for pressed and 3 for disabled. "c208" with two looks gives
// c208_2.png for 2 and null for 3. Names written in full give null where the name was left out.
// The number is appended as a single digit.
static CCSprite* lookOf(const Frames& frames, int number) {
    const char* written[] = {frames.normal, frames.selected, frames.disabled};
    if (frames.numbered ? number > frames.numbered : !written[number - 1]) return nullptr;
    const std::string name =
        frames.numbered ? std::string(frames.normal) + "_" + char('0' + number) + ".png" : written[number - 1];
    return makeSprite(name);
}

CCMenuItemSprite* makeButton(const Frames& frames, const std::string& caption, ccColor3B color, float size,
                             CCPoint captionOffset, Callback<CCObject*> pressed) {
    auto* item = make<CCMenuItemSprite>(lookOf(frames, 1), lookOf(frames, 2), lookOf(frames, 3), std::move(pressed));
    // The caption is added even if it is empty. Its tag is how `getTextBtnLabel` finds it, and the
    // cast there relies on this child being a label.
    add(item, makeLabel(caption, size, color), middle(item) + captionOffset)->setTag(Widgets::CaptionTag);
    return item;
}

CCLabel* Widgets::addLabel(CCNode* parent, const std::string& text, CCPoint at, ccColor3B color,
                           CCTextAlignment alignment, float size) {
    auto* label = make<CCLabel>(text, size, CCSize{m_labelBox, 0}, alignment);
    label->setColor(color);
    // Without a box, the alignment becomes the anchor: 0 for left, 0.5 for centre, 1 for right.
    // This depends on the order of the enumerators. With a box, the anchor isn't touched, and the
    // alignment works inside the box.
    if (m_labelBox == 0) label->setAnchorPoint({float(alignment) / 2, 0.5f});
    return add(parent, label, at, m_labelOrder);
}
std::vector<CCNode*> Widgets::addRow(CCNode* parent, const Pieces& pieces, CCPoint at, float size, float from) {
    std::vector<CCNode*> row;
    // All labels start at the same point. Their widths are known only once they exist, so `layRow`
    // places them afterwards.
    for (const auto& [text, color] : pieces) row.push_back(addLabel(parent, text, at, color, size));
    layRow(row, at, from);
    return row;
}
CCLabel* Widgets::addPlate(CCNode* parent, const std::string& picture, CCPoint at, const std::string& text,
                           ccColor3B color, float size, CCPoint textOffset) {
    // The text is a child of the plate and moves with it. Callers get the label, and reach the
    // plate as its parent.
    CCSprite* plate = add(parent, makeSprite(picture), at);
    return addLabel(plate, text, middle(plate) + textOffset, color, size);
}
CCLabel* Widgets::addValue(CCNode* parent, const char* key, CCPoint captionAt, float valueX, const std::string& value,
                           ccColor3B valueColor, float size) {
    addLabel(parent, game_str(key), captionAt, Sand, AlignRight, size);
    return addLabel(parent, value, {valueX, captionAt.y}, valueColor, AlignLeft, size);
}
void Widgets::addCaptions(CCNode* parent, std::span<const Caption> captions) {
    for (const Caption& c : captions) addLabel(parent, game_str(c.key), c.at, c.color, c.alignment, c.size);
}
CCLabel* Widgets::addMultiLineLabel(CCNode* parent, const std::string& text, CCSize box, CCPoint at, ccColor3B color,
                                    CCTextAlignment alignment, float size, CCPoint anchor) {
    auto* label = make<CCLabel>(text, size, box, alignment);
    label->setColor(color);
    label->setAnchorPoint(anchor);
    return add(parent, label, at, m_labelOrder);
}

CCMenuItemSprite* Widgets::addTextBtn(CCMenu* menu, const Button& button, Callback<CCObject*> pressed) {
    // Without a callback, the press goes through `menuBtnCallback` to `OnClick`, which tells
    // buttons apart by the tag set below. A button with its own callback gets its tag too, so it
    // can still be found by it.
    if (!pressed) pressed = {this, &Widgets::menuBtnCallback};
    auto* item = makeButton(button.frames, game_str(button.key), button.color, button.size, button.captionOffset,
                            std::move(pressed));
    item->setTag(button.tag);
    return add(menu, item, button.at, 1);
}
void Widgets::addTextBtns(CCMenu* menu, std::span<const Button> buttons) {
    for (const Button& button : buttons) addTextBtn(menu, button);
}
CCMenuItemLabel* Widgets::addLabelBtn(CCMenu* menu, int tag, const std::string& text, CCPoint at, ccColor3B color,
                                      float size) {
    auto* item =
        make<CCMenuItemLabel>(makeLabel(text, size, color), Callback<CCObject*>(this, &Widgets::menuBtnCallback));
    item->setTag(tag);
    return add(menu, item, at, 1);
}

CCSprite* Widgets::addAnimation(CCNode* parent, const std::string& sheet, const std::string& prefix, int frames,
                                CCPoint at, int tag, bool loop, int z) {
    // The sheet must be loaded before its first frame is looked up: the prefix "QT125_00" gives
    // "QT125_0001.png".
    SpriteFrameCache::shared().addSheet(sheet);
    CCSprite* sprite = addSpriteFrame(parent, prefix + "01.png", at, Middle, z);
    sprite->setTag(tag);
    CCAnimation* animation = numberedFrames(prefix, frames);
    // Played once, each frame takes 0.05 s, so 11 frames last 0.55 s. In a loop a round takes the
    // same time for any number of frames, so more frames run faster.
    sprite->runAction(loop ? Do::forever(Do::animate(animation, 0.9f))
                           : Do::sequence({Do::animate(animation, 0.05f * float(frames)),
                                           Do::call([this, tag] { OnAnimationEnd(tag); })}));
    // Held weakly: the parent owns the sprite, and it may vanish without `removeAnimation`.
    m_animations.emplace_back(sprite);
    return sprite;
}
// If several animations have this tag, removes the oldest one.
void Widgets::removeAnimation(int tag) {
    // Clears out sprites that are gone, because the search below reads the tag through each
    // pointer. The rest stays in the order of adding, so the first match is the oldest.
    std::erase_if(m_animations, [](const Weak<CCSprite>& sprite) { return !sprite; });
    const auto oldest =
        std::ranges::find(m_animations, tag, [](const Weak<CCSprite>& sprite) { return sprite->getTag(); });
    if (oldest == m_animations.end()) return;
    (*oldest)->removeFromParent();
    m_animations.erase(oldest);
}

void Widgets::requestWritten(Rorize::Buffer message, Awaited replies, Callback<> done, Waiting how) {
    // `Widgets` isn't a node itself. The cast finds the node part of the same object, and gives
    // null if the screen has none.
    Replies::request(dynamic_cast<CCNode*>(this), std::move(message), std::move(replies), std::move(done), how);
}
void Widgets::awaitAll(Awaited replies, Callback<> done, Waiting how) {
    Replies::await(dynamic_cast<CCNode*>(this), std::move(replies), std::move(done), how);
}
void Widgets::awaitThat(std::function<bool()> isSo, Callback<> then, Waiting how) {
    Replies::await(dynamic_cast<CCNode*>(this), std::move(isSo), std::move(then), how);
}

// If the value has already changed, `then` runs at once, before this function returns. With 500 as
// `before` and 480 now, nothing is awaited. Otherwise the condition is handed on with its
// deadline, which is fixed here and not moved by later checks.
void Widgets::whenChanged(std::function<int64_t()> value, int64_t before, Callback<> then) {
    const auto isSettled = [value = std::move(value), before, latest = Clock::steady() + 1] {
        return value() != before || Clock::steady() >= latest;
    };
    isSettled() ? then() : awaitThat(isSettled, std::move(then), Quietly);
}

// Climbs from the screen to the direct child of the scene that contains it, because z-orders can
// be compared only between siblings. If that child has 120, a box with 100 gets 121; if it has 58,
// the box keeps 100. A null screen leaves `z` unchanged.
static int orderAbove(const CCNode* screen, int z) {
    while (screen && screen->getParent() && screen->getParent()->getParent()) screen = screen->getParent();
    return screen && screen->getZOrder() > z ? screen->getZOrder() + 1 : z;
}
static CCOKDialog* openQuestion(Widgets* asker, const CCOKDialog::Agreed& agreed, bool checkBox, const Asking& how) {
    auto* screen = dynamic_cast<CCNode*>(asker);
    // The check box appears only if the caller wants it and a key for its text is given. `ask`
    // passes false, so the default key in `how` has no effect there.
    auto* box = make<CCOKDialog>(agreed, checkBox && how.checkBox, how.checkBox ? how.checkBox : "");
    return addToScene(box->setAsker(screen), orderAbove(screen, how.z));
}
void Widgets::ask(const std::string& text, Callback<> agreed, int z) { ask(std::move(agreed), z)->setStr2(text); }
CCOKDialog* Widgets::ask(Callback<> agreed, int z) { return openQuestion(this, agreed, false, {z}); }
static const Until NAMELESS(AnotherRole, G::isHasCostNotice);
CCOKDialog* Widgets::askOnce(CostNotice kind, Callback<> agreed, const Asking& how) {
    // True means that the player has switched this question off, so the price is agreed to without
    // asking.
    if (G::isHasCostNotice[kind]) {
        auto* unseen = make<CCOKDialog>(nullptr, false);  // never visible; the caller can still add texts to it
        if (isSecondTap()) {
            // The cancel is put off into an action, so that the caller can first finish setting up
            // the returned box. The `Ref` keeps the box alive until then, as no scene holds it.
            dynamic_cast<CCNode*>(this)->runAction(Do::call([box = Ref<CCOKDialog>(unseen)] { box->cancel(); }));
            return unseen;
        }
        const auto& [key, gold, at] = how.spent;
        // Compared before `agreed` runs, because that may spend the gold. With 100 gold and a
        // price of 20 the message appears. With 10 gold it doesn't, but `agreed` runs all the
        // same.
        if (key && int64_t(G::charInfo.gold) >= gold) CCNoticeLayer::sharedNoticeLayer()->showCostMsg(key, gold, at);
        agreed();
        return unseen;
    }
    // The tick is stored only together with the agreement, and for this kind of question alone.
    const auto keepChoice = [kind, agreed](bool ticked) {
        if (ticked) G::isHasCostNotice[kind] = true;
        agreed();
    };
    return openQuestion(this, keepChoice, true, how);
}
void Widgets::tell(const std::string& text, Telling how, int z, Callback<> read) {
    auto* screen = dynamic_cast<CCNode*>(this);
    // The box may outlive the screen. The weak pointer is then null, and `read` is dropped instead
    // of working on a closed screen.
    auto* box = make<CCComfirmDialog>([screen = Weak<CCNode>(screen), read] {
        if (screen) read();
    });
    addToScene(how == OneLine        ? box->setStr(text)
               : how == WrappedInBox ? box->setStr1(text)
                                     : box->setStr2(text),
               orderAbove(screen, z));
}
