// The part of CCAncientCityDialog for the end of a stage: the chest or the secret room, and the choice to go on or to
// take the rewards.
#include "app/AnimationMaker.h"
#include "engine/CCAction.h"
#include "features/ancient_city/CCAncientCityDialog.h"
#include "features/ancient_city/RewardChoice.h"
#include "state/ancient_city.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"

using namespace Protocol;

// Lays out up to six rewards in two rows of three. Index 4 gives x = 60 + 100 * 1 = 160 in the
// lower row at y = 80. Both callers stop at six, because a seventh would fall into the lower row
// again.
static CCPoint slotOfReward(size_t index) { return {60 + 100 * float(index % 3), index < 3 ? 230.f : 80.f}; }
static bool isFromChest() { return G::s_ancientCityGetReward.source == Packet_S2C_AncientCityGetReward::Chest; }

// Without `ended` the animation loops until someone removes the sprite. With it, the frames run
// once and the callback gets the sprite, which stays in place unless the callback removes it.
CCSprite* CCAncientCityDialog::play(CCNode* parent, const char* prefix, int frames, CCPoint at,
                                    Callback<CCNode*> ended) {
    CCSprite* sprite = addSpriteFrame(parent, std::string(prefix) + "01.png", at, Middle, 4096);
    CCAnimation* animation = AnimationMaker::getAnimationByFrame(prefix, "", frames, 0.05f);
    sprite->runAction(ended ? Do::sequence({Do::animate(animation), Do::call(std::move(ended))})
                            : Do::forever(Do::animate(animation, 0.9f)));
    return sprite;
}
void CCAncientCityDialog::showRewards(const AncientCity::Rewards& rewards) {
    // The panel is built anew for each list, so the old one has to go first. Otherwise a second
    // call on the same screen would stack two panels.
    discard(m_rewardPanel);
    m_rewardPanel = addSprite(m_screen, "UI/a/a552_10.png", {210, 220});
    AncientCity::addHeading(m_rewardPanel, {180, 330}, "d891_2.png");
    size_t index = 0;
    for (const AncientCityReward& reward : pageOf(rewards, 1, 6))
        AncientCity::addRewardItem(this, m_rewardPanel, reward, 1, slotOfReward(index++), 200);
    if (index < 6) return;
    CCMenuItem* more = addTextBtn(add(m_rewardPanel, make<MyMenuNotPass>()), {0, "c51", "", {330, 150}});
    addSpriteFrame(more, "d725.png", {22, 50});
    more->setEnabled(false);
}
void CCAncientCityDialog::addWarning() {
    addLabel(addSprite(m_screen, "UI/a/a412.png", {400, 35}, Middle, 1), game_str("dialog.ancientCity.text13"),
             {90, 13}, Red, 20);
}

void CCAncientCityDialog::chestLayer() {
    addTitle(430);
    // At this point `m_runRewards` is still the list from before the chest. `sparkle` replaces it
    // after the sparks have landed, so the player sees the list grow.
    if (isFromChest()) showRewards(m_runRewards);
    CCSprite* panel = addSprite(m_screen, "UI/a/a552_10.png", {580, 220});
    CCSprite* board = addSprite(panel, "UI/a/a552_11.png", {180, 220}, Middle, 2);
    AncientCity::addHeading(board, {180, 210}, "d891_3.png");
    addSpriteFrame(addSprite(board, "UI/a/a552_12.png", {180, -30}), "d891_4.png", {160, 40});
    CCSprite* frame = addSprite(board, "UI/a/a552_13.png", {185, 88});
    CCSprite* waiting = play(panel, "QT072_00", 12, {68, 205}, nullptr);
    auto* chest = make<CCMenuItem>(whenReady([=, this] {
        // `m_isReady` stays false through the opening animation, the sparks and the sparkling,
        // until `selectLayer` sets it again.
        m_isReady = false;
        waiting->removeFromParent();
        play(panel, "QT073_00", 13, {68, 205}, {this, &CCAncientCityDialog::chestOpened});
    }));
    chest->setContentSize({67, 40});
    add(add(frame, make<MyMenuNotPass>()), chest, {56, 58}, 10);
    addWarning();
}
// Lets sparks fly from the chest to the list of rewards, except for rewards without a flight path.
void CCAncientCityDialog::chestOpened() {
    if (!isFromChest()) return selectLayer();
    for (const AncientCityReward& reward : G::s_ancientCityGetReward.rewards) {
        AncientCity::tellGain(reward.id, reward.count);
        constexpr std::array flying{39, 40, 41, 55, 56, 57};
        // Turns the id into its position among the flight paths, where ids 26 to 28 share the path
        // of 39. An id that isn't in the table gives 6, the size of the table, and is skipped
        // below. Id 55 has path 3: its shift is 30, the control points are {490, 10} and {470,
        // 600}, and the flight ends at {100, 150}.
        const auto path =
            std::ranges::find(flying, reward.id >= 26 && reward.id <= 28 ? 39 : reward.id) - flying.begin();
        if (path == std::ssize(flying)) continue;
        const float shift = 10 * float(path);
        const CCPoint end{100 + 100 * float(path % 3), path < 3 ? 300.f : 150.f};
        // The three sparks follow the same curve and differ only in their time, so they draw apart
        // on the way. Each one removes itself at the end.
        for (const float seconds : {0.8f, 1.1f, 1.5f}) {
            CCSprite* spark = addSprite(m_screen, "UI/a/a552_16.png", {550, 240}, Middle, 1);
            spark->runAction(Do::fadeIn(seconds));
            spark->runAction(
                Do::sequence({Do::bezierTo(seconds, {520 - shift, 10}, {500 - shift, 600}, end), Do::remove()}));
        }
    }
    // The wait equals the flight of the slowest spark. If you change the times above, change it
    // too, or the list is replaced while sparks are still flying.
    m_screen->runAction(Do::sequence({Do::wait(1.5f), Do::call(this, &CCAncientCityDialog::sparkle)}));
}
// Takes the full list from MEET_TREASURE as the new state of the run, and uses the chest's own
// list only to find the slots to highlight.
void CCAncientCityDialog::sparkle() {
    m_runRewards = G::s_ancientCityMeetTreasure.rewards;
    showRewards(m_runRewards);
    float seconds = 0;
    for (size_t i = 0; i < std::min<size_t>(m_runRewards.size(), 6); ++i) {
        if (!std::ranges::count(G::s_ancientCityGetReward.rewards, m_runRewards[i].id, &AncientCityReward::id))
            continue;
        // The empty callback matters: with `nullptr`, `play` would loop the animation instead of
        // running it once.
        play(m_rewardPanel, "QT076_00", 10, slotOfReward(i) - CCPoint{0, 20}, [] {});
        // Ten frames of 0.05 seconds need half a second. If no slot sparkles, the wait stays 0 and
        // the choice follows at once.
        seconds = 0.5f;
    }
    m_screen->runAction(Do::sequence({Do::wait(seconds), Do::call(this, &CCAncientCityDialog::selectLayer)}));
}

