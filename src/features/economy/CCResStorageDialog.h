// The warehouse.
#pragma once

class CCResStorageDialog {
public:
    // It has sent the player away, and opens again on the next map.
    static inline bool shouldAutoPopUp = false;
};
