/*
 * Builds the scene with the defaults of its members and no content.
 */
#include "login/CCGameChanglePlayerSence.h"

CCGameChanglePlayerSence::CCGameChanglePlayerSence() = default;
