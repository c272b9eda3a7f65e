// Where a new account creates its character.
#pragma once
#include "engine/CCLayer.h"

class CCreateCharacterScene : public CCScene {
public:
    CCreateCharacterScene();
    static CCScene* node();

private:
    void fetchPictures();
    void resCheckResreateCharacter(bool areThere);
};
