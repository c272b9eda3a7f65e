// The sprite sheets, sounds and animations of one replay. Sheets and sounds are loaded before the first step, and
// released when the replay closes.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/CCSprite.h"

struct BattleSingleRound;

class BattleArt {
public:
    BattleArt() = default;
    BattleArt(const BattleArt&) = delete;
    ~BattleArt();

    // These functions load what the replay needs. If the device lacks a sheet, its download starts, and build() loads
    // the sheet later.
    void loadSheet(const std::string& sheet);
    void loadSoldiers(int soldierType);
    void loadStep(const BattleSingleRound& step);

    // The progress of downloading the sheets that the device lacks.
    struct Arrivals {
        int there = 0, all = 0;
        bool hasFailed = false;
    };
    Arrivals arrivals() const;
    // Creates the animations. Call it once all downloads have arrived.
    void build();

    // `file` names the pictures of a type of soldiers, like "ZC1100". It comes from the table of soldiers.
    CCAnimation* attack(const std::string& file) { return m_soldiers[file].attack; }
    CCAnimation* flinch(const std::string& file) { return m_soldiers[file].flinch; }
    // `name` is an effect or one part of it, like "TX021" or "TX001_3".
    CCAnimation* effect(const std::string& name, int frames);
    // The looped animation over a troop while a buff lasts. Null if this buff has none.
    CCAction* createBufferAction(int buffType) const;
    const std::set<int>& buffTypes() const { return m_buffTypes; }  // the types in the replay's `Buff` steps

private:
    void loadSpriteCache(const std::string& effect, const std::string& folder);
    void preLoadJNTX(const std::string& effect);

    struct Soldiers {
        Ref<CCAnimation> attack, flinch;
    };
    std::map<std::string, Soldiers> m_soldiers;  // the key is the name of the soldiers' picture file
    std::map<std::string, Ref<CCAnimation>> m_TXAnimation;
    std::set<std::string> m_txNames;
    std::set<int> m_buffTypes;
    std::vector<std::string> m_loadedPlists, m_downloadPlists;
    std::set<std::string> m_sounds;
};
