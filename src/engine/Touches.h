// Touches, and the handlers that get them.
//
// A targeted handler follows single touches: if it returns true from `ccTouchBegan`, it also gets the rest of that
// touch. Handlers with a lower priority number are asked first. With equal numbers, handlers on a higher layer of the
// scene are asked first. On the same layer, the handler that was added last is asked first. If a handler swallows
// touches, later handlers don't get the touches that it follows. Standard handlers come last, and get every touch that
// wasn't swallowed.
#pragma once
#include <vector>

#include "engine/CCObject.h"
#include "engine/geometry.h"

class CCTouch : public CCObject {
public:
    CCTouch(int id, CCPoint inView);
    int id() const { return m_id; }
    double beganAt() const { return m_beganAt; }  // in seconds of `Clock::steady`
    bool isSecondTap() const { return m_isSecondTap; }
    // True once the finger has moved more than 10 points of the layout from where it began, horizontally or vertically.
    bool isDrag() const { return m_isDrag; }
    // These three positions are in pixels, from the lower left corner of the window.
    CCPoint getLocation() const;
    CCPoint getPreviousLocation() const;
    CCPoint getStartLocation() const;
    void moveTo(CCPoint inView);

private:
    const int m_id;
    const CCPoint m_start;
    const double m_beganAt;
    CCPoint m_location, m_previous;
    const bool m_isSecondTap;
    bool m_isDrag = false;
};

using CCSet = std::vector<CCTouch*>;

class CCTouchHandler {
public:
    virtual ~CCTouchHandler();  // removes itself from the dispatcher
    virtual bool ccTouchBegan(CCTouch*) { return false; }
    virtual void ccTouchMoved(CCTouch*) {}
    virtual void ccTouchEnded(CCTouch*) {}
    virtual void ccTouchCancelled(CCTouch*) {}
    virtual void ccTouchesBegan(const CCSet&) {}
    virtual void ccTouchesMoved(const CCSet&) {}
    virtual void ccTouchesEnded(const CCSet&) {}
    virtual void ccTouchesCancelled(const CCSet&) {}
};

class TouchDispatcher {
public:
    static TouchDispatcher& shared();

    void addTargeted(CCTouchHandler* handler, int priority, bool swallows);
    // The handler swallows its touches, and follows only one finger. While this finger drags, the handler also swallows
    // all new touches that reach it. If the finger only rests, the handler stops following it when a new touch arrives.
    void addCovering(CCTouchHandler* handler, int priority);
    void addStandard(CCTouchHandler* handler, int priority);
    void remove(CCTouchHandler* handler);  // undoes addTargeted, addCovering and addStandard

    // Positions are in pixels, from the upper left corner of the window. Handlers may be added and removed during these
    // calls.
    void began(int id, CCPoint inView);
    void moved(int id, CCPoint inView);
    void ended(int id, CCPoint inView);
    void cancelled(int id);
    void cancelAll();
    void setEnabled(bool enabled);
    // True if a finger that went down between these moments may still tap: it went down less than a second ago, and
    // hasn't been dragged. The moments are times of `Clock::steady`.
    bool isTappingSince(double after, double until) const;

private:
    struct Handler {
        CCTouchHandler* handler;  // null after the handler was removed
        int priority;
        bool targeted, swallows, covers;
        std::vector<CCTouch*> touches;  // the touches that the handler follows
    };
    using Single = void (CCTouchHandler::*)(CCTouch*);
    using All = void (CCTouchHandler::*)(const CCSet&);
    void add(Handler handler);
    static bool makeRoomForTouch(Handler& handler);
    void tell(CCTouch* touch, Single single, All all, bool over);
    CCTouch* find(int id) const;
    void sweep();

    std::vector<Handler*> m_handlers;
    std::vector<Ref<CCTouch>> m_touches;
    int m_telling = 0;
    bool m_enabled = true;
};
