/*
 * Builds the scene for entering the game without adding anything to it.
 */
#include "login/CCGameEnter.h"

CCGameEnter::CCGameEnter() = default;
