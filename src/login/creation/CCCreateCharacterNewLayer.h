// The player creates a character here, and chooses a man or a woman. In this edition, no scene opens this screen.
#pragma once
#include "login/creation/CharacterCreation.h"

class CCCreateCharacterNewLayer : public CharacterCreation {
public:
    CCCreateCharacterNewLayer();
    ~CCCreateCharacterNewLayer() override;

private:
    void resCheckRes(bool areThere, int32_t code);
    void buildText(CCSprite* back);
    void changeSex(bool male);

    bool m_hasSheet = false;
    CCSprite *m_man = nullptr, *m_woman = nullptr;
    CCLabel *m_title = nullptr, *m_text1 = nullptr, *m_text2 = nullptr;
};
