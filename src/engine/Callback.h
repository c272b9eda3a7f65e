// Holds a method of an object, or any function. If the object is a `CCObject`, the callback does nothing once the
// object is deleted. Any other object must outlive the callback.
#pragma once
#include <functional>

#include "engine/CCObject.h"

template <class... Arguments>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    template <class T, class C>
    Callback(T* target, void (C::*method)(Arguments...))
        : m_call(target && method ? Call([target, method](Arguments... a) { (target->*method)(a...); }) : Call()) {
        watch(target);
    }
    template <class T, class C>
    requires(sizeof...(Arguments) > 0) Callback(T* target, void (C::*method)())
        : m_call([target, method](Arguments...) { (target->*method)(); }) {
        watch(target);
    }
    template <class F>
    requires std::is_invocable_v<F, Arguments...> Callback(F function) : m_call(std::move(function)) {}
    template <class F>
    requires(sizeof...(Arguments) > 0 && std::is_invocable_v<F> && !std::is_invocable_v<F, Arguments...>)
        Callback(F function)
        : m_call([function = std::move(function)](Arguments...) mutable { function(); }) {}

    // False if there is no function to call, or if its `CCObject` was deleted.
    explicit operator bool() const { return m_call && !(m_isWatched && m_life.expired()); }
    void operator()(Arguments... a) const {
        if (*this) m_call(a...);
    }
    // True if both callbacks come from the same lambda in the code, even with different captured values. Can't always
    // tell two methods of a class apart.
    bool isLike(const Callback& other) const { return m_call.target_type() == other.m_call.target_type(); }

private:
    using Call = std::function<void(Arguments...)>;

    template <class T>
    void watch(T* target) {
        if constexpr (std::is_convertible_v<T*, CCObject*>)
            if (target) m_life = target->life(), m_isWatched = true;
    }

    Call m_call;
    std::weak_ptr<void> m_life;
    bool m_isWatched = false;
};
