#include "ui/Replies.h"

#include <algorithm>
#include <cmath>

#include "engine/CCMenu.h"
#include "engine/CCNode.h"
#include "engine/Clock.h"
#include "engine/Notifications.h"
#include "engine/Touches.h"
#include "net/CCCmdManager.h"
#include "net/send.h"
#include "net/Until.h"
#include "state/GlobelValue.h"
#include "state/newDay.h"
#include "ui/CCProgress.h"
#include "ui/disableUntilAnswered.h"

namespace {

// A request of a screen, or a wait for replies or for a condition.
struct Wait {
    Weak<CCNode> screen;
    Awaited awaited;
    std::function<bool()> isSo;  // the condition, if the screen doesn't wait for replies
    Callback<> done;
    Waiting how;
    std::string sent{};  // the bytes of the request; empty for a wait without a request
    // The request that is sent again when a new day begins.
    std::string daily{};
    std::vector<uint32_t> missing = awaited.ids;
    double since = Clock::steady(), overAt = INFINITY;
    bool isRefused = false;
    Callback<> lost{};
    std::vector<Weak<CCMenuItem>> disabled{};

    bool isRequest() const { return !sent.empty(); }
    bool lacks(uint32_t id) const { return std::ranges::count(missing, id); }
    bool isOver() const {
        if (isSo) return isSo();
        return missing.empty() || (awaited.isOneEnough && missing.size() < awaited.ids.size()) ||
               Clock::steady() >= overAt;
    }
    bool isLate() const { return Clock::steady() - since >= Protocol::SecondsUntilLost; }
    bool isLost() const { return isRefused || isLate(); }
    // Both requests wait for the same reply. True if the reply belongs to `younger`, because this request is lost, or
    // because it is at least five seconds older. In the second case, the server has probably ignored it.
    bool givesWayTo(const Wait& younger) const { return !younger.isLost() && (isLost() || younger.since - since >= 5); }
    bool isOwed(uint32_t id) const { return isRequest() && !isLost() && std::ranges::count(awaited.ids, id); }
    bool isLike(const Wait& other) const {
        return screen.get() == other.screen.get() && awaited.ids == other.awaited.ids &&
               isRequest() == other.isRequest() && isSo.target_type() == other.isSo.target_type() &&
               (!isSo || done.isLike(other.done));
    }
    // Without a callback, leave the marks as they are. Other code may read them.
    void clearMarks() const {
        if (done)
            for (uint32_t id : awaited.ids) G::s2c_msg[id] = false;
    }
    void enableButtons() {
        for (const Weak<CCMenuItem>& button : std::exchange(disabled, {}))
            if (button) button->setEnabled(true);
    }
};

class Waits : public CCNode {
public:
    // Never destroyed, because screens may outlive static objects.
    static Waits& shared() {
        static Waits& waits = *new Waits;
        return waits;
    }

