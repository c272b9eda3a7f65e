// A target and one of its methods, or any function object. The target is not kept alive.
#pragma once
#include <functional>

template <class... Arguments>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    template <class T, class C>
    Callback(T* target, void (C::*method)(Arguments...))
        : m_call(target && method ? Call([target, method](Arguments... a) { (target->*method)(a...); }) : Call()) {}
    template <class T, class C>
    requires(sizeof...(Arguments) > 0) Callback(T* target, void (C::*method)())
        : m_call([target, method](Arguments...) { (target->*method)(); }) {}
    template <class F>
    requires std::is_invocable_v<F, Arguments...> Callback(F function) : m_call(std::move(function)) {}
    template <class F>
    requires(sizeof...(Arguments) > 0 && std::is_invocable_v<F> && !std::is_invocable_v<F, Arguments...>)
        Callback(F function)
        : m_call([function = std::move(function)](Arguments...) mutable { function(); }) {}

    explicit operator bool() const { return bool(m_call); }
    void operator()(Arguments... a) const {
        if (m_call) m_call(a...);
    }

private:
    using Call = std::function<void(Arguments...)>;
    Call m_call;
};
