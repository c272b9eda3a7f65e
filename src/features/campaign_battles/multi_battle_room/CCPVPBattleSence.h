// The room where the two sides of a battle for a city gather. Push this scene when the server has admitted the player.
#pragma once
#include <list>
#include <optional>

#include "net/messages/events.h"
#include "ui/ScreenMedia.h"
#include "ui/Widgets.h"

class CCPVPBattleSence : public CCScene, public Widgets {
public:
    explicit CCPVPBattleSence(uint32_t cityId);
    static void leave();

private:
    void resCheck(bool areThere);
    void addGarrison() const;
    void waitBattle();

    const uint32_t m_cityId;
    std::optional<Protocol::CropsBattle> m_battle;  // empty if the server has listed no battle for this city
    std::list<SheetInUse> m_sheets;
    const SoundInUse m_attackSound{"Sound/33-Attack1.mp3"};
};
