// Functions that build a screen, send its requests and open message boxes. `docs/dialogs.md` lists them by purpose.
// Positions are measured from the lower left corner of the parent, normally in points of the 800×480 layout.
//
//     auto* plate = addSprite(this, "UI/a/a648.png", {15, 425}, TopLeft);
//     addLabel(plate, game_str("athletics.res.text1"), {-50, 125}, Gold, AlignRight, 18);
//     m_menu = add(this, make<MyMenuNotPass>(), {}, 50);
//     addTextBtn(m_menu, {3, "c208", "athletics.res.text6", {175, 310}, Gold});
//     request(Packet_C2S_AthleticsSave{generalId}, {S_2_C_ATHLETICS_SAVE}, &CCAthleticsDialog::saved);
#pragma once
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "config/game_str.h"
#include "engine/CCLabel.h"
#include "engine/CCMenu.h"
#include "engine/CCSprite.h"
#include "net/send.h"
#include "state/CostNotice.h"
#include "state/GlobelValue.h"
#include "ui/MyMenu.h"
#include "ui/Openable.h"
#include "ui/Replies.h"

inline constexpr CCPoint Middle{0.5f, 0.5f}, TopLeft{0, 1}, TopRight{1, 1}, BottomLeft{0, 0}, BottomRight{1, 0},
    LeftMiddle{0, 0.5f}, RightMiddle{1, 0.5f}, TopMiddle{0.5f, 1}, BottomMiddle{0.5f, 0};
// Common text colours. The first three are the pale yellows of captions.
inline constexpr ccColor3B Straw{255, 255, 153}, Cream{255, 255, 204}, Sand{255, 255, 176}, White{255, 255, 255},
    Black{0, 0, 0}, Yellow{255, 255, 0}, Amber{255, 204, 0}, Gold{255, 218, 0}, Red{255, 0, 0}, Green{0, 255, 0},
    Lime{102, 255, 0}, Leaf{51, 204, 0};

// Adds a node to a parent at this position, and returns the node: `add(this, make<CropTechInfo>(), {632, 60})`.
template <class Node>
Node* add(CCNode* parent, Node* node, CCPoint at = {}, int z = 0) {
    node->setPosition(at);
    parent->addChild(node, z);
    return node;
}
// Removes a node from its parent and clears the pointer. Does nothing if the pointer is null: `discard(m_portrait)`.
template <class Pointer>
void discard(Pointer& node) {
    if (node) std::exchange(node, nullptr)->removeFromParent();
}
void addChildToScene(CCNode* node, int z);
void toast(const std::string& text, ccColor3B color = Green, CCPoint at = {400, 240});
// Shows a red message that says why something isn't possible: `return refuse("athletics.res.text30")`.
template <class... Values>
void refuse(const std::string& key, const Values&... values) {
    toast(game_str(key, values...), Red);
}
// Opens a dialog, a box or another layer on the running scene: `addToScene(make<CCAthleticsRankDialog>(), 58)`.
// Normally raises `z` if an open dialog would otherwise hide a new dialog or box.
template <class Node>
Node* addToScene(Node* node, int z = 50) {
    addChildToScene(node, z);
    return node;
}
CCLabel* makeLabel(const std::string& text, float size, ccColor3B color);
// `makeSprite` loads an image file if the name contains a folder, like "UI/a/a141.png". Any other name is normally a
// frame of a sprite sheet. If a picture is missing, these functions return an empty sprite and write a line to the log.
CCSprite* makeSprite(const std::string& name);
CCSprite* addSprite(CCNode* parent, const std::string& file, CCPoint at, CCPoint anchor = Middle, int z = 0);
CCSprite* addSpriteFrame(CCNode* parent, const std::string& frame, CCPoint at, CCPoint anchor = Middle, int z = 0);
// Adds a picture that may have to be downloaded first, like a portrait. It lies in the middle of its frame and is
// stretched to a square of `side` points.
CCSprite* addPicture(CCNode* frame, const std::string& file, float side = 80);
// Options for pictures of another size or position: addPicture(frame, file, {.scale = 0.8f}).
struct Fit {
    CCSize size{};  // the picture is stretched to this size; if empty, `scale` applies
    float scale = 1;
    std::optional<CCPoint> at{};  // if not set, the middle of the parent
    int z = 0;
    const char* placeholder = "d756.png";  // shown until the picture has been downloaded; "" shows nothing
};
CCSprite* addPicture(CCNode* parent, const std::string& file, const Fit& fit);

