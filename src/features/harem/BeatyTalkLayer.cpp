/*
 * Runs a meeting with one beauty: talks, gifts, friendship, farewell and proposals. `m_meeting`
 * holds the level and experience that are already reached, while the `m_shown` members follow them
 * as the bar counts up. A talk passes from `talkCallback` through payment and request to `talked`,
 * and its gain ends in `addLove`, as a gift's gain does in `sendLevelUp`. During the automatic
 * search, `talked` also plans the farewell that leads to the next beauty. The server's replies are
 * read from globals in `G`, so the handlers check whom a reply is about.
 */
#include "features/harem/BeatyTalkLayer.h"

#include <algorithm>

#include "app/AnimationMaker.h"
#include "features/harem/Announcements.h"
#include "features/harem/BeautyCards.h"
#include "features/harem/BeautyPages.h"
#include "features/harem/SendGiftLayer.h"
#include "features/harem/TalkFindLayer.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/chat.h"
#include "state/family.h"
#include "state/fightForce.h"
#include "state/harem.h"
#include "ui/AutoRun.h"
#include "ui/CCOKDialog.h"
#include "ui/ChannelPanel.h"
#include "ui/Numbers.h"
#include "ui/tellForceChange.h"

using namespace Protocol;
using Harem::TopLevel;

static constexpr int CloseLevel = 15;

// A panel that starts hidden and is toggled by the show button. It asks for a channel and tells
// the server to show the beauty there.
class BeatyTalkShowArea : public ChannelPanel {
public:
    explicit BeatyTalkShowArea(int beautyId) : ChannelPanel("wifeandson.show", 215, 180), m_beautyId(beautyId) {
        setVisible(false);
    }

private:
    void OnClick(int channel) override {
        // During the waiting time nothing is sent, and the panel stays open.
        if (G::g_isShowCd()) return refuse("wifeandson.showcd");
        send(Packet_C2S_ShowBosomFriend{uint8_t(channel), uint32_t(m_beautyId)});
        setVisible(false);
    }

    const int m_beautyId;
};

BeatyTalkLayer* BeatyTalkLayer::open(CCLayer* host, const Meeting& meeting) {
    auto* layer = make<BeatyTalkLayer>(host, meeting);
    // The tag depends on `isWife`, so the layer must be built before it is put on the side.
    Harem::putOnSide(host, layer, layer->isWife() ? Harem::WifeTag : Harem::TalkTag);
    return layer;
}

BeatyTalkLayer::BeatyTalkLayer(CCLayer* host, const Meeting& meeting)
    : m_host(host),
      m_beauty(meeting.beautyId),
      m_meeting(meeting),
      m_shownLevel(meeting.level),
      m_shownExp(meeting.exp),
      m_shownNeed(m_beauty.needed(meeting.level)),
      m_shownHappiness(m_beauty.happiness()) {
    Harem::addGold(*this, this);
    CCSprite* panel = Harem::addSidePanel(this);
    addSprite(panel, "UI/a/a473.png", {265, 32}, Middle, 3);
    m_portrait = addBeautyFigure(panel, m_beauty);
    // Without a portrait, the layer stays without buttons, effects and bar, and those pointers are
    // not usable. So `talkCallback` and `sendLevelUp` test `m_portrait` first.
    if (!m_portrait) return;
    addButtons(panel);
    send(Packet_C2S_CityDefenseBattleLoadWeekCreditRank());  // requests the weekly ranking of the city battle

    const auto look = meeting.visit == InCatalogue ? BeautyEffects::InCatalogue : BeautyEffects::InTalk;
    m_effects = add(panel, make<BeautyEffects>(m_beauty, look), {}, 6);
    m_expFrame = addSpriteFrame(panel, "b31.png", {170, 80}, Middle, 9);
    m_expFill = addSpriteFrame(m_expFrame, "b30.png", {25, middle(m_expFrame).y}, LeftMiddle);
    m_expLabel = addLabel(m_expFrame, "", middle(m_expFrame), White, 18);
    showEffects();
    showBar();
}

