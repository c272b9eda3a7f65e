// Rows of a table that follow one rule are written once.
#pragma once
#include <string>

// A line with "{1-100}" becomes a row for each of these numbers. In it "{n}" stands for the number and "{10n+20}" for
// what is worked out from it. "{10n|1-150}" anywhere is the list "10|20|…|1500".
std::string unfolded(const std::string& table);
// The text with this number where "{n}" and the like stand.
std::string withNumber(std::string text, int n);
