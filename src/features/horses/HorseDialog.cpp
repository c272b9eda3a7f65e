#include "features/horses/HorseDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/horses.h"
#include "features/horses/CCHorseListDialog.h"
#include "features/horses/CCHorseShowArea.h"
#include "features/horses/HorseHelpDialog.h"
#include "features/horses/HorseInfoDialog.h"
#include "features/horses/HorseMSGDialog.h"
#include "features/horses/Horses.h"
#include "features/horses/HorseSprite.h"
#include "features/horses/OneKeyTrain.h"
#include "net/messages/character.h"
#include "state/horses.h"
#include "ui/CCProgress.h"
#include "ui/tellForceChange.h"

static CCOKDialog* askInStable(HorseDialog* stable, const Callback<>& agreed) {
    auto* box = make<CCOKDialog>(agreed, std::string(), game_str("comfirm"), game_str("cancel"));
    return addToScene(box->setAsker(stable));
}
static bool isStrongerInspired(int blood) {
    return Horses::gethorseInspire(int(G::s_horseInspire.blood)) > Horses::gethorseInspire(blood);
}

// Sends a request and opens the wait indicator. If an earlier request of this kind is still unanswered, the server may
// have refused it. So load the list of horses, which shows the result.
template <class Message>
void HorseDialog::sendAndWait(const Message& message, uint32_t reply, Callback<> granted) {
    if (isAsking(reply)) getHorseInfo();
    request(message, {reply}, std::move(granted), Quietly);
    CCProgress::openProgress();
}

void HorseDialog::OnClick(int tag) {
    if (m_lockLayer->isVisible() && tag != Leave && tag != Choose && tag != Unlock) return;
    // The buttons `Train` and `OneKey` both start and stop something. Ignore the second tap of a double tap. Otherwise
    // it could undo the first.
    if ((tag == Train || tag == OneKey) && m_taps.noteHastyTap(tag)) return;
    switch (tag) {
        case Leave: return Close();
        case Help: HorseHelpDialog::addDialogToScene(); break;
        case Attributes: HorseInfoDialog::addDialogToScene(); break;
        case Choose: CCHorseListDialog::addDialogToScene(); break;
        case Biography: HorseMSGDialog::addDialogToScene(); break;
        case Show: return m_showArea->isVisible() ? m_showArea->setVisible(false) : m_showArea->showItem(m_bloodId);
        case Train: return train();
        case Rush: return offerRush();
        case OneKey: return isOneKeyRunning() ? closeOneKeyTrain() : offerOneKeyTrain();
        case BuyPlace: return offerPlace();
        case LevelUp:
            if (!CCDataTools::getHorseCfgByIdent(m_horseId)) return;
            if (!Horses::Stars(m_horseId).hasNext) return refuse("horse.error.text02");
            return sendAndWait(Protocol::Packet_C2S_HorseLevelUp{uint32_t(m_horseId)}, S_2_C_HORSE_LEVEL_UP,
                               [this, horse = m_horseId] { leveledUp(horse); });
        case Unlock:
            if (m_horseId == 0) return;
            if (!Horses::isUnlockHorse(m_horseId)) return refuse("horse.error.text04");
            return sendAndWait(Protocol::Packet_C2S_HorseUnLock{uint32_t(m_horseId)}, S_2_C_HORSE_UNLOCK,
                               [this, horse = m_horseId] { unlocked(horse); });
    }
}

static Protocol::HorseInfo* ownHorse(int horseId) {
    auto& horses = G::s_horseInfo.horses;
    const auto own = std::ranges::find(horses, uint32_t(horseId), &Protocol::HorseInfo::horseId);
    return own == horses.end() ? nullptr : &*own;
}

void HorseDialog::unlocked(int horse) {
    if (horse == m_horseId) runUnlockHorseAction(true);
    toast(game_str("horse.info.text42"));
    scheduleOnce(&HorseDialog::getHorseInfo, 1);
}
// On its next level, a horse has another id. Change the id at once, because the list of horses arrives later.
void HorseDialog::leveledUp(int horse) {
    const uint32_t next = G::s_horseLevelUp.newHorseId;
    if (Protocol::HorseInfo* own = ownHorse(horse); own && !ownHorse(int(next))) *own = {next, 0, own->isTraining};
    toast(game_str("horse.info.text43"));
    if (horse == m_horseId) {
        G::s_horseId = int32_t(next);
        runActionByTargetAndType(this, "QT163_", 20, {380, 255});
    }
    getHorseInfo();
}

// The list of horses

bool HorseDialog::OnCmdIdObserver(int) { return listArrived(), true; }

