#include "login/QuitLayer.h"

void QuitLayer::onEnter() {
    CCLayer::onEnter();
    CCDirector::shared().addKeyHandler(this);
}
void QuitLayer::onExit() {
    CCDirector::shared().removeKeyHandler(this);
    CCLayer::onExit();
}

void QuitLayer::keyBackClicked() {
    if (CCDirector::shared().getRunningScene()->getChildByTag(m_question.tag)) return;
    auto* box = make<CCOKDialog>(this, false)->setStr(game_str(m_question.key));
    addToScene(box, m_question.z)->setTag(m_question.tag);
}
