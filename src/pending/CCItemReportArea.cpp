/*
 * Accepts a title and the texts of a report, but displays neither, so the area stays empty.
 */
#include "scenes/battle/CCItemReportArea.h"

CCItemReportArea::CCItemReportArea() = default;
void CCItemReportArea::setTitle(const std::string&) {}
void CCItemReportArea::setAthleticsReportInfo(const std::string&, const std::string&, const std::string&,
                                              const std::string&) {}
