// The chosen country with its best generals, and the name under which the player joins it.
#pragma once
#include "login/creation/CharacterCreation.h"

class CCChooseCountryLayer : public CharacterCreation {
public:
    explicit CCChooseCountryLayer(int index);  // of its button

private:
    void menuCloseCallback(CCObject* sender) override;
    void buildCountry(CCSprite* panel, int index);
    void buildAnyCountry(CCSprite* panel);
    void createWJIcon(int slot, const char* frame, int generalId);
};
