// Which effects the older skills show, and where. The newer ones name theirs in their own configuration.
#pragma once
#include <vector>

#include "engine/geometry.h"

enum class SkillPhase { Launch, Shot, Hit, Morale };

struct SkillEffect {
    // Where the other side stands to the right, and to the left: from the middle of a troop, or on the screen.
    struct Place {
        CCPoint ofAttacker, ofDefender;
        bool isOnScreen = false;
        float lift = 0;  // of the point where a shot starts
    };
    enum Whom { All, Enemies, Friends, Attackers, Defenders };  // enemies and friends of whoever launched the skill

    const char* name;
    int frames;
    float seconds;  // 0 for a launch that lasts as long as the soldiers strike, and for a shot that flies
    Place place;
    const char* skills;
    Whom whom = All;
    float darkness = 0;  // seconds that the field is dark
    bool looksBack = false;
};

bool hasOwnEffects(SkillPhase phase, int skill);  // in its configuration
std::vector<const SkillEffect*> effectsOf(SkillPhase phase, int skill);
