/*
 * Runs a countdown over two global numbers, to which each `AutoRun` only holds references, so its
 * const methods can change them.
 */
#include "ui/AutoRun.h"

#include "net/messages/character.h"
#include "net/Until.h"
#include "state/harem.h"
#include "state/school.h"
#include "ui/CNoTouchProgress.h"
#include "ui/Widgets.h"

const AutoRun AutoRun::finding{G::oneKeyFindStatus, G::oneKeyFindTimes};
const AutoRun AutoRun::training{G::oneKeyTrainStatus, G::oneKeyTrainTimes};

void AutoRun::start(int32_t times) const {
    m_status = 1;
    m_times = times;
    CNoTouchProgress::openProgress();
}
bool AutoRun::countStep() const {
    // After `start(3)`, two calls return true and the third stops the run. Once stopped, the count
    // is left alone.
    if (isOn() && --m_times < 1) stop();
    return isOn();
}
void AutoRun::stop() const {
    m_status = m_times = 0;
    // Only this run has lists of ids to clear.
    if (this == &finding) forget(G::oneKeyIds, G::oneKeyNeedtoTalkids);
    CNoTouchProgress::closeProgress();
}
void AutoRun::refuse(const std::string& key) const {
    stop();
    toast(game_str(key), Red);
}
bool AutoRun::refusesPrice(int64_t gold, const std::string& refusal) const {
    if (int64_t(G::charInfo.gold) >= gold) return false;
    refuse(refusal);
    return true;
}