void BeatyTalkLayer::addButtons(CCNode* panel) {
    using Harem::button;
    CCMenu* menu = add(panel, make<MyMenu>(), {}, 10);
    const float x = middle(panel).x;
    m_becomeBosomButton =
        addTextBtn(menu, button({"c48_1.png", "c48_2.png", "c47_3.png"}, "wifeandson.becomebosom", {x + 110, 100}),
                   [this] { beBosomCallback(); });
    m_talkButton = addTextBtn(menu, button({"c47", 3}, "wifeandson.talk", {75, 30}), [this] { talkCallback(); });
    m_giftButton =
        addTextBtn(menu, button({"c47", 3}, "wifeandson.givegift", {x - 55, 30}), [this] { sendCallback(); });
    CCMenuItem* goodbye =
        addTextBtn(menu, button("c47", "wifeandson.goodbye", {x + 70, 30}), [this] { byeCallback(); });
    addTextBtn(menu, button("c47", "wifeandson.exchange", isWife() ? CCPoint{60, 125} : CCPoint{x + 220, 100}),
               [] { CCDialogBase1::openTab(Tab::ExchangeFamousItems, 60); });
    CCNode* area = add(this, make<BeatyTalkShowArea>(m_beauty.id), {x + 390, 120}, 10);
    m_showButton = addTextBtn(menu, button("c48", "wifeandson.show", {x + 190, 30}),
                              [area] { area->setVisible(!area->isVisible()); });

    // In the catalogue the player only looks at the beauty, so there is nobody to talk to, give to
    // or leave.
    if (m_meeting.visit == InCatalogue)
        for (CCMenuItem* action : {m_talkButton, m_giftButton, goodbye}) show(action, false);
    if (m_meeting.talked) show(m_talkButton, false);
    if (m_meeting.level >= TopLevel) m_giftButton->setEnabled(false);
    showFriendship();
}
void BeatyTalkLayer::showFriendship() {
    const bool isFriend = m_beauty.asFriend();
    const bool hasRoom = int(G::bosomFriendInfo.friends.size()) < Harem::friendLimit();
    // The offer needs a free place among the friends and level 15. In the beauty list it also
    // needs a talk during this meeting. Talks, gifts and new friendships change these conditions,
    // so their handlers call this method again.
    show(m_becomeBosomButton, !isFriend && !isWife() && hasRoom && m_meeting.level >= CloseLevel &&
                                  (m_meeting.talked || !dynamic_cast<BeautyListDialog*>(m_host)));
    show(m_showButton, isFriend || isWife());
}
void BeatyTalkLayer::showEffects() {
    if (isWife())
        m_effects->showWife(m_shownLevel);
    else
        m_effects->showFriend(m_shownLevel, m_shownHappiness);
}
void BeatyTalkLayer::showBar() {
    const bool isTop = m_shownLevel >= TopLevel;
    // At the top level, or if no experience is needed, the bar is full. This also avoids a
    // division by zero.
    const float share = isTop || m_shownNeed <= 0 ? 1 : float(m_shownExp) / float(m_shownNeed);
    // A scale of 1.185 fills the frame, so 30 of 60 points give 0.5925. The clamp keeps surplus
    // experience inside the frame.
    m_expFill->setScaleX(1.185f * std::clamp(share, 0.f, 1.f));
    m_expLabel->setString(isTop ? "-/-" : outOf(m_shownExp, m_shownNeed));
}

// Talking, and raising the beauty's levels of love and happiness

