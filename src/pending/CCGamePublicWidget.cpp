#include "hud/CCGamePublicWidget.h"

CCGamePublicWidget::CCGamePublicWidget(bool) {}
void CCGamePublicWidget::updateMenuBar1() {}
