#include "ui/Replies.h"

#include <algorithm>

#include "app/GlobelValue.h"
#include "engine/CCNode.h"
#include "engine/Clock.h"
#include "ui/CCProgress.h"

namespace {

struct Wait {
    const CCNode* screen;  // null once it has gone
    std::vector<uint32_t> ids;
    std::function<bool()> isSo;  // in place of ids
    Callback<> done;
    Waiting how;
    std::vector<uint32_t> missing = ids;
    double since = Clock::steady();

    bool isOver() const { return isSo ? isSo() : missing.empty(); }
    bool asksLike(const Wait& other) const {
        return screen == other.screen && ids == other.ids && isSo.target_type() == other.isSo.target_type();
    }
};

bool isMarked(uint32_t id) {
    const auto mark = GlobelValue::s2c_msg.find(id);
    return mark != GlobelValue::s2c_msg.end() && mark->second;
}

class Waits : public CCNode {
public:
    // Screens that go at the very end still ask for it.
    static Waits& shared() {
        static Waits& waits = *new Waits;
        return waits;
    }

    void add(Wait wait) {
        note();
        for (uint32_t id : wait.ids) GlobelValue::s2c_msg[id] = false;
        std::erase_if(m_waits, [&](const Wait& w) { return w.asksLike(wait); });
        if (wait.how == WithIndicator) CCProgress::openProgress();
        m_waits.push_back(std::move(wait));
    }
    void forget(const CCNode* screen) {
        for (Wait& wait : m_ready)
            if (wait.screen == screen) wait.screen = nullptr;
        drop([&](const Wait& wait) { return wait.screen == screen; });
    }

private:
    Waits() {
        resumeTimers();
        schedule(&Waits::tick);
    }

    // Two screens may wait for the same reply, so each remembers what it has seen before a mark is cleared.
    void note() {
        for (Wait& wait : m_waits) std::erase_if(wait.missing, isMarked);
    }

    void tick(float) {
        if (m_waits.empty()) return;
        note();
        for (Wait& wait : m_waits) {
            if (!wait.screen->isTicking() || !wait.isOver()) continue;
            m_ready.push_back(wait);
            for (uint32_t id : wait.ids) GlobelValue::s2c_msg[id] = false;
            if (wait.how == EachTime)
                wait.missing = wait.ids;
            else
                wait.screen = nullptr;
        }
        const double now = Clock::steady();
        const auto isGivenUp = [&](const Wait& w) {
            return w.how == WithIndicator && !w.isOver() && now - w.since >= 30;
        };
        drop([&](const Wait& w) { return !w.screen || isGivenUp(w); });
        for (size_t i = 0; i < m_ready.size(); ++i)
            if (m_ready[i].screen && m_ready[i].screen->isTicking()) m_ready[i].done();
        m_ready.clear();
    }

    // The indicator goes with the last wait that showed it.
    void drop(auto ended) {
        auto shows = [](const Wait& wait) { return wait.how == WithIndicator; };
        const bool showed = std::ranges::any_of(m_waits, shows);
        std::erase_if(m_waits, ended);
        if (showed && std::ranges::none_of(m_waits, shows)) CCProgress::closeProgress();
    }

    std::vector<Wait> m_waits, m_ready;
};

}  // namespace

void Replies::await(CCNode* screen, std::vector<uint32_t> ids, Callback<> done, Waiting how) {
    Waits::shared().add({screen, std::move(ids), nullptr, std::move(done), how});
}
void Replies::await(CCNode* screen, std::function<bool()> isSo, Callback<> done, Waiting how) {
    Waits::shared().add({screen, {}, std::move(isSo), std::move(done), how});
}
void Replies::forget(const CCNode* screen) { Waits::shared().forget(screen); }
