/*
 * Carries out what the player chooses during an awakening: taking a study, refreshing the offer,
 * stopping, or starting an automatic run. A study goes from `studyCallBack` through the price and
 * material checks to `study`, which sends the request. `studied` then plays an animation or a
 * special event, and `showResult` reports the gains, counts the step and reveals the offer.
 * Automatic choices take the same path: while `AutoRun::training` is on, most questions are
 * skipped but prices and materials are still checked. The dialog is blocked while a request is
 * under way.
 */
#include "features/school/awakening/CCAwakenDialog.h"
#include "features/school/awakening/CCAwakenSpecialEvtDilog.h"
#include "features/school/SchoolDialog.h"
#include "net/messages/generals.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "state/school.h"
#include "ui/AutoRun.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

static constexpr Asking AwakenAsking{.z = 60, .checkBox = "wifeandson.nonoitce222"};

static bool refusesPrice(int64_t gold) { return AutoRun::training.refusesPrice(gold, "rider.label.goldNotEnough"); }
// Costs nothing while `freeStudies` is below the free number. After that the price depends on how
// many studies were paid for.
static int64_t priceOfStudy() {
    const auto& info = Awakening::info();
    return info.freeStudies < School::FreeLessons ? 0 : School::risingPrice(info.paidStudies);
}

// Asks the player first, unless an automatic run is on or he has switched this question off.
void CCAwakenDialog::askThen(CostNotice kind, const std::string& question, Callback<> then) {
    if (AutoRun::training.isOn()) return then();
    askOnce(kind, then, AwakenAsking)->setStr1(question);
}
// The price comes as a function, not as a number, because it can change while the question is
// open. It is computed again when the player agrees, and the callback for `whilePriced` asks anew
// with the current price.
void CCAwakenDialog::askForGold(CostNotice kind, const char* key, std::function<int64_t()> gold, Callback<> then) {
    const auto pay = [gold, then] {
        if (!refusesPrice(gold())) then();
    };
    // A price of zero needs no question. `pay` still checks the gold, so an automatic run cannot
    // skip that check.
    if (!gold() || AutoRun::training.isOn()) return pay();
    askOnce(kind, pay, AwakenAsking)->costNotice1(key, gold(), 1)->whilePriced(gold, [=, this] {
        askForGold(kind, key, gold, then);
    });
}

// Studies

void CCAwakenDialog::studyCallBack(size_t slot) {
    // Nothing is sent yet. This settles only the general price of a study; the skill, rebuilding
    // or material costs of the chosen slot follow in the next step.
    askForGold(CostNotice::Study, "wifeandson.awaken.text30", priceOfStudy,
               [this, slot] { slot == Special ? takeSpecial() : takeStudy(slot); });
}
void CCAwakenDialog::takeSpecial() {
    const int special = Awakening::info().special;
    // Here -1 stands for a rebuilding, which has its own price. Any other value goes on as a skill
    // id to `priceOfSkill`.
    if (special == -1)
        return askForGold(
            CostNotice::SkillRebuilding, "wifeandson.awaken.text26",
            [] { return School::price(Discount::SkillRebuilding, 50); }, [this] { study(Special, ""); });
    const auto gold = [special] { return School::price(Discount::SpecialStudy, priceOfSkill(special)); };
    const auto learn = [this] { study(Special, game_str("wifeandson.awaken.text36")); };
    // Checked before the question, so a player who lacks the gold is not asked at all.
    if (refusesPrice(gold())) return;
    if (!gold() || AutoRun::training.isOn()) return learn();
    ask(learn, 60)
        ->setStr1(game_str("wifeandson.awaken.text27", gold()))
        ->whilePriced(gold, {this, &CCAwakenDialog::takeSpecial});
}
void CCAwakenDialog::takeStudy(size_t slot) {
    std::string costs;
    for (const CCXMLData& cost : offered(slot).children("Cost")) {
        const int type = cost.number("costType"), amount = cost.number("minValue");
        // One missing material refuses the whole study before any question or request.
        if (std::ranges::count(Materials, type) && CCDataTools::getEpiphanyMaterialNumById(type) < amount)
            return AutoRun::training.refuse("wifeandson.awaken.text29");
        costs += (costs.empty() ? "" : ",") + CCDataTools::getRewardIconPathAndNameAndCount(type, amount).caption();
    }
    // `costs` now holds the captions of all costs, separated by commas. The same text serves the
    // question and the later notice.
    askThen(CostNotice::StudyMaterials, game_str("wifeandson.awaken.text28", costs), [this, slot, costs] {
        constexpr uint32_t almostComplete = 588;
        const auto go = [this, slot, costs] { study(slot, game_str("wifeandson.awaken.text33", costs)); };
        // From a progress of 588 on, one more question follows, even in an automatic run. At 587
        // the study starts at once.
        if (Awakening::info().progress < almostComplete) return go();
        // Stop the automatic run while the question is open. Otherwise it would stay on if the player declines, and
        // block his touches.
        const int32_t left = AutoRun::training.isOn() ? AutoRun::training.timesLeft() : 0;
        AutoRun::training.stop();
        // Zero means that no run was on, so nothing is restarted. With 7 studies left, the run
        // starts again with 7: the present study is counted only later, in `showResult`.
        const auto goOn = [go, left] {
            if (left) AutoRun::training.start(left);
            go();
        };
        ask(goOn, 60)->setStr(game_str("wifeandson.awaken.lastawake"));
    });
}

