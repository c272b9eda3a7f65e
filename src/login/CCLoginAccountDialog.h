// Asks for the name and the password of an account, and leads to the registration.
#pragma once
#include "engine/CCLayer.h"

class CCNewLoginScene;

class CCLoginAccountDialog : public CCLayer {
public:
    CCLoginAccountDialog();
    // Where the player came from: none on the road through the server chooser.
    void setNewLoginLayer(CCNewLoginScene* scene);
    // An outside platform's login: 1 the messenger, 2 the microblog, 3 the second messenger.
    void menuOtherLoginCallback(int platform);
};
