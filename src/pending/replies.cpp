// Replies that a button waits for, and of which nothing is kept yet. Whoever builds the screen that reads one takes its
// row out of here.
#include "net/Handlers.h"

static const Handlers NAMELESS{};
