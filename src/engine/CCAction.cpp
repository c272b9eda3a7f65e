/*
 * Turns elapsed time into changes of a node. `start` stores the node and may read its state; then
 * `step` adds up the time and calls `update` with the finished part, from 0 to 1. Simple actions
 * are built from lambdas by `change`. Combined ones start their children themselves and call the
 * children's `update`, not their `step`. A child may stop the whole action, so `isStopped` is
 * asked before the next child or pass begins.
 */
#include "engine/CCAction.h"

#include <algorithm>
#include <limits>

#include "engine/ActionManager.h"
#include "engine/CCDirector.h"
#include "engine/CCSprite.h"

bool CCAction::step(float elapsed) {
    m_elapsed += elapsed;
    const bool finished = m_elapsed >= m_duration;
    // The last call gets exactly 1, even if the frame overshoots. A duration of 0 is finished at
    // once and so isn't divided by.
    update(finished ? 1 : m_elapsed / m_duration);
    return finished;
}

namespace {

template <class T>
T mix(T from, T to, float part) {
    // `part` may exceed 1, because `elasticOut` overshoots: going from 0 to 100, a part of 1.1
    // gives 110.
    return from + (to - from) * part;
}
// Overshoots must be cut off, since converting a float outside a byte's range is undefined.
uint8_t mixByte(int from, int to, float part) { return uint8_t(std::clamp(mix<float>(from, to, part), 0.f, 255.f)); }

// An action made of two functions: `begin` reads a value from the node at the start, and `set` is called with this
// value in every frame.
template <class Value, class Begin, class Set>
class Change : public CCAction {
public:
    Change(float seconds, Begin begin, Set set) : CCAction(seconds), m_begin(begin), m_set(set) {}
    void start(CCNode* node) override {
        CCAction::start(node);
        // The value is read anew at every start, so a repeated `moveBy` goes on from where the
        // last pass ended.
        m_value = m_begin(node);
    }
    void update(float part) override { m_set(m_node, m_value, part); }

private:
    Begin m_begin;
    Set m_set;
    Value m_value{};
};
template <class Begin, class Set>
CCAction* change(float seconds, Begin begin, Set set) {
    return make<Change<decltype(begin(nullptr)), Begin, Set>>(seconds, begin, set);
}
// A simpler form for actions that don't depend on the node's state at the start.
template <class Set>
CCAction* change(float seconds, Set set) {
    return change(
        seconds, [](CCNode*) { return 0; }, [set](CCNode* node, int, float part) { set(node, part); });
}
CCPoint positionOf(CCNode* node) { return node->getPosition(); }

struct Animate : CCAction {
    Ref<CCAnimation> animation;
    Ref<CCSpriteFrame> earlier;
    size_t shown = 0;
    Animate(CCAnimation* frames, float seconds) : CCAction(seconds), animation(frames) {}
    void start(CCNode* node) override {
        CCAction::start(node);
        shown = SIZE_MAX;
        auto* sprite = dynamic_cast<CCSprite*>(node);
        earlier = sprite && animation->restoresFirst ? sprite->displayFrame() : nullptr;
    }
    void update(float part) override {
        const size_t count = animation->frames.size();
        auto* sprite = dynamic_cast<CCSprite*>(m_node);
        if (!sprite || count == 0) return;
        // With 4 frames, 0.5 gives frame 2. At 1 the product is 4, which is cut to the last index,
        // 3.
        const size_t now = std::min(count - 1, size_t(std::max(part, 0.f) * count));
        if (now != shown) sprite->setDisplayFrame(animation->frames[now]);
        shown = now;
        if (part >= 1 && earlier) sprite->setDisplayFrame(earlier);
    }
};

struct Follow : CCAction {
    Ref<CCNode> target;
    CCRect bounds;
    Follow(CCNode* followed, CCRect within) : target(followed), bounds(within) {}
    void update(float) override {
        const CCSize window = CCDirector::shared().getWinSize();
        // The target's position in the parent of `m_node`, as if `m_node` were at (0, 0).
        const CCPoint at = m_node->toParent() * target->getPosition() - m_node->getPosition();
        // With a view of 800 and bounds from 0 to 2000, a target at 1500 gives -1100, which
        // centres it. One at 1900 gives -1200 instead of -1500, so nothing beyond the bounds
        // appears. Bounds smaller than the view are handled first, because `clamp` needs its lower
        // limit not to exceed the upper one.
        auto place = [](float middle, float wanted, float low, float extent, float view) {
            return extent <= view ? -low : std::clamp(middle - wanted, view - low - extent, -low);
        };
        m_node->setPosition(place(window.width / 2, at.x, bounds.origin.x, bounds.size.width, window.width),
                            place(window.height / 2, at.y, bounds.origin.y, bounds.size.height, window.height));
    }
    bool step(float) override {
        if (!target->isRunning()) return true;
        update(0);
        return false;
    }
};

struct Call : CCAction {
    Callback<CCNode*> function;
    bool done = false;
    explicit Call(Callback<CCNode*> f) : function(std::move(f)) {}
    void start(CCNode* node) override {
        CCAction::start(node);
        done = false;
    }
    void update(float) override {
        // `done` is set before the call and cleared by `start`, so the function runs once per
        // pass.
        if (!std::exchange(done, true)) function(m_node);
    }
};

// `ActionManager::tick` holds references to the node and the outermost action, so members can
// still be read after a stop.
bool isStopped() { return ActionManager::shared().isCurrentStopped(); }

float total(const std::vector<Ref<CCAction>>& actions, bool sum) {
    float seconds = 0;
    for (auto& action : actions) seconds = sum ? seconds + action->duration() : std::max(seconds, action->duration());
    return seconds;
}
// `total` and the combined actions don't test for null. Dropping nulls here lets callers pass on
// the result of `animate`, `repeat` or `forever` unchecked.
std::vector<Ref<CCAction>> present(const std::vector<CCAction*>& actions) {
    std::vector<Ref<CCAction>> kept;
    for (CCAction* action : actions)
        if (action) kept.emplace_back(action);
    return kept;
}

struct Sequence : CCAction {
    std::vector<Ref<CCAction>> steps;
    size_t current = 0;
    float before = 0;  // seconds that the finished steps took
    bool begun = false;
    explicit Sequence(std::vector<Ref<CCAction>> all) : CCAction(total(all, true)), steps(std::move(all)) {}
    void start(CCNode* node) override {
        CCAction::start(node);
        current = 0, before = 0, begun = false;
    }
    // A long frame can end several steps. With steps of 0.2, 0 and 0.5 seconds and `now` at 0.3,
    // the first two get 1 and the third gets 0.1 / 0.5 = 0.2. A step is started when its turn
    // comes, so it reads the state its predecessor left.
    void update(float part) override {
        const float now = part * m_duration;
        while (current < steps.size()) {
            CCAction* step = steps[current];
            if (!std::exchange(begun, true)) step->start(m_node);
            const float inside = now - before;
            const bool last = current + 1 == steps.size();
            // A timed last step stays open until `part` is 1, so rounding in the sums can't end it
            // early.
            if (part < 1 && (inside < step->duration() || (last && step->duration() > 0))) {
                step->update(inside / step->duration());
                return;
            }
            step->update(1);
            if (isStopped()) return;
            before += step->duration();
            ++current;
            begun = false;
        }
    }
};

struct Together : CCAction {
    std::vector<Ref<CCAction>> parts;
    std::vector<bool> finished;
    explicit Together(std::vector<Ref<CCAction>> all) : CCAction(total(all, false)), parts(std::move(all)) {}
    void start(CCNode* node) override {
        CCAction::start(node);
        for (auto& part : parts) part->start(node);
        finished.assign(parts.size(), false);
    }
    void update(float part) override {
        for (size_t i = 0; i < parts.size(); ++i) {
            // A finished child isn't updated again, so it can't overwrite later changes to the
            // node.
            if (finished[i]) continue;
            const float seconds = parts[i]->duration();
            // With children of 0.5 and 2 seconds, a part of 0.5 means that one second has passed:
            // the first gets 1, the second 0.5.
            const float done = seconds > 0 && part < 1 ? std::min(1.f, part * m_duration / seconds) : 1;
            finished[i] = done == 1;
            parts[i]->update(done);
            if (isStopped()) return;
        }
    }
};

struct Repeat : CCAction {
    Ref<CCAction> action;
    int times, over = 0;
    Repeat(CCAction* one, int count) : CCAction(one->duration() * count), action(one), times(count) {}
    void start(CCNode* node) override {
        CCAction::start(node);
        over = 0;
        if (times > 0) action->start(node);
    }
    void update(float part) override {
        const float now = part * times;
        // With 3 passes and a part of 0.5, `now` is 1.5: one pass is ended and the second gets
        // 0.5. At part 1, all remaining passes are ended in this call.
        while (over < times && (part >= 1 || now >= over + 1)) {
            action->update(1);
            if (isStopped()) return;
            if (++over < times) action->start(m_node);
        }
        if (over < times) action->update(now - over);
    }
};

struct Forever : CCAction {
    Ref<CCAction> action;
    explicit Forever(CCAction* one) : CCAction(std::numeric_limits<float>::infinity()), action(one) {}
    void start(CCNode* node) override {
        CCAction::start(node);
        action->start(node);
    }
    void update(float) override {}
    bool step(float elapsed) override {
        m_elapsed += elapsed;
        const float pass = action->duration();
        if (m_elapsed >= pass) {
            action->update(1);
            if (isStopped()) return true;
            // The remainder counts for the next pass: 1.2 seconds with passes of 0.5 leave 0.2,
            // which is 0.4 of a pass. Further whole passes within the same frame are skipped.
            m_elapsed = pass > 0 ? std::fmod(m_elapsed, pass) : 0;
            action->start(m_node);
        }
        if (pass > 0) action->update(m_elapsed / pass);
        return false;
    }
};

struct Ease : CCAction {
    Ref<CCAction> action;
    float (*curve)(float part, float period);
    float period;
    Ease(CCAction* eased, float (*c)(float, float), float p)
        : CCAction(eased->duration()), action(eased), curve(c), period(p) {}
    void start(CCNode* node) override {
        CCAction::start(node);
        action->start(node);
    }
    // The curves miss the ends slightly; `exponentialInOut` would begin near 0.0005. Passing on 0
    // and 1 directly makes the child begin and end exactly.
    void update(float part) override { action->update(part <= 0 ? 0 : part >= 1 ? 1 : curve(part, period)); }
};

}  // namespace

