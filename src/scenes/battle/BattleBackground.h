// What a replayed battle is seen on: the picture of the place where it was fought. A small version comes first where
// the full one is not on the device.
#pragma once
#include <string>

#include "engine/Callback.h"
#include "engine/CCLayer.h"

struct PersonalBattleData;

class BattleBackground : public CCNode {
public:
    BattleBackground(const PersonalBattleData& record, CCScene* scene, Callback<> ready);
    ~BattleBackground() override;

    // Fetches the full version in place of the small one, if the connection or the player allows it.
    void improve();

private:
    static std::string nameFor(const PersonalBattleData& record);
    std::string sheet(bool isFull) const;
    bool hasFull() const;
    void show(bool isFull);
    void checked(bool isThere, int32_t);
    void downloadListener(float);

    const std::string m_name;
    const Callback<> m_ready;
    std::string m_shown;  // its sheet
};