void BeatyTalkLayer::talkCallback() {
    // Nobody can be talked to here, so the automatic search must not wait for a reply.
    if (!m_portrait) return AutoRun::finding.stop();
    Harem::expectAnswer(this);
    // A talk at the top level adds no love, so the player is asked first. The automatic search
    // goes on without this question.
    if (m_meeting.level < TopLevel || AutoRun::finding.isOn()) return payForTalk();
    ask([this] { payForTalk(); })->setStr1(game_str("wifeandson.toplevel"));
}
void BeatyTalkLayer::payForTalk() {
    // The price is a function, so `pay` reads the current one when the player answers, not the one
    // from when the question appeared.
    const auto price = [] { return Harem::priceOfTalk(50); };
    if (price() == 0) return sendTalk();
    if (AutoRun::finding.isOn()) G::isHasCostNotice[CostNotice::BeautyTalk] = true;
    const auto pay = [this, price] {
        // The automatic search can refuse the price. Then no talk is sent.
        if (!AutoRun::finding.refusesPrice(price())) sendTalk();
    };
    askOnce(CostNotice::BeautyTalk, pay, Harem::Muting)
        ->setStr(game_str("wifeandson.nonoitce3", price()))
        ->whilePriced(price, {this, &BeatyTalkLayer::payForTalk});
}
void BeatyTalkLayer::sendTalk() {
    // After this talk, the server may also announce a proposal or a pregnancy.
    if (!m_isWatchingMarriage) {
        // Clear a flag left by an earlier proposal before the watch starts. Otherwise the watch
        // would offer a marriage at once.
        G::s2c_msg[S_2_C_BOSOM_FRIEND_MARRY_PROMISE] = false;
        watchMarriage();
    }
    if (isWife()) watchPregnancy();
    request(Packet_C2S_BosomFriendTalk{uint32_t(m_beauty.id), Packet_C2S_BosomFriendTalk::Talk, 1},
            {S_2_C_BOSOM_FRIEND_TALK}, &BeatyTalkLayer::talked);
}
void BeatyTalkLayer::talked() {
    if (isAsking(S_2_C_BOSOM_FRIEND_INFO)) return;  // the reply that has arrived is for a farewell, not a talk
    // A reply about another beauty must not change this one, and it ends the automatic search.
    if (int(G::bosomFriendTalk.womanId) != m_beauty.id) return AutoRun::finding.stop();
    // The wife never counts as talked to, so this flag doesn't limit further talks with her.
    m_meeting.talked = !isWife();
    levelUp(G::bosomFriendTalk);
    if (m_meeting.visit == Found && !m_beauty.asFriend()) m_talkButton->setEnabled(false);
    ++G::bosomFriendInfo.talkCount;
    // Wait before the next step. A proposal that follows this talk must be able to end the automatic search.
    if (AutoRun::finding.isOn()) scheduleOnce(&BeatyTalkLayer::oneKeyGoOn, 0.5f);
}
void BeatyTalkLayer::oneKeyGoOn(float) {
    // A proposal may have stopped the search during the half second of waiting. Then the player
    // stays with this beauty.
    if (!AutoRun::finding.isOn()) return;
    AutoRun::finding.countStep();
    Harem::expectAnswer(this);
    sendFarewell();
}

