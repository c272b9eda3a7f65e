// The two lists of channels that fold out in the chat: on which one the player speaks, and which ones he hears.
#pragma once
#include "features/chat/ChatChannel.h"
#include "ui/Widgets.h"

class ChannelList : public CCLayer, protected Widgets {
protected:
    enum { TickTag = 20, OtherServers = 100, ToggleButton };  // the others have the numbers of their channels

    ChannelList(const std::string& background, CCPoint at, float stretch);
    void addChannel(const Frames& frames, const ChatChannel& channel, CCPoint at);
    void toggle();
    // An open list keeps the touches beside its buttons from the lines below.
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;

    CCMenu* m_menu;
    CCSprite* m_background;
    std::vector<CCMenuItem*> m_buttons;
};

class CChatDialog1 : public ChannelList {
public:
    CChatDialog1(bool isOnBattlefield, Callback<int> chosen);
    void choose(int channel);

private:
    void OnClick(int tag) override;

    CCLabel* m_caption;
    Callback<int> m_chosen;
};

// A tick stands on the channels that are switched off.
class CChatDialog2 : public ChannelList {
public:
    explicit CChatDialog2(bool isOnBattlefield);

private:
    void OnClick(int tag) override;
    void showTicks();
};
