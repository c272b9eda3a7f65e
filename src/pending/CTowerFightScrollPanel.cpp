/*
 * Builds an empty panel that ignores its position and dialog.
 */
#include "features/trials_tower/CTowerFightScrollPanel.h"

CTowerFightScrollPanel::CTowerFightScrollPanel(CCPoint, CCTowerFightDialog*) {}
