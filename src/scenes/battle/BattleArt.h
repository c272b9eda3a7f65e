// The sheets, sounds and animations of one replay. All are there before its first step, and go with it.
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

    // What is not on the device is being fetched from then on.
    void loadSheet(const std::string& sheet);
    void loadSoldiers(int soldierType);
    void loadStep(const BattleSingleRound& step);

    struct Arrivals {
        int there = 0, all = 0;
        bool hasFailed = false;
    };
    Arrivals arrivals() const;  // of the sheets that were not there
    // Makes the animations, once all have arrived.
    void build();

    // The soldiers of a file strike or flinch.
    CCAnimation* attack(const std::string& file) { return m_soldiers[file].attack; }
    CCAnimation* flinch(const std::string& file) { return m_soldiers[file].flinch; }
    // An effect by its name, or one part of it: "TX021", "TX001_3".
    CCAnimation* effect(const std::string& name, int frames);
    // What lies on a general while a buff lasts, in a loop; null where nothing shows it.
    CCAction* createBufferAction(int buffType) const;
    const std::set<int>& buffTypes() const { return m_buffTypes; }  // that the record names

private:
    void loadSpriteCache(const std::string& effect, const std::string& folder);
    void preLoadJNTX(const std::string& effect);

    struct Soldiers {
        Ref<CCAnimation> attack, flinch;
    };
    std::map<std::string, Soldiers> m_soldiers;  // by their files
    std::map<std::string, Ref<CCAnimation>> m_TXAnimation;
    std::set<std::string> m_txNames;
    std::set<int> m_buffTypes;
    std::vector<std::string> m_loadedPlists, m_downloadPlists;
    std::set<std::string> m_sounds;
};
