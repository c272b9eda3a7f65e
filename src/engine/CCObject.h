// An object that counts its references, and is deleted with the last one. `new` gives its caller one reference.
// `autorelease` passes that reference to a pool, which `drainPool` empties.
#pragma once
#include <atomic>
#include <concepts>
#include <memory>
#include <type_traits>
#include <utility>

class CCObject {
public:
    CCObject() = default;
    CCObject(const CCObject&) {}
    CCObject& operator=(const CCObject&) { return *this; }
    virtual ~CCObject() = default;

    void retain() { m_references.fetch_add(1, std::memory_order_relaxed); }
    void release() {
        if (m_references.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
    }
    CCObject* autorelease();
    unsigned retainCount() const { return m_references.load(std::memory_order_relaxed); }
    // Returns a handle that expires when the object is deleted. This function isn't thread-safe.
    std::weak_ptr<void> life() {
        if (!m_life) m_life = std::make_shared<char>();
        return m_life;
    }

    // Releases all objects that were passed to `autorelease` on this thread. The game thread does so at the end of each
    // frame, other threads when they end.
    static void drainPool();

private:
    std::atomic<unsigned> m_references{1};
    std::shared_ptr<void> m_life;
};

// Creates an object and passes it to `autorelease`. If the class has a function `bool init()`, calls it, and returns
// null if the result is false.
template <class T, class... Arguments>
T* make(Arguments&&... arguments) {
    T* object = new T(std::forward<Arguments>(arguments)...);
    if constexpr (requires {
                      { object->init() } -> std::same_as<bool>;
                  })
        if (!object->init()) {
            object->release();
            return nullptr;
        }
    object->autorelease();
    return object;
}

// Keeps an object alive for as long as the `Ref` exists.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(T* object) : m_object(object) {
        if (m_object) m_object->retain();
    }
    Ref(const Ref& other) : Ref(other.m_object) {}
    Ref(Ref&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(m_object, other.m_object);
        return *this;
    }
    ~Ref() {
        if (m_object) m_object->release();
    }
    T* get() const { return m_object; }
    T* operator->() const { return m_object; }
    T& operator*() const { return *m_object; }
    operator T*() const { return m_object; }

private:
    T* m_object = nullptr;
};

// Points to an object without keeping it alive. Becomes null when the object is deleted. A target that isn't a
// `CCObject` must outlive the pointer.
template <class T>
class Weak {
public:
    Weak(T* target = nullptr) : m_target(target) {
        if (auto* object = dynamic_cast<CCObject*>(target)) m_life = object->life(), m_watched = true;
    }
    T* get() const { return m_watched && m_life.expired() ? nullptr : m_target; }
    explicit operator bool() const { return get(); }
    T* operator->() const { return get(); }

private:
    T* m_target;
    std::weak_ptr<void> m_life;
    bool m_watched = false;
};
