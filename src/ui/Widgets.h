// How a dialog places its widgets: one widget, one line. Positions are design points in the parent; labels use the
// game's font.
//
//     auto* plate = addSprite(this, "UI/a/a648.png", {15, 425}, TopLeft);
//     addLabel(plate, getGameString("athletics.res.text1"), {-50, 125}, Gold, AlignRight, 18);
//     addTextBtn(m_menu, {3, {"c208"}, "athletics.res.text6", {175, 310}, Gold});
#pragma once
#include <span>
#include <string>

#include "engine/CCLabel.h"
#include "engine/CCMenu.h"
#include "engine/CCSprite.h"

inline constexpr CCPoint Middle{0.5f, 0.5f}, TopLeft{0, 1}, TopRight{1, 1}, BottomLeft{0, 0}, BottomRight{1, 0},
    LeftMiddle{0, 0.5f}, RightMiddle{1, 0.5f}, TopMiddle{0.5f, 1}, BottomMiddle{0.5f, 0};
inline constexpr ccColor3B White{255, 255, 255}, Cream{255, 255, 176}, Gold{255, 218, 0}, Green{102, 255, 0},
    Red{255, 0, 0};

// The pictures of a button: "c208" stands for the frames c208_1.png and c208_2.png, {"c68", 3} for a disabled look as
// well,
// {"f55.png", 0, "f55_2.png"} is for names that follow no rule. With `files` they are image files and not frames of a
// sheet.
struct Frames {
    const char* name;
    int looks = 2;
    const char* pressed = nullptr;
    bool files = false;

    std::string look(int number) const {
        if (looks) return std::string(name) + "_" + char('0' + number) + ".png";
        return number == 1 || !pressed ? name : pressed;
    }
};

struct Button {
    int tag;
    Frames frames;
    const char* key;
    CCPoint at;
    ccColor3B color = White;
    float size = 18;
};

struct Caption {
    const char* key;
    CCPoint at;
    ccColor3B color;
    int alignment;
    float size;
};

inline CCPoint middle(const CCNode* node) {
    return {node->getContentSize().width / 2, node->getContentSize().height / 2};
}
// A hidden button must not take touches either.
inline void show(CCMenuItem* item, bool on) {
    item->setVisible(on);
    item->setEnabled(on);
}
std::string getGameString(const char* key);

// Base of both dialog families. Every button ends in `OnClick` with its tag.
class Widgets {
public:
    static constexpr int CaptionTag = 11;

    // The families differ in how wide the box of a label is and in its z-order.
    explicit Widgets(float labelBox = 700, int labelOrder = 5) : m_labelBox(labelBox), m_labelOrder(labelOrder) {}
    virtual ~Widgets() = default;
    virtual void OnClick(int tag) = 0;

    // A missing picture gives an empty sprite and a line in the log.
    static CCSprite* addSprite(CCNode* parent, const std::string& file, CCPoint at, CCPoint anchor = Middle, int z = 0);
    static CCSprite* addSpriteFrame(CCNode* parent, const std::string& frame, CCPoint at, CCPoint anchor = Middle,
                                    int z = 0);
    CCLabel* addLabel(CCNode* parent, const std::string& text, CCPoint at, ccColor3B color, int alignment, float size);
    void addCaptions(CCNode* parent, std::span<const Caption> captions);
    CCMenuItemSprite* addTextBtn(CCMenu* menu, const Button& button);
    void addTextBtns(CCMenu* menu, std::span<const Button> buttons);

private:
    float m_labelBox;
    int m_labelOrder;
};
