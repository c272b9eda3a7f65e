// The scene in which a new player creates his character.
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
