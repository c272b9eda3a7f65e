#include "engine/CCDirector.h"

#include <algorithm>

#include "engine/ActionManager.h"
#include "engine/Scheduler.h"

CCDirector& CCDirector::shared() {
    static CCDirector* director = new CCDirector;  // never deleted, because scenes may outlive static objects
    return *director;
}

CCDirector::CCDirector() : m_overlay(make<CCNode>()) {
    m_overlay->onEnter();
    m_overlay->finishEntering();
}

void CCDirector::takeTopScene() {
    m_leaving.push_back(m_scenes.back());
    m_scenes.pop_back();
}
void CCDirector::replaceScene(CCScene* scene, float fadeSeconds) {
    if (!scene) return;
    if (!m_scenes.empty()) takeTopScene();
    pushScene(scene, fadeSeconds);
}
void CCDirector::pushScene(CCScene* scene, float fadeSeconds) {
    if (!scene) return;
    m_scenes.emplace_back(scene);
    m_fadeSeconds = fadeSeconds;
}
void CCDirector::replaceAllScenes(CCScene* scene) {
    while (m_scenes.size() > 1) takeTopScene();
    replaceScene(scene);
}
void CCDirector::popScene() {
    if (m_scenes.size() < 2) return end();
    takeTopScene();
    m_fadeSeconds = 0;
}

// The old scene exits before the new one enters. In the first half of a fade the old scene is still drawn.
void CCDirector::changeScene() {
    const Ref<CCScene> next = m_scenes.empty() ? nullptr : m_scenes.back(), old = m_running;
    if (old && old != next) old->onExit();
    for (const Ref<CCScene>& scene : std::exchange(m_leaving, {}))
        if (!std::ranges::count(m_scenes, scene)) scene->cleanup();
    if (old == next) return;
    m_running = next;
    m_fadeElapsed = 0;
    m_fadeLength = old ? m_fadeSeconds : 0;
    m_fadingOut = m_fadeLength > 0 ? old : nullptr;
    TouchDispatcher::shared().setEnabled(m_fadeLength <= 0);
    next->onEnter();
    if (m_fadeLength <= 0) next->finishEntering();
}

void CCDirector::stepFade(float elapsed) {
    if (m_fadeLength <= 0) return;
    m_fadeElapsed += elapsed;
    if (m_fadeElapsed >= m_fadeLength / 2) m_fadingOut = nullptr;
    if (m_fadeElapsed < m_fadeLength) return;
    m_fadeLength = 0;
    TouchDispatcher::shared().setEnabled(true);
    if (const Ref<CCScene> scene = m_running) scene->finishEntering();
}

void CCDirector::frame(float elapsed) {
    Scheduler::shared().beginFrame();
    for (size_t i = 0; i < m_frameStarts.size(); ++i) m_frameStarts[i]();
    if (!m_paused) {
        Scheduler::shared().tick(elapsed);
        ActionManager::shared().tick(elapsed);
    }
    stepFade(elapsed);
    changeScene();

    Renderer& renderer = Renderer::shared();
    renderer.beginFrame(m_size);
    if (const Ref<CCScene> scene = m_fadingOut ? m_fadingOut : m_running) scene->visit();
    if (m_fadeLength > 0) {
        const float half = m_fadeLength / 2;
        const float dark = std::clamp(1 - std::abs(m_fadeElapsed - half) / half, 0.f, 1.f);
        renderer.fill({CCPointZero, m_size}, {0, 0, 0, uint8_t(dark * 255)});
    }
    m_overlay->visit();
    renderer.endFrame();
    CCObject::drainPool();
}

void CCDirector::purge() {
    m_fadeLength = 0, m_fadingOut = nullptr;
    TouchDispatcher::shared().setEnabled(false);  // cancels the touches that are still down
    TouchDispatcher::shared().setEnabled(true);
    m_overlay->removeAllChildren();
    if (const Ref<CCScene> scene = std::exchange(m_running, nullptr)) scene->onExit();
    while (!m_scenes.empty()) takeTopScene();
    while (!m_leaving.empty()) {
        const Ref<CCScene> scene = m_leaving.back();
        m_leaving.pop_back();
        scene->cleanup();
    }
    m_paused = m_ended = false;
    CCObject::drainPool();
}

CCKeyHandler::~CCKeyHandler() { CCDirector::shared().removeKeyHandler(this); }
void CCDirector::addKeyHandler(CCKeyHandler* handler) {
    if (!std::ranges::count(m_keyHandlers, handler)) m_keyHandlers.push_back(handler);
}
void CCDirector::removeKeyHandler(CCKeyHandler* handler) { std::erase(m_keyHandlers, handler); }
void CCDirector::backKey() {
    const std::vector<CCKeyHandler*> handlers(m_keyHandlers.rbegin(), m_keyHandlers.rend());
    for (CCKeyHandler* handler : handlers)
        if (std::ranges::count(m_keyHandlers, handler)) handler->keyBackClicked();
}
