// The icons of events, rewards and wars: rows from the upper right corner on, without gaps. What each shows, and when,
// stands in a table (EventIconTable.cpp).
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
    // What counts down below an icon.
    struct Timer {
        int64_t (*left)() = nullptr;
        std::string (*write)(int64_t seconds) = nullptr;
        const char* font = "fonts/Arial_Money.fnt";
        float scale = 0.3f, y = -10;
    };
    using Rule = bool();

    Look look;
    Openers::Opener* open;
    int level;  // of the main building
    Rule* isShown;
    Rule* isMarked = nullptr;  // by light that circles on the icon
    Timer timer{};
    Look (*lookNow)() = nullptr;  // in place of `look`, as things stand
};
std::span<const EventIcon> eventIcons();
// Whether the great first recharge has something left for a player of this level.
bool superFirstPayIsOpen();
// Events end without a word of the server.
void endEvents();

class EventIcons : public MyMenuNotPass, Widgets {
public:
    explicit EventIcons(CCGamePublicWidget& hud);
    void refresh();
    // Points a newcomer to the icon of the war for the world, which hangs at this place.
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
    std::vector<Shown> m_icons;  // made when they first come up
    CCMenuItemSprite *m_foldButton, *m_unfoldButton;
};
