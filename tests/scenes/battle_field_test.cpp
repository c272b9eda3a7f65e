/*
 * Replays battles from records made by hand and checks what the troops, the effects and the result
 * do. Small functions build the steps, `play` puts them into the record and pushes a new scene,
 * and `watch` advances the frames until the result appears. Since `watch` notes when each picture
 * or text was first visible, the tests can compare the order and the delay of effects and losses.
 * Every `play` sets `field` to the layer of the new scene, so a troop must be fetched again
 * afterwards. The last test needs no scene and looks up effects directly.
 */
#include <algorithm>
#include <map>

#include "engine/CCSprite.h"
#include "net/BattleRecords.h"
#include "scenes/battle/BattleUILayer.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "scenes/battle/SkillEffects.h"
#include "state/battles.h"
#include "state/web.h"
#include "support/PlayerTest.h"
#include "web/GetFile.h"

namespace {

using Step = BattleSingleRound;
constexpr uint8_t Attacker = 1, Defender = 2;

// The other functions start from this step and fill in just the fields that their action needs.
Step act(uint8_t side, uint8_t action) {
    Step step;
    step.stepKind = side, step.actionType = action;
    return step;
}
Step launch(uint8_t side, uint8_t pos, uint32_t skill) {
    Step step = act(side, Step::Skill);
    step.launchPos = pos, step.skillId = skill;
    return step;
}
// The side is the one that is hit, not the one that attacks. Each target is a place and its loss,
// and a negative loss adds soldiers.
Step hit(uint8_t side, std::initializer_list<Step::Target> targets) {
    Step step = act(side, Step::Hit);
    step.targets.assign(targets);
    return step;
}
Step buff(uint8_t side, uint8_t type, bool on, std::initializer_list<uint8_t> positions) {
    Step step = act(side, Step::Buff);
    step.buffType = type, step.buffOn = on;
    step.effectPos.assign(positions);
    return step;
}
Step morale(uint8_t side, uint8_t pos, int16_t change) {
    Step step = act(side, Step::Morale);
    step.moraleEntries.push_back({pos, change});
    return step;
}
Step revived(uint8_t side, uint8_t pos, int32_t soldiers) {
    Step step = act(side, Step::Loss);
    // The field for the loss is unsigned, so a gain is sent as a negative number that wraps
    // around. The game must read it as signed again: a gain of 300 arrives as 4294966996.
    step.soldierPos = pos, step.soldierLoss = uint32_t(-soldiers);
    return step;
}
// Ends the current skill. It has neither a side nor an action.
Step separator() {
    Step step;
    step.isEndRound = 1;
    return step;
}

// A battle with two generals on each side, on the places 3 and 6. Each has 900 soldiers.
struct BattleField : PlayerTest {
    // Shared with the scenes, so a test can change the generals here and play again.
    std::shared_ptr<PersonalBattleData> record = std::make_shared<PersonalBattleData>();
    // Set by `play`. The scene owns the layer.
    CCPersonerBattleLayer* field = nullptr;

