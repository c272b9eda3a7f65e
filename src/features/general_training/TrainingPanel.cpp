/*
 * Controls a general's training on land or at sea: time, intensity, countdown, and a button that
 * starts or ends it. startOrEnd() handles one general. The dialog for many generals fills m_queue
 * through initTrainHeroInfo(), and autoTrain150() then starts them one at a time. Each start()
 * leads to started() when the server answers, and that returns to autoTrain150() until the queue
 * is empty or no further training can start.
 */
#include "features/general_training/TrainingPanel.h"

#include <algorithm>

#include "features/general_training/CCAKeyTrainDialog.h"
#include "features/general_training/TrainingChoice.h"
#include "net/messages/character.h"
#include "net/messages/general_training.h"
#include "state/CCDataUitls.h"
#include "state/generals.h"
#include "state/ownGeneral.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

TrainingPanel::TrainingPanel(TrainKind kind, const Places& at) : m_kind(kind) {
    constexpr int openLevel = 100;  // needed level of the main building
    m_time = add(this, make<TrainingChoice>(TrainingChoice::Time, at.time, at.timeCost, at.captionGap));
    m_intensity =
        add(this, make<TrainingChoice>(TrainingChoice::Intensity, at.intensity, at.intensityCost, at.captionGap));
    m_timeLeftLabel = addNumber("train.timeleft", at.timeLeft, {51, 204, 255}, at.captionGap);
    auto* menu = add(this, make<MyMenu>());
    m_startButton = addTextBtn(menu, {StartOrEnd, "c47", "train.begintrain", at.start});
    show(addTextBtn(menu, {OneKey, "c47", "train.auto.train.text1", at.oneKey}), G::mainLevel() >= openLevel);
}
CCLabelBMFont* TrainingPanel::addNumber(const char* key, CCPoint at, ccColor3B color, float captionGap) {
    addSprite(this, "UI/a/a223.png", at);
    addLabel(this, game_str(key), at - CCPoint{captionGap, 0}, Cream, 14);
    // The :: picks the free function. Without it, the name would find this class's own method,
    // which takes other arguments.
    return ::addNumber(this, at + CCPoint{35, 0}, Middle, color);
}

void TrainingPanel::updateInfo(uint32_t generalId) {
    m_generalId = generalId;
    auto* general = ownGeneral(generalId);
    if (!general) return;
    // Although this object is const, assigning to its fields changes the general's own data.
    const Training training = trainingOf(*general, m_kind);
    // Raises a value that was never set to the first one on offer: a time of 0 becomes 3, while 5
    // stays. chooseNext() starts over at the same numbers.
    training.timeType = std::max<uint8_t>(training.timeType, 3);
    training.intensity = std::max<uint8_t>(training.intensity, 1);
    m_time->choose(training.timeType);
    m_intensity->choose(training.intensity);
    updateTrainTime();
}
void TrainingPanel::updateTrainTime() {
    auto* general = ownGeneral(m_generalId);
    // An unknown general counts as one who isn't training.
    const int64_t left = general ? trainingOf(*general, m_kind).timeLeft.left() : 0;
    m_timeLeftLabel->setString(left ? CCDataUitls::getTimeHourStr(int32_t(left)) : "");
    getTextBtnLabel(m_startButton)->setString(game_str(left ? "train.endtrain" : "train.begintrain"));
    const bool isTraining = left > 0;
    // Notes the moment just when the button switches between start and end, not on each refresh.
    // startOrEnd() compares it with the time of the touch to see which caption the player tapped.
    if (m_showsEnd != isTraining) m_changedAt = Clock::steady();
    m_showsEnd = isTraining;
    // A running training keeps its time and intensity, so both choices are locked until it ends.
    m_time->setEnabled(left == 0);
    m_intensity->setEnabled(left == 0);
}

void TrainingPanel::OnClick(int tag) {
    if (tag == StartOrEnd) startOrEnd();
    if (tag == OneKey)
        addToScene(make<CCAKeyTrainDialog>(m_kind, CCAKeyTrainDialog::Train(this, &TrainingPanel::initTrainHeroInfo)),
                   100);
}

static bool hasFreeSlot(TrainKind kind) {
    // Land and sea are counted apart, but each is measured against the same number of slots. With
    // 5 slots, 5 generals at sea leave all 5 free on land.
    return (kind == LandTraining ? G::charInfo.landTrainCount : G::charInfo.seaTrainCount) < G::charInfo.trainSlots;
}
const char* TrainingPanel::missing(const char* silverKey, const char* goldKey) const {
    // The time is checked first, so if both choices are too expensive, the message names the
    // currency of the time.
    for (const TrainingChoice* choice : {m_time, m_intensity}) {
        const TrainingChoice::Currency currency = choice->missing();
        if (currency != TrainingChoice::Nothing) return currency == TrainingChoice::Silver ? silverKey : goldKey;
    }
    return nullptr;
}

