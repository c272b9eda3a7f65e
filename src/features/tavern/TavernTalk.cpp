/*
 * Runs a small tavern where one guest stands at a time: the player calls a guest, talks to him, or
 * lets an automatic run do both. Who the guest is comes from G::charInfo, and a new one arrives in
 * two steps: guestComes starts the animation when the message is in, and guestIsThere shows him
 * when it ends. The automatic run goes through the same steps, and each of them hands over to the
 * next through onComfirm or autoTalking. Its state is kept in G and not in this object, so a newly
 * built screen can take the run up again.
 */
#include "features/tavern/TavernTalk.h"

#include <algorithm>

#include "features/tavern/CAutoTalkingDialog.h"
#include "features/tavern/CCTarvernDialog.h"
#include "hud/openers/Entries.h"
#include "net/messages/character.h"
#include "state/tavern.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/colorOfQuality.h"
#include "ui/Dialog.h"
#include "ui/FadingText.h"
#include "ui/keepText.h"

using namespace Protocol;

static const Opens<TavernTalk> NAMELESS{[] { add(addToScene(make<Dialog>()), make<TavernTalk>(), {160, 160}); }};

static constexpr CCPoint GuestPlace{97, 100};
static constexpr float ArrivalSeconds = 1.5f;
static constexpr int CallLevel = 10, TalkLevel = 11;  // needed levels of the main building

TavernTalk::TavernTalk() {
    const CCSize size = addSprite(this, "UI/a/a213.png", {}, BottomLeft)->getContentSize();
    addLabel(this, game_str("dialog.recruit.title2"), {size.width / 2, size.height - 11}, Straw, 14);
    m_nameLabel = addLabel(this, "", {GuestPlace.x, 35}, White, 15);
    keepText(addLabel(this, "", {305, 152}, Cream), [] {
        const int used = G::charInfo.tavernCount;
        // The 6 has to agree with Tavern::talkCost. With 4 talks used, the text offers 2 more free
        // ones.
        return used < 6 ? game_str("dialog.recruit.freetalks", 6 - used)
                        : game_str("dialog.recruit.talkcost", Tavern::talkCost(used));
    });
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addTextBtn(menu, {Talk, "c48", "dialog.recruit.talk", {240, 110}, White});
    addTextBtn(menu, {NewGuest, "c48", "dialog.recruit.newguest", {370, 110}, White});
    m_autoButton = addTextBtn(menu, {Auto, "c47", "dialog.recruit.autotalking", {370, 45}, White});
    show(addTextBtn(menu, {EnterTavern, "c281", "dialog.recruit.entertavern", {240, 45}, White}),
         G::mainLevel() >= CallLevel);
    showGuest();
    // Handles each arrival message for as long as the screen exists. That is why callGuest sends
    // its request without a handler of its own.
    await({S_2_C_TAVERN_FLASH_RES}, &TavernTalk::guestComes, EachTime);
    // Takes up a run that was still going when the screen was built. Below VIP level 6 the 0 ends
    // it instead.
    if (G::g_autoTalking) onComfirm(G::charInfo.vipLevel >= 6 ? G::g_autoTalkingCount : 0);
}

void TavernTalk::OnClick(int tag) {
    switch (tag) {
        case EnterTavern: return enterTavern();
        case NewGuest: return askForGuest();
        case Talk: return askToTalk();
        case Auto:
            // During a run the same button stops it.
            if (G::g_autoTalking) return onComfirm(0);
            addToScene(make<CAutoTalkingDialog>(Callback<int>(this, &TavernTalk::onComfirm)));
    }
}
void TavernTalk::pay(CostNotice notice, const char* key, const char* paidKey, std::function<int64_t()> cost,
                     Callback<> then) {
    // The price is a function and is read again when the player agrees, because price and gold can
    // both change while the question is open. If the gold is short, `then` isn't called.
    const auto paid = [=, this] {
        if (int64_t(G::charInfo.gold) < cost()) return tell(game_str("dialog.recruit.rcruit.error3"), OneLine, 100);
        then();
    };
    // The last callback calls pay again with the same arguments, so a repeated question is built
    // with the price of that moment.
    askOnce(notice, Callback<>(paid), {.spent = {paidKey, cost()}})
        ->buyNotice(key, cost())
        ->whilePriced(cost, [=, this] { pay(notice, key, paidKey, cost, then); });
}

void TavernTalk::enterTavern() {
    Openers::enterTavern(
        *this, [] {}, 100);
}

// Guests