CCAction* Do::moveTo(float seconds, CCPoint to) {
    return change(seconds, positionOf,
                  [to](CCNode* node, CCPoint from, float part) { node->setPosition(mix(from, to, part)); });
}
CCAction* Do::moveBy(float seconds, CCPoint distance) {
    return change(seconds, positionOf,
                  [distance](CCNode* node, CCPoint from, float part) { node->setPosition(from + distance * part); });
}
CCAction* Do::scaleTo(float seconds, float x, float y) {
    return change(
        seconds,
        [](CCNode* node) {
            return CCPoint{node->getScaleX(), node->getScaleY()};
        },
        [x, y](CCNode* node, CCPoint from, float part) { node->setScale(mix(from.x, x, part), mix(from.y, y, part)); });
}
CCAction* Do::rotateTo(float seconds, float degrees) {
    return change(
        seconds, [](CCNode* node) { return std::fmod(node->getRotation(), 360.f); },
        [degrees](CCNode* node, float from, float part) {
            // Takes the shorter way: from 350 to 10 the turn is -340, which becomes 20, and the
            // node ends at 370.
            float turn = degrees - from;
            if (turn > 180) turn -= 360;
            if (turn < -180) turn += 360;
            node->setRotation(from + turn * part);
        });
}
// Starts from fully transparent, whatever the node's opacity was.
CCAction* Do::fadeIn(float seconds) {
    return change(seconds, [](CCNode* node, float part) { node->setOpacity(mixByte(0, 255, part)); });
}
CCAction* Do::fadeOut(float seconds) {
    return change(seconds, [](CCNode* node, float part) { node->setOpacity(mixByte(255, 0, part)); });
}
CCAction* Do::tintTo(float seconds, ccColor3B to) {
    return change(
        seconds, [](CCNode* node) { return node->getColor(); },
        [to](CCNode* node, ccColor3B from, float part) {
            node->setColor({mixByte(from.r, to.r, part), mixByte(from.g, to.g, part), mixByte(from.b, to.b, part)});
        });
}
CCAction* Do::blink(float seconds, int times) {
    return change(seconds, [times](CCNode* node, float part) {
        // Each blink hides the node for its first half and shows it for the second. At the end the
        // fraction would be 0 again, so `part >= 1` is needed to leave the node visible.
        node->setVisible(part >= 1 || std::fmod(part * float(times), 1.f) >= 0.5f);
    });
}
CCAction* Do::bezierTo(float seconds, CCPoint first, CCPoint second, CCPoint end) {
    return change(seconds, positionOf, [=](CCNode* node, CCPoint from, float t) {
        const float u = 1 - t;
        // At 0.5 the four points weigh 1/8, 3/8, 3/8 and 1/8. All are positions, not offsets from
        // the start.
        node->setPosition(from * (u * u * u) + first * (3 * u * u * t) + second * (3 * u * t * t) + end * (t * t * t));
    });
}
// Imitates a turn about the vertical axis: the width is 0 at 90 degrees and mirrored at 180. The
// full width comes from the y scale, because an earlier orbit may have left the x scale at 0.
CCAction* Do::orbit(float seconds, float from, float by) {
    return change(
        seconds, [](CCNode* node) { return std::abs(node->getScaleY()); },
        [from, by](CCNode* node, float full, float part) {
            node->setScaleX(full * std::cos((from + by * part) * float(M_PI / 180)));
        });
}
CCAction* Do::animate(CCAnimation* animation, float seconds) {
    return animation ? make<Animate>(animation, seconds >= 0 ? seconds : animation->seconds()) : nullptr;
}
CCAction* Do::between(float seconds, float from, float to, Callback<float> set) {
    return change(seconds, [=](CCNode*, float part) { set(mix(from, to, part)); });
}
CCAction* Do::follow(CCNode* target, CCRect bounds) { return make<Follow>(target, bounds); }

