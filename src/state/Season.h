// The seasons of the game's own calendar. `G::gameTime.season` is the current one.
#pragma once

namespace Season {
enum { Spring, Summer, Autumn, Winter };
}