// Requests the list of horses. The next request follows after 30 seconds at the latest, even if there is no reply.
void HorseDialog::getHorseInfo(float) {
    Protocol::send(Protocol::Packet_C2S_HorseInfo{});
    tellForceChange();
    scheduleOnce(&HorseDialog::one30SUpdateInfo, 30);
}

void HorseDialog::one30SUpdateInfo(float) {
    m_isPolling = true;
    getHorseInfo();
}
void HorseDialog::listArrived() {
    CCProgress::closeProgress();
    const auto& horses = G::s_horseInfo.horses;
    int32_t& chosen = G::s_horseId;
    if (chosen == 0 && !horses.empty()) chosen = int32_t(horses.front().horseId);
    if (chosen == 0) chosen = 1;
    // The selected horse may have reached its next level meanwhile. It has another id then.
    if (const int own = CCDataTools::getHorseIdentByBlood(CCDataTools::getHorseBloodByIdent(chosen));
        CCDataTools::isHaveHorse(own) && !CCDataTools::isHaveHorse(chosen))
        chosen = own;

    // After a regular update, first show the experience that the training has brought. Another request then updates the
    // rest of the screen.
    const Protocol::HorseInfo* own = CCDataTools::getHorseInfoByIdent(chosen);
    if (!std::exchange(m_isPolling, false) || !own || chosen != m_horseId) return setHorseInfo();
    runHaveNewStarAction(own->exp, 1);
    scheduleOnce(&HorseDialog::getHorseInfo, 1.5f);
}

// Training

void HorseDialog::train() {
    if (!CCDataTools::getHorseCfgByIdent(m_horseId)) return;
    if (Horses::Stars(m_horseId).isFull() && !Horses::isTrainHorse(m_horseId)) return refuse("horse.error.text02");
    if (!Horses::IsHaveHorseTrain(m_horseId)) return refuse("horse.info.text30");
    sendAndWait(Protocol::Packet_C2S_HorseTrain{uint32_t(m_bloodId)}, S_2_C_HORSE_TRAIN,
                [this, horse = m_horseId] { trained(horse); });
}
void HorseDialog::trained(int horse) {
    CCProgress::closeProgress();
    const bool isTraining = G::s_horseTrain.result;
    toast(game_str(isTraining ? "horse.info.text31" : "horse.info.text32"));
    if (Protocol::HorseInfo* own = ownHorse(horse)) own->isTraining = isTraining;
    updateHorseInfo();
    getHorseInfo();
}

void HorseDialog::offerPlace() {
    static constexpr struct {
        int level;
        uint32_t price;
        const char* tooEarly;
    } places[] = {{175, 1000, "horse.error.text05"}, {190, 2500, "horse.error.text06"}};
    static const uint32_t& placesBought = G::s_horseInfo.buyTrainNum;
    const uint32_t bought = placesBought;
    if (bought >= std::size(places)) return refuse("horse.error.text08");
    const auto& place = places[bought];
    if (G::mainLevel() < place.level) return refuse(place.tooEarly);
    askInStable(this,
                [this, bought, price = place.price] {
                    if (G::charInfo.gold < price) return refuse("horse.error.text07");
                    sendAndWait(Protocol::Packet_C2S_HorseBuyTrainNum{}, S_2_C_HORSE_BUY_TRAIN_NUM,
                                [this, bought] { placeBought(bought + 1); });
                })
        ->setStr(game_str("horse.info.text56", place.price))
        ->whilePriced([] { return placesBought; }, {this, &HorseDialog::offerPlace});
}
void HorseDialog::placeBought(uint32_t count) {
    CCProgress::closeProgress();
    toast(game_str("horse.success.text00"));
    G::s_horseInfo.buyTrainNum = std::max(G::s_horseInfo.buyTrainNum, count);
    updateHorseInfo();
    getHorseInfo();
}

// Rushes, which bring experience, and inspirations, which speed up the training. They share a price and a daily limit.

static int64_t costOfNextRush() {
    const int price = CCDataTools::getHorseTrainingPaymentByNum(int(G::s_horseInfo.trainNum + 1));
    return G::s_getDiscountedValue(Discount::HorseTraining, price);
}

