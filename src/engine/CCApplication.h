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

    // Launches, and answers whether there is anything to run.
    bool launch() { return initInstance() && applicationDidFinishLaunching(); }
    // One frame with its input, 60 of them a second; in the background only the input. False once the director has
    // ended.
    bool frame();
    void setInBackground(bool inBackground);  // the window's call

protected:
    virtual void onDrawn() {}  // the frame is drawn, and not yet shown

private:
    bool m_inBackground = false;
    double m_last = 0;
};
