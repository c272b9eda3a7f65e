// The oldest way to create a character, in two pages: a name, then one of nine heroes. No scene opens it any more.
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

    CCNode* m_hero = nullptr;  // what shows the chosen one
};
