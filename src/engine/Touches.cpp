/*
 * Turns positions of fingers and mouse into touches, and passes them to the registered handlers.
 * `began` offers a new touch along the list, which is sorted by priority, and notes it in each
 * entry that takes it; `tell` later reaches only the entries that hold the touch. Handlers may
 * change the list while they are called, so both walk a copy, and removed entries stay as empty
 * shells until `m_telling` is back at 0. The static times and the last touch serve to judge
 * whether a tap comes too soon.
 */
#include "engine/Touches.h"

#include <algorithm>
#include <cmath>

#include "engine/CCDirector.h"
#include "engine/Clock.h"
#include "engine/Font.h"
#include "engine/lastTouch.h"

static LastTouch s_lastTouch;
static const CCTouch* s_told = nullptr;
static double s_pressedAt = -1, s_changedAt = -1;
void notePress() { s_pressedAt = Clock::steady(); }
void noteChange() { s_changedAt = Clock::steady(); }
bool isTooSoon(const CCTouch* touch) {
    // A player who taps at least four times a second in one place needs longer to notice a change. His finger is up for
    // 0.15 s or less between two taps.
    const bool isHurried = s_lastTouch.isAt(touch) && touch->beganAt() - s_lastTouch.when < 0.16;
    // Compares when the touch began, not the present time. After a press at 10.0 s, touches that
    // begin before 10.3 s are too soon, or before 11.0 s if the player is hurried. After a change
    // at 10.0 s the limits are 10.25 s and 11.0 s.
    return touch->beganAt() - s_pressedAt < (isHurried ? 1 : DoubleTapSeconds) ||
           touch->beganAt() - s_changedAt < (isHurried ? 1 : 0.25);
}
const LastTouch& lastTouch() { return s_lastTouch; }
bool isSecondTap() { return s_told && s_told->isSecondTap(); }
double touchedAt() { return s_told ? s_told->beganAt() : Clock::steady(); }
bool LastTouch::isAt(const CCTouch* next) const {
    // Dividing by the pixels per point makes the limit independent of the screen. At 2 pixels per
    // point, a distance of 50 pixels is 25 points and still counts as the same place.
    const CCPoint away = next->getLocation() - at, pixels = Font::pixelsPerPoint();
    return std::hypot(away.x / pixels.x, away.y / pixels.y) < 30;
}

// `isAt(this)` reads the touch while it is still being built, so `m_isSecondTap` must stay
// declared after `m_location` and `m_beganAt`.
CCTouch::CCTouch(int id, CCPoint inView)
    : m_id(id),
      m_start(inView),
      m_beganAt(Clock::steady()),
      m_location(inView),
      m_previous(inView),
      m_isSecondTap(s_lastTouch.isAt(this) && m_beganAt - s_lastTouch.when < DoubleTapSeconds) {}
void CCTouch::moveTo(CCPoint inView) {
    m_previous = std::exchange(m_location, inView);
    // Measured from the start and not from the previous position, so that a slow drag adds up.
    // Moving back doesn't clear `m_isDrag`. Each axis counts alone: 9 points across and 9 up are
    // no drag.
    const CCPoint way = inView - m_start, pixels = Font::pixelsPerPoint();
    if (std::abs(way.x) > 10 * pixels.x || std::abs(way.y) > 10 * pixels.y) m_isDrag = true;
}
CCPoint CCTouch::getLocation() const { return CCDirector::shared().convertToGL(m_location); }
CCPoint CCTouch::getPreviousLocation() const { return CCDirector::shared().convertToGL(m_previous); }
CCPoint CCTouch::getStartLocation() const { return CCDirector::shared().convertToGL(m_start); }

// A handler may be destroyed while the dispatcher is calling handlers. Its entries are then only
// set to null, and the loops skip them.
CCTouchHandler::~CCTouchHandler() { TouchDispatcher::shared().remove(this); }

TouchDispatcher& TouchDispatcher::shared() {
    // Never deleted, because nodes may outlive static objects.
    static TouchDispatcher* dispatcher = new TouchDispatcher;
    return *dispatcher;
}

