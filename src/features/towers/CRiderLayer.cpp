#include "features/towers/CRiderLayer.h"

#include "config/lookups/equipment.h"
#include "features/towers/CRiderBuyTimes.h"
#include "features/towers/Towers.h"
#include "net/messages/character.h"
#include "net/Until.h"
#include "state/events.h"
#include "state/presentation.h"
#include "state/towers_rider.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"

using namespace Protocol;

static const Opens<CRiderLayer> NAMELESS;
static const Opens<CRiderSence> NAMELESS{[] { CCDirector::shared().pushScene(make<CRiderSence>()); }};
static const Until NAMELESS(AnotherRole, G::s_autoRiderTimes, G::s_isAutoRider);

namespace {
enum RiderButton { CloseRider, ShakeOnce, ShakeOften };
}
static constexpr ccColor3B RiderYellow{255, 247, 28};

int CRiderLayer::freeShakesLeft() {
    return int(std::max<int64_t>(0, int64_t(G::activityShakeInfo.freeShakes) - G::activityShakeInfo.shakesToday));
}
int CRiderLayer::nextPrice(int later) {
    const auto& day = G::activityShakeInfo;
    const int64_t bought = std::max<int64_t>(0, int64_t(day.shakesToday) - day.freeShakes) + later;
    return int(std::min<int64_t>(day.highestPrice, day.price + day.priceStep * bought));
}

CRiderLayer::CRiderLayer() {
    G::s_isInRiderDialog = true;
    m_panel = addSprite(this, "UI/a/a538.png", {400, 240});
    auto* menu = add(m_panel, make<MyMenuNotPass>(), {400, 360});
    addTextBtn(menu, {CloseRider, "c52", "", {290, 50}});
    addTextBtn(menu, {ShakeOnce, {"c47", 3}, "rider.label.riderOnce", {-70, -225}, RiderYellow});
    m_autoCaption =
        getTextBtnLabel(addTextBtn(menu, {ShakeOften, {"c47", 3}, "rider.label.riderAll", {90, -225}, RiderYellow}));
    m_lever = addTextBtn(menu, {ShakeOnce, {"zbtx_2_01.png", "zbtx_2_01.png"}, "", {350, -130}});
    m_boxes[0] = addSprite(m_panel, "UI/a/a539.png", {280, 240});
    m_boxes[1] = addSprite(m_panel, "UI/a/a539.png", {400, 240});
    m_boxes[2] = addSprite(m_panel, "UI/a/a539_1.png", {520, 240});
    if (const float height = m_boxes[2]->getContentSize().height) m_boxes[2]->setScaleY(138 / height);

    addText(m_panel, game_str("rider.label.riderTitle"), {375, 400});
    addText(m_panel, game_str("rider.label.countdownTimes"), {230, 340});
    addText(m_panel, game_str("rider.label.hour"), {400, 340});
    addText(m_panel, game_str("rider.label.minute"), {515, 340});
    addText(m_panel, game_str("rider.label.second"), {625, 340});
    m_leftTimes = addText(m_panel, "", {400, 95});
    addText(m_panel, game_str("rider.label.notice"), {100, 68});
    addText(m_panel, game_str("rider.label.notice1"), {395, 43}, 15, {580, 20}, AlignLeft);
    addText(m_panel, game_str("rider.label.notice2", G::activityShakeInfo.freeShakes), {395, 20}, 15, {580, 20},
            AlignLeft);
    static constexpr float places[] = {290, 325, 360, 440, 475, 550, 585};
    for (size_t i = 0; i < std::size(places); ++i)
        m_digits[i] = addSpriteFrame(m_panel, "d871_10.png", {places[i], 340}, Middle, 1);

    showRewards(G::activityShakeInfo.lastReward);
    showLeftTimes();
    showTime();
    schedule(&CRiderLayer::updateTime, 1);
    await({S_2_C_ACTIVITY_SHAKE}, &CRiderLayer::shaken, EachTime);
    await({S_2_C_SHAKE_FAILED}, &CRiderLayer::refused, EachTime);
    if (G::s_isAutoRider) startRun(G::s_autoRiderTimes);
}
CRiderLayer::~CRiderLayer() {
    G::s_isInRiderDialog = false;
    if (!G::s_isAutoRider) G::s_autoRiderTimes = 0;
}

void CRiderLayer::OnClick(int tag) {
    if (tag == CloseRider) return removeFromParent();
    if (tag == ShakeOften && G::s_isAutoRider) return stopRun();
    if (!isReady()) return;
    if (tag == ShakeOnce) return shakeOnce();
    addToScene(make<CRiderBuyTimes>(Callback<int>(this, &CRiderLayer::startRun)), 68);
}
void CRiderLayer::shakeOnce() {
    if (freeShakesLeft() > 0) return joystickSendCmd();
    const auto buy = [this] {
        if (G::charInfo.gold < uint32_t(nextPrice())) return refuse("rider.label.goldNotEnough");
        joystickSendCmd();
    };
    askOnce(CostNotice::RiderPull, buy, {.z = 100031, .checkBox = "wifeandson.nonoitce222"})
        ->costNotice1("rider.label.costGold", nextPrice(), 1)
        ->whilePriced([] { return nextPrice(); }, {this, &CRiderLayer::shakeOnce});
}
void CRiderLayer::joystickSendCmd() {
    request(Packet_C2S_ACTIVITY_SHAKE{}, oneOf({S_2_C_ACTIVITY_SHAKE, S_2_C_SHAKE_FAILED}));
}