void BeatyTalkLayer::levelUp(const Packet_S2C_BosomFriendTalk& answer) {
    // Read the level before `addLove` changes it. It decides whether love is added, which speech
    // is shown and whether this was the first talk.
    const int before = std::min(m_beauty.level(), TopLevel);
    // The lowest bit of `critValue` marks a critical talk and the other bits hold the gain: 61
    // means critical with 30 points. A normal talk takes its gain from the table for `talkType`.
    const bool isCritical = answer.critValue & 1;
    const int gain = isCritical ? answer.critValue >> 1 : CCDataTools::getIntimacyScoreById(int(answer.talkType));
    if (before < TopLevel)
        toast(game_str(isCritical ? "wifeandson.addlovenumbercrit" : "wifeandson.addlovenumber", gain));
    // At the top level the gain is 0, but the call still brings the display up to date.
    addLove(before < TopLevel ? gain : 0, false);
    if (isWife() && before < TopLevel && m_meeting.level >= TopLevel) m_talkButton->setEnabled(false);
    showLayer1::announce(m_beauty.id,
                         CCDataTools::getTalkContent(CCDataTools::getDearByLvl(before), 0, int(answer.talkType),
                                                     m_beauty.record.number("temperaType")));
    // Only a beauty who was at level 0 and is not the wife needs a new record below.
    if (before || isWife()) return;
    std::string& known = G::bosomFriendNpcInfo.npcText;
    // The number packs the experience above the lowest 8 bits and the level into them. Beauty 12
    // with 30 points at level 1 becomes ";12,7681", since 30 * 256 + 1 = 7681.
    const std::string record = ";" + to_str(m_beauty.id) + "," + to_str(int64_t(m_meeting.exp) * 256 + m_meeting.level);
    // The text has a greatest length. A record that doesn't fit is left out as a whole, so the
    // text never ends in half a record.
    if (known.size() + record.size() <= Packet_S2C_BosomFriendNpcInfo::Most) known += record;
    if (auto* catalogue = dynamic_cast<BeautyListDialog*>(m_host)) catalogue->refreshBeauties();
}
void BeatyTalkLayer::sendLevelUp(int gain) {
    if (!m_portrait) return;
    Harem::playOnce(m_portrait, "ax_", {middle(m_portrait).x, 150}, 100);
    addLove(gain, isWife());
    showLayer1::announce(m_beauty.id, CCDataTools::getWifeTalkContent(0, 2, isWife()));
    // Unlike `sendTalk`, don't clear the flag here. A proposal that has already arrived would be
    // lost.
    if (!isWife()) watchMarriage();
    watchPregnancy();
}

