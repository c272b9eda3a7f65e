// The screen after the choice of a country. The player enters the name of his new character here.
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
