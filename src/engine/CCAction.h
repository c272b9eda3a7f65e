// An action changes a node over time. The functions in `Do` make actions:
//     icon->runAction(Do::sequence({Do::moveTo(0.5f, {400, 240}), Do::remove()}));
#pragma once
#include <initializer_list>
#include <vector>

#include "engine/Callback.h"
#include "engine/CCNode.h"

class CCAnimation;

class CCAction : public CCObject {
public:
    explicit CCAction(float seconds = 0) : m_duration(seconds) {}
    float duration() const { return m_duration; }
    void setTag(int tag) { m_tag = tag; }
    int getTag() const { return m_tag; }

    virtual void start(CCNode* node) { m_node = node, m_elapsed = 0; }
    // `part` tells how much of the action is done, from 0 to 1. Easings may also pass values outside that range.
    virtual void update(float part) = 0;
    // Advances the action by `elapsed` seconds. Returns true once it has finished.
    virtual bool step(float elapsed);

protected:
    CCNode* m_node = nullptr;
    float m_duration, m_elapsed = 0;

private:
    int m_tag = -1;
};

namespace Do {
CCAction* moveTo(float seconds, CCPoint position);
CCAction* moveBy(float seconds, CCPoint distance);
CCAction* scaleTo(float seconds, float x, float y);
inline CCAction* scaleTo(float seconds, float both) { return scaleTo(seconds, both, both); }
CCAction* rotateTo(float seconds, float degrees);  // the shorter way round, for angles from 0 to 360
CCAction* fadeIn(float seconds);
CCAction* fadeOut(float seconds);
CCAction* tintTo(float seconds, ccColor3B color);
CCAction* blink(float seconds, int times);
CCAction* bezierTo(float seconds, CCPoint firstControl, CCPoint secondControl, CCPoint end);
// Turns the node about its vertical axis.
CCAction* orbit(float seconds, float fromDegrees, float byDegrees);
// If `seconds` is negative, each picture is shown for the animation's own `delay`.
CCAction* animate(CCAnimation* animation, float seconds = -1);
// Animates any value: `set` is called in each frame with a number on the way from `from` to `to`.
CCAction* between(float seconds, float from, float to, Callback<float> set);
// Scrolls the node so that `target` stays in the middle of the window. The scrolling stops at the edges of `bounds`.
// The action ends when `target` leaves the scene.
CCAction* follow(CCNode* target, CCRect bounds);

CCAction* wait(float seconds);
CCAction* show();
CCAction* hide();
CCAction* remove();  // removes the node from its parent
CCAction* call(Callback<CCNode*> function);
template <class T, class C>
CCAction* call(T* target, void (C::*method)()) {
    return call(Callback<CCNode*>(target, method));
}
template <class T, class C>
CCAction* call(T* target, void (C::*method)(CCNode*)) {
    return call(Callback<CCNode*>(target, method));
}
template <class T, class C, class Data>
CCAction* call(T* target, void (C::*method)(CCNode*, Data), std::type_identity_t<Data> data) {
    return call(Callback<CCNode*>([target, method, data](CCNode* node) { (target->*method)(node, data); }));
}

CCAction* sequence(std::vector<CCAction*> steps);  // null steps are left out
CCAction* together(std::vector<CCAction*> parts);
CCAction* repeat(CCAction* action, int times);
CCAction* forever(CCAction* action);  // has no end, so it can't be a part of another action
CCAction* elasticOut(CCAction* action, float period = 0.3f);
CCAction* exponentialInOut(CCAction* action);
}  // namespace Do
