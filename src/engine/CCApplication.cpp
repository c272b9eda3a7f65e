#include "engine/CCApplication.h"

#include <chrono>
#include <thread>

#include "engine/CCDirector.h"
#include "engine/Window.h"

static CCApplication* application = nullptr;

CCApplication::CCApplication() { application = this; }
CCApplication::~CCApplication() { application = nullptr; }
CCApplication* CCApplication::shared() { return application; }

static double now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

bool CCApplication::frame() {
    CCDirector& director = CCDirector::shared();
    const double begin = now(), elapsed = m_last > 0 ? begin - m_last : 0;
    m_last = begin;
    Window::poll();
    if (!m_inBackground) {
        director.frame(float(elapsed));
        onDrawn();
        Window::show();
    }
    std::this_thread::sleep_for(std::chrono::duration<double>(begin + 1 / 60. - now()));
    return !director.hasEnded();
}

void CCApplication::setInBackground(bool inBackground) {
    if (m_inBackground == inBackground) return;
    m_inBackground = inBackground;
    if (inBackground)
        applicationDidEnterBackground();
    else
        applicationWillEnterForeground();
}
