// Asks the web service whether there is a newer version of the game.
#pragma once
#include "web/CCGameHttp.h"

class CCGameVersionManager : public CCObject {
public:
    static CCGameVersionManager* sharedVersionManager();
    static void releaseVersionManager();

    // The callback gets the HTTP status, true if there is a newer version, and its description.
    void checkGameVersion(CCGameHttp::UpdateCallback answer);

private:
    static inline CCGameVersionManager* s_versionManager = nullptr;
};
