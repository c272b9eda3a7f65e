// For a button that uses the selected thing of a list. When this thing is used up, the list selects the next one by
// itself. An impatient tap must not use that one before the player has seen it:
//
//     m_next.chosen(item.itemId);                      // when the list has selected an item by itself
//     if (m_next.noteHastyTap(item.itemId)) return;    // when the player presses the button
//
// Things of the same kind can be used as quickly as the player taps. Here, equal items have the same `itemId`.
#pragma once
#include <optional>
#include <utility>

#include "engine/Clock.h"
#include "engine/lastTouch.h"

template <class Kind>
class NextChoice {
public:
    void chosen(Kind kind) { m_chosen = std::move(kind), m_at = Clock::steady(); }
    // True if the player can't have seen yet that `kind` is selected. Otherwise remembers that he uses it.
    bool noteHastyTap(const Kind& kind) {
        // If the player has selected something else in the meantime, `kind` differs from `m_chosen`.
        if (m_used && kind != m_used && kind == m_chosen && touchedAt() - m_at < 0.5) return true;
        m_used = kind;
        return false;
    }

private:
    std::optional<Kind> m_used, m_chosen;
    double m_at = 0;  // when the list selected `m_chosen`
};
