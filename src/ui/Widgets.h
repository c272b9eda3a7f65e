// How screens are laid out: one widget, one line. Positions are design points in the parent; labels use the game's
// font.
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

#include "app/CostNotice.h"
#include "app/GlobelValue.h"
#include "config/game_str.h"
#include "engine/CCLabel.h"
#include "engine/CCMenu.h"
#include "engine/CCSprite.h"
#include "net/send.h"
#include "ui/MyMenu.h"
#include "ui/Openable.h"
#include "ui/Replies.h"

inline constexpr CCPoint Middle{0.5f, 0.5f}, TopLeft{0, 1}, TopRight{1, 1}, BottomLeft{0, 0}, BottomRight{1, 0},
    LeftMiddle{0, 0.5f}, RightMiddle{1, 0.5f}, TopMiddle{0.5f, 1}, BottomMiddle{0.5f, 0};
// The colours that recur; the first three are those of most captions.
inline constexpr ccColor3B Straw{255, 255, 153}, Cream{255, 255, 204}, Sand{255, 255, 176}, White{255, 255, 255},
    Black{0, 0, 0}, Yellow{255, 255, 0}, Amber{255, 204, 0}, Gold{255, 218, 0}, Red{255, 0, 0}, Green{0, 255, 0},
    Lime{102, 255, 0}, Leaf{51, 204, 0};

// Puts any node in its place: `add(this, make<CropTechInfo>(), {632, 60})`.
template <class Node>
Node* add(CCNode* parent, Node* node, CCPoint at = {}, int z = 0) {
    node->setPosition(at);
    parent->addChild(node, z);
    return node;
}
// Takes a node off the screen, if there is one, and forgets it: `discard(m_portrait)`.
template <class Pointer>
void discard(Pointer& node) {
    if (node) std::exchange(node, nullptr)->removeFromParent();
}
void addChildToScene(CCNode* node, int z);
void toast(const std::string& text, ccColor3B color = Green, CCPoint at = {400, 240});
// Tells the player why what he wants is not done: `return refuse("athletics.res.text30")`.
template <class... Values>
void refuse(const std::string& key, const Values&... values) {
    toast(game_str(key, values...), Red);
}
// Opens a dialog, a box or a scene-wide layer: `addToScene(make<CCAthleticsRankDialog>(this), 58)`.
template <class Node>
Node* addToScene(Node* node, int z = 50) {
    addChildToScene(node, z);
    return node;
}
CCLabel* makeLabel(const std::string& text, float size, ccColor3B color);
// A missing picture gives an empty sprite and a line in the log. A name in a folder, like "UI/a/a141.png", is an image
// file, all others are frames of a sheet.
CCSprite* makeSprite(const std::string& name);
CCSprite* addSprite(CCNode* parent, const std::string& file, CCPoint at, CCPoint anchor = Middle, int z = 0);
CCSprite* addSpriteFrame(CCNode* parent, const std::string& frame, CCPoint at, CCPoint anchor = Middle, int z = 0);
// A portrait or an item that may still have to be fetched, as large as the square on the middle of its frame.
CCSprite* addPicture(CCNode* frame, const std::string& file, float side = 80);
// The same in any other way: addPicture(frame, file, {.scale = 0.8f}).
struct Fit {
    CCSize size{};  // it is stretched to this; without one it is scaled
    float scale = 1;
    std::optional<CCPoint> at{};  // else the middle of the parent
    int z = 0;
    const char* placeholder = "d756.png";  // "" leaves the place empty until it has been fetched
};
CCSprite* addPicture(CCNode* parent, const std::string& file, const Fit& fit);

inline CCPoint middle(const CCNode* node) {
    return {node->getContentSize().width / 2, node->getContentSize().height / 2};
}
// A hidden button must not take touches either.
inline void show(CCMenuItem* item, bool on) {
    item->setVisible(on);
    item->setEnabled(on);
}

// Places the children of a node by design points, whatever the size of the screen.
void scaleToScreen(CCNode* node);

