/*
 * Runs two paid challenges in which the server picks the reward. StepChallenge reads the settings,
 * checks and sends the draw and handles the answer; the two derived dialogs lay out the steps and
 * supply playDraw and showWon. A draw passes from challengeButtonCallBack through the confirmation
 * to onOk. The answer reaches revActivityDrawRewardMsg, which starts an animation, and
 * OnAnimationEnd announces the reward and marks the step. The step's index ties these together: it
 * is the status bit, the item's tag and the animation's tag.
 */
#include "features/rewards/CCEveryStep.h"

#include "app/DebugLog.h"
#include "engine/Json.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/goal_rewards.h"
#include "state/presentation.h"
#include "ui/CCOKDialog.h"
#include "ui/CTipsNoticeLayer.h"

using namespace Protocol;

static const Opens<CCEveryStep> NAMELESS;
static const Opens<CCNewEveryStep> NAMELESS;

namespace {

// Tag of the glow around a step that is still open. It must stay clear of 0 to 31, which the draw
// animations use as tags.
constexpr int StepGlow = 2048;
constexpr const char* StepSheet = "Image/Anim/QT093QT094.plist";

// Reads a reward. A thing (`Reward::isThing`) is [type, id, count], but etchings and famous people are [type, count,
// id]. The amount of any other type is the second number, or the third if there are four.
Reward rewardOfStep(std::vector<int> numbers) {
    // Has to be read before the resize, which cuts a fourth number off and fills missing ones with
    // 0.
    const bool hasFour = numbers.size() == 4;
    numbers.resize(3);
    const int type = numbers[0];
    const bool isSwapped = Reward::isEtching(type) || type == Reward::FamousPerson;
    // [type, 500] passes 500 twice, while [type, 1, 500, 0] passes 1 and then 500.
    if (!Reward::isThing(type))
        return CCDataTools::getRewardIconPathAndNameAndCount(type, numbers[1], numbers[hasFour ? 2 : 1]);
    // A thing listed as [type, id] has a count of 0 after the resize, and this raises it to 1.
    return CCDataTools::getRewardIconPathAndNameAndCount(type, numbers[isSwapped ? 2 : 1],
                                                         std::max(numbers[isSwapped ? 1 : 2], 1));
}
std::string captionOfStep(const std::vector<int>& numbers) {
    const Reward reward = rewardOfStep(numbers);
    return reward.type == Reward::Item ? reward.name : reward.caption();
}

// Explains the newer challenge and names the VIP level it needs. The cross is its only button, so
// OnClick need not look at the number.
class CCEveryStepExplainDialog : public Dialog {
public:
    explicit CCEveryStepExplainDialog(int vipLimit) : Dialog(0, 1) {
        CCSprite* back = addSprite(this, "UI/a/a742.png", {400, 240});
        const auto [width, height] = back->getContentSize();
        addPlate(back, "UI/a/a410.png", {width / 2, height - 25}, game_str("dialog.newEveryStep.text6"), White, 20);
        addMultiLineLabel(back, game_str("dialog.newEveryStep.text8"), {400, 0}, {20, 250}, White, AlignLeft, 18,
                          TopLeft);
        addLabel(back, game_str("dialog.newEveryStep.text10", vipLimit), {width / 2, 30}, Red, 20);
        addTextBtn(add(back, make<MyMenuNotPass>(), {}, 1000), {0, "c52", "", {width - 15, height - 15}});
    }
    void OnClick(int) override { removeFromParent(); }
};

}  // namespace

