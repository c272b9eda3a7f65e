// A beauty at full length with what she gives: on her talk layer, and as the card that a link in the chat leads to.
#pragma once
#include "features/harem/Harem.h"

// Both go on the side panel. The first answers her portrait.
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

    BeautyEffects* m_effects = nullptr;  // null where there is nobody to show
};
class FriendInfoLayer : public BeautyCard {
public:
    FriendInfoLayer(const std::string& linkText, int girlIdent, int loveValue, int happyLevel);
};
class WifeInfoLayer : public BeautyCard {
public:
    WifeInfoLayer(const std::string& linkText, int girlIdent, int wifeLevel);
};
