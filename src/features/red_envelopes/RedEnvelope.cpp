/*
 * Shows the state of the red envelope event and keeps it up to date. `OnInit` creates the parts
 * for all states at once, and `setStateByState` shows those that fit the current one. After the
 * server's reply, `updateState` runs and schedules itself again for a second later, until the
 * event is over and the dialog closes. The buttons lead to the help, to the list of rounds and to
 * the envelope of `m_round`; another one requests the data again.
 */
#include "features/red_envelopes/RedEnvelope.h"

#include "config/numberedKey.h"
#include "net/messages/activities.h"
#include "state/activities.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/rewards.h"
#include "ui/withIcon.h"

using namespace Protocol;

// Shows a countdown in large digits.
class CountDownLayer : public CCNode {
public:
    CountDownLayer() {
        float x = 0, width = 0;
        // The eight places form "00:00:00". Places 2 and 5 are colons, so `m_digits` gets six
        // pictures.
        for (int place = 0; place < 8; ++place, x += width) {
            const bool isColon = place % 3 == 2;
            CCSprite* picture = addSpriteFrame(this, isColon ? "d871_12.png" : getImageByNum(0), {x, 0});
            // The width of the first digit is the step for all places, colons included.
            if (place == 0) width = picture->getContentSize().width;
            if (!isColon) m_digits.emplace_back(picture, 0);
        }
    }
    void updateCountDown(int seconds) {
        // The upper limit is 359999 seconds, or 99:59:59, because there are only two digits for
        // the hours. Negative values count as 0.
        seconds = std::clamp(seconds, 0, 100 * 3600 - 1);
        const int parts[] = {seconds / 3600, seconds % 3600 / 60, seconds % 60};
        for (size_t place = 0; place < m_digits.size(); ++place) {
            auto& [picture, shown] = m_digits[place];
            // Even places take the tens and odd places the units. 3725 seconds give the parts 1, 2
            // and 5, and so the digits 0 1 0 2 0 5.
            const int digit = place % 2 ? parts[place / 2] % 10 : parts[place / 2] / 10;
            // Stores the new digit and skips the picture if the digit is the same, which spares
            // most of the work at each second.
            if (std::exchange(shown, digit) == digit) continue;
            if (auto* frame = SpriteFrameCache::shared().find(getImageByNum(digit))) picture->setDisplayFrame(frame);
        }
    }

private:
    // The picture of 0 has the number 10: 7 gives "d871_07.png" and 0 gives "d871_10.png".
    static std::string getImageByNum(int digit) { return numberedKey("d871_%02d.png", digit ? digit : 10); }
    std::vector<std::pair<CCSprite*, int>> m_digits;
};

// The help text of the event. A press on its button removes it, and so does the end of the event,
// which it checks every second.
class RedEnvelopeIntroduce : public Dialog {
public:
    RedEnvelopeIntroduce() { buildWith({"UI/a/a{399,494,495}.png"}, {this, &RedEnvelopeIntroduce::resourceCheck}); }

private:
    void resourceCheck() {
        addSprite(this, "UI/a/a495.png", {400, 240})->setScaleX(1.5f);
        addPlate(this, "UI/a/a494.png", {400, 400}, game_str("redEnvelopeIntroduce.title"), Cream);
        addTextBtn(add(this, make<MyMenu>()), {0, "c48", "redEnvelopeIntroduce.quick", {400, 130}, White})
            ->setScale(0.9f);
        for (int line = 0; line < 6; ++line)
            addMultiLineLabel(this, game_str(numberedKey("redEnvelopeIntroduce.text%02d", line + 1)), {700, 0},
                              {200, 350 - 30 * float(line)}, Straw, AlignLeft, 20, BottomLeft);
        schedule(&RedEnvelopeIntroduce::closeRedEnvelope, 1);
    }
    void OnClick(int) override { removeFromParent(); }
    void closeRedEnvelope(float) {
        if (RedEnvelope::isOver()) removeFromParent();
    }
};

static const Opens<RedEnvelope> NAMELESS{[] { RedEnvelope::addDialogToScene(); }};
static constexpr const char* NoTime = "--:--:--";

// Compares with the server's time, so the clock of the device does not decide. The event is
// already over at `endTime` itself.
bool RedEnvelope::isOver() { return G::s_activityRedEnvelopeInfo.endTime <= CCDataUitls::serverTime(); }