    BattleField() {
        record->type = 2, record->result = 3;
        // Place 3 is added first, so `generals[0]` is the general on place 3 on both sides.
        for (BattleSide* side : {&record->attacker, &record->defender})
            for (const uint8_t pos : {3, 6}) {
                GeneralInfo general;
                general.pos = pos, general.generalId = pos, general.soldierType = 1;
                general.maxSoldiers = general.soldiers = 900;
                side->generals.push_back(general);
            }
        // These settings are global. Setting them for each test undoes what an earlier test of
        // this fixture changed.
        GlobelValue::isOpenTX = true, GlobelValue::timeCoff = 0.3f;
    }
    // Starts the replay of these steps, and waits at most ten seconds for the first one.
    void play(std::vector<Step> steps) {
        record->rounds = std::move(steps);
        CCDirector::shared().pushScene(make<CCPersonerBattleScene>(record));
        // The frame lets the pushed scene become the current one before its layer is looked up.
        stage.frame();
        field = static_cast<CCPersonerBattleLayer*>(stage.scene()->getChildByTag(CCPersonerBattleLayer::Tag));
        // A record without usable steps may end before `isPlaying` is ever seen, so the result
        // also stops the waiting.
        for (int frame = 0; frame < 600 && !field->isPlaying && !hasEnded(); ++frame) stage.frame();
    }
    bool hasEnded() const { return stage.shows("BattleResultDialog"); }
    // Waits for the result. Returns the seconds after which pictures and texts first appeared on the field.
    std::map<std::string, float> watch(float most = 20) {
        std::map<std::string, float> seen;
        // Counts 1/60 of a second for each frame, starting with the call of `watch` and not with
        // that of `play`.
        for (float now = 0; now < most && !hasEnded(); now += 1 / 60.f) {
            // `try_emplace` keeps the first time, even if the same picture or text appears again.
            // A loss of 350 is found under "-350".
            for (const CCNode* child : field->getChildren())
                if (child->isVisible()) seen.try_emplace(child->pictureName() + child->shownText(), now);
            stage.frame();
        }
        EXPECT_TRUE(hasEnded());
        return seen;
    }
    // The result is recognized by its drawing order among the children of the scene.
    static bool isResult(const CCNode* child) { return child->getZOrder() == 45; }
    int64_t results() const { return std::ranges::count_if(stage.scene()->getChildren(), isResult); }
    BattleTroop& troop(uint8_t side, int pos) { return field->troop(side == Attacker, pos); }
};

TEST_F(BattleField, ATroopIsDrawnWithFewerSoldiersAfterLosses) {
    play({launch(Attacker, 3, 1)});
    BattleTroop& one = troop(Defender, 3);
    const struct {
        int soldiers;
        std::vector<int> figures;
    } cases[] = {{900, {0, 1, 2, 3, 4, 5, 6, 7, 8}},
                 {800, {0, 1, 3, 4, 5, 6, 7, 8}},
                 {101, {3, 4}},
                 {100, {4}},
                 {1, {4}},
                 {0, {}}};
    // Nine figures stand for 900 soldiers, and a started hundred still shows a figure: 101
    // soldiers give two and 100 give one. The figure in the middle, number 4, is the last to go.
    // Without soldiers the whole block is hidden.
    for (const auto& [soldiers, figures] : cases) {
        one.soldiers = soldiers;
        one.updateFigures();
        std::vector<int> shown;
        for (int tag = 0; tag < 9; ++tag)
            if (one.block->getChildByTag(tag)->isVisible()) shown.push_back(tag);
        EXPECT_EQ(shown, figures) << soldiers;
        EXPECT_EQ(one.block->isVisible(), soldiers > 0);
    }
}

TEST_F(BattleField, ASkillsTargetLosesSoldiersOnlyWhenTheShotHits) {
    GlobelValue::timeCoff = CCPersonerBattleLayer::Fast;
    play({launch(Attacker, 3, 101), hit(Defender, {{3, 350}}), hit(Defender, {{6, 900}}), separator()});
    auto seen = watch();
    // The pictures must be there before their times are compared, because `[]` would add a missing
    // one with the time 0.
    ASSERT_TRUE(seen.contains("TX001_1_05.png") && seen.contains("TX001_2_01.png") && seen.contains("TX001_3_01.png"));
    // The effect of the launch comes first, then the shot, and the loss only after it.
    EXPECT_LT(seen["TX001_1_05.png"], seen["TX001_2_01.png"]);
    EXPECT_LT(seen["TX001_2_01.png"], seen["-350"]);
    // The loss must appear together with the effect of the hit.
    EXPECT_NEAR(seen["-350"], seen["TX001_3_01.png"], 0.05f);
    // Both hits belong to the same shot, so no other shot flies before the second hit.
    EXPECT_NEAR(seen["-900"] - seen["-350"], 0.5f * 0.8f, 0.05f);
    EXPECT_EQ(troop(Defender, 3).soldiers, 550);
    // The loss of 900 takes all soldiers of this troop, so it disappears.
    EXPECT_FALSE(troop(Defender, 6).block->isVisible());
    // The effects must remove themselves when they are over.
    for (const CCNode* child : field->getChildren())
        EXPECT_FALSE(child->pictureName().starts_with("TX")) << child->pictureName();
}

TEST_F(BattleField, WithSkillEffectsOffTheTroopsMoveButNoEffectsAppear) {
    GlobelValue::isOpenTX = false;
    play({launch(Attacker, 3, 101), hit(Defender, {{3, 350}})});
    // The places are copied before anything moves, because the distances below are measured from
    // them.
    const CCPoint attacker = troop(Attacker, 3).place, defender = troop(Defender, 3).place;
    float forward = 0, back = 0;
    for (int frame = 0; frame < 60 && !hasEnded(); ++frame) {
        stage.frame();
        // Keeps the farthest position of each troop. The attacker steps forward and the defender
        // is pushed back, which is to the right for both.
        forward = std::max(forward, troop(Attacker, 3).block->getPosition().x - attacker.x);
        back = std::max(back, troop(Defender, 3).block->getPosition().x - defender.x);
        for (const CCNode* child : field->getChildren()) EXPECT_FALSE(child->pictureName().starts_with("TX0"));
    }
    EXPECT_TRUE(hasEnded());
    EXPECT_NEAR(forward, 5, 0.6f);
    EXPECT_NEAR(back, 5, 0.6f);
    // The defender must be back on his exact place, so that pushes don't add up over a battle.
    EXPECT_EQ(troop(Defender, 3).block->getPosition(), defender);
    EXPECT_EQ(troop(Defender, 3).soldiers, 550);
}

TEST_F(BattleField, NewerSkillsShowTheEffectsNamedInTheSkillTable) {
    // The second target gains soldiers, so it shows the effect of the skill's buff.
    play({launch(Defender, 3, 601), hit(Attacker, {{3, 100}, {6, -50}}), launch(Attacker, 3, 602),
          hit(Defender, {{3, 1}})});
    auto seen = watch();
    for (const char* picture :
         {"TX301_01.png", "TX302_01.png", "TX303_01.png", "TX304_01.png", "+50", "-100", "TX305_01.png"})
        EXPECT_TRUE(seen.contains(picture)) << picture;
    // A loss of -50 gives 900 + 50. The starting number is not an upper limit here.
    EXPECT_EQ(troop(Attacker, 6).soldiers, 950);
}

TEST_F(BattleField, FullMoraleIsMarkedOnlyWhileItLasts) {
    // This step names no places, so the mark that is checked below comes from the morale and not
    // from the step.
    const Step marker = buff(Attacker, 0, true, {});
    const auto moraleAfter = [&](std::vector<Step> steps) {
        // The launch goes before the given steps, so that a skill is running when the morale
        // changes.
        steps.insert(steps.begin(), {marker, launch(Attacker, 3, 1)});
        play(std::move(steps));
        watch();
        return std::pair(troop(Attacker, 3).morale, troop(Attacker, 3).showsBuff(0));
    };
    // The morale starts at 75. With 30 more it is 105 and marked, and 10 less gives 95, which is
    // no longer full. It doesn't fall below 0. A beaten troop still gets its 105, but no mark.
    EXPECT_EQ(moraleAfter({morale(Attacker, 3, 30)}), std::pair(105, true));
    EXPECT_EQ(moraleAfter({morale(Attacker, 3, 30), morale(Attacker, 3, -10)}), std::pair(95, false));
    EXPECT_EQ(moraleAfter({morale(Attacker, 3, -90)}), std::pair(0, false));
    EXPECT_EQ(moraleAfter({hit(Attacker, {{3, 900}}), morale(Attacker, 3, 30)}), std::pair(105, false));
    // The separator ends the skill. Without a skill, the morale doesn't change.
    EXPECT_EQ(moraleAfter({separator(), morale(Attacker, 3, 30)}), std::pair(75, false));
}

TEST_F(BattleField, ABuffIsMarkedUntilItEnds) {
    // No troops stand on the places 5 and 77, so these must be skipped. Buff 39 must not replace
    // buff 1 on the same troop, and the last buff step ends buff 1 only for place 6.
    play({launch(Attacker, 3, 1), buff(Attacker, 1, true, {3, 6, 5, 77}), buff(Attacker, 39, true, {3}),
          buff(Attacker, 1, false, {6}), hit(Defender, {{3, 1}})});
    // The steps have not been carried out yet, so there is no mark at the start.
    EXPECT_FALSE(troop(Attacker, 3).showsBuff(1));
    watch();
    EXPECT_TRUE(troop(Attacker, 3).showsBuff(1));
    EXPECT_FALSE(troop(Attacker, 6).showsBuff(1));
    // The same place on the other side must not be mixed up with the attacker's.
    EXPECT_FALSE(troop(Defender, 3).showsBuff(1));
}

TEST_F(BattleField, SomeSkillsAddSoldiersUpToALimit) {
    // Fewer than the full 900, so the results show that the gain is a fifth of the full number and
    // not of the current one: 800 + 180.
    record->attacker.generals[0].soldiers = 800;
    const Step wall = launch(Attacker, 3, 368), on = buff(Attacker, 40, true, {3}),
               off = buff(Attacker, 40, false, {3});
    const auto soldiersAfter = [&](std::vector<Step> steps) {
        play(std::move(steps));
        watch();
        return troop(Attacker, 3).soldiers;
    };
    EXPECT_EQ(soldiersAfter({wall, on}), 980);       // the skill adds a fifth of the full 900
    // 980 + 180 would be 1160, but the limit is 900 + 180.
    EXPECT_EQ(soldiersAfter({wall, on, on}), 1080);  // at most a fifth more than the full number
    // When the buff ends, the soldiers above the full number are lost: 1080 falls to 900, not to
    // the 800 from the start.
    EXPECT_EQ(soldiersAfter({wall, on, on, off}), 900);
    // With another skill, the same buff adds nothing.
    EXPECT_EQ(soldiersAfter({launch(Attacker, 3, 1), on}), 800);
    // Skill 388 only adds soldiers if the battle contains a step for buff 40, like `off`. The general who launches the
    // skill must not have this buff.
    const Step shield = launch(Attacker, 6, 388), hurt = hit(Attacker, {{3, 0}});
    // The hit takes no soldiers, so the difference comes from the skill alone: 800 + 180.
    EXPECT_EQ(soldiersAfter({off, shield, hurt}), 980);
    // Here the launching general on place 6 has the buff himself, so nothing is added.
    EXPECT_EQ(soldiersAfter({buff(Attacker, 40, true, {6}), shield, hurt}), 800);
    record->attacker.generals[0].maxSoldiers = 500000;
    // A fifth of 500000 would be 100000, but the skill adds at most 70000 to the 800.
    EXPECT_EQ(soldiersAfter({off, shield, hurt}), 70800);
}

TEST_F(BattleField, ABeatenTroopCanReturnWithNewSoldiers) {
    play({hit(Attacker, {{3, 900}}), revived(Attacker, 3, 300)});
    EXPECT_TRUE(watch().contains("-900"));
    // The hit left no soldiers, so exactly the new 300 remain and the hidden block must be shown
    // again.
    EXPECT_EQ(troop(Attacker, 3).soldiers, 300);
    EXPECT_TRUE(troop(Attacker, 3).block->isVisible());
    EXPECT_TRUE(stage.shows("+300"));
}

TEST_F(BattleField, TheResultAppearsEvenIfTheBattleRecordContainsInvalidSteps) {
    // The steps have unusual sides, actions, skills and buffs, places without a troop, and a hit
    // without targets. Each must be passed over without stopping the replay.
    const std::vector<Step> steps = {separator(),
                                     act(5, 1),
                                     act(Attacker, 6),
                                     act(Attacker, 200),
                                     act(9, 2),
                                     launch(Attacker, 0, 1),
                                     launch(Attacker, 5, 101),
                                     launch(Defender, 200, 99999),
                                     hit(Defender, {}),
                                     hit(Defender, {{0, 5}, {9, 5}}),
                                     morale(Attacker, 77, 20),
                                     buff(Defender, 255, true, {3}),
                                     revived(Attacker, 12, 5)};
    play(steps);
    // One frame is enough, because steps that do nothing must not take any time.
    stage.frame();
    EXPECT_TRUE(hasEnded());
    record->attacker.generals[0].pos = 200, record->defender.generals[0].soldierType = 999;
    // Missing pictures are accepted for this replay only. The flag is static and would otherwise
    // stay set for later tests.
    Stage::mayMissPictures = true;
    play({launch(Attacker, 3, 1), hit(Defender, {{3, 10}})});
    // `watch` itself expects the result, here within two seconds.
    watch(2);
    Stage::mayMissPictures = false;
}

TEST_F(BattleField, SkippingToTheResultShowsItOnlyOnce) {
    GlobelValue::timeCoff = CCPersonerBattleLayer::Fast;
    play({launch(Attacker, 3, 101), hit(Defender, {{3, 350}}), launch(Attacker, 3, 101), hit(Defender, {{3, 350}})});
    stage.run(0.8f);
    // Skips to the result while the skills are still being shown. The five seconds afterwards give
    // the remaining steps time to open a second result, which must not happen.
    field->seeResult = true;
    field->openResultDialog();
    stage.run(5);
    EXPECT_EQ(results(), 1);
    const int64_t left = troop(Defender, 3).soldiers;
    // At most the first hit may have counted: 900 - 350.
    EXPECT_GE(left, 550);

    // The old result must go first, because `watch` would otherwise stop at once.
    stage.scene()->removeChild(*std::ranges::find_if(stage.scene()->getChildren(), isResult));
    field->rePlay();
    // Replaying fills the troops up again before the first step.
    EXPECT_EQ(troop(Defender, 3).soldiers, 900);
    watch();
    // This time both hits count: 900 - 2 * 350.
    EXPECT_EQ(troop(Defender, 3).soldiers, 200);
}

// The player skips to the result during a skill, watches the battle again, and skips to the result during its
// strategies. The rest of the old skill must not follow.
TEST_F(BattleField, AnInterruptedSkillDoesNotContinueWhenTheBattleStartsAgain) {
    // With strategies, the replay shows them before the first step. This leaves time to skip again
    // before the skill starts.
    record->attacker.strategyId = 21, record->defender.strategyId = 22;
    GlobelValue::timeCoff = CCPersonerBattleLayer::Fast;
    play({launch(Attacker, 3, 101), hit(Defender, {{3, 350}})});
    // Waits until the shot is flying, so the skill is interrupted between its launch and its hit.
    for (int frame = 0; frame < 600 && !stage.shows("TX001_2_01.png"); ++frame) stage.frame();
    stage.tap("Result");
    stage.frame();
    stage.tap("Again");
    stage.run(1);
    tap("Result");
    // Long enough for the rest of the interrupted skill to show up if it were still scheduled.
    stage.run(8);
    EXPECT_EQ(results(), 1);
    // Neither the old hit nor the new one may have counted.
    EXPECT_EQ(troop(Defender, 3).soldiers, 900);
    tap("Again");
    watch();
    // After two interruptions, an undisturbed replay must apply the hit exactly once.
    EXPECT_EQ(troop(Defender, 3).soldiers, 550);
}

TEST_F(BattleField, ABattleWithMissingPicturesShowsAMessageInsteadOfStarting) {
    // The server answers each request for a picture with an empty page, so the download brings
    // nothing usable.
    stage.server("page('/android/', function() return '' end)");
    record->rounds = {launch(Attacker, 3, 1)};
    GetFile::downloadFile.clear();
    play({buff(Attacker, 87, true, {3})});
    // `play` has waited its ten seconds at most, and the replay must still not have started.
    EXPECT_FALSE(field->isPlaying);
    expect({"Some pictures are missing, please try later"});
}

TEST(SkillEffects, EffectsOfOlderSkillsAreFoundByPhaseAndSkillNumber) {
    const struct {
        SkillPhase phase;
        int skill;
        std::vector<std::string> names;
    } cases[] = {
        {SkillPhase::Launch, 1, {}},
        {SkillPhase::Launch, 104, {"TX006_1"}},
        {SkillPhase::Launch, 141, {"TX006_1", "TX016"}},
        {SkillPhase::Launch, 185, {"TX016"}},
        {SkillPhase::Shot, 430, {"TX150"}},
        {SkillPhase::Hit, 5, {"TX025"}},
        {SkillPhase::Hit, 235, {"TX084", "TX074_3"}},
        {SkillPhase::Hit, 428, {}},
        {SkillPhase::Morale, 214, {"TX011"}},
    };
    // The order of the names counts, too. A skill can have several effects in one phase, like 141,
    // or none.
    for (const auto& [phase, skill, names] : cases) {
        std::vector<std::string> found;
        for (const SkillEffect* effect : effectsOf(phase, skill)) found.emplace_back(effect->name);
        EXPECT_EQ(found, names) << skill;
    }
    // Skill 428 has no effects in the list above but still counts as having its own. An empty list
    // therefore doesn't mean that the usual effects apply.
    EXPECT_TRUE(hasOwnEffects(SkillPhase::Hit, 428) && hasOwnEffects(SkillPhase::Hit, 507));
    EXPECT_FALSE(hasOwnEffects(SkillPhase::Morale, 428) || hasOwnEffects(SkillPhase::Hit, 633) ||
                 hasOwnEffects(SkillPhase::Shot, 506));
    // The answer depends on the phase: 633 has its own effects for morale, but not for a hit.
    EXPECT_TRUE(hasOwnEffects(SkillPhase::Morale, 633));
}

}  // namespace
