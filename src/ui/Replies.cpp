#include "ui/Replies.h"

#include <algorithm>

#include "app/GlobelValue.h"
#include "engine/CCNode.h"
#include "engine/Clock.h"
#include "ui/CCProgress.h"

namespace {

struct Wait {
    const CCNode* screen;  // null once it has gone
    std::vector<uint32_t> ids, missing;
    Callback<> done;
    Waiting how;
    double since;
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
        std::erase_if(m_waits, [&](const Wait& w) { return w.screen == wait.screen && w.ids == wait.ids; });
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
            if (!wait.missing.empty() || !wait.screen->isTicking()) continue;
            m_ready.push_back(wait);
            for (uint32_t id : wait.ids) GlobelValue::s2c_msg[id] = false;
            if (wait.how == EachTime)
                wait.missing = wait.ids;
            else
                wait.screen = nullptr;
        }
        const double now = Clock::steady();
        const auto isOver = [&](const Wait& w) {
            return w.how == WithIndicator && !w.missing.empty() && now - w.since >= 30;
        };
        drop([&](const Wait& w) { return !w.screen || isOver(w); });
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
    auto missing = ids;
    Waits::shared().add({screen, std::move(ids), std::move(missing), std::move(done), how, Clock::steady()});
}
void Replies::forget(const CCNode* screen) { Waits::shared().forget(screen); }
