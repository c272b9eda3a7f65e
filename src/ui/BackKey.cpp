/*
 * Listens for the back key only while the node is in a running scene, and finds an open quit box
 * by its tag.
 */
#include "ui/BackKey.h"

#include "ui/CCOKDialog.h"

void askToQuit(const std::string& key, int tag, int z) {
    if (CCDirector::shared().getRunningScene()->getChildByTag(tag)) return;
    auto* box = make<CCOKDialog>([] { CCDirector::shared().end(); }, false)->setStr(game_str(key));
    addToScene(box, z)->setTag(tag);
}

void BackKey::onEnter() {
    CCNode::onEnter();
    CCDirector::shared().addKeyHandler(this);
}
void BackKey::onExit() {
    CCDirector::shared().removeKeyHandler(this);
    CCNode::onExit();
}