    // Returns false if the message must not be sent again. The new callback has then replaced that of the earlier
    // request.
    bool add(Wait wait) {
        note();
        wait.clearMarks();
        for (uint32_t id : wait.awaited.ids) G::s2c_msg[id].takeNews();
        if (wait.how == WithIndicator) m_isIndicating = true, CCProgress::openProgress();
        // Compare only with the latest request for these replies. If the player chooses A, then B, then A again, the
        // last A must also be sent.
        Wait* last = latest([&](const Wait& one) { return one.isLike(wait); });
        if (last && last->sent == wait.sent) {
            // Don't send the message again until the earlier request is answered, refused or half a minute old. If it
            // has a callback, the answer counts only after the callback has run.
            if (last->isRequest() && !last->isLost() && (last->done || !last->isOver())) {
                last->done = std::move(wait.done);
                last->how = wait.how;
                return false;
            }
            // Keep a request that is only late, because the server may still answer it.
            if (!last->isRequest() || last->isRefused) *last = {};
        }
        m_waits.push_back(std::move(wait));
        return true;
    }
    void forget(const CCNode* screen) {
        for (auto& [caller, call] : m_ready)
            if (caller.get() == screen) caller = nullptr;
        for (Wait& wait : m_waits)
            if (wait.screen.get() == screen) wait.screen = nullptr;
        drop();
    }
    void whenLost(const CCNode* screen, uint32_t reply, Callback<> lost) {
        Wait* asked = latest(
            [=](const Wait& wait) { return wait.screen.get() == screen && wait.how != EachTime && wait.lacks(reply); });
        if (asked) asked->lost = std::move(lost);
    }
    void disable(CCMenuItem* button, uint32_t reply) {
        Wait* asked = latest([=](const Wait& wait) { return wait.isOwed(reply); });
        if (!asked) return;
        button->setEnabled(false);
        asked->disabled.push_back(button);
    }
    bool isRequested(const CCNode* screen, uint32_t id) {
        return latest([=](const Wait& wait) { return wait.screen.get() == screen && wait.isOwed(id); });
    }
    bool isUnderWay(auto fits) {
        return latest(
            [&](const Wait& wait) { return wait.isRequest() && !wait.isLost() && !wait.isOver() && fits(wait); });
    }
    // True if a `Wait` without `EachTime` hasn't noticed the last message with this id yet. The next message must then
    // stay in the queue. Otherwise it could replace the data of the last one.
    bool isUnread(uint32_t id) const {
        return G::s2c_msg[id].isNews() && std::ranges::any_of(m_waits, [id](const Wait& wait) {
                   return wait.how != EachTime && wait.lacks(id) && (!wait.screen || wait.screen->isTicking());
               });
    }
    // True if the answer with this id must wait, because a new tap began between the request and the answer, and hasn't
    // ended yet. Otherwise this tap could send the request a second time, and the player would pay twice. Also notes
    // when the answer arrived, so that later taps don't delay it. Otherwise two thumbs that tap in turn would delay it
    // forever.
    bool holdForTap(uint32_t id) {
        m_answeredAt = std::min(m_answeredAt, Clock::steady());
        const bool isEarly = std::ranges::any_of(m_waits, [this, id](const Wait& wait) {
            return wait.isRequest() && !wait.isLost() && wait.lacks(id) &&
                   TouchDispatcher::shared().isTappingSince(wait.since, m_answeredAt);
        });
        if (!isEarly) m_answeredAt = INFINITY;
        return isEarly;
    }
    void endConnection() {
        for (Wait& wait : m_waits) wait.isRefused = wait.isRequest();
    }

private:
    Waits() {
        resumeTimers();
        schedule(&Waits::tick);
        Notifications::shared().add(this, "__CMD_ID__", [this](CCObject* message) {
            heard(uint32_t(static_cast<ObserverParamStu*>(message)->value));
        });
    }

    Wait* latest(auto fits) {
        const auto found = std::find_if(m_waits.rbegin(), m_waits.rend(), fits);
        return found == m_waits.rend() ? nullptr : &*found;
    }
    // Finds the request to which this reply probably belongs.
    Wait* oldest(uint32_t id) {
        Wait* found = nullptr;
        for (Wait& wait : m_waits)
            if (wait.isRequest() && wait.lacks(id) && (!found || found->givesWayTo(wait))) found = &wait;
        return found;
    }

    // A reply that doesn't set its mark in `G::s2c_msg` counts as a refusal. But it may only be the first part of a
    // longer answer, whose last part sets the mark. So `oldest` also finds refused requests. Otherwise the last part
    // could not be assigned to its request.
    void heard(uint32_t id) {
        if (id == S_2_C_LOGIN_RESULT) endConnection();
        if (G::s2c_msg[id].isNews()) return;
        if (Wait* asked = oldest(id)) asked->isRefused = true;
    }
    void note() {
        std::vector<uint32_t> news;
        for (const Wait& wait : m_waits)
            for (uint32_t id : wait.awaited.ids)
                if (G::s2c_msg[id].takeNews()) news.push_back(id);
        for (uint32_t id : news) {
            for (Wait& wait : m_waits)
                if (!wait.isRequest()) std::erase(wait.missing, id);
            if (Wait* asked = oldest(id)) answer(*asked, id);
        }
    }
    // Assigns the reply to `asked`. But it may be the reply to the later request `next`, if the server has ignored
    // `asked`. Then `next` would wait in vain. So if the screen of `asked` has closed, `next` counts as answered once
    // it has waited a second longer than `asked` did.
    void answer(Wait& asked, uint32_t id) {
        std::erase(asked.missing, id);
        Wait* next = asked.screen ? nullptr : oldest(id);
        if (next && !next->isLost()) next->overAt = Clock::steady() + next->since - asked.since + 1;
    }

