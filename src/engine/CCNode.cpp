/*
 * Keeps a tree of nodes in drawing order and passes entering, leaving, cleanup and drawing down
 * from parent to child. A parent owns one reference to each child, while the child's pointer back
 * to its parent owns nothing. Two flags, `m_running` and `m_settled`, record how far a node has
 * entered, and `addChild` uses them to bring a late child to the same stage. Timers and actions
 * live in the shared `Scheduler` and `ActionManager`, which are asked only once a node has used
 * them.
 */
#include "engine/CCNode.h"

#include <algorithm>

#include "engine/ActionManager.h"
#include "engine/Renderer.h"
#include "engine/Scheduler.h"

CCNode* CCNode::node() { return make<CCNode>(); }

CCNode::~CCNode() {
    if (m_hasTimers) Scheduler::shared().removeAll(this);
    if (m_hasActions) ActionManager::shared().removeAll(this);
    // A child that is referenced elsewhere survives the release, so its parent pointer must be
    // cleared first.
    for (CCNode* child : m_children) {
        child->m_parent = nullptr;
        child->release();
    }
}

void CCNode::setAnchorPoint(CCPoint anchor) {
    // Cached product of anchor and size, which `setContentSize` must also renew: anchor 0.5 and
    // width 80 give 40.
    m_anchor = anchor;
    m_anchorInPoints = {anchor.x * m_size.width, anchor.y * m_size.height};
}

void CCNode::setContentSize(CCSize size) {
    m_size = size;
    m_anchorInPoints = {m_anchor.x * size.width, m_anchor.y * size.height};
}

bool CCNode::isShown() const {
    for (const CCNode* node = this; node; node = node->m_parent)
        if (!node->m_visible) return false;
    return true;
}

// Inserts the child so that `m_children` stays in drawing order.
void CCNode::place(CCNode* child) {
    // Finds the first child with a greater z, so a new 0 among 0, 0, 1 goes to index 2. This works
    // only while the list is sorted.
    const auto above = std::upper_bound(m_children.begin(), m_children.end(), child->m_zOrder,
                                        [](int z, const CCNode* other) { return z < other->m_zOrder; });
    m_children.insert(above, child);
}

void CCNode::addChild(CCNode* child, int z, int tag) {
    // A child that already has a parent is ignored, not moved.
    if (!child || child->m_parent || child == this) return;
    child->retain();
    child->m_zOrder = z;
    child->m_tag = tag;
    child->m_parent = this;
    place(child);
    if (m_running) {
        child->onEnter();
        // `onEnter` may have removed the child again. If this node hasn't settled yet, its own
        // `finishEntering` reaches the child later.
        if (m_settled && child->m_parent == this) child->finishEntering();
    }
}

void CCNode::reorderChild(CCNode* child, int z) {
    if (!child || child->m_parent != this) return;
    // Taken out before its z changes, because `place` searches a sorted list.
    std::erase(m_children, child);
    child->m_zOrder = z;
    place(child);
}

// Doesn't delete the child immediately, because one of its own methods may have called this function.
void CCNode::removeChild(CCNode* child, bool cleanup) {
    if (!child || child->m_parent != this) return;
    if (child->m_running) child->onExit();
    if (cleanup) child->cleanup();
    std::erase(m_children, child);
    child->m_parent = nullptr;
    // Gives up the reference that `addChild` took, but only when the pool is drained.
    child->autorelease();
}

void CCNode::removeAllChildren(bool cleanup) {
    while (!m_children.empty()) removeChild(m_children.back(), cleanup);
}

void CCNode::removeFromParent(bool cleanup) {
    if (m_parent) m_parent->removeChild(this, cleanup);
}

CCNode* CCNode::getChildByTag(int tag) const {
    for (CCNode* child : m_children)
        if (child->m_tag == tag) return child;
    return nullptr;
}

