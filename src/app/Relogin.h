// What an area forgets when another login follows in the same process: a static object beside the members it owns.
//
//     static const Relogin mail{[] { forget(GlobelValue::mailIdTypesMap, GlobelValue::mailIdTypes); }};
#pragma once
#include "engine/Nameless.h"

class Relogin {
public:
    explicit Relogin(void (*forgetArea)());
    static void forgetAll();
};

// Back to empty, or 0.
void forget(auto&... members) { ((members = {}), ...); }
