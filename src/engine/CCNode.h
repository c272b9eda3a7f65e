// A node of the scene graph: it has a place in its parent, children, timers and actions.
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

    // Position is where the anchor lies in the parent, measured from the parent's lower left corner before its scale.
    // `setPosition` and `setScale` are what actions call.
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
    // Layers are placed by their lower left corner, whatever their anchor is.
    void setPlacedByCorner(bool byCorner) { m_placedByCorner = byCorner; }

    virtual void setVisible(bool visible) { m_visible = visible; }
    bool isVisible() const { return m_visible; }
    bool isShown() const;  // it and all its ancestors are visible

    // These belong to the node alone: its children keep theirs.
    virtual void setOpacity(uint8_t opacity) { m_tint.a = opacity; }
    uint8_t getOpacity() const { return m_tint.a; }
    virtual void setColor(ccColor3B color) { m_tint = {color.r, color.g, color.b, m_tint.a}; }
    ccColor3B getColor() const { return {m_tint.r, m_tint.g, m_tint.b}; }

    void setTag(int tag) { m_tag = tag; }
    int getTag() const { return m_tag; }
    int getZOrder() const { return m_zOrder; }

    // Higher z draws above lower, equal z in the order of adding. Without a z the child keeps its own, without a tag
    // its own.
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
    Transform toScreen() const;  // to points of the window, origin at its lower left
    CCRect boundingBox() const { return toParent().around({CCPointZero, m_size}); }
    CCPoint convertToNodeSpace(CCPoint screen) const { return toScreen().inverse() * screen; }
    CCPoint convertToScreen(CCPoint inNode) const { return toScreen() * inNode; }
    CCPoint anchorInPoints() const { return m_anchorInPoints; }

    // On stage: entered, and not yet exited.
    bool isRunning() const { return m_running; }
    virtual void onEnter();
    virtual void onEnterTransitionDidFinish();  // the scene is wholly there
    void finishEntering();                      // calls it, now and for children that come later
    virtual void onExit();
    // Ends all timers and actions of the node and of what is below it.
    virtual void cleanup();

    // Draws the node with its children. It is called in every frame, also where the node lies off screen.
    virtual void visit();
    virtual void draw() {}

    // A method is armed once: arming it again only sets the new interval. 0 is every frame, the first time the next
    // one.
    template <class T>
    void schedule(void (T::*method)(float), float interval = 0) {
        scheduleTimer(static_cast<Timer>(method), interval);
    }
    // In the next frame, or after so many seconds.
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
    // Timers of a node that never joins a scene wait for ever, unless they are told to run.
    void resumeTimers() { m_runsOffStage = true; }
    bool isTicking() const { return m_running || m_runsOffStage; }

    CCAction* runAction(CCAction* action);
    void stopAllActions();
    void stopActionByTag(int tag);
    CCAction* getActionByTag(int tag) const;
    int runningActions() const;

    // What the screen's tree listing shows of a node besides its place.
    virtual std::string pictureName() const { return {}; }
    virtual std::string shownText() const { return {}; }
    virtual bool isEnabled() const { return true; }

protected:
    // What drawing reads in every frame comes first.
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