    // When a new day begins, sends the requests with `EachTime` again, because the daily limits have been reset.
    void askDaily() {
        if (std::exchange(m_day, countedDay()) == countedDay()) return;
        const std::vector<Wait> all = m_waits;
        for (const Wait& wait : all)
            if (wait.screen && !wait.daily.empty())
                Replies::request(wait.screen.get(), Rorize::Buffer(wait.daily), wait.awaited, nullptr, Quietly);
    }

    void tick(float) {
        askDaily();
        note();
        for (Wait& wait : m_waits) {
            if (wait.isLost()) wait.enableButtons();
            if (!wait.screen || !wait.screen->isTicking()) continue;
            const bool isOver = wait.isOver();
            if (!isOver && !(wait.lost && wait.isLate() && !wait.isRefused)) continue;
            wait.enableButtons();
            m_ready.emplace_back(wait.screen, isOver ? wait.done : wait.lost);
            if (!wait.awaited.isOneEnough) wait.clearMarks();
            if (wait.how == EachTime)
                wait.missing = wait.awaited.ids;
            else
                wait = {};
        }
        drop();
        for (size_t i = 0; i < m_ready.size(); ++i)
            if (const auto [screen, call] = m_ready[i]; screen && screen->isTicking()) call();
        m_ready.clear();
    }

    // Removes the waits that have ended. Closes the wait indicator if no wait needs it any more.
    void drop() {
        std::erase_if(m_waits, [](const Wait& wait) {
            return !wait.screen && (!wait.isRequest() || wait.isOver() || wait.isLost());
        });
        const bool isShown = std::exchange(m_isIndicating, false);
        for (Wait& wait : m_waits) {
            if (wait.how == WithIndicator && (!wait.screen || wait.isLost())) wait.how = Quietly;
            m_isIndicating |= wait.how == WithIndicator;
        }
        if (isShown && !m_isIndicating) CCProgress::closeProgress();
    }

    std::vector<Wait> m_waits;  // in the order in which they began
    std::vector<std::pair<Weak<CCNode>, Callback<>>> m_ready;
    double m_answeredAt = INFINITY;  // when the answer arrived that waits for the end of a tap
    bool m_isIndicating = false;
    int m_day = countedDay();
};

const bool isWatching = (
    CCCmdManager::mustWait = [](uint32_t id) { return Waits::shared().isUnread(id) || Waits::shared().holdForTap(id); },
    true);

const Until NAMELESS(AnotherRole, [] { Waits::shared().endConnection(); });

}  // namespace

void Replies::request(CCNode* screen, Rorize::Buffer message, Awaited awaited, Callback<> done, Waiting how) {
    if (how == EachTime) {
        Waits::shared().add({screen, awaited, nullptr, std::exchange(done, nullptr), how, "", message.data});
        how = Quietly;
    }
    if (Waits::shared().add({screen, std::move(awaited), nullptr, std::move(done), how, message.data}))
        Protocol::sendWritten(std::move(message));
}
void Replies::whenLost(const CCNode* screen, uint32_t reply, Callback<> lost) {
    Waits::shared().whenLost(screen, reply, std::move(lost));
}
bool Replies::isRequested(const CCNode* screen, uint32_t id) { return Waits::shared().isRequested(screen, id); }
bool Replies::isUnderWay(uint32_t reply) {
    return Waits::shared().isUnderWay([=](const Wait& wait) { return wait.lacks(reply); });
}
bool Replies::isUnderWay(const Rorize::Buffer& message) {
    return Waits::shared().isUnderWay([&](const Wait& wait) { return wait.sent == message.data; });
}
void Replies::await(CCNode* screen, Awaited awaited, Callback<> done, Waiting how) {
    Waits::shared().add({screen, std::move(awaited), nullptr, std::move(done), how});
}
void Replies::await(CCNode* screen, std::function<bool()> isSo, Callback<> done, Waiting how) {
    Waits::shared().add({screen, {}, std::move(isSo), std::move(done), how});
}
void Replies::forget(const CCNode* screen) { Waits::shared().forget(screen); }
void disableUntilAnswered(CCMenuItem* button, uint32_t reply) { Waits::shared().disable(button, reply); }
