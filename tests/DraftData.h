#pragma once

#include <string>

// Where the quickly packed data lies that tests and benchmarks load.
std::string DraftData();