// Reached from `chestOpened` directly, or through `sparkle` if the rewards came from a chest. It
// clears the screen, so title, rewards and warning have to be added again.
void CCAncientCityDialog::selectLayer() {
    using Self = CCAncientCityDialog;
    leaveSence();
    m_isReady = true;
    addTitle(430);
    showRewards(G::s_ancientCityMeetTreasure.rewards);
    addWarning();
    CCSprite* board =
        addSprite(addSprite(m_screen, "UI/a/a552_10.png", {580, 220}), "UI/a/a552_11.png", {180, 220}, Middle, 2);
    auto* menu = add(board, make<MyMenuNotPass>());
    // After stage 5 there is no further stage to offer, so the only button leads to the final
    // rewards. Up to stage 5 the player can go on, or take the rewards after a confirmation.
    if (AncientCity::stage() > 5) {
        AncientCity::addButton(this, menu, "c281", "dialog.ancientCity.text23", 15, {180, 100},
                               whenReady({this, &Self::getEndReward}));
        return;
    }
    AncientCity::addButton(this, menu, "c281", "dialog.ancientCity.text25", 15, {180, 100},
                           whenReady([this] { enterStage(AncientCity::stage() + 1); }));
    AncientCity::addButton(this, menu, "c281", "dialog.ancientCity.text23", 15, {180, -20}, whenReady([this] {
                               ask([this] {
                                   takeRewards(Packet_C2S_AncientCityGetReward());
                               })->setStr1(game_str("dialog.ancientCity.text88"));
                           }));
}
void CCAncientCityDialog::secretRoomLayer() {
    m_isRepaired = false;
    const auto repair = [this] {
        // Once the repair has been answered, another click goes on to the next stage without
        // asking for the price again.
        if (m_isRepaired) return enterStage(AncientCity::stage() + 1);
        if (refusesPrice(AncientCity::RepairCost)) return;
        askOnce(CostNotice::SecretRoom, onThisStep([this] {
                    // The next stage is requested right away, without waiting for the answer to
                    // the repair. The answer only sets `m_isRepaired`, which counts if the player
                    // is still in this room and clicks again.
                    request(
                        Packet_C2S_AncientCityRepairSecretRoom(), {S_2_C_ANCIENT_CITY_REPAIR_SECERT_ROOM},
                        [this] { m_isRepaired = true; }, Quietly);
                    enterStage(AncientCity::stage() + 1);
                }),
                {.z = 2048})
            ->setStr(game_str("dialog.ancientCity.text62", AncientCity::RepairCost));
    };
    addTitle(430);
    showRewards(G::s_ancientCityMeetTreasure.rewards);
    add(m_screen,
        AncientCity::makeSecretRoom(this, whenReady(repair), whenReady({this, &CCAncientCityDialog::getEndReward})),
        {580, 220});
    addWarning();
}
// The dialog gets two ways out: the first callback runs when the rewards were taken, the second
// when the player leaves with its exit button.
void CCAncientCityDialog::getEndReward() {
    AncientCity::meet(this,
                      make<CCAncientCityRewardDialog>(Callback<>(this, &CCAncientCityDialog::sendAncientCityEnterMsg),
                                                      Callback<>(this, &CCAncientCityDialog::close)),
                      51);
}
void CCAncientCityDialog::rewardsTaken() {
    AncientCity::tellGains(G::s_ancientCityGetReward.rewards);
    sendAncientCityEnterMsg();
}