void TrainingPanel::startOrEnd() {
    auto* general = ownGeneral(m_generalId);
    if (!general) return;
    const Training training = trainingOf(*general, m_kind);
    // If the first tap of a double tap has started the training, the second one must not offer to end it.
    const bool isSecondTap = m_taps.noteSecondTap(m_generalId);
    // The question keeps the id of this general, so the answer still applies to him if the player
    // selects another one meanwhile.
    if (training.timeLeft.left()) {
        if (!isSecondTap) ask([this, id = m_generalId] { end(id); })->setStr(game_str("notice.train.end"));
        return;
    }
    // The training has ended by itself, but the button still offered to end it when the finger went down. So do
    // nothing. Otherwise the player would pay for another training.
    if (m_showsEnd || touchedAt() < m_changedAt) return updateTrainTime();
    if (training.level >= G::mainLevel())
        return showError(m_kind == LandTraining ? "error.train.error1" : "error.seatrain.error1");
    if (!hasFreeSlot(m_kind)) return noFreeSlot();
    if (const char* key = missing("error.train.error2", "error.train.error3")) return showError(key);
    // Drops what is left of a queue. Otherwise started() would go on with those generals after
    // this single training.
    m_queue = {};
    start(m_generalId);
}
// Sums both currencies, so that a change in either one shows that the price has been taken. The
// cast makes it a 64-bit addition.
static int64_t stocks() { return int64_t(G::charInfo.silver) + G::charInfo.gold; }
// Callers must have checked that the general exists, and the two choices must already show the
// time and intensity to use, because they are read from there.
void TrainingPanel::start(uint32_t generalId) {
    SGeneralInfo& general = G::generalMap.at(generalId);
    const Training training = trainingOf(general, m_kind);
    training.timeType = uint8_t(m_time->getType());
    training.intensity = uint8_t(m_intensity->getType());
    // Store only the length of the training. The countdown starts when the server answers.
    training.timeLeft = {60 * m_time->entry().number("value"), {}};
    general.startsTraining = true;
    request(Packet_C2S_AddTrainGeneral{generalId, m_kind, training.intensity, training.timeType},
            {S_2_C_ADD_GENERAL_RES}, [this, before = stocks()] { started(before); });
}
void TrainingPanel::started(int64_t stocksBefore) {
    m_sound.play();
    updateTrainTime();
    // After a single start the queue is empty, so this removes nothing and the method ends below.
    std::erase(m_queue.generalIds, G::s_addTrainRes.generalId);
    if (m_queue.generalIds.empty()) return;
    // The message with the remaining silver and gold may arrive after the answer. The next training needs these
    // amounts.
    if (m_time->cost() + m_intensity->cost() == 0) return autoTrain150();
    // Waits until the amounts differ from those before the request. A free training changes
    // neither of them, so the branch above goes on at once instead of waiting for a change that
    // wouldn't come.
    whenChanged(stocks, stocksBefore, {this, &TrainingPanel::autoTrain150});
}
void TrainingPanel::end(uint32_t generalId) {
    auto* general = ownGeneral(generalId);
    // Do nothing if the training has ended while the question was open.
    if (!general || !trainingOf(*general, m_kind).timeLeft.left()) return;
    request(Packet_C2S_OverGeneralTrain{generalId, m_kind}, {S_2_C_OVER_GENERAL_RES}, &TrainingPanel::updateTrainTime);
}

void TrainingPanel::initTrainHeroInfo(const std::vector<uint32_t>& generalIds, int timeType, int intensity) {
    // Replaces a queue that is still running. Time and intensity are kept with it, because the
    // shown choices can change between two trainings.
    m_queue = {generalIds, timeType, intensity};
    autoTrain150();
}
void TrainingPanel::autoTrain150() {
    if (m_queue.generalIds.empty()) return;
    // The player may have selected another general in the meantime, which changes these two choices.
    m_time->choose(m_queue.timeType);
    // Both choices must be set before missing() and start() below, which read price and type from
    // them.
    m_intensity->choose(m_queue.intensity);
    // Passes over generals who are unknown, already training or at the limit. With a main building
    // of level 50, a general of level 50 is skipped and one of level 49 can train.
    const auto canTrain = [this](uint32_t id) {
        auto* general = ownGeneral(id);
        if (!general) return false;
        const Training training = trainingOf(*general, m_kind);
        return training.timeLeft.left() == 0 && training.level < G::mainLevel();
    };
    const auto next = std::ranges::find_if(m_queue.generalIds, canTrain);
    // 0 means that nobody in the queue can train. The queue then ends without a message.
    const uint32_t generalId = next == m_queue.generalIds.end() ? 0 : *next;
    const char* const missingKey = missing("train.auto.train.text5", "train.auto.train.text4");
    if (generalId && hasFreeSlot(m_kind) && !missingKey) return start(generalId);
    // Reached when the queue can't go on. It is emptied, so an answer that arrives later doesn't
    // start it again.
    m_queue = {};
    if (generalId && !hasFreeSlot(m_kind)) return tell(game_str("train.auto.train.text3"), OneLine, 100);
    // Here a general was ready and a slot was free, so the price must have stopped him and
    // missingKey isn't null.
    if (generalId) refuse(missingKey);
}
