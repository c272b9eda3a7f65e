// A node of the scene graph, with children, timers and actions.
#pragma once
#include <string>
#include <vector>

#include "engine/CCObject.h"
#include "engine/geometry.h"

class CCAction;

class CCNode : public CCObject {
public:
    using Timer = void (CCObject::*)(float elapsed);

    CCNode() = default;
    ~CCNode() override;
    static CCNode* node();

    // Places the node's anchor, unless `setPlacedByCorner` says otherwise. Positions are in points of the parent, from
    // its lower left corner.
    virtual void setPosition(CCPoint position) { m_position = position; }
    void setPosition(float x, float y) { setPosition(CCPoint{x, y}); }
    CCPoint getPosition() const { return m_position; }
    virtual void setScale(float x, float y) { m_scaleX = x, m_scaleY = y; }
    void setScale(float both) { setScale(both, both); }
    void setScaleX(float x) { setScale(x, m_scaleY); }
    void setScaleY(float y) { setScale(m_scaleX, y); }
    float getScale() const { return m_scaleX; }
    float getScaleX() const { return m_scaleX; }
    float getScaleY() const { return m_scaleY; }
    virtual void setRotation(float degreesClockwise) { m_rotation = degreesClockwise; }
    float getRotation() const { return m_rotation; }
    virtual void setAnchorPoint(CCPoint anchor);
    CCPoint getAnchorPoint() const { return m_anchor; }
    virtual void setContentSize(CCSize size);
    virtual CCSize getContentSize() const { return m_size; }
    // If true, the position is that of the lower left corner (before scaling and turning), not that of the anchor.
    void setPlacedByCorner(bool byCorner) { m_placedByCorner = byCorner; }

    virtual void setVisible(bool visible) { m_visible = visible; }
    bool isVisible() const { return m_visible; }
    bool isShown() const;  // true if this node and all its ancestors are visible

    // Opacity and colour don't apply to the node's children, unless a subclass passes them on.
    virtual void setOpacity(uint8_t opacity) { m_tint.a = opacity; }
    uint8_t getOpacity() const { return m_tint.a; }
    virtual void setColor(ccColor3B color) { m_tint = {color.r, color.g, color.b, m_tint.a}; }
    ccColor3B getColor() const { return {m_tint.r, m_tint.g, m_tint.b}; }

    void setTag(int tag) { m_tag = tag; }
    int getTag() const { return m_tag; }
    int getZOrder() const { return m_zOrder; }

    // Children with a higher z are drawn above the others. With equal z, the child that was added or reordered last is
    // on top. Without a new z or tag, the child keeps its old one.
    virtual void addChild(CCNode* child, int z, int tag);
    void addChild(CCNode* child, int z) { addChild(child, z, child ? child->m_tag : -1); }
    void addChild(CCNode* child) { addChild(child, child ? child->m_zOrder : 0); }
    void reorderChild(CCNode* child, int z);
    virtual void removeChild(CCNode* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true) { removeChild(getChildByTag(tag), cleanup); }
    virtual void removeAllChildren(bool cleanup = true);
    void removeFromParent(bool cleanup = true);
    virtual CCNode* getChildByTag(int tag) const;
    const std::vector<CCNode*>& getChildren() const { return m_children; }
    CCNode* getParent() const { return m_parent; }

    Transform toParent() const;
    Transform toScreen() const;  // to pixels of the window, from its lower left corner
    CCRect boundingBox() const { return toParent().around({CCPointZero, m_size}); }
    CCPoint convertToNodeSpace(CCPoint screen) const { return toScreen().inverse() * screen; }
    CCPoint convertToScreen(CCPoint inNode) const { return toScreen() * inNode; }
    CCPoint anchorInPoints() const { return m_anchorInPoints; }

    // True while the node is part of the running scene or of the director's overlay.
    bool isRunning() const { return m_running; }
    virtual void onEnter();
    virtual void onEnterTransitionDidFinish();  // called after `onEnter`, and after the scene's fade if there is one
    // Calls `onEnterTransitionDidFinish`, but only once after each `onEnter`.
    void finishEntering();
    virtual void onExit();
    // Stops all timers and actions of the node and of everything below it.
    virtual void cleanup();

    // Draws the node and its children, unless the node is invisible.
    virtual void visit();
    virtual void draw() {}

    // Calls the method every `interval` seconds, or in every frame if that is 0. If the method already has a timer,
    // this call changes the timer's interval, but doesn't start it anew.
    template <class T>
    void schedule(void (T::*method)(float), float interval = 0) {
        scheduleTimer(static_cast<Timer>(method), interval);
    }
    // Calls the method once, in the next frame or after `delay` seconds.
    template <class T>
    void scheduleOnce(void (T::*method)(float), float delay = 0) {
        scheduleTimer(static_cast<Timer>(method), delay, true);
    }
    template <class T>
    void unschedule(void (T::*method)(float)) {
        unscheduleTimer(static_cast<Timer>(method));
    }
    template <class T>
    bool isScheduled(void (T::*method)(float)) const {
        return hasTimer(static_cast<Timer>(method));
    }
    void unscheduleAll();
    void scheduleUpdate() { schedule(&CCNode::update); }
    virtual void update(float) {}
    // Timers and actions normally run only while `isRunning` is true. After this call they run even if the node is in
    // no scene.
    void resumeTimers() { m_runsOffStage = true; }
    bool isTicking() const { return m_running || m_runsOffStage; }

    CCAction* runAction(CCAction* action);
    void stopAllActions();
    void stopActionByTag(int tag);
    CCAction* getActionByTag(int tag) const;
    int runningActions() const;

    // Describe the node for `Screen`, which lists and finds nodes (Screen.h).
    virtual std::string pictureName() const { return {}; }
    virtual std::string shownText() const { return {}; }
    virtual bool isEnabled() const { return true; }

protected:
    // Drawing reads these members in every frame, so they come first.
    ccColor4B m_tint{255, 255, 255, 255};
    CCPoint m_position;
    float m_scaleX = 1, m_scaleY = 1, m_rotation = 0;
    bool m_visible = true, m_placedByCorner = false;

    CCPoint corner() const {
        const CCPoint at{m_position.x - m_scaleX * m_anchorInPoints.x, m_position.y - m_scaleY * m_anchorInPoints.y};
        return m_placedByCorner ? at + m_anchorInPoints : at;
    }

private:
    friend class Scheduler;
    friend class ActionManager;
    void scheduleTimer(Timer method, float interval, bool once = false);
    void unscheduleTimer(Timer method);
    bool hasTimer(Timer method) const;
    void place(CCNode* child);
    bool m_running = false, m_settled = false, m_runsOffStage = false, m_hasTimers = false, m_hasActions = false;
    CCPoint m_anchorInPoints;
    std::vector<CCNode*> m_children;
    int m_zOrder = 0, m_tag = -1;
    CCSize m_size;
    CCPoint m_anchor;
    CCNode* m_parent = nullptr;
};