// The pictures of a button: "c208" stands for c208_1.png and, pressed, c208_2.png; {"c68", 3} has c68_3.png for a
// disabled one as well. Names that follow no rule are written out: {"c200_1.png", "c201_1.png", "c201_1.png"}.
struct Frames {
    constexpr Frames(const char* stem, int looks = 2) : normal(stem), numbered(looks) {}
    constexpr Frames(const char* first, const char* second, const char* third = nullptr)
        : normal(first), selected(second), disabled(third) {}

    const char *normal, *selected = nullptr, *disabled = nullptr;
    int numbered = 0;
};

// A button with a caption on its middle, for a menu to come.
CCMenuItemSprite* makeButton(const Frames& frames, const std::string& caption, ccColor3B color, float size,
                             CCPoint captionOffset = {}, Callback<CCObject*> pressed = nullptr);

struct Button {
    int tag;
    Frames frames;
    const char* key;  // "" for none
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
    const char* checkBox = "gold.cost.text1";  // the key of its caption; null where only the settings can decline
    // What a player who is not asked is told instead, if he has the gold.
    struct {
        const char* key = nullptr;
        int64_t gold = 0;
        CCPoint at{400, 240};
    } spent{};
};
enum Telling { OneLine, WrappedInBox, Wrapped };  // `setStr`, `setStr1` and `setStr2` of CCComfirmDialog

// Part of every dialog, panel and list that has labels and buttons.
class Widgets {
public:
    static constexpr int CaptionTag = 11;

    // Labels of the newer dialogs lie in the middle of a wide box, at its left, centre or right. Without a box the text
    // itself begins, is centred or ends at its place.
    explicit Widgets(float labelBox = 0, int labelOrder = 0) : m_labelBox(labelBox), m_labelOrder(labelOrder) {}
    virtual ~Widgets() = default;

    // Every button without a callback of its own ends here.
    virtual void OnClick(int) {}
    virtual void menuBtnCallback(CCObject* sender) { OnClick(static_cast<CCMenuItem*>(sender)->getTag()); }

    CCLabel* addLabel(CCNode* parent, const std::string& text, CCPoint at, ccColor3B color, CCTextAlignment alignment,
                      float size = 16);
    CCLabel* addLabel(CCNode* parent, const std::string& text, CCPoint at, ccColor3B color = White, float size = 16) {
        return addLabel(parent, text, at, color, AlignCentre, size);
    }
    // Texts side by side.
    using Piece = std::pair<std::string, ccColor3B>;
    using Pieces = std::vector<Piece>;
    std::vector<CCNode*> addRow(CCNode* parent, const Pieces& pieces, CCPoint at, float size = 20, float from = 0.5f);
    // A picture with a text on its middle: titles and plates.
    CCLabel* addPlate(CCNode* parent, const std::string& picture, CCPoint at, const std::string& text,
                      ccColor3B color = Sand, float size = 18, CCPoint textOffset = {});
    // A caption with its value on the same line, the one up to its place and the other from it. Answers the value.
    CCLabel* addValue(CCNode* parent, const char* key, CCPoint captionAt, float valueX, const std::string& value = "",
                      ccColor3B valueColor = Sand, float size = 16);
    void addCaptions(CCNode* parent, std::span<const Caption> captions);
    // Wrapped at the width of the box; without a height it is as high as its lines.
    CCLabel* addMultiLineLabel(CCNode* parent, const std::string& text, CCSize box, CCPoint at, ccColor3B color,
                               CCTextAlignment alignment, float size = 16, CCPoint anchor = Middle);
    // Ends further right the longer the text is: its box is as wide as its bytes in full width.
    CCLabel* addRightLabel(CCNode* parent, const std::string& text, CCPoint at, ccColor3B color, float size = 16) {
        return addMultiLineLabel(parent, text, {float(text.size()) * size, 0}, at, color, AlignRight, size);
    }

    CCMenuItemSprite* addTextBtn(CCMenu* menu, const Button& button, Callback<CCObject*> pressed = nullptr);
    void addTextBtns(CCMenu* menu, std::span<const Button> buttons);
    // A button that is only a text.
    CCMenuItemLabel* addLabelBtn(CCMenu* menu, int tag, const std::string& text, CCPoint at, ccColor3B color = White,
                                 float size = 16);
    static CCLabel* getTextBtnLabel(const CCNode* button) {
        return static_cast<CCLabel*>(button->getChildByTag(CaptionTag));
    }

