// The game's own part in starting, in leaving the screen and in coming back to it.
#pragma once

class CCApplication {
public:
    CCApplication();
    virtual ~CCApplication();
    static CCApplication* shared();  // null before there is one

    virtual bool initInstance() { return true; }
    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() {}
    virtual void applicationWillEnterForeground() {}

    // Launches, then runs 60 frames a second until the director ends. In the background no frame runs.
    void run();
    void setInBackground(bool inBackground);  // the window's call

private:
    bool m_inBackground = false;
};
