// The names of the emoticons. The chosen one goes into what the player writes; a tap beside them closes the panel.
#pragma once
#include "ui/Widgets.h"

class ChatEmojiLayer : public CCLayer, Widgets {
public:
    static constexpr int Count = 20;
    static std::string markOf(int emoji);  // "[Joy]", from 1 on; "" where it has no name

    explicit ChatEmojiLayer(Callback<const std::string&> chosen);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override;

private:
    void OnClick(int emoji) override;

    const Callback<const std::string&> m_chosen;
    bool m_closes = false;
};
