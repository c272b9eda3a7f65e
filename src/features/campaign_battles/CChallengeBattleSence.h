// Plays the fight of two generals, whose record `GlobelValue::reportId` names.
#pragma once
#include <string>

#include "engine/CCLayer.h"

class CChallengeBattleSence : public CCLayer {
public:
    // The result is shown at the end. When the player closes it, `closedNotice` is posted.
    static void openChallengeBattleLayer(const std::string& result, const std::string& closedNotice,
                                         const std::string& color, const std::string& background);
};
