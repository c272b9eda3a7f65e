// The icons of events, rewards and wars. They fill rows from right to left. EventIconTable.cpp lists all icons, and
// when each of them is visible.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "hud/openers/Openers.h"
#include "ui/Widgets.h"

class CCGamePublicWidget;
class CCLabelBMFont;

struct EventIcon {
    struct Title {
        constexpr Title(const char* frame, float x = 30, float scale = 1) : frame(frame), x(x), scale(scale) {}
        const char* frame;
        float x, scale;
    };
    struct Look {
        Frames frames;
        Title title;
    };
    // A countdown below an icon.
    struct Timer {
        int64_t (*left)() = nullptr;
        std::string (*write)(int64_t seconds) = nullptr;
        const char* font = "fonts/Arial_Money.fnt";
        float scale = 0.3f, y = -10;
    };
    using Rule = bool();

    Look look;
    Openers::Opener* open;
    int level;  // the level of the main building that the icon requires
    Rule* isShown;
    Rule* isMarked = nullptr;  // true if a light circles on the icon
    Timer timer{};
    // Returns the current look of an icon that changes. If this function is set, `look` is ignored.
    Look (*lookNow)() = nullptr;
};
std::span<const EventIcon> eventIcons();
// True if the server has announced the event with gifts for large recharges, the player's level allows the event, and
// he hasn't taken the last gift. Doesn't check whether the event is over.
bool superFirstPayIsOpen();
// Marks some events as closed when they are over.
void endEvents();

class EventIcons : public MyMenuNotPass, Widgets {
public:
    explicit EventIcons(CCGamePublicWidget& hud);
    void refresh();
    // Shows a newcomer where he can join the war for the world. `icon` is the position of this war's icon. At present
    // the icon is always hidden, so the game doesn't call this function.
    void delayFirstWarFightDialog(CCPoint icon);

private:
    struct Shown {
        std::string_view picture;
        CCMenuItemSprite* item = nullptr;
        CCNode* light = nullptr;
        CCLabelBMFont* time = nullptr;
    };
    void refresh(const EventIcon& icon, Shown& shown);
    void fold();
    void showFolded();

    CCGamePublicWidget& m_hud;
    std::vector<Shown> m_icons;  // each button is created when it first becomes visible
    CCMenuItemSprite *m_foldButton, *m_unfoldButton;
};
