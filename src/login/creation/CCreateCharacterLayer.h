// The player enters a name on the first of these screens, and chooses one of nine heroes on the second. In this
// edition, no scene opens them.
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
