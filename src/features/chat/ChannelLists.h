// The two lists of channels in the chat. One selects the channel in which the player writes. The other switches
// channels on and off.
#pragma once
#include "features/chat/ChatChannel.h"
#include "ui/Widgets.h"

class ChannelList : public CCLayer, protected Widgets {
protected:
    // The button of a channel has the channel's number as its tag. These are the other tags.
    enum { TickTag = 20, OtherServers = 100, ToggleButton };

    ChannelList(const std::string& background, CCPoint at, float stretch);
    void addChannel(const Frames& frames, const ChatChannel& channel, CCPoint at);
    void toggle();
    // An open list also takes the touches between its buttons. Otherwise they would reach the messages below it.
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

// Switches channels on and off. A tick marks the channels that are switched off.
class CChatDialog2 : public ChannelList {
public:
    explicit CChatDialog2(bool isOnBattlefield);

private:
    void OnClick(int tag) override;
    void showTicks();
};