CCAction* Do::wait(float seconds) {
    return change(seconds, [](CCNode*, float) {});
}
CCAction* Do::show() {
    return call([](CCNode* node) { node->setVisible(true); });
}
CCAction* Do::hide() {
    return call([](CCNode* node) { node->setVisible(false); });
}
CCAction* Do::remove() {
    return call([](CCNode* node) { node->removeFromParent(); });
}
CCAction* Do::call(Callback<CCNode*> function) { return make<Call>(std::move(function)); }

CCAction* Do::sequence(std::vector<CCAction*> steps) { return make<Sequence>(present(steps)); }
CCAction* Do::together(std::vector<CCAction*> parts) { return make<Together>(present(parts)); }
CCAction* Do::repeat(CCAction* action, int times) { return action ? make<Repeat>(action, times) : nullptr; }
CCAction* Do::forever(CCAction* action) { return action ? make<Forever>(action) : nullptr; }

// With a period of 0.3, a part of 0.15 gives about 1.35, so the value swings past its target
// before it settles. The period must not be 0.
CCAction* Do::elasticOut(CCAction* action, float period) {
    return make<Ease>(
        action,
        [](float t, float p) { return std::pow(2.f, -10 * t) * std::sin((t - p / 4) * float(2 * M_PI) / p) + 1; },
        period);
}
// Slow at both ends: 0.25 gives about 0.016 and 0.75 about 0.984.
CCAction* Do::exponentialInOut(CCAction* action) {
    return make<Ease>(
        action,
        [](float t, float) {
            return t < 0.5f ? 0.5f * std::pow(2.f, 10 * (2 * t - 1)) : 1 - 0.5f * std::pow(2.f, -10 * (2 * t - 1));
        },
        0.f);
}