Transform CCNode::toParent() const {
    if (m_rotation == 0) return Transform().placed(corner(), m_scaleX, m_scaleY);
    // Negative because `m_rotation` is clockwise, whereas sine and cosine count counterclockwise.
    const float angle = -m_rotation * float(M_PI / 180), sine = std::sin(angle), cosine = std::cos(angle);
    const CCPoint pivot = m_anchorInPoints, at = m_placedByCorner ? m_position + pivot : m_position;
    Transform t{m_scaleX * cosine, m_scaleX * sine, -m_scaleY * sine, m_scaleY * cosine, at.x, at.y};
    // Shifts the result so that the pivot lands on `at`. With a turn of 90, scale 1, pivot (10, 0)
    // and `at` (100, 50), the node's corner goes to (100, 60) and the pivot to (100, 50).
    t.tx -= t.a * pivot.x + t.c * pivot.y;
    t.ty -= t.b * pivot.x + t.d * pivot.y;
    return t;
}

Transform CCNode::toScreen() const {
    Transform t = toParent();
    for (const CCNode* above = m_parent; above; above = above->m_parent) t = above->toParent() * t;
    return t;
}

// Goes through a copy of the list, because `call` may add or remove children.
template <class Call>
static void forEachChild(const std::vector<CCNode*>& children, Call call) {
    // The references keep children alive that are removed during the loop.
    const std::vector<Ref<CCNode>> now(children.begin(), children.end());
    for (const Ref<CCNode>& child : now) call(child.get());
}

void CCNode::onEnter() {
    m_running = true;
    forEachChild(m_children, [this](CCNode* child) {
        // Skips children that an earlier sibling's `onEnter` removed, or that `addChild` has
        // already entered because `m_running` is set.
        if (child->m_parent == this && !child->m_running) child->onEnter();
    });
}

void CCNode::onEnterTransitionDidFinish() {
    forEachChild(m_children, [this](CCNode* child) {
        if (child->m_parent == this) child->finishEntering();
    });
}
void CCNode::finishEntering() {
    // The flag is set before the call, so children added during it are finished by `addChild`.
    if (!std::exchange(m_settled, true)) onEnterTransitionDidFinish();
}

void CCNode::onExit() {
    // Cleared first, so that a child added while leaving isn't entered.
    m_running = m_settled = false;
    forEachChild(m_children, [this](CCNode* child) {
        if (child->m_parent == this && child->m_running) child->onExit();
    });
}

void CCNode::cleanup() {
    stopAllActions();
    unscheduleAll();
    forEachChild(m_children, [](CCNode* child) { child->cleanup(); });
}

void CCNode::visit() {
    if (!m_visible) return;
    Renderer& renderer = Renderer::shared();
    const Transform outer = renderer.transform;
    renderer.transform = m_rotation == 0 ? outer.placed(corner(), m_scaleX, m_scaleY) : outer * toParent();
    if (m_children.empty()) {
        draw();
    } else {
        size_t next = 0;
        // Children with a negative z lie behind the node's own picture: with z -1, 0 and 2, one is
        // drawn before `draw` and two after it.
        for (; next < m_children.size() && m_children[next]->m_zOrder < 0; ++next) m_children[next]->visit();
        draw();
        for (; next < m_children.size(); ++next) m_children[next]->visit();
    }
    // The renderer's transform is shared, so siblings drawn next need the parent's value back.
    renderer.transform = outer;
}

void CCNode::scheduleTimer(Timer method, float interval, bool once) {
    m_hasTimers = true;
    Scheduler::shared().add(this, method, interval, once);
}
void CCNode::unscheduleTimer(Timer method) {
    // Leaves `m_hasTimers` set, since other timers may remain. The flag means that there may be
    // timers, not that there are.
    if (m_hasTimers) Scheduler::shared().remove(this, method);
}
bool CCNode::hasTimer(Timer method) const { return m_hasTimers && Scheduler::shared().has(this, method); }
void CCNode::unscheduleAll() {
    if (m_hasTimers) Scheduler::shared().removeAll(this);
    m_hasTimers = false;
}

CCAction* CCNode::runAction(CCAction* action) {
    if (!action) return nullptr;
    m_hasActions = true;
    ActionManager::shared().add(this, action);
    return action;
}
void CCNode::stopAllActions() {
    if (m_hasActions) ActionManager::shared().removeAll(this);
    m_hasActions = false;
}
void CCNode::stopActionByTag(int tag) { ActionManager::shared().remove(this, getActionByTag(tag)); }
CCAction* CCNode::getActionByTag(int tag) const {
    return m_hasActions ? ActionManager::shared().find(this, tag) : nullptr;
}
int CCNode::runningActions() const { return m_hasActions ? ActionManager::shared().count(this) : 0; }