void HorseDialog::offerRush() {
    const int64_t cost = costOfNextRush();
    const char* refusal = Horses::rushesLeft() <= 0                           ? "horse.info.text37"
                          : cost > int64_t(G::charInfo.gold)                  ? "horse.error.text01"
                          : !m_isTopLevel && !Horses::isTrainHorse(m_horseId) ? "horse.info.text36"
                                                                              : nullptr;
    if (refusal) {
        closeOneKeyTrain();
        return refuse(refusal);
    }
    if (m_isTopLevel) return offerInspiration(cost);
    if (isOneKeyRunning()) return rush();

    const CCXMLData training = CCDataTools::getHorseTrainingCfg();
    if (!training) return;
    const double perRush = training.decimal("perRushAddsMins"), limit = training.decimal("rushAddsMinsLimit");
    const double minutes = std::min(G::s_horseInfo.rushNum * perRush, limit);
    const std::string text =
        game_str("horse.info.text26", cost, to_str(minutes) + (minutes >= limit ? "Max" : ""), perRush, limit,
                 training.decimal("perRushAddsCommonExp") * 60, training.decimal("commonExpAddLimit") * 60);
    askOnce(CostNotice::HorseRush, [this] { agreed(false); }, {.z = 50})
        ->setStrs(CCDataTools::mySplitStr(text, ":"), {White, {106, 255, 49}, {106, 255, 49}}, 14)
        ->whilePriced(costOfNextRush, {this, &HorseDialog::offerRush});
}
// Runs when the player has agreed to the price. If a reply has brought the last star meanwhile, the dialog asks him
// again.
void HorseDialog::agreed(bool isInspiration) {
    if (isInspiration != m_isTopLevel) return offerRush();
    isInspiration ? inspire() : rush();
}
void HorseDialog::rush() {
    const Protocol::Packet_C2S_HorseTrainRush message{uint32_t(m_bloodId)};
    const auto answered = [this, horse = m_horseId, paid = G::s_horseInfo.trainNum + 1] { rushed(horse, paid); };
    // Don't show the wait indicator during automatic rushes. Otherwise it would cover the button that stops them.
    if (isOneKeyRunning())
        request(message, {S_2_C_HORSE_TRAIN_RUSH}, answered, Quietly);
    else
        sendAndWait(message, S_2_C_HORSE_TRAIN_RUSH, answered);
    tellForceChange();
}
void HorseDialog::rushed(int horse, uint32_t paid) {
    scheduleOnce(&HorseDialog::getHorseInfo, 1.5f);
    // Update the number of rushes and the experience at once. Automatic rushes don't wait for the list of horses.
    G::s_horseInfo.trainNum = std::max(G::s_horseInfo.trainNum, paid);
    Protocol::HorseInfo* own = ownHorse(horse);
    if (!own) return;
    const Protocol::Packet_S2C_HorseTrainRush& reply = G::s_horseTrainRush;
    own->exp = reply.exp;
    CCDataTools::horseAboutForce();
    if (horse != m_horseId) return;
    m_horseSprite->palyTrainPush();
    runHaveNewStarAction(reply.exp, reply.rate);
}

void HorseDialog::offerInspiration(int64_t cost) {
    if (isStrongerInspired(m_bloodId)) return refuse("horse.error.text09");
    const std::string text = game_str("horse.info.text93", cost, Horses::gethorseInspire(m_bloodId) / 100);
    askInStable(this, [this] { agreed(true); })
        ->setStrs(CCDataTools::mySplitStr(text, ":"), {White, Amber, Amber, {255, 102, 0}}, 16)
        ->whilePriced(costOfNextRush, {this, &HorseDialog::offerRush});
}
void HorseDialog::inspire() {
    if (isStrongerInspired(m_bloodId)) return refuse("horse.error.text09");
    sendAndWait(Protocol::Packet_C2S_HorseInspire{uint32_t(m_bloodId)}, S_2_C_HORSE_INSPIRE, [this] {
        getHorseInfo();
        updateHorseInfo();
    });
}

// Automatic rushes, which bring the horse experience at once

void HorseDialog::offerOneKeyTrain() {
    if (!Horses::isTrainHorse(m_horseId)) return refuse("horse.info.text36");
    if (Horses::rushesLeft() <= 0) return refuse("horse.info.text37");
    if (Horses::Stars(m_horseId).isFull()) return refuse("horse.error.text02");
    OneKeyTrain::addDialogToScene()->setPre(this);
}
void HorseDialog::beginOneKeyTrain(int count) {
    m_menu->setVisible(false);
    getTextBtnLabel(m_oneKeyButton)->setString(game_str("horse.info.text49"));
    m_oneKeyLeft = count;
    schedule(&HorseDialog::updateOneKeyTrain, 1);
    updateOneKeyTrain();
}
void HorseDialog::updateOneKeyTrain(float) {
    if (isAsking(S_2_C_HORSE_TRAIN_RUSH)) return;  // the reply to the previous rush may bring the last star
    if (m_oneKeyLeft-- > 0 && !Horses::Stars(m_horseId).isFull())
        offerRush();
    else
        closeOneKeyTrain();
}
void HorseDialog::closeOneKeyTrain() {
    m_menu->setVisible(true);
    getTextBtnLabel(m_oneKeyButton)->setString(game_str("horse.info.text48"));
    unschedule(&HorseDialog::updateOneKeyTrain);
}
