// The effects of older skills and their positions. Most newer skills define theirs in the table of skills.
#pragma once
#include <vector>

#include "engine/geometry.h"

enum class SkillPhase { Launch, Shot, Hit, Morale };

struct SkillEffect {
    // The position for each side: an offset from the middle of the troop, or a point on the screen.
    struct Place {
        CCPoint ofAttacker, ofDefender;
        bool isOnScreen = false;
        float lift = 0;  // how far above the middle of the launching troop a shot starts
    };
    // Enemies and Friends are those of the side that launched the skill.
    enum Whom { All, Enemies, Friends, Attackers, Defenders };

    const char* name;
    int frames;
    // How long the effect lasts. With 0, a `Launch` effect lasts as long as the attack animation of the soldiers, and a
    // `Shot` effect until the shot has reached its target.
    float seconds;
    Place place;
    const char* skills;
    Whom whom = All;
    float darkness = 0;  // how many seconds the field is darkened; `timeCoff` scales them
    bool looksBack = false;
};

bool hasOwnEffects(SkillPhase phase, int skill);  // true if the table of skills has the effects of this phase
std::vector<const SkillEffect*> effectsOf(SkillPhase phase, int skill);