// True if both handlers belong to the same scene, and the layer of `one` lies above that of `other`.
static bool covers(const CCTouchHandler* one, const CCTouchHandler* other) {
    // Climbs to the ancestor directly below the root. A handler that isn't a node gives null, and
    // the root gives itself, which has no parent; in both cases `covers` returns false.
    const auto layerOf = [](const CCTouchHandler* handler) {
        const auto* node = dynamic_cast<const CCNode*>(handler);
        while (node && node->getParent() && node->getParent()->getParent()) node = node->getParent();
        return node;
    };
    const CCNode *above = layerOf(one), *below = layerOf(other);
    if (!above || !below || above == below || !above->getParent() || above->getParent() != below->getParent())
        return false;
    const auto& layers = above->getParent()->getChildren();
    // Among siblings, the later child is the higher one.
    return std::ranges::find(layers, above) > std::ranges::find(layers, below);
}

// Inserts the handler by its priority. Among equal priorities, handlers on a higher layer stay before it. Otherwise a
// menu that is rebuilt under an open dialog would take the dialog's touches.
void TouchDispatcher::add(Handler handler) {
    // Adding a handler again in the same mode changes nothing, not even its priority. It may still
    // be in the list twice, once targeted and once standard.
    for (Handler* other : m_handlers)
        if (other->handler == handler.handler && other->targeted == handler.targeted) return;
    // Starts before all entries of equal priority, so that the newest is asked first, then moves
    // behind the last of them that covers it. If B and C have equal priority and B covers the new
    // D, the order becomes B, D, C.
    auto place = std::find_if(m_handlers.begin(), m_handlers.end(),
                              [&](const Handler* other) { return other->priority >= handler.priority; });
    for (auto other = place; other != m_handlers.end() && (*other)->priority == handler.priority; ++other)
        if ((*other)->handler && covers((*other)->handler, handler.handler)) place = other + 1;
    // Entries live on the heap, so the copied lists in `began` and `tell` still point to them when
    // this vector grows.
    m_handlers.insert(place, new Handler(std::move(handler)));
}
void TouchDispatcher::addTargeted(CCTouchHandler* handler, int priority, bool swallows) {
    add({handler, priority, true, swallows, false, {}});
}
void TouchDispatcher::addCovering(CCTouchHandler* handler, int priority) {
    add({handler, priority, true, true, true, {}});
}
void TouchDispatcher::addStandard(CCTouchHandler* handler, int priority) {
    add({handler, priority, false, false, false, {}});
}

void TouchDispatcher::remove(CCTouchHandler* handler) {
    for (Handler* entry : m_handlers)
        if (entry->handler == handler) entry->handler = nullptr;
    sweep();
}

void TouchDispatcher::sweep() {
    // The running loops hold pointers to the entries, so deleting must wait for the outermost one.
    // That is why `m_telling` is a counter and not a flag: a handler may set off another call.
    if (m_telling) return;
    std::erase_if(m_handlers, [](Handler* entry) {
        if (entry->handler) return false;
        delete entry;
        return true;
    });
}

CCTouch* TouchDispatcher::find(int id) const {
    for (const Ref<CCTouch>& touch : m_touches)
        if (touch->id() == id) return touch;
    return nullptr;
}

// True if the handler can follow a new touch. A handler that was added by `addCovering` follows one finger at a time.
// If this finger only rests, the handler gets `ccTouchCancelled` for it, and can then follow the new one. If the finger
// drags, returns false, and the new touch goes no further.
bool TouchDispatcher::makeRoomForTouch(Handler& handler) {
    if (!handler.covers || handler.touches.empty()) return true;
    CCTouch* former = handler.touches.front();
    if (former->isDrag()) return false;
    // Forgets the touch before the call, so that `tell` won't report its later moves and its end
    // to this handler.
    handler.touches.clear();
    handler.handler->ccTouchCancelled(former);
    return true;
}

