// What goes before every new login, also the same player's after a lost connection: the lists that are loaded anew, and
// the places in them. All else stays until another role enters (app/AnotherRole.h).
#pragma once

void forgetCachedState();