inline CCPoint middle(const CCNode* node) {
    return {node->getContentSize().width / 2, node->getContentSize().height / 2};
}
// Shows and enables a button, or hides and disables it.
inline void show(CCMenuItem* item, bool on) {
    item->setVisible(on);
    item->setEnabled(on);
}

// Scales a node so that its children can use positions of the 800×480 layout on any screen.
void scaleToScreen(CCNode* node);
// Converts a point of the window, like the place of a touch, to a point of this layout.
CCPoint inDesignPoints(CCPoint onScreen);

// The pictures of a button's states. "c208" means c208_1.png and, while pressed, c208_2.png. {"c68", 3} adds c68_3.png
// for the disabled button. Write other names in full: {"c200_1.png", "c201_1.png", "c201_1.png"}.
struct Frames {
    constexpr Frames(const char* stem, int looks = 2) : normal(stem), numbered(looks) {}
    constexpr Frames(const char* first, const char* second, const char* third = nullptr)
        : normal(first), selected(second), disabled(third) {}

    const char *normal, *selected = nullptr, *disabled = nullptr;
    int numbered = 0;
};

// Creates a button with a caption. The caller adds it to a menu.
CCMenuItemSprite* makeButton(const Frames& frames, const std::string& caption, ccColor3B color, float size,
                             CCPoint captionOffset = {}, Callback<CCObject*> pressed = nullptr);

struct Button {
    int tag;
    Frames frames;
    const char* key;  // the caption's key in the text tables; "" for no caption
    CCPoint at;
    ccColor3B color = Straw;
    float size = 18;
    CCPoint captionOffset{};
};

struct Caption {
    const char* key;
    CCPoint at;
    ccColor3B color = White;
    CCTextAlignment alignment = AlignCentre;
    float size = 16;
};

class CCOKDialog;
struct Asking {
    int z = 100;
    const char* checkBox = "gold.cost.text1";  // the key of the check box's text; null hides the check box
    // The player can switch off the question that `askOnce` shows. If he has done so, this message tells him the price
    // instead, but only if he has enough gold.
    struct {
        const char* key = nullptr;
        int64_t gold = 0;
        CCPoint at{400, 240};
    } spent{};
};
// How `tell` shows its text: on one line, wrapped in a box of 445×100 points, or wrapped in a box as high as the text.
enum Telling { OneLine, WrappedInBox, Wrapped };

// The base class of most screens and lists that have labels and buttons.
class Widgets {
public:
    static constexpr int CaptionTag = 11;

    // `addLabel` writes each text into a box of the width `labelBox`, centred at the label's position. If `labelBox` is
    // 0, the alignment decides whether the text begins, is centred or ends there. `labelOrder` is the z-order of
    // labels.
    explicit Widgets(float labelBox = 0, int labelOrder = 0) : m_labelBox(labelBox), m_labelOrder(labelOrder) {}
    virtual ~Widgets() = default;

    // Handles presses of buttons from `addLabelBtn`, and from `addTextBtn` without a callback. Gets the button's tag.
    virtual void OnClick(int) {}
    virtual void menuBtnCallback(CCObject* sender) { OnClick(static_cast<CCMenuItem*>(sender)->getTag()); }

