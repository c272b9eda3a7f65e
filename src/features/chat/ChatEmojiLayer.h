// Lists the names of the emoticons. A tap on a name adds the emoticon to the player's message.
#pragma once
#include "ui/Widgets.h"

class ChatEmojiLayer : public CCLayer, Widgets {
public:
    static constexpr int Count = 20;
    static std::string markOf(int emoji);  // "[Joy]" for example. Numbers begin at 1. "" if the emoticon has no name

    explicit ChatEmojiLayer(Callback<const std::string&> chosen);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override;

private:
    void OnClick(int emoji) override;

    const Callback<const std::string&> m_chosen;
    bool m_closes = false;
};
