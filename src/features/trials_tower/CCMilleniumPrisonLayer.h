// The prison, from whose bosses teams of players free their prisoners.
#pragma once

class CCMilleniumPrisonLayer {
public:
    static inline int preBossIdent = 1;  // the boss that the player looks at
};