    CCLabel* addLabel(CCNode* parent, const std::string& text, CCPoint at, ccColor3B color, CCTextAlignment alignment,
                      float size = 16);
    CCLabel* addLabel(CCNode* parent, const std::string& text, CCPoint at, ccColor3B color = White, float size = 16) {
        return addLabel(parent, text, at, color, AlignCentre, size);
    }
    // Adds texts of different colours side by side, one label for each.
    using Piece = std::pair<std::string, ccColor3B>;
    using Pieces = std::vector<Piece>;
    std::vector<CCNode*> addRow(CCNode* parent, const Pieces& pieces, CCPoint at, float size = 20, float from = 0.5f);
    // Adds a picture with a text in its middle, for titles and the like.
    CCLabel* addPlate(CCNode* parent, const std::string& picture, CCPoint at, const std::string& text,
                      ccColor3B color = Sand, float size = 18, CCPoint textOffset = {});
    // Adds a right-aligned caption, and its left-aligned value on the same line. The caption ends at `captionAt`, and
    // the value begins at `valueX`. But if `m_labelBox` isn't 0, these are the middles of the two labels. Returns the
    // value's label.
    CCLabel* addValue(CCNode* parent, const char* key, CCPoint captionAt, float valueX, const std::string& value = "",
                      ccColor3B valueColor = Sand, float size = 16);
    void addCaptions(CCNode* parent, std::span<const Caption> captions);
    // Wraps the text at the width of the box. If the height of the box is 0, the label is as high as its text.
    CCLabel* addMultiLineLabel(CCNode* parent, const std::string& text, CCSize box, CCPoint at, ccColor3B color,
                               CCTextAlignment alignment, float size = 16, CCPoint anchor = Middle);
    // Adds a right-aligned text. Its box is centred at `at`, and as wide as the number of the text's bytes times the
    // font size. So a longer text ends further to the right.
    CCLabel* addRightLabel(CCNode* parent, const std::string& text, CCPoint at, ccColor3B color, float size = 16) {
        return addMultiLineLabel(parent, text, {float(text.size()) * size, 0}, at, color, AlignRight, size);
    }

    CCMenuItemSprite* addTextBtn(CCMenu* menu, const Button& button, Callback<CCObject*> pressed = nullptr);
    void addTextBtns(CCMenu* menu, std::span<const Button> buttons);
    // Adds a button that consists only of a text.
    CCMenuItemLabel* addLabelBtn(CCMenu* menu, int tag, const std::string& text, CCPoint at, ccColor3B color = White,
                                 float size = 16);
    static CCLabel* getTextBtnLabel(const CCNode* button) {
        return static_cast<CCLabel*>(button->getChildByTag(CaptionTag));
    }

    // Plays frames of a sprite sheet whose names are a prefix and two digits:
    //     addAnimation(this, "Image/Anim/QT125.plist", "QT125_00", 11, {52, 22});
    // With `loop`, each round takes 0.9 s. Without it, the animation plays once, calls `OnAnimationEnd`, and keeps
    // showing its last frame.
    CCSprite* addAnimation(CCNode* parent, const std::string& sheet, const std::string& prefix, int frames, CCPoint at,
                           int tag = -1, bool loop = true, int z = 0);
    void removeAnimation(int tag);
    virtual void OnAnimationEnd(int) {}

