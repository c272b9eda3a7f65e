// Shows a beauty and her bonuses: in a `BeatyTalkLayer`, or on the card that opens from a chat link.
#pragma once
#include "features/harem/Harem.h"

// Adds a beauty's picture and name to a panel. Returns the picture, or null if the table doesn't contain the beauty.
CCSprite* addBeautyFigure(CCNode* panel, const Harem::Woman& woman);

class BeautyEffects : public CCNode, Widgets {
public:
    enum Look { OnCard, InTalk, InCatalogue };
    BeautyEffects(const Harem::Woman& woman, Look look) : m_woman(woman), m_look(look) {}
    void showWife(int level);
    void showFriend(int level, int happiness);

private:
    const Harem::Woman m_woman;
    const Look m_look;
};

class BeautyCard : public CCLayer, Widgets {
protected:
    explicit BeautyCard(int girlIdent);

    BeautyEffects* m_effects = nullptr;  // null if the table doesn't contain the beauty
};
class FriendInfoLayer : public BeautyCard {
public:
    FriendInfoLayer(const std::string& linkText, int girlIdent, int loveValue, int happyLevel);
};
class WifeInfoLayer : public BeautyCard {
public:
    WifeInfoLayer(const std::string& linkText, int girlIdent, int wifeLevel);
};