void CCAwakenDialog::study(size_t slot, std::string notice) {
    block();
    request(
        Packet_C2S_GeneralSchoolAwakeTrain{School::child(m_index).childNo, uint32_t(slot)},
        {S_2_C_GENERAL_SCHOOL_AWAKE_TRAIN, S_2_C_GENERAL_SCHOOL_AWAKE_INFO},
        [this, slot, notice, before = Awakening::info()] {
            if (Awakening::info() != before) return studied(slot, notice);
            AutoRun::training.stop();  // the server has refused
            unblock();
        },
        Quietly);
    whenLost(S_2_C_GENERAL_SCHOOL_AWAKE_INFO, &CCAwakenDialog::giveUp);
    // Requested after the study, because the callback above compares the info from before and
    // after it.
    send(Packet_C2S_GeneralSchoolChildInfo{m_index});
    send(Packet_C2S_LoadRewardResourceInfo());  // updates the player's materials
}
void CCAwakenDialog::studied(size_t slot, const std::string& notice) {
    // Centres the animation on the item taken. Ordinary slots are 130 apart and move 60 to the
    // left when there is a special item: slot 1 gives 523 without one and 463 with one.
    const float x = slot == Special ? 713 : float(393 + 130 * int(slot) - (m_items[Special] ? 60 : 0));
    discard(m_items[slot]);
    // The special event is added to the scene, not to this dialog, and may outlive it. The weak
    // pointer keeps its callback from reaching a deleted dialog.
    const auto then = [alive = Weak<CCAwakenDialog>(this), notice, continuesChain = m_continuesChain[slot]] {
        if (alive) alive->showResult(notice, continuesChain);
    };
    if (const int eventId = G::generalSchoolAwakeTrain.eventId) {
        // The event turns its pages on taps, so the block is lifted for it. `showResult` sets it
        // again.
        unblock();
        addToScene(make<CCAwakenSpecialEvtDilog>(eventId, School::child(m_index), then), 56);
    } else {
        School::play(m_effects, Awakening::SecondSheet, "QT131_00", 20, {x, 423}, then);
    }
}
void CCAwakenDialog::showResult(const std::string& notice, bool continuesChain) {
    block();
    m_effects->removeAllChildren();
    for (const CCXMLData& hit : CCDataTools::getEventHitInfo()) {
        if (hit.number("ident") != G::generalSchoolAwakeTrain.hitId) continue;
        const int type = hit.number("eventRewardType");
        // A reward type of 0 has no entry of its own to name, so the text comes from the goods of
        // the hit.
        toast(game_str("wifeandson.awaken.text31",
                       type ? CCDataTools::getEventRewardInfo(type).text("name") : Awakening::goodsOf(hit)));
        break;
    }
    if (!notice.empty()) toast(notice);
    if (continuesChain) toast(game_str("wifeandson.awaken.text34"));
    // Counted only after a study that took place. A refused one ends the run in `study` instead.
    AutoRun::training.countStep();
    reveal();
}