    // Plays the frames of a sheet that are named by a prefix and two digits: addAnimation(this,
    // "Image/Anim/QT125.plist", "QT125_00", 11, {52, 22}). One round of a loop takes 0.9 s. Without `loop` it plays
    // once, calls `OnAnimationEnd` and rests on its last frame.
    CCSprite* addAnimation(CCNode* parent, const std::string& sheet, const std::string& prefix, int frames, CCPoint at,
                           int tag = -1, bool loop = true, int z = 0);
    void removeAnimation(int tag);
    virtual void OnAnimationEnd(int) {}

    // Sends, and calls back when all replies to it have arrived, each request by itself. `done` is one of the screen's
    // methods or a function object; what was asked for goes along in it, as the player may choose anew meanwhile:
    //     request(Packet_C2S_ShopItemBuy{id}, {S_2_C_SHOP_ITEM_BUY}, [this, id] { bought(id); }, Quietly);
    // Until it is answered the same message is not sent again. So whatever costs something is a request, also where
    // somebody else hears its answer: request(Packet_C2S_ShopItemBuy{id}, {S_2_C_SHOP_ITEM_BUY});
    template <class Message, class Done>
    void request(const Message& message, Awaited replies, Done done, Waiting how = WithIndicator) {
        requestWritten(Protocol::written(message), std::move(replies), callTo(done), how);
    }
    template <class Message>
    void request(const Message& message, Awaited replies) {
        requestWritten(Protocol::written(message), std::move(replies), nullptr, Quietly);
    }
    // Right after a request, or an `await`: what to do in place of `done` after half a minute of silence, be it to ask
    // again or to give up.
    //     request(Packet_C2S_LoadFestivalInfo(), {S_2_C_LOAD_FESTIVAL_INFO}, &FestivalPage::show, Quietly);
    //     whenLost(S_2_C_LOAD_FESTIVAL_INFO, &FestivalPage::load);
    template <class Done>
    void whenLost(uint32_t reply, Done lost) {
        Replies::whenLost(screen(), reply, callTo(lost));
    }
    // Whether a request for one of these replies is still unanswered, for what must not overlap: a choice among entries
    // that the answer will change, or a price that it will raise.
    bool isAsking(std::convertible_to<uint32_t> auto reply, auto... others) const {
        return (Replies::isRequested(screen(), reply) || ... || Replies::isRequested(screen(), others));
    }
    // The waiting alone: before several messages are sent, or for what the server sends by itself.
    template <class Done>
    void await(Awaited replies, Done done, Waiting how = WithIndicator) {
        awaitAll(std::move(replies), callTo(done), how);
    }
    // For anything else that ends one day: when([] { return CCGameHttp::s_deleteReponse; }, &CCRoleDialog::deleted).
    template <class Done>
    void when(std::function<bool()> isSo, Done then, Waiting how = WithIndicator) {
        awaitThat(std::move(isSo), callTo(then), how);
    }
    // For what an answer changes, but another message tells, before it or after it: calls back once the value is
    // another one than before the request, or after a second, when it has not changed.
    void whenChanged(std::function<int64_t()> value, int64_t before, Callback<> then);
    void stopWaiting() { Replies::forget(screen()); }

    // Boxes, at their z on the scene but never below the screen that opens them. What they call goes with that screen.
    void ask(const std::string& text, Callback<> agreed, int z = 100);
    // The same for the caller to fill: ask([this] { sell(); })->setItemOp("lk.appiont.text1", itemId,
    // "lk.appiont.text2").
    CCOKDialog* ask(Callback<> agreed, int z = 100);
    // Asks with a check box, and goes on at once where the player has declined to be asked again about this kind of
    // cost: askOnce(CostNotice::ArenaCoolDown, [this] { clear(); })->costNotice(gold). Then the second half of a double
    // tap counts as "Cancel", as it pays for what he has not seen yet.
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
