/*
 * Passes presses of the back key to `askToQuit` with the question given at construction.
 */
#include "login/road/QuitLayer.h"

#include "ui/BackKey.h"

QuitLayer::QuitLayer(Question question) : m_question(question) {
    addChild(make<BackKey>(Callback<>(this, &QuitLayer::keyBackClicked)));
}
void QuitLayer::keyBackClicked() { askToQuit(m_question.key, m_question.tag, m_question.z); }
