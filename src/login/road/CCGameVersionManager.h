// Asks the web service whether there is a newer version of the game.
#pragma once
#include "web/CCGameHttp.h"

class CCGameVersionManager : public CCObject {
public:
    static CCGameVersionManager* sharedVersionManager();
    static void releaseVersionManager();

    void checkGameVersion(CCGameHttp::UpdateCallback answer);

private:
    static inline CCGameVersionManager* s_versionManager = nullptr;
};
