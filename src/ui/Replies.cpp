#include "ui/Replies.h"

#include <algorithm>

#include "app/AnotherRole.h"
#include "app/GlobelValue.h"
#include "engine/CCMenu.h"
#include "engine/CCNode.h"
#include "engine/Clock.h"
#include "engine/Notifications.h"
#include "net/CCCmdManager.h"
#include "ui/CCProgress.h"
#include "ui/rest.h"

namespace {

struct Wait {
    const CCNode* screen;  // null once it has gone
    Awaited awaited;
    std::function<bool()> isSo;  // in place of it
    Callback<> done;
    Waiting how;
    std::string sent{};  // the request that they awaited; empty for one who only listens
    std::vector<uint32_t> missing = awaited.ids;
    double since = Clock::steady();
    bool isRefused = false;
    // A reply that came too early to be the own one. Where no other follows in time it was.
    uint32_t earlyReply = 0;
    double ownIsDue = 0;
    std::vector<Weak<CCMenuItem>> resting{};

    bool isOver() const {
        if (isSo) return isSo();
        return missing.empty() || (awaited.isOneEnough && missing.size() < awaited.ids.size());
    }
    bool isLate() const { return Clock::steady() - since >= 30; }
    bool isLost() const { return isRefused || (!sent.empty() && isLate()); }
    // Where nobody is called, the marks are for others.
    void clearMarks() const {
        if (done)
            for (uint32_t id : awaited.ids) GlobelValue::s2c_msg[id] = false;
    }
    void wakeButtons() {
        for (const Weak<CCMenuItem>& button : std::exchange(resting, {}))
            if (button) button->setEnabled(true);
    }
    bool isLike(const Wait& other) const {
        return screen == other.screen && awaited.ids == other.awaited.ids && sent.empty() == other.sent.empty() &&
               isSo.target_type() == other.isSo.target_type();
    }
};

class Waits : public CCNode {
public:
    // Screens that go at the very end still ask for it.
    static Waits& shared() {
        static Waits& waits = *new Waits;
        return waits;
    }

    // False where the same request is still under way: its awaited goes to the newer callback.
    bool add(Wait wait) {
        note();
        wait.clearMarks();
        for (uint32_t id : wait.awaited.ids) GlobelValue::s2c_msg[id].takeNews();
        if (wait.how == WithIndicator) CCProgress::openProgress();
        // Who has asked for something else meanwhile means it when he asks again.
        auto same = m_waits.end();
        for (auto one = m_waits.begin(); one != m_waits.end(); ++one)
            if (one->isLike(wait) && (one->isRefused || !one->isLost())) same = one;
        if (same != m_waits.end() && same->sent != wait.sent) same = m_waits.end();
        const bool isUnderWay = same != m_waits.end() && !wait.sent.empty() && !same->isRefused;
        if (isUnderWay) wait.since = same->since, wait.missing = same->missing, wait.resting = same->resting;
        if (same != m_waits.end())
            *same = std::move(wait);
        else
            m_waits.push_back(std::move(wait));
        return !isUnderWay;
    }
    void forget(const CCNode* screen) {
        for (Wait& wait : m_ready)
            if (wait.screen == screen) wait.screen = nullptr;
        for (const Wait& wait : m_waits)
            if (wait.screen == screen && !wait.sent.empty() && !wait.isLost()) {
                m_leftBehind.push_back(wait);
                m_leftBehind.back().done = nullptr;
            }
        drop([&](const Wait& wait) { return wait.screen == screen; });
    }
    void rest(CCMenuItem* button, uint32_t reply) {
        const auto asked = std::find_if(m_waits.rbegin(), m_waits.rend(), [reply](const Wait& wait) {
            return !wait.sent.empty() && !wait.isLost() && std::ranges::count(wait.awaited.ids, reply);
        });
        if (asked == m_waits.rend()) return;
        button->setEnabled(false);
        asked->resting.push_back(button);
    }
    // What the server owes ends with its connection.
    void countAsLost() {
        m_leftBehind.clear();
        for (Wait& wait : m_waits) wait.isRefused = !wait.sent.empty();
    }
    bool isRequested(const CCNode* screen, uint32_t id) const {
        return std::ranges::any_of(m_waits, [=](const Wait& wait) {
            return wait.screen == screen && !wait.sent.empty() && !wait.isLost() &&
                   std::ranges::count(wait.awaited.ids, id);
        });
    }
    bool isUnread(uint32_t id) const {
        return GlobelValue::s2c_msg[id].isNews() && std::ranges::any_of(m_waits, [id](const Wait& wait) {
                   return wait.how != EachTime && std::ranges::count(wait.missing, id) && wait.screen->isTicking();
               });
    }

private:
    Waits() {
        resumeTimers();
        schedule(&Waits::tick);
        Notifications::shared().add(this, "__CMD_ID__", [this](CCObject* message) {
            heard(uint32_t(static_cast<ObserverParamStu*>(message)->value));
        });
    }