// Counts the shake as one of today's, even if the map's overlay requested it before this dialog opened.
void CRiderLayer::shaken() {
    ++G::activityShakeInfo.shakesToday;
    showLeftTimes();
    if (std::exchange(m_isSpinning, true)) return;
    m_lever->setVisible(false);
    showRewards(G::activeShakeReward);
    m_reels = add(m_panel, make<CCNode>(), {}, 10);
    const auto spin = [this](const std::string& prefix, int frames, CCPoint at, CCAction* then = nullptr) {
        addSpriteFrame(m_reels, prefix + "01.png", at)
            ->runAction(Do::sequence({Towers::play(prefix, 2, frames, 0.2f * float(frames)), then}));
    };
    spin("zbtx_2_", 8, {750, 230});
    spin("QT044_", 16, {276, 255});
    spin("QT063_", 16, {395, 255});
    spin("QT045_", 16, {517, 255}, Do::call(this, &CRiderLayer::reelsStopped));
}
void CRiderLayer::refused() {
    stopRun();
    toast(game_str("rider.label.goldNotEnough"), Green);
}
void CRiderLayer::reelsStopped() {
    m_isSpinning = false;
    m_reels->removeFromParent();
    m_lever->setVisible(true);
    for (const std::string& text : m_rewardTexts) toast(text);
    if (G::s_isAutoRider && isReady()) goOn();
}

void CRiderLayer::startRun(int times) {
    G::s_isAutoRider = true;
    G::s_autoRiderTimes = times;
    m_autoCaption->setString(game_str("rider.label.stopRiderAll"));
    if (isReady()) goOn();
}
// Subtracts a shake (a run of the slot machine) when its request is sent. Otherwise the map's overlay would repeat it
// if the dialog closes before the answer.
void CRiderLayer::goOn() {
    if (G::s_autoRiderTimes <= 0) return stopRun();
    --G::s_autoRiderTimes;
    joystickSendCmd();
}
void CRiderLayer::stopRun() {
    G::s_isAutoRider = false;
    G::s_autoRiderTimes = 0;
    m_autoCaption->setString(game_str("rider.label.riderAll"));
}

void CRiderLayer::showRewards(const Packet_S2C_ActivityShake& won) {
    for (CCNode* box : m_boxes) box->removeAllChildren();
    m_rewardTexts = {showReward(won.type1, won.value1, m_boxes[0], won.multiple),
                     showReward(won.type2, won.value2, m_boxes[1], won.multiple)};
    addSpriteFrame(m_boxes[2], "d781_11.png", {34, 81})->setContentSize({32, 40});
    float x = 60 - 23;
    for (const char digit : to_str(won.multiple))
        addSpriteFrame(m_boxes[2], "d781_" + to_str(digit == '0' ? 10 : digit - '0') + ".png", {x += 23, 81})
            ->setContentSize({32, 40});
    addText(m_boxes[2], game_str("rider.label.multiple"), {55, 20}, 18, {110, 20});
}

static Reward riderPrize(int type, int value) {
    Reward prize = CCDataTools::getRewardIconPathAndNameAndCount(type, value);
    if (type == Reward::DefencePoints) prize.icon = "Image/Item/JX.jpg";
    if (type == Reward::RewardOrders) prize.icon = "Image/ResType/199.jpg";
    if (Reward::isEtching(type)) prize.name = CCDataTools::getEtchXmlInfo(type, value).text("name");
    return prize;
}
// Shows a reward. Returns the text that the player sees when the reels have stopped.
std::string CRiderLayer::showReward(int type, int value, CCNode* box, int multiple) {
    const Reward prize = riderPrize(type, value);
    if (prize.name.empty()) return "";
    const auto times = [&](int factor) {
        return prize.count > 0 ? prize.name + "*" + to_str(prize.count * factor) : prize.name;
    };
    if (!prize.icon.empty())
        addPicture(box, prize.icon, {.size = {96, 96}, .at = CCPoint{57, 83}, .z = 100, .placeholder = ""});
    addText(box, times(1), {55, 20}, 18, {110, 20});
    return game_str("rider.label.rewardInfo", times(multiple));
}

CCLabel* CRiderLayer::addText(CCNode* parent, const std::string& text, CCPoint at, float size, CCSize box,
                              CCTextAlignment alignment) {
    CCLabel* label = add(parent, make<CCLabel>(text, size, box, alignment), at, 1);
    label->setColor(RiderYellow);
    return label;
}
void CRiderLayer::showLeftTimes() {
    m_leftTimes->setString(game_str("rider.label.leftTimes", outOf(freeShakesLeft(), G::activityShakeInfo.freeShakes)));
}
void CRiderLayer::showTime() {
    const int64_t left = G::activityShakeInfo.end.left(), hours = std::min<int64_t>(left / 3600, 999),
                  minutes = left / 60 % 60, seconds = left % 60;
    const int64_t digits[] = {hours / 100,  hours / 10 % 10, hours % 10,  minutes / 10,
                              minutes % 10, seconds / 10,    seconds % 10};
    for (size_t i = 0; i < std::size(digits); ++i)
        m_digits[i]->setDisplayFrame(
            SpriteFrameCache::shared().find(digits[i] ? "d871_0" + to_str(digits[i]) + ".png" : "d871_10.png"));
}
void CRiderLayer::updateTime(float) {
    if (!G::s_RiderState) return removeFromParent();
    if (G::s_isAutoRider && isReady()) stopRun();  // the last answer was lost
    showTime();
}
