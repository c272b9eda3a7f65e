// Shows the animations of a replay's steps. Calls `ended` when the last animation that holds up the next step is over.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "config/CCXMLData.h"
#include "engine/CCSprite.h"
#include "scenes/battle/SkillEffects.h"

class BattleArt;
class CCPersonerBattleLayer;
struct BattleSingleRound;
struct BattleTroop;

class BattleEffects {
public:
    BattleEffects(CCPersonerBattleLayer& layer, BattleArt& art, std::function<void()> ended)
        : m_layer(layer), m_art(art), m_ended(std::move(ended)) {}

    // True while an animation holds up the next step.
    bool isRunning() const { return m_running > 0; }
    void stop();

    void attackAction(const BattleTroop& troop);
    void hittedAction(const BattleTroop& troop);
    // Moves all soldiers of a troop to the side and back.
    void push(const BattleTroop& troop, float x, float seconds);
    // The next step doesn't wait for showNumber(), showName() and runLaunchFiniteTimeTX().
    void showNumber(CCPoint at, int64_t number, ccColor3B color, float seconds);
    void showName(const CCXMLData& skill, CCPoint at);
    void runLaunchFiniteTimeTX(const std::string& name, float seconds, int frames, CCPoint at, bool isFlipped);

    // Shows a skill's effects in one phase, unless the player has switched them off. `index` selects an entry in the
    // step's list of targets or morale changes.
    void lanchSkillTX(SkillPhase phase, const CCXMLData& skill, const BattleSingleRound& step, int index = 0);

private:
    struct Shown {
        std::string name;
        int frames;
        float seconds;
        CCPoint at;
        bool isFlipped;
    };
    // The effect that a skill shows in one phase, such as its launch or a hit.
    struct CCSkillTxInfo {
        std::string name;  // empty if the skill shows nothing in this phase
        int frames = 0;
        CCPoint shift;
        // With "full", a shot is shown in the middle of the screen. With "col", a hit is shown in the middle column of
        // the target's side.
        std::string suffix;
    };
    static CCSkillTxInfo lanchSkillTXExt(const CCXMLData& skill, const char* attribute, int part);
    void lanchOwnTX(SkillPhase phase, const CCXMLData& skill, const BattleSingleRound& step, int index, Shown shown);
    bool concerns(const SkillEffect& effect, bool isAttacker) const;
    void show(SkillPhase phase, const Shown& shown, bool isAwaited);

    float attackTime(const BattleTroop& troop) const;
    float flightTime(CCPoint to) const;
    CCSprite* place(const Shown& shown);
    void await(CCNode* node, std::vector<CCAction*> actions);
    void callback_effectLanch();
    void runShotFiniteTimeTX(const Shown& shown);
    void runEffectFiniteTimeTX(const Shown& shown);
    void addSkillBack(float seconds);

    CCPersonerBattleLayer& m_layer;
    BattleArt& m_art;
    const std::function<void()> m_ended;
    int m_running = 0;
    std::vector<Ref<CCSprite>> m_sprites;  // removed when `m_running` is 0 again
    Weak<CCNode> m_skillBack;
    CCPoint m_launchPoint;
    bool m_lastLaunchByAttacker = false;
};