    // Sends a message to the server, and runs `done` when the listed replies have arrived. Let `done` capture what was
    // requested, because the player may select something else before the answer arrives:
    //     request(Packet_C2S_ShopItemBuy{id}, {S_2_C_SHOP_ITEM_BUY}, [this, id] { bought(id); }, Quietly);
    // While the answer is expected, the same request isn't sent again. Otherwise an impatient player would pay twice.
    // So use `request` for everything that costs something. Only the screen's last request for these replies is
    // compared: if the player buys A, then B, then A again, all three requests are sent.
    // Leave out `done` if other code handles the reply:
    //     request(Packet_C2S_ShopItemBuy{id}, {S_2_C_SHOP_ITEM_BUY});
    template <class Message, class Done>
    void request(const Message& message, Awaited replies, Done done, Waiting how = WithIndicator) {
        requestWritten(Protocol::written(message), std::move(replies), callTo(done), how);
    }
    template <class Message>
    void request(const Message& message, Awaited replies) {
        requestWritten(Protocol::written(message), std::move(replies), nullptr, Quietly);
    }
    // Call it right after `request` or `await`. If the server doesn't answer for half a minute, `lost` runs instead of
    // `done`:
    //     request(Packet_C2S_LoadFestivalInfo(), {S_2_C_LOAD_FESTIVAL_INFO});
    //     whenLost(S_2_C_LOAD_FESTIVAL_INFO, &FestivalActivityContent::load);
    template <class Done>
    void whenLost(uint32_t reply, Done lost) {
        Replies::whenLost(screen(), reply, callTo(lost));
    }
    // True if this screen has requested one of these replies and still waits for the answer. Check it before an action
    // that must wait, for example because the answer may change the price.
    bool isAsking(std::convertible_to<uint32_t> auto reply, auto... others) const {
        return (Replies::isRequested(screen(), reply) || ... || Replies::isRequested(screen(), others));
    }
    // Waits for replies without sending anything, for example for messages that the server sends by itself.
    template <class Done>
    void await(Awaited replies, Done done, Waiting how = WithIndicator) {
        awaitAll(std::move(replies), callTo(done), how);
    }
    // Runs `then` once a condition is true: when([] { return G::bLoadShipTech != 0; }, &CCSeaTechDialog::loadSeaTechs).
    template <class Done>
    void when(std::function<bool()> isSo, Done then, Waiting how = WithIndicator) {
        awaitThat(std::move(isSo), callTo(then), how);
    }
    // Call it in the callback of a request if another message brings the new value, before or after the reply. Runs
    // `then` as soon as `value` differs from `before`, or after a second if it stays the same.
    void whenChanged(std::function<int64_t()> value, int64_t before, Callback<> then);
    void stopWaiting() { Replies::forget(screen()); }

    // Message boxes. `z` is their z-order in the scene. It is raised if the box would otherwise lie below this screen.
    // Their callbacks don't run after this screen has closed.
    void ask(const std::string& text, Callback<> agreed, int z = 100);
    // Opens a question without a text. The caller adds the text:
    //     ask([this] { sell(); })->setItemOp("lk.appiont.text1", itemId, "lk.appiont.text2");
    CCOKDialog* ask(Callback<> agreed, int z = 100);
    // Asks a question with a check box "don't ask again":
    //     askOnce(CostNotice::ArenaCoolDown, [this] { clear(); })->costNotice(gold);
    // If the player has switched the question off, `agreed` runs at once. The second tap of a double tap then counts as
    // "Cancel". Otherwise the player could pay again before he sees what the first tap has done.
    CCOKDialog* askOnce(CostNotice kind, Callback<> agreed, const Asking& how = {});
    void tell(const std::string& text, Telling how, int z, Callback<> read = nullptr);
    void tell(const std::string& text, Callback<> read = nullptr) { tell(text, Wrapped, 100, std::move(read)); }

private:
    template <class Screen>
    Callback<> callTo(void (Screen::*done)()) {
        return {static_cast<Screen*>(this), done};
    }
    Callback<> callTo(Callback<> done) { return done; }
    const CCNode* screen() const { return dynamic_cast<const CCNode*>(this); }
    void requestWritten(Rorize::Buffer message, Awaited replies, Callback<> done, Waiting how);
    void awaitAll(Awaited replies, Callback<> done, Waiting how);
    void awaitThat(std::function<bool()> isSo, Callback<> then, Waiting how);

    float m_labelBox;
    int m_labelOrder;
    std::vector<Weak<CCSprite>> m_animations;
};
