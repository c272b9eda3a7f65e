#include "features/horses/HorseDialog.h"

#include <algorithm>

#include "app/GlobelValue.h"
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

// The indicator stays until the horses have been listed anew.
template <class Message>
static void sendAndWait(const Message& message) {
    Protocol::send(message);
    CCProgress::openProgress();
}
static void refuseInStable(const char* key) { toast(game_str(key), Red); }
static CCOKDialog* askInStable(const CCOKDialog::Agreed& agreed) {
    return addToScene(make<CCOKDialog>(agreed, std::string(), game_str("comfirm"), game_str("cancel")));
}
static bool isStrongerInspired(int blood) {
    return Horses::gethorseInspire(int(GlobelValue::s_horseInspire.blood)) > Horses::gethorseInspire(blood);
}

void HorseDialog::OnClick(int tag) {
    if (m_lockLayer->isVisible() && tag != Leave && tag != Choose && tag != Unlock) return;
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
            if (!Horses::Stars(m_horseId).hasNext) return refuseInStable("horse.error.text02");
            return sendAndWait(Protocol::Packet_C2S_HorseLevelUp{uint32_t(m_horseId)});
        case Unlock:
            if (m_horseId == 0) return;
            if (!Horses::isUnlockHorse(m_horseId)) return refuseInStable("horse.error.text04");
            return sendAndWait(Protocol::Packet_C2S_HorseUnLock{uint32_t(m_horseId)});
    }
}

bool HorseDialog::OnCmdIdObserver(int id) {
    switch (id) {
        case S_2_C_HORSE_INFO: listArrived(); break;
        case S_2_C_HORSE_TRAIN_RUSH: rushed(); break;
        case S_2_C_HORSE_UNLOCK:
            runUnlockHorseAction(true);
            toast(game_str("horse.info.text42"));
            scheduleOnce(&HorseDialog::getHorseInfo, 1);
            break;
        case S_2_C_HORSE_LEVEL_UP:
            toast(game_str("horse.info.text43"));
            GlobelValue::s_horseId = int32_t(GlobelValue::s_horseLevelUp.newHorseId);
            runActionByTargetAndType(this, "QT163_", 20, {380, 255});
            getHorseInfo();
            break;
        case S_2_C_HORSE_TRAIN:
            CCProgress::closeProgress();
            toast(game_str(GlobelValue::s_horseTrain.result ? "horse.info.text31" : "horse.info.text32"));
            getHorseInfo();
            break;
        case S_2_C_HORSE_BUY_TRAIN_NUM:
            CCProgress::closeProgress();
            toast(game_str("horse.success.text00"));
            getHorseInfo();
            break;
        case S_2_C_HORSE_INSPIRE:
            getHorseInfo();
            updateHorseInfo();
            break;
    }
    return true;
}

// The list

void HorseDialog::getHorseInfo(float) { Protocol::send(Protocol::Packet_C2S_HorseInfo{}); }

void HorseDialog::one30SUpdateInfo(float) {
    m_lastHorseInfos = GlobelValue::s_horseInfo.horses;
    getHorseInfo();
}
void HorseDialog::listArrived() {
    CCProgress::closeProgress();
    const auto& horses = GlobelValue::s_horseInfo.horses;
    int32_t& chosen = GlobelValue::s_horseId;
    if (chosen == 0 && !horses.empty()) chosen = int32_t(horses.front().horseId);
    if (chosen == 0) chosen = 1;

    // A poll first shows what the training has brought. The rest follows with one more list.
    const auto polled = std::exchange(m_lastHorseInfos, {});
    const auto before = std::ranges::find(polled, uint32_t(chosen), &Protocol::HorseInfo::horseId);
    const Protocol::HorseInfo* now = CCDataTools::getHorseInfoByIdent(chosen);
    if (before == polled.end() || !now || chosen != m_horseId) return setHorseInfo();
    if (before->isTraining) runHaveNewStarAction(int32_t(before->exp), int32_t(now->exp), 1);
    scheduleOnce(&HorseDialog::getHorseInfo, 1.5f);
}

// Training

void HorseDialog::train() {
    if (!CCDataTools::getHorseCfgByIdent(m_horseId)) return;
    if (Horses::Stars(m_horseId).isFull() && !Horses::isTrainHorse(m_horseId))
        return refuseInStable("horse.error.text02");
    if (!Horses::IsHaveHorseTrain(m_horseId)) return refuseInStable("horse.info.text30");
    sendAndWait(Protocol::Packet_C2S_HorseTrain{uint32_t(m_bloodId)});
}

