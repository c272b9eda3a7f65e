// Runs the frames and the scenes. Each frame does this in order: the functions that were passed to `onFrameStart`,
// timers, actions, the change of scene, drawing, and the release of objects that were passed to `autorelease`.
#pragma once
#include <functional>
#include <vector>

#include "engine/CCLayer.h"

class CCKeyHandler {
public:
    virtual ~CCKeyHandler();  // removes itself from the director
    virtual void keyBackClicked() {}
};

class CCDirector {
public:
    static CCDirector& shared();

    void setWinSize(CCSize size) { m_size = size; }
    CCSize getWinSize() const { return m_size; }
    CCPoint convertToGL(CCPoint inView) const { return {inView.x, m_size.height - inView.y}; }

    // The scene changes just before the next drawing, so the caller can still use the old one. If `replaceScene` is
    // called twice before that, the first of the two scenes never runs. A null scene is ignored. In the first half of a
    // fade, the old scene darkens to black. In the second half, the new one brightens.
    void runScene(CCScene* scene) { replaceScene(scene); }
    void replaceScene(CCScene* scene, float fadeSeconds = 0);
    void pushScene(CCScene* scene, float fadeSeconds = 0);  // `popScene` returns to the old scene
    void popScene();
    // Replaces the running scene, and removes those that `pushScene` has kept.
    void replaceAllScenes(CCScene* scene);
    CCScene* getRunningScene() const { return m_running; }

    // A node above every scene, which stays when the scene changes.
    CCNode* getOverlay() const { return m_overlay; }

    void frame(float elapsed);
    void pause() { m_paused = true; }
    void resume() { m_paused = false; }
    void end() { m_ended = true; }
    bool hasEnded() const { return m_ended; }
    // Removes all scenes and everything in the overlay immediately.
    void purge();

    // `call` runs at the start of each frame, even while the director is paused.
    void onFrameStart(std::function<void()> call) { m_frameStarts.push_back(std::move(call)); }

    void addKeyHandler(CCKeyHandler* handler);
    void removeKeyHandler(CCKeyHandler* handler);
    void backKey();  // calls all handlers, beginning with the newest

private:
    CCDirector();
    void takeTopScene();
    void changeScene();
    void stepFade(float elapsed);

    CCSize m_size{800, 480};
    std::vector<Ref<CCScene>> m_scenes;  // the last one is running or will run next; the others wait for `popScene`
    std::vector<Ref<CCScene>> m_leaving;
    Ref<CCScene> m_running, m_fadingOut;
    Ref<CCNode> m_overlay;
    float m_fadeSeconds = 0, m_fadeLength = 0, m_fadeElapsed = 0;
    bool m_paused = false, m_ended = false;
    std::vector<std::function<void()>> m_frameStarts;
    std::vector<CCKeyHandler*> m_keyHandlers;
};
