// Defines the events of Activity.inc as constants, like Activity::SignIn. The server uses the same numbers.
#pragma once

namespace Activity {

enum Type {
#define ACTIVITY(id, name) name = id,
#include "state/Activity.inc"
#undef ACTIVITY
};

}  // namespace Activity
