// Messages that nothing is kept of. Screens hear of them by their notification.
#include "net/Handlers.h"

// Both ends belong to the range: only(2114, 2118) covers five numbers, and a single number is
// passed as both ends.
static constexpr Handler only(uint32_t first, uint32_t last) { return unmarked(mark(first, last)); }
static constexpr Handler only(uint32_t id) { return only(id, id); }

// The numbers rise from left to right and row to row, which makes gaps easy to see: 2113 lies
// between the first two entries and is not covered.
static const Handlers announced{
    only(2112), only(2114, 2118), only(2136),       only(2142),       only(2145, 2146), only(2151),
    only(2153), only(2158),       only(2171),       only(2174),       only(2194, 2195), only(2230),
    only(2235), only(2237),       only(2250, 2252), only(2258, 2262), only(2273, 2274), only(2276),
    only(2286), only(2294),       only(2298),       only(2312),       only(2315),       only(2323),
    only(2351), only(2403, 2404), only(2427),       only(2457),       only(2487, 2489), only(2512, 2513),
    only(2631), only(2856, 2858), only(2861),       only(2888),       only(2909, 2910), only(2920),
    only(2936), only(3167),       only(3227, 3228),
};
