// The player enters the name of his character here. If he has chosen a country, five of its generals are shown, too.
#pragma once
#include "login/creation/CharacterCreation.h"

class CCChooseCountryLayer : public CharacterCreation {
public:
    explicit CCChooseCountryLayer(int index);  // 0 to 2 for a country, 3 to let the server choose

private:
    void menuCloseCallback(CCObject* sender) override;
    void buildCountry(CCSprite* panel, int index);
    void buildAnyCountry(CCSprite* panel);
    void createWJIcon(int slot, const char* frame, int generalId);
};
