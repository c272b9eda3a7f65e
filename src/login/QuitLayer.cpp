/*
 * Receives the back key only between `onEnter` and `onExit`, and then asks the question given at
 * construction.
 */
#include "login/QuitLayer.h"

#include "ui/QuitKey.h"

void QuitLayer::onEnter() {
    CCLayer::onEnter();
    CCDirector::shared().addKeyHandler(this);
}
void QuitLayer::onExit() {
    CCDirector::shared().removeKeyHandler(this);
    CCLayer::onExit();
}

void QuitLayer::keyBackClicked() { askToQuit(m_question.key, m_question.tag, m_question.z); }