TavernNpcInfo TavernTalk::guest() const {
    // Any state but 0 becomes Townsman. That is enough here, since the code only asks whether the
    // guest is a general.
    return {G::charInfo.tavernState == 0 ? TavernNpcInfo::General : TavernNpcInfo::Townsman, G::charInfo.tavernValue};
}
void TavernTalk::askForGuest() {
    // A new guest would replace the current one, so none is called during a run, an arrival or a
    // talk that is still unanswered.
    if (G::g_autoTalking || isGuestOnHisWay() || isAsking(S_2_C_TAVERN_TALK_RES)) return;
    if (G::mainLevel() < CallLevel) return tell(game_str("dialog.recruit.rcruit.error4"), OneLine, 60);
    const auto pays = [this] {
        pay(CostNotice::TavernGuest, "dialog.recruit.dismiss.text5", "sysset.notice.text22",
            [] { return CAutoTalkingDialog::GuestCost; }, {this, &TavernTalk::callGuest});
    };
    // A general is not sent away without a question of his own, which comes before the one about
    // the price.
    if (guest().kind != TavernNpcInfo::General) return pays();
    ask(Callback<>(pays), 60)
        ->setGeneralOp("dialog.recruit.generaltakl6", int(guest().id), "dialog.recruit.generaltakl7");
}
void TavernTalk::callGuest() {
    m_hasTalked = false;
    request(Packet_C2S_FlashTavern(), {S_2_C_TAVERN_FLASH_RES});
}
// Covers the wait for the answer as well as the animation after it, so there is no gap in which a
// second guest could be called.
bool TavernTalk::isGuestOnHisWay() const { return m_isComing || isAsking(S_2_C_TAVERN_FLASH_RES); }
void TavernTalk::guestComes() {
    m_isComing = true;
    (std::exchange(m_hasTalked, false) ? m_talkSound : m_guestSound).play();
    m_nameLabel->setString("");
    if (m_portrait) m_portrait->setVisible(false);
    CDialogButtonWidget::playAnimal(this, {97, 62}, 15, "JGWJ_", ArrivalSeconds)->setScale(0.9f);
    scheduleOnce(&TavernTalk::guestIsThere, ArrivalSeconds);
}
void TavernTalk::guestIsThere(float) {
    m_isComing = false;
    showGuest();
    if (!G::g_autoTalking) return;
    // The run talks to generals only. For any other guest it goes straight on to the next call.
    guest().kind == TavernNpcInfo::General ? autoTalking() : onComfirm(G::g_autoTalkingCount);
}
void TavernTalk::showGuest() {
    discard(m_portrait);
    const CCXMLData row = Tavern::rowOf(guest());
    if (!row) return;
    CCNode* place = add(this, make<CCNode>(), GuestPlace);
    m_portrait = addPicture(place, "Image/" + row.text("icon"), 90);
    m_nameLabel->setString(row.text("name"));
    const int quality = row.number("qualityType");
    m_nameLabel->setColor(guest().kind != TavernNpcInfo::General ? White
                          : quality == 1                         ? Amber
                                                                 : colorOfQuality(quality));
}

// Talks

void TavernTalk::askToTalk() {
    if (G::g_autoTalking || isGuestOnHisWay()) {
        add(this, makeFadingText(game_str("dialog.recruit.dismiss.text6"), Red), {200, 120});
        return;
    }
    if (isAsking(S_2_C_TAVERN_TALK_RES)) return;
    if (G::mainLevel() < TalkLevel) return tell(game_str("dialog.recruit.rcruit.error4"), OneLine, 60);
    const auto cost = [] { return Tavern::talkCost(G::charInfo.tavernCount); };
    // A free talk needs no question about the price.
    if (cost() == 0) return talk();
    pay(CostNotice::TavernTalk, "dialog.recruit.dismiss.text8", "sysset.notice.text23", cost,
        {this, &TavernTalk::talk});
}
void TavernTalk::talk() {
    // Remembered now, because G::charInfo may already name another guest when the answer comes.
    m_talkedTo = guest();
    m_hasTalked = !G::g_autoTalking;
    request(Packet_C2S_Talk2Npc(), {S_2_C_TAVERN_TALK_RES}, &TavernTalk::talked, Quietly);
}
void TavernTalk::talked() {
    // Keeps one result window at a time. In a run they would otherwise pile up.
    discard(m_result);
    m_result = addToScene(make<TalkDialog>(m_talkedTo), 70);
    if (G::g_autoTalking) onComfirm(G::g_autoTalkingCount);
}

// Automatic run

void TavernTalk::onComfirm(int32_t guests) {
    const bool canPay = int64_t(G::charInfo.gold) >= CAutoTalkingDialog::GuestCost;
    if (guests > 0 && !canPay) tell(game_str("dialog.recruit.rcruit.error3"), OneLine, 100);
    // onComfirm(3) calls a guest and leaves 2. The later calls with 2 and 1 bring two more guests,
    // and the call with 0 ends the run, so three come in all. Too little gold for a guest ends it
    // early.
    G::g_autoTalking = guests > 0 && canPay;
    G::g_autoTalkingCount = guests - 1;
    getTextBtnLabel(m_autoButton)
        ->setString(game_str(G::g_autoTalking ? "dialog.recruit.autostoptalking" : "dialog.recruit.autotalking"));
    if (G::g_autoTalking) callGuest();
}
void TavernTalk::autoTalking() {
    const bool isOpen = G::mainLevel() >= TalkLevel;
    // A run doesn't ask before it pays. If the level or the gold doesn't suffice, it shows the
    // reason and stops.
    if (isOpen && int64_t(G::charInfo.gold) >= Tavern::talkCost(G::charInfo.tavernCount)) return talk();
    tell(game_str(isOpen ? "dialog.recruit.rcruit.error3" : "dialog.recruit.rcruit.error4"), OneLine,
         isOpen ? 100 : 60);
    onComfirm(0);
}
