// One line of a table can stand for many similar rows, and one file for many similar files. These functions fill in the
// numbers in which the rows or files differ.
#pragma once
#include <string>

// A line with "{1-100}" becomes 100 rows, one for each number n from 1 to 100. In these, "{n}" stands for the number
// and "{10n+20}" for the result of this formula. "{10n|1-150}" gives a list in any line: "10|20|…|1500".
std::string unfolded(const std::string& table);
// Puts the number n, or the result of the formula, in place of "{n}", "{10n+20}" and the like.
std::string withNumber(std::string text, int n);
