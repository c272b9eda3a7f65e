/*
 * Keeps only the kind of campaign. The notice appears on entering, not on building.
 */
#include "scenes/CCGameCampainSence.h"

#include "pending/StillToCome.h"

CCGameCampainSence::CCGameCampainSence(int, int kind, int) : m_kind(kind) {}
void CCGameCampainSence::enter(int, int) { sayStillToCome(); }
