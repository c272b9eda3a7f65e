#include "net/Handlers.h"

const Handler* Handlers::find(uint32_t id) {
    for (const Handlers* list = s_all; list; list = list->m_next)
        for (const Handler& row : list->m_rows)
            if (id >= row.first && id <= row.last) return &row;
    return nullptr;
}