// Runs before the constructor of the derived dialog, so it can't create the items yet. The derived
// constructor has to set m_countdown, which the timer uses from its first tick.
StepChallenge::StepChallenge(const Edition& edition) : Dialog(0, 1), m_edition(edition) {
    const Json::Value settings = readJson(edition.info.text.str());
    m_cost = jsonNumber(jsonField(settings, "cost_golden"));
    m_vipLimit = jsonNumber(jsonField(settings, "vip_limit"), 1);
    for (const Json::Value& reward : jsonField(settings, "reward")) {
        if (m_steps.size() == 32) break;  // the status has only 32 bits
        // Each step owns the status bit with its own index. A status of 5, binary 101, means that
        // steps 0 and 2 are won.
        Step step{.reward = {}, .isWon = bool(edition.day.status >> m_steps.size() & 1)};
        // A reward that is not an array still becomes a step, but an empty one. Leaving it out
        // would shift the later steps against the status bits and the index in the server's
        // answer.
        if (reward.isArray())
            for (const Json::Value& number : reward) step.reward.push_back(jsonNumber(number));
        m_steps.push_back(std::move(step));
    }
    m_back = addSprite(this, "UI/a/a413.png", {400, 240});
    m_menu = add(this, make<MyMenuNotPass>(), {}, 1000);
    addTextBtn(m_menu, {0, "c52", "", {749, 439}}, {this, &StepChallenge::menuCloseCallback});
    // If the event has already ended, no timer is started, since its first tick would close the
    // dialog.
    if (edition.info.endTime > CCDataUitls::serverTime()) schedule(&StepChallenge::updateTimer, 1);
    // Also show the answer to a draw that the player requested before he closed and reopened the dialog.
    await({S_2_C_ACTIVITY_DRAW_REWARD}, &StepChallenge::revActivityDrawRewardMsg, EachTime);
}
// A step without a reward gets only the frame, and its item stays null. Code that uses an item has
// to allow for this.
CCNode* StepChallenge::createRewardItem(size_t place, CCPoint at) {
    Step& step = m_steps[place];
    CCSprite* frame = addSprite(m_back, "UI/a/a579.png", at);
    if (step.reward.empty()) return frame;
    auto* item = make<CCMenuItem>(Callback<CCObject*>(this, &StepChallenge::menuBtnCallback));
    item->setAnchorPoint(Middle);
    item->setContentSize({70, 70});
    item->setTag(int(place));
    step.item = add(add(frame, make<MyMenuNotPass>(), {}, 1), item, {38, 38}, 1);
    step.icon = addPicture(item, rewardOfStep(step.reward).icon, {.size = {70, 70}, .z = 1});
    return frame;
}
void StepChallenge::updateTimer(float) {
    const int64_t left = m_edition.info.endTime - CCDataUitls::serverTime();
    if (left < 1) return removeFromParent();
    // Gives days, hours and minutes and drops the seconds: 93784 seconds become 1, 2 and 3.
    m_countdown->setString(game_str("dialog.everyStep.text4", left / 86400, left % 86400 / 3600, left % 3600 / 60));
}

// Steps without an item can't be won, so they don't count as open. The later checks go from a draw
// in progress, which is ignored without a notice, to the VIP level and the gold.
void StepChallenge::challengeButtonCallBack() {
    if (std::ranges::all_of(m_steps, [](const Step& step) { return step.isWon || !step.item; }))
        return refuse("dialog.everyStep.text9");
    // Keeps the player from paying for a second draw before the first is answered and its
    // animation has ended.
    if (m_isPlaying || isAsking(S_2_C_ACTIVITY_DRAW_REWARD)) return;
    if (G::charInfo.vipLevel < m_vipLimit) return refuse("dialog.everyStep.text10", m_vipLimit);
    if (int64_t(G::charInfo.gold) < m_cost) return refuse("train.auto.train.text4");
    CCOKDialog* box = askOnce(CostNotice::StepChallenge, {this, &StepChallenge::onOk}, {.z = 1024});
    if (m_edition.asksInBox)
        box->setStr1(game_str(m_edition.question, m_cost));
    else
        box->setStr2(game_str(m_edition.question, m_cost));
}
// The edition refers to the global status itself, so comparing addresses tells which challenge
// this dialog shows.
bool StepChallenge::hasNewSteps() const { return &m_edition.day == &G::s_newEveryStep; }
void StepChallenge::onOk() {
    // The answer is matched to a challenge through this global. It can't be a member, because the
    // answer may arrive after this dialog has been closed and another opened.
    G::s_drawsNewSteps = hasNewSteps();
    request(Packet_C2S_ActivityDrawReward(), {S_2_C_ACTIVITY_DRAW_REWARD});
}
void StepChallenge::revActivityDrawRewardMsg() {
    if (G::s_drawsNewSteps != hasNewSteps()) return;  // the player has drawn in the other challenge
    const size_t step = G::s_activityDrawReward.index;
    // The index is checked before it is used. The exchange comes last, so it marks only a valid
    // step, and a repeated answer for a step already won stops here without a second animation.
    if (step >= m_steps.size() || !m_steps[step].item || std::exchange(m_steps[step].isWon, true)) return;
    m_isPlaying = true;
    playDraw(step);
}
// The tag is the step's index, as playDraw passed it. Clearing m_isPlaying lets the player draw
// and open cards again.
void StepChallenge::OnAnimationEnd(int tag) {
    m_isPlaying = false;
    toast(game_str(m_edition.wonNotice, captionOfStep(m_steps[size_t(tag)].reward)));
    // Comes before showWon, which in the newer challenge removes the army that carries the
    // animation.
    removeAnimation(tag);
    showWon(size_t(tag));
}