    // A reply without a mark is a refusal, or a part of what is still to come.
    void heard(uint32_t id) {
        if (id == S_2_C_LOGIN_RESULT) countAsLost();
        if (GlobelValue::s2c_msg[id].isNews()) return;
        if (const auto left = leftBehind(id); left != m_leftBehind.end()) return void(m_leftBehind.erase(left));
        std::vector<const CCNode*> answered;
        for (Wait& wait : m_waits)
            if (!wait.sent.empty() && !wait.isLost() && std::ranges::count(wait.missing, id) &&
                !std::ranges::count(answered, wait.screen)) {
                wait.isRefused = true;
                answered.push_back(wait.screen);
            }
    }

    std::vector<Wait>::iterator leftBehind(uint32_t id) {
        return std::ranges::find_if(
            m_leftBehind, [id](const Wait& wait) { return !wait.isLost() && std::ranges::count(wait.missing, id); });
    }
    // Each reply that has arrived since the last time ends one request of each screen, and is heard by all who listen.
    // One that a former screen had asked for with another message is not for those who have asked since.
    void note() {
        std::vector<uint32_t> news;
        for (const auto* waits : {&m_waits, &m_leftBehind})
            for (const Wait& wait : *waits)
                for (uint32_t id : wait.awaited.ids)
                    if (GlobelValue::s2c_msg[id].takeNews()) news.push_back(id);
        for (uint32_t id : news) {
            std::vector<const CCNode*> answered;
            const auto left = leftBehind(id);
            bool isForTheLeft = left != m_leftBehind.end();
            for (const bool isLost : {false, true})
                for (Wait& wait : m_waits) {
                    if (wait.isLost() != isLost || !std::ranges::count(wait.missing, id)) continue;
                    if (!wait.sent.empty()) {
                        if (std::ranges::count(answered, wait.screen)) continue;
                        answered.push_back(wait.screen);
                        if (isForTheLeft && left->since <= wait.since && left->sent != wait.sent) {
                            wait.earlyReply = id;
                            wait.ownIsDue = Clock::steady() + wait.since - left->since + 1;
                            continue;
                        }
                        isForTheLeft = false;
                    }
                    std::erase(wait.missing, id);
                }
            if (isForTheLeft) m_leftBehind.erase(left);
        }
    }

    void tick(float) {
        if (m_waits.empty() && m_leftBehind.empty()) return;
        note();
        for (Wait& wait : m_waits) {
            if (wait.earlyReply && Clock::steady() >= wait.ownIsDue) std::erase(wait.missing, wait.earlyReply);
            if (wait.isLost()) wait.wakeButtons();
            if (!wait.screen->isTicking() || !wait.isOver()) continue;
            wait.wakeButtons();
            m_ready.push_back(wait);
            if (!wait.awaited.isOneEnough) wait.clearMarks();
            if (wait.how == EachTime)
                wait.missing = wait.awaited.ids;
            else
                wait.screen = nullptr;
        }
        drop([](const Wait& wait) { return !wait.screen; });
        std::erase_if(m_leftBehind, &Wait::isLost);
        for (size_t i = 0; i < m_ready.size(); ++i)
            if (m_ready[i].screen && m_ready[i].screen->isTicking()) m_ready[i].done();
        m_ready.clear();
    }

    // The indicator goes with the last wait that showed it.
    void drop(auto ended) {
        auto shows = [](const Wait& wait) { return wait.how == WithIndicator; };
        const bool showed = std::ranges::any_of(m_waits, shows);
        std::erase_if(m_waits, ended);
        for (Wait& wait : m_waits)
            if (shows(wait) && wait.isLate()) wait.how = Quietly;
        if (showed && std::ranges::none_of(m_waits, shows)) CCProgress::closeProgress();
    }

    std::vector<Wait> m_waits, m_ready;
    std::vector<Wait> m_leftBehind;  // by screens that have gone: requests whose answers are still to come
};

const bool isWatching = (
    CCCmdManager::isUnread = [](uint32_t id) { return Waits::shared().isUnread(id); }, true);

const AnotherRole NAMELESS{[] { Waits::shared().countAsLost(); }};

}  // namespace

void Replies::request(CCNode* screen, Rorize::Buffer message, Awaited awaited, Callback<> done, Waiting how) {
    if (how == EachTime) {
        await(screen, awaited, std::exchange(done, nullptr), how);
        how = Quietly;
    }
    if (Waits::shared().add({screen, std::move(awaited), nullptr, std::move(done), how, message.data}))
        Protocol::sendWritten(std::move(message));
}
bool Replies::isRequested(const CCNode* screen, uint32_t id) { return Waits::shared().isRequested(screen, id); }
void Replies::await(CCNode* screen, Awaited awaited, Callback<> done, Waiting how) {
    Waits::shared().add({screen, std::move(awaited), nullptr, std::move(done), how});
}
void Replies::await(CCNode* screen, std::function<bool()> isSo, Callback<> done, Waiting how) {
    Waits::shared().add({screen, {}, std::move(isSo), std::move(done), how});
}
void Replies::forget(const CCNode* screen) { Waits::shared().forget(screen); }
void rest(CCMenuItem* button, uint32_t reply) { Waits::shared().rest(button, reply); }
