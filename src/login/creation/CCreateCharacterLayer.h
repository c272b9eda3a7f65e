// On `CCreateCharacterLayer`, the player enters a name. On `CCreateCharacterLayer1`, he chooses one of nine heroes. In
// this edition, no scene opens these screens.
#pragma once
#include "login/creation/CharacterCreation.h"

class CCreateCharacterLayer : public CharacterCreation {
public:
    CCreateCharacterLayer();

private:
    void named(const std::string& name) override;
};

class CCreateCharacterLayer1 : public CharacterCreation {
public:
    explicit CCreateCharacterLayer1(const std::string& name);
    ~CCreateCharacterLayer1() override;

private:
    void choose(int place);
    void enterCity() override;

    CCNode* m_hero = nullptr;  // the parent of everything that shows the chosen hero
};