void HorseDialog::offerPlace() {
    static constexpr struct {
        int level;
        uint32_t price;
        const char* tooEarly;
    } places[] = {{175, 1000, "horse.error.text05"}, {190, 2500, "horse.error.text06"}};
    const uint32_t bought = GlobelValue::s_horseInfo.buyTrainNum;
    if (bought >= std::size(places)) return refuseInStable("horse.error.text08");
    const auto& place = places[bought];
    if (GlobelValue::buildingLevel(0) < place.level) return refuseInStable(place.tooEarly);
    askInStable([price = place.price, stable = Weak<HorseDialog>(this)] {
        if (!stable) return;
        if (GlobelValue::charInfo.gold < price) return refuseInStable("horse.error.text07");
        sendAndWait(Protocol::Packet_C2S_HorseBuyTrainNum{});
    })->setStr(game_str("horse.info.text56", place.price));
}

// Rushes and inspirations, which share their price and their number a day

void HorseDialog::offerRush() {
    constexpr int discount = 34, costNotice = 98;
    const int price = CCDataTools::getHorseTrainingPaymentByNum(int(GlobelValue::s_horseInfo.trainNum + 1));
    const int64_t cost = GlobelValue::s_getDiscountedValue(discount, price);
    const char* refusal = Horses::rushesLeft() <= 0                           ? "horse.info.text37"
                          : cost > int64_t(GlobelValue::charInfo.gold)        ? "horse.error.text01"
                          : !m_isTopLevel && !Horses::isTrainHorse(m_horseId) ? "horse.info.text36"
                                                                              : nullptr;
    if (refusal) {
        closeOneKeyTrain();
        return refuseInStable(refusal);
    }
    if (m_isTopLevel) return offerInspiration(cost);
    if (isOneKeyRunning() || GlobelValue::isHasCostNotice[costNotice]) return rush();

    const CCXMLData training = CCDataTools::getHorseTrainingCfg();
    if (!training) return;
    const double perRush = training.decimal("perRushAddsMins"), limit = training.decimal("rushAddsMinsLimit");
    const double minutes = std::min(GlobelValue::s_horseInfo.rushNum * perRush, limit);
    const std::string text =
        game_str("horse.info.text26", cost, to_str(minutes) + (minutes >= limit ? "Max" : ""), perRush, limit,
                 training.decimal("perRushAddsCommonExp") * 60, training.decimal("commonExpAddLimit") * 60);
    askOnce(costNotice, {this, &HorseDialog::rush}, {.z = 50})
        ->setStrs(CCDataTools::mySplitStr(text, ":"), {White, {106, 255, 49}, {106, 255, 49}}, 14);
}
void HorseDialog::rush() {
    Protocol::send(Protocol::Packet_C2S_HorseTrainRush{uint32_t(m_bloodId)});
    // The indicator would cover the button that stops a run.
    if (!isOneKeyRunning()) CCProgress::openProgress();
}
void HorseDialog::rushed() {
    scheduleOnce(&HorseDialog::getHorseInfo, 1.5f);
    auto& horses = GlobelValue::s_horseInfo.horses;
    const auto own = std::ranges::find(horses, uint32_t(m_horseId), &Protocol::HorseInfo::horseId);
    if (own == horses.end()) return;
    const Protocol::Packet_S2C_HorseTrainRush& reply = GlobelValue::s_horseTrainRush;
    m_horseSprite->palyTrainPush();
    runHaveNewStarAction(int32_t(std::exchange(own->exp, reply.exp)), int32_t(reply.exp), reply.rate);
    // The list would tell it only after the next rush has been paid.
    if (Horses::Stars(m_horseId).isFull()) closeOneKeyTrain();
}

void HorseDialog::offerInspiration(int64_t cost) {
    if (isStrongerInspired(m_bloodId)) return refuseInStable("horse.error.text09");
    const std::string text = game_str("horse.info.text93", cost, Horses::gethorseInspire(m_bloodId) / 100);
    askInStable({this, &HorseDialog::inspire})
        ->setStrs(CCDataTools::mySplitStr(text, ":"), {White, Amber, Amber, {255, 102, 0}}, 16);
}
void HorseDialog::inspire() {
    if (isStrongerInspired(m_bloodId)) return refuseInStable("horse.error.text09");
    sendAndWait(Protocol::Packet_C2S_HorseInspire{uint32_t(m_bloodId)});
}

// A run of rushes

void HorseDialog::offerOneKeyTrain() {
    if (!Horses::isTrainHorse(m_horseId)) return refuseInStable("horse.info.text36");
    if (Horses::rushesLeft() <= 0) return refuseInStable("horse.info.text37");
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
    if (m_oneKeyLeft-- > 0)
        offerRush();
    else
        closeOneKeyTrain();
}
void HorseDialog::closeOneKeyTrain() {
    m_menu->setVisible(true);
    getTextBtnLabel(m_oneKeyButton)->setString(game_str("horse.info.text48"));
    unschedule(&HorseDialog::updateOneKeyTrain);
}