void RedEnvelope::OnInit() {
    constexpr ccColor3B bright{248, 254, 144}, pale{248, 244, 144};
    const auto [width, height] = addSprite(this, "UI/a/a761.png", {400, 240})->getContentSize();
    addPlate(this, "UI/a/a626.png", {400, height}, game_str("redEnvelope.title"), bright, 18, {0, 5});
    m_banner = addSprite(this, "UI/a/a763.png", {400, 240});
    addLabel(this, game_str("redEnvelope.nextTime"), {400, 404}, bright, 18);
    m_time = addLabel(this, NoTime, {530, 404}, {8, 254, 5}, 18);
    m_plate = addSprite(this, "UI/a/a762.png", {400, 200});
    m_pot = addLabel(this, "", {400, 200}, {251, 147, 0}, 18);
    m_got = addLabel(this, game_str("redEnvelope.message2"), {380, 240}, pale, 18);
    m_amount = addLabel(this, "", {760, 240}, {248, 254, 0}, AlignLeft, 18);
    m_farewell = add(this, make<CCNode>(), {}, 5);
    addLabel(m_farewell, game_str("redEnvelope.overtext1"), {400, 240}, pale, 18);
    addLabel(m_farewell, game_str("redEnvelope.overtext2"), {400, 190}, pale, 18);
    m_countDown = add(this, make<CountDownLayer>(), {1600 / 7.f, 290});

    CCMenu* menu = add(this, make<MyMenu>());
    addTextBtn(menu, {CloseButton, "c52", "", {width, height}});
    m_refreshBtn = addTextBtn(menu, {RefreshButton, "c281", "redEnvelope.fresh", {400, 120}, pale, 16});
    addTextBtn(menu, {LookMore, "c69", "redEnvelope.lookmore", {400, 50}, pale, 16});
    addTextBtn(menu, {Help, "c47", "redEnvelope.help", {2000 / 3.f, 50}, pale, 16});
    m_envelopeBtn = withIcon(addTextBtn(menu, {Grab, "c328", "", {400, 240}}), "c328_4.png");
    // Hides the parts that depend on the state until the reply has arrived.
    setStateByState(NoRounds);

    request(Packet_C2S_RedPacketsInfo(), {S_2_C_RED_PACKETS_INFO}, [this] { updateState(); });
}

// Each call plans only the next one, so the updates stop by themselves once the event is over and
// the dialog closes.
void RedEnvelope::updateState(float) {
    if (isOver()) return Close();
    m_round = 0;
    setStateByState(CCDataTools::getRedEnvelopeState(m_round));
    scheduleOnce(&RedEnvelope::updateState, 1);
}
void RedEnvelope::setStateByState(State state) {
    enum { Type, Amount, Count, Wait };
    m_countDown->setVisible(state == Coming);
    m_pot->setVisible(state == Coming);
    m_banner->setVisible(state == Open);
    show(m_envelopeBtn, state == Open);
    m_got->setVisible(state == Received);
    m_amount->setVisible(state == Received);
    m_farewell->setVisible(state == Over);
    m_plate->setVisible(state != NoRounds && state != Open);
    // The plate lies behind the text of the state: `m_pot` is at 200, while the text for a
    // received envelope and the first line of the farewell are at 240.
    m_plate->setPosition(400, state == Coming ? 200 : 240);
    if (state == Over) {
        m_time->setString(NoTime);
        m_refreshBtn->setEnabled(false);
    }
    const std::vector<int> round = CCDataTools::getRedEnvelopeConfigByIndex(m_round);
    // Without data for the round there is nothing more to fill in. The time for `Over` is set
    // before this return, so it is shown even then.
    if (round.empty()) return;
    const std::string name = CCDataTools::getRewardInfoName(round[Type]);
    // Before the round begins, both clocks show the wait for this round. In the other states, the
    // time below refers to the next round.
    if (state == Coming) {
        m_countDown->updateCountDown(round[Wait]);
        m_time->setString(CCDataUitls::getTimeHourStr(round[Wait]));
        m_pot->setString(game_str("redEnvelope.message1", CCDataTools::counted(round[Amount], name), round[Count]));
        return;
    }
    const std::vector<int> next = CCDataTools::getRedEnvelopeConfigByIndex(m_round + 1);
    // A negative wait for the next round gives "--:--:--" after the player has received his
    // envelope. In other states it counts as 0, so -3 is shown as a wait of 0 seconds.
    const bool isUnknown = next.empty() || (state == Received && next[Wait] < 0);
    m_time->setString(isUnknown ? NoTime : CCDataUitls::getTimeHourStr(std::max(0, next[Wait])));
    // Filled in for other states too, but visible only in `Received`.
    m_amount->setString(CCDataTools::counted(CCDataTools::getRedEnvelopeRewardInfoByIndex(m_round), name));
}

void RedEnvelope::OnClick(int tag) {
    switch (tag) {
        case CloseButton: return Close();
        case Help: addToScene(make<RedEnvelopeIntroduce>(), 51); return;
        case LookMore: CCRedEnvelopeListDialog::addDialogToScene(); return;
        case Grab: addToScene(make<RedEnvelopeLayer>(m_round), 55); return;
        case RefreshButton:
            return request(Packet_C2S_RedPacketsInfo(), {S_2_C_RED_PACKETS_INFO}, [this] {
                updateState();  // starts the updates if the reply to the first request was lost
                // A separate variable, so that this check leaves `m_round` as `updateState` has
                // set it. The player gets a message if no round is open after the refresh.
                int round = 0;
                if (CCDataTools::getRedEnvelopeState(round) != Open) refuse("redEnvelopeList:text12");
            });
    }
}