// Refreshing the offer, and giving up the awakening

void CCAwakenDialog::refreshCallBack() {
    if (!offered(0)) return;
    // Grade 3 is the best. Only when the first slot holds it does the player have to confirm that
    // he gives it up.
    if (offered(0).number("effectValue") != 3) return refresh();
    askThen(CostNotice::BestStudyLost, game_str("wifeandson.awaken.text32"), [this] { refresh(); });
}
void CCAwakenDialog::refresh() {
    // The refresh is free as long as `refreshes` is 0.
    const auto gold = [] { return Awakening::info().refreshes ? School::price(Discount::LessonRefresh, 20) : 0; };
    askForGold(CostNotice::StudyRefresh, "wifeandson.awaken.text23", gold, [this] { load(true); });
}

void CCAwakenDialog::stopAwakeCallBack() {
    using Rebuild = Packet_C2S_GeneralSchoolChildRebuild;
    const auto stopped = [this](uint32_t progress) {
        if (School::child(m_index).stage == School::Awakening) return;  // the server has refused
        std::string text = game_str("wifeandson.awaken.text67");
        int key = 61;
        // Each refund is the full amount times the share of progress reached, rounded down.
        // Halfway, 500 gives 250 and 670 gives 335. The keys run from text61 to text66 in the
        // order of this list.
        for (const int64_t refund : {500, 200, 50, 670, 270, 110}) {
            if (key > 61) text += ",";
            text += game_str(numberedKey("wifeandson.awaken.text%d", key++), refund * progress / Awakening::Complete);
        }
        toast(text);
        block();
        m_school.chooseChildSoon(m_index);
    };
    askThen(CostNotice::StudyStop, game_str("wifeandson.awaken.text60", 10), [this, stopped] {
        request(Rebuild{School::child(m_index).childNo, Rebuild::Awakening}, {S_2_C_GENERAL_SCHOOL_CHILDREN_INFO},
                [stopped, progress = Awakening::info().progress] { stopped(progress); });
        send(Packet_C2S_LoadRewardResourceInfo());
    });
}

// Automatic run

void CCAwakenDialog::startRun(AwakenPlan plan) {
    m_plan = plan;
    // The run must be on before the first choice is made, or that choice would ask its questions.
    AutoRun::training.start(plan.count);
    beginAutoAwaken();
}
void CCAwakenDialog::beginAutoAwaken() {
    const int special = Awakening::info().special;
    // The special item comes before the ordinary studies, whatever the mode. A value of 0 means
    // that there is none.
    if (special == -1 ? m_plan.takesRebuilding : special > 0 && m_plan.takesSkill) return studyCallBack(Special);
    // Starts the first study that is still on offer and has this grade, and tells whether it found
    // one.
    const auto take = [this](int grade) {  // 0 accepts any grade
        for (size_t slot = 0; slot < Special; ++slot)
            if (m_items[slot] && (!grade || offered(slot).number("effectValue") == grade))
                return studyCallBack(slot), true;
        return false;
    };
    // `First` never refreshes, so with no item left the run ends. The other modes refresh until a
    // grade they accept turns up.
    if (m_plan.mode == AwakenPlan::First) {
        if (!take(0)) AutoRun::training.stop();
    } else if (!(m_plan.mode == AwakenPlan::GoodOrBest && take(2)) && !take(3)) {
        refresh();
    }
}