// Sets the beauty's new level at once. Then the bar counts up to it. `paysForTop` is true for a gift to the wife: only
// then does the step to the top level use up experience.
void BeatyTalkLayer::addLove(int gain, bool paysForTop) {
    // The limits turn a negative gain into 0 and leave room in an `int` for adding the experience
    // already collected.
    gain = std::clamp(gain, 0, 1'000'000'000);
    int &level = m_meeting.level, &exp = m_meeting.exp;
    // Start from the beauty's stored progress. If an earlier count is still running, the bar skips
    // the rest of it.
    const int before = m_shownLevel = level = m_beauty.level();
    m_shownExp = m_beauty.exp();
    m_shownNeed = m_beauty.needed(level);
    // One gain can pass several levels. Suppose level 3 needs 100 points and level 4 needs 150,
    // both well below the top: 80 points plus a gain of 200 make 280, then 180 at level 4, then 30
    // at level 5.
    for (exp = m_shownExp + gain; level < TopLevel && exp >= m_beauty.needed(level); ++level)
        if (paysForTop || level + 1 < TopLevel) exp -= m_beauty.needed(level);
    // Store the result now, so that the next gain builds on it even if the bar is still counting.
    m_beauty.setProgress(level, exp);

    m_expToAdd = gain;
    // Large gains count in bigger steps so that the bar doesn't take too long: 600 points need 60
    // steps, while 500 points need 500.
    m_expStep = gain > 500 ? 10 : 1;
    showEffects();
    showBar();
    // Restart the timer, because its interval depends on the new gain.
    unschedule(&BeatyTalkLayer::numAddAnimationSchedule);
    schedule(&BeatyTalkLayer::numAddAnimationSchedule, gain > 500 ? 0.0001f : gain > 100 ? 0.01f : 0.02f);
    showFriendship();
    // The flag is cleared as it is read, so one rise in happiness is shown once.
    if (!isWife() && std::exchange(G::s_happyLevelUp, false)) happyLevelUp();

    // The steps below concern only a new level: the gift button, the stored records and the fight
    // force.
    if (level == before) return;
    if (level >= TopLevel) m_giftButton->setEnabled(false);
    // The wife's level is kept in two places, and both must change together. A friend's level is
    // in her own record instead.
    if (isWife() && m_beauty.isWife())
        G::bosomFriendPersonalInfo.level = G::s_idBosomFriendPersonalInfo[m_beauty.id].level = uint32_t(level);
    else if (BosomFriendInfo* record = m_beauty.asFriend())
        record->level = uint32_t(level);
    friendChanged();
}
void BeatyTalkLayer::friendChanged() {
    // The host may be another page. Then the cast gives null and there are no sums to refresh.
    if (auto* page = dynamic_cast<BosomFriendsPage*>(m_host)) page->showSums();
    tellForceChange();
    CCDataTools::bosomFriendAboutForce();
}
void BeatyTalkLayer::numAddAnimationSchedule(float) {
    // The last step may be smaller: 25 points in steps of 10 are added as 10, 10 and 5.
    const int step = std::min(m_expStep, m_expToAdd);
    m_expToAdd -= step;
    m_shownExp += step;
    const auto isFull = [this] { return m_shownLevel < TopLevel && m_shownExp >= m_shownNeed; };
    // Each tick raises at most one level, so that each level shows its own effect. Surplus points
    // wait for the next tick.
    if (isFull()) {
        m_shownExp -= m_shownNeed;
        m_shownNeed = m_beauty.needed(++m_shownLevel);
        showEffects();
        Harem::playOnce(m_expFrame, "JYT_", {middle(m_expFrame).x - 5, m_expFrame->getContentSize().height + 20}, 10);
    }
    showBar();
    // The points may be used up while the bar still holds enough for another level, so `isFull`
    // keeps the timer running. At the top level it stops even if points are left.
    if (m_shownLevel >= TopLevel || (!m_expToAdd && !isFull())) unschedule(&BeatyTalkLayer::numAddAnimationSchedule);
}
void BeatyTalkLayer::happyLevelUp() {
    // The happiness on the screen changes only when the flying picture arrives. The friend's
    // record below is updated at once.
    const auto arrive = [this] {
        m_shownHappiness = m_beauty.happiness();
        showEffects();
    };
    CCAction* frames = Do::animate(AnimationMaker::getAnimationByFrame("yk_", "beautyEnjoy.plist", 14, 0.1f), 1);
    addSpriteFrame(this, "yk_01.png", {210, 70}, BottomLeft, 100)
        ->runAction(Do::sequence({Do::together({frames, Do::moveTo(1, {110, 10})}), Do::call(arrive), Do::remove()}));
    if (BosomFriendInfo* record = m_beauty.asFriend()) record->happyLevel = uint32_t(m_beauty.happiness());
    friendChanged();
}

// Gifts, farewells and friendship

void BeatyTalkLayer::sendCallback() {
    // Gifts need at least level 15 and end at the top level, where they could raise nothing.
    if (m_meeting.level < CloseLevel) return refuse("wifeandson.lvlnotenough");
    if (m_meeting.level >= TopLevel) return toast(game_str("wifeandson.arrive100"));
    const auto offer = [this] { Harem::putOnSide(m_host, make<SendGiftLayer>(m_host, m_meeting), Harem::TalkTag); };
    // `offer` removes this layer, and the reply to a talk could no longer reach it. So don't send this quietly: the
    // wait indicator keeps the player from starting a talk meanwhile.
    request(Packet_C2S_BosomFriendFamousInfo(), {S_2_C_BOSOM_FRIEND_FAMOUS_INFO}, offer);
}

void BeatyTalkLayer::byeCallback() {
    // The order of the cases matters. Visiting a friend or leaving the wife sends no farewell. Any
    // other beauty gets one, and if there was no talk yet, the player must confirm it first.
    if (m_meeting.visit == AsFriend) {
        TalkFindLayer::open(m_host);
    } else if (isWife()) {
        // Removing the host may destroy this layer too, so nothing after this line may use a
        // member.
        m_host->removeFromParent();
        CCDialogBase1::openTab(Tab::Friends);
    } else if (m_meeting.talked) {
        sendFarewell();
    } else {
        ask([this] { sendFarewell(); })->setStr(game_str("wifeandson.notalktips2", m_beauty.name()));
    }
}
void BeatyTalkLayer::sendFarewell() {
    // The wait needs both replies, so the search page opens with fresh information. `talked` also
    // recognises a farewell by the pending information request.
    request(Packet_C2S_BosomFriendTalk{uint32_t(m_beauty.id), Packet_C2S_BosomFriendTalk::Farewell, 1},
            {S_2_C_BOSOM_FRIEND_TALK, S_2_C_BOSOM_FRIEND_INFO}, [this] { TalkFindLayer::open(m_host)->oneKeyNext(); });
    // This brings the second reply that the wait above needs. Without it the farewell might never
    // finish.
    send(Packet_C2S_BosomFriendInfo());
}

void BeatyTalkLayer::beBosomCallback() {
    request(Packet_C2S_BosomFriendDearWith{uint32_t(m_beauty.id), Packet_C2S_BosomFriendDearWith::Befriend},
            {S_2_C_BOSOM_FRIEND_FAMOUS_DEAL_WITH}, &BeatyTalkLayer::becameFriend);
}
void BeatyTalkLayer::becameFriend() {
    if (int(G::bosomFriendDearWith.womanId) != m_beauty.id) return;
    // Add the friend here without waiting for a new list, but not twice. The refreshes below read
    // this list, so it must be changed first.
    if (!m_beauty.asFriend())
        G::bosomFriendInfo.friends.push_back(
            {uint32_t(m_beauty.id), uint32_t(m_meeting.level), uint32_t(m_beauty.happiness())});
    if (auto* page = dynamic_cast<BosomFriendsPage*>(m_host)) page->refreshWoman();
    toast(m_beauty.name() + game_str("wifeandson.womanbecome"));
    showFriendship();
    friendChanged();
}

// Marriage and children. After a gift, the messages about a proposal or a pregnancy may arrive before this layer
// exists. So `watchMarriage` and `watchPregnancy` test the flags of these messages in `G::s2c_msg`, which stay set.

void BeatyTalkLayer::watchMarriage() {
    // This tells `sendTalk` that a watch is running, so it neither clears the flag nor starts a
    // second watch.
    m_isWatchingMarriage = true;
    when([] { return G::s2c_msg[S_2_C_BOSOM_FRIEND_MARRY_PROMISE]; }, &BeatyTalkLayer::offerMarriage, Quietly);
}
void BeatyTalkLayer::offerMarriage() {
    // Clearing both lets the next talk start a new watch and keeps this proposal from being
    // offered again.
    m_isWatchingMarriage = G::s2c_msg[S_2_C_BOSOM_FRIEND_MARRY_PROMISE] = false;
    // Otherwise the planned farewell would leave the beauty while the question is open.
    AutoRun::finding.stop();
    showLayer1::closeAll();
    ask([this] {
        marry();
    })->setStr(game_str("wifeandson.wifebeready") + m_beauty.name() + game_str("wifeandson.wifebeready2"));
}
void BeatyTalkLayer::marry() {
    showLayer1::closeAll();
    // Without a promise from the server, only an animation plays and no marriage is requested.
    if (!G::bosomFriendMarryPromise.promised)
        return Harem::playOnce(m_portrait, "tqab_", {middle(m_portrait).x, 160}, 200);
    request(Packet_C2S_BosomFriendMarry{1}, {S_2_C_BOSOM_FRIEND_MARRY}, [this] {
        const auto& answer = G::bosomFriendMarry;
        // Only a won duel makes her the wife. A lost one leaves the stored id as it was.
        if (answer.marryResult) G::bosomFriendSysInfo.wifeId = answer.wifeId;
        showLayer1::announceMarriage(m_host);
    });
}
void BeatyTalkLayer::watchPregnancy() {
    const auto announce = [this] {
        // The watch goes on after this call, so the flag must be cleared here. Otherwise the same
        // pregnancy would be announced again.
        G::s2c_msg[S_2_C_BOSOM_FRIEND_PREGNANCY] = false;
        G::isPregnancy = 1;
        showLayer1::announceChild(m_beauty.id);
    };
    when([] { return G::s2c_msg[S_2_C_BOSOM_FRIEND_PREGNANCY]; }, announce, EachTime);
}
