// Base of the game's application object, which starts the game and runs its frames.
#pragma once

class CCApplication {
public:
    CCApplication();
    virtual ~CCApplication();
    static CCApplication* shared();  // null until the application exists

    virtual bool initInstance() { return true; }
    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() {}
    virtual void applicationWillEnterForeground() {}

    // Starts the game.
    bool launch() { return initInstance() && applicationDidFinishLaunching(); }
    // Handles the input and draws a frame, then waits so that there are at most 60 a second. In the background it only
    // handles the input and waits. False once the game has ended.
    bool frame();
    void setInBackground(bool inBackground);  // called when the window is minimised or restored

protected:
    virtual void onDrawn() {}  // called after a frame was drawn and before the window shows it

private:
    bool m_inBackground = false;
    double m_last = 0;
};
