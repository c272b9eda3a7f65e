// Runs the frames and the scenes. Order inside a frame: what arrived from outside, input, timers and actions, change of
// scene, drawing, release of what was marked for it.
#pragma once
#include <functional>
#include <vector>

#include "engine/CCLayer.h"

class CCKeyHandler {
public:
    virtual ~CCKeyHandler();  // it leaves the director
    virtual void keyBackClicked() {}
};

class CCDirector {
public:
    static CCDirector& shared();

    void setWinSize(CCSize size) { m_size = size; }
    CCSize getWinSize() const { return m_size; }
    CCPoint convertToGL(CCPoint inView) const { return {inView.x, m_size.height - inView.y}; }

    // Scenes change just before the drawing, so that the callback which asks still has the old one; a scene that is
    // replaced before that never runs. A null scene changes nothing. With a fade the old scene goes to black and the
    // new one comes out of it, half the time each.
    void runScene(CCScene* scene) { replaceScene(scene); }
    void replaceScene(CCScene* scene, float fadeSeconds = 0);
    void pushScene(CCScene* scene, float fadeSeconds = 0);  // the old scene leaves the stage and waits below
    void popScene();
    // Those that wait below go, too.
    void replaceAllScenes(CCScene* scene);
    CCScene* getRunningScene() const { return m_running; }

    // Lies above every scene and outlives them: for what the system itself has to say.
    CCNode* getOverlay() const { return m_overlay; }

    void frame(float elapsed);
    void pause() { m_paused = true; }
    void resume() { m_paused = false; }
    void end() { m_ended = true; }
    bool hasEnded() const { return m_ended; }
    // Drops every scene at once.
    void purge();

    // Called at the start of each frame: where other threads hand over what they have.
    void onFrameStart(std::function<void()> call) { m_frameStarts.push_back(std::move(call)); }

    void addKeyHandler(CCKeyHandler* handler);
    void removeKeyHandler(CCKeyHandler* handler);
    void backKey();  // reaches every handler, the latest first

private:
    CCDirector();
    void takeTopScene();
    void changeScene();
    void stepFade(float elapsed);

    CCSize m_size{800, 480};
    std::vector<Ref<CCScene>> m_scenes;  // as asked for: the last one is to run
    std::vector<Ref<CCScene>> m_leaving;
    Ref<CCScene> m_running, m_fadingOut;
    Ref<CCNode> m_overlay;
    float m_fadeSeconds = 0, m_fadeLength = 0, m_fadeElapsed = 0;
    bool m_paused = false, m_ended = false;
    std::vector<std::function<void()>> m_frameStarts;
    std::vector<CCKeyHandler*> m_keyHandlers;
};
