#include "engine/CCApplication.h"

#include <chrono>
#include <thread>

#include "engine/CCDirector.h"
#include "engine/Window.h"

static CCApplication* application = nullptr;

CCApplication::CCApplication() { application = this; }
CCApplication::~CCApplication() { application = nullptr; }
CCApplication* CCApplication::shared() { return application; }

void CCApplication::run() {
    using Time = std::chrono::steady_clock;
    constexpr std::chrono::duration<double> frame(1 / 60.);
    if (!initInstance() || !applicationDidFinishLaunching()) return;
    CCDirector& director = CCDirector::shared();
    Time::time_point last = Time::now();
    while (!director.hasEnded()) {
        Window::poll();
        const Time::time_point now = Time::now();
        if (!m_inBackground) {
            director.frame(std::chrono::duration<float>(now - last).count());
            Window::show();
        }
        last = now;
        std::this_thread::sleep_until(now + std::chrono::duration_cast<Time::duration>(frame));
    }
}

void CCApplication::setInBackground(bool inBackground) {
    if (m_inBackground == inBackground) return;
    m_inBackground = inBackground;
    if (inBackground)
        applicationDidEnterBackground();
    else
        applicationWillEnterForeground();
}
