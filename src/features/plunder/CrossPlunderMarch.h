// The armies on the battlefield of the plunder across servers. The server decides which armies start, win and arrive.
// This class calculates where the armies walk and whom they meet. It adds the effects of fights to its parent, the
// battlefield's dialog, because the dialog's buttons must cover them.
#pragma once
#include <deque>

#include "features/plunder/CrossPlunder.h"

class CrossPlunderMarch : public CCNode {
public:
    using Joiner = Protocol::PlunderWarWaitPlayer;
    using Result = Protocol::PlunderWarBattleRes;
    // At most this many results of fights wait to be shown. At most this many armies wait to march, plus one for each
    // player in the war.
    static constexpr size_t MostWaiting = 100;

    // The state of the player's own army.
    struct Own {
        bool joined = false;  // true while the army is joining, waiting or on the battlefield
        bool isStrengthened = false;
        uint8_t channel = 0;
    } own;

    explicit CrossPlunderMarch(Callback<const Result&> fought) : m_fought(std::move(fought)) {
        schedule(&CrossPlunderMarch::tick, 0.5f);
    }

    // Replaces the marching armies by those that the server has listed. Puts the listed waiting armies before those
    // that joined later.
    void begin();
    void admitAfter(float seconds);

    void queue(const Joiner& joiner);
    void decide(const Result& result);
    void removeItem(const Protocol::PlunderWarEndPlayer& end);
    void addSkillInHero(const Protocol::Packet_S2C_CrossServerPlunderWarSendSkillPlayer& target);
    void strengthenOwn();
    // Call it if the server hasn't answered a request to join. Resets `own`, unless the army is on the battlefield or
    // in the queue.
    void forgetOwnUnlessSeen();

    size_t backlog() const { return m_waitPlayers.size() + m_battleResults.size(); }

private:
    struct HeroInfo : Joiner {
        CCSprite* sprite = nullptr;
        CCPoint start{}, goal{};
        float seconds = 0;           // the time from `start` to `goal`
        CCNode* opponent = nullptr;  // null unless the army is fighting
        CCNode *fightEffect = nullptr, *vertigoEffect = nullptr, *skillEffect = nullptr;
        int64_t stunnedUntil = 0;
    };

    struct Outcome : Result {
        int64_t since;  // when the result arrived, on the server's clock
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
    std::deque<Outcome> m_battleResults;  // results that haven't been shown yet
};