void StepChallenge::OnClick(int step) {
    if (m_isPlaying || isAsking(S_2_C_ACTIVITY_DRAW_REWARD)) return;
    menuPanelCloseCallBack();
    std::vector<int> reward = m_steps[size_t(step)].reward;
    // Reading the first number needs no check, since only a step with a non-empty reward has an
    // item to click.
    if (reward[0] != Reward::Item) return addChild(make<CTipsNoticeLayer>(captionOfStep(reward), m_edition.tipAt), 3);
    // The card takes five numbers after the type, and missing ones become 0: [type, 12, 3] gives
    // 12, 3, 0, 0, 0.
    reward.resize(6);
    auto* card = add(m_back, make<ItemInfoPanel>(), {}, m_edition.cardOrder);
    card->setIsShopUse(true);
    card->showItem({reward[1], reward[2], {double(reward[3]), double(reward[4]), double(reward[5])}}, m_edition.cardAt);
    m_card = card;
}
void StepChallenge::menuPanelCloseCallBack() { discard(m_card); }
// A touch on the dialog closes an open card, and returning true claims the touch.
bool StepChallenge::ccTouchBegan(CCTouch*) {
    menuPanelCloseCallBack();
    return true;
}

// The older challenge: a ring of rewards

CCEveryStep::CCEveryStep()
    : StepChallenge({G::s_everyStepInfo,
                     G::s_everyStep,
                     "dialog.everyStep.text6",
                     "dialog.everyStep.text8",
                     true,
                     2,
                     {20, 20},
                     {300, 250}}) {
    addLabel(m_back, game_str("dialog.everyStep.text1"), {350, 420}, Cream, 20);
    addSprite(m_back, "UI/a/a577.png", {348, 203});
    addSprite(m_back, "UI/a/a578.png", {138, 241});
    addMultiLineLabel(m_back, game_str("dialog.everyStep.text5"), {235, 80}, {145, 55}, Cream, AlignLeft, 14);
    const CCLabel* caption = addLabel(m_back, game_str("dialog.everyStep.text2"), {430, 380}, Cream, 18);
    // Placed by the width of the caption, which varies with its text.
    m_countdown = addLabel(m_back, "", {430 + caption->getContentSize().width, 380}, Amber, 18);
    addLabel(m_back, game_str("dialog.everyStep.text3", m_cost), {475, 135}, Cream, 18);
    addSpriteFrame(addTextBtn(m_menu, {0, "c294", "", {530, 225}}, [this] { challengeButtonCallBack(); }), "d909.png",
                   {72, 72});
    CCPoint at{265, 325};
    for (size_t i = 0; i < m_steps.size(); ++i) {
        // Walks clockwise from the upper left: steps 0 to 3 go right from (350, 325) to (605,
        // 325), 4 to 6 down to y 70, 7 to 9 left to x 350, and 10 and 11 up to y 240. Twelve steps
        // close the ring.
        at = at + (i < 4 ? CCPoint{85, 0} : i < 7 ? CCPoint{0, -85} : i < 10 ? CCPoint{-85, 0} : CCPoint{0, 85});
        createRewardItem(i, at);
        if (!m_steps[i].item) continue;
        if (m_steps[i].isWon)
            showWon(i);
        else
            addAnimation(m_steps[i].item, StepSheet, "QT093_00", 12, {35, 35}, StepGlow, true, 2048);
    }
}
void CCEveryStep::playDraw(size_t step) {
    addAnimation(m_steps[step].item, StepSheet, "QT094_00", 9, {30, 25}, int(step), false, 4096);
}
// Needs a step with an item, which both callers check first. It also serves the constructor, where
// a won step has no glow to remove.
void CCEveryStep::showWon(size_t step) {
    m_steps[step].icon->setOpacity(100);
    m_steps[step].item->removeChildByTag(StepGlow);
}

