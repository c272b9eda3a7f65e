// The card of a child whose awakening is complete, and the choice of its new skill.
#pragma once
#include "engine/CCLayer.h"
#include "ui/Widgets.h"

class SchoolDialog;

class CCAwakeShowAttDialog : public CCLayer, public Widgets {
public:
    CCAwakeShowAttDialog(SchoolDialog& school, uint32_t index);
};
