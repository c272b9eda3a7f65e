#include "hud/CCGamePublicWidget.h"

#include "app/GlobelValue.h"
#include "hud/openers/Openers.h"
#include "net/messages/generals.h"
#include "ui/BackKey.h"
#include "ui/Overlay.h"

CCGamePublicWidget::CCGamePublicWidget(bool) {
    if (!GlobelValue::isloadGenerals) Protocol::send(Protocol::Packet_C2S_AllGeneralInfo());
    Openers::startListeners(*this);
}
CCGamePublicWidget* CCGamePublicWidget::ofRunningScene() { return findOverlay<CCGamePublicWidget>(Tag); }

void CCGamePublicWidget::updateMenuBar1() {}
void CCGamePublicWidget::openMenu() {}
void CCGamePublicWidget::closeMenu() {}

void CCGamePublicWidget::pose(Question) {}
void CCGamePublicWidget::agree(Question) {}

void CCGamePublicWidget::onEnter() {
    CCLayer::onEnter();
    CCDirector::shared().addKeyHandler(this);
}
void CCGamePublicWidget::onEnterTransitionDidFinish() {
    CCLayer::onEnterTransitionDidFinish();
    Openers::startEntryTasks(*this);
}
void CCGamePublicWidget::onExit() {
    CCDirector::shared().removeKeyHandler(this);
    CCLayer::onExit();
}
void CCGamePublicWidget::keyBackClicked() { askToQuit("notice.end.game", 19891005, 1011); }
