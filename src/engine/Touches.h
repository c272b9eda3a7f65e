// Touches and who takes them.
//
// Targeted handlers follow one touch at a time: who answers `ccTouchBegan` with true gets the rest of that touch. They
// are asked in ascending order of their priority number, among equals the latest registered first, so that a menu is
// asked before the dialog it lies on. A swallowing one hides the touch from all after it. Standard handlers come last
// and get every touch that was not swallowed.
#pragma once
#include <vector>

#include "engine/CCObject.h"
#include "engine/geometry.h"

class CCTouch : public CCObject {
public:
    CCTouch(int id, CCPoint inView);
    int id() const { return m_id; }
    double beganAt() const { return m_beganAt; }  // by `Clock::steady`
    bool isSecondTap() const { return m_isSecondTap; }
    // Whether it has ever been more than 10 points away from where it began, on one axis. A tap rolls less far.
    bool isDrag() const { return m_isDrag; }
    // On the screen, from its bottom left corner: what nodes and `convertToNodeSpace` use.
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
    virtual ~CCTouchHandler();  // it leaves the dispatcher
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
    // For what covers the screen: a swallowing one that follows one finger. While that drags, others are for nobody;
    // while it only rests, the next one takes its place.
    void addCovering(CCTouchHandler* handler, int priority);
    void addStandard(CCTouchHandler* handler, int priority);
    void remove(CCTouchHandler* handler);  // as both kinds

    // Points are in the view. A handler removed meanwhile is not called any more, one added meanwhile waits for the
    // next touch.
    void began(int id, CCPoint inView);
    void moved(int id, CCPoint inView);
    void ended(int id, CCPoint inView);
    void cancelled(int id);
    void cancelAll();
    void setEnabled(bool enabled);

private:
    struct Handler {
        CCTouchHandler* handler;  // null once removed
        int priority;
        bool targeted, swallows, covers;
        std::vector<CCTouch*> touches;  // whose rest it gets
    };
    using Single = void (CCTouchHandler::*)(CCTouch*);
    using All = void (CCTouchHandler::*)(const CCSet&);
    void add(Handler handler);
    static bool isTaken(Handler& handler);
    void tell(CCTouch* touch, Single single, All all, bool over);
    CCTouch* find(int id) const;
    void sweep();

    std::vector<Handler*> m_handlers;
    std::vector<Ref<CCTouch>> m_touches;
    int m_telling = 0;
    bool m_enabled = true;
};