void TouchDispatcher::began(int id, CCPoint inView) {
    // A touch that is refused here isn't stored, so the later moves and the end of the same id
    // find nothing and are ignored.
    if (!m_enabled || find(id) || m_touches.size() >= 10) return;
    const Ref<CCTouch> touch = make<CCTouch>(id, inView);
    m_touches.push_back(touch);
    s_told = touch;
    ++m_telling;
    const std::vector<Handler*> handlers = m_handlers;
    bool swallowed = false;
    for (Handler* entry : handlers) {
        if (!entry->handler || !entry->targeted) continue;
        // A covering handler whose finger drags ends the round: neither later targeted handlers
        // nor standard ones get the touch.
        if ((swallowed = !makeRoomForTouch(*entry))) break;
        // Asks for the handler again, because `ccTouchCancelled` in `makeRoomForTouch` may have
        // removed it.
        if (!entry->handler || !entry->handler->ccTouchBegan(touch)) continue;
        entry->touches.push_back(touch);
        if ((swallowed = entry->swallows)) break;
    }
    for (Handler* entry : handlers) {
        if (!entry->handler || entry->targeted || swallowed) continue;
        entry->touches.push_back(touch);
        entry->handler->ccTouchesBegan({touch});
    }
    s_told = nullptr;
    --m_telling;
    sweep();
}

void TouchDispatcher::tell(CCTouch* touch, Single single, All all, bool over) {
    s_told = touch;
    ++m_telling;
    const std::vector<Handler*> handlers = m_handlers;
    for (bool targeted : {true, false})
        for (Handler* entry : handlers) {
            if (entry->targeted != targeted || !std::ranges::count(entry->touches, touch)) continue;
            // The entry lets go of the touch before its handler is called, and does so even if the
            // handler is already gone.
            if (over) std::erase(entry->touches, touch);
            if (entry->handler && targeted) (entry->handler->*single)(touch);
            if (entry->handler && !targeted) (entry->handler->*all)({touch});
        }
    s_told = nullptr;
    --m_telling;
    if (over) std::erase_if(m_touches, [&](const Ref<CCTouch>& one) { return one == touch; });
    sweep();
}

void TouchDispatcher::moved(int id, CCPoint inView) {
    // This reference keeps the touch alive during the calls, even if a handler cancels it and so
    // takes it out of `m_touches`.
    const Ref<CCTouch> touch = find(id);
    if (!touch) return;
    touch->moveTo(inView);
    tell(touch, &CCTouchHandler::ccTouchMoved, &CCTouchHandler::ccTouchesMoved, false);
}
void TouchDispatcher::ended(int id, CCPoint inView) {
    const Ref<CCTouch> touch = find(id);
    if (!touch) return;
    touch->moveTo(inView);
    // Set before the handlers are told, but after `moveTo`, so that it holds the final place.
    // Cancelled touches don't come here, and so can't be the first of two taps.
    s_lastTouch = {touch->getLocation(), Clock::steady()};
    tell(touch, &CCTouchHandler::ccTouchEnded, &CCTouchHandler::ccTouchesEnded, true);
}
void TouchDispatcher::cancelled(int id) {
    const Ref<CCTouch> touch = find(id);
    if (touch) tell(touch, &CCTouchHandler::ccTouchCancelled, &CCTouchHandler::ccTouchesCancelled, true);
}

void TouchDispatcher::cancelAll() {
    while (!m_touches.empty()) cancelled(m_touches.back()->id());
    // Returns to the starting values, so that earlier touches, presses and changes no longer
    // count.
    s_lastTouch = {};
    s_pressedAt = s_changedAt = -1;
}

bool TouchDispatcher::isTappingSince(double after, double until) const {
    // The later of both limits counts. At 20.0 s, `after` = 19.5 gives 19.5, but `after` = 15
    // gives 19.0.
    const double earliest = std::max(after, Clock::steady() - 1);
    return std::ranges::any_of(m_touches, [=](const Ref<CCTouch>& touch) {
        return !touch->isDrag() && touch->beganAt() > earliest && touch->beganAt() <= until;
    });
}

void TouchDispatcher::setEnabled(bool enabled) {
    // Handlers that follow a touch get their cancel call, and aren't left waiting for an end.
    if (!enabled) cancelAll();
    m_enabled = enabled;
}
