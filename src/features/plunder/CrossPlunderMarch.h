// The figures of the plunder across servers. The server says who sets out, who wins and who arrives; where they walk
// and whom they meet is worked out here. Their effects lie on the parent, below its circles and buttons.
#pragma once
#include <deque>

#include "features/plunder/CrossPlunder.h"

class CrossPlunderMarch : public CCNode {
public:
    using Joiner = Protocol::PlunderWarWaitPlayer;
    using Result = Protocol::PlunderWarBattleRes;
    // Whatever the server sends, no more than so many results, or joiners beyond the war's players, wait for their
    // turn.
    static constexpr size_t MostWaiting = 100;

    // What the player's own army does.
    struct Own {
        bool joined = false;  // it waits or is on the field
        bool isStrengthened = false;
        uint8_t channel = 0;
    } own;

    explicit CrossPlunderMarch(Callback<const Result&> fought) : m_fought(std::move(fought)) {
        schedule(&CrossPlunderMarch::tick, 0.5f);
    }

    // Takes over those who are under way or wait, in place of whoever is shown.
    void begin();
    void admitAfter(float seconds);

    void queue(const Joiner& joiner);
    void decide(const Result& result);
    void removeItem(const Protocol::PlunderWarEndPlayer& end);
    void addSkillInHero(const Protocol::Packet_S2C_CrossServerPlunderWarSendSkillPlayer& target);
    void strengthenOwn();
    // After a request to join that had no answer.
    void forgetOwnUnlessSeen();

    size_t backlog() const { return m_waitPlayers.size() + m_battleResults.size(); }

private:
    struct HeroInfo : Joiner {
        CCSprite* sprite = nullptr;
        CCPoint start{}, goal{};
        float seconds = 0;           // from the one to the other
        CCNode* opponent = nullptr;  // while he fights
        CCNode *fightEffect = nullptr, *vertigoEffect = nullptr, *skillEffect = nullptr;
        int64_t stunnedUntil = 0;
    };

    struct Outcome : Result {
        int64_t since;  // by the server's clock
    };

    HeroInfo* addNewPlayer(const Joiner& joiner, int slot);
    void admit(float);
    void admitNext(float);
    void tick(float);
    void clickTest();
    bool playResult(const Result& result);
    void settle(const Result& result);
    void settleDefeatsOf(const Protocol::PlunderWarId& who);
    void checkStopHeroIsEnd();

    void walk(HeroInfo& hero);
    void meet(HeroInfo& hero, const HeroInfo& other);
    void stun(HeroInfo& hero, int seconds, float starsAbove);
    void endFight(HeroInfo& hero);
    void strengthen(HeroInfo& hero);
    void remove(HeroInfo& hero);
    void sweep();
    CCNode* addEffect(const std::string& prefix, int frames, CCPoint at);

    const Callback<const Result&> m_fought;
    std::vector<HeroInfo> m_heroes;
    std::deque<Joiner> m_waitPlayers;
    std::deque<Outcome> m_battleResults;  // that wait for their clash
};