// The newer challenge: an army for each reward

CCNewEveryStep::CCNewEveryStep()
    : StepChallenge({G::s_newEveryStepInfo,
                     G::s_newEveryStep,
                     "dialog.newEveryStep.text9",
                     "day.task.text102",
                     false,
                     3,
                     {300, 20},
                     {400, 250}}) {
    debugLog("infoThings=%s", G::s_newEveryStepInfo.text.str().c_str());
    addSpriteFrame(m_back, "d955.png", {middle(m_back).x, m_back->getContentSize().height - 20});
    CCSprite* rewards = addSprite(m_back, "UI/a/a729.png", {135, 233});
    addLabel(rewards, game_str("dialog.newEveryStep.text0"), {125, 318}, {255, 255, 149}, 18);
    m_field = addSprite(m_back, "UI/a/a730.png", {475, 203});
    m_leftLabel = addLabel(m_field, "", {100, 30}, {209, 18, 23}, 18);
    addLabel(m_back, game_str("dialog.newEveryStep.text1"), {360, 385}, Cream, 18);
    m_countdown = addLabel(m_back, "", {490, 385}, Amber, 18);
    addTextBtn(m_menu, {1, "c47", "dialog.newEveryStep.text2", {190, 45}, {216, 225, 162}, 21}, [this] {
        menuPanelCloseCallBack();
        addToScene(make<CCEveryStepExplainDialog>(m_vipLimit), 60);
    });
    addTextBtn(m_menu, {2, "c281", "dialog.newEveryStep.text3", {600, 45}, {248, 255, 157}, 21},
               [this] { challengeButtonCallBack(); });
    // Rewards fill rows of three, armies rows of four. Step 5 has its reward at (213, 259) and its
    // army at (170, 210). Each step gets an army, even one without a reward, so that m_armies has
    // the same indices as m_steps.
    for (size_t i = 0; i < m_steps.size(); ++i) {
        createRewardItem(i, {53 + 80 * float(i % 3), 333 - 74 * float(i / 3)})->setScale(0.9358f);
        if (m_steps[i].isWon) addCheckMark(i);
        m_armies.push_back(createArmy({75 + 95 * float(i % 4), 300 - 90 * float(i / 4)}, m_steps[i].isWon, {5, 10}));
    }
    updateLeftNum();
}
CCNode* CCNewEveryStep::createArmy(CCPoint at, bool isBeaten, CCPoint markOffset) {
    CCSprite* army = addSpriteFrame(m_field, isBeaten ? "FBicon_03.png" : "FBicon_02.png", at);
    addSpriteFrame(army, isBeaten ? "FBicon_07.png" : "FBicon_06.png", middle(army) + markOffset);
    return army;
}
// The constructor also calls this for won steps that have no item, so the item is tested here.
void CCNewEveryStep::addCheckMark(size_t step) {
    if (CCNode* item = m_steps[step].item) addSpriteFrame(item, "d954.png", middle(item) + CCPoint{15, -15}, Middle, 5);
}
// Counts the steps not yet won, so isWon must be set before the call. With 12 steps and 3 won it
// shows 9/12.
void CCNewEveryStep::updateLeftNum() {
    const auto left = std::ranges::count(m_steps, false, &Step::isWon);
    m_leftLabel->setString(game_str("dialog.newEveryStep.text4") + to_str(left) + "/12");
}
// The animation is attached to the army, not to the reward, and it plays once with the step's
// index as its tag.
void CCNewEveryStep::playDraw(size_t step) {
    addAnimation(m_armies[step], "Image/TowerPicture.plist", "slt_zd_", 8, {65, 60}, int(step), false, 4096);
}
void CCNewEveryStep::showWon(size_t step) {
    addCheckMark(step);
    // The new army takes the old one's position, so it is created while the old one still exists.
    // The exchange stores it in m_armies before the old one is removed, which leaves no pointer to
    // a removed node.
    std::exchange(m_armies[step], createArmy(m_armies[step]->getPosition(), true, {}))->removeFromParent();
    updateLeftNum();
}
